/*
 * Lists the entries of the user's own menu and passes each click on as a message or a request,
 * doing none of the work itself. Two places in the list are regions, filled with child views after
 * each rendering. Profile and notifications tell the side menu to close first; help and logout
 * don't.
 */
import AppIconListView from '@/corvex/components/app-icon-list/app-icon-list.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import SidebarCustomButtonsView from './sidebar-custom-buttons.view';

/** What concerns the user himself, the other applications, help, and the way out. */
export default class SidebarSubmenu extends View {
  className() {
    return 'sidebar-footer sidebar-buttons-content';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { applications: '.sidebar__applications', customButtons: '.sidebar--custom-buttons' };
  }

  template() {
    // `method` is the name of a method of this view as plain text, so the compiler doesn't notice
    // when a handler is renamed and its entry isn't. For example, 'bell' gives the class
    // "icon-bell", and 'menubar.help' is looked up as "main:menubar.help".
    const entry = (icon: string, key: string, method: string) =>
      html`<div mdc-list-item on-click="${method}">
        <i class="icon icon-${icon}" aria-hidden="true"></i> ${t(`main:${key}`)}
      </div>`;
    return html`${entry('user', 'menubar.editProfile', 'onClickProfile')}
      ${entry('bell', 'user-preferences.menu-notifications', 'onClickNotifications')}
      <hr md-divider />
      <div class="sidebar__applications"></div>
      <hr md-divider />
      ${entry('help-circled', 'menubar.help', 'onClickHelp')}
      <div class="sidebar--custom-buttons"></div>
      ${entry('logout-1', 'menubar.logout', 'onClickLogout')}`;
  }

  /**
   * Rendering draws the elements of the regions anew, so both children are created here each time.
   * The custom buttons ask for the user themselves and redraw if the answer comes after they were
   * rendered.
   */
  onRender() {
    this.showChildView('applications', new AppIconListView({ displayLabel: true, inline: false }));
    this.showChildView('customButtons', new SidebarCustomButtonsView());
  }

  onClickProfile() {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    ventChannel.trigger(Events.EDIT_PROFILE);
  }

  onClickNotifications() {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    ventChannel.trigger(Events.EDIT_NOTIFICATIONS);
  }

  onClickHelp() {
    ventChannel.trigger(Events.DISPLAY_HELP);
  }

  onClickLogout() {
    // Logging out is requested from whoever has registered for it, not broadcast like the other
    // entries, and the answer isn't used.
    mainChannel.request('controller:doLogout');
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Opens the application's help. */
    [Events.DISPLAY_HELP](): void;
  }
}
