/*
 * Makes up a small history of problem reports on the watched sources and keeps it for each Data
 * object. Sources are picked by their trouble, the trouble decides the state, and the state
 * decides how much of one shared conversation the incident shows. The list is built at the first
 * request, and later requests get the same array.
 */
import type { Data } from '../core/data';
import { words, type Words } from '../core/words';
import { DAY, dayNumber, watchedSources } from './source-work';
import type { Seconds } from './types';

export interface Note {
  author: string;
  date: Seconds;
  text: Words;
  support?: boolean;
  /** Only administrators read it. */
  private?: boolean;
}

/** A problem that was reported on a source. */
export interface Incident {
  id: number;
  sourceId: string;
  sourceName: string;
  /**
   * One of the numeric keys of STATES, not its label.
   */
  state: keyof typeof STATES;
  /** The oldest first; there is at least one. */
  notes: Note[];
}

export const STATES = {
  10: words('Open', 'Ouvert'),
  20: words('Reopened', 'Rouvert'),
  40: words('In progress', 'En cours'),
  80: words('Resolved', 'Résolu'),
};

const SUPPORT = { author: 'Cairnel support', support: true };

/**
 * One conversation from report to repair, cut short according to the state. Order counts: the
 * first note has no author and gets the reporter, and the third is the private one.
 */
const THREAD: (Omit<Note, 'date' | 'author'> & { author?: string })[] = [
  {
    text: words(
      'Nothing has come from this source for a while.\nCould you have a look?',
      'Plus rien n’arrive de cette source.\nPouvez-vous regarder ?',
    ),
  },
  {
    ...SUPPORT,
    text: words(
      'We see the same, and are looking into it.',
      'Nous constatons la même chose et cherchons la cause.',
    ),
  },
  {
    ...SUPPORT,
    private: true,
    text: words('The publisher was asked for access.', 'Un accès a été demandé à l’éditeur.'),
  },
  {
    ...SUPPORT,
    text: words(
      'The site had moved its pages. It is read again.',
      'Le site avait déplacé ses pages. Il est de nouveau lu.',
    ),
  },
];

/** Some of the failing sources were reported; two others were, and have been mended. */
function createIncidents(data: Data): Incident[] {
  const { now, users } = data.world;
  const sources = watchedSources(data).filter(({ deleted }) => !deleted);
  // There must be at least one editor among the users, or this throws.
  const reporter = users.find(({ role }) => role === 'editor')!.name;
  const mended = sources.filter(({ trouble, serverId }) => !trouble && serverId === 2).slice(0, 2);
  // Trouble that is no error puts a source in neither group.
  const failing = sources.filter(({ trouble }) => trouble?.isError).slice(0, 4);
  return [...mended, ...failing].map(({ id, name, trouble }, index) => {
    // Without trouble, the start is 60 days back for index 0 and 40 for index 1. The added 9.25
    // hours set it at 9:15 into the day.
    const start = (trouble?.since ?? dayNumber(now) - 60 + index * 20) * DAY + 9.25 * 3600;
    // The index runs on from the mended sources: after two of those, the failing ones get 40, 10,
    // 40, 10.
    const state = !trouble ? 80 : index % 2 ? 10 : 40;
    // An open incident has the report alone, one in progress also the answer and the private note,
    // a resolved one all four.
    const notes = THREAD.slice(0, { 10: 1, 40: 3, 80: 4 }[state]);
    return {
      id: 101 + index,
      sourceId: id,
      sourceName: name,
      state,
      notes: notes.map((note, step) => ({ author: reporter, ...note, date: start + step * 7620 })),
    };
  });
}

/**
 * Weak keys let a list go together with its Data.
 */
const kept = new WeakMap<Data, Incident[]>();

export function incidentsOf(data: Data): Incident[] {
  if (!kept.has(data)) kept.set(data, createIncidents(data));
  return kept.get(data)!;
}
