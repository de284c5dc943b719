/*
 * Shows one document of a list as an article element and turns presses on it into a pick or an
 * opening message. For drawing, template passes the model through serializeOneModel, where
 * configuration, rights and the document's own flags are merged, and gives the result to
 * drawArticle. onRender then restores what the markup leaves out: the selected and picked classes,
 * the checkbox, the marked terms and the duplicate score. A click goes through handleClick to
 * selectArticle or handleTap, which report on ventChannel. Items share no fields; they stay in
 * step through their models, the collection's selection and the channels.
 */
import { Consts } from '@/consts';
import type DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import BasketArticle from '@/corvex/models/basket-article.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type { DocumentAttributes } from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { loadQivConfig } from '@/lib/helpers/helpers';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { displayDocDateByType } from '@/lib/helpers/helpers-templates';
import { getDefaultLangToDisplay } from '@/lib/helpers/helpers-text';
import { html, textOf } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { loadComponentInto } from '@/lib/load-component';
import { $, View, type AnyModel, type Collection, type Id } from '@/lib/mvc';
import type { StateIds } from '@/lib/navigation/graph';
import { opensElsewhere, selectsText } from '@/lib/navigation/links';
import type { NavigationResult } from '@/lib/navigation/requests';
import { isPhoneApp } from '@/lib/phone-bridge';
import { metasearchChannel, ventChannel } from '@/message-channels';
import { drawArticle, type ArticleData, type DisplayedFields, type DisplayMode } from './article-markup';

/** What a list of documents shows of each. The platform stores these names with its widgets. */
export interface ArticleConfig {
  display_author?: boolean;
  /**
   * One date flag out of the three is enough to show a date; which date it is follows from
   * displayDate, not from the flag that was set.
   */
  display_date_article?: boolean;
  display_date_publish?: boolean;
  display_date_capitalize?: boolean;
  display_discussion?: boolean;
  display_relevance?: boolean;
  display_extern_url?: boolean;
  use_only_extern_url?: boolean;
  display_section?: boolean;
  display_source?: boolean;
  display_domain?: boolean;
  display_images?: boolean;
  /**
   * When absent, the right "dupScore" decides; an explicit false hides the score even where that
   * right would allow it.
   */
  display_duplicates?: boolean;
}

export interface ArticleOptions {
  /** The documents of the list. */
  collection?: Collection<Document>;
  /** A press selects the document in place of opening it. */
  selectionMode?: boolean;
  /**
   * Keeps the checkboxes visible without changing a press, which still opens the document unless
   * selectionMode is on.
   */
  selectableItems?: boolean;
  /**
   * Replaces the default configuration as a whole. A field missing here counts as off and doesn't
   * fall back to its right, display_duplicates excepted.
   */
  configOptions?: ArticleConfig;
  /** "date_publish", "date_capitalization" …; the date of the article when none is named. */
  displayDate?: string;
  /**
   * Left undefined, neither the text nor the summary is drawn, but the status and the permalink
   * still may be.
   */
  displayMode?: DisplayMode;
  /** The summary is cut after so many characters; 0 doesn't cut it. */
  summaryMaxCharacters?: number;
  /** Shows the rank in the list and the number of readers. */
  display_nbReaders?: boolean;
  /**
   * Counts from 0. The rank is drawn only together with display_nbReaders.
   */
  articleIndex?: number;
  /**
   * With no terms or an empty list no highlighter is loaded, so entities in the text stay unmarked
   * too.
   */
  termsToHighLight?: readonly string[];
  contextIds?: StateIds;
  newsletterHistoryId?: Id;
}

/** Everything that documents of one kind or the other may have. */
type AnyDocumentAttributes = DocumentAttributes & {
  permalink?: string;
  nbAnnexes?: number | string;
  status?: string;
  relevance?: number | null;
  duplicates?: Collection<Document>;
};

/**
 * Both modules are imported dynamically, and only an item with a score to show or terms to mark
 * asks for them.
 */
const loadDuplicateSummary = lazy(
  () => import('@/corvex/components/document-viewer-generic/DuplicateSummary.vue'),
);
const loadHighlighter = lazy(
  () => import('@/corvex/components/document-highlighter/document-highlighter.controller'),
);

/** Documents that are picked for a common action are selected under this label. */
export const PICKED = 'readyForAction';

