import type { Call } from '../core/call';
import type { Data } from '../core/data';
import { words, type Words } from '../core/words';

/** Work that the platform does in the background. */
export interface Job {
  name: Words;
  /** In seconds. */
  started: number;
  isDone: boolean;
}

const START = Date.now() / 1000;

const SAMPLES = [
  { name: words('Export of documents', 'Export de documents'), minutesAgo: 2, isDone: false },
  { name: words('Translation of 12 documents', 'Traduction de 12 documents'), minutesAgo: 47, isDone: true },
  {
    name: words('Sending of a newsletter', 'Envoi d’une newsletter'),
    minutesAgo: 310,
    isDone: true,
  },
];

const done = new WeakMap<Data, (Job & { userId: string })[]>();

/** The stand-in does such work at once, and lists it afterwards. */
export function noteJob({ data, user }: Call, name: Words): void {
  done.set(data, [
    { name, started: Date.now() / 1000, isDone: true, userId: user.id },
    ...(done.get(data) ?? []),
  ]);
}

/** The person's jobs, the last one first. */
export const jobsOf = ({ data, user }: Call): Job[] => [
  ...(done.get(data) ?? []).filter(({ userId }) => userId === user.id),
  ...SAMPLES.map(({ minutesAgo, ...job }) => ({ ...job, started: START - minutesAgo * 60 })),
];
