/*
 * Describes the rows that are written in a template with attributes, as plain data. The examples
 * give markup and no function, because here the attributes do the work: md-list marks the
 * container, md-list-item each row, and md-line the texts within it. The link example mixes rows
 * that have an href with one that has none.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * With satisfies the record is checked against WidgetDoc and still keeps its own narrower type, so
 * a missing or misspelled key shows up when types are checked.
 */
export default {
  name: 'List (attributes)',
  set: 'Material look',
  text: 'Rows that a template writes: links of side menus, results with an icon and several lines.',
  examples: [
    {
      title: 'Links',
      markup: html`<nav md-list>
        <div md-subheader>Topics</div>
        <a md-list-item href="#batteries"><span md-icon>bell-alt</span><span>Battery makers</span></a>
        <a md-list-item href="#charging" class="selected">
          <span md-icon>search</span><span>Charging networks</span>
        </a>
        <hr md-divider />
        <div md-list-item><span md-icon>plus</span><span>Add a topic</span></div>
      </nav>`,
    },
    {
      title: 'Lines',
      markup: html`<div md-list>
        <div md-list-item>
          <span md-icon>pencil</span>
          <span md-line>Gigafactory opens two years late</span>
          <span md-line>Yesterday, from a regional newspaper</span>
          <button md-icon-button title="Share"><span md-icon>share</span></button>
        </div>
        <div md-list-item>
          <span md-icon>pencil</span>
          <span md-line>One line only</span>
        </div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'md-list', text: 'Holds the rows.' },
    { name: 'md-list-item', text: 'A row. With an href it is followed, too.' },
    { name: 'md-line', text: 'On elements inside: a line of text. The row grows with their number.' },
    { name: 'md-divider, md-subheader', text: 'A line and a heading between rows.' },
    { name: 'on-click', text: 'The view’s method for a press; it gets the row’s view and the DOM event.' },
  ],
  events: [{ name: 'click', text: 'The row’s view and the DOM event.' }],
} satisfies WidgetDoc;
