/*
 * Shows a document's tags in a picker list and, whenever that list reports a change, sends the
 * full tag list to the document store.
 */
import Tags from '@/corvex/collections/tags.coll';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { mainChannel } from '@/message-channels';
import TagValueListView from '@/corvex/components/autocomplete-list/views/tag/tag-list.view';
import DocumentTagsView from './document-tags.view';

/** The tags of a document on a platform without hashtags. Each change is saved at once. */
export default class DocumentTagListView extends DocumentTagsView {
  protected showTags(document: CapitalizedDocument, canChange: boolean) {
    // A collection given to the view wins over the document's own tags, which are copied into
    // `Tags` otherwise.
    const list = new TagValueListView({
      tagValues: (this.collection as Tags | undefined) ?? new Tags(document.get('tags')),
      readonly: !canChange,
      success: (tags) =>
        void mainChannel.request('store:capitalized-document:update', { data: { tags }, model: document }),
    });
    this.showChildView('tags', list);
  }
}
