import dayjs, { type Dayjs } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import duration from 'dayjs/plugin/duration';
import isBetween from 'dayjs/plugin/isBetween';
import isoWeek from 'dayjs/plugin/isoWeek';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';
import 'dayjs/locale/en-gb';
import { lazy } from './lazy';

dayjs.extend(customParseFormat);
dayjs.extend(duration);
dayjs.extend(isBetween);
dayjs.extend(isoWeek);
dayjs.extend(localizedFormat);
dayjs.extend(relativeTime);
dayjs.locale('en-gb');

const locales: Record<string, () => Promise<unknown>> = {
  de: lazy(() => import('dayjs/locale/de')),
  es: lazy(() => import('dayjs/locale/es')),
  fr: lazy(() => import('dayjs/locale/fr')),
  it: lazy(() => import('dayjs/locale/it')),
  nl: lazy(() => import('dayjs/locale/nl')),
  pt: lazy(() => import('dayjs/locale/pt')),
};

/** Writes dates in a language from now on. English is British, as is every language without patterns of its own. */
export async function setDateLocale(language: string): Promise<void> {
  await locales[language]?.();
  dayjs.locale(Object.hasOwn(locales, language) ? language : 'en-gb');
}

export { dayjs };
export type { Dayjs };