/**
 * One document in a list: the base of the items of all document lists. A subclass decides what is shown
 * (`getArticleConfig`, `getDisplayedFields`) and how a document opens (`handleTap`).
 */
export default class ArticleGeneric<O extends ArticleOptions = ArticleOptions> extends View<
  O,
  Document,
  Collection<Document>
> {
  /** The article of the basket, where the list shows one. */
  declare basketArticleModel?: BasketArticle;
  /**
   * Starts from the options and then follows MS_TOGGLE_CAPITALIZE, so read this field and not the
   * option.
   */
  declare selectionMode: boolean;
  /** Marks the title and the summary. */
  declare documentHighlighterController?: DocumentHighlighterController;

  initialize(options: O) {
    const { model } = this as { model: AnyModel };
    // A basket wraps its document. The swap has to come before initLangToDisplay, which reads
    // this.model at once, and it lets the other methods deal with a plain document.
    if (model instanceof BasketArticle) {
      this.basketArticleModel = model;
      this.model = model.get('article')!;
    }
    this.selectionMode = options.selectionMode ?? false;
    this.initLangToDisplay();
    this.followChannels();
  }

  tagName() {
    return 'article';
  }

  className() {
    return 'doclist-item';
  }

  /**
   * The switch for duplicates stands beside the containers, not inside one, so pressing it doesn't
   * reach handleClick and opens nothing.
   */
  events(): Record<string, string> {
    return {
      'click .doclist-item__container': 'handleClick',
      'click .doclist-item__duplicates-switch': 'onDuplicatesSwitch',
      'change .doclist-item-checkbox input': '_onCheckboxClick',
    };
  }

  /**
   * Picking and selecting only adjust classes and the checkbox; a changed text, comment count,
   * attachment or status draws the whole item again.
   */
  modelEvents() {
    return {
      [`selected:${PICKED} deselected:${PICKED}`]: '_renderActionSelected',
      'change:status': '_onStatusChange',
      'change:title change:summary change:nbComments attachmentDeleted': 'render',
      'change:selected': 'changeSelected',
    };
  }

  followChannels(): void {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, (result?: NavigationResult) =>
      this.followNavigation(result),
    );
    this.listenTo(ventChannel, Events.DOCUMENT_SELECTED, this.updateCheckBox_);
    // The message reaches the items of other lists as well; the comparison of ids leaves the
    // reaction to those that show this document.
    this.listenTo(ventChannel, Events.DOCLIST_SELECT_FIRST, (model: AnyModel) => {
      if (model.id === this.model.id) this.handleTap(this.model);
    });
    // The id may come as a number or a string, so 42 and "42" have to match.
    this.listenTo(ventChannel, 'synthesisChange', (id: Id) => {
      if (String(id) === String(this.model.id)) this.render();
    });
    this.listenTo(metasearchChannel, Consts.MS_TOGGLE_CAPITALIZE, (state: boolean) => {
      // Leaving the mode drops the pick as well, before the checkbox is hidden.
      if (!state) this.model.deselect(PICKED);
      this.selectionMode = state;
      this.toggleCheckbox(state);
    });
  }

  template() {
    const { model } = this;
    // Duplicates go through the same serialization as the main document, and the second argument
    // of drawArticle strips them of checkbox and text.
    const duplicates = this.getDuplicates();
    return html`${drawArticle(this.serializeOneModel(model))}
    ${
      duplicates.length > 0 &&
      html`<button type="button" class="doclist-item__duplicates-switch" aria-expanded="false">
          ${t('main:articleList.similarInfo')} (${duplicates.length})
          <i class="icon-angle-down" aria-hidden="true"></i>
        </button>
        <div class="doclist-item__duplicates hidden">
          ${duplicates.map((duplicate) => drawArticle(this.serializeOneModel(duplicate), true))}
        </div>`
    }`;
  }

  onRender() {
    // Each render brings back a hidden checkbox and unmarked text, so these steps must run every
    // time. The last two are not awaited: if one fails, the error is logged and the article stays
    // as drawn.
    this.changeSelected();
    this.updateCheckBox_();
    if (this.options.termsToHighLight?.length) this.highlightText().catch(console.error);
    this.showDuplicateScore().catch(console.error);
  }

  // What is shown

  getArticleConfig(): ArticleConfig {
    // Rights are checked against the item's main document, also while one of its duplicates is
    // being serialized.
    const rule = (field: string) => checkDocViewerFieldRight(field, this.model, 2);
    return (
      this.options.configOptions ?? {
        display_author: rule('author'),
        display_date_article: true,
        display_date_publish: false,
        display_date_capitalize: false,
        display_discussion: true,
        display_relevance: false,
        display_extern_url: false,
        use_only_extern_url: false,
        display_section: false,
        display_source: rule('source'),
        display_domain: rule('domain'),
        display_images: rule('thumbnail'),
      }
    );
  }

  getDisplayedFields(config: ArticleConfig): DisplayedFields {
    const rule = (field: string) => checkDocViewerFieldRight(field, this.model, 2);
    // Only the mode "title" drops the details; an undefined mode keeps them.
    const hasDetails = this.options.displayMode !== 'title';
    // The phone app gets the address as text and other surroundings get a link, so at most one of
    // the two flags is true here.
    const hasPermalink = hasDetails && rule('permalink');
    return {
      displayAuthor: config.display_author,
      displaySource: config.display_source,
      displayDiscussion: config.display_discussion,
      displayDomain: config.display_domain,
      displayPermalink: hasPermalink && !isPhoneApp(),
      displayPermalinkNoLink: hasPermalink && isPhoneApp(),
      displayStatus: hasDetails && rule('status'),
      displayThumbnail: config.display_images,
      displayDuplicateSummary: this.options.configOptions?.display_duplicates ?? rule('dupScore'),
    };
  }

  serializeOneModel(model: Document): ArticleData {
    // The index 0 becomes rank 1, which also keeps the first rank from being taken as missing in
    // the markup. An undefined index stays undefined.
    const { articleIndex, displayDate = '', displayMode, display_nbReaders } = this.options;
    const config = this.getArticleConfig();
    const attributes: AnyDocumentAttributes = model.attributes;
    const hasDate =
      config.display_date_article || config.display_date_publish || config.display_date_capitalize;
    const sourceLabel = model.getForDisplay('sourceLabel');
    const domain = model.getForDisplay('domain');
    const isSynthesis = attributes.docType === Consts.TYPE_SYNTHESIS;
    // The document's own flags come last and win: displayAuthor false on a document hides the
    // author even if the configuration shows it.
    const fields = { ...this.getDisplayedFields(config), ...pickFlags(attributes) };
    const dateToDisplay = Boolean(hasDate) && displayDocDateByType(displayDate, model);
    // A flag without a label counts as off. Otherwise displaySourceOrDomainOrDate would ask for a
    // line with nothing in it.
    const displaySource = Boolean(fields.displaySource && sourceLabel);
    const displayDomain = Boolean(fields.displayDomain && domain);
    // Later keys win: raw attributes first, then the flags, then the values worked out here. An
    // nbAnnexes of "3" gives 3, and a missing one parses to NaN and ends as 0.
    return {
      ...attributes,
      ...fields,
      // They follow the language that is shown.
      title: model.get('title'),
      address: this.getAddress(model),
      body: model.get('body'),
      displaySource,
      displayDomain,
      status: attributes.status || Consts.ARTICLE_UNPROCESSED_INDEX,
      dateToDisplay,
      author: authorOf(model),
      thumbnail: attributes.thumbnails?.length ? attributes.thumbnails[0] : attributes.thumbnail,
      domain: model.getForDisplay('server') || domain,
      sourceLabel,
      permalink: attributes.permalink ?? attributes.url,
      displayMode,
      commentsCount: attributes.nbComments ?? 0,
      attachmentCount: model.getAttachmentCount(),
      synthesisCount: Number.parseInt(String(attributes.nbAnnexes), 10) || 0,
      summary: this.cutSummary(textOf(model.get('summary'))),
      annexClass: isSynthesis ? 'doc-text-inv' : 'lightbulb',
      isSynthesis,
      display_nbReaders,
      nbReaders: attributes.nbReaders ?? 0,
      articleIndex: articleIndex === undefined ? undefined : articleIndex + 1,
      displaySourceOrDomainOrDate: Boolean(
        display_nbReaders ||
        displaySource ||
        displayDomain ||
        dateToDisplay ||
        fields.displayDuplicateSummary,
      ),
    };
  }

  /** A score comes with the list: asking for those of all rows would take too many requests. */
  private async showDuplicateScore(): Promise<void> {
    const { model } = this;
    const place = this.el.querySelector('.js-duplicate-summary');
    // The placeholder exists only where displayDuplicateSummary was on when drawing; a score of 0
    // or none leaves it empty.
    if (!place || !(model instanceof CapitalizedDocument) || !model.get('duplicateScore')) return;
    await loadComponentInto(this, place, loadDuplicateSummary, { documentModel: model, size: '20px' });
  }

  /** Marks what the reader searched for, and what the platform knows of the text. */
  async highlightText(): Promise<void> {
    const { termsToHighLight } = this.options;
    if (!termsToHighLight) return;
    await loadQivConfig();
    const Controller = await this.whileAlive(loadHighlighter());
    // The model and the elements are looked up after the waits, so the marks go onto the markup
    // that is in place by then.
    const { model } = this;
    const mark = (selector: string, highlightEntities: boolean) => {
      const textContainer = $(this.el).find(selector);
      // The display mode decides which parts were drawn. In the mode "summary" there is no body,
      // so the second call below does nothing.
      if (textContainer.length === 0) return undefined;
      const terms = model.get('analysisTerms');
      const highlighter = new Controller({ searchTerms: termsToHighLight, terms, model, highlightEntities });
      this.own(highlighter, selector);
      highlighter.initHighlight({ textContainer });
      return highlighter;
    };
    // Entities bring links, for which a button and a text that is cut off have no place.
    this.documentHighlighterController = mark('.js-article-title, .doclist-item__summary', false);
    // This highlighter is not kept in documentHighlighterController, which holds the one for title
    // and summary.
    mark('.doclist-item__body', true);
  }

  // Opening

  handleClick(event: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>): void {
    const { currentTarget, target } = event;
    // The checkbox has its own change handler and links such as the permalink lead elsewhere; both
    // need their default action, which preventDefault below would cancel.
    if (target.closest('.doclist-item-checkbox, a:not(.js-article-title)')) return;
    if (selectsText(event, currentTarget)) return;
    // Where getAddress gives nothing, the title is a button and the link passed here is null.
    if (opensElsewhere(event, currentTarget.querySelector('a.js-article-title'))) return;
    // From here on the view handles the press itself, so the title's link must not load its
    // address as well.
    event.preventDefault();
    // Comes before the look at duplicateId: in this mode a press on a duplicate picks or drops the
    // main document.
    if (this.selectionMode) {
      this.selectArticle();
      return;
    }
    // Only duplicates carry this attribute, and it is a string, hence the String(id) in the
    // search. An id that is no longer among the duplicates opens nothing.
    const { duplicateId } = currentTarget.dataset;
    const document =
      duplicateId === undefined
        ? this.model
        : this.getDuplicates().find(({ id }) => String(id) === duplicateId);
    if (document) this.handleTap(document);
  }

  /** The address of the document's own page, for those who open it in another tab. */
  getAddress(_model: Document): string | undefined {
    // Without an address drawArticle makes the title a button. A subclass that returns one, as
    // LinkedArticle does, gets a real link.
    return undefined;
  }

  /**
   * Only announces the document; navigation is left to listeners and subclasses. The key
   * newsletterHistoryId is left out of the message when there is no such id.
   */
  handleTap(model: Document): void {
    // A swipe ends with a click.
    if (this.el.classList.contains('dragging')) return;
    const { contextIds, newsletterHistoryId } = this.options;
    ventChannel.trigger(Events.DOCUMENT_CLICKED, {
      model,
      contextIds,
      ...(newsletterHistoryId && { newsletterHistoryId }),
    });
  }

  onDuplicatesSwitch(): void {
    this.toggleDuplicatesContainer();
  }

  toggleDuplicatesContainer(_event?: unknown, isShown?: boolean): void {
    const container = this.el.querySelector('.doclist-item__duplicates');
    const button = this.el.querySelector('.doclist-item__duplicates-switch');
    if (!container || !button) return;
    // An undefined second argument makes toggle flip the class, and the result tells whether it is
    // now present. On the first press "hidden" goes away, the result is false, aria-expanded
    // becomes "true" and the arrow points up.
    const isHidden = container.classList.toggle('hidden', isShown === undefined ? undefined : !isShown);
    button.ariaExpanded = String(!isHidden);
    const arrow = button.querySelector('i')!;
    arrow.classList.toggle('icon-angle-down', isHidden);
    arrow.classList.toggle('icon-angle-up', !isHidden);
  }

  // Selection

  /** Shows whether the document is the one that is open. */
  changeSelected(): void {
    // The attribute "selected" means open and is independent of the label PICKED, so a document
    // can be both.
    const isSelected = Boolean((this.model as AnyModel).get('selected'));
    this.el.classList.toggle('selected', isSelected);
  }

  /** Picks the document for a common action, or drops it. */
  selectArticle(): void {
    // The model changes first because listeners count the picks again. With the first pick the
    // count goes from 0 to 1, and the items sharing that collection show their checkboxes.
    this.model.toggleSelected(PICKED);
    ventChannel.trigger(Events.DOCUMENT_SELECTED);
  }

  toggleCheckbox(isShown: boolean): void {
    this.el.querySelector('.doclist-item-checkbox')?.classList.toggle('hidden', !isShown);
  }

  updateCheckBox_(): void {
    // An item without a collection counts no picks, so its checkbox depends on the mode and the
    // option alone.
    const picked = this.collection?.selection(PICKED).length ?? 0;
    this.toggleCheckbox(this.selectionMode || Boolean(this.options.selectableItems) || picked > 0);
    this._renderActionSelected();
  }

  _renderActionSelected(): void {
    // The model decides and the box follows. Setting checked from code fires no change event, so
    // this doesn't lead back to _onCheckboxClick.
    const isPicked = this.model.isSelected(PICKED);
    this.el.classList.toggle('ready-for-action', isPicked);
    const box = this.el.querySelector<HTMLInputElement>('.doclist-item-checkbox input');
    if (box) box.checked = isPicked;
  }

  _onCheckboxClick(): void {
    this.selectArticle();
  }

  _onStatusChange(): void {
    this.render();
  }

  initLangToDisplay(): void {
    const { model } = this as { model: AnyModel };
    // A language that is already set stays, so a reader's choice survives when another item is
    // made for the same model.
    if (model.get('translations') && !model.get('lastDisplayedLanguage')) {
      model.set('lastDisplayedLanguage', getDefaultLangToDisplay(model));
    }
  }

  private getDuplicates(): Document[] {
    return (this.model.attributes as AnyDocumentAttributes).duplicates?.models ?? [];
  }

  private cutSummary(summary: string): string {
    const { summaryMaxCharacters: length = 0 } = this.options;
    // The ellipsis comes on top of the limit: with 5, "abcdefg" becomes "abcde…", while "abcde"
    // stays whole.
    return length > 0 && summary.length > length ? `${summary.slice(0, length)}…` : summary;
  }

  private followNavigation(result?: NavigationResult): void {
    const types: unknown[] = [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];
    // Navigation to anything but a document leaves the selection as it was.
    if (!result || !types.includes(result.type)) return;
    const { cfg, data } = result.currentContext;
    // LinkedArticle sends the pressed model along as shortModel; without it the data of the new
    // state tells which document is open.
    const shown = (cfg as { shortModel?: AnyModel }).shortModel ?? (data as AnyModel | undefined);
    // Also clears the mark on items whose document isn't the open one; the change event then
    // updates the class.
    (this.model as AnyModel).set('selected', shown?.id === this.model.id);
  }
}

