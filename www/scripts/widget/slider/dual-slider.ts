/*
 * Lets the user pick a range on a track of fixed length and reports it through a callback. Thumbs,
 * track presses and fields all write to one model, minModel and maxModel, through setValueInModel,
 * which bounds and orders the two ends. While a thumb moves, the model and the fields follow it;
 * once it is let go, or a field changes, settle redraws everything from the model and then calls
 * action. The constructor renders at once, so the element that holds the anchor must be on the
 * page by then; otherwise nothing is drawn and the methods work on the model alone.
 */
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { one } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { html, type Html } from '@/lib/html';
import { onDrag } from '@/ui/core/drag';
import type MDCSlider from '@/ui/mdc-slider/mdc-slider.view';
import {
  addThumb,
  LIST_SLIDER,
  NUM_SLIDER,
  rangeOf,
  TRACK_LENGTH,
  whole,
  type Entry,
  type SliderOptions,
} from './scale';

type Field = HTMLInputElement | HTMLSelectElement;

/** A press this near to a thumb, in pixels, is meant for the thumb. */
const REACH = 10;

/** Picks a range of numbers, or of positions in a list, with two thumbs and two fields. */
export class DualSlider {
  readonly sliderUILength = TRACK_LENGTH;
  readonly type: number;
  readonly data: Entry[];
  readonly opener?: string;
  readonly minVal: number;
  readonly maxVal: number;
  /** The pixels between two values. */
  readonly tickSize: number;
  /**
   * Both ends are included. For a list they are positions in data, not the entries themselves.
   */
  minModel: number;
  maxModel: number;
  /** The range at the last action. */
  minValueOld?: number;
  maxValueOld?: number;
  backgroundSlider?: HTMLElement;
  from?: Field;
  to?: Field;

  /**
   * The first starts as the lower end and the second as the upper one, but they can be crossed
   * during a drag, so read the range from the model.
   */
  private thumbs: MDCSlider[] = [];

  /** `anchor` is an id inside the element of the selector `dspId`. */
  constructor(
    readonly anchor: string,
    readonly dspId: string,
    readonly actionOnSliderChange?: ((min: number, max: number) => void) | null,
    cfg: SliderOptions = {},
  ) {
    // A type counts only along with data; without data the slider picks numbers from 0 to 200.
    this.type = (cfg.data && cfg.type) ?? NUM_SLIDER;
    this.data = cfg.data ?? [];
    this.opener = cfg.opener;
    [this.minVal, this.maxVal] = rangeOf(cfg);
    [this.minModel, this.maxModel] = [this.minVal, this.maxVal];
    // A list of 5 entries runs from 0 to 4, so a tick is 50 pixels. With a single entry the span
    // is 0, and dividing by 1 instead keeps the tick finite.
    this.tickSize = TRACK_LENGTH / (this.maxVal - this.minVal || 1);
    this.render();
  }

  render(): void {
    const { anchor, minVal: min, maxVal: max } = this;
    const place = one(`${this.dspId} [id="${anchor}"]`);
    if (!place) return;
    showFragment(
      place,
      html`<div class="dual-slider">
        <div id="${anchor}_bg" class="qiv-slider" title="${T('slider_range')}">
          <div class="dual-slider__rail">
            <div class="mdc-slider__track-container"><div class="mdc-slider__track"></div></div>
          </div>
        </div>
        ${this.type === LIST_SLIDER ? this.lists() : this.numberFields()}
      </div>`,
    );
    const track = (this.backgroundSlider = place.querySelector<HTMLElement>('.qiv-slider')!);
    // The order in the markup decides which field is which: the lower end comes first.
    [this.from, this.to] = place.querySelectorAll<Field>('input, select');
    this.thumbs = [
      addThumb(track, { id: `${anchor}_min_thumb`, label: T('slider_min'), min, max, step: 1 }),
      addThumb(track, { id: `${anchor}_max_thumb`, label: T('slider_max'), min, max, step: 1 }),
    ];
    // Rendering again therefore drops a picked range. The callback isn't told, and as no range has
    // been reported at first, the first settle reports one even if nothing has moved.
    this.setValueInModel(min, max);
    this.updateUI();
    this.addListener();
  }

  addListener(): void {
    const track = this.backgroundSlider;
    if (!track) return;
    this.addDualSliderListener();
    // With 20 to 80 picked, typing 90 into the first field gives 80 to 90, and settle then swaps
    // the values shown. A text that is no number is overwritten by the former value.
    const takeFields = () => {
      this.setValueInModel(this.from?.value, this.to?.value);
      this.settle();
    };
    for (const field of [this.from, this.to]) field?.addEventListener('change', takeFields);
    const { signal } = ownerOf(track);
    // The opener is found by its own selector and may outlive the slider, so the listener ends
    // with the track's owner. Only the first click resets the range; later ones keep what was
    // picked.
    if (this.opener)
      one(this.opener)?.addEventListener('click', () => this.resetSlider(), { once: true, signal });
  }

  addDualSliderListener(): void {
    for (const thumb of this.thumbs) {
      thumb.on('input', () => this.takeThumbs());
      thumb.on('change', () => this.settle());
      // One release can settle twice, here and on change; action reports an unchanged range only
      // once.
      thumb.el.addEventListener('pointerup', () => this.settle());
    }
    const rail = this.backgroundSlider?.querySelector<HTMLElement>('.dual-slider__rail');
    if (!rail) return;
    // The place of the press is kept relative to the rail's left edge, and each move adds its
    // distance to it. Every move chooses the nearer thumb afresh, and the callback waits for the
    // end of the drag.
    onDrag(rail, ({ clientX }) => {
      const pressed = clientX - rail.getBoundingClientRect().left;
      this.onClickSlider(pressed);
      return { move: (x) => this.onClickSlider(pressed + x), end: () => this.settle() };
    });
  }

