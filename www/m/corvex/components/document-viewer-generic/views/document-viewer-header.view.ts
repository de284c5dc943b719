/*
 * Builds the block above a document's text from a fixed skeleton of regions, which onRender fills
 * with child views. The toolbar raises toggle events, childViewEvents routes them to methods here,
 * and those open or close a panel whose view is loaded and made on first use. Whether a panel is
 * open is stored nowhere but in the hidden class of its element, and markButtons derives the state
 * of the toolbar's buttons from that. Events of the model and the controller refresh the title and
 * the navigation bar after rendering.
 */
import { Consts } from '@/consts';
import type { MenuItem } from '@/corvex/helpers/actions/menus';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { $, View, type AnyView } from '@/lib/mvc';
import type DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import { beginComment } from '@/corvex/components/comments/begin-comment';
import EntityChipSet from '@/corvex/components/entity/entity-chip/entity-chip-set.view';
import type DocumentGenericController from '@/corvex/components/document-viewer-generic/document-generic.controller';
import type { NavigationEntries } from '@/corvex/components/document-viewer-generic/navigation-entries';
import { opensKeyboard } from '@/ui/core/returning-focus';
import { selectorOf } from './action-toolbar.view';
import DocumentBylineView from './document-byline.view';
import DocumentHeaderNavigationBar from './document-header-navigation-bar.view';
import DocumentViewerToolbar from './document-viewer-toolbar.view';
import MediaList from './document-media.view';

const loadAttachmentList = lazy(() => import('./document-files.view'));
const loadSynthesisList = lazy(() => import('@/corvex/components/synthesis/views/synthesis.view'));
const loadTermsPanel = lazy(
  () => import('@/corvex/components/document-highlighter/terms-panel/terms-panel.view'),
);

export interface DocumentViewerHeaderOptions {
  controller: DocumentGenericController;
  navigationCollection: NavigationEntries;
  documentHighlighterController?: DocumentHighlighterController;
  readOnly?: boolean;
  isNarrow?: boolean;
}

/**
 * The keys double as region names, since regions spreads this object. That is why showChildView
 * and placeOf reach the same element when given the same name.
 */
const PLACES = {
  annexeList: '.synthesis-content',
  attachmentList: '.document-viewer-header-attachments-list',
  highlighterPanel: '.js-document-highlighter-panel',
  navigationBar: '.js-document-viewer-navigation-bar',
};

/** The panels, with the actions that open them. */
const PANELS = {
  annexeList: Consts.DOC_TOOLBAR_SYNTHESIS,
  attachmentList: Consts.DOC_TOOLBAR_ATTACH,
  highlighterPanel: Consts.DOC_TOOLBAR_HIGHLIGHT,
};
/**
 * Narrower than the keys of PLACES: the navigation bar has a place that can be hidden too, but no
 * toolbar button whose state must follow it.
 */
type PanelName = keyof typeof PANELS;

/** Everything above a document's text: what it is, and what can be done with it. */
export default class DocumentViewerHeader<
  O extends DocumentViewerHeaderOptions = DocumentViewerHeaderOptions,
