/* The requests of the views that actions open. */
import { readQuery, type Fields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import type { ActionRecord } from '@classic/mod/nlyz/protocol';

/**
 * The fields to send, plus the two of the record that whoever opens the view can read by type.
 */
export type ViewRequest = Fields & Pick<ActionRecord, 'tab_title' | 'popup'>;

interface ViewKind {
  /** The field that takes the ids of the values, for an action that needs some. */
  ids?: 'ID' | 'subSetID';
  /**
   * Laid over the record, so they win over a field of the same name there.
   */
  fields: Fields;
  title?: () => string;
}

const documents = (multi: string | undefined, title: () => string, ids?: 'subSetID'): ViewKind => ({
  fields: { action: 'detail', multi },
  title,
  ids,
});

const KINDS = new Map<string, ViewKind>([
  ['detail', documents(undefined, () => T('Intersection'), 'subSetID')],
  ['intersection', documents('intersection', () => T('Intersection'), 'subSetID')],
  ['union', documents('union', () => T('Union'), 'subSetID')],
  // The concept graph's: the documents of its nodes.
  ['list', documents('union', () => T('doc_list'), 'subSetID')],
  ['displayAll', documents('alldocs', () => T('doc_list'))],
  ['displayDuplicates', documents('duplicates', () => T('duplicates_list'))],
  ['graphpanel', { fields: { action: 'graphpanel' }, ids: 'ID' }],
  ['conceptNetwork', { fields: { action: 'graph' }, ids: 'ID' }],
  ['csv_export', { fields: { action: 'export', popup: true } }],
]);

export const isKnownAction = (action: string) => KINDS.has(action);

export const needsValues = (action: string) => KINDS.get(action)?.ids !== undefined;

/**
 * Looks the action up in KINDS and lays its fixed fields and the picked values over the record.
 * 'union' with a tab of ['mood', '4,7'] and no title gives action 'detail', multi 'union', crit
 * 'mood', subSetID '4,7' and the label 'Union' as title.
 */
export function actionRequest(action: string, { tab, ...record }: ActionRecord): ViewRequest {
  const [crit, ids] = tab ?? [];
  // An action without an entry is sent under its own name, and its tab is left unused.
  const { fields = { action }, ids: field, title } = KINDS.get(action) ?? {};
  const values = field && { ...(action !== 'conceptNetwork' && { crit }), [field]: ids };
  // An empty title counts as a missing one, hence || here and not ??.
  const all = { ...record, mod: 'nlyz', ...fields, ...values, tab_title: record.tab_title || title?.() };
  // Drops null and undefined, such as the multi of 'detail', but keeps false, 0 and empty strings.
  return Object.fromEntries(Object.entries<Fields[string]>(all).filter(([, value]) => value != null));
}

export function cloudRequest(query: string, { value, text }: HTMLOptionElement): ViewRequest {
  const tab_title = `${T('cpt_cloud')} ${text}`;
  return { ...readQuery(query), mode: value, tab_title, xtrn: 1, action: 'graphpanel', crit: 'cloud' };
}

export function diagramRequest(mode: string, query: string): ViewRequest {
  const kinds: Record<string, ViewRequest> = {
    carto: { crit: 'carto', tab_title: T('carto') },
    compact: { crit: 'gcarto', tab_title: T('dcompact') },
    expand: { crit: 'gcarto', tab_title: T('dexpand'), expand: 1 },
    flare: { crit: 'gcarto', tab_title: T('dcompact'), flare: 1 },
  };
  // A mode without an entry is itself the criterion: 'mood' gives crit 'mood' under the title of a
  // cloud. What follows the query replaces its fields of the same names.
  return {
    ...readQuery(query),
    ...(kinds[mode] ?? { crit: mode, tab_title: T('cpt_cloud') }),
    returnJSON: 1,
  };
}
