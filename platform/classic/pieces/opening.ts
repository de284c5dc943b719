/* Two people may have the same form open, and it sends all its fields. So it carries the values that it was drawn with. */
import type { Call } from '../../core/call';
import { Refusal } from '../../core/refusal';
import { words, type Language } from '../../core/words';
import type { User } from '../../data/types';

/** Nothing, an empty text and no tick are the same in a form. */
const plain = (value: unknown) => JSON.stringify(value || null);

/** A hidden field for the form; `values` has the names that the form is read into. */
export const openedWith = (values: object) => ({ opened: JSON.stringify(values) });

const isTexts = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((item) => typeof item === 'string');

/** Of a list, only what was added to it and taken off it in the form counts. */
function mergeLists(sent: string[], opened: string[], stored: string[]): string[] {
  const kept = sent.filter((item) => !opened.includes(item) || stored.includes(item));
  return [...kept, ...stored.filter((item) => !opened.includes(item) && !sent.includes(item))];
}

const OUTDATED = words(
  'Somebody has changed this since you opened it. If you save once more, your version takes the place of the newer one.',
  'Quelqu’un a modifié ceci depuis que vous l’avez ouvert. Si vous enregistrez à nouveau, votre version remplacera la plus récente.',
);

const TITLE = words('A newer version exists', 'Une version plus récente existe');

/** The client shows it as what it refuses itself, and not as a failure. */
class Outdated extends Refusal {
  constructor() {
    super(200, OUTDATED);
  }

  toAnswer(language: Language): object {
    return { respType: 'error', YUIParam: { label: TITLE[language], error: OUTDATED[language] } };
  }
}

/** What a person was told of last: the form as it had opened, and the newer texts. */
const told = new WeakMap<User, string>();

/** Refuses to replace a newer text until the person, who knows of it then, saves again. */
function needSecondTry({ user }: Call, text: string): void {
  if (told.get(user) === text) return;
  told.set(user, text);
  throw new Outdated();
}

/**
 * What a form sent. A field that wasn't touched in it has the stored value, which others may have changed since. Where both
 * have written another text, nobody's goes unasked.
 */
export function keepOthersChanges<Sent extends object>(
  call: Call,
  stored: { [Name in keyof Sent]?: unknown } | undefined,
  sent: Sent,
): Sent {
  const [text] = call.asked.texts('opened');
  if (!stored || !text) return sent;
  const opened = JSON.parse(text) as { [Name in keyof Sent]?: unknown };
  const values = { ...sent };
  const newer: unknown[] = [];
  for (const name of Object.keys(sent) as (keyof Sent)[]) {
    const [now, before, there] = [sent[name], opened[name], stored[name]];
    if (plain(now) === plain(before)) Object.assign(values, { [name]: there });
    else if (isTexts(now) && isTexts(before) && isTexts(there))
      Object.assign(values, { [name]: mergeLists(now, before, there) });
    // What was never set has shown its usual value: nobody has changed that.
    else if (
      typeof now === 'string' &&
      there !== undefined &&
      ![plain(now), plain(before)].includes(plain(there))
    )
      newer.push(name, there);
  }
  if (newer.length > 0) needSecondTry(call, text + JSON.stringify(newer));
  return values;
}
