/*
 * Shows the signed-in user with name, email and avatar, a link to the profile and a list of
 * applications. It redraws when one of those three attributes changes. The list goes in at the "UI
 * ready" step, and a click on the profile is only announced on the event channel, for a listener
 * elsewhere to act on.
 */
import { Consts } from '@/consts';
import AppIconListView from '@/corvex/components/app-icon-list/app-icon-list.view';
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { capitalizeName } from '@/lib/helpers/helpers-string';
import { displayAvatar } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** Who is signed in, and the ways to his profile and to the other applications. */
export default class SidenavContent extends View<{ user: User }> {
  className() {
    return 'contribute-sidenav';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { applications: '.js-applications' };
  }

  initialize() {
    this.listenTo(this.options.user, 'change:name change:email change:avatar', this.render);
  }

  template() {
    // Read from the user at each render and not kept, so a redraw after a change shows the new
    // values.
    const { name, email, avatar } = this.options.user.attributes;
    return html`<div class="contribute-sidenav__user">
        <div class="contribute-avatar">${displayAvatar(name, avatar)}</div>
        <b>${capitalizeName(name)}</b>
        <span>${email}</span>
      </div>
      <div zelk-item clickable on-click="onClickProfile">
        <span class="o-item__section o-item__section--side"><i class="icon icon-user"></i></span>
        <span class="o-item__section o-item__section--main">${t('main:menubar.editProfile')}</span>
      </div>
      <div class="js-applications"></div>`;
  }

  onUiReady() {
    // The computed key marks a single application for its alternative icon; the others have no
    // entry.
    const altIcons = { [Consts.APP_BRIGHTFOLD_KEY]: true };
    this.showChildView('applications', new AppIconListView({ displayLabel: true, inline: false, altIcons }));
  }

  /**
   * The template names this method as a string in its on-click attribute, so a rename has to be
   * made in both places.
   */
  onClickProfile(): void {
    ventChannel.trigger(Events.EDIT_PROFILE);
  }
}
