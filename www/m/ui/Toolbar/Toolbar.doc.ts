/*
 * Shows the tool bar as markup rather than as a view, since attributes on plain elements make it.
 * The examples cover both ways to fill it: children straight in the bar, which get gathered into
 * one row, and rows written out. In the second only white space stands outside the rows, so no
 * third row is added.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Tool bar (attributes)',
  set: 'Material look',
  text: 'Puts commands and a title in rows.',
  examples: [
    {
      title: 'One row',
      markup: html`<div md-toolbar>
        <button md-icon-button title="Back"><span md-icon>arrow-back</span></button>
        <b>Battery recycling</b>
        <span class="mat-toolbar-spacer"></span>
        <button md-icon-button title="Share"><span md-icon>share</span></button>
        <button md-icon-button title="Print"><span md-icon>print</span></button>
      </div>`,
    },
    {
      title: 'Primary, with two rows',
      markup: html`<div md-toolbar color="primary">
        <div md-toolbar-row>
          <b>Battery recycling</b>
          <span class="mat-toolbar-spacer"></span>
          <button md-icon-button title="Search"><span md-icon>search</span></button>
        </div>
        <div md-toolbar-row>
          <button md-button>News</button>
          <button md-button>Companies</button>
        </div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'md-toolbar', text: 'Makes the tool bar.' },
    { name: 'md-toolbar-row', text: 'On children: a row. Whatever stands outside goes into a first one.' },
    { name: 'color', text: 'default or primary.' },
  ],
} satisfies WidgetDoc;
