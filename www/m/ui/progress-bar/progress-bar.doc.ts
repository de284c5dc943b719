/*
 * Shows the progress bar in the widget docs by markup alone, once under way and once with a known
 * share. In the second example the author writes 66 twice, as the child's width and as
 * aria-valuenow, because the widget derives neither from the other.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Progress bar',
  set: 'Material',
  text: 'Shows how far something is, or that it is under way.',
  examples: [
    {
      title: 'Under way',
      markup: html`<div md-progress-bar mode="indeterminate" color="accent" aria-label="Sending"></div>`,
    },
    {
      title: 'Two thirds done',
      markup: html`<div md-progress-bar aria-label="Importing" aria-valuenow="66">
        <div style="width: 66%"></div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'md-progress-bar', text: 'Makes the progress bar.' },
    {
      name: 'mode',
      text: 'indeterminate; without it the element holds a child as wide as the work that is done.',
    },
    { name: 'color', text: 'primary, accent or warn.' },
    { name: 'aria-label, aria-valuenow', text: 'Tell those who hear the page what is going on.' },
  ],
} satisfies WidgetDoc;
