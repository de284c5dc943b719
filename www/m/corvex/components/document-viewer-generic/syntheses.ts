/*
 * Lists the syntheses on offer and opens the classic editing pages that create one around a
 * document or attach the document to an existing one. Those pages run in another window and report
 * nothing back, so the document is reloaded when this window next gets the focus, and the rest of
 * the page hears of it through "synthesisChange".
 */
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { t } from '@/lib/i18n';
import { parseId, type Id } from '@/lib/mvc';
import { askForList } from '@/lib/server';
import { addUrlParams, getDynamicQivUrl, getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';

/* The syntheses that sum up a document. Classic pages write them, each in a window of its own. */

export interface OfferedSynthesis {
  id: Id;
  title: string;
}

export interface NewSynthesis {
  title: string;
  /** The path of its section. */
  section: string;
  type: string;
  status: string;
}

/**
 * Cuts off the leading character, since the address helpers take the query as a separate argument.
 */
const queryOf = (fields: object) => addUrlParams(fields).slice(1);

/**
 * One request fetches the whole offer, so at most 500 syntheses are listed.
 */
const LIST = queryOf({
  status: 'all',
  'filter.doctype': 'syn',
  perPage: 500,
  filter_noarchivemode: 'true',
});
const NEW_WINDOW = 'width=670,height=800,menubar=1,resizable=1,scrollbars=1';
const EDIT_WINDOW = 'width=750,height=750,resizable=1,scrollbars=1,titlebar=1,location=0';

/** Who comes back from the other window finds what has been done there. */
function openEditor(id: Id, page: string, query: string, features: string): void {
  openLocalWindow(getDynamicQivUrl(page, query), null, features);
  const refresh = () => {
    // The cache is bypassed because the other window changed the document on the server. The event
    // follows only once the fresh copy is there, so listeners can read it from the store.
    mainChannel
      .request('store:capitalized-document:getItem', { id, useCache: false })
      .done(() => ventChannel.trigger('synthesisChange', id));
  };
  // Listens for a single return to this window; each opened editor registers its own.
  window.addEventListener('focus', refresh, { once: true });
}

export function writeSynthesis(documentId: Id, { title, section, type, status }: NewSynthesis): void {
  const query = queryOf({
    mod: 'diff',
    section: 'view',
    attach: 1,
    action: 'a_edit_new',
    title,
    rubs: section,
    id_rubrique: 0,
    type,
    edit: 1,
    status,
    f_attached_doc: { 0: documentId },
  });
  openEditor(documentId, '/mod.php', query, NEW_WINDOW);
}

export function addToSynthesis(documentId: Id, synthesisId: Id): void {
  const query = queryOf({
    mod: 'diff',
    section: 'view',
    edit: 1,
    action: 'a_edit_mod',
    id_art: synthesisId,
    f_attached_doc: { 0: documentId },
  });
  // The document's id is passed and not the synthesis's, as it is the document that gets reloaded.
  openEditor(documentId, 'mod.php', query, EDIT_WINDOW);
}

export async function askSyntheses(): Promise<OfferedSynthesis[]> {
  const url = getQivRestUrl('/capitalized-documents', LIST);
  const syntheses = await askForList<{ '@id': string; title: string }>(url);
  return syntheses.map((item) => ({ id: parseId(item['@id']), title: item.title }));
}

export function getSynthesisTitle(document: Document): string {
  return `${t('main:synthesis.viewon')}“${document.get('title')}“`;
}

export function getSectionIds(document: Document): Id[] {
  // Other kinds of documents give an empty list.
  return document instanceof CapitalizedDocument ? document.get('rubriques').map(({ id }) => id!) : [];
}
