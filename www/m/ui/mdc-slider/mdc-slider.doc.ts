/*
 * Describes the slider for the widget docs, with examples, attributes, options, events and
 * methods. The examples come from one helper that adds a label and a width to whatever attributes
 * they pass. They set the numbers as attributes, which the slider reads once it is attached.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCSlider, { type MDCSliderOptions } from './mdc-slider.view';

/**
 * The attributes given come after the defaults and replace them one by one. Options are spread
 * last, so an "attributes" key among them would replace the whole set.
 */
const slider = (attributes: Record<string, string>, options: MDCSliderOptions = {}) =>
  new MDCSlider({
    attributes: {
      'aria-label': 'Weight',
      style: 'max-width: min(20rem, 100% - 24px); margin: 0 12px',
      ...attributes,
    },
    ...options,
  });

export default {
  name: 'Slider',
  set: 'Material',
  text: 'A number that need not be exact. Where it must be, take a field.',
  examples: [
    { title: 'From 0 to 100', view: () => slider({ 'aria-valuenow': '30' }) },
    {
      title: 'In steps, with the value above',
      // No step is given, so it is 1: ten steps from 0 to 10, with the thumb at 0.4 of the line.
      view: () =>
        slider(
          { class: 'mdc-slider--display-markers', 'aria-valuemax': '10', 'aria-valuenow': '4' },
          { isDiscrete: true },
        ),
    },
    {
      title: 'From the middle',
      // From -5 to 5 the value -2 lies at 3 / 10, so the thumb stands at 0.3 of the line.
      view: () =>
        slider({
          class: 'mdc-slider--bidirectional',
          'aria-valuemin': '-5',
          'aria-valuemax': '5',
          'aria-valuenow': '-2',
        }),
    },
    { title: 'Disabled', view: () => slider({ 'aria-valuenow': '60', 'aria-disabled': 'true' }) },
  ],
  attributes: [
    { name: 'aria-valuemin, aria-valuemax, aria-valuenow', text: 'The bounds and the value: 0, 100 and 0.' },
    { name: 'data-step', text: 'The distance between two values: 1.' },
    { name: 'aria-disabled', text: 'Counts unless it is "false".' },
    { name: 'mdc-slider--display-markers', text: 'A class that marks the steps on the line.' },
  ],
  options: [
    { name: 'isDiscrete', text: 'Shows the value while it changes.' },
    { name: 'initialSync', text: 'A function that sets the first values in place of the attributes.' },
  ],
  events: [
    { name: 'input', text: 'Each value on the way.' },
    { name: 'change', text: 'The value that was chosen.' },
  ],
  methods: [
    { name: 'setValue, setMin, setMax, setStep', text: 'Change the numbers; each has its get.' },
    { name: 'setDisabled, setBidirectional, setHideValueMarker', text: 'Change the look.' },
  ],
} satisfies WidgetDoc;
