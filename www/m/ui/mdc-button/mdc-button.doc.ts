/*
 * Describes the Material button as plain data: examples in markup, the attributes that templates
 * set, its events and its method. The two events differ in reach: "MDCButton:interaction" comes
 * with each press, while "click" needs `on-click` on the element.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * `satisfies` checks the shape against `WidgetDoc` at compile time, but not the texts. Names of
 * events, attributes and methods are repeated here by hand, so a change to the button's code has
 * to be made here too.
 */
export default {
  name: 'Button',
  set: 'Material',
  text: 'The button of dialogs and tool bars. It never submits a form or follows a link by itself.',
  examples: [
    {
      title: 'Kinds',
      markup: html`<button mdc-button>Flat</button>
        <button mdc-button class="mdc-button--outlined">With a line</button>
        <button mdc-button class="mdc-button--raised">Main action</button>
        <button mdc-button disabled>Disabled</button>`,
    },
    {
      title: 'An icon alone',
      markup: html`<button mdc-icon-button aria-label="Search"><i class="icon-search"></i></button>`,
    },
  ],
  attributes: [
    { name: 'mdc-button', text: 'Makes the button.' },
    { name: 'mdc-icon-button', text: 'Makes a round one around an icon. Give it an aria-label.' },
    { name: 'ripple', text: '"false" turns the ink off.' },
    { name: 'on-click', text: 'The view’s method for a press; it gets the button and the DOM event.' },
  ],
  events: [
    {
      name: 'MDCButton:interaction',
      text: 'On the element, where it bubbles with { button }, and on the view.',
    },
    { name: 'click', text: 'The button and the DOM event; only with on-click.' },
  ],
  methods: [{ name: 'setDisabled(disabled)', text: 'Disables it or enables it again.' }],
} satisfies WidgetDoc;
