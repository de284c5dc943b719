/*
 * Draws one button for each level the document could change to and hands the chosen key to the
 * controller shared with the badge. The key travels through the markup: `template` writes it to
 * `data-ui-name` and the listeners read it back. Hovering asks `rootView` for the tooltip, which
 * that view owns.
 */
import {
  NO_LEVEL,
  type FakeLevelRoot,
  type default as FakeLevelSelectorController,
} from '@/corvex/helpers/fake-levels';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

interface FakeLevelMenuOptions {
  controller: FakeLevelSelectorController;
  rootView: FakeLevelRoot;
  remoteProcess?: boolean;
}

type ItemEvent = JQuery.TriggeredEvent<HTMLElement, unknown, HTMLElement>;

/** The truth levels that a document could have instead of its own. Triggers "popup:close" after a choice. */
export default class FakeLevelSelectorMenuView extends View<FakeLevelMenuOptions> {
  className() {
    return 'fake-level-menu list';
  }

  events() {
    // Cancelling the touch's default keeps the browser from sending a click after it, which would
    // make the same choice twice.
    const on = (listener: (key: string, item: HTMLElement) => void) => (event: ItemEvent) => {
      // A touch would click too.
      if (event.type === 'touchend') event.preventDefault();
      listener(event.currentTarget.dataset.uiName!, event.currentTarget);
    };
    const { rootView } = this.options;
    return {
      'click .mdc-list-item': on((key) => this.onItemClick(key)),
      'touchend .mdc-list-item': on((key) => this.onItemClick(key)),
      'mouseenter .mdc-list-item': on((key, parentElement) =>
        rootView.showTooltip({ key, parentElement, position: 'left' }),
      ),
      'mouseleave .mdc-list-item': on(() => rootView.hideTooltip()),
    };
  }

  template() {
    const { controller } = this.options;
    const current = controller.getFakeLevelValue();
    // Levels are compared as objects, so a document without a level loses none of them from the
    // list.
    const others = controller.getAllFakeLevels().reject((level) => level === current);
    // The rule is drawn just above the `NO_LEVEL` entry, and goes with it when that is the current
    // level.
    return html`${others.map((level) => {
      const { key, color, value } = level.attributes;
      return html`${value === NO_LEVEL && html`<hr class="fake-level-menu__separator" />`}
        <button type="button" class="mdc-list-item" data-ui-name="${key}">
          <span class="fake-level color-${color}">${controller.getFakeLevelLabel(level)}</span>
        </button>`;
    })}`;
  }

  onItemClick(key: string): void {
    const { controller, remoteProcess } = this.options;
    controller.changeFakeLevel(key, { remoteProcess });
    this.triggerMethod('popup:close');
  }
}
