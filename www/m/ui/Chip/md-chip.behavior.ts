import { $, type AnyView } from '@/lib/mvc';
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';
import { makePressable } from '@/ui/core/press';
import { WidgetState } from '@/ui/core/widget-state';
import { holdFocus, showDeleteIcon } from './delete-icon';

interface ChipState {
  /** Shows the delete icon, from the next drawing on. */
  removable: boolean;
  selected: boolean;
}

type ChipView = AnyView & { matChip?: MdChip; onClick?(...args: unknown[]): void };

/**
 * Makes a chip of a view's element. Triggers "click" on the view, which holds it as `matChip`, with itself, the DOM
 * event and the model; and before, when the delete icon was pressed, "remove" with the view and the event. Who stops
 * that event is spared the click.
 */
export default class MdChip extends MdBaseBehavior<ChipState, Partial<ChipState>, ChipView> {
  declare mdModel: WidgetState<ChipState>;
  /** Where the text stands. */
  declare $labelElement: JQuery;

  preinitialize({ removable = false, selected = false }: Partial<ChipState> = {}) {
    this.mdModel = new WidgetState({ removable, selected });
    this.view.matChip = this;
  }

  initialize() {
    this.listenTo(this.mdModel, 'change:selected', this.updateViewFromModel);
  }

  onInitialize() {
    // A screen around this view would make another chip of its element.
    $.data(this.el, 'ui-associated-view', this.view);
    this.el.addEventListener('click', (event) => this.press(event));
  }

  initAttributesFromElement() {
    if (this.el.hasAttribute('md-chip-selected')) this.mdModel.set('selected', true, { silent: true });
  }

  normalizeUiTemplate() {
    const { el, view } = this;
    el.setAttribute('md-chip', '');
    el.classList.add('mat-chip');
    let label = el.querySelector<HTMLElement>('[md-chip-label]');
    if (!label) {
      label = div('', ...el.childNodes);
      label.toggleAttribute('md-chip-label');
      el.append(label);
    }
    label.classList.add('mat-chip-label');
    this.$labelElement = $(label);

    const removable = this.mdModel.get('removable');
    let icon = el.querySelector<HTMLElement>('.chip_deleteIcon');
    if (removable && !icon) {
      icon = div('chip_deleteIcon');
      el.append(icon);
    }
    if (icon) showDeleteIcon(icon, removable);
    el.classList.toggle('chip--deletable', removable);
    if (view.onClick || el.hasAttribute('on-click')) makePressable(el);
  }

  updateViewFromModel() {
    this.el.classList.toggle('mat-chip-selected', this.mdModel.get('selected'));
  }

  private press(event: MouseEvent): void {
    const { view } = this;
    event.preventDefault();
    if (this.mdModel.get('removable') && (event.target as Element).closest('.chip_deleteIcon')) {
      const passFocus = holdFocus(this.el);
      view.triggerMethod('remove', view, event);
      passFocus();
      if (event.cancelBubble || view.isDestroyed()) return;
    }
    view.triggerMethod('click', this, event, view.model);
  }
}
