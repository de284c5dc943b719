import { createConfirmDialog, showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { change } from '@classic/shell/io/ask';
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { all, byId, NO_CONTEXT } from '@classic/shell/nodes';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { noteQuestion, openLate } from '@/lib/navigation/leaving';
import { coverPage } from '@/lib/navigation/steps';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
import type { DocumentView } from './document-view';
import {
  displayedLang,
  elementId,
  i18nElements,
  isCurrent,
  isSame,
  langField,
  lifeOf,
  setShown,
} from './elements';
import { showLanguage, toggleActiveI18nButtons } from './languages';
import { refusalTeller } from './lines/refusal';
import { loadSnackBars, returnToArticle } from './list-link';
import { hideFiles } from './modes';
import { viewerLabel, viewerValue } from './preferences';
import { RichEditor, type EditorType } from './rich-editor/rich-editor';
import {
  documentOf,
  draftOf,
  latestTextOf,
  noteOpened,
  offerToSave,
  saveDraft,
  showMeanwhile,
  showSaved,
  tellOf,
  type Draft,
} from './text-saving';
import { sourceOf } from './texts';
import { switcherOf } from './view-switcher';

/* The text and the summary in the rich editor. Document and language are those of the edited element. */

/** What each editor held when it opened or last saved, in its own spelling. */
const unchanged = new WeakMap<RichEditor, string>();
const guards = new WeakMap<RichEditor, InputGuard>();
/** Those of all parallel views, each with its own. */
const openEditors = new Map<RichEditor, DocumentView>();

const elementOf = ({ editorId }: EditorInstance) => byId(editorId.replace(/^edit_/, ''));

const editorOf = ({ editor }: DocumentView, instance: EditorInstance) =>
  editor?.instance === instance ? editor : undefined;

export const hasChanges = (editor: RichEditor) =>
  editor.instance?.isDestroyed === false && editor.instance.getContent() !== unchanged.get(editor);

async function edit(
  view: DocumentView,
  element: HTMLElement,
  type: EditorType,
): Promise<RichEditor | undefined> {
  const id = documentOf(element);
  window.cur_art_id = id;
  if (view.editor) closeEditor(view, view.editor);
  const language = viewerValue('lang') ?? localization.lang;
  const editor = new RichEditor({ type, element, value: latestTextOf(element), language, host: view });
  const { signal } = editor.owner;
  view.editor = editor;
  setShown(element, false);
  toggleActiveI18nButtons(id, false);
  // The document's own end comes first, while the editor still holds its text.
  lifeOf(id).signal.addEventListener('abort', () => view.confirmCloseEdition(editor), { signal });
  // It stands on the element beside the editor: what is typed and taken back again is no change.
  const guard = new InputGuard(element, () => hasChanges(editor));
  guards.set(editor, guard);
  editor.owner.onEnd(() => guard.destroy());
  editor.owner.onEnd(() => view.editor === editor && (view.editor = undefined));
  openEditors.set(editor, view);
  editor.owner.onEnd(() => openEditors.delete(editor));
  if (!(await editor.start())) {
    if (!view.editor) showReadView(element);
    return undefined;
  }
  unchanged.set(editor, editor.instance!.getContent());
  // On the page's first place there is nothing else that "back" could lead to.
  const goBack = () => InputGuard.leave(element, () => closeEditor(view, editor));
  const place = element.nextElementSibling!;
  editor.owner.onEnd(coverPage({ goBack, element: place, isInView: true }));
  place.scrollIntoView({ block: 'nearest' });
  return editor;
}

/** Opens the editor on the text or the summary of the language that shows. */
export async function openEditor(view: DocumentView, type: EditorType): Promise<void> {
  const [element] = i18nElements(view.id, type, displayedLang(view.id));
  if (!element?.closest('.editable') || view.editor?.options.element === element) return;
  noteOpened(element);
  await edit(view, element, type);
}

/** For whoever may come back to it: he writes on where he was. */
const draftIn = (instance: EditorInstance, element: HTMLElement, module: string): Draft => ({
  ...draftOf(element, instance.getContent(), module),
  place: instance.getPlace(),
});

/** Goes back to a draft's document, and on with writing. */
function reopen(draft: Draft): void {
  const { element, markup, place } = draft;
  const [id, type] = [
    documentOf(element),
    element.dataset.contentType === 'summary' ? 'summary' : 'text',
  ] as const;
  returnToArticle(id);
  const view = window.documentViewer;
  if (!view || !isCurrent(id) || !element.isConnected) return offerToSave(draft, reopen);
  view.offRichEditor();
  showLanguage(id, element.dataset.i18n!);
  if (type === 'text') {
    hideFiles(id);
    switcherOf(id)?.selectById(`edit${id}`, true, true);
  }
  void edit(view, element, type).then((editor) => {
    const instance = editor?.instance;
    if (!instance) return;
    instance.setContent(markup);
    if (place) instance.goToPlace(place);
  });
}

/**
 * Nothing that was typed is dropped without a question, which doesn't hold the user back. Who has just said that he leaves
 * without saving isn't asked again.
 */
export function confirmCloseEdition(editor: RichEditor, module: string): void {
  if (!guards.get(editor)?.isAtStake()) return;
  const draft = draftIn(editor.instance!, editor.options.element, module);
  unchanged.set(editor, draft.markup);
  offerToSave(draft, reopen);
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
  showMeanwhile(editor.options.element);
  removeEditor(editor);
}

/** Whoever has come back to his text while it was being saved has it before him, with what he has written since. */
function isOpenAgain({ element }: Draft, former = ''): boolean {
  const editor = window.documentViewer?.editor;
  if (!editor?.instance || editor.options.element.id !== element.id) return false;
  unchanged.set(editor, former);
  return true;
}

/** After a refusal the editor stays as it is. */
export async function saveEditor(view: DocumentView, instance: EditorInstance): Promise<void> {
  const editor = editorOf(view, instance);
  const element = editor?.options.element ?? elementOf(instance);
  if (!element) return;
  const former = editor && unchanged.get(editor);
  const draft = draftIn(instance, element, view.current_module);
  // Who moves on during the save isn't asked about what is being saved.
  if (editor) unchanged.set(editor, draft.markup);
  try {
    if (!(await saveDraft(draft))) {
      if (editor?.owner.hasEnded) {
        if (!isOpenAgain(draft, former)) reopen(draft);
      } else if (editor) unchanged.set(editor, former ?? '');
      return;
    }
    if (!editor || editor.owner.hasEnded || hasChanges(editor)) return;
    const close = () => {
      if (element.closest('.inactive_context')) return;
      view.resetEditors(instance);
      const id = documentOf(element);
      // A document that is shown by its main file has no view in which he would see his text.
      const isSeen =
        element.dataset.contentType === 'summary' || switcherOf(id)?.isVisible(`read${id}`) !== false;
      if (!isSeen)
        loadSnackBars().then((SnackBars) => SnackBars().success(T('viewer_text_saved')), console.error);
    };
    // While a parallel view shows, the buttons above the text are those of that view.
    hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, close, editor.owner.signal);
    close();
  } catch (error) {
    if (editor?.owner.hasEnded) {
      if (!isOpenAgain(draft, former)) return offerToSave(draft, reopen, true);
    } else if (editor) unchanged.set(editor, former ?? '');
    // Whoever has gone on, also to another parallel view, learns that it is about what he wrote here.
    const hasGoneOn = editor?.owner.hasEnded || element.closest('.inactive_context');
    tellFailure(error, hasGoneOn ? tellOf(draft, 'failed') : undefined);
  }
}

