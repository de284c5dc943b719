/*
 * Describes the spinner as plain data. The first sample sets the plain one, as large as the text
 * around it, beside a larger coloured one; the second shows the five other drawings, each an
 * element with its own attribute. The size is written there as bare numbers, which count as
 * pixels.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Spinner',
  set: 'In-house',
  text: 'Says that something is under way. Where the shape of the answer is known, take a skeleton.',
  examples: [
    {
      title: 'In a text, and larger',
      markup: html`<p>Looking for sources <span zelk-spinner></span></p>
        <span zelk-spinner size="42" color="primary"></span>`,
    },
    {
      title: 'Other drawings',
      markup: html`<span zelk-spinner-ball size="32"></span>
        <span zelk-spinner-bars size="32"></span>
        <span zelk-spinner-infinite size="32"></span>
        <span zelk-spinner-rings size="32"></span>
        <span zelk-spinner-tail size="32"></span>`,
    },
  ],
  attributes: [
    { name: 'size', text: 'Width and height: pixels or a CSS length; as large as the text without it.' },
    { name: 'color', text: 'The name of a colour, else the text’s own.' },
    { name: 'thickness', text: 'The width of the line: 3.' },
  ],
} satisfies WidgetDoc;
