/*
 * Invents the comments under documents and companies. A subject gets a few opinions, each with
 * possible replies, and all of them land in one list in the order they are made. Once the list is
 * complete, some comments are changed in place to name a user.
 */
import type { Language } from '../core/words';
import { Dice } from './dice';
import type { Seconds } from './types';
import type { World } from './world';

/** A comment on a document or an entity, or a reply to one. */
export interface Comment {
  id: string;
  /** "capitalized-documents/12" or "entity/4". */
  subject: string;
  user: string;
  date: Seconds;
  /** With its special characters written out. */
  content: string;
  /**
   * The id of the comment that this one answers, or null at the top. Replies get no replies of
   * their own.
   */
  parentId: string | null;
}

/**
 * Stored as they are, so a new text needs its special characters written out here, as in
 * "R&amp;D".
 */
const opinions: Record<Language, string[]> = {
  en: [
    'Does anybody know who supplies them?',
    'We saw the same at the trade fair last month.',
    'The figures don&#x27;t match last year&#x27;s report. I am checking with the author.',
    'Good find, thanks! I added it to the briefing.',
    'Margins &lt; 5% at this price: I doubt that it lasts.',
    'This concerns the R&amp;D team too.',
  ],
  fr: [
    'Quelqu’un connaît-il leur fournisseur ?',
    'Nous avons vu la même chose au salon le mois dernier.',
    'Les chiffres ne correspondent pas au rapport de l’an dernier, je vérifie auprès de l’auteur.',
    'Bien vu, merci ! Je l’ajoute à la note de synthèse.',
    'Cela concerne aussi l’équipe R&amp;D.',
  ],
};
const answers: Record<Language, string[]> = {
  en: [
    'Yes, I will ask.',
    'Agreed.',
    'See the attached report, page 4.',
    'Not sure: their plant is too small.',
  ],
  fr: [
    'Oui, je demande.',
    'D’accord.',
    'Voir le rapport joint, page 4.',
    'Pas sûr : leur usine est trop petite.',
  ],
};

/** What people say about the newest documents and about some companies. */
export function createComments({ documents, companies, users, now }: World): Comment[] {
  const dice = new Dice(77);
  const comments: Comment[] = [];
  // The id is the place in the list, counted from 1, which holds as long as nothing is removed
  // from it. It is returned so that replies can point to it.
  const say = (subject: string, texts: string[], date: Seconds, parentId: string | null) => {
    const id = String(comments.length + 1);
    comments.push({ id, subject, user: dice.pick(users).id, date, content: dice.pick(texts), parentId });
    return id;
  };
  // One to three opinions. The draw from -1 to 3 leaves two in five without a reply. The date is
  // carried through both loops, so a later opinion follows the replies to the one before, and it
  // never passes now.
  const discuss = (subject: string, language: Language, start: Seconds) => {
    let date = start;
    for (let count = dice.between(1, 3); count > 0; count--) {
      date = Math.min(now, date + dice.between(1, 40) * 1800);
      const id = say(subject, opinions[language], date, null);
      for (let replies = dice.between(-1, 3); replies > 0; replies--) {
        date = Math.min(now, date + dice.between(1, 20) * 600);
        say(subject, answers[language], date, id);
      }
    }
  };
  for (const { id, lang, captured } of documents.slice(0, 500)) {
    if (dice.chance(0.35)) discuss(`capitalized-documents/${id}`, lang, captured);
  }
  for (const { id } of dice.some(companies, 24)) {
    discuss(`entity/${id}`, 'en', now - dice.between(2, 60) * 86_400);
  }
  // Everybody is named in one that somebody else wrote today or yesterday.
  const latest = comments
    .filter(({ parentId, date }) => !parentId && date < now - 3 * 3600)
    .toSorted((one, other) => other.date - one.date);
  // Taking the comment out of latest keeps it from naming two people. The objects are shared with
  // comments, so the change shows in the result.
  for (const { id, name } of users) {
    const index = latest.findIndex(({ user }) => user !== id);
    for (const comment of latest.splice(index, 1)) comment.content = `@@${id}:${name}@@ ${comment.content}`;
  }
  return comments;
}
