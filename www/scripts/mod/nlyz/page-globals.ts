/* What the server's own forms and lists of analyses call. */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { showOntoWin } from '@classic/mod/onto/onto-window';
import { takeThenRead } from '@classic/shell/guarded-forms';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { all, byId, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { html, type Html } from '@/lib/html';
import { askToCheck, getArrayFromChk } from './checked-values';
import { clusterText } from './clusters';
import { confirmDeletion, createAnalysis, deleteAnalyses, openAnalyses, recomputeAnalysis } from './requests';

declare global {
  interface Window {
    /** Comes with the pages that can put concepts into a search. */
    conceptInReq?(request: unknown, query: string): void;
  }
}

const DATE_CRITERIA = ['date_article', 'qiv:date', 'lastindex', 'created'];
const BOXES = 'input[type="checkbox"]';

export const isDateCrit = (name: string) => DATE_CRITERIA.includes(name);

const valuesIn = (form: HTMLFormElement): Fields => {
  const data = new FormData(form);
  return Object.fromEntries([...data.keys()].map((name) => [name, data.getAll(name).map(String)]));
};

/**
 * A page that shows a search may give fields for the server to fill the dialog with, and its own form: what stands there
 * goes along, half typed or not. As a handler it gets an event.
 */
export function addNLYz(search?: Fields | Event, form?: HTMLFormElement): void {
  if (!form || search instanceof Event) return createAnalysis(search instanceof Event ? {} : search);
  takeThenRead(form, () => createAnalysis({ ...valuesIn(form), ...search }));
}

/** Opens an entity of the knowledge base. */
export function showMyDialogOnto(
  uri: string,
  concept: string,
  mode: string,
  _onSubmit?: unknown,
  id?: string | number,
  className?: string,
): void {
  showOntoWin(uri, concept, mode, id, className);
}

/** @public */
export function checkAllListNlyz({ checked }: HTMLInputElement): void {
  for (const box of all<HTMLInputElement>(`#form_select_nlyz #nlyz_list_table ${BOXES}`))
    box.checked = checked;
}

function objectionTo(action: string, boxes: HTMLInputElement[]): Html | undefined {
  const areLoaded = boxes.every(({ classList }) => classList.contains('loaded'));
  if (boxes.length === 0) return htmlLabel('error_select_nlyz');
  if (action === 'update' && boxes.length > 1) return htmlLabel('error_more_than_one');
  if (action === 'update' && areLoaded) return htmlLabel('error_progress_nlyz');
  return action === 'load' && areLoaded ? htmlLabel('error_nlyz_already_loaded') : undefined;
}

/** Acts on the analyses that are checked in the server's list; false when that is refused. @public */
export function sendNlyzRequest(action: string): boolean {
  if (!byId('nlyz_list_table')) return false;
  const boxes = all<HTMLInputElement>(`#nlyz_list_table ${BOXES}:checked`).filter(({ id }) => id);
  const objection = objectionTo(action, boxes);
  if (objection) {
    showInformDialog(objection);
    return false;
  }
  const ids = boxes.map(({ value }) => value);
  // Whoever has gone on meanwhile isn't led back.
  const show = (query: string) => settings.CURRENT_MODULE === 'nlyz' && pageView.requestContent(query);
  const showList = () => show('mod=nlyz&action=nlyzlist');
  if (action === 'delete') confirmDeletion(() => deleteAnalyses(ids).then(showList));
  if (action === 'update') recomputeAnalysis(ids[0]!).then(showList, tellFailure);
  if (action === 'load') openAnalyses(ids).then(() => show('mod=nlyz'), tellFailure);
  return true;
}

/** The server's dialog of a cartography, or of the compact view. Its body has the button that draws. */
export function carto(isCarto = true): void {
  const [criteria, ids] = getArrayFromChk() ?? [];
  const title = isCarto ? T('carto') : T('dcompact');
  const [clusters, nid] = [clusterText(), settings.nlyzTab?.getCurrentAnalyse()?.getId()];
  const query = stringifyRequest({
    mod: 'nlyz',
    action: 'dialog',
    kaction: 'carto',
    graphType: isCarto ? 'carto' : 'gcarto',
    tab_title: title,
    ...(ids && { id: ids }),
    ...(ids && isCarto && { crit: criteria }),
    ...(clusters && { clusters }),
    ...(nid && { nid }),
  });
  showQIVDialog(`mod.php?${query}`, false, 'cartoDialog', html`${title}`, {
    editable: false,
    modal: true,
  });
}

/** A criterion and an attribute exclude each other, and only places can be shown on a map. @public */
export function select_crit(changed?: HTMLSelectElement | null): void {
  const criterion = one<HTMLSelectElement>('#d_n_crit [name="_CF_n_crit"]');
  const attribute = one<HTMLSelectElement>('#d_n_tag [name="_CF_n_tag"]');
  const other = changed?.name === '_CF_n_tag' ? criterion : attribute;
  if (other) other.value = '';
  const type = one<HTMLSelectElement>('#d_n_graph select');
  const options = [...(type?.options ?? [])];
  const map = options.find(({ value }) => value === 'Gis');
  if (!type || !map) return;
  map.disabled = criterion?.value !== 'gis';
  const first = options.find((option) => option !== map)?.value;
  if (map.disabled && map.selected && first) type.value = first;
}

/** Hands the server's page a query for all the concepts that are checked. @public */
export function postReq(request: unknown): void {
  const concepts = all<HTMLInputElement>(`${BOXES}:checked`).map(({ value }) => `\\${value}\\`);
  if (concepts.length === 0) askToCheck(1);
  else window.conceptInReq?.(request, concepts.join(' AND '));
}
