import { words, type Language } from './words';

export const isoDate = (seconds: number) => new Date(seconds * 1000).toISOString();

/** Dates are written as in the country that most readers of a language live in. */
export const localeOf = (language: Language) => (language === 'fr' ? 'fr-FR' : 'en-GB');

export const NO_DAY = words(
  'Enter a date as day/month/year.',
  'Saisissez une date sous la forme jour/mois/année.',
);

export const REVERSED = words('The end lies before the start.', 'La fin précède le début.');

/** The start of a day that is typed as "DD/MM/YYYY", in milliseconds; no number for any other text. */
export function startOfDay(text: string): number {
  const [day = NaN, month = NaN, year = NaN] = text.split('/').map(Number);
  const start = new Date(year < 100 ? 2000 + year : year, month - 1, day);
  // 31 February would be a day in March, and the 25th month one of another year.
  return start.getMonth() === month - 1 ? start.getTime() : NaN;
}
