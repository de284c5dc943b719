/*
 * Shows a document's hashtags in a picker and sends each change to the store as the full list of
 * ids. Changes made in the picker and removals requested on a chip both go through the same
 * `save`, which passes them to the store by way of `saveInTurn`. In the floating variant the
 * picker also opens according to which document is being read.
 */
import type Hashtags from '@/corvex/collections/hashtags.coll';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import { saveInTurn } from '@/corvex/components/hashtag/save-in-turn';
import type Hashtag from '@/corvex/models/hashtag.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { reasonOf } from '@/lib/server';
import { mainChannel, ventChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import DocumentTagsView from './document-tags.view';

/** The hashtags of a document. Each change is saved at once. */
export default class DocumentHashtagListView extends DocumentTagsView {
  /**
   * The collection given to the view only fills a document that has no hashtags yet, so it never
   * overwrites known ones.
   */
  protected getKnownDocument() {
    const document = super.getKnownDocument();
    const collection = this.collection as Hashtags | undefined;
    if (collection && !document.get('hashtags').length) document.get('hashtags').set(collection.models);
    return document;
  }

  protected showTags(document: CapitalizedDocument, canChange: boolean) {
    const { readonly = false, floatingWindow = false } = this.options;
    const hashtags = document.get('hashtags');
    const save = saveInTurn(hashtags, (chosen) => {
      // Noted when the save starts, since the user may have moved on by the time the answer comes.
      const tell = notePlace();
      const added = chosen.filter((hashtag) => !hashtags.includes(hashtag));
      return mainChannel.request('store:capitalized-document:updateHashtags', {
        data: { hashtags: chosen.map(({ id }) => id) },
        model: document,
        error(_document, response, event) {
          const message = t('main:hashtags.not-saved', { title: document.get('title') });
          // The window has gone on to another document with him, and would have to be filled in again.
          const isLeft =
            added.length > 0 && !picker.isOpen() && response.status !== 401 && !reasonOf(response);
          if (isLeft) {
            // A retry adds to what the document has now. If it had 1 and 2, adding 3 failed and 2
            // was removed since, this sends 1 and 3, so the old list doesn't bring 2 back.
            const onClickAction = () =>
              void Promise.resolve(save([...hashtags.models, ...added])).catch(() => {});
            SnackBarModule().open(message, t('main:hashtags.retry'), { type: 'error', onClickAction });
          }
          // Because of the short circuit, `tell` doesn't report a failure that the snack bar
          // already shows.
          if (isLeft || tell(response, message)) event.preventDefault();
        },
      });
    });
    const picker = new HashtagAutocomplete({
      canRequestRemove: true,
      canAdd: canChange,
      canRemove: canChange,
      canCreateNew: canChange,
      readonly,
      floatingWindow,
      value: hashtags,
      save,
    });
    this.listenTo(picker, 'request-remove', (hashtag: Hashtag) => {
      // Passed for both outcomes, so the chip doesn't stay marked as being removed after a
      // failure.
      const end = () => picker.controller.endRequestedRemovals([hashtag]);
      // The store tells of a failure, and the chip stays.
      save(hashtags.reject((item) => item === hashtag)).then(end, end);
    });
    this.showChildView('tags', picker);
    if (!floatingWindow) return;
    picker.autoOpenFloating();
    // Ids are compared as text, so 1468 and "1468" count as the same document.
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
