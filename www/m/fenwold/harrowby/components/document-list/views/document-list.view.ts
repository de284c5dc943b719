import type { ArticleOptions } from '@/corvex/components/generic-list/document-list/article-generic.view';
import DocumentListGeneric from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import type { TypeName } from '@/consts';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { preloadModule } from '@/lib/modules';
import type { AnyModel, Id, ViewClass } from '@/lib/mvc';
import type Document from '@/corvex/models/documents/document.model';
import { address } from '@/lib/navigation/address';
import type { StateConfig } from '@/lib/navigation/definitions';
import { doclistChannel } from '@/message-channels';
import ArticleView, { type PortalArticleOptions } from './article.view';

export interface PortalListOptions {
  /** The state that holds the list. `cfg` wins over these. */
  context?: TypeName;
  contextId?: Id;
  typeOptions?: object;
  /** False opens documents without the states above the list. */
  useContext?: boolean;
  cfg?: StateConfig & Pick<PortalListOptions, 'typeOptions'>;
  /** Documents open in a place of the list's own surroundings, which hear of it on the channel "doclist". */
  openArticleInRegion?: boolean;
  openDocInSidePopup?: boolean;
  clickFn?: PortalArticleOptions['clickFn'];
}

/** The portal's list of documents. */
export default class DocumentListView extends DocumentListGeneric<PortalListOptions, ArticleView> {
  childView(_model: AnyModel): ViewClass {
    return ArticleView;
  }

  childViewOptions(model: AnyModel, index: number): ArticleOptions & PortalArticleOptions {
    const { cfg, clickFn, openArticleInRegion, openDocInSidePopup = false, useContext = true } = this.options;
    const { context, contextId, typeOptions } = cfg ?? this.options;
    return {
      ...super.childViewOptions(model, index),
      articlesCollection: this.collection,
      articleIndex: index,
      openDocInSidePopup,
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

  onAttach() {
    preloadModule('harrowby/components/document-viewer/views/document-viewer.view');
    this.el.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: this.cid }, true));
  }

  selectFirstElementOnList(): void {
    if (!this.options.openArticleInRegion || !this.selectFirstDocOnLoad) {
      super.selectFirstElementOnList();
      return;
    }
    const first = this.collection.first();
    if (first) doclistChannel.trigger('article:click', first.id!);
  }
}
