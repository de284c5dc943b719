import { Consts, type TypeName } from '@/consts';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import type { AnyModel, Collection, Id } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import { linkTo } from '@/lib/navigation/links';
import { doclistChannel, ventChannel } from '@/message-channels';
import ArticleGeneric, { type ArticleOptions } from './article-generic.view';

export interface LinkedArticleOptions extends ArticleOptions {
  articlesCollection?: Collection<Document>;
  context?: TypeName;
  contextId?: Id;
  useContext?: boolean;
  typeOptions?: object;
  openArticleInRegion?: boolean;
  /** Opens the document in place of the navigation. */
  clickFn?(model: Document, options: { cfg: StateConfig }): void;
  cfg?: StateConfig;
}

const DOCUMENT_TYPES: unknown[] = [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];

/** A document in a list that leads to the document's own state. */
export default class LinkedArticle<
  O extends LinkedArticleOptions = LinkedArticleOptions,
> extends ArticleGeneric<O> {
  initialize(options: O) {
    super.initialize(options);
    this.listenTo(doclistChannel, 'article:select', (id: Id) => {
      (this.model as AnyModel).set('selected', String(this.model.id) === String(id));
    });
  }

  getAddress(model: Document): string {
    return linkTo(this.getWay(model));
  }

  /** The document's state, below the one that holds the list if there is one. */
  private getWay(model: Document): StateIds {
    const { context, contextId, useContext } = this.options;
    const isInContext = useContext !== false && context;
    return { ...(isInContext && { [context]: contextId }), [model.get('type') as TypeName]: model.id };
  }

  handleTap(model: Document): void {
    const { clickFn, context, contextId, newsletterHistoryId, openArticleInRegion } = this.options;
    const type = model.get('type') as TypeName;
    if (!DOCUMENT_TYPES.includes(type)) {
      console.error(`Unknown model ${type} for article click event`);
      return;
    }
    const { articleIndex, articlesCollection, termsToHighLight, typeOptions: filters } = this.options;
    const cfg = {
      articlesCollection,
      articleIndex,
      context,
      contextId,
      termsToHighLight,
      filters,
      shortModel: model,
      ...(newsletterHistoryId && { newsletterHistoryId }),
    } as StateConfig;
    if (clickFn) {
      clickFn(model, { cfg });
      return;
    }
    if (openArticleInRegion) {
      doclistChannel.trigger('article:click', model.id!);
      this.changeSelected();
    } else {
      const ids = this.getWay(model);
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: Object.keys(ids) as TypeName[], ids, cfg });
    }
    super.handleTap(model);
  }

  changeSelected(): void {
    super.changeSelected();
    // The reader may have come here by the keys of the document beside the list.
    if (this.el.classList.contains('selected')) this.el.scrollIntoView?.({ block: 'nearest' });
  }
}

declare module '@/message-channels' {
  interface DoclistNotifications {
    /** A document is to open in the place beside its list. */
    'article:click'(id: Id): void;
    /** Another document has opened there. */
    'article:select'(id: Id): void;
  }
}
