/*
 * Turns an element into a progress bar by way of a small state of color and mode. The defaults are
 * set first, attributes of the element override them, and the classes and content follow from the
 * result.
 */
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';
import { WidgetState } from '@/ui/core/widget-state';

interface ProgressState {
  color: string;
  mode: string;
}

/** Makes a progress bar of an element with `md-progress-bar`. */
export default class MdProgressBar extends MdBaseBehavior<ProgressState, Partial<ProgressState>> {
  declare mdModel: WidgetState<ProgressState>;

  preinitialize({ color = 'primary', mode = 'determinate' }: Partial<ProgressState> = {}) {
    this.mdModel = new WidgetState({ color, mode });
  }

  initAttributesFromElement() {
    for (const name of ['color', 'mode'] as const) {
      // A missing attribute gives null and leaves the default; an empty one counts as a value, so
      // color="" adds no color class.
      const value = this.el.getAttribute(name);
      if (value !== null) this.mdModel.set(name, value, { silent: true });
    }
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mat-progress-bar', 'progress');
    el.setAttribute('role', 'progressbar');
    // Only this mode replaces the children; otherwise they show the progress and must stay.
    if (this.mdModel.get('mode') === 'indeterminate') el.replaceChildren(div('indeterminate'));
  }

  updateViewFromModel() {
    const color = this.mdModel.get('color');
    if (color) this.el.classList.add(`mat-${color}`);
  }
}
