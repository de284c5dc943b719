import { createConfirmDialog } from '@classic/dialogs/messages';
import type { Place } from '@classic/editor-plugins/editor-instance';
import { change } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { all, byId, NO_CONTEXT } from '@classic/shell/nodes';
import type { Id } from '@/lib/mvc';
import InputGuard, { sendGuarded } from '@/ui/core/input-guard';
import { langField, OWN_LANGUAGE, rootOf } from './elements';
import { initImagesActions, refreshHighlights } from './highlights';
import { showSummaryInList } from './list-link';
import { viewerLabel } from './preferences';
import { mayReplaceText, readPresent } from './present';
import { initDocLinks, showText, sourceOf } from './texts';

/** What was written for a text or a summary. Document and language are those of its element. */
export interface Draft {
  element: HTMLElement;
  markup: string;
  /** The key of the module in which it was written. */
  module: string;
  /** Of its document, which may have left the page when it is asked about. */
  title: string;
  /** Where the user was in it. */
  place?: Place;
}

/** By the ids of their elements. */
const underWay = new Map<string, { markup: string; saving: Promise<boolean>; isShown?: boolean }>();
/**
 * What the draft in an element began with. It is still the same draft where its document has been drawn anew. One that
 * begins with a text on its way to the server has none until that has arrived.
 */
const drafts = new WeakMap<HTMLElement, { opened?: string }>();

export function draftOf(element: HTMLElement, markup: string, module: string): Draft {
  const { articleId, i18n } = element.dataset;
  // It may stand in a parallel view that doesn't show.
  const [title] = all(
    `[data-content-type="title"][data-article-id="${articleId}"][data-i18n="${i18n}"]`,
    NO_CONTEXT,
  );
  return { element, markup, module, title: title?.textContent.trim() ?? '' };
}

export const documentOf = (element: HTMLElement): Id => element.dataset.articleId!;

/** Who comes back to a text while it is being saved goes on from what he wrote. */
export const latestTextOf = (element: HTMLElement) => underWay.get(element.id)?.markup ?? sourceOf(element);

/** The style shows the words, so that they are never taken for the summary. */
export function drawEmptySummary(element: Element | null): void {
  element?.replaceChildren();
  element?.setAttribute('data-empty-text', viewerLabel('diff_no_summary'));
}

export function showSaved(element: HTMLElement, markup: string): void {
  const id = documentOf(element);
  const isSummary = element.dataset.contentType === 'summary';
  const own = drafts.get(element);
  if (own) own.opened = undefined;
  // The document may have been drawn anew meanwhile, or stand in another context too, with an older draft of its own.
  for (const copy of new Set([element, ...all(`[id="${element.id}"]`, NO_CONTEXT)])) {
    showText(copy, markup);
    const draft = drafts.get(copy);
    if (draft) draft.opened ??= sourceOf(copy);
    if (isSummary && copy.dataset.emptyContent === 'true') drawEmptySummary(copy);
  }
  if (isSummary && element.dataset.i18n === OWN_LANGUAGE) showSummaryInList(id, element.textContent.trim());
  finishTexts(id);
}

/** What the viewer adds to the texts that it shows. */
function finishTexts(id: Id): void {
  if (!rootOf(id)) return;
  initDocLinks(id);
  initImagesActions(id);
  refreshHighlights(id);
}

/** Who closes the editor while his text is being saved sees what he has written, unless the save fails. */
export function showMeanwhile(element: HTMLElement): void {
  const sent = underWay.get(element.id);
  if (!sent || sent.isShown) return;
  sent.isShown = true;
  const former = sourceOf(element);
  const show = (markup: string) => {
    showText(element, markup);
    finishTexts(documentOf(element));
  };
  show(sent.markup);
  const onUnsaved = () => show(former);
  sent.saving.then((isSaved) => isSaved || onUnsaved(), onUnsaved);
}

/** The user goes on with a draft in another element, or begins with the text that stands there. */
export function noteOpened(element: HTMLElement, former?: HTMLElement): void {
  const begun = { opened: underWay.has(element.id) ? undefined : sourceOf(element) };
  drafts.set(element, (former && drafts.get(former)) ?? begun);
}

const openedIn = (element: HTMLElement) => drafts.get(element)?.opened ?? sourceOf(element);

/** The text as the server has it now. A translated one may be made anew for each page: its record is empty. */
async function readMarkup(element: HTMLElement): Promise<string | undefined> {
  const { contentType, i18n } = element.dataset;
  const present = await readPresent(documentOf(element), i18n);
  const markup = contentType === 'summary' ? present.summary : present.body;
  return markup || i18n === OWN_LANGUAGE ? markup : undefined;
}

/** False when the user keeps editing, since somebody has saved another text meanwhile. */
async function send({ element, markup, module }: Draft): Promise<boolean> {
  if (!(await mayReplaceText(documentOf(element), openedIn(element), markup, () => readMarkup(element))))
    return false;
  const fields = { id_art: documentOf(element), editorId: element.id, ...langField(element.dataset.i18n) };
  const answer = await (element.dataset.contentType === 'summary'
    ? change('diff.editSummary', { ...fields, myparam: markup })
    : change('diff.edit_text', { ...fields, includeJS: 1, value: markup, cur_module: module }));
  showSaved(element, answer.html ?? '');
  return true;
}

/** The saves of one text leave one after the other, so that the one that was written last stays. */
export function saveDraft(draft: Draft): Promise<boolean> {
  const { id } = draft.element;
  const start = () => send(draft);
  const saving = underWay.get(id)?.saving.then(start, start) ?? start();
  underWay.set(id, { markup: draft.markup, saving });
  return sendGuarded(saving).finally(() => {
    if (underWay.get(id)?.saving === saving) underWay.delete(id);
  });
}

/** Names the document and which of its texts it is: the user may be elsewhere, or write in the other one. */
export const tellOf = ({ element, title }: Draft, what: 'unsaved' | 'failed') =>
  htmlLabel(`viewer_${what}_${element.dataset.contentType === 'summary' ? 'summary' : 'text'}`, title);

/**
 * Holds a draft whose editor has gone until the user saves or discards it. Escape leads back to the editor; where
 * the document has left the page, the question stays.
 */
export function offerToSave(draft: Draft, reopen: (draft: Draft) => void, hasFailed = false): void {
  const { element } = draft;
  const writeOn = () => {
    const present = byId(element.id);
    if (!present) return dialog.showProblem(htmlLabel('viewer_unsaved_choose'));
    dialog.destroy();
    if (present !== element) noteOpened(present, element);
    reopen({ ...draft, element: present });
  };
  const dialog = createConfirmDialog(
    tellOf(draft, hasFailed ? 'failed' : 'unsaved'),
    // Whoever doesn't replace a newer text has chosen to write on.
    async () => (await saveDraft(draft)) || writeOn(),
    htmlLabel('viewer_unsaved_title'),
    {
      validateLabel: htmlLabel(hasFailed ? 'main_retry' : 'viewer_save'),
      closeLabel: htmlLabel('viewer_discard'),
      onDismiss: writeOn,
    },
  );
  const guard = new InputGuard(null, () => true);
  dialog.owner.onEnd(() => guard.destroy());
  dialog.initAndShow();
}
