import dayjs, { type Dayjs } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import isBetween from 'dayjs/plugin/isBetween';
import isoWeek from 'dayjs/plugin/isoWeek';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';
import 'dayjs/locale/en-gb';
import { loadDates } from './languages';

dayjs.extend(customParseFormat);
dayjs.extend(isBetween);
dayjs.extend(isoWeek);
dayjs.extend(localizedFormat);
dayjs.extend(relativeTime);
dayjs.locale('en-gb');

/** Writes dates in a language from now on. English is British, as is every language without patterns of its own. */
export async function setDateLocale(language: string): Promise<void> {
  dayjs.locale((await loadDates(language)) ? language : 'en-gb');
}

export { dayjs };
export type { Dayjs };
