/*
 * Describes the rating widget as plain data: two pieces of sample markup, then the attributes,
 * options and events it knows. The samples show an empty rating of three and one of 3.5, whose
 * fourth icon is drawn as a half because icon-half is given. The type check at the end keeps the
 * literal's shape.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Rating',
  set: 'In-house',
  text: 'Stars to give, as for the relevance of a document.',
  examples: [
    { title: 'To give', markup: html`<span zelk-rating max="3" aria-label="Relevance"></span>` },
    {
      title: 'Given, with a half',
      markup: html`<span
        zelk-rating
        value="3.5"
        icon-half="star-half-alt"
        size="lg"
        aria-label="Average"
      ></span>`,
    },
  ],
  attributes: [
    { name: 'max, value', text: 'How many icons there are (5) and how many are given (0).' },
    { name: 'size', text: 'xs, sm, md, lg, xl or a CSS length.' },
    { name: 'icon-half', text: 'The icon of half a point; without one, halves are not shown.' },
  ],
  options: [{ name: 'disable', text: 'Set with setProp: only shows its value.' }],
  events: [{ name: 'input', text: 'The number that the user chose.' }],
} satisfies WidgetDoc;
