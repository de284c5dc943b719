/*
 * Binds one document's markup to the modules that handle its modes, editors, attributes,
 * languages, sections and files. The constructor publishes the preferences and calls
 * registerEvents, which waits for the content element and then runs initEditors;
 * buildEmbeddedViews is the other way in, for a document put in place later. Both lead to watch,
 * which ties the clean-up to the root element. Two owners shared by the module, one for the
 * listeners and one for the read timer, are ended before their successors start. Results that may
 * arrive late are compared with the current id before they touch page-wide state.
 */
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { uploadStorageServer } from '@classic/editor-plugins/image-server/picture-storage';
import type { Subscription } from '@classic/shell/hub';
import { change } from '@classic/shell/io/ask';
import { sendInTurn } from '@classic/shell/io/in-turn';
import type { Fields } from '@classic/shell/io/query';
import type { Menu } from '@classic/shell/menus/menu';
import { all, byId, whenPresent } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { isOn } from '@classic/shell/settings';
import { rateBarOf } from '@classic/widget/rate-bar/rate-bar';
import { trackReadTime } from '@/corvex/components/read-time/read-time';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { AttributeChange } from '@/corvex/stores/attribute-changes';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { korvaneChannel, ventChannel } from '@/message-channels';
import * as files from './attachments';
import * as attributes from './attributes';
import * as blocks from './blocks';
import * as classification from './classification';
import * as dialogs from './dialogs';
import * as discussion from './discussion';
import * as elements from './elements';
import * as embedded from './embedded-views';
import * as fields from './field-editors';
import { initTermsHighlight, refreshHighlights } from './highlights';
import { onViewerKey } from './viewer-keys';
import * as languages from './languages';
import * as filters from './list-filters';
import { refusalTeller } from './lines/refusal';
import { noteFirstTab, refreshLine, reloadDocument, tellOpener } from './list-link';
import * as modes from './modes';
import { savedPreferences, ViewerPreferences } from './preferences';
import type { RichEditor } from './rich-editor/rich-editor';
import * as synthesis from './synthesis';
import * as editing from './text-editing';
import { drawEmptySummary } from './text-saving';
import { initDocLinks } from './texts';
import { switcherOf, type ViewMode } from './view-switcher';

const { isCurrent, lifeOf, numberOf, rootOf } = elements;

/**
 * Lets a holder stop the owner's work through detach() without seeing the owner itself.
 */
const subscription = (owner: Owner): Subscription => ({ detach: () => owner.end() });
/**
 * Remembers root elements, not ids: a fragment drawn again under the same id is a new element and
 * is watched anew, while a second call for the same element does nothing.
 */
const isUnwatched = elements.firstTimeTest();

/** One view of the page hears the keys, and one document is being read. */
let keys: Owner | undefined;
/**
 * Separate from the keys, because a read timer ends with its document's fragment while the
 * listeners serve one document after another.
 */
let reading: Owner | undefined;

// Registered once, when the module loads. The view is looked up at each message, so a view that
// replaces another gets the changes, and a message that comes while there is none is dropped.
korvaneChannel.on(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, (message: AttributeChange) =>
  window.documentViewer?.onDocumentAttributeChange(message),
);

/**
 * The document that a classic page shows, under the names that the server's markup calls. The list turns it from one
 * document to the next; the files beside this one do the work, each bound to the document that it was asked about.
 */
export class DocumentView {
  static dropDownFilterDocType: string | number = 0;
  static dropDownFilterStatus: Record<string, boolean> = { all: true };
  /** Set while the list is a basket. */
  static BasketID?: Id | false;
  static BasketNewsletterID?: Id | false;
  /** The document that the list is putting in place. */
  static inArticle: Id | false = false;
  /** A dialog of the server's for the sections, which follows the document. */
  static SectionSelectorDialog?: Pick<DialogPanel, 'id' | 'path' | 'handleClose'> & { showDialog(): void };
  /**
   * While this is true, openSectionSelector answers undefined, so the dialog is neither opened for
   * the next document nor closed with the last.
   */
  static section_selector_manually_closed = false;

