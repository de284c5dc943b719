/*
 * Describes the toolbar as plain data, with two samples of its layout. In the first, a title
 * stands before the commands; in the second, a spacer pushes the last button to the far side. The
 * title and the spacer are listed as attributes although they belong on elements inside.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Toolbar',
  set: 'In-house',
  text: 'The title of a pane and what can be done with it.',
  examples: [
    {
      title: 'A title and commands',
      markup: html`<div zelk-toolbar>
        <div zelk-toolbar-title>Companies</div>
        <button zelk-btn flat icon="plus" label="Add"></button>
        <button zelk-btn flat round icon="ellipsis-vert" aria-label="More"></button>
      </div>`,
    },
    {
      title: 'Commands at both sides',
      markup: html`<div zelk-toolbar>
        <button zelk-btn flat label="Back"></button>
        <span zelk-spacer></span>
        <button zelk-btn unelevated color="primary" label="Next"></button>
      </div>`,
    },
  ],
  attributes: [
    { name: 'zelk-toolbar-title', text: 'On a child: the title, cut off where there is no room.' },
    { name: 'zelk-spacer', text: 'On anything inside: takes the room that is left.' },
  ],
} satisfies WidgetDoc;
