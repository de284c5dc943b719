import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import DocumentHashtagListView from './document-hashtag-list.view';
import DocumentTagListView from './document-tag-list.view';
import type { DocumentTagsOptions } from './document-tags.view';

export interface DocumentTagFactoryOptions extends DocumentTagsOptions {
  documentType?: string;
  /** Shows them for other types of documents too. */
  displayTag?: boolean;
}

/** How a document is tagged: with hashtags, or with tags that have values on platforms without them. */
export default class DocumentTagFactory<O extends object = object> extends View<
  DocumentTagFactoryOptions & O
> {
  regions() {
    return { tags: '.js-tags' };
  }

  template() {
    return html`<div class="js-tags"></div>`;
  }

  onRender() {
    const { displayTag, documentType, ...options } = this.options;
    if (!displayTag && documentType !== Consts.TYPE_CAPITALIZED_DOCUMENT) return;
    const TagsView = getConfig('tags.hasHashtags') === true ? DocumentHashtagListView : DocumentTagListView;
    this.showChildView(
      'tags',
      new TagsView({ ...options, collection: this.collection, needFetching: this.needsFetching() }),
    );
  }

  /** What an application that shows its documents itself changes. */
  protected needsFetching(): boolean {
    return this.options.needFetching ?? true;
  }
}
