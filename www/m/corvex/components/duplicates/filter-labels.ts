import store from '@/corvex/state-modules/store';

/** What is known of a search filter: how its values read. */
export interface FilterBank {
  icon?: string;
  getIconClasses?(value: FilterValue): string | string[];
  getAsyncFilterLabel?(value: FilterValue): PromiseLike<string>;
  getFilterLabel?(value: FilterValue): string;
}

export type FilterValue = string | number | boolean | object | undefined;

/** A value with the filter that knows how it reads; there is none before the search has been opened. */
export interface Slot {
  bank?: FilterBank;
  value: FilterValue;
}

const BANKS = 'metasearch/filtersBank/getFilterBankByName';

function bankOf(name: string): FilterBank | undefined {
  const find = (store.getters as Record<string, unknown>)[BANKS];
  return (find as ((name: string) => FilterBank | undefined) | undefined)?.(name);
}

/** What a chip says: some values hold a source and a scenario. */
export function slotsOf(key: string, value: FilterValue): { primary: Slot; secondary?: Slot } {
  if (key !== 'sourcesAndScenarios') return { primary: { bank: bankOf(key), value } };
  const [source, , scenario] = typeof value === 'string' ? value.split('|') : [];
  return {
    primary: { bank: bankOf('scenario'), value: scenario || 0 },
    secondary: { bank: bankOf('source'), value: source || 0 },
  };
}

export async function labelOf({ bank, value }: Slot): Promise<string> {
  if (bank?.getAsyncFilterLabel) return bank.getAsyncFilterLabel(value);
  if (bank?.getFilterLabel) return bank.getFilterLabel(value);
  return typeof value === 'object' ? JSON.stringify(value) : String(value ?? '');
}