  static readonly uploadStorageServer = uploadStorageServer;
  static readonly toggleStatus = filters.toggleStatus;
  /**
   * Hands over the class itself, because the filter values are static fields and outlast a single
   * view.
   */
  static resetMultistatus = () => filters.showFilters(DocumentView);
  static saveDocListFilters = () => filters.saveFilters(DocumentView);

  /**
   * Only undefined means that there is nothing to ask for; an empty query still goes to
   * requestList. The last argument tells whether the list is a basket at the time of the call.
   */
  static updateDocumentList(query: string | undefined, updateAll = false): void {
    if (query !== undefined) filters.requestList(query, updateAll, Boolean(DocumentView.BasketID));
  }

  /** Answers whether the server took the value. */
  static async requestKeyAttributeChange(key: string, id: Id, value: number | string): Promise<boolean> {
    const tell = refusalTeller(id);
    try {
      // The turn is named after key and id: for key "mood" and document 12 it is "mood 12" and the
      // change is "diff.slider_mood". Another key, or another document, has a turn of its own.
      await sendInTurn(`${key} ${id}`, () => change(`diff.slider_${key}`, { id_art: id, value }));
    } catch (error) {
      tell(error);
      return false;
    }
    // Reached only after a successful change, since the catch has returned by then. The list line
    // and the hook so hear of no value that was refused.
    refreshLine(id, key);
    DocumentView.onKeyAttributeChange(key, id, value);
    return true;
  }

  /** For the server's scripts to replace. */
  static onKeyAttributeChange(_key: string, _id: Id, _value: number | string): void {}

  /**
   * Ids whose in-place editors stand. An entry keeps initEditors from attaching them twice, and
   * watch deletes it with the fragment, so that a document drawn again gets its editors again.
   */
  initeditor: Record<string, true> = {};
  /** The rich editor stores its pictures on the platform. */
  qiv_mm_storage_server = false;
  /**
   * Detaching this gives up the wait for the content element and leaves the key listeners in
   * place.
   */
  listenerInlineEditor?: Subscription;
  /**
   * Detaching this ends the key, blur and pagehide listeners together with the wait.
   */
  listener?: Subscription;
  /**
   * Undefined while no rich editor is open. Its type tells a text editor from one for the summary.
   */
  editor?: RichEditor;
  /** The mode that the user chose last. */
  viewer_selected: ViewMode | '' = savedPreferences().viewer_selected === 'original' ? 'original' : 'read';
  noSaveView = false;
  /** "preserved" remembers the chosen property tab; else it names the one that each document opens on. */
  PropertyTabConf = '';
  PropertyTabSelect = '';
  discussion_cur_page = 0;
  attachedMenu?: Menu;
  /** The sections of the document, joined by commas. */
  rubrique = '';

  constructor(
    public id: Id,
    readonly current_module = 'diff',
    public searchTerms: string[] = [],
  ) {
    // The first name wins whenever it holds a value, even a falsy one: a summaryOpened of 0 beats
    // a summary_open of 1, because ?? passes over null and undefined alone.
    const saved = savedPreferences();
    window.viewerPreferences = new ViewerPreferences({
      summaryOpened: isOn(saved.summaryOpened ?? saved.summary_open),
      detailsOpened: isOn(saved.detailsOpened ?? saved.details_open),
    });
    noteFirstTab(id);
    // Field initialisers and parameter properties are done before the constructor's body starts,
    // so initEditors finds the arrow fields that it calls, even if the content is already in the
    // page.
    this.registerEvents();
  }

