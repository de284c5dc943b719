import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** How long a menu that was closed stays so, though the pointer stands on the button below it, in milliseconds. */
const REST = 500;

/** Where the pointer finds the side menu. */
export default class SideBarToggleButtonView extends View {
  declare private toggledAt: number;

  preinitialize() {
    this.toggledAt = 0;
  }

  className() {
    return 'sidebar-toggle-button';
  }

  attributes() {
    return { role: 'button', tabindex: '0', 'aria-label': t('harrowby:navbar.menu') };
  }

  events() {
    return { mouseenter: 'onMouseEnter', keydown: 'onKeydown' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.SIDEBAR_TOGGLE, () => (this.toggledAt = Date.now()));
  }

  template() {
    return html`<i class="icon icon-menu" aria-hidden="true"></i>`;
  }

  onMouseEnter() {
    if (Date.now() - this.toggledAt > REST) ventChannel.trigger(Events.SIDEBAR_TOGGLE);
  }

  onKeydown(event: JQuery.KeyDownEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    ventChannel.trigger(Events.SIDEBAR_TOGGLE);
  }
}
