import { Model, type Id } from '@/lib/mvc';

export interface QuickAccessEntry {
  /** The id of the tree's node; a source is named together with its parent. */
  id: Id | { value: Id; parent?: Id; breadCrumb?: string };
  parent?: Id;
  name: string;
  /** The names of its ancestors, between slashes. */
  breadCrumb?: string;
  count?: number;
  selected?: boolean;
  /** Pinned, or lately used. */
  type?: 'pin' | 'lat';
  /** When it was pinned or used, in milliseconds. */
  when?: number;
}

/** What passes between a classic tree and its lists. */
export interface QuickAccessEvents {
  /** Without `select` the entry is chosen. */
  'list-item-select': Pick<QuickAccessEntry, 'id' | 'name'> & { select?: boolean };
  'list-item-pin-candidate': { pin: boolean; id: Id };
  'list-item-pin': { pin: boolean; id: Id; item?: QuickAccessEntry };
  /** The new counts of the nodes that have changed. */
  'list-update-stats': Record<string, { rc?: number }>;
}

/** The controller of a classic tree, as far as its lists know it. */
export interface QuickAccessController {
  on<N extends keyof QuickAccessEvents>(name: N, listener: (payload: QuickAccessEvents[N]) => void): unknown;
  off?<N extends keyof QuickAccessEvents>(
    name: N,
    listener: (payload: QuickAccessEvents[N]) => void,
  ): unknown;
  trigger<N extends 'list-item-select' | 'list-item-pin-candidate'>(
    name: N,
    payload: QuickAccessEvents[N],
  ): unknown;
  getSelectedIds(): readonly Id[];
}

export const nodeIdOf = ({ id }: Pick<QuickAccessEntry, 'id'>): Id =>
  typeof id === 'object' ? id.value : id;

/** The id under which an entry is pinned. */
export function composedIdOf(entry: Pick<QuickAccessEntry, 'id' | 'parent'>): Id {
  const { parent } = typeof entry.id === 'object' ? entry.id : entry;
  return parent ? `${parent}_-_${nodeIdOf(entry)}` : nodeIdOf(entry);
}

export class Entry extends Model<QuickAccessEntry> {
  // Its `id` may be a record, by which a list can't tell entries apart.
  static idAttribute = 'none';
}