  /**
   * Ends the registration of the view before it, so that one key press isn't handled twice. It can
   * be called again, as buildEmbeddedViews does when the registration has been ended.
   */
  registerEvents(): void {
    keys?.end();
    const owner = (keys = new Owner());
    // Built on the owner's signal: ending the owner ends the wait as well, but not the other way
    // round.
    const waiting = new Owner(owner.signal);
    // The signal removes the listener when the owner ends, so no matching removeEventListener is
    // needed.
    document.addEventListener('keydown', onViewerKey, { signal: owner.signal });
    // Both events are needed, since a user can move to another window without leaving the page.
    for (const type of ['blur', 'pagehide'])
      window.addEventListener(type, tellOpener, { signal: owner.signal });
    // The selector is fixed here: a view registered with id 12 waits for #content_12 even if its
    // id changes meanwhile. initEditors, however, reads the id when it runs.
    whenPresent(`#${this.getDivId()}`, () => this.initEditors(), waiting.signal);
    this.listener = subscription(owner);
    this.listenerInlineEditor = subscription(waiting);
  }

  /**
   * The event and the section dialog come first, so they also serve documents that are read-only
   * or whose editors already stand.
   */
  initEditors(): void {
    const { id } = this;
    const root = rootOf(id);
    // numberOf takes the first run of digits, so "a12" is sent as 12; an id without digits gives
    // NaN.
    ventChannel.trigger(Events.DOCUMENT_VIEWER_NEW, { id: numberOf(id) });
    const dialog = openSectionSelector();
    if (dialog) {
      // For document 12, "section_7" in the path becomes "section_12". This must precede
      // showDialog, or the dialog would open with the path of the previous document.
      dialog.path = dialog.path.replace(/section_\d+/, `section_${numberOf(id)}`);
      dialog.showDialog();
    }
    if (!root || this.initeditor[id]) return;
    // Comes before the test for "editable", because a read-only document needs its clean-up too.
    this.watch(id, root);
    if (!root.classList.contains('editable')) return;
    this.initInPlaceEditors();
    this.initeditor[id] = true;
    this.initDocLinks();
  }

  /** Makes a document that has been put in place the one that is read. */
  buildEmbeddedViews(id: Id): void {
    const build = (root: HTMLElement) => {
      // The wait for the root may end after the list has turned to another document, which must
      // then keep its place as the current one.
      if (isCurrent(id)) window.cur_art_id = id;
      // The registration may have been ended through listener.detach(). While it is alive it is
      // left alone.
      if (keys?.hasEnded) this.registerEvents();
      // The selector reaches every content element in the page, so a video left playing in the
      // previous document stops too.
      for (const video of all<HTMLVideoElement>('[id^="content_"] video')) video.pause();
      this.watch(id, root);
      initDocLinks(id);
      embedded.buildEmbeddedViews(this, id, root);
    };
    const root = rootOf(id);
    // A root that is already there is built at once; otherwise the wait is dropped when the
    // current registration ends, for example because a new view takes over.
    if (root) build(root);
    else whenPresent(`#content_${id}`, build, keys?.signal);
  }

  /**
   * The previous timer is stopped before the root is tested, so turning to a document that isn't
   * in the page also ends the reading of the last one.
   */
  initReadTime(id: Id): void {
    const root = rootOf(id);
    reading?.end();
    // Ends with the fragment or with the next call, whichever comes first. Without a root, lifeOf
    // gives an owner that has already ended, and no tracker is started.
    reading = new Owner(lifeOf(id).signal);
    if (!root) return;
    const tracker = trackReadTime(root, { articleId: id, articleContentTarget: '.article' });
    reading.onEnd(() => tracker.destroyTimer());
  }

  // Its markup
  getDivId = () => `content_${this.id}`;
  getCurrentDisplayedLang = () => elements.displayedLang(this.id);
  getI18nElementsInDom = (type?: elements.ContentType, lang?: string) =>
    elements.i18nElements(this.id, type, lang);
  /**
   * Takes the id as an argument, unlike its neighbours. For kind "title" and document 12 it gives
   * "title_12" in the document's own language and "title_fr_12" while "fr" is displayed.
   */
  getEditorSelector = (id: Id, kind: string) => elements.elementId(kind, id, elements.displayedLang(id));
  isEditing = (type?: elements.ContentType) => elements.isEditing(this.id, type);
  /**
   * Within the arrow the bare name is the imported function and not this field, so it doesn't call
   * itself. The same holds for other fields that share a name with an import.
   */
  initDocLinks = () => initDocLinks(this.id);
  /**
   * The default is worked out at each call, so it follows the id when the list changes it.
   */
  refreshHighlights = (id = this.id) => refreshHighlights(id);
  gotoScroll = blocks.gotoScroll;
  smoothScroll = blocks.smoothScroll;
  toggleTriangle = blocks.toggleTriangle;
  showPropertyTab = (tab: string) => blocks.showPropertyTab(this, tab);

