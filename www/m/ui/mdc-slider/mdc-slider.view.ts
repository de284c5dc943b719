/*
 * Makes a slider of an element and keeps its numbers in the attributes of that element, not in
 * fields. Keys and drags turn into a wanted value and pass through choose, which lets setValue
 * round and clamp it and triggers "input" if the result differs. The callers then trigger
 * "change", a key at once and a drag at its end. Calls of the setters from outside draw the value
 * but trigger nothing.
 */
import { html } from '@/lib/html';
import { View, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { onDrag } from '@/ui/core/drag';

export interface MDCSliderOptions {
  /** Shows the value above the thumb while it moves. */
  isDiscrete?: boolean;
  /** Replaces the reading of the element's attributes. */
  initialSync?(): void;
}

const TRACK = html`<div class="mdc-slider__track-container">
  <div class="mdc-slider__track"></div>
  <div class="mdc-slider__track-marker-container"></div>
</div>`;
const THUMB = html`<div class="mdc-slider__thumb-container">
  <div class="mdc-slider__pin"><span class="mdc-slider__pin-value-marker"></span></div>
  <svg class="mdc-slider__thumb" width="21" height="21"><circle cx="10.5" cy="10.5" r="7.875"></circle></svg>
  <div class="mdc-slider__focus-ring"></div>
</div>`;

/** How many steps a key moves the thumb. */
const KEYS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  PageDown: -10,
  PageUp: 10,
  Home: -Infinity,
  End: Infinity,
};

/**
 * A number on a line. The element's `aria-valuemin`, `aria-valuemax`, `aria-valuenow` and `data-step` hold its state.
 * Triggers "input" with each value on the way and "change" with the one that was chosen.
 */
export default class MDCSlider<
  O extends MDCSliderOptions = MDCSliderOptions,
  M = AnyModel,
  C = AnyCollection,
