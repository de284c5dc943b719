/*
 * Opens a tapped document of a widget in the side popup, whatever openDocInSidePopup says, and
 * translates the widget's settings into the fields that the article shows.
 */
import type { ArticleConfig } from '@/corvex/components/generic-list/document-list/article-generic.view';
import type { DisplayedFields } from '@/corvex/components/generic-list/document-list/article-markup';
import type Document from '@/corvex/models/documents/document.model';
import { isPhoneApp } from '@/lib/phone-bridge';
import { openInSidePopup } from '@/fenwold/harrowby/components/document-list/side-popup';
import ArticleView from './article.view';

/** A document in a widget, which alone decides what is shown of it. */
export default class WidgetArticleView extends ArticleView {
  handleTap(model: Document): void {
    openInSidePopup(this, model);
  }

  /**
   * Most settings pass unchanged. The source also needs a label, so display_source with an empty
   * one shows nothing. The external address takes one of two forms: with display_extern_url set,
   * the phone app gets displayPermalinkNoLink and the browser displayPermalink, never both.
   */
  getDisplayedFields(config: ArticleConfig): DisplayedFields {
    return {
      displayAuthor: config.display_author,
      displaySource: config.display_source && Boolean(this.model.getForDisplay('sourceLabel')),
      displayDiscussion: config.display_discussion,
      displayDomain: config.display_domain,
      displayPermalink: config.display_extern_url && !isPhoneApp(),
      displayPermalinkNoLink: config.display_extern_url && isPhoneApp(),
      displayThumbnail: config.display_images,
      displayRelevance: config.display_relevance,
      displayDuplicateSummary: config.display_duplicates,
    };
  }
}
