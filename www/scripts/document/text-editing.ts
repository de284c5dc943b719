import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { change } from '@classic/shell/io/ask';
import { htmlLabel, localization } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { DocumentView } from './document-view';
import {
  displayedLang,
  elementId,
  i18nElements,
  langField,
  lifeOf,
  OWN_LANGUAGE,
  setShown,
} from './elements';
import { initImagesActions, refreshHighlights } from './highlights';
import { toggleActiveI18nButtons } from './languages';
import { showSummaryInList } from './list-link';
import { viewerLabel, viewerValue } from './preferences';
import { RichEditor, type EditorType } from './rich-editor/rich-editor';
import { initDocLinks, showText, sourceOf } from './texts';
import { switcherOf } from './view-switcher';

/* The text and the summary in the rich editor. Document and language are those of the edited element. */

/** What each editor held when it opened or last saved, in its own spelling. */
const unchanged = new WeakMap<RichEditor, string>();

const documentOf = (element: HTMLElement): Id => element.dataset.articleId!;
const elementOf = ({ editorId }: EditorInstance) => byId(editorId.replace(/^edit_/, ''));

const hasChanges = (editor: RichEditor) =>
  editor.instance?.isDestroyed === false && editor.instance.getContent() !== unchanged.get(editor);

function showSaved(element: HTMLElement, markup: string): void {
  const id = documentOf(element);
  showText(element, markup);
  if (element.dataset.contentType === 'summary') {
    if (element.dataset.emptyContent === 'true') drawEmptySummary(element.id);
    if (element.dataset.i18n === OWN_LANGUAGE) showSummaryInList(id, element.textContent.trim());
  }
  if (!element.isConnected) return;
  initDocLinks(id);
  initImagesActions(id);
  refreshHighlights(id);
}

async function save(element: HTMLElement, markup: string, module: string): Promise<void> {
  const fields = { id_art: documentOf(element), editorId: element.id, ...langField(element.dataset.i18n) };
  const answer = await (element.dataset.contentType === 'summary'
    ? change('diff.editSummary', { ...fields, myparam: markup })
    : change('diff.edit_text', { ...fields, includeJS: 1, value: markup, cur_module: module }));
  showSaved(element, answer.html ?? '');
}

/** Opens the editor on the text or the summary of the language that shows. */
export async function openEditor(view: DocumentView, type: EditorType): Promise<void> {
  const { id } = view;
  const [element] = i18nElements(id, type, displayedLang(id));
  if (!element || !element.closest('.editable') || view.editor?.options.element === element) return;
  window.cur_art_id = id;
  if (view.editor) closeEditor(view, view.editor);
  const language = viewerValue('lang') ?? localization.lang;
  const editor = new RichEditor({ type, element, value: sourceOf(element), language, host: view });
  const { signal } = editor.owner;
  view.editor = editor;
  setShown(element, false);
  toggleActiveI18nButtons(id, false);
  // The document's own end comes first, while the editor still holds its text.
  lifeOf(id).signal.addEventListener('abort', () => view.confirmCloseEdition(editor), { signal });
  window.addEventListener('beforeunload', (event) => hasChanges(editor) && event.preventDefault(), {
    signal,
  });
  editor.owner.onEnd(() => view.editor === editor && (view.editor = undefined));
  if (await editor.start()) {
    unchanged.set(editor, editor.instance!.getContent());
    element.nextElementSibling?.scrollIntoView({ block: 'nearest' });
  } else if (!view.editor) showReadView(element);
}

/** Nothing that was typed is dropped without a question, which doesn't hold the user back. */
export function confirmCloseEdition(editor: RichEditor, module: string): void {
  if (!hasChanges(editor)) return;
  const { element } = editor.options;
  const markup = editor.instance!.getContent();
  const title = i18nElements(documentOf(element), 'title', element.dataset.i18n)[0]?.textContent.trim() ?? '';
  unchanged.set(editor, markup);
  showConfirmDialog(
    htmlLabel(editor.isSummary() ? 'viewer_unsaved_summary' : 'viewer_unsaved_text', title),
    () => save(element, markup, module).then(() => true),
    htmlLabel('viewer_unsaved_title'),
    { validateLabel: htmlLabel('viewer_save'), closeLabel: htmlLabel('viewer_discard'), close: false },
  );
}

