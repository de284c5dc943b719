import {
  countOf,
  type FilterBank,
  type FilterOption,
  type StatisticEntry,
} from '@/corvex/state-modules/meta-search/filter-bank';
import { isSameValue } from '@/corvex/state-modules/meta-search/selected-filters';

/** What the server finds for a text or, without one, what the results have. */
async function fetchOptions(
  bank: FilterBank,
  entries: readonly StatisticEntry[],
  text: string,
): Promise<FilterOption[]> {
  const unnamed = entries.filter(({ key, label }) => !label && Number(key) !== 0);
  const ids = text ? [] : unnamed.map(({ key }) => key);
  const collection = await bank.fetchOptions!(text, ids);
  return text
    ? collection.models.map((model) => bank.getElementFromModel!(model, entries))
    : entries.map((entry) => bank.getElementFromCollection!(entry, collection));
}

/**
 * What a filter offers, with the number of results for each. Once a value is chosen, the statistics count only
 * that one. The others are offered without a count, since the values of one filter are alternatives.
 */
export async function loadOptions(
  bank: FilterBank,
  entries: readonly StatisticEntry[],
  text = '',
  isChosen = false,
): Promise<FilterOption[]> {
  const options = bank.fetchOptions
    ? await fetchOptions(bank, entries, text)
    : (bank.defaultOptions?.() ?? bank.optionsFromStats?.(entries, text) ?? []);
  return options
    .map((option) => {
      const stat = option.stat ?? entries.find(({ key }) => isSameValue(key, option.value));
      return { ...option, count: option.count ?? countOf(stat) };
    })
    .filter(({ count }) => count || isChosen || !bank.hideEmptyOptions);
}
