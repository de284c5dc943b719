import { Consts, type TypeName } from '@/consts';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { type AnyModel, View, type ViewClass } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import GenericListView, { type GenericListOptions } from '@/corvex/components/generic-list/generic-list.view';
import ArticleGeneric, { type ArticleConfig, type ArticleOptions } from './article-generic.view';

export interface DocumentListOptions extends GenericListOptions<Document> {
  /** The first ones are shown in full, the next ones with their summary, the others by their title. */
  limitFull?: number;
  limitSummary?: number;
  configOptions?: ArticleConfig;
  newsletterHistoryId?: ArticleOptions['newsletterHistoryId'];
  /** What an empty list says. */
  emptyViewLabel?: string;
}

class EmptyDocumentList extends View<{ label: string }> {
  className() {
    return 'document-list__empty';
  }

  template() {
    return html`${t(this.options.label)}`;
  }
}

/** The documents of a search, a widget, a basket: the base of the applications' own lists. */
export default class DocumentListGeneric<
  O extends object = object,
  V extends ArticleGeneric = ArticleGeneric,
> extends GenericListView<O & DocumentListOptions, Document, V> {
  /** Whoever waits for the list to be drawn, such as a page to be printed, hears it from the list itself. */
  static sayIsReady = true;

  declare limitFull?: number;
  declare limitSummary?: number;

  preinitialize(options: O & DocumentListOptions) {
    super.preinitialize(options);
    this.limitFull = options.limitFull;
    this.limitSummary = options.limitSummary;
  }

  className() {
    return `generic-list document-list ${this.options.componentContext ? '' : 'scrollable'}`;
  }

  childView(_model: AnyModel): ViewClass {
    return ArticleGeneric;
  }

  emptyView() {
    return this.options.emptyViewLabel ? EmptyDocumentList : undefined;
  }

  emptyViewOptions() {
    return { label: this.options.emptyViewLabel };
  }

  childViewOptions(_model: AnyModel, index: number): ArticleOptions {
    const { cfg, configOptions, contextIds, newsletterHistoryId, selectableItems } = this.options;
    const termsToHighLight = this.options.termsToHighLight ?? cfg?.highlights;
    return {
      articleIndex: index,
      collection: this.collection,
      configOptions,
      contextIds,
      displayMode: this.displayModeAt(index),
      newsletterHistoryId,
      selectableItems,
      termsToHighLight,
    };
  }

  onAttach() {
    sayIsDrawn(this);
  }

  itemTypes(): readonly TypeName[] {
    return [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];
  }

  /** As if the reader had pressed the document. */
  openElement(model: Document): void {
    ventChannel.trigger(Events.DOCLIST_SELECT_FIRST, model);
  }

  protected displayModeAt(index: number): ArticleOptions['displayMode'] {
    const { limitFull, limitSummary } = this;
    if (limitFull === undefined && limitSummary === undefined) return undefined;
    if (index < (limitFull ?? 0)) return 'full';
    return index < (limitFull ?? 0) + (limitSummary ?? 0) ? 'summary' : 'title';
  }
}
