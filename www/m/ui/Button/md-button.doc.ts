/*
 * Describes the buttons made by attributes, as plain data with sample markup. The examples hold
 * elements that carry the attributes listed further down, and `satisfies` checks the whole against
 * `WidgetDoc` without widening its type.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * The entries must follow `MdButton`, since nothing ties the texts to it. It tests `disabled` with
 * `hasAttribute`, so `disabled="false"` disables as well, and it listens for changes of color and
 * disabled alone, which is why `set` is described for just these two.
 */
export default {
  name: 'Button (attributes)',
  set: 'Material look',
  text: 'Makes a button of a template’s element. One raised button to a screen, the others are flat.',
  examples: [
    {
      title: 'Kinds',
      markup: html`<button md-button>Flat</button>
        <button md-button color="primary">Primary</button>
        <button md-raised-button>Raised</button>
        <button md-raised-button color="primary">Main action</button>
        <button md-raised-button color="warn">Delete</button>
        <button md-icon-button title="Edit"><span md-icon>pencil</span></button>`,
    },
    {
      title: 'Disabled',
      markup: html`<button md-button disabled>Flat</button>
        <button md-raised-button color="primary" disabled>Main action</button>
        <button md-icon-button title="Edit" disabled><span md-icon>pencil</span></button>`,
    },
  ],
  attributes: [
    { name: 'md-button', text: 'A flat button.' },
    { name: 'md-raised-button', text: 'A raised button.' },
    { name: 'md-icon-button', text: 'A round button around an icon. Give it a title.' },
    { name: 'color', text: 'primary, accent or warn.' },
    { name: 'title', text: 'A text or the key of one.' },
    { name: 'disabled', text: 'Counts by being there, whatever its value.' },
    { name: 'on-click', text: 'The view’s method for a press; it gets the button and the DOM event.' },
  ],
  events: [{ name: 'click', text: 'The button and the DOM event.' }],
  methods: [{ name: 'set(name, value)', text: 'Changes "color" or "disabled" of a drawn button.' }],
} satisfies WidgetDoc;
