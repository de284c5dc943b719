/*
 * Places the front-end's views in a document's server-made markup and keeps the two in step.
 * buildEmbeddedViews asks for the model through getDocumentModel, and the first answer for a
 * fragment draws the views and marks its root as built. Later answers refresh the sections, the
 * language and, in some cases, the highlighter. From then on, changes of width redraw the toolbar
 * and changes to the attachments redraw the file list, until the fragment's life ends.
 */
import { cachedViews, createView } from '@classic/bridges/views';
import { htmlLabel } from '@classic/shell/labels';
import { showFailure } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import type DocumentViewerToolbar from '@/corvex/components/document-viewer-generic/views/document-viewer-toolbar.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { takeFiles } from './attachments';
import { bringIntoSight } from './blocks';
import { displayHashtags } from './classification';
import type { DocumentView } from './document-view';
import { firstTimeTest, lifeOf, rootOf } from './elements';
import { initImagesActions, loadHighlighter } from './highlights';
import { labelJoinedFiles } from './joined-files';

/* The views of the front-end that stand in a document. Its text doesn't wait for them. */

const component = 'document-viewer';
/**
 * Kept on the root element, so the mark goes with the fragment and a new one is built afresh.
 * getDocumentModel reads it too, to decide whether a failed load is shown.
 */
const BUILT = 'data-views-built';
/** In pixels. */
const ROOM_FOR_ALL_ACTIONS = 740;

const toolbarPlaceOf = (id: Id) => rootOf(id)?.querySelector<HTMLElement>('.js-document-toolbar');

/** Reads the document anew. The receiver also gets it after its entities have changed. */
export function getDocumentModel(id: Id, receiver?: (model: CapitalizedDocument) => void): void {
  // Returns before anything has loaded; the model comes through the receiver.
  void createView({
    target: rootOf(id)?.querySelector<HTMLElement>('.js-view-anchor'),
    where: 'before',
    component,
    regionId: `document_viewer_${id}`,
    viewOptions: { docId: id },
    onRender(loader) {
      loader.on(Events.VIEW_IS_FULLY_LOADED, (model: CapitalizedDocument) => receiver?.(model));
      loader.on('load:failed', () => {
        const place = toolbarPlaceOf(id);
        // What was built from an earlier answer still serves.
        if (!place || rootOf(id)?.hasAttribute(BUILT)) return;
        // The retry clears the message and asks again with the same receiver, so a success then
        // builds the views just as a first answer would.
        showFailure(place, htmlLabel('viewer_tools_failed'), () => {
          place.replaceChildren();
          getDocumentModel(id, receiver);
        });
      });
    },
  });
}

export function displayAttachmentList(model: CapitalizedDocument): void {
  void createView({
    target: byId(`joined_${model.id}`),
    where: 'before',
    component,
    view: 'attachment-list',
    regionId: `document-viewer-attachment-list_${model.id}`,
    viewOptions: { model, collection: model.get('attachments') },
  });
}

export function displayVideoList(model: CapitalizedDocument): void {
  void createView({
    target: byId(`tabs_content_${model.id}`),
    where: 'after',
    component,
    view: 'media-list',
    regionId: `document-viewer-video-list_${model.id}`,
    viewOptions: { model },
  });
}

/**
 * A width of 739 is narrow and 740 is not. A missing root counts as 0 and so as narrow.
 */
const isNarrow = (id: Id) => (rootOf(id)?.clientWidth ?? 0) < ROOM_FOR_ALL_ACTIONS;

/**
 * The width is measured at each call, so a repeated call is enough to bring the toolbar in line
 * with it.
 */
export function displayDocumentToolbar(model: CapitalizedDocument): void {
  void createView({
    target: toolbarPlaceOf(model.id!),
    where: 'replace',
    component,
    view: 'document-viewer-toolbar',
    regionId: `document_viewer_toolbar${model.id}`,
    viewOptions: { model, isNarrow: isNarrow(model.id!) },
  });
}

/** The pane grows and shrinks with its splitter. */
function fitToolbar(model: CapitalizedDocument, root: HTMLElement): void {
  const id = model.id!;
  // Holds the state that the toolbar was last drawn for, so that it is redrawn only on crossing
  // the limit: from 900 to 800 pixels nothing happens, from 800 to 700 it is drawn again.
  let wasNarrow = isNarrow(id);
  const observer = new ResizeObserver(() => {
    // A document that waits out of sight has no width.
    if (root.clientWidth === 0 || isNarrow(id) === wasNarrow) return;
    // Flipping is enough, because the test above has just shown that the state differs.
    wasNarrow = !wasNarrow;
    displayDocumentToolbar(model);
  });
  observer.observe(root);
  lifeOf(id).onEnd(() => observer.disconnect());
}