> extends View<O, Document> {
  className() {
    return 'document-viewer-header';
  }

  regions() {
    return {
      metadata: '.document-metadata',
      entities: '.js-document-viewer-header-entities',
      toolbar: '.js-document-viewer-toolbar',
      videoList: '.js-document-viewer-video-list',
      ...PLACES,
    };
  }

  /**
   * The toolbar's callbacks raise these names with triggerMethod, so a name changed here must
   * change there as well.
   */
  childViewEvents() {
    return {
      'toggle:attachments': 'toggleDisplayAttachments',
      'toggle:highlight': 'toggleHighlightPanel',
      'toggle:synthesis': 'scrollToSynthesis',
    };
  }

  modelEvents() {
    return { 'change:title': 'displayTitle' };
  }

  initialize({ controller }: O) {
    this.listenTo(controller, 'scroll-to-comments', this.scrollToComments);
    this.listenTo(controller, 'text:changed', this.displayTitle);
    this.listenTo(controller, 'entries:changed', this.displayNavigationBar);
  }

  /**
   * The heading stays empty here because displayTitle fills it, both on render and when the title
   * changes later. The panels and the navigation bar start out hidden until something opens them.
   */
  template() {
    const { model } = this;
    const thumbnail = checkDocViewerFieldRight('thumbnail', model) && safeUrl(model.get('thumbnail'));
    return html`${
        model.isDeleted() &&
        html`<p class="document-viewer-header__deleted">
          <i class="icon icon-trash" aria-hidden="true"></i> ${t('main:document-viewer.deleted')}
        </p>`
      }
      <div class="document-viewer-header__title">
        ${thumbnail && html`<img src="${thumbnail}" alt="" />`}
        <h1 class="js-document-title" dir="auto"></h1>
      </div>
      <div class="document-metadata"></div>
      <div class="metadata"><div class="js-document-viewer-header-entities"></div></div>
      <div class="js-document-viewer-toolbar"></div>
      <div class="synthesis-content hidden"></div>
      <div class="document-viewer-header-attachments-list hidden"></div>
      <div class="js-document-viewer-navigation-bar hidden"></div>
      <div class="js-document-viewer-video-list"></div>
      <div class="js-document-highlighter-panel hidden"></div>`;
  }

  onRender() {
    this.displayTitle();
    this.displayMetadata();
    // A list doesn't know enough of a document for the rest.
    if (this.options.controller.hasShortModel) return;
    // Without a toolbar, getMoreActions answers an empty list and markButtons finds no buttons to
    // mark.
    if (!this.model.isDeleted()) this.displayToolbar();
    this.displayNavigationBar();
    this.displayVideoList();
    this.displayEntities();
  }

  getMarkableElements(): JQuery {
    return $(this.el).find('.js-document-title, .summary-container');
  }

  /**
   * Setting textContent replaces whatever the heading holds, marked words included, and shows
   * markup in a title as plain characters. The label is read back from the heading, so it is a
   * string even when the model has no title.
   */
  displayTitle(): void {
    const heading = this.el.querySelector('.js-document-title')!;
    heading.textContent = this.model.get('title');
    // Marked words get links of their own, which aren't part of the title.
    heading.ariaLabel = heading.textContent;
  }

  displayMetadata(): void {
    const { model } = this;
    const { controller } = this.options;
    this.showChildView('metadata', new DocumentBylineView({ model, controller }));
  }

  displayToolbar(): void {
    const { controller, isNarrow } = this.options;
    const toolbar = new DocumentViewerToolbar({ model: this.model, controller, isNarrow });
    this.showChildView('toolbar', toolbar);
    // The toolbar renders itself again when a synthesis of the document changes, and its new
    // buttons know nothing of open panels. The first render is over by now, hence the direct call
    // that follows.
    this.listenTo(toolbar, 'render', this.markButtons);
    this.markButtons();
  }

  displayNavigationBar(): void {
    // Checked here and not just in onRender, because the controller's entries:changed event calls
    // this method directly.
    if (this.model.isDeleted()) return;
    const bar = new DocumentHeaderNavigationBar({ collection: this.options.navigationCollection });
    const place = this.placeOf('navigationBar');
    // Both listeners must be in place before showChildView, which renders the bar. A bar with
    // entries ends up visible; an empty one is uncovered first and then hidden again by
    // render:empty.
    this.listenTo(bar, 'before:render', () => place.classList.remove('hidden'));
    this.listenTo(bar, 'render:empty', () => place.classList.add('hidden'));
    this.showChildView('navigationBar', bar);
  }

  displayVideoList(): void {
    this.showChildView('videoList', new MediaList({ model: this.model }));
  }

  displayEntities(): void {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument) || model.get('entities').isEmpty()) return;
    this.showChildView('entities', new EntityChipSet({ collection: model.get('entities') }));
  }

  /**
   * The comments lie outside this view, so the search climbs to the surrounding viewer first. If
   * there is no such ancestor, or it has no comments, nothing scrolls.
   */
  scrollToComments(toWrite = false): void {
    const comments = this.el.closest('.document-viewer')?.querySelector('.article-comments');
    comments?.scrollIntoView();
    if (toWrite) beginComment(comments);
  }

  /** The entries of the toolbar's menu. */
  getMoreActions(): MenuItem[] {
    const toolbar = this.getChildView('toolbar') as DocumentViewerToolbar | undefined;
    return toolbar?.getDotMenuItems() ?? [];
  }

  // Panels that the toolbar opens; each is made when it is first asked for

  toggleHighlightPanel(): void {
    // Without a highlighter controller the toolbar's action has no effect and the panel stays
    // closed.
    const { documentHighlighterController } = this.options;
    if (!documentHighlighterController) return;
    this.toggle('highlighterPanel', loadTermsPanel, (Panel) => new Panel({ documentHighlighterController }));
  }

  scrollToSynthesis(): void {
    const { model } = this;
    // Attachments and syntheses are never open together. This runs before the check below, so the
    // attachments close even if there are no syntheses to show.
    this.hide('attachmentList');
    if (!(model instanceof CapitalizedDocument) || !model.get('annexes')) return;
    this.toggle(
      'annexeList',
      loadSynthesisList,
      (List) => new List({ model, annexes: model.get('annexes') }),
    );
  }

  toggleDisplayAttachments(): void {
    const { model } = this;
    this.hide('annexeList');
    const collection = model.get('attachments');
    this.toggle('attachmentList', loadAttachmentList, (List) => new List({ model, collection }));
  }

  /**
   * Only covers the panel: its child view stays in the region and is shown again by the next
   * toggle.
   */
  private hide(panel: PanelName): void {
    this.placeOf(panel).classList.add('hidden');
    this.markButtons();
  }

  /**
   * Flips the panel at once, before its code has arrived, so a second click while loading closes
   * it again. Both loads then finish: the first makes the view, the second finds it, and both stop
   * at the hidden check without scrolling or moving the focus. If loading fails, the panel is
   * hidden and its button reset.
   */
  private toggle<Class>(panel: PanelName, load: () => Promise<Class>, make: (Panel: Class) => AnyView): void {
    const place = this.placeOf(panel);
    place.classList.toggle('hidden');
    this.markButtons();
    load().then(
      (Panel) => {
        // The header may have been destroyed while the code was loading, and its regions can't
        // take a view then.
        if (this.isDestroyed()) return;
        if (!this.getChildView(panel)) this.showChildView(panel, make(Panel));
        // The bar stays in reach while the text is read; what it opens stands above that.
        if (place.classList.contains('hidden')) return;
        place.scrollIntoView({ block: 'nearest' });
        // A menu that was used takes the focus back first.
        const field = place.querySelector<HTMLElement>('[data-autofocus]');
        if (!field || opensKeyboard(field)) return;
        // The panel has just been scrolled into place; preventScroll keeps the focus from moving
        // the page once more.
        this.runLater(() => field.focus({ preventScroll: true }), 0);
      },
      // The reader has been told.
      () => !this.isDestroyed() && this.hide(panel),
    );
  }

  /**
   * Works only once the template is rendered, since the element is assumed to exist.
   */
  private placeOf(region: keyof typeof PLACES): HTMLElement {
    return this.el.querySelector(PLACES[region])!;
  }

  private markButtons(): void {
    for (const [panel, action] of Object.entries(PANELS)) {
      const isOpen = !this.placeOf(panel as PanelName).classList.contains('hidden');
      // An action without a button in the toolbar gives an empty jQuery set, on which these calls
      // do nothing.
      this.$(`.${selectorOf(action)} .btn`)
        .toggleClass('active', isOpen)
        .attr('aria-expanded', String(isOpen));
    }
  }
}
