/*
 * Draws a document's descriptive fields as labelled rows, as far as the field rights allow. The
 * rights are asked once, at the start, and become flags; `serializeData` joins them with the
 * model's values and counts them for each row, and `template` leaves out what is empty. Some
 * fields are drawn as bare placeholders, which `onRender` fills with child views and loaded
 * components. A subscription to the store keeps the section chips in step with changes saved
 * elsewhere, and has to be ended with the view.
 */
import { Consts } from '@/consts';
import { showEditableRelevance } from '@/corvex/helpers/actions/popups';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type { DocumentAttributes } from '@/corvex/models/documents/document.model';
import store, { type ActionDone } from '@/corvex/state-modules/store';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { checkDocViewerFieldRight, type DisplayPreference } from '@/lib/helpers/helpers-rights';
import { capitalizeName } from '@/lib/helpers/helpers-string';
import {
  displayDocDateByType,
  displayMood,
  displayProgressBar,
  displayTruth,
  getStateIcon,
  getStateLabel,
} from '@/lib/helpers/helpers-templates';
import { html, safeUrl, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { loadComponentInto } from '@/lib/load-component';
import { $, View, type Id } from '@/lib/mvc';
import FakeLevelSelector from '@/corvex/components/fake-level/fake-level-selector/fake-level-selector.view';
import type DocumentGenericController from '@/corvex/components/document-viewer-generic/document-generic.controller';
import DocumentSummaryView from './document-summary.view';

const loadDuplicateSummary = lazy(
  () => import('@/corvex/components/document-viewer-generic/DuplicateSummary.vue'),
);
const loadSections = lazy(
  () => import('@/corvex/components/rubrique/rubrique-chip/DocumentRubriqueChips.vue'),
);

export interface DocumentMetadataOptions {
  controller?: DocumentGenericController;
  /** The place whose field rights count. */
  displayPreference: DisplayPreference;
  /** What a byline tells stands elsewhere on the page. */
  hasByline?: boolean;
}

/** The fields of a document by the names under which the platform allows them. */
const FIELDS = {
  summary: 'displaySummary',
  thumbnail: 'displayThumbnail',
  qivRank: 'displayQivrank',
  author: 'displayAuthor',
  authorComment: 'displayAuthorComment',
  collectWeight: 'displayCollectWeight',
  dateCapitalized: 'displayDateCapitalized',
  dateCreation: 'displayDateCreation',
  dateExpire: 'displayDateExpire',
  datePublication: 'displayDatePublication',
  dateValidation: 'displayDateValidation',
  domain: 'displayDomain',
  dupScore: 'displayDuplicateSummary',
  hashtags: 'displayHashtags',
  mood: 'displayMood',
  permalink: 'displayPermalink',
  rubriques: 'displayRubriques',
  relevance: 'displayRelevance',
  source: 'displaySource',
  status: 'displayStatus',
  truth: 'displayTruth',
} as const;

/**
 * These are keys of `FIELDS`, not flags. With `hasByline` they are switched off whatever the
 * rights say.
 */
const IN_BYLINE = ['summary', 'thumbnail', 'author', 'dateCreation', 'domain', 'source'];

type Flag = (typeof FIELDS)[keyof typeof FIELDS];
export type DisplayedFields = Record<Flag, boolean> & { model: Document };

/** What the block draws. */
export interface MetadataRecord extends Partial<DocumentAttributes>, Record<Flag, boolean> {
  status?: string;
  permalink?: string;
  /** The triage state; only some applications show it. */
  displayState?: boolean;
  /**
   * At most one of the two hashtag flags is true: preference 1 puts the hashtags above the rows,
   * other preferences put them at the end.
   */
  displayHashtagsTop: boolean;
  displayHashtagsBottom: boolean;
  /**
   * The two truth flags exclude each other as well; the configuration decides between the level
   * selector and the plain value out of 4.
   */
  displayTruthFakeLevel: boolean;
  displayOldTruth: boolean;
  // How many fields each row holds
  numberAuthorInfo: number;
  numberDates: number;
  secondaryNumberDates: number;
  numberClassification: number;
  numberUserEvaluations: number;
  weights: number;
  numberURLSource: number;
}

/**
 * Turns flags into a row's length: `count(true, false, true)` is 2. A length of 0 drops the whole
 * row.
 */
const count = (...flags: boolean[]) => flags.filter(Boolean).length;

/** A tweet is known by who wrote it. */
function tweetTitle(document: Document): string {
  const name = document.getForDisplay('authorName');
  const login = document.getForDisplay('author');
  return name ? `${name} (@${login})` : `@${login}`;
}

/** The descriptive fields of a document, as far as the platform allows them here. */
export default class DocumentMetadataView<
  O extends DocumentMetadataOptions = DocumentMetadataOptions,
> extends View<O, Document> {
  declare controller?: DocumentGenericController;
  declare private displayedFields: DisplayedFields;
  /**
   * Set once the chips have loaded. Until then a change of sections has nothing to update, and the
   * optional calls pass over it.
   */
  declare private updateSections?: (ids: Id[]) => void;
  declare private stopFollowing: () => void;

  /**
   * The flags are worked out here and not on each render, so a view that is rendered again keeps
   * the rights it began with.
   */
  initialize({ controller }: O) {
    this.controller = controller;
    this.displayedFields = this.getDisplayedFields();
    this.stopFollowing = store.subscribeAction((action) => this.followSections(action));
  }

  className() {
    return 'document-metadata-block';
  }

  /**
   * The template leaves these elements out when their field isn't shown, so each region must
   * tolerate a missing one.
   */
  regions() {
    return {
      relevance: { el: '.js-relevance', allowMissingEl: true },
      fakeLevel: { el: '.js-truth', allowMissingEl: true },
      summary: { el: '.js-summary', allowMissingEl: true },
    };
  }

  getDisplayedFields(): DisplayedFields {
    const { model } = this;
    const { displayPreference, hasByline } = this.options;
    // Builds pairs such as `['displayMood', true]`. The byline is tested first, so no right is
    // asked for a field that it already covers.
    const flags = Object.entries(FIELDS).map(([field, flag]) => [
      flag,
      !(hasByline && IN_BYLINE.includes(field)) && checkDocViewerFieldRight(field, model, displayPreference),
    ]);
    return { ...(Object.fromEntries(flags) as Record<Flag, boolean>), model };
  }

  /**
   * Gathers everything the template reads. The order of the spreads matters: later entries win, so
   * the display values replace the raw attributes, and the checked `displayCollectWeight` replaces
   * the plain right.
   */
  serializeData(): MetadataRecord {
    const { model } = this;
    // Takes the model out of the flags, so that it doesn't end up in the record as a field.
    const { model: _model, ...flags } = this.displayedFields;
    const attributes = model.toJSON() as Partial<DocumentAttributes>;
    const isTweet = attributes.docType === Consts.TYPE_TWEET;
    const isTop = this.options.displayPreference === 1;
    // A missing weight becomes an empty string and parses to NaN, and -1 counts as no weight; both
    // hide the field. A weight of 0 is a value and stays.
    const weight = Number.parseInt(String(attributes.collectWeight ?? ''), 10);
    const displayCollectWeight = flags.displayCollectWeight && !Number.isNaN(weight) && weight !== -1;
    const hasFakeLevel = this.hasTruthFakeLevel();
    return {
      ...attributes,
      ...flags,
      displayCollectWeight,
      author: model.getForDisplay('author'),
      authorName: model.getForDisplay('authorName'),
      sourceLabel: model.getForDisplay('sourceLabel'),
      url: model.getForDisplay('url'),
      domain: isTweet
        ? model.getForDisplay('url')
        : model.getForDisplay('server') || model.getForDisplay('domain'),
      ...(isTweet && {
        title: tweetTitle(model),
        thumbnail: attributes.thumbnails?.[0] ?? attributes.thumbnail,
      }),
      displayHashtagsTop: flags.displayHashtags && isTop,
      displayHashtagsBottom: flags.displayHashtags && !isTop,
      displayTruthFakeLevel: flags.displayTruth && hasFakeLevel,
      displayOldTruth: flags.displayTruth && !hasFakeLevel,
      numberAuthorInfo: count(flags.displayAuthor, flags.displayAuthorComment),
      numberDates: count(
        flags.displayDateCapitalized,
        flags.displayDateCreation,
        flags.displayDatePublication,
      ),
      secondaryNumberDates: count(flags.displayDateValidation, flags.displayDateExpire),
      numberClassification: count(flags.displayStatus, flags.displayRubriques),
      numberUserEvaluations: count(
        flags.displayMood,
        flags.displayRelevance,
        flags.displayTruth,
        flags.displayDuplicateSummary,
      ),
      weights: count(flags.displayQivrank, displayCollectWeight),
      numberURLSource: count(flags.displayDomain, flags.displaySource),
    };
  }

  /**
   * The elements whose class starts with `js-`, and `.tags`, are what `onRender` and its helpers
   * look for. Renaming one here silently leaves that part empty, since the helpers skip a place
   * they can't find. A truth of 0 is still shown, because the test is for 0 or more and not for a
   * truthy number.
   */
  template(): HtmlValue {
    const data = this.serializeData();
    const { model } = this;
    // Yields false for a field that isn't shown, which `row` filters out.
    const date = (type: string, isShown: boolean) => isShown && displayDocDateByType(type, model, true);
    const tags = html`<div class="tags"></div>`;
    return html`${data.displayHashtagsTop && tags}
      ${row(
        data.numberAuthorInfo,
        field('author', data.displayAuthor && capitalizeName(data.authorName || data.author || '')),
        field(
          'authorComment',
          data.displayAuthorComment &&
            data.authorComment &&
            html`<div class="js-author-comment"><q>${data.authorComment}</q></div>`,
        ),
      )}
      ${row(
        data.numberDates,
        date('date_article', data.displayDateCreation),
        date('date_capitalization', data.displayDateCapitalized),
        date('date_publish', data.displayDatePublication),
      )}
      ${row(
        data.secondaryNumberDates,
        date('date_validation', data.displayDateValidation),
        date('date_expire', data.displayDateExpire),
      )}
      ${row(
        data.numberClassification,
        field(
          'section',
          data.displayRubriques && this.hasSections() && html`<div class="js-sections"></div>`,
        ),
        field(
          'status',
          data.displayStatus &&
            data.status &&
            html`<span class="document-status status-${data.status}">${t(`diff:diff_${data.status}`)}</span>`,
        ),
        field(
          'state',
          data.displayState &&
            data.state &&
            html`<span class="state-${data.state}">
              <i class="icon ${getStateIcon(data.state)}" aria-hidden="true"></i> ${getStateLabel(data.state)}
            </span>`,
        ),
      )}
      ${row(
        data.numberUserEvaluations,
        field(
          'relevance',
          data.displayRelevance && this.isCapitalized() && html`<div class="js-relevance"></div>`,
        ),
        field(
          'truth',
          data.displayOldTruth &&
            (data.truth ?? -1) >= 0 &&
            html`<span class="document-truth">${displayTruth(data.truth!)} ${data.truth} / 4</span>`,
        ),
        field('truth', data.displayTruthFakeLevel && html`<div class="js-truth"></div>`),
        field('mood', data.displayMood && Boolean(data.mood) && displayMood(data.mood!)),
        field(
          'duplicate',
          data.displayDuplicateSummary &&
            this.isCapitalized() &&
            this.hasDuplicatesToShow() &&
            html`<div class="js-duplicates"></div>`,
        ),
      )}
      ${row(
        data.weights,
        field('qivRank', data.displayQivrank && displayProgressBar(data.weight)),
        field('collectWeight', data.displayCollectWeight && displayProgressBar(data.collectWeight)),
      )}
      ${row(
        data.numberURLSource,
        field(
          'originalDocument',
          data.displayDomain &&
            data.domain &&
            html`<a href="${data.url}" target="_blank" rel="noopener noreferrer">${data.domain}</a>`,
        ),
        field('bookmark', data.displaySource && data.sourceLabel),
      )}
      ${row(
        count(data.displayPermalink),
        field(
          'permaLink',
          data.permalink &&
            html`<a class="js-permalink" href="${safeUrl(data.permalink)}">${data.permalink}</a>`,
        ),
      )}
      <div class="document-metadata-block__summary">
        ${data.displayThumbnail && data.thumbnail && html`<img src="${safeUrl(data.thumbnail)}" alt="" loading="lazy" />`}
        ${data.displaySummary && html`<div class="js-summary" dir="auto"></div>`}
      </div>
      ${data.displayHashtagsBottom && tags}`;
  }

  /**
   * Fills the placeholders. Hashtags, truth level and summary are put in at once; relevance,
   * sections and duplicates arrive later and may find the view gone.
   */
  onRender() {
    this.displayHashtags();
    this.displayTruthFakeLevel();
    const parts = Promise.all([
      this.displayRelevance(),
      this.displayRubriques(),
      this.displayDuplicateSummary(),
    ]);
    // The controller gets the promise of all three parts, so whoever waits for the page to be
    // complete waits for them too. Without a controller a failure is merely logged.
    if (this.controller) this.controller.waitFor(parts);
    else parts.catch(console.error);
    if (this.find('.js-summary'))
      this.showChildView('summary', new DocumentSummaryView({ model: this.model }));
  }

  /**
   * The store outlives this view. Without this call it would go on notifying a destroyed one.
   */
  onBeforeDestroy() {
    this.stopFollowing();
  }

  /**
   * The author's comment and the summary are the parts in which search terms may be marked. Either
   * may be absent; the result is then smaller or empty.
   */
  getMarkableElements(): JQuery {
    return $(this.el).find('.js-summary, .js-author-comment');
  }

  /** Whether the truth of documents has its six named levels. */
  hasTruthFakeLevel(): boolean {
    return Boolean(getQivConfigValue('documentViewer', 'fakeLevelActivated'));
  }

  /**
   * Other kinds of document are passed over, and their `.tags` element stays empty.
   */
  displayHashtags(): void {
    const { model } = this;
    const place = this.find('.tags');
    if (!place || !(model instanceof CapitalizedDocument)) return;
    place.innerHTML =
      html`${model.get('hashtags').map((hashtag) => html`<span class="hashtag">#${hashtag.get('value')}</span> `)}`.text;
  }

  async displayRelevance(): Promise<void> {
    if (!this.find('.js-relevance')) return;
    const view = await showEditableRelevance(this.model);
    // The view was fetched asynchronously, so both the parent and the place are checked again. If
    // either has gone, the new view has no owner and is destroyed here.
    if (!this.isDestroyed() && this.find('.js-relevance')) this.showChildView('relevance', view);
    else view.destroy();
  }

  /**
   * Loads the chips and keeps a way to change them. Edit rights decide both whether a chip can be
   * clicked and whether it can be removed.
   */
  async displayRubriques(): Promise<void> {
    const { model } = this;
    const canEdit = model.hasEditRights();
    const known = model instanceof CapitalizedDocument ? model.get('rubriques') : undefined;
    const chips = await loadComponentInto(this, this.find('.js-sections'), loadSections, {
      // With their names they show at once.
      rubriques: known?.map((section) => ({ id: section.id!, name: section.get('name') })),
      rubriquesIds: sectionIds(model),
      documentId: model.id,
      clickable: canEdit,
      removable: canEdit,
      'onDocument:rubriques:changed': (ids: Id[]) => this.updateSections?.(ids),
    });
    // After a change only the ids are known. The names given at first are withdrawn, as they would
    // describe the old selection.
    if (chips) this.updateSections = (rubriquesIds) => chips.update({ rubriques: undefined, rubriquesIds });
  }

  /**
   * Unlike the section chips, the selector takes its right from `permissions.edit`, and only an
   * exact `true` makes it editable.
   */
  displayTruthFakeLevel(): void {
    if (!this.find('.js-truth')) return;
    const options = {
      remoteProcess: true,
      documentId: this.model.id!,
      editable: this.model.get('permissions')?.edit === true,
    };
    this.showChildView('fakeLevel', new FakeLevelSelector(options));
  }

  async displayDuplicateSummary(): Promise<void> {
    await loadComponentInto(this, this.find('.js-duplicates'), loadDuplicateSummary, {
      dataOptions: this.options,
      documentModel: this.model as CapitalizedDocument,
    });
  }

  /** Nobody votes on a document that was only found, or compares it with others. */
  private isCapitalized(): boolean {
    return this.model.getType() !== Consts.TYPE_INDEXED_DOCUMENT;
  }

  /** Who may change the document finds its other addresses there, too. */
  private hasDuplicatesToShow(): boolean {
    const { model } = this;
    // For a reader without edit rights a score of 0 hides the summary. A score that isn't set
    // differs from 0 and lets it show.
    return (
      model.hasEditRights() || (model instanceof CapitalizedDocument && model.get('duplicateScore') !== 0)
    );
  }

  private hasSections(): boolean {
    return sectionIds(this.model).length > 0;
  }

  /** Somebody saved the sections of a document, in whichever place. */
  private followSections({ type, payload }: ActionDone): void {
    // The subscription delivers every action of the store, so those of other kinds end here.
    if (type !== 'rubriques/submitDocumentSetRubriques') return;
    const { documentId, rubriquesIds } = payload as { documentId: Id; rubriquesIds: Id[] };
    // Compared as strings, so that 12 and "12" count as the same document.
    if (String(documentId) === String(this.model.id)) this.updateSections?.(rubriquesIds);
  }

  private find(selector: string): Element | null {
    return this.el.querySelector(selector);
  }
}

/**
 * Gives an empty list for a document that isn't capitalized, which also keeps its section field
 * out of the page.
 */
function sectionIds(document: Document): Id[] {
  return document instanceof CapitalizedDocument ? document.get('rubriques').map(({ id }) => id!) : [];
}

/** A field with its label; one without a value is left out. */
function field(name: string, value: HtmlValue): HtmlValue {
  // Empty strings, false, null, undefined and 0 all count as no value. Callers pass a finished
  // template where a zero should be seen.
  if (!value) return false;
  return html`<div>
    <div class="metadatum-label">${t(`main:articleReader.${name}`)}</div>
    <div class="metadatum-value">${value}</div>
  </div>`;
}

/**
 * Joins finished fields into one row. Both tests are needed: `length` says whether the rights
 * allow a field here, `shown` whether one has a value. With two fields allowed and neither filled,
 * `length` is 2 but no row is drawn.
 */
function row(length: number, ...fields: HtmlValue[]): HtmlValue {
  // A template can be truthy and yet come out as an empty text, hence the second test on the
  // string.
  const shown = fields.filter((value) => value && String(value));
  return length > 0 && shown.length > 0 && html`<div class="document-metadata-block__row">${shown}</div>`;
}
