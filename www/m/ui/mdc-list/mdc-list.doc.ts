/*
 * Documents the row made by `mdc-list-item`: one example whose markup shows a plain, a selected, a
 * linked and an unavailable row, with the attributes and the event beside it.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * `satisfies` checks the object against `WidgetDoc` without widening its type.
 */
export default {
  name: 'List item',
  set: 'Material',
  text: 'A row that tells everything around it when it is pressed. Lists of thousands can have it.',
  examples: [
    {
      title: 'Rows',
      markup: html`<div class="mdc-list">
        <div mdc-list-item>First</div>
        <div mdc-list-item class="mdc-list-item--selected">Second, selected</div>
        <a mdc-list-item href="#third">Third, a link</a>
        <div mdc-list-item aria-disabled="true">Fourth, not available</div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'mdc-list-item', text: 'Makes the row.' },
    { name: 'on-click', text: 'The method of the view that runs when the row is pressed.' },
  ],
  events: [
    {
      name: 'MDCListItem:interaction',
      text: 'On the element, where it bubbles with { listItem }, and on the view.',
    },
  ],
} satisfies WidgetDoc;
