import { tellFailure } from '@classic/dialogs/tell-failure';
import { ask } from '@classic/shell/io/ask';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import type { AttributeChange } from '@/corvex/stores/attribute-changes';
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

const isDrawnByServer = (name: string) =>
  Object.hasOwn(DATES, name) || ['id_rubrique', 'statut'].includes(name);

export function followChange(view: DocumentView, { id, changes }: AttributeChange): void {
  const values = changes?.new ?? {};
  if (!byId(`document_viewer_${id}`)) return;
  if (Object.keys(values).some(isDrawnByServer)) view.triggerServerSideDocumentAttributeUpdate(id);
  view.triggerClientSideDocumentAttributeUpdate(id, values);
}

export function showValues(view: DocumentView, id: Id, values: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(values)) {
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
    const kind = name === 'statut' ? 'status' : DATES[name];
    // A value and its hidden field stand side by side.
    const holder = kind && byId(`${kind}_${id}`)?.parentElement;
    if (holder) showFragment(holder, asHtml(drawn[name]));
  }
  if (names.some((name) => DATES[name])) view.initInPlaceEditors(id);
  if (names.includes('id_rubrique')) view.updateRubriques(id);
}

export function getAuthorAndDate(id: Id): true {
  ask('diff.updateAuthorAndDate', { id_art: id })
    .then(({ YUIParam: { art_id: about, publish_date: date } }) => {
      const display = byId(`publishdate_${about}`);
      if (display && date) showFragment(display, asHtml(date));
    })
    .catch(tellFailure);
  return true;
}
