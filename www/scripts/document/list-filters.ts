/*
 * Keeps the marks in the filter drop-down and the saved filters in step, and asks for the list
 * that they describe. The class on each entry is the state while the user chooses. showFilters
 * writes it from the saved object, toggleStatus changes it, and saveFilters reads it back into the
 * same object and builds the query that requestList can send.
 */
import { all, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { diffChannel } from '@/message-channels';

/* The drop-down by which the list is narrowed to a type of document and to some statuses. */

export interface ListFilters {
  dropDownFilterDocType: string | number;
  dropDownFilterStatus: Record<string, boolean>;
}

const SELECTED = 'dropdown_selected';

const entries = (group: 'doctype' | 'status') => all(`#diff_filters_div .group_${group}`);
/**
 * The third part of the id: "a_b_12" gives "12", and an id with fewer parts gives an empty string.
 */
const codeOf = ({ id }: Element) => id.split('_')[2] ?? '';
const isSelected = (entry: Element) => entry.classList.contains(SELECTED);

function select(entry: Element | undefined, state: boolean): void {
  entry?.classList.toggle(SELECTED, state);
  if (entry?.hasAttribute('aria-checked')) entry.setAttribute('aria-checked', String(state));
}

export function toggleStatus(status: string, entry: Element): void {
  if (status === 'all') {
    for (const other of entries('status')) select(other, other === entry);
    return;
  }
  select(entry, !isSelected(entry));
  // Choosing a single status unmarks the first entry of the group. Taking the last mark away
  // leaves none, which saveFilters then notes as "all".
  if (isSelected(entry)) select(entries('status')[0], false);
}

export function showFilters({
  dropDownFilterDocType: type,
  dropDownFilterStatus: statuses,
}: ListFilters): void {
  // Compared as numbers, so 3 and "3" match. A code that isn't a number gives NaN, which equals
  // nothing, and stays unmarked.
  const isSaved = (entry: Element) =>
    Number.parseInt(codeOf(entry), 10) === Number.parseInt(String(type), 10);
  for (const entry of entries('doctype')) select(entry, isSaved(entry));
  for (const entry of entries('status')) select(entry, statuses[codeOf(entry)] === true);
}

/** Notes what is chosen, and answers it as a query; nothing without a chosen type. */
export function saveFilters(filters: ListFilters): string | undefined {
  const type = entries('doctype').find(isSelected);
  if (!type) return undefined;
  const statuses = filters.dropDownFilterStatus;
  filters.dropDownFilterDocType = codeOf(type);
  for (const entry of entries('status')) statuses[codeOf(entry)] = isSelected(entry);
  if (!entries('status').some(isSelected)) statuses.all = true;
  // With 2 and 5 marked this gives "cx_status=2,5".
  const chosen = Object.keys(statuses).filter((code) => statuses[code]);
  // A missing or unreadable author becomes NaN, which leaves cx_author out, as 0 does.
  const author = Number.parseInt(one('.user-filter')?.getAttribute('user-data') ?? '', 10);
  return `doc_type=${codeOf(type)}&cx_status=${chosen.join(',')}${author ? `&cx_author=${author}` : ''}`;
}

export function requestList(query: string, updateAll: boolean, isBasket: boolean): void {
  if (window.QivDiffController && !isBasket) {
    diffChannel.trigger('controller:addSearchFilter', { type: 'statusDoctypePagination', value: query });
    return;
  }
  // Without a basket, updateAll leaves the position undefined, and otherwise it is "both".
  const whole = updateAll ? undefined : 'both';
  pageView.updateContent(query, { form_id: 'validation', pos: isBasket ? 'right' : whole });
}
