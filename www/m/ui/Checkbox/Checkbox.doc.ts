/*
 * Describes the check box as data: sample markup for its states, then its attributes, events and
 * methods. `satisfies` has the compiler check the shape against `WidgetDoc`.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * The texts are not checked against the behaviour and have to be kept in step by hand. The
 * arguments given for `change` are those that `reportState` in `MdCheckbox` passes: the behaviour
 * itself, then the state.
 */
export default {
  name: 'Check box',
  set: 'Material',
  text: 'Chooses one thing or several. For what takes effect at once take a switch.',
  examples: [
    {
      title: 'States',
      markup: html`<label mdc-checkbox>Companies</label>
        <label mdc-checkbox state="true">People</label>
        <label mdc-checkbox disabled>Places</label>
        <label mdc-checkbox disabled state="true">Events</label>`,
    },
    { title: 'Without a text', markup: html`<span mdc-checkbox aria-label="Choose this document"></span>` },
  ],
  attributes: [
    { name: 'mdc-checkbox', text: 'Makes the check box; on a label its text belongs to it.' },
    { name: 'state', text: 'Ticked, unless it is empty.' },
    { name: 'disabled', text: 'Counts by being there, whatever its value.' },
    { name: 'aria-label', text: 'Names a check box without a text.' },
  ],
  events: [
    { name: 'change', text: 'The behaviour, which the view holds as matCheckbox, and the new state.' },
    { name: 'focus, blur', text: 'The view.' },
  ],
  methods: [
    { name: 'matCheckbox.set(name, value)', text: 'Changes "state" or "disabled" of a drawn check box.' },
  ],
} satisfies WidgetDoc;
