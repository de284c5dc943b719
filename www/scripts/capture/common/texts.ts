type Texts = Record<string, readonly [english: string, french: string]>;

export type Language = 'en' | 'fr';

/** The language that the bookmark names, else the given one. */
export function chooseLanguage(named: unknown, otherwise = navigator.language): Language {
  return (typeof named === 'string' ? named : otherwise).startsWith('fr') ? 'fr' : 'en';
}

/** The bookmarklets carry their few texts, since they must speak when the platform doesn't. */
export function inLanguage<Own extends Texts>(texts: Own, language: Language) {
  const chosen = Object.entries(texts).map(([key, both]) => [key, both[language === 'fr' ? 1 : 0]]);
  return Object.fromEntries(chosen) as Record<keyof Own, string>;
}

export const COMMON_TEXTS = {
  close: ['Close', 'Fermer'],
  waiting: ['Waiting for the platform…', 'En attente de la plateforme…'],
  noAnswer: ["The platform doesn't answer.", 'La plateforme ne répond pas.'],
  retry: ['Try again', 'Réessayer'],
} as const;
