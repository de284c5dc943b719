/*
 * Makes a row that passes its clicks on and shows a tooltip under the mouse or in focus. The
 * listeners are attached once, at creation, while the tooltip is taken from the content at each
 * render, when the template has been drawn.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';
import ZELKTooltipComponent from '@/ui/zelk/core/tooltip-component';
import { readProps } from '@/ui/zelk/utils/markup';

export interface ItemProps {
  clickable: boolean;
  dense: boolean;
}

/** A row of a list or menu, made of an element with `zelk-item`. Triggers "click" with the DOM event. */
export class ZELKItem<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends ZELKTooltipComponent<ItemProps, O, M, C> {
  zelkDefaults(): ItemProps {
    return { clickable: false, dense: false };
  }

  zelkData() {
    return readProps<ItemProps>(this.el, [], ['clickable', 'dense']);
  }

  tooltipPosition(): 'right' {
    return 'right';
  }

  onCreated() {
    const { el } = this;
    el.classList.add('zelk-item');
    // Both classes are drawn once, at creation: these lines don't follow a later setProp.
    el.classList.toggle('zelk-item--clickable', this.getProp('clickable'));
    el.classList.toggle('zelk-item--dense', this.getProp('dense'));
    el.addEventListener('click', (event) => this.triggerMethod('click', event));
    el.addEventListener('mouseenter', () => this.showTooltip());
    this.showTooltipInFocus();
  }

  onBeforeMounted() {
    this.takeTooltip();
    // Key presses then arrive as clicks, so the one click listener serves both.
    if (this.getProp('clickable')) makePressable(this.el);
  }
}
