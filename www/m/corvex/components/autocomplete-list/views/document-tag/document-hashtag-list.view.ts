import type Hashtags from '@/corvex/collections/hashtags.coll';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import DocumentTagsView from './document-tags.view';

/** The hashtags of a document. Each change is saved at once. */
export default class DocumentHashtagListView extends DocumentTagsView {
  protected getKnownDocument() {
    const document = super.getKnownDocument();
    const collection = this.collection as Hashtags | undefined;
    if (collection && !document.get('hashtags').length) document.get('hashtags').set(collection.models);
    return document;
  }

  protected showTags(document: CapitalizedDocument, canChange: boolean) {
    const { readonly = false, floatingWindow = false } = this.options;
    const picker = new HashtagAutocomplete({
      canRequestRemove: true,
      canAdd: canChange,
      canRemove: canChange,
      canCreateNew: canChange,
      readonly,
      floatingWindow,
      value: document.get('hashtags'),
    });
    let saved = [...document.get('hashtags').models];
    this.listenTo(picker, 'input request-remove', () => {
      const removed = [...picker.controller.getRequestedHashtagsToRemove()];
      const kept = document.get('hashtags').filter((hashtag) => !removed.includes(hashtag));
      void mainChannel
        .request('store:capitalized-document:updateHashtags', {
          data: { hashtags: kept.map(({ id }) => id) },
          model: document,
        })
        .done(() => (saved = [...document.get('hashtags').models]))
        // The picker shows what is added at once.
        .fail(() => document.get('hashtags').set(saved))
        .always(() => picker.controller.endRequestedRemovals(removed));
    });
    this.showChildView('tags', picker);
    if (!floatingWindow) return;
    picker.autoOpenFloating();
    this.listenTo(ventChannel, Events.DOCUMENT_VIEWER_NEW, ({ id }: { id: Id }) =>
      picker.autoOpenFloating(String(id) === String(document.id)),
    );
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Another document is being read; 0 when one is closed. */
    [Events.DOCUMENT_VIEWER_NEW](viewer: { id: Id }): void;
  }
}