  // What is changed of it elsewhere
  onDocumentAttributeChange = (message: AttributeChange) => attributes.followChange(this, message);
  triggerClientSideDocumentAttributeUpdate = (id: Id, values: Record<string, unknown>) =>
    attributes.showValues(this, id, values);
  triggerServerSideDocumentAttributeUpdate = (id: Id) =>
    void attributes.redrawAttributes(this, id).catch(tellFailure);
  reloadDocument = reloadDocument;
  getAuthorAndDate = attributes.getAuthorAndDate;
  onHashtagsChange = classification.onHashtagsChange;
  /**
   * For document 12 the bar is looked up as "mood_12"; if there is none, the value is dropped. The
   * two below differ only in their prefix.
   */
  onMoodChange = (id: Id, value: number) => rateBarOf(`mood_${id}`)?.setValue(value);
  onRelevanceChange = (id: Id, value: number) => rateBarOf(`viewer_relevance_${id}`)?.setValue(value);
  onTruthChange = (id: Id, value: number) => rateBarOf(`truth_${id}`)?.setValue(value);

  // Fields that are edited where they stand
  initInPlaceEditors = (id = this.id) => fields.initInPlaceEditors(id);
  testEditable = fields.testEditable;
  addEditor = (kind: string, parameters: fields.EditorParameters) =>
    fields.addEditor(this.id, kind, parameters);
  addTitleEditor = () => fields.addTitleEditor(this.id);
  addCommentEditor = () => fields.addCommentEditor(this.id);
  addExternUrlEditor = () => fields.addExternUrlEditor(this.id);
  addBookmarkEditor = () => fields.addBookmarkEditor(this.id);
  setupInPlaceCalendar = (hiddenId: string, displayId: string, action: fields.DateAction) =>
    fields.setupInPlaceCalendar(this.id, hiddenId, displayId, action);

  // Its modes
  showViewMode = (preferred?: string) => modes.showViewMode(this, preferred);
  showOriginalMode = () => modes.showOriginalMode(this);
  hideViewMode = () => modes.setTextShown(this.id, false);

  showEditMode(): void {
    modes.hideFiles(this.id);
    void editing.openEditor(this, 'text');
  }

  /**
   * The comparison must come before the assignment, or the two would always be equal and the
   * preference would never be stored. Choosing the same mode again writes nothing.
   */
  saveViewMode(mode: 'read' | 'original'): void {
    if (mode !== this.viewer_selected) window.viewerPreferences?.setPref('viewer_selected', mode);
    this.viewer_selected = mode;
  }

  // The rich editor
  editSummary = () => editing.openEditor(this, 'summary');
  editorSave = (instance: EditorInstance) => editing.saveEditor(this, instance);
  saveFirst = editing.saveFirst;
  /**
   * Fields are initialised from top to bottom, so this must stay below editorSave; above it, it
   * would be undefined.
   */
  summaryEditorSave = this.editorSave;
  confirmCloseEdition = (editor: RichEditor) => editing.confirmCloseEdition(editor, this.current_module);
  cleanText = (instance: EditorInstance, revertToPlainText: boolean) =>
    editing.cleanText(this, instance, revertToPlainText).catch(tellFailure);
  recalcSummary = editing.recalcSummary;
  blRecalcSummary = editing.blRecalcSummary;
  drawEmptySummary = (summaryId: string) => drawEmptySummary(byId(summaryId));

