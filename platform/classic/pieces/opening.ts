/* Two people may have the same form open, and it sends all its fields. So it carries the values that it was drawn with. */
import type { Call } from '../../core/call';

/** Nothing, an empty text and no tick are the same in a form. */
const plain = (value: unknown) => JSON.stringify(value || null);

/** A hidden field for the form; `values` has the names that the form is read into. */
export const openedWith = (values: object) => ({ opened: JSON.stringify(values) });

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
  for (const name of Object.keys(sent) as (keyof Sent)[])
    if (plain(sent[name]) === plain(opened[name])) Object.assign(values, { [name]: stored[name] });
  return values;
}
