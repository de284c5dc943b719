/* What the platform remembers of a person's workbench. */
import type { Call } from '../core/call';
import { notFound } from '../core/refusal';
import type { Analysis } from '../data/analyses';
import type { User } from '../data/types';
import { findAnalysis, lookUpAnalysis } from './runs';
import type { Axis } from './study';

export interface InnerTab {
  id: string;
  name: string;
  /** The query that answers its content. */
  url: string;
}

/** How an open analysis is looked at. */
export interface Look {
  axis: Axis;
  tabs: InnerTab[];
  /** The id of the inner tab in front. */
  front: string;
  tabsMade: number;
}

interface Desk {
  /** By the ids of the open analyses. */
  open: Map<string, Look>;
  current?: string;
  isListOpen: boolean;
}

const desks = new WeakMap<User, Desk>();

const firstLook = (): Look => ({
  axis: { name: 'concept', unit: 'month' },
  tabs: [],
  front: 'home',
  tabsMade: 0,
});

/** Everybody begins with the first two samples, if he may see them. */
export function deskOf({ user }: Call): Desk {
  if (!desks.has(user))
    desks.set(user, { open: new Map(['1', '2'].map((id) => [id, firstLook()])), isListOpen: true });
  return desks.get(user)!;
}

export const openAnalyses = (call: Call): Analysis[] =>
  [...deskOf(call).open.keys()].flatMap((id) => lookUpAnalysis(call, id) ?? []);

/** An analysis that isn't open is looked at as if for the first time. */
export const lookAt = (call: Call, { id }: Analysis): Look => deskOf(call).open.get(id) ?? firstLook();

export function bringForward(call: Call, analysis: Analysis): void {
  deskOf(call).open.set(analysis.id, lookAt(call, analysis));
  deskOf(call).current = analysis.id;
}

/** The one that a request names, or else the one in front. */
export function askedAnalysis(call: Call): Analysis {
  const id = call.asked.text('nid') || call.asked.text('listAnalysisId') || deskOf(call).current;
  if (!id) throw notFound();
  return findAnalysis(call, id);
}
