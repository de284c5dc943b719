import type { TypeName } from '@/consts';
import type Document from '@/corvex/models/documents/document.model';
import type { AnyModel, Id, ViewClass } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import type { StateConfig } from '@/lib/navigation/definitions';
import { doclistChannel } from '@/message-channels';
import DocumentListGeneric, { type DocumentListOptions } from './document-list-generic.view';
import LinkedArticle, { type LinkedArticleOptions } from './linked-article.view';

export interface LinkedListOptions {
  /** The state that holds the list. `cfg` wins over these. */
  context?: TypeName;
  contextId?: Id;
  typeOptions?: object;
  /** False opens documents without the states above the list. */
  useContext?: boolean;
  cfg?: StateConfig & Pick<LinkedListOptions, 'typeOptions'>;
  /** Documents open in a place of the list's own surroundings, which hear of it on the channel "doclist". */
  openArticleInRegion?: boolean;
  clickFn?: LinkedArticleOptions['clickFn'];
}

const hasNoLimits = ({ limitFull, limitSummary }: Pick<DocumentListOptions, 'limitFull' | 'limitSummary'>) =>
  limitFull === undefined && limitSummary === undefined;

/** Documents that lead to their own state. Unless its limits say otherwise, each shows the start of its summary. */
export default class LinkedDocumentList<O extends object = object> extends DocumentListGeneric<
  O & LinkedListOptions,
  LinkedArticle
> {
  className() {
    return `${super.className()} ${hasNoLimits(this.options) ? 'document-list--skimmed' : ''}`;
  }

  childView(_model: AnyModel): ViewClass {
    return LinkedArticle;
  }

  childViewOptions(model: AnyModel, index: number): LinkedArticleOptions {
    const { cfg, clickFn, openArticleInRegion, useContext = true } = this.options;
    const { context, contextId, typeOptions } = cfg ?? this.options;
    return {
      ...super.childViewOptions(model, index),
      articlesCollection: this.collection,
      context,
      contextId,
      displayDate: 'date_article',
      useContext,
      typeOptions,
      openArticleInRegion,
      clickFn,
      cfg: {},
      ...(cfg?.newsletterHistoryId && { newsletterHistoryId: cfg.newsletterHistoryId }),
    };
  }

  openElement(model: Document): void {
    address.goOn();
    super.openElement(model);
  }

  selectFirstElementOnList(): void {
    if (!this.options.openArticleInRegion || !this.selectFirstDocOnLoad) {
      super.selectFirstElementOnList();
      return;
    }
    const first = this.collection.first();
    if (first) doclistChannel.trigger('article:click', first.id!);
  }

  protected displayModeAt(index: number): LinkedArticleOptions['displayMode'] {
    return hasNoLimits(this) ? 'summary' : super.displayModeAt(index);
  }
}
