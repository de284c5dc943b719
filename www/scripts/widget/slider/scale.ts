import { createNode } from '@classic/shell/markup/fragments';
import { ownerOf } from '@classic/shell/owner';
import { html } from '@/lib/html';
import MDCSlider from '@/ui/mdc-slider/mdc-slider.view';

/** Its data are the lowest and the highest value. */
export const NUM_SLIDER = 0;
/** Its data are the values to choose from. */
export const LIST_SLIDER = 1;

/** In pixels. */
export const TRACK_LENGTH = 200;

export type Entry = string | number;

export interface SliderOptions {
  type?: number;
  data?: Entry[];
  /** The selector of what shows and hides the slider. */
  opener?: string;
}

export const whole = (value: Entry | undefined) => Number.parseInt(String(value), 10);

export function rangeOf({ type, data }: SliderOptions): [min: number, max: number] {
  if (!data) return [0, TRACK_LENGTH];
  return type === NUM_SLIDER ? [whole(data[0]), whole(data[1])] : [0, Math.max(0, data.length - 1)];
}

interface Thumb {
  id: string;
  label: string;
  min: number;
  max: number;
  step: number;
}

/** Puts one of the kit's sliders on a track, with which it ends. */
export function addThumb(track: HTMLElement, { id, label, min, max, step }: Thumb): MDCSlider {
  const el = track.appendChild(createNode(html`<div aria-label="${label}" data-step="${step}"></div>`));
  const slider = new MDCSlider({ el });
  slider.normalizeUiTemplate();
  Object.assign(el, { ariaValueMin: String(min), ariaValueMax: String(max) });
  el.querySelector('.mdc-slider__thumb-container')!.id = id;
  ownerOf(el).onEnd(() => slider.destroy());
  return slider;
}
