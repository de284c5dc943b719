/*
 * Describes what can be done with a document as a table of actions, which the ActionToolbar base
 * class turns into buttons and menus, and carries those actions out. Some are passed up to the
 * parent view as events, some go to the document commands, and others load a pop-up or dialog on
 * demand. State on the instance keeps repeated clicks from doubling work: popups holds what is
 * mounted, _isSynWindowOpened guards the synthesis dialog and isTranslating guards a running
 * translation. Messages on the shared channels can also open the dialog or make the bar render
 * again.
 */
import { Consts } from '@/consts';
import * as commands from '@/corvex/commands/document-commands';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { areTextsSaved } from '@/lib/classic';
import { getConfig, getFirstExportInstance } from '@/lib/helpers/helpers';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { loadComponentInto } from '@/lib/load-component';
import type { Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { isPhoneApp, phoneBridge } from '@/lib/phone-bridge';
import { docToolbarChannel, mainChannel, ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type DocumentGenericController from '@/corvex/components/document-viewer-generic/document-generic.controller';
import {
  canRecommendInInbox,
  recommendByMail,
  recommendInInbox,
  recommendInMailer,
} from '@/corvex/components/document-viewer-generic/recommendation';
import {
  addToSynthesis,
  askSyntheses,
  getSectionIds,
  getSynthesisTitle,
  writeSynthesis,
} from '@/corvex/components/document-viewer-generic/syntheses';
import {
  chooseLanguages,
  isTranslationOffered,
  translateInBrowser,
  type LanguageSelector,
} from '@/corvex/components/document-viewer-generic/translation';
import { canFetchVideos } from '@/corvex/components/document-viewer-generic/videos';
import ActionToolbar, { DOT_MENU, type CustomMenuEntry, type ToolbarAction } from './action-toolbar.view';
import type AddSynthesisView from './add-synthesis.view';

export interface ToolbarOptions {
  /** The sections chosen for a new synthesis, joined by commas. */
  id_rubrique?: string;
  /**
   * Used just for scrolling to the comments; without it that action does nothing.
   */
  controller?: DocumentGenericController;
  /** It has little room on a wide screen too. */
  isNarrow?: boolean;
}

const loadActivity = lazy(() => import('@/corvex/components/activity/CapitalizedDocumentsActivityPopup.vue'));
const loadBasketList = lazy(() => import('@/corvex/components/basket/MenuBasketList.vue'));
const loadLanguageSelector = lazy(() => import('./i18n-choose-dialog.view'));
const loadSynthesisChooser = lazy(() => import('./add-synthesis.view'));
const loadShareButtons = lazy(() => import('./social-network-share.view'));

/**
 * Settings may arrive as booleans or as strings. Only an explicit false or 'false' switches
 * something off, so a setting that is undefined counts as on.
 */
const isOff = (value: unknown) => value === false || value === 'false';

/** The bar of everything that can be done with a document. */
export default class DocumentViewerToolbar extends ActionToolbar<ToolbarOptions, Document> {
  /**
   * These fields use declare so that no initialiser is emitted for them. Their values are set in
   * preinitialize, which runs inside the base constructor, and a real field could be reset to
   * undefined once that constructor returns.
   */
  declare protected chooseLanguagesBeforeTranslation: boolean;
  /**
   * Set while the menu's markup is built and read when the share buttons are rendered, so the two
   * must happen in that order.
   */
  declare protected socialNetworkContainerAnchor?: string;
  declare private isTranslating?: boolean;
  /** Each pop-up is made when it is first asked for, once its code is there. */
  declare private popups: {
    activity?: ReturnType<DocumentViewerToolbar['mountActivity']>;
    basketList?: ReturnType<DocumentViewerToolbar['mountBasketList']>;
  };
  /** The dialog that offers the syntheses is open, or about to be. */
  declare private _isSynWindowOpened: boolean;
  declare private synthesisDialog?: Dialog;

  /**
   * Backbone calls this before initialize, so the state below exists by the time a listener or a
   * render needs it. The language setting is read once for each toolbar.
   */
  preinitialize(options?: ToolbarOptions) {
    super.preinitialize(options);
    this.chooseLanguagesBeforeTranslation = getConfig('documentsI18n.chooseLanguagesBeforeTranslation');
    this.popups = {};
    this._isSynWindowOpened = false;
  }

  modelEvents() {
    return { 'change:nbComments': 'updateCounts' };
  }

  initialize() {
    // The channel is shared by all toolbars on the page, so a message about another document is
    // ignored.
    this.listenTo(docToolbarChannel, 'synthesis:addSynthesis', (id: Id) => {
      if (this.isAbout(id)) void this.openSynWindow();
    });
    // This message names no document, so there is no isAbout check. The sections are kept in the
    // options, where offerSyntheses prefers them to the document's own.
    this.listenTo(docToolbarChannel, 'synthesis:update_sections', ({ rubriques }: { rubriques: string }) => {
      this.options.id_rubrique = rubriques;
      void this.openSynWindow();
    });
    // Rendering again, rather than updating counts alone, lets conditions and icons follow the
    // change too.
    this.listenTo(ventChannel, 'synthesisChange', (id: Id) => {
      if (this.isAbout(id)) this.render();
    });
    this.listenTo(this.model.get('attachments'), 'update reset', this.updateCounts);
    super.initialize();
  }

  /**
   * Rendering replaces the elements in which the pop-ups were mounted. Forgetting them makes the
   * next click mount new ones instead of showing one that is no longer in the page.
   */
  onBeforeRender() {
    super.onBeforeRender();
    this.popups = {};
  }

  protected isSmall(): boolean {
    // An explicit false counts as an answer too; the base class decides only when isNarrow is
    // undefined.
    return this.options.isNarrow ?? super.isSmall();
  }

  // What there is

  _buildActionObject(): void {
    // The name selects the translated label, and rest is spread last so that an entry could
    // override label or icon.
    const action = (name: string, iconName: string, rest: Partial<ToolbarAction>): ToolbarAction => ({
      label: t(`main:document-viewer.toolbar.${name}`),
      iconName,
      ...rest,
    });
    // Conditions and counts are functions, so they are evaluated when asked for and not while the
    // table is built. Methods passed by bare reference, such as isCapitalized, use this and
    // therefore rely on being called with the toolbar as this.
    this.actions = {
      [Consts.DOC_TOOLBAR_EDIT]: action('edit', 'pencil', {
        // Either right is enough: editing the document, or the separate permission to correct it.
        condition: () => this.canEditDocument() || this.model.get('permissions')?.correct === true,
        callback: () => commands.edit(this.model as CapitalizedDocument),
      }),
      [Consts.DOC_TOOLBAR_ATTACH]: action('attach', 'attach', {
        isPrimary: true,
        // The button can appear with a count of 0, when there are no attachments yet but videos
        // can be fetched.
        condition: () => this.model.getAttachmentCount() > 0 || canFetchVideos(this.model),
        count: () => this.model.getAttachmentCount(),
        // The toolbar owns no panels. This event, like those for highlighting and syntheses, is
        // answered by the parent view through its childViewEvents.
        callback: () => this.triggerMethod('toggle:attachments'),
      }),
      [Consts.DOC_TOOLBAR_HIGHLIGHT]: action('highlight', 'list-search', {
        callback: () => this.triggerMethod('toggle:highlight'),
      }),
      [Consts.DOC_TOOLBAR_SYNTHESIS]: action('synthesis', 'lightbulb', {
        condition: this.isCapitalized,
        count: this.countSyntheses,
        callback: () => this.triggerMethod('toggle:synthesis'),
        updateCallback: this.updateSynthesis,
      }),
      [Consts.DOC_TOOLBAR_COMMENTS]: action('comments', 'chat', {
        isPrimary: true,
        // The comparison with true means that absent permissions hide the button.
        condition: () => this.isCapitalized() && this.model.get('permissions')?.comments?.view === true,
        count: () => this.model.get('nbComments'),
        callback: () => this.options.controller?.scrollToComments({ toWrite: true }),
      }),
      // Only the classic pages have the means for these three.
      [Consts.DOC_TOOLBAR_EXPERT]: action('expert', 'clipboard-edit-outline', {}),
      [Consts.DOC_TOOLBAR_GEOLOC]: action('geoloc', 'location', {}),
      [Consts.DOC_TOOLBAR_READ]: action('read', 'eye', {}),
      [Consts.DOC_TOOLBAR_ADD_TO_BASKET]: action('add-to-basket', 'basket', {
        condition: () => this.isCapitalized() && checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT),
        callback: this.addToBasket,
      }),
      [Consts.DOC_TOOLBAR_TRANSLATE]: action('translate', 'translate', {
        isPrimary: true,
        condition: () => this.isCapitalized() && isTranslationOffered(this.canEditDocument()),
        callback: this.onClickTranslation,
      }),
      [Consts.DOC_TOOLBAR_ORIGINAL]: action('original', 'export', {
        condition: () => this.model.hasHTTPUrl(),
        callback: () => commands.openOriginal(this.model),
      }),
      [Consts.DOC_TOOLBAR_EXPORT]: action('export', 'download-alt', {
        condition: this.isCapitalized,
        customDotMenu: this.getExportEntries,
      }),
      [Consts.DOC_TOOLBAR_RECOMMEND]: action('recommend', 'share', {
        isPrimary: true,
        // Builds the whole list just to see whether it is empty. That may set
        // socialNetworkContainerAnchor again, but to the same value, as the id depends on the
        // document alone.
        condition: () => this.getRecommendEntries().length > 0,
        customDotMenu: this.getRecommendEntries,
      }),
      [Consts.DOC_TOOLBAR_DELETE]: action('delete', 'trash', {
        condition: this.canEditDocument,
        callback: () => commands.remove(this.model),
      }),
      [Consts.DOC_TOOLBAR_PRINT]: action('print', 'print', {
        condition: this.isCapitalized,
        callback: this.onClickPrint,
      }),
      [Consts.DOC_TOOLBAR_SOURCE_REPORT]: action('source-report', 'attention', {
        condition: () => Boolean(this.model.get('sourceKey')),
        callback: this._onClickSourceReport,
      }),
      [Consts.DOC_TOOLBAR_ACTIVITY]: action('activity', 'history', {
        condition: this.isCapitalized,
        callback: this.seeAllActivity,
      }),
    };
  }

  // The document

  canEditDocument(): boolean {
    return this.model.canBeEdited();
  }

  isCapitalized(): boolean {
    // A comparison of type names doesn't narrow the model for TypeScript, which is why callbacks
    // behind this condition cast it to CapitalizedDocument.
    return this.model.getType() === Consts.TYPE_CAPITALIZED_DOCUMENT;
  }

  protected isAbout(id: Id): boolean {
    // Compared as strings, so the number 12 and the string '12' mean the same document.
    return String(id) === String(this.model.id);
  }

  /** Whether the document comes from a SharePoint server that the search looks into. */
  isSharepoint(): boolean {
    const { options } = this.model;
    // Not every kind of model has idx among its options. Without a string there, the answer is
    // false and the configuration isn't consulted.
    const idx = 'idx' in options ? options.idx : undefined;
    return (
      typeof idx === 'string' && getQivConfigValue('metasearch', 'datasources', idx, 'type') === 'sharepoint'
    );
  }

  // Actions

  async onClickPrint(): Promise<void> {
    if (this.model instanceof CapitalizedDocument) await commands.print(this.model);
  }

  pdfExport(): Promise<void> {
    // The command takes a list of ids, so the single document is wrapped in one. The text is
    // exported in the language now selected.
    return commands.exportToPdf([this.model.id!], this.model.getSelectedLang());
  }

  wordExport(): Promise<void> {
    return commands.exportToWord([this.model.id!], this.model.getSelectedLang());
  }

  exportToSharepoint(): Promise<void> {
    return commands.exportToSharepoint(this.model.id!, this.model.getSelectedLang());
  }

  private getExportEntries(): CustomMenuEntry[] {
    // Pushing to SharePoint needs both the edit right and a first configured server that has
    // export set.
    const canPush =
      checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_EDIT) &&
      Boolean(getFirstExportInstance('sharepoint_servers')?.export);
    // The callbacks are looked up on the toolbar by the names held in Events. A search for a
    // method's name may not reveal this use, so check those constants before renaming an export
    // method.
    return [
      { label: t('diff:diff_export_pdf_document'), callback: this[Events.DOCUMENT_CALLBACK_PDF_EXPORT] },
      { label: t('diff:diff_export_document'), callback: this[Events.DOCUMENT_CALLBACK_WORD_EXPORT] },
      ...(canPush
        ? [
            {
              label: commands.getSharepointLabel(),
              callback: this[Events.DOCUMENT_CALLBACK_SHAREPOINT_EXPORT],
            },
          ]
        : []),
    ];
  }

  private getRecommendEntries(): CustomMenuEntry[] {
    // Answers a list of one entry or none, so that spreading it below leaves out what isn't
    // offered.
    const entry = (isOffered: boolean, label: string, callback: () => unknown) =>
      isOffered ? [{ label: t(label), callback }] : [];
    const isWanted = (name: 'recommendInMailer' | 'recommendInQiv') =>
      !isOff(getQivConfigValue('documentViewer', name));
    const inMailer = isWanted('recommendInMailer');
    const inQiv = isWanted('recommendInQiv');
    // For a document that isn't capitalized only the sharing entries remain. If sharing is off as
    // well, the list is empty and the recommend button is not offered.
    return [
      ...(this.isCapitalized()
        ? [
            ...entry(canRecommendInInbox(), 'diff:diff_recommend_in_inbox', this.recommendInInbox),
            ...entry(inMailer, 'diff:diff_recommend_in_mailer', this.recommendInMailer),
            ...entry(inQiv, 'diff:diff_recommend_in_qiv', this.recommendInQiv),
          ]
        : []),
      ...this.getShareEntries(),
    ];
  }

  recommendInMailer(): Promise<void> {
    return recommendInMailer(this.model as CapitalizedDocument);
  }

  recommendInQiv(): Promise<void> {
    return recommendByMail([this.model.id!]);
  }

  recommendInInbox(): Promise<void> {
    return recommendInInbox(this.model.id!);
  }

  // Sharing

  private canShare(): boolean {
    return Boolean(getQivConfigValue('documentViewer', 'shareOnSocialNetworks')?.length);
  }

  private getShareEntries(): CustomMenuEntry[] {
    // Three outcomes: nothing when sharing isn't configured, one native entry in the phone app for
    // a document with a web address, and otherwise a container for the share buttons. The phone
    // app gets that container too when the document has no such address.
    if (!this.canShare()) return [];
    if (isPhoneApp() && this.model.hasHTTPUrl()) {
      const label = t('main:articleReader.share_mobile');
      return [{ separator: true, label, callback: this._shareOnMobile }];
    }
    return [
      {
        separator: true,
        customContent: this._buildSocialNetworkShareContainer(),
        // The container must be in the page before the buttons can be rendered into it, hence the
        // work on show. The callback returns nothing, so a failure is caught and logged here.
        customContentOnShow: () => void this.displaySocialNetworkShareView().catch(console.error),
      },
    ];
  }

  _shareOnMobile(): void {
    const { title: subject, url } = this.model.attributes;
    phoneBridge().plugins.socialsharing?.shareWithOptions({ subject, url });
  }

  _buildSocialNetworkShareContainer(): Html {
    const { model } = this;
    // Type and id together keep the anchors of different documents apart; for id 42 it ends in
    // _42.
    this.socialNetworkContainerAnchor = `social-network-share_${model.getType()}_${model.id}`;
    const title = t(`main:articleReader.${isPhoneApp() ? 'share_mobile' : 'share_social_network'}`);
    return html`<div class="text-subtitle2">${title}</div>
      <div id="${this.socialNetworkContainerAnchor}"></div>`;
  }

  async displaySocialNetworkShareView(): Promise<void> {
    if (!this.canShare()) return;
    const Share = await loadShareButtons();
    new Share({
      hasUrl: this.model.hasHTTPUrl(),
      isPhoneApp: isPhoneApp(),
      anchor: this.socialNetworkContainerAnchor!,
      url: this.model.get('url'),
    }).render();
  }

  // Syntheses

  private countSyntheses(): number {
    // A missing count becomes 0, and a count that arrives as the string '3' becomes 3.
    return Number((this.model as CapitalizedDocument).get('nbAnnexes') ?? 0);
  }

  private updateSynthesis(): void {
    const key = Consts.DOC_TOOLBAR_SYNTHESIS;
    // Both sources must be empty. With a count of 0 but one annexe in the model, the button still
    // gets the th-list class.
    const isEmpty =
      this.countSyntheses() === 0 && !(this.model as CapitalizedDocument).get('annexes')?.length;
    this.buttons[key]?.el.classList.add(isEmpty ? 'th-large' : 'th-list');
    if (isEmpty) this.icons.lightbulb?.setStyleType(null);
  }

  /** Begins a synthesis of the document; answers whether it could. */
  newSynthese(): boolean {
    const title = getSynthesisTitle(this.model);
    // The configured section wins; otherwise the document's own are joined by colons, so 4 and 9
    // give 4:9. Without either, the string is empty and the reader is warned. Note that
    // offerSyntheses joins the same ids by commas.
    const section = getConfig('synthesis.default_section', getSectionIds(this.model).join(':'));
    if (!title || !section) {
      SnackBarModule().warning(t('main:synthesis.no-section'));
      return false;
    }
    const status = getConfig('synthesis.default_status', 'prepa');
    this.createSyntheseAndOpenWindow(title, section, 'syn', status);
    // True means that writing was started; its outcome isn't awaited here.
    return true;
  }

  createSyntheseAndOpenWindow(title: string, section: string, docType: string, status: string): void {
    writeSynthesis(this.model.id!, { title, section, type: docType, status });
  }

  /** Lets the reader choose a synthesis to which the document is added. */
  async openSynWindow(): Promise<void> {
    if (this._isSynWindowOpened) return;
    // Set before the first await, so that a second call while the syntheses are still loading
    // returns at once.
    this._isSynWindowOpened = true;
    const offering = SnackBarModule().attempt(() => this.offerSyntheses(), t('main:synthesis.failed'));
    // A falsy result means no dialog was opened, so its destroy event will never come to release
    // the flag. It is released here instead.
    if (!(await offering)) this._isSynWindowOpened = false;
  }

  ValidForm(): void {
    const id = (this.synthesisDialog?.childView as AddSynthesisView | undefined)?.getSelected();
    // Confirming without a choice adds nothing.
    if (id) addToSynthesis(this.model.id!, id);
  }

  private async offerSyntheses(): Promise<boolean> {
    // The list and the dialog's code are fetched side by side, since neither needs the other.
    const [synthese, Chooser] = await Promise.all([askSyntheses(), loadSynthesisChooser()]);
    if (this.isDestroyed()) return false;
    const { model } = this;
    // Syntheses that already contain the document; their ids are passed on below to be excluded
    // from the choice.
    const annexes = model instanceof CapitalizedDocument ? (model.get('annexes') ?? []) : [];
    this.synthesisDialog = new Dialog({
      title: t('main:synthesis.attach'),
      maxWidth: 700,
      confirmLabel: t('main:synthesis.validate'),
      childView: new Chooser({
        f_doc: model.id!,
        id_rubrique: this.options.id_rubrique ?? getSectionIds(model).join(','),
        title_article: getSynthesisTitle(model),
        synthese,
        excludeMySynthesis: annexes.map(({ id }) => id),
        create: () => this.newSynthese(),
      }),
      onConfirm: () => this.ValidForm(),
    });
    // From here on the flag follows the dialog: it falls when the dialog is destroyed, however it
    // was closed, and openSynWindow works again.
    this.listenTo(this.synthesisDialog, 'destroy', () => (this._isSynWindowOpened = false));
    return true;
  }

  // Pop-ups

  private mountActivity() {
    const capitalizedDocumentModel = this.model as CapitalizedDocument;
    return loadComponentInto(this, this.createPopupPlace(), loadActivity, { capitalizedDocumentModel });
  }

  /** It opens below its button, or below that of the menu which holds the action. */
  private mountBasketList() {
    const button = this.buttons[Consts.DOC_TOOLBAR_ADD_TO_BASKET] ?? this.buttons[DOT_MENU];
    // With neither button there is no place, and null is passed on below.
    const place = button?.el.parentElement?.appendChild(document.createElement('div'));
    return loadComponentInto(this, place ?? null, loadBasketList, {
      selectedCount: 1,
      selectedDocsId: [this.model.id!],
      inBasketContext: Boolean(mainChannel.request('states:isInContextOf', Consts.TYPE_MY_BASKETS)),
    });
  }

  async addToBasket(): Promise<void> {
    // The code is loaded first, and the place is looked up only then, so a render in between
    // doesn't leave the list under an old button. Two quick clicks share one list, because the
    // second finds popups.basketList already set.
    const mounting = loadBasketList().then(() => (this.popups.basketList ??= this.mountBasketList()));
    await openLate(mounting, (list) => list?.instance.show());
  }

  private createPopupPlace(): Element {
    // Appends a new element on each call; seeAllActivity keeps that to one for each render by
    // storing what was mounted.
    return this.el.querySelector('.js-toolbar-popups')!.appendChild(document.createElement('div'));
  }

  _onClickSourceReport(): Promise<void> {
    return commands.reportSource(this.model);
  }

  async seeAllActivity(): Promise<void> {
    const mounting = loadActivity().then(() => (this.popups.activity ??= this.mountActivity()));
    await openLate(mounting, (popup) => popup?.instance.show());
  }

  // Translation

  async onClickTranslation(): Promise<void> {
    const settings = getQivConfigValue('documentsI18n');
    // Translation starts only if it is configured and areTextsSaved gives a truthy answer for this
    // document.
    if (!settings || !(await areTextsSaved([this.model.id!]))) return;
    // The order matters: BASIC mode goes to the browser even if languages are meant to be chosen
    // first.
    if (settings.I18nMode === 'BASIC') this.triggerBasicTranslation();
    else if (this.chooseLanguagesBeforeTranslation) this.openDialogAndTriggerTranslation();
    else this.triggerDefaultTranslation();
  }

  triggerBasicTranslation(): void {
    translateInBrowser(this.model).catch(console.error);
  }

  openDialogAndTriggerTranslation(): void {
    openLate(this.getLanguageSelectorView(), (Selector) =>
      chooseLanguages(this.model as CapitalizedDocument, Selector),
    ).catch(console.error);
  }

  triggerDefaultTranslation(): void {
    const target = getQivConfigValue('documentsI18n', 'preferredLanguage');
    // This check is what stops a second request, since the button is only marked with
    // aria-disabled and still receives clicks.
    if (!target || this.isTranslating) return;
    this.setTranslating(true);
    mainChannel
      .request('store:capitalized-document:translate', {
        model: this.model as CapitalizedDocument,
        target,
        context: this,
        success: () => this.onTranslationSuccess(),
      })
      .always(() => this.setTranslating(false));
  }

  private setTranslating(isTranslating: boolean): void {
    this.isTranslating = isTranslating;
    this.showStatus(isTranslating ? t('main:document-viewer:translation.in-progress') : '');
    // A disabled button would drop the keyboard's focus.
    this.buttons[Consts.DOC_TOOLBAR_TRANSLATE]?.el.setAttribute('aria-disabled', String(isTranslating));
  }

  /** The view in which the languages are chosen. */
  getLanguageSelectorView(): Promise<LanguageSelector> {
    return loadLanguageSelector();
  }

  /** The viewer follows the document's translations by itself; classic pages don't. */
  onTranslationSuccess(): void {}
}

/**
 * Adds types to the channel's module and emits no code, so a message listed here has no effect
 * unless something listens for it.
 */
declare module '@/message-channels' {
  interface DocToolbarNotifications {
    /** The document is to be added to a synthesis. */
    'synthesis:addSynthesis'(documentId: Id): void;
    /** The sections of a synthesis, joined by commas. */
    'synthesis:update_sections'(choice: { rubriques: string }): void;
    'sidepopup:close'(): void;
  }
}

/**
 * Types for settings read in this toolbar. The two recommendation switches allow strings, which is
 * why isOff also compares with 'false'.
 */
declare module '@/lib/server-config' {
  interface ServerConfig {
    'documentsI18n.chooseLanguagesBeforeTranslation': boolean;
    /** Both ways to recommend a document are on offer unless they are switched off. */
    'documentViewer.recommendInMailer': boolean | string;
    'documentViewer.recommendInQiv': boolean | string;
    'synthesis.default_section': string;
  }
}
