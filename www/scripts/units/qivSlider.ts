/*
 * Publishes the single and dual sliders with the NUM_SLIDER and LIST_SLIDER constants from the
 * scale module.
 */
import { publish } from '@classic/shell/publish';
import { DualSlider } from '@classic/widget/slider/dual-slider';
import { LIST_SLIDER, NUM_SLIDER } from '@classic/widget/slider/scale';
import { Slider } from '@classic/widget/slider/slider';

export default publish({ Slider, DualSlider, NUM_SLIDER, LIST_SLIDER });
