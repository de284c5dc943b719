/*
 * Describes the list of objects for the widget documentation, with one live example and its
 * options, as a plain object whose shape `satisfies` checks.
 */
import { Collection } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import ListView from './list.view';

export default {
  name: 'List of objects',
  set: 'Shared views',
  text: 'The names of a collection’s models, each with a count. Long lists of documents and entities extend `generic-list` instead.',
  examples: [
    {
      title: 'With counts',
      // Being a function, it builds a new list and collection on each call. The rows count by
      // `members`: "Press office" with (4), "Board" with (9).
      view: () =>
        new ListView({
          collection: new Collection([
            { name: 'Press office', members: 4 },
            { name: 'Board', members: 9 },
          ]),
          countAttribute: 'members',
        }),
    },
  ],
  options: [
    { name: 'collection, name', text: 'The objects, and the attribute that names them.' },
    {
      name: 'countAttribute, relatedCollection',
      text: 'The attribute with the count, or with what is counted.',
    },
    { name: 'onClick(model)', text: 'Makes the rows buttons.' },
  ],
} satisfies WidgetDoc;
