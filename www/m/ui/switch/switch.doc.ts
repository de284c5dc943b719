/*
 * Describes the switch as data, with examples in plain markup, where the md-switch attribute makes
 * the behaviour. MdSwitch.isOn reads state="1" as the number 1, hence on, while "0" would be off.
 * A label attribute becomes a text beside the control and names it; without one no label element
 * is added, which is why the last example brings an aria-label.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * With satisfies the object is checked against WidgetDoc but keeps its own narrower type.
 */
export default {
  name: 'Switch',
  set: 'Material',
  text: 'Turns something on and off at once. A view can be one itself: behaviors() { return { "md-switch": MdSwitch }; }',
  examples: [
    {
      title: 'States',
      markup: html`<div md-switch label="Notify me"></div>
        <div md-switch state="1" label="Active"></div>
        <div md-switch disabled label="Read only"></div>
        <div md-switch disabled state="1" label="Always on"></div>`,
    },
    { title: 'Without a label', markup: html`<div md-switch state="1" aria-label="Source is active"></div>` },
  ],
  attributes: [
    { name: 'md-switch', text: 'Makes the switch.' },
    { name: 'state', text: 'On, unless it is empty.' },
    { name: 'disabled', text: 'Counts by being there, whatever its value.' },
    { name: 'label', text: 'The text beside it.' },
    { name: 'aria-label', text: 'Names a switch without a label.' },
  ],
  events: [
    { name: 'state:change', text: 'The behaviour, which the view holds as matSwitch, and the new state.' },
  ],
  methods: [
    {
      name: 'matSwitch.mdModel.set(name, value)',
      text: 'Changes "state" or "disabled". A state { state, ignore: true } reaches the view’s handler as it is.',
    },
  ],
} satisfies WidgetDoc;
