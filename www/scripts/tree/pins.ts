import { fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import type { Id } from '@/lib/mvc';
import { sameId, type Pin, type PinRecord } from './tree-data';

/** The most pins that a user has in a type of tree. */
export const NB_PIN_MAX = 10;

const without = (pins: Pin[], id: Id) => pins.filter((pin) => !sameId(pin.id, id));

export const isPinned = (record: PinRecord | false, id: Id) =>
  record && record.pinnedR.some((pin) => sameId(pin.id, id));

export function noteAsLatest(record: PinRecord, id: Id): void {
  record.latestR = [...without(record.latestR, id), { id, t: Date.now() }];
}

/** What is unpinned goes back to the history. */
export function unpin(record: PinRecord, id: Id): void {
  if (!isPinned(record, id)) return;
  record.pinnedR = without(record.pinnedR, id);
  noteAsLatest(record, id);
}

/** Gives those without a time one that keeps their order. */
function dated<Entry extends Pin>(pins: Entry[]) {
  let time = Date.now();
  return pins.map((pin) => ({ ...pin, t: pin.t ?? time-- }));
}

/** The pins, then as much of the newest history as makes one more than a full set of pins. */
export function quickList(record: PinRecord, exists: (id: Id) => boolean) {
  const pins = record.pinnedR.filter(({ id }) => exists(id)).slice(0, NB_PIN_MAX);
  const latest = record.latestR.filter(({ id }) => exists(id) && !isPinned(record, id));
  return dated([
    ...pins.map((pin) => ({ ...pin, type: 'pin' as const })),
    ...latest.slice(pins.length - NB_PIN_MAX - 1).map((pin) => ({ ...pin, type: 'lat' as const })),
  ]);
}

let saving: Promise<unknown> = Promise.resolve();

/** Each save holds the whole record, so none may overtake another. */
export function savePins(type: string, { pinnedR, latestR }: PinRecord): Promise<unknown> {
  const all = dated([...pinnedR, ...latestR]).map(({ id, t }) => ({ id, t }));
  const data = JSON.stringify({ pinnedR: all.slice(0, pinnedR.length), latestR: all.slice(pinnedR.length) });
  const url = `ajax.php?${stringifyRequest({ mod: 'main', action: 'save_pin', type, returnJSON: 1 })}`;
  const save = saving.then(() => fetchAnswer(url, stringifyRequest({ data }), { changes: true }));
  saving = save.catch(() => {});
  return save;
}
