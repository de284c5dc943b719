/*
 * Describes the pager for the widget catalogue, with three live examples over a made-up list. The
 * list is held whole in the browser, so the buttons turn pages without a server. A small factory
 * builds list and pager together, and the examples differ just in the options they pass to it.
 */
import { PageableCollection } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Pagination, { type PaginationOptions } from './Pagination.view';

const pager = (options: Partial<PaginationOptions> = {}) => {
  const collection = new PageableCollection([], { mode: 'client', state: { pageSize: 20 } });
  // The full collection is filled, not the page: 312 records at 20 a page give 16 pages, the last
  // with 12.
  collection.fullCollection!.reset(Array.from({ length: 312 }, (_, id) => ({ id })));
  return new Pagination({ collection, ...options });
};

export default {
  name: 'Pager',
  set: 'Material look',
  text: 'Goes through a long list page by page. What was picked on one page stays picked.',
  examples: [
    { title: 'Standard', view: () => pager() },
    {
      title: 'With everything',
      // Adds the fields for the page, the page size and the order. The minus before date asks for
      // the reverse order.
      view: () =>
        pager({
          showPageSelector: true,
          showPerPage: true,
          orderOptions: { name: 'Name', '-date': 'Newest first' },
        }),
    },
    { title: 'Where the end isn’t told', view: () => pager({ doNotShowTotal: true }) },
  ],
  options: [
    { name: 'collection', text: 'The list by pages.' },
    { name: 'showPageSelector, showPerPage', text: 'Fields for the page and for the number of items on it.' },
    { name: 'orderOptions', text: 'The attributes to order by, with their names.' },
    { name: 'doNotShowTotal', text: 'Never tells how much there is.' },
    { name: 'displayNavigation', text: 'false leaves only the order.' },
    {
      name: 'intervalLabel, navigationIntervalLabel',
      text: 'Other texts, with the same places for the numbers.',
    },
    { name: 'afterGettingPage', text: 'Called after each page, whether it came or not.' },
    { name: 'globalLoader', text: 'false: the page doesn’t show that it waits.' },
  ],
  methods: [
    { name: 'resizePage(pageSize)', text: 'Called for another number of items; a subclass may replace it.' },
  ],
} satisfies WidgetDoc;