/**
 * What is saved by itself, such as a title, has to have arrived. False when it was refused, which the user reads there, or
 * when he has gone on meanwhile.
 */
async function haveFieldsArrived(ids: readonly Id[]): Promise<boolean> {
  const roots = ids.flatMap((id) => all(`[id="content_${id}"]`, NO_CONTEXT));
  const settling = roots.flatMap((root) => takeTyped(root) ?? []);
  if (settling.length === 0) return true;
  const arriving = whileLoading(Promise.all(settling));
  return (await openLate(arriving, (answers) => !answers.includes(false))) === true;
}

/** The editors with unsaved texts of these documents. Where two views hold drafts of one text, it is the one that shows. */
function findUnsaved(ids: readonly Id[]): [RichEditor, DocumentView][] {
  const isHidden = ({ options }: RichEditor) => options.element.closest('.inactive_context') !== null;
  const unsaved = [...openEditors]
    .filter(([editor]) => ids.some((id) => isSame(id, documentOf(editor.options.element))))
    .filter(([editor]) => hasChanges(editor))
    .toSorted(([one], [other]) => Number(isHidden(other)) - Number(isHidden(one)));
  return [...new Map(unsaved.map((found) => [found[0].options.element.id, found])).values()];
}

/**
 * What is sent, exported or translated is what the platform holds: whoever is still writing a text, maybe in another parallel
 * view, is asked to save it first. Answers whether to go on.
 */
