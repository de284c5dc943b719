/*
 * Describes the separator as plain data, with samples of a line between blocks, between buttons
 * and away from the edges. The flags stand in the markup as bare attributes. The named forms of
 * inset are listed as an option instead, because the element's attribute is read as a mere flag
 * and the names come in through setProp.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Separator',
  set: 'In-house',
  text: 'A line between things. Room alone often does the same, more quietly.',
  examples: [
    {
      title: 'Between blocks',
      markup: html`<p>News of the week</p>
        <div zelk-separator spaced></div>
        <p>Older news</p>`,
    },
    {
      title: 'Between buttons',
      markup: html`<div class="row no-wrap items-center">
        <button zelk-btn flat label="Edit"></button>
        <span zelk-separator vertical spaced></span>
        <button zelk-btn flat label="Delete"></button>
      </div>`,
    },
    { title: 'Away from the edges, and stronger', markup: html`<div zelk-separator inset dark></div>` },
  ],
  attributes: [
    { name: 'vertical', text: 'Stands between things that are side by side.' },
    { name: 'spaced, inset', text: 'Keeps away from what is around, or from the edges.' },
    { name: 'dark, color', text: 'A stronger line, or one in a named colour.' },
  ],
  options: [{ name: 'inset', text: '"item" or "item-thumbnail": begins where the text of rows begins.' }],
} satisfies WidgetDoc;
