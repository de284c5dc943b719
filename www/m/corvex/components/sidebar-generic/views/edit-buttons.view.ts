/*
 * Draws a single entry for the profile and its notifications and turns a click on it into a
 * message. `SidebarGeneric` shows it in its content region while the profile is being edited.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** What the user can edit of his profile. */
export default class EditButtons extends View {
  className() {
    return 'sidebar-buttons-content';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<div mdc-list-item class="sidebar-btn-display-profile-edit" on-click="onClickProfile">
      <i class="icon icon-bell" aria-hidden="true"></i>
      <span>
        <span md-line>${t('main:menubar.editProfile')}</span>
        <span md-line>${t('main:user-preferences.menu-notifications')}</span>
      </span>
    </div>`;
  }

  /**
   * Unlike the profile entry of the submenu, this sends no `SIDEBAR_TOGGLE` first.
   */
  onClickProfile() {
    ventChannel.trigger(Events.EDIT_PROFILE);
  }
}
