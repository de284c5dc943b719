/* Two people may have the same form open, and it sends all its fields. So it carries the values that it was drawn with. */
import type { Call } from '../../core/call';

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

/** What a form sent. A field that wasn't touched in it has the stored value, which others may have changed since. */
export function keepOthersChanges<Sent extends object>(
  { asked }: Call,
  stored: { [Name in keyof Sent]?: unknown } | undefined,
  sent: Sent,
): Sent {
  const [text] = asked.texts('opened');
  if (!stored || !text) return sent;
  const opened = JSON.parse(text) as { [Name in keyof Sent]?: unknown };
  const values = { ...sent };
  for (const name of Object.keys(sent) as (keyof Sent)[]) {
    const [now, before, there] = [sent[name], opened[name], stored[name]];
    if (plain(now) === plain(before)) Object.assign(values, { [name]: there });
    else if (isTexts(now) && isTexts(before) && isTexts(there))
      Object.assign(values, { [name]: mergeLists(now, before, there) });
  }
  return values;
}