  /** Moves the nearer thumb to a place of the track, in pixels. */
  onClickSlider(mousePosition: number): void {
    // With thumbs at 50 and 150 pixels, a press at 80 moves the lower one. On a tie the upper one
    // moves, even to the left: with both at 50, a press at 20 leaves the thumbs at 50 and 20, and
    // the model becomes 20 to 50 in pixels.
    const [min, max] = [this.rconvert(this.minModel), this.rconvert(this.maxModel)];
    const [toMin, toMax] = [Math.abs(mousePosition - min), Math.abs(mousePosition - max)];
    if (Math.min(toMin, toMax) <= REACH) return;
    if (toMin < toMax) this.updateSlider(mousePosition, max);
    else this.updateSlider(min, mousePosition);
  }

  /** What is no number leaves its end as it was. */
  setValueInModel(minVal?: Entry, maxVal?: Entry): void {
    const within = (value: number, old: number) =>
      Number.isNaN(value) ? old : Math.max(this.minVal, Math.min(value, this.maxVal));
    // Both ends are worked out from the old model before either is written, so that ordering them
    // can't mix old and new values.
    const ends = [within(whole(minVal), this.minModel), within(whole(maxVal), this.maxModel)];
    [this.minModel, this.maxModel] = [Math.min(...ends), Math.max(...ends)];
  }

  updateUI(): void {
    // Silent, because the model is the source here and needn't be read back from the thumbs;
    // showModel then has to be called separately.
    this.updateSlider(this.rconvert(this.minModel), this.rconvert(this.maxModel), { silent: true });
    this.showModel();
  }

  action(): void {
    const { minModel, maxModel } = this;
    // Compares with the last reported range, not the last one shown, so a drag that returns to its
    // start reports nothing.
    if (minModel === this.minValueOld && maxModel === this.maxValueOld) return;
    [this.minValueOld, this.maxValueOld] = [minModel, maxModel];
    this.actionOnSliderChange?.(minModel, maxModel);
  }

  /** Unless it is silent, the model and the fields follow. */
  updateSlider(minPixels: number, maxPixels: number, { silent = false } = {}): void {
    this.thumbs[0]?.setValue(this.convert(minPixels));
    this.thumbs[1]?.setValue(this.convert(maxPixels));
    if (!silent) this.takeThumbs();
  }

  /**
   * Doesn't call action: the callback hears of the full range only when something settles later.
   */
  resetSlider(): void {
    this.setValueInModel(this.minVal, this.maxVal);
    this.updateUI();
  }

  /**
   * Rounds to the nearest value: from 10 to 50 a tick is 5 pixels, so 52 pixels give 10 + 10 = 20.
   * Rounding also undoes fractions left by rconvert. Nothing is bounded here; setValueInModel does
   * that when the thumbs are read back.
   */
  convert(pixels: number): number {
    return this.minVal + Math.round(pixels / this.tickSize);
  }

  rconvert(value: number): number {
    return (value - this.minVal) * this.tickSize;
  }

  /** The thumbs may pass each other on their way: they are put in order once they are let go. */
  private takeThumbs(): void {
    this.setValueInModel(...this.thumbs.map((thumb) => thumb.getValue()));
    this.showModel();
  }

  private settle(): void {
    // Has to come before the callback, so that crossed thumbs and the fields are already in order
    // when it runs.
    this.updateUI();
    this.action();
  }

  private showModel(): void {
    if (!this.from || !this.to) return;
    this.from.value = String(this.minModel);
    this.to.value = String(this.maxModel);
    const { style } = this.backgroundSlider!.querySelector<HTMLElement>('.mdc-slider__track')!;
    // The filled part is given as fractions of the track: 50 pixels of 200 become 0.25.
    style.setProperty('--from', String(this.rconvert(this.minModel) / TRACK_LENGTH));
    style.setProperty('--to', String(this.rconvert(this.maxModel) / TRACK_LENGTH));
    if (this.type !== LIST_SLIDER) return;
    // Uses each thumb's own position rather than the model's ends, which are swapped while the
    // thumbs are crossed.
    for (const thumb of this.thumbs)
      thumb.el.setAttribute('aria-valuetext', String(this.data[thumb.getValue()]));
  }

  private lists(): Html {
    // Options carry positions as their values, so showModel can select one by the model's number
    // and a change reads back as a position, even when entries repeat.
    const list = (end: string, label: string) =>
      html`<select
        class="form-control"
        id="${this.anchor}_${end}"
        name="dateflt_${end}"
        aria-label="${label}"
      >
        ${this.data.map((entry, position) => html`<option value="${position}">${entry}</option>`)}
      </select>`;
    return html`<span class="dual-slider__lists">${list('from', T('from'))} - ${list('to', T('to'))}</span>`;
  }

  private numberFields(): Html {
    // The lower end can be the longer text: from -1000 to 50 the fields need 5 characters.
    const size = Math.max(3, String(this.minVal).length, String(this.maxVal).length);
    const field = (id: string, label: string) =>
      html`<label>
        ${label}
        <input type="text" class="form-control" id="${id}" name="${id}" size="${size}" maxlength="${size}" />
      </label>`;
    return html`${field(`${this.anchor}_from`, T('slider_min'))}${field(`${this.anchor}_to`, T('slider_max'))}`;
  }
}
