/*
 * Saves a chosen hashtag on the document through the store, while finding it is left to the base
 * class.
 */
import type Hashtag from '@/corvex/models/hashtag.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document.store';
import { mainChannel } from '@/message-channels';
import HashtagListAdd from '@/corvex/components/autocomplete-list/views/tag/hashtag-list-add.view';

/** Finds hashtags for a document, which is saved with each. @public */
export default class DocumentHashtagListAdd extends HashtagListAdd<{ model: CapitalizedDocument }> {
  protected place(hashtag: Hashtag) {
    // The request takes the complete list: with 3 and 7 present, choosing 9 sends 3, 7, 9. Sending
    // 9 alone would drop the others.
    void mainChannel.request('store:capitalized-document:updateHashtags', {
      data: { hashtags: [...this.hashtags().map(({ id }) => id), hashtag.id] },
      model: this.options.model,
      context: this,
      success: () => this.close(),
    });
  }
}