function displayRecommendButton(model: CapitalizedDocument): void {
  const selector = `#recommend_${model.id}`;
  void createView({
    target: byId(`recommend_${model.id}`)?.closest<HTMLElement>('.mat-icon-button'),
    component,
    view: 'recommend-button',
    regionId: `recommend_button_${model.id}`,
    viewOptions: { model, selector },
  });
}

const toolbarOf = (id: Id) =>
  cachedViews[`document_viewer_toolbar${id}`] as DocumentViewerToolbar | undefined;

/** The toolbar's mails are named after the document. */
export function noteTitle(id: Id, title: string, lang?: string): void {
  // Without a toolbar in the cache there is no model to rename, and the call does nothing.
  const document = toolbarOf(id)?.model as CapitalizedDocument | undefined;
  const translations = document?.get('translations');
  const translation = lang && translations?.[lang];
  // Both objects are copied, so the other languages and the translation's other fields are kept. A
  // language without a translation changes nothing, not even the main title.
  if (translation) document?.set({ translations: { ...translations, [lang]: { ...translation, title } } });
  else if (!lang) document?.set({ title });
}

/** The server's markup follows what the embedded views do to the document. */
function followModel(model: CapitalizedDocument): void {
  const [id, attachments] = [model.id!, model.get('attachments')];
  const showFiles = () => {
    // Files that are broken, temporary or not meant for display are left out of the list, while
    // the label below takes its number from the model.
    const files = attachments
      .filter((file) => file.shouldBeDisplayed() && !file.isBrokenFile() && !file.isTmpVideoFile())
      .map((file) => {
        const { isMain, mimeType: type = '' } = file.attributes;
        const [name, address, down] = [file.get('name'), file.get('viewUrl'), file.get('downloadUrl')];
        return { id: file.id!, name, type, file: address, down, main: Number(isMain) };
      });
    takeFiles(
      id,
      files,
      files.some(({ main }) => main),
    );
    labelJoinedFiles(id, model.getAttachmentCount());
  };
  // Who has a document translated wants to read the translation.
  const preferLanguage = (lang: string) => window.viewerPreferences?.setPref('i18n', lang);
  // The handlers are kept in constants because off needs the same functions to remove these two
  // and leave those of others.
  attachments.on('update', showFiles);
  model.on('translated', preferLanguage);
  lifeOf(id).onEnd(() => {
    attachments.off('update', showFiles);
    model.off('translated', preferLanguage);
  });
}

/**
 * Apart from the built mark, which waits for an answer: the listeners are added at the first call,
 * and coming back to the same element doesn't add them twice.
 */
const isNew = firstTimeTest();

/** Builds them when a document is shown for the first time; later it only brings language and dialog in line. */
export function buildEmbeddedViews(view: DocumentView, id: Id, root: HTMLElement): void {
  // Must precede the request, whose answer gives the dialog its sections.
  view.setDialogIsFetchingData(id);
  loadHighlighter.preload();
  if (isNew(root)) {
    initImagesActions(id);
    byId(`switcher_view_${id}`)?.addEventListener('click', () =>
      bringIntoSight(root.querySelector('.article')),
    );
  }
  // Counts the answers to this one call. In a fragment built earlier, the first answer leaves the
  // highlighter as it is, since 0 is not above 0, and the second draws it. In a new fragment the
  // first answer has drawn it with the rest, and again the second redraws it.
  let answers = 0;
  view.getDocumentModel(id, (model) => {
    view.updateRubriqueDialogData(model);
    view.i18nToggle(model);
    if (root.hasAttribute(BUILT)) {
      if (answers++ > 0) view.displayHighlighter(model);
      return;
    }
    answers++;
    // Set before the views are drawn, so that an answer arriving in the meantime takes the short
    // way and doesn't build them twice.
    root.toggleAttribute(BUILT, true);
    view.displayDocumentToolbar(model);
    fitToolbar(model, root);
    view.displayRubriques(model);
    displayHashtags(model);
    view.initDiscussion(model);
    view.initSynthesis(model);
    view.displayAttachmentList(model);
    view.displayVideoList(model);
    view.displayHighlighter(model);
    displayRecommendButton(model);
    // Runs once for each fragment, as the mark keeps later answers from getting here; otherwise
    // one change would be handled several times.
    followModel(model);
  });
}
