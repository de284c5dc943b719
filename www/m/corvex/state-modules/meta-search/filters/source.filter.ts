/*
 * Narrows a search to sources, including the documents that have none. The options and the
 * immediate label rely on the counts of a search; the asynchronous label asks the source store. In
 * each of these the "none" value is caught first, as it belongs to no source.
 */
import type Source from '@/corvex/models/source.model';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { QUIETLY } from '@/lib/quietly';
import { holdsText, isNone, noneLabel } from '@/corvex/state-modules/meta-search/searched-filter';
import { isSameValue } from '@/corvex/state-modules/meta-search/selected-filters';

const labelOf = (source: Source) => source.get('name');

export default {
  name: 'source',
  get title() {
    return t('main:search-filters.source');
  },
  icon: 'mdi-earth',
  searcherKey: 'sourcekey',
  apiFilterKey: 'filter.source',
  useInput: true,
  // The "none" label is set before the filtering, so that option too can be found by typing its
  // words.
  optionsFromStats: (entries, text = '') =>
    entries
      .map((stat) => ({ value: stat.key, label: isNone(stat.key) ? noneLabel() : (stat.label ?? ''), stat }))
      .filter(({ label }) => holdsText(label, text)),
  // Answers at once from the given counts. A value that isn't among them, or whose count has no
  // label, is shown as it is.
  getFilterLabel(value, entries = []) {
    if (isNone(value)) return noneLabel();
    return entries.find(({ key }) => isSameValue(key, value))?.label ?? String(value);
  },
  getAsyncFilterLabel: async (id) =>
    isNone(id)
      ? noneLabel()
      : labelOf(await mainChannel.request('store:source:getItem', { id: id as Id, ...QUIETLY })),
  // The values of this filter are source keys, so they go in the request's data as `source_keys`
  // and not as `ids`.
  getCollectionByIds: (ids) =>
    mainChannel.request('store:source:getCollection', { data: { source_keys: ids } }),
  // Ties a loaded source to its filter value, which is the source key as a string.
  getCustomId: (source) => String((source as Source).get('sourceKey')),
  getLabelByModel: (source) => labelOf(source as Source),
} satisfies FilterBank;
