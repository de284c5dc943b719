import { currentLanguage } from '@/lib/i18n';

/** The names that the calendar writes, in the user's language. */
export function calendarLocale(language = currentLanguage()) {
  const names = (count: number, options: Intl.DateTimeFormatOptions, at: (index: number) => Date) => {
    const format = new Intl.DateTimeFormat(language, options);
    return Array.from({ length: count }, (_, index) => format.format(at(index)));
  };
  const month = (index: number) => new Date(2023, index, 1);
  // The first of January 2023 was a Sunday.
  const day = (index: number) => new Date(2023, 0, index + 1);
  return {
    months: names(12, { month: 'long' }, month),
    monthsShort: names(12, { month: 'short' }, month),
    days: names(7, { weekday: 'long' }, day),
    daysShort: names(7, { weekday: 'short' }, day),
    firstDayOfWeek: 1,
  };
}
