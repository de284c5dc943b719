/*
 * Describes the filter for freely typed words, whose values serve as their own labels.
 */
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';

export default {
  name: 'query',
  icon: 'mdi-magnify',
  apiFilterKey: ['search', 'query'],
  getFilterLabel: String,
  // One `#` anywhere is enough: `#tide OR #wave` is edited as a hashtag.
  getEditTypeByValue: (value) => (String(value).includes('#') ? 'hashtag' : 'text'),
} satisfies FilterBank;
