import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type User from '@/corvex/models/user.model';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { $, View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type DocumentHighlighterController from '../../document-highlighter/document-highlighter.controller';
import type DocumentGenericController from '../document-generic.controller';
import type { NavigationEntries } from '../navigation-entries';
import { showPart } from '../parts';
import DocumentBylineView from './document-byline.view';
import DocumentHeaderNavigationBar from './document-header-navigation-bar.view';
import DocumentViewerToolbar from './document-viewer-toolbar.view';

export interface DocumentViewerHeaderOptions {
  controller: DocumentGenericController;
  navigationCollection: NavigationEntries;
  documentHighlighterController?: DocumentHighlighterController;
  readOnly?: boolean;
}

const PLACES = {
  annexeList: '.synthesis-content',
  attachmentList: '.document-viewer-header-attachments-list',
  highlighterPanel: '.js-document-highlighter-panel',
  navigationBar: '.js-document-viewer-navigation-bar',
};
type PanelName = Exclude<keyof typeof PLACES, 'navigationBar'>;

/** Everything above a document's text: what it is, and what can be done with it. */
export default class DocumentViewerHeader<
  O extends DocumentViewerHeaderOptions = DocumentViewerHeaderOptions,
> extends View<O, Document> {
  declare private userInfo?: User;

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
    mainChannel.request('store:user:getCurrent', {
      context: this,
      success: (user) => (this.userInfo = user),
    });
  }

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
        <h1 class="js-document-title" dir="auto"></h1>
        ${thumbnail && html`<img src="${thumbnail}" alt="" />`}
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
    if (!this.model.isDeleted()) {
      this.displayToolbar();
      this.displayNavigationBar();
    }
    this.displayVideoList().catch(console.error);
    this.displayEntities().catch(console.error);
  }

  getMarkableElements(): JQuery {
    return $(this.el).find('.js-document-title, .summary-container');
  }

  displayTitle(): void {
    const heading = this.el.querySelector('.js-document-title')!;
    heading.textContent = this.model.get('title');
    // Marked words get links of their own, which aren't part of the title.
    heading.ariaLabel = heading.textContent;
  }

  displayMetadata(): void {
    const { model } = this;
    const { controller } = this.options;
    this.showChildView('metadata', new DocumentBylineView({ model, displayPreference: 1, controller }));
  }

  displayToolbar(): void {
    const { controller } = this.options;
    this.showChildView('toolbar', new DocumentViewerToolbar({ model: this.model, controller }));
  }

  displayNavigationBar(): void {
    const bar = new DocumentHeaderNavigationBar({ collection: this.options.navigationCollection });
    const place = this.placeOf('navigationBar');
    this.listenTo(bar, 'before:render', () => place.classList.remove('hidden'));
    this.listenTo(bar, 'render:empty', () => place.classList.add('hidden'));
    this.showChildView('navigationBar', bar);
  }

  async displayVideoList(): Promise<void> {
    await showPart(this, 'videoList', 'mediaList', { model: this.model });
  }

  async displayEntities(): Promise<void> {
    const { model } = this;
    if (!(model instanceof CapitalizedDocument) || model.get('entities').isEmpty()) return;
    await showPart(this, 'entities', 'entities', { collection: model.get('entities') });
  }

  scrollToComments(): void {
    this.el.closest('.document-viewer')?.querySelector('.article-comments')?.scrollIntoView();
  }

  /** Runs the toolbar's action of a key. Answers whether there is one. */
  runShortcut(key: string): boolean {
    const toolbar = this.getChildView('toolbar') as DocumentViewerToolbar | undefined;
    return toolbar?.runShortcut(key) ?? false;
  }

  // Panels that the toolbar opens; each is made when it is first asked for

  toggleHighlightPanel(): void {
    const { documentHighlighterController } = this.options;
    if (!documentHighlighterController) return;
    this.toggle('highlighterPanel', async () => {
      const { default: DocumentTermsPanel } =
        await import('../../document-highlighter/terms-panel/terms-panel.view');
      if (this.isDestroyed()) return;
      this.showChildView('highlighterPanel', new DocumentTermsPanel({ documentHighlighterController }));
    });
  }

  scrollToSynthesis(): void {
    const { model, userInfo } = this;
    this.hide('attachmentList');
    const annexes = model instanceof CapitalizedDocument ? model.get('annexes') : undefined;
    if (!annexes) return;
    const options = { ...this.options, model, annexes, userInfo, docType: model.get('docType') };
    const isShown = this.toggle('annexeList', () => showPart(this, 'annexeList', 'synthesis', options));
    this.markSynthesisButton(isShown);
  }

  toggleDisplayAttachments(): void {
    const { model } = this;
    this.hide('annexeList');
    const attachments = model.get('attachments');
    if (!attachments) return;
    this.toggle('attachmentList', () =>
      showPart(this, 'attachmentList', 'attachmentList', { model, collection: attachments }),
    );
  }

  private hide(panel: PanelName): void {
    this.placeOf(panel).classList.add('hidden');
    if (panel === 'annexeList') this.markSynthesisButton(false);
  }

  private toggle(panel: PanelName, make: () => Promise<unknown>): boolean {
    if (!this.getRegion(panel).hasView()) make().catch(console.error);
    return !this.placeOf(panel).classList.toggle('hidden');
  }

  private placeOf(region: keyof typeof PLACES): HTMLElement {
    return this.el.querySelector(PLACES[region])!;
  }

  private markSynthesisButton(isActive: boolean): void {
    for (const button of this.el.querySelectorAll('.js-document-viewer-toolbar .th-list')) {
      button.classList.toggle('active', isActive);
      button.ariaPressed = String(isActive);
    }
  }
}