  /**
   * Acts only for the instance of the editor that is open now. A late call for one that has been
   * replaced leaves its successor alone.
   */
  resetEditors(instance?: EditorInstance): void {
    const { editor } = this;
    if (!instance || editor?.instance !== instance) return;
    editing.removeEditor(editor);
    this.leaveEditMode();
  }

  /**
   * Sets the current id even if no editor is open, so callers can rely on that effect alone.
   */
  offRichEditor(): void {
    window.cur_art_id = this.id;
    if (!this.editor) return;
    editing.closeEditor(this, this.editor);
    this.leaveEditMode();
  }

  /**
   * For what its reader has asked for in place of the text: an editor in which nothing is unsaved doesn't hold it up, unless he
   * has opened it or gone back to it since, and is about to write.
   */
  closeUnchangedEditor(): void {
    const { editor } = this;
    if (!editor?.instance || editing.hasChanges(editor)) return;
    // When the focus is inside a frame, the outer document's activeElement is the frame element,
    // so a cursor in the editor's own frame counts as being in the editor.
    if (!editor.getSelectorParent().contains(document.activeElement)) this.offRichEditor();
  }

  /**
   * Leaves a summary editor open and, unlike offRichEditor, doesn't change the view mode.
   */
  closeTextEditor(): void {
    if (this.editor?.type === 'text') editing.closeEditor(this, this.editor);
  }

  /** The editor's frame follows its text by itself, unless it is told a height. */
  resizeShareIframe(instance?: EditorInstance): void {
    if (!instance) return;
    // The configured height is a lower limit: with an area_height of 300, a text of 420 pixels
    // gives 420px and one of 120 gives 300px.
    const height = Math.max(instance.getDoc().body.offsetHeight, instance.settings.area_height);
    instance.iframeElement.style.height = `${height}px`;
  }

  // Syntheses, sections and tags
  addSynthese = synthesis.addSynthese;
  updateViewSynthesis = synthesis.updateViewSynthesis;
  initSynthesis = (model: CapitalizedDocument) => synthesis.initSynthesis(this, model);
  toggleSynthesis = synthesis.toggleSynthesis;
  /**
   * The last argument gives the direction: -1 takes the link away, and 1 in addSynthesis makes it.
   */
  deleteSynthesis = (id: Id, synthesisId: Id, editMode: boolean) =>
    void synthesis.linkSynthesis(id, synthesisId, editMode, -1).catch(refusalTeller(id));

  addSynthesis(id: Id, editMode: boolean): void {
    const chosen = byId<HTMLSelectElement>(`synthesis_select_${id}`)?.value;
    if (chosen) synthesis.linkSynthesis(id, chosen, editMode, 1).catch(refusalTeller(id));
  }

  saveSections = (values: string) => classification.saveSections(this.id, values);
  chooseSections = classification.chooseSections;
  displayRubriques = classification.displayRubriques;
  updateRubriques = (id = this.id) => classification.updateRubriques(id);
  setDialogIsFetchingData = classification.setDialogIsFetchingData;
  getTagForm = () => classification.tagFormOf(this.id);
  saveTags = () => classification.saveTags(this.id);

  updateRubriqueDialogData(model: CapitalizedDocument): void {
    // The model may belong to a document that the list has already left, and must not overwrite
    // the current sections. Sections 3 and 8 give "3,8". The dialog's data is passed on in either
    // case.
    if (isCurrent(model.id!)) this.rubrique = classification.sectionIdsOf(model).join(',');
    classification.updateRubriqueDialogData(model);
  }

  // The discussion
  initDiscussion = discussion.initDiscussion;
  go_to_discussion = discussion.goToDiscussion;
  gotoComment = discussion.gotoComment;
  updateInputsNumber = discussion.updateInputsNumber;

  addComment(id: Id, content: string, userId: Id, name: string, mail: string): void {
    // The count is refreshed only once the comment has been posted; a failure of either step goes
    // to tellFailure.
    this.discussion_cur_page = 0;
    discussion
      .postComment(id, this.current_module, { content, id_user: userId, name, mail })
      .then(() => this.updateInputsNumber(id))
      .catch(tellFailure);
  }

