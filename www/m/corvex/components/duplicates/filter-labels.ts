/*
 * Turns the raw value of a field into the text of a chip. slotsOf pairs the value with the search
 * filter of the same name, and labelOf then asks that filter how it reads. Without a matching
 * filter, the value itself is shown.
 */
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import author from '@/corvex/state-modules/meta-search/filters/author.filter';
import hashtag from '@/corvex/state-modules/meta-search/filters/hashtag.filter';
import relevance from '@/corvex/state-modules/meta-search/filters/relevance.filter';
import scenario from '@/corvex/state-modules/meta-search/filters/scenario.filter';
import section from '@/corvex/state-modules/meta-search/filters/section.filter';
import source from '@/corvex/state-modules/meta-search/filters/source.filter';
import status from '@/corvex/state-modules/meta-search/filters/status.filter';
import truth from '@/corvex/state-modules/meta-search/filters/truth.filter';
import { unavailableLabel } from '@/corvex/state-modules/meta-search/searched-filter';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

export type { FilterValue };

/** A value with the filter of the search that knows how it reads. */
export interface Slot {
  bank?: FilterBank;
  value: FilterValue;
}

const BANKS: FilterBank[] = [author, hashtag, relevance, scenario, section, source, status, truth];

/** What a chip says: some values hold a source and a scenario. */
export function slotsOf(key: string, value: FilterValue): { primary: Slot; secondary?: Slot } {
  if (key !== 'sourcesAndScenarios')
    return { primary: { bank: BANKS.find(({ name }) => name === key), value } };
  // '30||7' gives scenario 7 first and source 30 second, while '30||0' gives source 30 alone. A
  // value that isn't a string yields no parts, and the source becomes 0.
  const [sourceKey, , scenarioId] = typeof value === 'string' ? value.split('|') : [];
  const origin = { bank: source, value: sourceKey || 0 };
  // "None" before the name of a source would only puzzle.
  if (!scenarioId || scenarioId === '0') return { primary: origin };
  return { primary: { bank: scenario, value: scenarioId }, secondary: origin };
}

export async function labelOf({ bank, value }: Slot): Promise<string> {
  const raw = typeof value === 'object' ? JSON.stringify(value) : String(value);
  if (!bank?.getAsyncFilterLabel) return bank?.getFilterLabel?.(value) ?? raw;
  // Wrapped so that `catch` works whether the filter answers with a plain value or with a promise.
  // A failed lookup then still leaves the chip with a label.
  return Promise.resolve(bank.getAsyncFilterLabel(value)).catch(() => unavailableLabel(bank.name, value));
}
