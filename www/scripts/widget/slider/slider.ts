/*
 * Keeps a value in its own units, a number or a list position, while the thumb works in pixels
 * along the track. Code changes it through setValue, which clamps it and places the thumb; the
 * user's input arrives in onMove, which turns pixels back into units. Both end in showValue, which
 * updates the spoken text and may call the creator's function.
 */
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import type MDCSlider from '@/ui/mdc-slider/mdc-slider.view';
import { addThumb, NUM_SLIDER, rangeOf, TRACK_LENGTH, type Entry, type SliderOptions } from './scale';

const TICK = 20;

/** Picks a number, or an entry of a list, with one thumb. */
export class Slider {
  readonly sliderUILength = TRACK_LENGTH;
  readonly type: number;
  readonly data?: Entry[];
  readonly minVal: number;
  readonly maxVal: number;
  /** The pixels between two stops. */
  readonly tickSize: number;
  /** The number, or the position in the list. */
  indice: number;

  private slider?: MDCSlider;

  constructor(
    readonly anchor: string,
    readonly actionOnSliderChange?: ((value: Entry | undefined) => void) | null,
    cfg: SliderOptions & { value?: number; tick?: number } = {},
  ) {
    this.data = cfg.data;
    // A list type counts only when data comes with it; otherwise the value is treated as a number.
    this.type = (cfg.data && cfg.type) ?? NUM_SLIDER;
    [this.minVal, this.maxVal] = rangeOf(cfg);
    this.tickSize = cfg.tick || TICK;
    this.indice = cfg.value ?? 0;
    this.render();
  }

  render(): void {
    const track = byId(this.anchor);
    if (track) {
      showFragment(track, html``);
      track.classList.add('qiv-slider');
      Object.assign(track, { title: T('slider_title'), tabIndex: -1 });
      const label = track.dataset.label ?? track.title;
      const id = `${this.anchor}_slider-thumb`;
      this.slider = addThumb(track, { id, label, min: 0, max: TRACK_LENGTH, step: this.tickSize });
      this.addListener();
    }
    // Runs even without a track, so the starting value is clamped either way: the default 0
    // becomes 10 in a range of 10 to 50.
    this.setValue(this.indice);
  }

  addListener(): void {
    this.slider?.on('input', (pixels: number) => this.onMove(pixels));
  }

  /** With `index`, a list answers the position and not the entry. */
  getValue(index = false): Entry | undefined {
    return index || this.type === NUM_SLIDER ? this.indice : this.data?.[this.indice];
  }

  /** Takes a number or a position; the creator's function runs only with `announce`. */
  setValue(value: number, announce = false): void {
    this.indice = Math.max(this.minVal, Math.min(value, this.maxVal));
    // When the range holds a single value, the 1 avoids dividing by zero and the thumb sits at 0.
    this.slider?.setValue(((this.indice - this.minVal) * TRACK_LENGTH) / (this.maxVal - this.minVal || 1));
    this.showValue(announce);
  }

  private onMove(pixels: number): void {
    const before = this.indice;
    // Rounds to whole units: with 200 pixels for 10 to 50, pixel 20 gives 10 + 4 = 14. A move too
    // small to change the unit announces nothing.
    this.indice = this.minVal + Math.round((pixels * (this.maxVal - this.minVal)) / TRACK_LENGTH);
    this.showValue(this.indice !== before);
  }

  private showValue(announce: boolean): void {
    // The thumb's own range is in pixels, so assistive technology needs the real value as text.
    this.slider?.el.setAttribute('aria-valuetext', String(this.getValue() ?? ''));
    if (announce) this.actionOnSliderChange?.(this.getValue());
  }
}