> extends View<O, M, C> {
  initialize() {
    const { el } = this;
    if (this.options.isDiscrete) el.classList.add('mdc-slider--discrete');
    el.addEventListener('keydown', (event) => this.pressKey(event));
    onDrag(el, (event) => this.drag(event));
    // A finger that moves up or down scrolls the page.
    el.style.touchAction = 'pan-y';
  }

  bindUIElements(): this {
    // Adds the missing parts before the base class binds the elements.
    this.normalizeUiTemplate();
    return super.bindUIElements();
  }

  normalizeUiTemplate(): void {
    const { el } = this;
    el.classList.add('mdc-slider');
    el.role = 'slider';
    el.tabIndex = 0;
    if (!el.querySelector('.mdc-slider__track-container')) el.insertAdjacentHTML('beforeend', TRACK.text);
    if (!el.querySelector('.mdc-slider__thumb-container')) el.insertAdjacentHTML('beforeend', THUMB.text);
  }

  onAttach() {
    const { initialSync } = this.options;
    // Called on the slider, so that it can use setMin, setValue and the like. It then has to set
    // all the numbers itself, as nothing fills in the defaults.
    if (initialSync) initialSync.call(this);
    else this.initialSyncWithDOM();
  }

  /** Completes what the attributes leave out. */
  initialSyncWithDOM(): void {
    const { el } = this;
    // Missing or unreadable text counts as 0.
    const read = (text?: string | null) => Number.parseFloat(text ?? '') || 0;
    const min = read(el.ariaValueMin);
    const max = read(el.ariaValueMax);
    el.ariaValueMin = String(min);
    el.ariaValueMax = String(max > min ? max : 100);
    el.dataset.step = String(read(el.dataset.step) || 1);
    // Comes after the bounds and the step, because setValue reads all three.
    this.setValue(read(el.ariaValueNow));
    // A missing attribute and "false" leave it enabled; any other text, even an empty one,
    // disables it. It is written back as "true" or "false", the form that isDisabled compares
    // with.
    this.setDisabled(el.ariaDisabled !== null && el.ariaDisabled !== 'false');
  }

  getValue(): number {
    return Number(this.el.ariaValueNow);
  }

  /** Takes the nearest value that the slider has. */
  setValue(value: number): void {
    const [min, max, step] = [this.getMin(), this.getMax(), this.getStep()];
    // Steps are counted from the minimum, not from 0. With a minimum of 1 and a step of 0.1, 1.32
    // is 3 steps up and becomes 1.3. A step of 0 or less switches the rounding off.
    const steps = step > 0 ? Math.round((value - min) / step) * step : value - min;
    // Steps such as 0.1 add up to numbers with endless digits.
    const near = Number((min + steps).toPrecision(12));
    // Rounding can overshoot: from 0 to 10 in steps of 4, the value 10 rounds to 12 and is cut
    // back to 10.
    this.el.ariaValueNow = String(Math.max(min, Math.min(near, max)));
    this.layout();
  }

  getMin(): number {
    return Number(this.el.ariaValueMin);
  }

  setMin(min: number): void {
    this.el.ariaValueMin = String(min);
    // Sets the value again, since a new minimum moves both the bound and the points on which
    // values lie.
    this.setValue(this.getValue());
  }

  getMax(): number {
    return Number(this.el.ariaValueMax);
  }

  setMax(max: number): void {
    this.el.ariaValueMax = String(max);
    this.setValue(this.getValue());
  }

  getStep(): number {
    return Number(this.el.dataset.step);
  }

  setStep(step: number): void {
    this.el.dataset.step = String(step);
    this.setValue(this.getValue());
  }

  isDisabled(): boolean {
    return this.el.ariaDisabled === 'true';
  }

  setDisabled(disabled: boolean): void {
    this.el.ariaDisabled = String(disabled);
    this.el.tabIndex = disabled ? -1 : 0;
  }

  /** Fills the line from its middle. */
  setBidirectional(value: boolean): void {
    this.el.classList.toggle('mdc-slider--bidirectional', value);
  }

  setHideValueMarker(value: boolean): void {
    this.el.classList.toggle('mdc-slider--hide-value-marker', value);
  }

  /** Draws the value. */
  layout(): void {
    const { el } = this;
    const range = this.getMax() - this.getMin();
    const value = this.getValue();
    // The share of the line from 0 to 1, for the styles. An empty range gives 0 instead of a
    // division by zero.
    el.style.setProperty('--value', String(range > 0 ? (value - this.getMin()) / range : 0));
    el.style.setProperty('--steps', String(range / this.getStep()));
    el.querySelector('.mdc-slider__pin-value-marker')!.textContent = String(value);
  }

  private drag({ clientX }: PointerEvent) {
    const { el } = this;
    const before = this.getValue();
    const { left, width } = el.getBoundingClientRect();
    const move = (distance: number) => {
      if (this.isDisabled()) return;
      // The distance is added to where the press began. With the left edge at 100 and a width of
      // 200, a press at 150 moved by 50 gives 0.5, the middle of the range. Beyond the ends
      // setValue clamps it.
      const part = (clientX + distance - left) / width;
      this.choose(this.getMin() + part * (this.getMax() - this.getMin()));
    };
    if (!this.isDisabled()) el.focus({ preventScroll: true });
    el.classList.add('mdc-slider--active');
    // The thumb jumps to the pressed point before any movement.
    move(0);
    return {
      move,
      end: () => {
        el.classList.remove('mdc-slider--active');
        // Compares with the value before the press, so a drag that ends where it began has sent
        // its "input" events but no "change".
        if (this.getValue() !== before) this.triggerMethod('change', this.getValue());
      },
    };
  }

  private pressKey(event: KeyboardEvent): void {
    const steps = KEYS[event.key];
    // Keys without an entry, such as Tab, keep their usual effect.
    if (steps === undefined || this.isDisabled()) return;
    event.preventDefault();
    // A step of 0 counts as 1 here; Infinity times 0 would be no number for Home and End.
    const distance = steps * (this.getStep() || 1);
    const wanted = Math.max(this.getMin(), Math.min(this.getValue() + distance, this.getMax()));
    if (this.choose(wanted)) this.triggerMethod('change', this.getValue());
  }

  private choose(value: number): boolean {
    const before = this.getValue();
    this.setValue(value);
    // Compares after rounding: with steps of 1, a drag from 30 to 30.4 stays at 30 and triggers
    // nothing.
    if (this.getValue() === before) return false;
    this.triggerMethod('input', this.getValue());
    return true;
  }
}
