/*
 * Draws two toggle buttons, exactly one of them marked as selected, and announces a click on the
 * other one through ventChannel. The mode is read from the options at each draw and each click.
 * The view neither changes it nor draws itself again, so a click alone doesn't move the mark.
 */
import { Consts } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

interface MySpaceModeOptions {
  mySpaceMode: typeof Consts.MY_SPACE_MODE_TOP | typeof Consts.MY_SPACE_MODE_SIDEBAR;
}

/** Moves the user's own pages between the menu at the top and the one at the side. */
export default class MySpaceModeButtonView extends View<MySpaceModeOptions> {
  className() {
    return 'button-my-space-mode toggleButtonGroup';
  }

  attributes() {
    return { role: 'group', 'aria-label': t('harrowby:my-space-mode.title') };
  }

  events() {
    return {
      'click .my-space-mode-toggle-menu': 'onClickMenu',
      'click .my-space-mode-toggle-sidebar': 'onClickSidebar',
    };
  }

  template() {
    const draw = (name: 'menu' | 'sidebar', icon: string, isSelected: boolean) => {
      const label = t(`harrowby:my-space-mode.${name}`);
      return html`<button
        type="button"
        class="btn btn-sm toggleButton my-space-mode-toggle-${name} ${isSelected && 'selected'}"
        aria-pressed="${String(isSelected)}"
        aria-label="${label}"
        title="${label}"
      >
        <i class="icon ${icon}"></i>
      </button>`;
    };
    return html`${draw('menu', 'icon-layout-navbar', this.isMenuMode())}
    ${draw('sidebar', 'icon-layout-sidebar', !this.isMenuMode())}`;
  }

  onClickMenu() {
    if (this.isMenuMode()) return;
    // The sidebar event goes out before the mode event, so the order of these two lines is the
    // order in which listeners hear of them.
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    ventChannel.trigger(Events.TOGGLE_MY_SPACE_MODE, Consts.MY_SPACE_MODE_TOP);
  }

  onClickSidebar() {
    if (this.isMenuMode()) ventChannel.trigger(Events.TOGGLE_MY_SPACE_MODE, Consts.MY_SPACE_MODE_SIDEBAR);
  }

  /**
   * Whatever isn't the top mode counts as the sidebar, so one of the two buttons is selected with
   * any value.
   */
  private isMenuMode(): boolean {
    return this.options.mySpaceMode === Consts.MY_SPACE_MODE_TOP;
  }
}
