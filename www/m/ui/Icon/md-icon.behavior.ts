/*
 * Turns an element's text into a glyph class and its `color` attribute into a colour class, with
 * the model carrying the colour between the two steps.
 */
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { WidgetState } from '@/ui/core/widget-state';

interface IconState {
  color?: string | null;
}

/** Makes an icon of an element with `md-icon`, whose text names the glyph. */
export default class MdIcon extends MdBaseBehavior<IconState> {
  declare mdModel: WidgetState<IconState>;

  preinitialize() {
    this.mdModel = new WidgetState<IconState>({});
  }

  initAttributesFromElement() {
    this.mdModel.set('color', this.el.getAttribute('color'), { silent: true });
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.toggleAttribute('md-icon', true);
    el.classList.add('mat-icon');
    const glyph = el.textContent.trim();
    // Once the text has been taken, another pass finds none and adds no bare "icon-".
    if (!glyph) return;
    el.className += ` icon-${glyph}`;
    el.textContent = '';
  }

  updateViewFromModel() {
    const color = this.mdModel.get('color');
    if (color) this.el.classList.add(`mat-${color}`);
  }
}
