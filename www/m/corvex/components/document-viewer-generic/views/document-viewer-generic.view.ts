/*
 * Loads one document and builds its reading page: header with tabs, text or file, metadata, footer
 * and comments. `onAttach` may draw a header from a short model while `loadData` fetches the whole
 * one; `onDataReady` then builds the rest in a fixed order. The controller's `mainView` says
 * whether the text or a file is shown, and the selected tab must agree with it. Tabs, model events
 * and finished translations all lead to `displayContent` or `showAttachment`, which set that
 * state, draw the body and mark the tab. Marks are set anew after a part has been redrawn.
 */
import { Consts, type TypeName } from '@/consts';
import { triggerPrint } from '@/corvex/helpers/actions/pages';
import type Attachment from '@/corvex/models/attachment.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import Document from '@/corvex/models/documents/document.model';
import type User from '@/corvex/models/user.model';
import store from '@/corvex/state-modules/store';
import { getDefaultLangToDisplay } from '@/lib/helpers/helpers-text';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { $, View, type AnyView, type Id, type Model } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import MarkNavigationMenu from '@/corvex/components/document-highlighter/mark-navigation-menu/mark-navigation-menu.view';
import DocumentSkeletonView from '@/corvex/components/document-skeleton/document-skeleton.view';
import { trackReadTime } from '@/corvex/components/read-time/read-time';
import DocumentGenericController, {
  type MainView,
} from '@/corvex/components/document-viewer-generic/document-generic.controller';
import { addImageActions } from '@/corvex/components/document-viewer-generic/image-actions';
import {
  canShowAttachments,
  listNavigationEntries,
  NavigationEntries,
  type NavigationEntry,
} from '@/corvex/components/document-viewer-generic/navigation-entries';
import DocumentContent from './document-content.view';
import DocumentViewerFooter from './document-viewer-footer.view';
import DocumentViewerHeader, { type DocumentViewerHeaderOptions } from './document-viewer-header.view';

const loadAttachmentReader = lazy(
  () => import('@/corvex/components/attachment/attachment-reader/attachment-reader.view'),
);
const loadComments = lazy(() => import('@/corvex/components/comments/views/comments.view'));

/**
 * The method is optional because callers can supply their own header and footer views; one without
 * it simply gets no marks.
 */
interface MarkableView extends AnyView {
  getMarkableElements?(): JQuery;
}

export interface DocumentViewerOptions {
  cfg?: StateConfig;
  /** Win over the terms of `cfg`. */
  termsToHighLight?: readonly string[];
  /** The model is complete. */
  doNotFetch?: boolean;
  filters?: object;
  readOnly?: boolean;
  /** The document stands beside something else. */
  isNarrow?: boolean;
  headerView?: new (options: DocumentViewerHeaderOptions & { model: Document }) => MarkableView;
  footerMetadataView?: new (options: {
    model: Document;
    controller: DocumentGenericController;
  }) => MarkableView;
  footerView?: new (options: { model: Document }) => AnyView;
  /** The element of the page in which the menu of the marks lies. */
  scrollContainer?: HTMLElement;
}

/** How long a page may stay empty before it shows that it is loading. */
const PATIENCE = 150;
/** How long a page to print waits for its parts and pictures. */
const MAX_PRINT_DELAY = 8000;

/**
 * Keys "fr", "en" and "31" give "fr,en,31". A changed order gives another string and so counts as
 * a change.
 */
const keysOf = (entries: NavigationEntry[]) => entries.map(({ key }) => key).join();

/** The page on which one document is read. */
export default class DocumentViewerGeneric<
  O extends DocumentViewerOptions = DocumentViewerOptions,