  // Its files
  changeAttach = (key: number) => files.changeAttach(this.id, key);
  selectAttach = (position: number) => files.selectAttach(this.id, position);
  setMainDocument = (box: HTMLInputElement) => files.setMainDocument(this.id, box);
  updateJoinedFile = (request: string | Fields, blockId: string) =>
    files.updateJoinedFile(this.id, request, blockId).catch(refusalTeller(this.id));

  createAttachedMenu(): void {
    // The old menu is destroyed before its reference is overwritten, since nothing here could
    // reach it afterwards.
    this.attachedMenu?.destroy();
    this.attachedMenu = files.createAttachedMenu(this.id);
  }

  // Its languages
  i18nToggle = languages.i18nToggle;
  onI18nToggle = languages.onI18nToggle;
  createLanguageToggleButtons = languages.createLanguageToggleButtons;
  getDocumentLangForDisplay = languages.getDocumentLangForDisplay;
  toggleActiveI18nButtons = (state: boolean) => languages.toggleActiveI18nButtons(this.id, state);

  // Views of the front-end
  getDocumentModel = embedded.getDocumentModel;
  displayAttachmentList = embedded.displayAttachmentList;
  displayVideoList = embedded.displayVideoList;
  displayDocumentToolbar = embedded.displayDocumentToolbar;
  displayHighlighter = (model: CapitalizedDocument) =>
    initTermsHighlight(model.id!, model.get('analysisTerms'), this.searchTerms, model);

  // Dialogs
  deleteCurrentArticle = () => dialogs.askToDelete(this.id);
  whoRead = dialogs.whoRead;
  showGeoMap = dialogs.showGeoMap;
  showThumbnailSelector = dialogs.showThumbnailSelector;
  chooseLanguageAndTranslateFile = dialogs.chooseLanguageAndTranslateFile;
  inputRadioChanged = dialogs.inputRadioChanged;

  /** A document that is shown by its main file goes back to that. */
  private leaveEditMode(): void {
    switcherOf(this.id)?.selectFirstAvailableMode(`edit${this.id}`);
  }

  /** Nothing is kept of a document whose fragment has gone. */
  private watch(id: Id, root: HTMLElement): void {
    if (!isUnwatched(root)) return;
    // Kept for comparison at the end: if another record has been stored under the same id by then,
    // it belongs to a newer fragment and must stay.
    const record = window.attachedFiles?.[id];
    lifeOf(id).onEnd(() => {
      delete this.initeditor[id];
      if (window.attachedFiles?.[id] === record) delete window.attachedFiles?.[id];
    });
    // The root is looked up again when the element has gone. If a new fragment with the same id
    // has taken its place, the document is still shown, so the dialog stays and nothing is
    // announced.
    elements.onRemove(root, () => {
      // The list also drops documents that were read long ago.
      if (!isCurrent(id) || rootOf(id)) return;
      // While the list is putting a document in place, the dialog stays open for it instead of
      // closing and opening again.
      const dialog = !DocumentView.inArticle && openSectionSelector();
      if (dialog) {
        dialog.handleClose();
        // Set after handleClose, so that closing the dialog from here doesn't count as closing it
        // by hand, whatever handleClose does to the flag.
        DocumentView.section_selector_manually_closed = false;
      }
      // The number 0 tells listeners that no document is shown, where initEditors sends a real
      // one.
      ventChannel.trigger(Events.DOCUMENT_VIEWER_NEW, { id: 0 });
    });
  }
}

/**
 * Answers the dialog only if it is set, hasn't been closed by hand and has its element in the
 * page, so both callers need just one test.
 */
function openSectionSelector() {
  const { SectionSelectorDialog: dialog, section_selector_manually_closed: isClosed } = DocumentView;
  return dialog && !isClosed && byId(dialog.id) ? dialog : undefined;
}
