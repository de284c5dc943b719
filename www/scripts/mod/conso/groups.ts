/*
 * Wraps the server requests about groups: reading them with an optional filter, and following or
 * leaving one. The sections and the follow button share these calls, and failures are left to the
 * caller.
 */
import type { Group } from '@classic/document/conversation/protocol';
import { ask, change } from '@classic/shell/io/ask';
import type { Fields } from '@classic/shell/io/query';
import { settings } from '@classic/shell/settings';
import type { Id } from '@/lib/mvc';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'conso.do': {
      fields: { section: 'group'; what: 'save' | 'delete' | 'subscribe' | 'unsubscribe'; group_id?: Id };
    };
  }
}

/**
 * The section is written after the filter, so a filter cannot replace it.
 */
export const askGroups = (signal: AbortSignal, filter: Fields = {}) =>
  ask('conso.data', { ...filter, section: 'group' }, { signal });

export async function fetchGroups(signal: AbortSignal, filter: Fields): Promise<Group[]> {
  // An answer without groups becomes an empty array, so callers can loop over it unchecked.
  return (await askGroups(signal, filter)).YUIParam.groups ?? [];
}

export const fetchOwnGroups = (signal: AbortSignal) =>
  fetchGroups(signal, { filter_type: 'user', filter_value: settings.user_id });

export const setFollowed = (id: Id, followed: boolean) =>
  change('conso.do', { section: 'group', what: followed ? 'subscribe' : 'unsubscribe', group_id: id });
