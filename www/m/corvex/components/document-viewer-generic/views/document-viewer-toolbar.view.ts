import App from '@/app';
import { Consts } from '@/consts';
import { openLocalWindow } from '@/corvex/helpers/actions/pages';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { getConfig, getFirstExportInstance } from '@/lib/helpers/helpers';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { getQivRestUrl } from '@/lib/helpers/helpers-urls';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { $, type Id, type ViewClass } from '@/lib/mvc';
import { isPhoneApp } from '@/lib/phone-bridge';
import { mainChannel, ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type DocumentGenericController from '../document-generic.controller';
import { canRecommendInInbox, recommendByMail, recommendInInbox, recommendInMailer } from '../recommendation';
import { hasPart, loadPart, mountPart, type MountedPart, type Part } from '../parts';
import { chooseLanguages, isTranslationOffered, translateInBrowser } from '../translation';
import { DOT_MENU, selectorOf, type CustomMenuEntry, type ToolbarAction } from './action-toolbar.view';
import SynthesisToolbar, { type SynthesisToolbarOptions } from './synthesis-toolbar.view';

export interface ToolbarOptions extends SynthesisToolbarOptions {
  controller?: DocumentGenericController;
}

interface ExportDialog {
  configure(documentIds: Id[], language: string, presentation?: unknown): void;
  show(): void;
}

const PRINT_WINDOW = 'width=100,location=0,menubar=0,status=0,titlebar=0,toolbar=0';

const isOff = (value: unknown) => value === false || value === 'false';

/** The bar of everything that can be done with a document. */
export default class DocumentViewerToolbar<
  O extends ToolbarOptions = ToolbarOptions,
> extends SynthesisToolbar<O> {
  declare protected chooseLanguagesBeforeTranslation: boolean;
  declare protected socialNetworkContainerAnchor?: string;
  declare private popups: Map<Part, Promise<MountedPart<never> | undefined>>;

  preinitialize(options?: O) {
    super.preinitialize(options);
    this.chooseLanguagesBeforeTranslation = getConfig(
      'documentsI18n.chooseLanguagesBeforeTranslation',
      false,
    );
    this.popups = new Map();
  }

  modelEvents() {
    return { 'change:nbComments': 'updateCounts' };
  }

  initialize() {
    this.listenTo(ventChannel, 'synthesisChange', (id: Id) => {
      if (this.isAbout(id)) this.render();
    });
    super.initialize();
  }

  onBeforeRender() {
    super.onBeforeRender();
    this.popups.clear();
  }

  // What there is

  _buildActionObject(): void {
    const action = (name: string, iconName: string, rest: Partial<ToolbarAction>): ToolbarAction => ({
      label: t(`main:document-viewer.toolbar.${name}`),
      iconName,
      ...rest,
    });
    const has = (part: Part) => () => this.isCapitalized() && hasPart(part);
    this.actions = {
      [Consts.DOC_TOOLBAR_EDIT]: action('edit', 'pencil', {
        shortcut: 'e',
        condition: this.canEditDocument,
        callback: this.edit,
      }),
      [Consts.DOC_TOOLBAR_ATTACH]: action('attach', 'attach', {
        shortcut: 'a',
        isPrimary: true,
        condition: () => hasPart('attachmentList') && this.model.getAttachmentCount() > 0,
        count: () => this.model.getAttachmentCount(),
        callback: () => this.triggerMethod('toggle:attachments'),
      }),
      [Consts.DOC_TOOLBAR_HIGHLIGHT]: action('highlight', 'marker', {
        shortcut: 'h',
        callback: () => this.triggerMethod('toggle:highlight'),
      }),
      [Consts.DOC_TOOLBAR_SYNTHESIS]: action('synthesis', 'lightbulb', {
        shortcut: 's',
        condition: has('synthesis'),
        count: this.countSyntheses,
        callback: () => this.triggerMethod('toggle:synthesis'),
        updateCallback: this.updateSynthesis,
      }),
      [Consts.DOC_TOOLBAR_COMMENTS]: action('comments', 'chat', {
        shortcut: 'c',
        isPrimary: true,
        condition: () => has('comments')() && this.model.get('permissions')?.comments?.view === true,
        count: () => this.model.get('nbComments'),
        callback: () => this.options.controller?.scrollToComments(),
      }),
      // Only the classic pages have the means for these three.
      [Consts.DOC_TOOLBAR_EXPERT]: action('expert', 'launch', {}),
      [Consts.DOC_TOOLBAR_GEOLOC]: action('geoloc', 'location', {}),
      [Consts.DOC_TOOLBAR_READ]: action('read', 'eye', {}),
      [Consts.DOC_TOOLBAR_TRANSLATE]: action('translate', 'translate', {
        shortcut: 't',
        isPrimary: true,
        condition: () => this.isCapitalized() && isTranslationOffered(this.canEditDocument()),
        callback: this.onClickTranslation,
      }),
      [Consts.DOC_TOOLBAR_ORIGINAL]: action('original', 'export', {
        shortcut: 'o',
        condition: () => this.model.hasHTTPUrl(),
        callback: this.openOriginal,
      }),
      [Consts.DOC_TOOLBAR_EXPORT]: action('export', 'download-alt', {
        shortcut: 'x',
        condition: () => this.isCapitalized() && this.getExportEntries().length > 0,
        customDotMenu: this.getExportEntries,
      }),
      [Consts.DOC_TOOLBAR_RECOMMEND]: action('recommend', 'share', {
        shortcut: 'r',
        isPrimary: true,
        condition: () => this.getRecommendEntries().length > 0,
        customDotMenu: this.getRecommendEntries,
      }),
      [Consts.DOC_TOOLBAR_ADD_TO_BASKET]: action('add-to-basket', 'basket', {
        shortcut: 'b',
        isPrimary: true,
        condition: has('basketMenu'),
        callback: this.addToBasket,
      }),
      [Consts.DOC_TOOLBAR_DELETE]: action('delete', 'trash', {
        condition: this.canEditDocument,
        callback: this.deleteDocument,
      }),
      [Consts.DOC_TOOLBAR_PRINT]: action('print', 'print', {
        shortcut: 'p',
        condition: this.isCapitalized,
        callback: this.onClickPrint,
      }),
      [Consts.DOC_TOOLBAR_SOURCE_REPORT]: action('source-report', 'attention', {
        condition: () => hasPart('sourceReport') && Boolean(this.model.get('sourceKey')),
        callback: this._onClickSourceReport,
      }),
      [Consts.DOC_TOOLBAR_ACTIVITY]: action('activity', 'history', {
        condition: has('activity'),
        callback: this.seeAllActivity,
      }),
    };
  }

  // The document

  canEditDocument(): boolean {
    return this.model.canBeEdited();
  }

  isCapitalized(): boolean {
    return this.model.getType() === Consts.TYPE_CAPITALIZED_DOCUMENT;
  }

  protected isAbout(id: Id): boolean {
    return String(id) === String(this.model.id);
  }

  /** Whether the document comes from a SharePoint server that the search looks into. */
  isSharepoint(): boolean {
    const { idx } = (this.model as unknown as { options?: { idx?: string } }).options ?? {};
    return idx !== undefined && getQivConfigValue('metasearch', 'datasources', idx, 'type') === 'sharepoint';
  }

  // Actions

  async edit(): Promise<void> {
    const { default: DocumentForm } = await import('./document-form.view');
    new Dialog({
      title: t('main:document-viewer.edit.title'),
      confirmLabel: t('main:common.validate'),
      childView: DocumentForm,
      childViewOptions: { document: this.model } as object,
      waitOnConfirm: true,
      maxWidth: 640,
    });
  }

  openOriginal(): void {
    openLocalWindow(safeUrl(this.model.get('url')), '_blank', 'noopener');
  }

  onClickPrint(): void {
    const { model } = this;
    if (model instanceof CapitalizedDocument)
      openLocalWindow(`${model.get('permalink')}&print=1`, null, PRINT_WINDOW);
  }

  async pdfExport(): Promise<void> {
    const settings = { url: getQivRestUrl('/newsletters/getPdfExport'), headers: { mode: APP_NAME } };
    try {
      const { presentation } = (await $.ajax(settings)) as { presentation: unknown };
      const dialog = await this.openPopup<ExportDialog>('exportPdf');
      dialog?.configure([this.model.id!], this.model.getSelectedLang(), presentation);
      dialog?.show();
    } catch {
      SnackBarModule().error(t('main:articleReader.pdf-export-fail'));
    }
  }

  async wordExport(): Promise<void> {
    const dialog = await this.openPopup<ExportDialog>('exportOffice');
    dialog?.configure([this.model.id!], this.model.getSelectedLang());
    dialog?.show();
  }

  async exportToSharepoint(): Promise<void> {
    const childView = await loadPart<ViewClass>('sharepointTree');
    const title = this.getSharepointLabel();
    const lang = this.model.getSelectedLang();
    const options = { title, docIds: this.model.id, onSubmitAction: 'pushFilesAction', lang };
    new Dialog({ title, childView, childViewOptions: options as object });
  }

  private getSharepointLabel(): string {
    const { basename = '' } = getFirstExportInstance('sharepoint_servers') ?? {};
    const server = getConfig(`sharepoint_servers.${basename}.label`, 'SharePoint');
    return t('diff:diff_article_sharepoint').replace('%s', () => server);
  }

  private getExportEntries(): CustomMenuEntry[] {
    const canPush =
      checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT) &&
      Boolean(getFirstExportInstance('sharepoint_servers')?.export);
    const entry = (part: Part, label: string, callback: string) =>
      hasPart(part) ? [{ dataKey: Consts.DOC_TOOLBAR_EXPORT, label, callback }] : [];
    return [
      ...entry('exportPdf', t('diff:diff_export_pdf_document'), Events.DOCUMENT_CALLBACK_PDF_EXPORT),
      ...entry('exportOffice', t('diff:diff_export_document'), Events.DOCUMENT_CALLBACK_WORD_EXPORT),
      ...(canPush
        ? entry('sharepointTree', this.getSharepointLabel(), Events.DOCUMENT_CALLBACK_SHAREPOINT_EXPORT)
        : []),
    ];
  }

  private getRecommendEntries(): CustomMenuEntry[] {
    const entry = (isOffered: boolean, label: string, callback: string) =>
      isOffered ? [{ dataKey: Consts.DOC_TOOLBAR_RECOMMEND, label: t(label), callback }] : [];
    const isWanted = (name: string) => !isOff(getQivConfigValue('documentViewer', name));
    const inMailer = isWanted('recommendInMailer');
    const inQiv = hasPart('advancedRecommendation') && isWanted('recommendInQiv');
    return [
      ...(this.isCapitalized()
        ? [
            ...entry(canRecommendInInbox(), 'diff:diff_recommend_in_inbox', 'recommendInInbox'),
            ...entry(inMailer, 'diff:diff_recommend_in_mailer', 'recommendInMailer'),
            ...entry(inQiv, 'diff:diff_recommend_in_qiv', 'recommendInQiv'),
          ]
        : []),
      ...this.getShareEntries(),
    ];
  }

  recommendInMailer(): void {
    recommendInMailer(this.model as CapitalizedDocument);
  }

  recommendInQiv(): Promise<void> {
    return recommendByMail([this.model.id!]);
  }

  recommendInInbox(): Promise<void> {
    return recommendInInbox(this.model.id!);
  }

  // Sharing

  private canShare(): boolean {
    return (
      hasPart('share') &&
      Boolean(getQivConfigValue<string[]>('documentViewer', 'shareOnSocialNetworks')?.length)
    );
  }

  private getShareEntries(): CustomMenuEntry[] {
    if (!this.canShare()) return [];
    if (isPhoneApp() && this.model.hasHTTPUrl()) {
      const label = t('main:articleReader.share_mobile');
      return [{ dataKey: Consts.DOC_TOOLBAR_RECOMMEND, separator: true, label, callback: '_shareOnMobile' }];
    }
    return [
      {
        separator: true,
        customContent: this._buildSocialNetworkShareContainer(),
        customContentOnShow: () => void this.displaySocialNetworkShareView().catch(console.error),
      },
    ];
  }

  _shareOnMobile(): void {
    const { title: subject, url } = this.model.attributes;
    window.cordova?.plugins.socialsharing?.shareWithOptions({ subject, url });
  }

  _buildSocialNetworkShareContainer(): string {
    const { model } = this;
    this.socialNetworkContainerAnchor = `social-network-share_${model.getType()}_${model.id}`;
    const title = t(`main:articleReader.${isPhoneApp() ? 'share_mobile' : 'share_social_network'}`);
    return html`<div class="text-subtitle2">${title}</div>
      <div id="${this.socialNetworkContainerAnchor}"></div>`.text;
  }

  async displaySocialNetworkShareView(): Promise<void> {
    if (!this.canShare()) return;
    const Share = await loadPart<ViewClass>('share');
    new Share({
      hasUrl: this.model.hasHTTPUrl(),
      isPhoneApp: isPhoneApp(),
      anchor: this.socialNetworkContainerAnchor,
      url: this.model.get('url'),
    }).render();
  }

  // Syntheses

  private countSyntheses(): number {
    return Number((this.model as CapitalizedDocument).get('nbAnnexes') ?? 0);
  }

  private updateSynthesis(): void {
    const key = Consts.DOC_TOOLBAR_SYNTHESIS;
    const isEmpty =
      this.countSyntheses() === 0 && !(this.model as CapitalizedDocument).get('annexes')?.length;
    this.buttons[key]?.el.classList.add(isEmpty ? 'th-large' : 'th-list');
    if (isEmpty) this.icons.lightbulb?.setStyleType(null);
  }

  // Pop-ups, each of which is made when it is first asked for

  private async openPopup<T>(
    part: Part,
    props?: Record<string, unknown>,
    place?: Element | null,
  ): Promise<T | undefined> {
    let popup = this.popups.get(part) as Promise<MountedPart<T> | undefined> | undefined;
    if (!popup) {
      const element = document.createElement('div');
      (place ?? this.el.querySelector('.js-toolbar-popups')!).prepend(element);
      popup = mountPart<T>(this, element, part, props);
      this.popups.set(part, popup as Promise<never>);
    }
    return (await popup)?.instance;
  }

  async _onClickSourceReport(): Promise<void> {
    const { createReportDialog } = await loadPart<{ createReportDialog(props: object): unknown }>(
      'sourceReport',
    );
    const now = new Date();
    createReportDialog({
      documentPermalink: (this.model as CapitalizedDocument).get('permalink'),
      ticketDate: now,
      ticketDateModification: now,
      sourceKey: this.model.get('sourceKey'),
      sourceName: this.model.get('sourceLabel'),
      sourceMode: '',
    });
  }

  async seeAllActivity(): Promise<void> {
    const popup = await this.openPopup<{ show(): void }>('activity', {
      capitalizedDocumentModel: this.model,
    });
    popup?.show();
  }

  async addToBasket(): Promise<void> {
    const key = Consts.DOC_TOOLBAR_ADD_TO_BASKET;
    const place = this.actionPositions.menu.includes(key) ? DOT_MENU : selectorOf(key);
    const props = {
      selectedCount: 1,
      selectedDocsId: [this.model.id],
      inBasketContext: mainChannel.request('states:isInContextOf', Consts.TYPE_MY_BASKETS),
    };
    const menu = await this.openPopup<{ show(): void }>(
      'basketMenu',
      props,
      this.el.querySelector(`.${place}`),
    );
    menu?.show();
  }

  deleteDocument(): void {
    const classicViewer = App.isInKORVANEContext() && window.documentViewer;
    if (classicViewer) {
      classicViewer.deleteCurrentArticle();
      return;
    }
    new Dialog({
      title: t('main:document-viewer.delete-confirm'),
      message: this.model.getDeleteDialogMsg(),
      confirmLabel: t('main:button.delete'),
      onConfirm: () => this.putInTrash(),
    });
  }

  private putInTrash(): void {
    mainChannel.request('store:capitalized-document:delete', {
      id: this.model.id!,
      error: (_document, response, event) => {
        event.preventDefault();
        SnackBarModule().error(response.statusMessage ?? response.statusText);
      },
    });
  }

  // Translation

  onClickTranslation(): void {
    const settings = getQivConfigValue<{ I18nMode?: string } | undefined>('documentsI18n');
    if (!settings) return;
    if (settings.I18nMode === 'BASIC') this.triggerBasicTranslation();
    else if (this.chooseLanguagesBeforeTranslation) this.openDialogAndTriggerTranslation();
    else this.triggerDefaultTranslation();
  }

  triggerBasicTranslation(): void {
    translateInBrowser(this.model).catch(console.error);
  }

  openDialogAndTriggerTranslation(): void {
    chooseLanguages(this.model, this.getLanguageSelectorView()).catch(console.error);
  }

  triggerDefaultTranslation(): void {
    const target = getQivConfigValue<string | undefined>('documentsI18n', 'preferredLanguage');
    if (!target) return;
    mainChannel.request('store:capitalized-document:translate', {
      model: this.model as CapitalizedDocument,
      target,
      context: this,
      success: () => this.onTranslationSuccess(),
    });
  }

  /** The view in which the languages are chosen. */
  getLanguageSelectorView(): string {
    return 'corvex/components/document-viewer-generic/views/i18n-choose-dialog.view';
  }

  /** The viewer follows the document's translations by itself; classic pages don't. */
  onTranslationSuccess(): void {}
}

declare global {
  interface Window {
    /** The document view of a classic page. */
    documentViewer?: { deleteCurrentArticle(): void };
  }
}