export async function saveFirst(ids: readonly Id[]): Promise<boolean> {
  if (!(await haveFieldsArrived(ids))) return false;
  const unsaved = findUnsaved(ids);
  if (unsaved.length === 0) return true;
  let isSaved = false;
  const save = async () => {
    for (const [editor, view] of findUnsaved(ids)) {
      const markup = editor.instance!.getContent();
      if (!(await saveDraft(draftOf(editor.options.element, markup, view.current_module)))) return false;
      unchanged.set(editor, markup);
    }
    isSaved = true;
    return true;
  };
  noteQuestion();
  const title = htmlLabel('viewer_unsaved_title');
  const which = unsaved.map(([{ options }]) => html` ${tellOf(draftOf(options.element, '', ''), 'unsaved')}`);
  const question = html`${htmlLabel('viewer_use_unsaved')}${which}`;
  const dialog = createConfirmDialog(question, save, title, {
    validateLabel: htmlLabel('viewer_save_and_go_on'),
  });
  dialog.initAndShow();
  return new Promise((resolve) => dialog.owner.onEnd(() => resolve(isSaved)));
}

async function clean(
  instance: EditorInstance,
  element: HTMLElement,
  revertToPlainText = false,
): Promise<void> {
  const fields = { id_art: documentOf(element), revertToPlainText: Number(revertToPlainText) };
  const endWaiting = showPageWaiting();
  // The answer takes the place of the whole text, whatever is typed until then.
  instance.jodit.setReadOnly(true);
  const { html: cleaned = '' } = await change('diff.cleanArticle', {
    ...fields,
    ...langField(element.dataset.i18n),
  }).finally(() => {
    endWaiting();
    if (!instance.isDestroyed) instance.jodit.setReadOnly(false);
  });
  if (!cleaned || String(cleaned) === '-1')
    return showInformDialog(html`${viewerLabel('diff_err_topology')}`);
  instance.setContent(cleaned);
}

/** The platform cleans the text that it holds: without a save before, the answer would lack what was typed. */
export async function cleanText(
  view: DocumentView,
  instance: EditorInstance,
  revertToPlainText: boolean,
): Promise<void> {
  const element = elementOf(instance);
  if (!element || instance.jodit.getReadOnly()) return;
  const editor = editorOf(view, instance);
  if (revertToPlainText || !editor || !hasChanges(editor)) return clean(instance, element, revertToPlainText);
  // Who has it saved for that means the cleaned text.
  const cleanAndSave = async () => {
    await clean(instance, element);
    const markup = instance.isDestroyed ? '' : instance.getContent();
    if (!markup || markup === unchanged.get(editor)) return;
    if (await saveDraft(draftOf(element, markup, view.current_module))) unchanged.set(editor, markup);
  };
  const saveAndClean = async () => {
    const markup = instance.getContent();
    if (!(await saveDraft(draftOf(element, markup, view.current_module)))) return false;
    unchanged.set(editor, markup);
    cleanAndSave().catch(tellFailure);
    return true;
  };
  showConfirmDialog(htmlLabel('viewer_clean_unsaved'), saveAndClean, htmlLabel('viewer_unsaved_title'), {
    validateLabel: htmlLabel('viewer_save_and_clean'),
  });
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

/** The platform takes it from the text that it holds. */
export async function recalcSummary(id: Id): Promise<void> {
  const lang = displayedLang(id);
  const { documentViewer: view } = window;
  // A summary that is still being written is what the new one takes the place of.
  if (view && view.editor?.options.type !== 'summary' && !(await saveFirst([id]))) return;
  await change('diff.recalc_summary', { art_id: id, save: 1, ...langField(lang) })
    .then((answer) => blRecalcSummary(id, answer.html ?? '', lang))
    .catch(refusalTeller(id))
    .finally(showPageWaiting());
}
