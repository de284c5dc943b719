import type { FilterBank } from '../filter-bank';

export default {
  name: 'query',
  icon: 'mdi-magnify',
  apiFilterKey: ['search', 'query'],
  getFilterLabel: String,
  getEditTypeByValue: (value) => (String(value).includes('#') ? 'hashtag' : 'text'),
} satisfies FilterBank;
