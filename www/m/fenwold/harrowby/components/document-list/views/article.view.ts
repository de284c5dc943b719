/*
 * Opens a tapped document in the side popup if the option asks for it, and otherwise leaves the
 * tap to the linked article it extends, which is the default.
 */
import LinkedArticle, {
  type LinkedArticleOptions,
} from '@/corvex/components/generic-list/document-list/linked-article.view';
import type Document from '@/corvex/models/documents/document.model';
import { openInSidePopup } from '@/fenwold/harrowby/components/document-list/side-popup';

export interface PortalArticleOptions extends LinkedArticleOptions {
  openDocInSidePopup?: boolean;
}

/** A document in one of the portal's lists. */
export default class ArticleView extends LinkedArticle<PortalArticleOptions> {
  handleTap(model: Document): void {
    if (this.options.openDocInSidePopup) openInSidePopup(this, model);
    else super.handleTap(model);
  }
}
