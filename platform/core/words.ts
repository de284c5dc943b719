export type Language = 'en' | 'fr';

/** What users can choose. The client speaks more languages than the stand-in, which says the rest in English. */
export const LANGUAGES = { en: 'English', fr: 'Français', nl: 'Nederlands' };

/** One text in the two languages that the platform speaks. */
export type Words = Record<Language, string>;

export const words = (en: string, fr: string): Words => ({ en, fr });

/** What documents and terms are written in. */
export const TEXT_LANGUAGES = { en: words('English', 'Anglais'), fr: words('French', 'Français') };

/** The given language where the platform speaks it, else English. */
export const spoken = (language: string | undefined): Language => (language?.startsWith('fr') ? 'fr' : 'en');

/** In French these signs stand apart from their word, yet never at the start or the end of a line. */
export const bindPunctuation = (text: string, language: string): string =>
  language === 'fr' ? text.replaceAll(/(?<=«) | (?=[»:;?!](?![\p{L}\d]))/gu, '\u00A0') : text;

/** A label with what it is about: "Delete: Amsterdam". */
export const labelled = ({ language }: { language: Language }, label: string, subject: string | number) =>
  `${label}${language === 'fr' ? '\u00a0' : ''}: ${subject}`;
