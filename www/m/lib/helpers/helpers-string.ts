import { capitalize } from './formats';

const HASHTAG_VALUE = '[a-zA-Z0-9À-ž:._-]+';
const valueValidator = new RegExp(`^${HASHTAG_VALUE}$`);
const queryValidator = new RegExp(`^#${HASHTAG_VALUE}$`);

/** The pattern of a hashtag's value, for building variants of it. */
export function hashtagValueRegExpModel(): string {
  return HASHTAG_VALUE;
}

/** Matches a whole hashtag value. */
export function hashtagValueValidator(): RegExp {
  return valueValidator;
}

/** Matches one whole term of a hashtag query: "#" and a value. @public */
export function hashtagQueryValidator(): RegExp {
  return queryValidator;
}

/** The value of a hashtag that somebody has typed: hashtags are written with their sign, and stored without it. */
export const hashtagValueOf = (text: string): string => text.trim().replace(/^#+/, '');

export function validateHashtagValue(value: string): boolean {
  return valueValidator.test(value);
}

/** @public */
export function validateHashtagQuery(query: string): boolean {
  return queryValidator.test(query);
}

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\u00A0': '&nbsp;' };

/** The source that shows a text literally between tags; quotes stay. */
export function escapeHTMLTags(html: string): string {
  return html.replace(/[&<>\u00A0]/g, (character) => ESCAPES[character]!);
}

const ACCENTED: Record<string, string> = {
  A: 'ÀÁÂÃÄÅ',
  a: 'àáâãäå',
  O: 'ÒÓÔÕÖØ',
  o: 'òóôõöø',
  E: 'ÈÉÊË',
  e: 'èéêëð',
  C: 'Ç',
  c: 'ç',
  D: 'Ð',
  I: 'ÌÍÎÏ',
  i: 'ìíîï',
  U: 'ÙÚÛÜ',
  u: 'ùúûü',
  N: 'Ñ',
  n: 'ñ',
  S: 'Š',
  s: 'š',
  Y: 'Ÿ',
  y: 'ÿý',
  Z: 'Ž',
  z: 'ž',
};
const plainLetters = new Map(
  Object.entries(ACCENTED).flatMap(([plain, accented]) => [...accented].map((letter) => [letter, plain])),
);

export function removeAccents(text: string): string {
  return text.replace(/[À-ž]/g, (letter) => plainLetters.get(letter) ?? letter);
}

/** A text as people search and compare it: without capitals and accents, of whichever language. */
export function foldText(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}

/** A person's name as lists show it: in capitals, without accents. */
export function capitalizeName(name: string): string {
  return removeAccents(name).toUpperCase();
}

declare global {
  interface String {
    removeAccents(): string;
    capitalizeFirst(): string;
    capitalizeName(): string;
  }
}

Object.assign(String.prototype, {
  removeAccents(this: string) {
    return removeAccents(this);
  },
  capitalizeFirst(this: string) {
    return capitalize(this);
  },
  capitalizeName(this: string) {
    return capitalizeName(this);
  },
});
