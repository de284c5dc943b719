import type { Language } from './words';

export const isoDate = (seconds: number) => new Date(seconds * 1000).toISOString();

/** Dates are written as in the country that most readers of a language live in. */
export const localeOf = (language: Language) => (language === 'fr' ? 'fr-FR' : 'en-GB');
