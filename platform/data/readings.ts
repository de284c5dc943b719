import type { CapturedDocument } from './captured';
import { Dice } from './dice';
import type { Seconds, User } from './types';

export interface Reading {
  date: Seconds;
  /** He spent the time that it takes to read it. */
  isLong: boolean;
}

const readings = new WeakMap<CapturedDocument, Map<string, Reading>>();

function sampleReadings({ id, reads, datetimeCapitalize }: CapturedDocument, users: User[]) {
  const dice = new Dice(Number(id) + 9000);
  const span = Math.max(1, Math.floor(Date.now() / 1000) - datetimeCapitalize);
  const readers = users.filter(() => dice.chance(0.4)).slice(0, reads);
  const reading = () => ({
    date: datetimeCapitalize + dice.between(0, Math.min(span, 400_000)),
    isLong: dice.chance(0.6),
  });
  return new Map(readers.map((user) => [user.id, reading()]));
}

/** Who has spent time on a document, by their ids. */
export function readingsOf(document: CapturedDocument, users: User[]): Map<string, Reading> {
  if (!readings.has(document)) readings.set(document, sampleReadings(document, users));
  return readings.get(document)!;
}