function showReadView(element: HTMLElement): void {
  const id = documentOf(element);
  const switcher = switcherOf(id);
  if (element.dataset.contentType === 'summary') setShown(element, true);
  else if (switcher?.checkStateById(`edit${id}`) ?? true) {
    setShown(element, true);
    switcher?.selectById(`read${id}`, true, true);
  }
  toggleActiveI18nButtons(id, true);
}

export function removeEditor(editor: RichEditor): void {
  const { element } = editor.options;
  // The keyboard goes on in the page, not in a frame that is gone.
  const hadFocus = element.parentElement?.contains(document.activeElement);
  editor.remove();
  showReadView(element);
  if (hadFocus) element.closest<HTMLElement>('[tabindex]')?.focus({ preventScroll: true });
}

export function closeEditor(view: DocumentView, editor: RichEditor): void {
  view.confirmCloseEdition(editor);
  removeEditor(editor);
}

/** After a refusal the editor stays as it is. */
export async function saveEditor(view: DocumentView, instance: EditorInstance): Promise<void> {
  const editor = view.editor?.instance === instance ? view.editor : undefined;
  const element = editor?.options.element ?? elementOf(instance);
  if (!element) return;
  const [markup, former] = [instance.getContent(), editor && unchanged.get(editor)];
  // Who moves on during the save isn't asked about what is being saved.
  if (editor) unchanged.set(editor, markup);
  try {
    await save(element, markup, view.current_module);
    if (editor && !editor.owner.hasEnded && !hasChanges(editor)) view.resetEditors(instance);
  } catch (error) {
    if (editor?.owner.hasEnded) return offerAgain(element, markup, view.current_module, error);
    if (editor) unchanged.set(editor, former ?? '');
    tellFailure(error);
  }
}

/** The editor has gone meanwhile: the dialog keeps its text. */
function offerAgain(element: HTMLElement, markup: string, module: string, error: unknown): void {
  console.warn(error);
  showConfirmDialog(
    htmlLabel('viewer_save_failed'),
    () => save(element, markup, module).then(() => true),
    htmlLabel('viewer_unsaved_title'),
    { validateLabel: htmlLabel('main_retry'), closeLabel: htmlLabel('viewer_discard'), close: false },
  );
}

export async function cleanText(instance: EditorInstance, revertToPlainText: boolean): Promise<void> {
  const element = elementOf(instance);
  if (!element) return;
  const fields = { id_art: documentOf(element), revertToPlainText: Number(revertToPlainText) };
  const { html: cleaned = '' } = await change('diff.cleanArticle', {
    ...fields,
    ...langField(element.dataset.i18n),
  });
  if (!cleaned || String(cleaned) === '-1')
    return showInformDialog(html`${viewerLabel('diff_err_topology')}`);
  const holder = document.createElement('div');
  showText(holder, cleaned);
  instance.setContent(holder.innerHTML);
}

/** The style shows the words, so that they are never taken for the summary. */
export function drawEmptySummary(summaryId: string): void {
  const element = byId(summaryId);
  element?.replaceChildren();
  element?.setAttribute('data-empty-text', viewerLabel('diff_no_summary'));
}

export function blRecalcSummary(id: Id, markup: string, lang = displayedLang(id)): void {
  const element = byId(elementId('summary', id, lang));
  if (!element) return;
  showSaved(element, markup);
  const editor = window.documentViewer?.editor;
  if (editor?.options.element !== element || !editor.instance) return;
  editor.instance.setContent(sourceOf(element));
  unchanged.set(editor, editor.instance.getContent());
}

export function recalcSummary(id: Id): void {
  const lang = displayedLang(id);
  change('diff.recalc_summary', { art_id: id, save: 1, ...langField(lang) })
    .then((answer) => blRecalcSummary(id, answer.html ?? '', lang))
    .catch(tellFailure)
    .finally(showPageWaiting());
}
