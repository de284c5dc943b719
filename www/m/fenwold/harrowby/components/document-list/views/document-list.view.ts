/*
 * Extends the linked list with the portal's own item view and hands the popup option down from the
 * list to its items. Once attached, it gets the document viewer ready at the first sign of
 * interest and announces itself by an event with its cid.
 */
import LinkedDocumentList, {
  type LinkedListOptions,
} from '@/corvex/components/generic-list/document-list/linked-document-list.view';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import type { AnyModel, ViewClass } from '@/lib/mvc';
import { loadViewer } from '@/fenwold/harrowby/components/document-list/side-popup';
import ArticleView, { type PortalArticleOptions } from './article.view';

export interface PortalListOptions extends LinkedListOptions {
  openDocInSidePopup?: boolean;
}

/** The portal's list of documents. */
export default class DocumentListView extends LinkedDocumentList<PortalListOptions> {
  childView(_model: AnyModel): ViewClass {
    return ArticleView;
  }

  childViewOptions(model: AnyModel, index: number): PortalArticleOptions {
    const { openDocInSidePopup = false } = this.options;
    // Put after the inherited options, so the list's value counts, and false when it has none.
    return { ...super.childViewOptions(model, index), openDocInSidePopup };
  }

  onAttach() {
    // Whoever points at a document is likely to open it.
    this.el.addEventListener('pointerenter', () => loadViewer.preload(), { once: true });
    this.el.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: this.cid }, true));
  }
}
