/*
 * Documents the grid with two working examples, followed by lists of its options and methods. Each
 * `view` is a function that builds a new grid over a new collection whenever it is called, from
 * the same plain rows. The first example shows cells that speak on the channel, the second shows
 * cells that write to the row.
 */
import { Collection, type Model } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import CheckCell from './cells/check-cell.view';
import HeaderCheckCell from './cells/header-check-cell.view';
import InlineActionCell from './cells/inline-action-cell.view';
import ToggleCell from './cells/toggle-cell.view';
import GenericGrid from './generic-grid.view';

/**
 * Gives the examples' columns typed rows, so that a `sortValue`, `formatter` or `editable`
 * function added here would know the attributes.
 */
type Source = Model<{ id: number; name: string; documents: number; comment: string; status: boolean }>;

/**
 * The rows differ on purpose in what the cells show: the third is switched off and so looks
 * dimmed, and the second has an empty comment.
 */
const sources = [
  { id: 1, name: 'The Northern Energy Review', documents: 1280, comment: 'Daily', status: true },
  { id: 2, name: 'Patents of the week', documents: 96, comment: '', status: true },
  { id: 3, name: 'Harbour news', documents: 7, comment: 'Moved in May', status: false },
];

/**
 * `satisfies` checks the shape but keeps the exact type of the object.
 */
export default {
  name: 'Grid',
  set: 'Shared views',
  text: 'A table of a collection. Its cells save nothing: they change the row, or tell the screen on `gridListChannel`.',
  examples: [
    {
      title: 'Selecting, switching and commands',
      // The check column's name begins its messages, as in `sources-check:change`, so it must not
      // occur twice on a page. The example doesn't listen to the channel: the switch moves and its
      // row dims, but the model's `status` stays the same. The actions column has no attribute
      // behind it, hence `sortable: false`.
      view: () =>
        new GenericGrid({
          label: 'Sources',
          collection: new Collection<Source>(sources),
          columns: [
            { name: 'sources-check', cell: CheckCell, headerCell: HeaderCheckCell },
            { name: 'name', label: 'Name', expand: true },
            { name: 'documents', label: 'Documents', numeric: true },
            { name: 'status', label: 'Active', cell: ToggleCell, customEvent: 'row:toggle' },
            {
              name: 'actions',
              label: 'Actions',
              sortable: false,
              cell: InlineActionCell,
              actions: [{ action: 'edit', label: 'Edit', iconName: 'pencil' }],
            },
          ],
        }),
    },
    {
      title: 'Editing in the cells',
      text: 'Enter and leaving a cell change the row; Escape takes back what was typed.',
      // `name` isn't editable and stays plain text. `documents` is numeric, so its cells refuse
      // letters and store a number, or null when emptied.
      view: () =>
        new GenericGrid({
          label: 'Comments',
          collection: new Collection<Source>(sources),
          columns: [
            { name: 'name', label: 'Name' },
            { name: 'documents', label: 'Documents', numeric: true, editable: true },
            { name: 'comment', label: 'Comment', editable: true, expand: true },
          ],
        }),
    },
  ],
  options: [
    {
      name: 'collection',
      text: 'The rows. A list by pages is ordered by the server; put a `Pagination` beside the grid.',
    },
    { name: 'columns', text: 'A subclass answers them by `columns()` instead.' },
    { name: 'name, label, formatter, numeric, expand', text: 'Of a column: what it shows, and how.' },
    { name: 'sortable, sortKey, sortValue, sortType', text: 'Of a column: how it orders the rows.' },
    { name: 'editable', text: 'Of a column: true, or a test of the row.' },
    {
      name: 'cell, headerCell',
      text: 'Of a column: a class of `cells`, or one derived from `GridCell`. The compiler asks for what it needs.',
    },
  ],
  methods: [
    { name: 'sortBy(name, order), markSorted(name, order)', text: 'Orders the rows; only marks the column.' },
  ],
} satisfies WidgetDoc;
