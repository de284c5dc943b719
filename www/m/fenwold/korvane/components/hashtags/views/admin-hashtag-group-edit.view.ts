/*
 * Shows a form with a single field, the group's name, and saves it through the store as a create
 * or an update, depending on whether the model is new. After the base form has seen the request
 * succeed, the shared group list is sorted and the hashtags are listed again.
 */
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import type { StoreRequest } from '@/corvex/stores/store';
import { Events } from '@/events';
import type { Collection } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { Schema } from '@/ui/form/form.view';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';
import EditForm from './edit-form.view';

/** Adds a group to the collection, or renames one. */
export default class AdminHashtagGroupEditView extends EditForm<
  object,
  HashtagGroup,
  Collection<HashtagGroup>
> {
  schema(): Schema {
    return {
      name: {
        title: 'korvane:hashtags.groupName',
        editorAttrs: { 'data-autofocus': true, autocomplete: 'off' },
      },
    };
  }

  protected save(asking: Pick<StoreRequest, 'error'>) {
    const { model, collection } = this;
    // Unlike the hashtag form, this one hands its own collection to the store, the same list that
    // afterSave sorts.
    const request = { ...asking, model, collection, data: this.getChanges() };
    return mainChannel.request(`store:hashtag-group:${model.isNew() ? 'create' : 'update'}`, request);
  }

  protected savedMessage() {
    return hashtagText(this.model.isNew() ? 'addHashtagGroupMessage' : 'editHashtagGroupMessage');
  }

  protected afterSave() {
    // The side bar and the drop-down follow the list.
    this.collection.sort();
    // Null lists all hashtags, a group lists its own.
    ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, this.model.isNew() ? null : this.model);
  }
}
