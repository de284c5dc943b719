/*
 * Brings the shown parts of a document up to date when its attributes change. `followChange` sorts
 * a change into what the server has to draw and what the page can show from the bare values, and
 * hands both to the view. `redrawAttributes` puts the server's markup in place, `showValues`
 * passes single values to their displays, and `showDetails` renews author and comment around
 * whatever has the focus. Elements are found by ids that end in the document's id.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask } from '@classic/shell/io/ask';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { endOwnersIn } from '@classic/shell/owner';
import type { AttributeChange } from '@/corvex/stores/attribute-changes';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { DocumentView } from './document-view';
import { lifeOf } from './elements';

/* A document follows what is changed of it elsewhere. */

const DATES: Record<string, string | undefined> = {
  date_article: 'creationdate',
  date_expire: 'expiredate',
  date_limitval: 'limitvaldate',
  date_publish: 'publishdate',
};

/**
 * `hasOwn` keeps inherited names such as `toString` from counting as dates.
 */
const isDrawnByServer = (name: string) =>
  Object.hasOwn(DATES, name) || ['id_rubrique', 'statut'].includes(name);

export function followChange(view: DocumentView, { id, changes }: AttributeChange): void {
  const values = changes?.new ?? {};
  if (!byId(`document_viewer_${id}`)) return;
  // One request serves however many such names have changed.
  if (Object.keys(values).some(isDrawnByServer)) view.triggerServerSideDocumentAttributeUpdate(id);
  view.triggerClientSideDocumentAttributeUpdate(id, values);
}

export function showValues(view: DocumentView, id: Id, values: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(values)) {
    // For hashtags and author just the id is handed on, not the new value. Names without a branch
    // here are passed over.
    if (name === 'hashtags') view.onHashtagsChange(id);
    else if (name === 'mood') view.onMoodChange(id, Number(value));
    else if (name === 'relevance') view.onRelevanceChange(id, Number(value));
    else if (name === 'truth') view.onTruthChange(id, Number(value));
    else if (name === 'author') view.getAuthorAndDate(id);
  }
}

export async function redrawAttributes(view: DocumentView, id: Id): Promise<void> {
  const { YUIParam: drawn } = await ask('diff.updateDocumentAttributes', { docId: id }, lifeOf(id));
  const names = Object.keys(drawn);
  for (const name of names) {
    // `id_rubrique` gets no kind and so no holder; its answer merely leads to `updateRubriques`
    // below.
    const kind = name === 'statut' ? 'status' : DATES[name];
    // A value and its hidden field stand side by side.
    const holder = kind && byId(`${kind}_${id}`)?.parentElement;
    if (holder) showFragment(holder, asHtml(drawn[name]));
  }
  // After the loop, so that the editors meet the new elements and not the replaced ones.
  if (names.some((name) => DATES[name])) view.initInPlaceEditors(id);
  if (names.includes('id_rubrique')) view.updateRubriques(id);
}

/**
 * What stands beside the text of a document that can't be drawn anew yet. What is being edited there stays; it answers
 * whether nothing is.
 */
export async function showDetails(id: Id): Promise<boolean> {
  const fields = { id_art: id, from_module: 'diff', use_list: 'diff', edit_mode: 1 } as const;
  const answer = await ask('main.editArticle', fields, lifeOf(id));
  const present = createNode(html`<div>${asHtml(answer.html)}</div>`);
  const details = [`author_${id}`, `comment_${id}`];
  // An element that is missing from the page counts as free and is skipped in the loop.
  const free = details.filter((name) => !byId(name)?.contains(document.activeElement));
  for (const name of free) {
    const [shown, now] = [byId(name), present.querySelector(`[id="${name}"]`)];
    if (!shown || !now) continue;
    // Has to happen while the old content is still in place to be searched.
    endOwnersIn(shown);
    shown.replaceChildren(...now.childNodes);
  }
  // With the focus in the comment, one of two names is free, and the answer is false.
  return free.length === details.length;
}

export function getAuthorAndDate(id: Id): true {
  ask('diff.updateAuthorAndDate', { id_art: id })
    .then(({ YUIParam: { art_id: about, publish_date: date } }) => {
      const display = byId(`publishdate_${about}`);
      // An answer without a date leaves the old one standing.
      if (display && date) showFragment(display, asHtml(date));
    })
    .catch(tellFailure);
  return true;
}
