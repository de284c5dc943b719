/*
 * Turns an element and its direct children into a styled tool bar. The color goes from the
 * attribute into the model, and rows and bar take their classes from there, so the attribute has
 * to be read before the rows are set up.
 */
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';
import { WidgetState } from '@/ui/core/widget-state';

interface ToolbarState {
  color: string;
}

/** Makes a tool bar of an element with `md-toolbar`; its rows are the children with `md-toolbar-row`. */
export default class MdToolbar extends MdBaseBehavior<ToolbarState> {
  declare mdModel: WidgetState<ToolbarState>;

  preinitialize() {
    this.mdModel = new WidgetState({ color: 'default' });
  }

  initAttributesFromElement() {
    const color = this.el.getAttribute('color');
    if (color) this.mdModel.set({ color }, { silent: true });
  }

  normalizeUiTemplate() {
    const { el } = this;
    const isRow = (node: Node) => node instanceof Element && node.hasAttribute('md-toolbar-row');
    const loose = [...el.childNodes].filter((node) => !isRow(node));
    // Blank text alone makes no row. Otherwise all loose nodes move, in their order, even those
    // that stood after a row.
    if (loose.some((node) => node instanceof Element || node.textContent?.trim())) {
      const row = div('', ...loose);
      row.toggleAttribute('md-toolbar-row');
      el.prepend(row);
    }
    el.classList.add('mat-toolbar');
    // Asked once the new row is in place, so that it gets its classes too.
    for (const row of el.querySelectorAll(':scope > [md-toolbar-row]')) {
      row.classList.add('mat-toolbar-row');
      row.classList.toggle('on-dark', this.mdModel.get('color') === 'primary');
    }
  }

  updateViewFromModel() {
    this.el.classList.add(`mat-${this.mdModel.get('color')}`);
  }
}
