import { defineStore } from 'pinia';

type Values = string | readonly Values[];

/** The ids in a filter's saved values, which join several by commas. */
export function getNormalizedFetchParam(values: Values): string[] {
  const split = (text: string) => text.split(',').filter(Boolean);
  if (typeof values === 'string') return split(values);
  return [...new Set(values.flatMap((value) => getNormalizedFetchParam(value)))];
}

export const useFiltersData = defineStore('metasearch/filtersData', {
  getters: { getNormalizedFetchParam: () => getNormalizedFetchParam },
});
