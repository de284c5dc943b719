import { lazy } from './lazy';

interface Words {
  /** What stands between a label and its value. */
  colon: string;
  /** What is said when the application can't start: the platform's texts may be what is missing. */
  startFailure: { title: string; text: string; retry: string };
}

interface Language {
  /** All texts exist in it. Where one that isn't complete lacks something, English stands in. */
  isComplete?: true;
  /** Users can choose it in their profile. */
  isOffered?: true;
  /** Loads how dates are written. */
  dates?: () => Promise<unknown>;
  words?: Words;
}

const englishWords: Words = {
  colon: ': ',
  startFailure: {
    title: 'Korvane couldn’t start',
    text: 'The platform didn’t answer as it should. Check your connection, then try again.',
    retry: 'Try again',
  },
};

const languages: Partial<Record<string, Language>> = {
  fr: {
    isComplete: true,
    isOffered: true,
    dates: lazy(() => import('dayjs/locale/fr')),
    words: {
      // The space keeps the colon with the label.
      colon: '\u00A0: ',
      startFailure: {
        title: 'Korvane n’a pas pu démarrer',
        text: 'La plateforme n’a pas répondu comme prévu. Vérifiez votre connexion, puis réessayez.',
        retry: 'Réessayer',
      },
    },
  },
  en: { isComplete: true, isOffered: true, words: englishWords },
  nl: { isOffered: true, dates: lazy(() => import('dayjs/locale/nl')) },
  de: { dates: lazy(() => import('dayjs/locale/de')) },
  es: { dates: lazy(() => import('dayjs/locale/es')) },
  it: { dates: lazy(() => import('dayjs/locale/it')) },
  pt: { dates: lazy(() => import('dayjs/locale/pt')) },
};

/** What users can choose. */
export const offeredLanguages = Object.keys(languages).filter((language) => languages[language]?.isOffered);

export const isComplete = (language: string): boolean => languages[language]?.isComplete ?? false;

/** The language itself where all texts exist in it, else English. */
export const completeLanguage = (language: string): string => (isComplete(language) ? language : 'en');

/** The words that our own code holds; a region ("fr-CA") doesn't matter. */
export const wordsIn = (language: string): Words => languages[language.split('-')[0]!]?.words ?? englishWords;

/** Loads how a language writes dates; answers whether it has a way of its own. */
export async function loadDates(language: string): Promise<boolean> {
  const load = languages[language]?.dates;
  await load?.();
  return load !== undefined;
}
