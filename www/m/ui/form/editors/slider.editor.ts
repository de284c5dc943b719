/*
 * Edits a position in `options`, not the option itself, with a slider and, where labels are given,
 * clickable names below it. Both ways of choosing lead to `change` and `markStop`: the slider
 * reports through its events, while a click on a name sets the value and then has `showValue` move
 * the slider. `onChangeCallback` hears the final value from either.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import MDCSlider from '@/ui/mdc-slider/mdc-slider.view';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';

interface SliderSchema {
  /** What can be chosen, from left to right; the value is the place in the list. */
  options: readonly unknown[];
  /** The names of the stops, shown below them. */
  labels?: readonly string[];
  step?: number;
  hideValueMarker?: boolean;
  isBidirectional?: boolean;
  /** Hears what was chosen in the end; "input" tells each value on the way. */
  onChangeCallback?(value: number): void;
}

export default class SliderEditor extends NestedEditor<number, SliderSchema> {
  declare private slider: MDCSlider;

  className() {
    return 'form-slider';
  }

  attributes() {
    return { style: this.schema.labels && `--stops: ${this.schema.labels.length}` };
  }

  events() {
    return { 'click .form-slider__stops > *': 'onStopClick' };
  }

  regions() {
    // The template has a single `div`, the track, and this selector relies on that.
    return { slider: 'div' };
  }

  template() {
    const { labels } = this.schema;
    return html`<div class="form-slider__track"></div>
      ${labels && html`<p class="form-slider__stops" aria-hidden="true">${labels.map((label) => html`<span>${label}</span>`)}</p>`}`;
  }

  onRender() {
    // Positions count from 0, so four options give a range from 0 to 3.
    const { options = [], step = 1, hideValueMarker, isBidirectional, onChangeCallback } = this.schema;
    this.slider = new MDCSlider({
      attributes: {
        'aria-label': t(this.schema.title ?? ''),
        'aria-valuemin': '0',
        'aria-valuemax': String(options.length - 1),
        'aria-valuenow': String(this.current ?? 0),
        'data-step': String(step),
      },
    });
    this.slider.setHideValueMarker(Boolean(hideValueMarker));
    this.slider.setBidirectional(Boolean(isBidirectional));
    // This comes for each value on the way, so the value and the marked stop follow the slider
    // before it is released.
    this.listenTo(this.slider, 'input', (value: number) => {
      this.trigger('input', this);
      this.change(value);
      this.markStop();
    });
    this.listenTo(this.slider, 'change', (value: number) => onChangeCallback?.(value));
    this.showChildView('slider', this.slider);
  }

  onStopClick({ currentTarget }: JQuery.ClickEvent): void {
    // A click on a name doesn't pass through the slider, so its disabled state has to be asked
    // here.
    if (this.slider.el.ariaDisabled === 'true') return;
    // The place among the names is the value: the third name gives 2.
    const value = this.stops().indexOf(currentTarget as Element);
    this.change(value);
    // `showValue` draws `current`, so it has to follow `change`.
    this.showValue();
    this.schema.onChangeCallback?.(value);
  }

  focus(): void {
    this.slider.el.focus();
  }

  setDisabled(disabled: boolean): void {
    this.slider.setDisabled(disabled);
  }

  /** Draws it again after its place has changed. */
  layout(): void {
    this.slider.layout();
  }

  protected accept(value: unknown): number {
    // Whatever can't be read as a number counts as 0, the first stop.
    return Number(value) || 0;
  }

  protected showValue(): void {
    // A slider that isn't attached yet is left alone; `onRender` has given it the value as
    // `aria-valuenow`.
    if (this.slider.isAttached()) this.slider.setValue(this.current ?? 0);
    this.markStop();
  }

  private stops(): Element[] {
    return [...this.el.querySelectorAll('.form-slider__stops > *')];
  }

  private markStop(): void {
    for (const [index, stop] of this.stops().entries())
      stop.classList.toggle('active', index === this.current);
  }
}

registerEditor('Slider', SliderEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Slider: SliderSchema;
  }
}
