import { html } from '@/lib/html';
import MDCSlider from '@/ui/mdc-slider/mdc-slider.view';
import NestedEditor from '../nested-editor';
import { registerEditor } from '../registry';

interface SliderSchema {
  /** What can be chosen, from left to right; the value is the place in the list. */
  options: readonly unknown[];
  step?: number;
  hideValueMarker?: boolean;
  isBidirectional?: boolean;
  /** Hears what was chosen in the end; "input" tells each value on the way. */
  onChangeCallback?(value: number): void;
}

export default class SliderEditor extends NestedEditor<number, SliderSchema> {
  declare private slider: MDCSlider;

  regions() {
    return { slider: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    const { options = [], step = 1, hideValueMarker, isBidirectional, onChangeCallback } = this.schema;
    this.slider = new MDCSlider({
      attributes: {
        'aria-valuemin': '0',
        'aria-valuemax': String(options.length - 1),
        'aria-valuenow': String(this.current ?? 0),
        'data-step': String(step),
      },
    });
    this.slider.setHideValueMarker(Boolean(hideValueMarker));
    this.slider.setBidirectional(Boolean(isBidirectional));
    this.listenTo(this.slider, 'input', (value: number) => {
      this.trigger('input', this);
      this.change(value);
    });
    this.listenTo(this.slider, 'change', (value: number) => onChangeCallback?.(value));
    this.showChildView('slider', this.slider);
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
    return Number(value) || 0;
  }

  protected showValue(): void {
    if (this.slider.isAttached()) this.slider.setValue(this.current ?? 0);
  }
}

registerEditor('Slider', SliderEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Slider: SliderSchema;
  }
}