> extends View<O, Document> {
  declare controller: DocumentGenericController;
  declare userInfo?: User;
  declare canDisplayComments: boolean;
  declare documentHighlighterController?: DocumentHighlighterController;
  declare navigationCollection: NavigationEntries;
  /** The languages and files that there are; the bar keeps none when there is no choice. */
  declare private entryKeys?: string;
  /**
   * The timer for the skeleton. It must be cleared when the data, a failure or the end of the view
   * comes first.
   */
  declare private waiting?: ReturnType<typeof setTimeout>;

  initialize({ cfg = {} }: O) {
    const { scrollToCommentsAtStart, forceFetchComments } = cfg;
    this.controller = new DocumentGenericController({ scrollToCommentsAtStart, forceFetchComments });
    this.canDisplayComments = false;
    mainChannel.request('store:user:getCurrent', {
      context: this,
      success: (user) => (this.userInfo = user),
    });
  }

  get mainViewMode(): MainView {
    return this.controller.mainView;
  }

  className() {
    return 'document-viewer';
  }

  regions(): Record<string, string> {
    return {
      header: '.article-header',
      tags: '.readable-column > .tags',
      body: '.article-content',
      footerMetadata: '.article-footer-metadata',
      footer: '.article-footer',
      comments: '.article-comments',
    };
  }

  template() {
    return html`<div class="full-article">
      <article class="readable-column">
        <header class="article-header article-header-line"></header>
        <div class="tags"></div>
        <div class="article-content reading" dir="auto"></div>
        <div class="additional-content" dir="auto"></div>
        <div class="article-footer-metadata"></div>
        <div class="article-footer"></div>
        <section class="article-comments"></section>
      </article>
    </div>`;
  }

  /**
   * Starts the skeleton timer, takes the model that is at hand and begins to load. With a `cfg`
   * that model is its `shortModel`, even if there is none; without a `cfg` it is the model given
   * to the view, which doesn't count as short.
   */
  onAttach() {
    this.buildSkeleton();
    const { cfg, model } = this.options;
    const given = cfg ? cfg.shortModel : model;
    if (given instanceof Document) {
      this.model = given;
      this.controller.hasShortModel = Boolean(cfg);
    }
    // The page is named after the document as it is read.
    if (this.model instanceof Document) this.initLangToDisplay();
    if (this.controller.hasShortModel && !this.options.doNotFetch) this.displayShortModel();
    this.loadData().catch(console.error);
  }

  /**
   * A skeleton timer left running would try to show a child in a destroyed view.
   */
  onBeforeDestroy() {
    clearTimeout(this.waiting);
    this.controller.destroy();
    this.documentHighlighterController?.destroy();
  }

  // Loading

  async loadData(): Promise<void> {
    // With `doNotFetch` the given model is used as it is and the page is built in the same call.
    // Otherwise the id comes from the model or, failing that, from `cfg`, and the type defaults to
    // a capitalized document.
    const { cfg = {}, doNotFetch, filters } = this.options;
    if (doNotFetch) {
      this.controller.hasShortModel = false;
      this.onDataReady();
      return;
    }
    const typeName = (this.model?.getType?.() ?? Consts.TYPE_CAPITALIZED_DOCUMENT) as TypeName;
    const id = this.model?.id ?? cfg.id;
    if (!id) return;
    tellSectionsDialog('setDialogIsFetchingData', { documentId: id });
    let document: unknown;
    try {
      document = await mainChannel.request('states:fetchDataFromType', {
        typeName,
        cfg,
        params: { id },
        ...(filters && { filters }),
      });
    } catch {
      // The store has told the reader.
      if (!this.isDestroyed() && !this.isBuilt()) this.displayFailure();
      // A page that is already built stays as it was when a later load fails; the failure message
      // is for a page that has nothing to show yet.
      return;
    }
    if (this.isDestroyed()) return;
    // The loaded document may be another object than the short model. The handlers on the old one
    // are dropped before it is replaced.
    this.stopListening(this.model);
    this.model = document as Document;
    this.controller.hasShortModel = false;
    this.onDataReady();
  }

  buildSkeleton(): void {
    // If the data come after 100 ms, the timer is cleared and the skeleton never appears; after
    // 150 ms it fills the body until the text replaces it.
    this.waiting = setTimeout(() => this.showChildView('body', new DocumentSkeletonView()), PATIENCE);
  }

  private displayShortModel(): void {
    // The header needs a collection. An empty one gives no tabs until the whole document is known.
    this.navigationCollection = new NavigationEntries();
    this.displayHeader();
  }

  displayNoDocument(): void {
    this.showChildView(
      'body',
      new View({ template: () => html`<p>${t('main:articleReader.noDocument')}</p>` }),
    );
  }

  private displayFailure(): void {
    clearTimeout(this.waiting);
    // Goes back to the state of a first load: an empty body, a new skeleton timer, then the
    // request.
    const reload = () => {
      this.getRegion('body').empty();
      this.buildSkeleton();
      this.loadData().catch(console.error);
    };
    this.showChildView(
      'body',
      new View({
        className: 'document-viewer-failure',
        events: { 'click button': reload },
        template: () =>
          html`<p>${t('main:articleReader.failed')}</p>
            <button type="button" class="btn btn-raised">${t('main:articleReader.reload')}</button>`,
      }),
    );
  }

  /**
   * The metadata are drawn by the full build and not with the short model, so their region tells
   * the two states apart.
   */
  private isBuilt(): boolean {
    return this.getRegion('footerMetadata').hasView();
  }

  // Building

  onDataReady(): void {
    clearTimeout(this.waiting);
    const { model } = this;
    if (!(model instanceof Document)) {
      this.displayNoDocument();
      return;
    }
    // A second build with the same model would otherwise bind each handler twice. The same holds
    // for the attachments below.
    this.stopListening(model);
    this.listenTo(model, 'change:translations', this.updateLanguage);
    this.listenTo(model, 'translated', this.showLanguage);
    this.listenTo(model, 'change:status', this.onStatusChange);
    this.listenTo(model, 'change', this.onEdited);
    this.stopListening(model.get('attachments'));
    this.listenTo(model.get('attachments'), 'update reset', this.onFilesChange);
    this.setElementsToDisplay();
    this.createHighlighter();
    this.checkTranslations();
    this.initMainViewMode();
    this.updateReadCount();
    this.onPostRender();
    // The model may be another one than at `onAttach`, so the language is settled again; one that
    // is already set is kept.
    this.initLangToDisplay();
    this.initNavigationCollection();
    this.displayHeader();
    this.displayFooterMetadata();
    this.displayFooter();
    this.displayContent();
    this.displayComments();
    this.initLogReadTime();
    if (mainChannel.request('states:isInPrintMode')) this.print().catch(console.error);
    this.toggleDeleted();
    // Has to follow the drawing of the header, because it searches the page for elements that are
    // there by then.
    if (this.options.readOnly) this.makeReadOnly();
  }

  /**
   * Prints when the parts and pictures are ready or after 8 seconds, whichever comes first, so one
   * slow part can't hold up the printing for good.
   */
  private async print(): Promise<void> {
    const patience = new Promise((resolve) => setTimeout(resolve, MAX_PRINT_DELAY));
    await Promise.race([this.controller.whenComplete().then(() => this.loadPictures()), patience]);
    if (!this.isDestroyed()) triggerPrint();
  }

  /** Below the window they wouldn't load on their own. */
  private async loadPictures(): Promise<void> {
    const pictures = [...this.el.querySelectorAll('img')];
    for (const picture of pictures) picture.loading = 'eager';
    // `decode` rejects for a picture that can't be loaded. `allSettled` lets the others finish and
    // the printing go on.
    await Promise.allSettled(pictures.map((picture) => picture.decode()));
  }

  setElementsToDisplay(): void {
    const { model } = this;
    const type = model.getType();
    const isCapitalized = type === Consts.TYPE_CAPITALIZED_DOCUMENT;
    // Comments need both a capitalized document and an explicit right to view them; a missing
    // permission counts as none.
    this.canDisplayComments = isCapitalized && model.get('permissions')?.comments?.view === true;
    // An unknown type is logged and the building goes on without comments.
    if (!isCapitalized && type !== Consts.TYPE_INDEXED_DOCUMENT) {
      console.error(`Article type ${type} is not supported`);
    }
  }

  initMainViewMode(): void {
    // A main file is opened ahead of the text, provided attachments can be shown.
    const file = canShowAttachments() ? this.model.getMainAttachment() : undefined;
    this.controller.mainView = file ? { type: 'attachment', object: file } : { type: 'original' };
  }

  /** Counts the reading. */
  updateReadCount(): void {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument)) return;
    mainChannel.request('store:capitalized-document:updateReadCount', {
      id: model.id!,
      error: (_document, _response, event) => event.preventDefault(),
    });
  }

  onPostRender(): void {
    const { model } = this;
    const header = this.getChildView('header');
    if (header) addImageActions(header, this.$('.summary-container img'), model).catch(console.error);
    if (!(model instanceof CapitalizedDocument) || model.get('rubriques').isEmpty()) return;
    tellSectionsDialog('updateDialogData', {
      documentId: model.id!,
      tickedRubriques: model.get('rubriques').map(({ id }) => id!),
    });
  }

  /**
   * Replaces the header by a new one, which takes the highlighter and the tabs as they are now.
   * Marks in the old header go with it, so callers that redraw a finished page set them again.
   */
  displayHeader(): void {
    const Header = this.options.headerView ?? DocumentViewerHeader;
    const { controller, documentHighlighterController, model, navigationCollection } = this;
    const { readOnly = false, isNarrow } = this.options;
    this.showChildView(
      'header',
      new Header({
        documentHighlighterController,
        model,
        navigationCollection,
        controller,
        readOnly,
        isNarrow,
      }),
    );
  }

  /**
   * The same width is ignored, since a redraw costs the header its state and all marks have to be
   * set again.
   */
  setNarrow(isNarrow: boolean): void {
    if (this.options.isNarrow === isNarrow) return;
    this.options.isNarrow = isNarrow;
    this.displayHeader();
    this.reinitHighlight();
  }

  displayFooterMetadata(): void {
    const Footer = this.options.footerMetadataView ?? DocumentViewerFooter;
    this.showChildView('footerMetadata', new Footer({ model: this.model, controller: this.controller }));
  }

  displayFooter(): void {
    const { footerView: Footer } = this.options;
    if (Footer) this.showChildView('footer', new Footer({ model: this.model }));
  }

  displayComments(): void {
    if (this.canDisplayComments) this.showComments().catch(console.error);
  }

  private async showComments(): Promise<void> {
    const Comments = await loadComments();
    // The page may have been left while the module was loading.
    if (this.isDestroyed()) return;
    const { controller, model, userInfo } = this;
    const comments = new Comments({ model, controller, userInfo });
    // Writing the count to the model also fires its general `change` event; `onEdited` ignores it
    // because none of its fields has changed.
    this.listenTo(comments, 'totalCommentCount', (nbComments: number) => model.set({ nbComments }));
    this.showChildView('comments', comments);
  }

  /** The platform counts the readings of its own documents, and none of a page to print. */
  initLogReadTime(): void {
    const { el, model } = this;
    if (!(model instanceof CapitalizedDocument) || !model.id || mainChannel.request('states:isInPrintMode'))
      return;
    // Cuts from the script's name to the end: "/app/ajax.php?x=1" would leave "/app/".
    const urlPrefix = getDynamicQivUrl('ajax.php').replace(/ajax\.php.*/, '');
    const tracker = trackReadTime(el, {
      articleId: model.id,
      articleContentTarget: '.article-content',
      urlPrefix,
    });
    this.own(() => tracker.destroyTimer(), 'readTime');
  }

  /** A document in the trash has no toolbar. */
  onStatusChange(): void {
    // The header and metadata are drawn again for the new status, and the marks come last because
    // they need the new elements.
    this.toggleDeleted();
    this.displayHeader();
    this.displayFooterMetadata();
    this.reinitHighlight();
  }

  /**
   * `change` comes after the events of the single fields, so the summary view has already redrawn
   * itself when the marks are set. The author's comment has no such listener in the metadata
   * block, which is therefore built anew first.
   */
  private onEdited(): void {
    const { model } = this;
    if (model.hasChanged('authorComment')) this.displayFooterMetadata();
    const fields = ['title', 'summary', 'authorComment'] as const;
    if (fields.some((field) => model.hasChanged(field))) this.reinitHighlight();
  }

  toggleDeleted(): void {
    this.el.classList.toggle('document-viewer--deleted', this.model.isDeleted());
  }

  private makeReadOnly(): void {
    this.$('.readable-column').addClass('read-only');
    this.$('.js-document-viewer-navigation-bar').addClass('force-enabled');
    this.$('.js-document-viewer-toolbar').addClass('hidden');
  }

  // Languages and files

  /** Asks for the texts of translations that are only known to exist. */
  checkTranslations(): void {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument)) return;
    for (const [lang, { body }] of Object.entries(model.get('translations') ?? {})) {
      // A language with an empty body is known to exist but its text isn't there. Each such text
      // is asked for separately, and `refreshContent` decides whether its arrival concerns what is
      // on the screen.
      if (body) continue;
      const request = mainChannel.request('store:capitalized-document:getTranslations', {
        lang,
        model,
        context: this,
        success: () => this.refreshContent(),
      });
      // `allSettled` keeps a failed translation from failing the wait for the complete page.
      this.controller.waitFor(Promise.allSettled([request]));
    }
  }

  /** Opens the document in the language that the platform prefers, unless the reader has chosen one. */
  initLangToDisplay(): void {
    const { model } = this;
    // A language already on the model is the reader's or an earlier choice and wins. Without
    // translations none is set.
    if (!(model instanceof CapitalizedDocument) || model.get('lastDisplayedLanguage')) return;
    if (model.get('translations')) model.set({ lastDisplayedLanguage: getDefaultLangToDisplay(model) });
  }

  initNavigationCollection(): void {
    // The page may be built more than once; the old tabs must no longer steer it.
    if (this.navigationCollection) this.stopListening(this.navigationCollection);
    const entries = listNavigationEntries(this.model);
    // Taken from the list and not from the collection, because the bar may empty the collection
    // when there is no choice.
    this.entryKeys = keysOf(entries);
    this.navigationCollection = new NavigationEntries(entries);
    this.listenTo(this.navigationCollection, 'change:selected', this.onEntrySelected);
  }

  private onEntrySelected(
    entry: Model<NavigationEntry>,
    selected: boolean,
    options: { isShown?: boolean },
  ): void {
    // `isShown` marks a selection that merely follows the content. Without this test, showing a
    // text would select its tab, and the tab would show the text again.
    if (!selected || options.isShown) return;
    const { contentType, key, referenceObject } = entry.attributes;
    if (contentType === 'attachment') {
      this.showAttachment(referenceObject!);
    } else {
      this.showLanguage(key);
    }
  }

  updateLanguage(): void {
    // First asks for texts that are still missing, then brings the tabs up to date, then redraws
    // the text if it differs.
    this.checkTranslations();
    this.updateEntries();
    this.refreshContent();
  }

  private showLanguage(language: string): void {
    // Must come first: while a file is the main view, `displayContent` would show that file and
    // ignore the language.
    this.controller.mainView = { type: 'original' };
    this.displayContent(language);
  }

  private onFilesChange(): void {
    const { mainViewMode, model } = this;
    this.updateEntries();
    // The file on the screen has been removed, so the page falls back to the text in the selected
    // language.
    if (mainViewMode.object && !model.get('attachments').includes(mainViewMode.object)) {
      this.showLanguage(model.getSelectedLang());
    }
  }

  /** Gives each language and file its tab. */
  private updateEntries(): void {
    const { mainViewMode, model } = this;
    const entries = listNavigationEntries(model);
    // Unchanged keys leave the tabs alone, so an update that adds or removes nothing doesn't
    // rebuild them.
    if (keysOf(entries) === this.entryKeys) return;
    this.entryKeys = keysOf(entries);
    this.navigationCollection.reset(entries);
    // The new entries need their mark again. It follows what is on the screen and loads nothing.
    if (mainViewMode.object) this.navigateContent('attachment', mainViewMode.object.id!);
    else this.navigateContent('language', model.getSelectedLang());
    this.controller.announceEntries();
  }

  /** Draws the text again when it has changed. While a translation is on its way, there is nothing new. */
  private refreshContent(): void {
    const { mainViewMode, model } = this;
    const translations = model instanceof CapitalizedDocument ? model.get('translations') : undefined;
    // With "fr" selected, a body of '' means that the French text has been announced but not
    // delivered. A language without an entry isn't waited for.
    const isComing = translations?.[model.getSelectedLang()]?.body === '';
    if (mainViewMode.type === 'original' && !isComing && model.get('body') !== mainViewMode.text)
      this.displayContent();
  }

  /**
   * Draws what the main view names. For a text, the language is switched before the body is read,
   * since the model answers with the text of its displayed language; the other order would hand
   * the previous language's text to the controller.
   */
  displayContent(defaultLang?: string): void {
    const { documentHighlighterController, mainViewMode, model } = this;
    if (mainViewMode.type === 'attachment') {
      this.showAttachment(mainViewMode.object!);
    } else {
      const language = defaultLang ?? model.getSelectedLang();
      this.switchLanguage(language);
      this.controller.show({ type: 'original', text: model.get('body') });
      this.showChildView('body', new DocumentContent({ model, documentHighlighterController }));
      this.navigateContent('language', language);
    }
    this.reinitHighlight();
  }

  switchLanguage(lang: string): void {
    const { model } = this;
    // The summary listens to this attribute and redraws itself in the new language.
    if (model instanceof CapitalizedDocument) model.set({ lastDisplayedLanguage: lang });
  }

  /** Marks the tab of what is shown. */
  navigateContent(contentType: NavigationEntry['contentType'], key: Id): void {
    // Keys are compared as lower-case strings, so the number 31 finds "31" and "FR" finds "fr". If
    // nothing matches, no tab stays selected.
    const wanted = String(key).toLowerCase();
    for (const entry of this.navigationCollection.models) {
      const isShown = entry.get('contentType') === contentType && entry.get('key') === wanted;
      entry.set({ selected: isShown }, { isShown: true });
    }
  }

  /**
   * The main view is set before the reader is loaded, because `showReader` compares against it
   * when the module arrives.
   */
  showAttachment(attachment: Attachment): void {
    this.controller.show({ type: 'attachment', object: attachment });
    this.controller.waitFor(this.showReader(attachment));
    this.navigateContent('attachment', attachment.id!);
  }

  private async showReader(model: Attachment): Promise<void> {
    const Reader = await loadAttachmentReader();
    // If the reader has gone from file A to file B in the meantime, the late view for A is not
    // drawn over B.
    if (!this.isDestroyed() && this.mainViewMode.object === model)
      this.showChildView('body', new Reader({ model }));
  }

  // Highlighting

  /** The words of the search that led here. The document itself may still hold those of an earlier one. */
  getTermsToHighlight(): readonly string[] | undefined {
    const { cfg, termsToHighLight } = this.options;
    // An empty list counts as given and wins; only null or undefined passes on to the next source.
    return termsToHighLight ?? cfg?.termsToHighLight ?? cfg?.highlights;
  }

  createHighlighter(): void {
    const { model } = this;
    // The previous highlighter is ended before its reference is lost.
    this.documentHighlighterController?.destroy();
    this.documentHighlighterController = new DocumentHighlighterController({
      searchTerms: this.getTermsToHighlight(),
      terms: model.get('analysisTerms'),
      model,
      highlightEntities: true,
    });
  }

  /**
   * Collects the elements anew on each call, so it also works after a header, text or metadata
   * block has been replaced.
   */
  initHighlight(): void {
    this.documentHighlighterController?.initHighlight({
      markNavigationMenu: this.showMarkNavigationMenu(),
      textContainer: this.getMarkableElements(),
    });
  }

  reinitHighlight(): void {
    this.initHighlight();
  }

  private getMarkableElements(): JQuery {
    // Header, body and metadata are listed in the order in which they stand on the page. Regions
    // that are still empty add nothing.
    const views = ['header', 'body', 'footerMetadata'].map(
      (name) => this.getChildView(name) as MarkableView | undefined,
    );
    return $(views.flatMap((view) => view?.getMarkableElements?.().toArray() ?? []));
  }

  /**
   * Makes a fresh menu for each round of marks. The element of the old one is removed by hand, as
   * it may lie in the scroll container, outside this view.
   */
  private showMarkNavigationMenu(): MarkNavigationMenu {
    if (this.hasRegion('markNavigationMenu')) {
      const { el } = this.getRegion('markNavigationMenu');
      this.removeRegion('markNavigationMenu');
      el.remove();
    }
    const el = document.createElement('div');
    el.className = 'js-markNavigationMenu';
    this.el.append(el);
    this.addRegion('markNavigationMenu', { el });
    const menu = this.showChildView('markNavigationMenu', new MarkNavigationMenu());
    // `append` moves the element out of this view into the container; without a container it stays
    // where it is.
    this.options.scrollContainer?.append(el);
    return menu;
  }
}

/** The dialog in which sections are ticked follows the document that is read. Until it has opened, nobody listens. */
function tellSectionsDialog(
  action: 'setDialogIsFetchingData' | 'updateDialogData',
  data: { documentId: Id; tickedRubriques?: Id[] },
): void {
  // The dialog's store module may not be registered yet, and dispatching to it would then fail.
  if (!store.hasModule('rubriquesDialogController')) return;
  store.dispatch(`rubriquesDialogController/${action}`, data).catch(console.error);
}

/**
 * Adds to the shared `StateConfig` the fields that this page reads from `cfg`. `termsToHighLight`
 * is tried before `highlights`.
 */
declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** What a list knows of the document: it stands in until the whole one is there. */
    shortModel?: Document;
    termsToHighLight?: readonly string[];
    highlights?: readonly string[];
  }
}