/** A document may say itself which of its fields are shown. */
function pickFlags(attributes: object): Partial<DisplayedFields> {
  // The capital after "display" is required: displayAuthor passes, display_nbReaders doesn't.
  return Object.fromEntries(Object.entries(attributes).filter(([name]) => /^display[A-Z]/.test(name)));
}

/** A short message is signed with its writer's account. */
function authorOf(document: Document): string {
  const [account, name] = [document.getForDisplay('author'), document.getForDisplay('authorName')];
  if (document.get('docType') !== Consts.TYPE_TWEET || !account) return account;
  return name ? `${name} (@${account})` : `@${account}`;
}

/**
 * Gives the messages sent and heard here their argument types; a change to a payload has to be
 * made here and at its triggers together.
 */
declare module '@/events' {
  interface EventPayloads {
    /** The user opens a document of a list. */
    [Events.DOCUMENT_CLICKED](clicked: {
      model: Document;
      contextIds?: StateIds;
      termsToHighLight?: readonly string[];
      newsletterHistoryId?: Id;
    }): void;
    /** A document was picked for a common action, or dropped. */
    [Events.DOCUMENT_SELECTED](): void;
    /** The item of this document opens it. */
    [Events.DOCLIST_SELECT_FIRST](model: AnyModel): void;
  }
}
