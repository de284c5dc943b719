/*
 * Holds the layouts on offer for the four sections of a newsletter, with their names by language,
 * and picks the name to show.
 */
import { currentLanguage } from '@/lib/i18n';

/** By language; English is always there. */
type Words = Record<string, string> & { en: string };

export interface LayoutOption {
  value: string;
  name: Words;
  description?: Words;
  /** Its picture, if it has one, is the file `imgSrc` in the folder `type` of the media server. */
  custom?: boolean;
  imgSrc?: string;
  type?: string;
}

export interface LayoutSection {
  id: 'header' | 'summary' | 'body' | 'footer';
  options: LayoutOption[];
}

/**
 * Falls back to English if the language has no entry; an empty string would be shown as it is.
 */
export const inOwnLanguage = (words: Words): string => words[currentLanguage()] ?? words.en;

/**
 * The value comes from the position, counted from 1: "One line", third in the header, is
 * `header-3`. Inserting or reordering names thus shifts the values, so new ones belong at the end.
 */
const section = (id: LayoutSection['id'], names: Words[]): LayoutSection => ({
  id,
  options: names.map((name, index) => ({ value: `${id}-${index + 1}`, name })),
});

export const LAYOUT_SECTIONS = [
  section('header', [
    { en: 'Banner', fr: 'Bandeau' },
    { en: 'Centred', fr: 'Centré' },
    { en: 'One line', fr: 'Une ligne' },
  ]),
  section('summary', [
    { en: 'List', fr: 'Liste' },
    { en: 'Two columns', fr: 'Deux colonnes' },
    { en: 'Sections only', fr: 'Rubriques seules' },
  ]),
  section('body', [
    { en: 'Picture left', fr: 'Image à gauche' },
    { en: 'Picture right', fr: 'Image à droite' },
    { en: 'Two columns', fr: 'Deux colonnes' },
  ]),
  section('footer', [
    { en: 'Plain', fr: 'Simple' },
    { en: 'Centred', fr: 'Centré' },
    { en: 'One line', fr: 'Une ligne' },
  ]),
];

/**
 * `as const` keeps the literal names, so that a type can be derived from them.
 */
export const LAYOUT_LINKS = ['displayBackToWebsite', 'displayContact', 'displayUnsubscribeLink'] as const;
