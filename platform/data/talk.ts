/*
 * Makes up the comments below a document from its id, language and time, without storing any. The
 * id seeds the dice and picks the remarks, while the document's age limits how far the dates may
 * spread.
 */
import { words } from '../core/words';
import type { CapturedDocument } from './captured';
import { Dice } from './dice';
import type { Seconds } from './types';

/** What somebody wrote below a document, on its own site. */
export interface OutsideComment {
  /**
   * The comment's own id, not the document's: document 12 has comments 1200, 1201 and so on.
   */
  docid: string;
  author: string;
  /**
   * May hold simple HTML markup.
   */
  text: string;
  date: Seconds;
}

const AUTHORS = [
  'Marta K.',
  'old_engineer',
  'J. Okafor',
  'Léa',
  'gridwatcher',
  'Tomás R.',
  'buyer_42',
  'Ingrid',
  'N. Haddad',
];

/**
 * Remarks are taken seven apart. As ten and seven share no factor, ten comments in a row all
 * differ; a list of seven would repeat a single remark.
 */
const REMARKS = [
  words(
    'Does anybody have the figures behind this?',
    'Quelqu’un a-t-il les chiffres derrière cette annonce ?',
  ),
  words(
    'We tried much the same two years ago. <b>Maintenance</b> was the hard part.',
    'Nous avons tenté la même chose il y a deux ans. Le plus dur : <b>la maintenance</b>.',
  ),
  words('The timetable looks optimistic to me.', 'Le calendrier me paraît optimiste.'),
  words('Good news for the suppliers of the region.', 'Bonne nouvelle pour les fournisseurs de la région.'),
  words(
    'Their competitors announced the same last spring, and nothing came of it.',
    'Leurs concurrents ont annoncé la même chose au printemps, sans suite.',
  ),
  words(
    'I saw it at the trade fair: it works better than I had expected.',
    'Je l’ai vu au salon : cela marche mieux que je ne le pensais.',
  ),
  words('And who pays in the end?', 'Et qui paie, au bout du compte ?'),
  words(
    'The article leaves out that the permit is still pending.',
    'L’article oublie de dire que l’autorisation est toujours en attente.',
  ),
  words(
    'Thank you, that is the clearest account so far.',
    'Merci, c’est le compte rendu le plus clair jusqu’ici.',
  ),
  words(
    'Prices will tell. <i>Nobody</i> changes supplier for a promise.',
    'Les prix trancheront. <i>Personne</i> ne change de fournisseur pour une promesse.',
  ),
];

/** The oldest first. About half of the documents have some, and a few have many. */
export function commentsOn(
  docid: string,
  { lang, timestamp }: CapturedDocument,
  now: Seconds,
): OutsideComment[] {
  const dice = new Dice(Number(docid) * 31);
  // Cubing keeps most counts low: a roll of 0.5 gives 6 comments, one of 0.9 gives 33.
  const count = dice.chance(0.5) ? Math.ceil(45 * dice.roll() ** 3) : 0;
  // At most six days, and zero for a document dated after now.
  const span = Math.max(0, Math.min(now - timestamp, 6 * 86_400));
  // Each comment falls in its own slice of the span, which keeps them in order without sorting:
  // with 4 comments over 400 seconds, the third lands 200 to 300 seconds in.
  return Array.from({ length: count }, (_, index) => ({
    docid: String(Number(docid) * 100 + index),
    author: dice.pick(AUTHORS),
    text: REMARKS[(Number(docid) + index * 7) % REMARKS.length]![lang === 'fr' ? 'fr' : 'en'],
    date: timestamp + Math.floor((span * (index + dice.roll())) / count),
  }));
}
