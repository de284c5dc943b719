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
    // The pointer may rest where the button appears: the user hasn't asked for anything.
    this.toggledAt = Date.now();
  }

  tagName() {
    return 'button';
  }

  className() {
    return 'sidebar-toggle-button';
  }

  attributes() {
    return { type: 'button', 'aria-label': t('harrowby:navbar.menu') };
  }

  events() {
    return { pointerenter: 'onPointerEnter', click: 'onClickButton' };
  }

  initialize() {
    this.listenTo(ventChannel, Events.SIDEBAR_TOGGLE, () => (this.toggledAt = Date.now()));
  }

  template() {
    return html`<i class="icon icon-menu" aria-hidden="true"></i>`;
  }

  /** A finger enters as it lands: its click would then hit what lies behind the menu, and close it again. */
  onPointerEnter({ pointerType }: PointerEvent) {
    if (pointerType === 'mouse' && Date.now() - this.toggledAt > REST)
      ventChannel.trigger(Events.SIDEBAR_TOGGLE);
  }

  onClickButton() {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, true);
  }
}
