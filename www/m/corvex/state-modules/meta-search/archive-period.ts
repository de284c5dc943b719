import type { ArchivePeriod } from '@/corvex/collections/documents/documents.coll';

type PeriodDate = string | number | null | undefined;

/** The period that a search covers. Only the period "advanced" has dates. */
export interface ArchiveValues {
  sliderValue: string;
  dateFrom: PeriodDate;
  dateTo: PeriodDate;
  dateSince: PeriodDate;
}

/** A period under the names of this page, or under those of requests and addresses. */
export type GivenPeriod = Partial<ArchiveValues> & ArchivePeriod;

export function readPeriod(given: GivenPeriod = {}): ArchiveValues {
  const sliderValue = given.sliderValue || 'all';
  const nothing = { sliderValue, dateFrom: null, dateTo: null, dateSince: null };
  if (sliderValue !== 'advanced') return nothing;
  const dateSince = given.dateSince || given.since;
  if (dateSince) return { ...nothing, dateSince };
  return {
    ...nothing,
    dateFrom: (given.dateFrom || given.from) ?? null,
    dateTo: (given.dateTo || given.to) ?? null,
  };
}

export function writePeriod({ sliderValue, dateFrom, dateTo, dateSince }: ArchiveValues): ArchivePeriod {
  return { sliderValue, from: dateFrom ?? '', to: dateTo ?? '', since: dateSince ?? '' };
}
