/*
 * Builds the form that creates or edits one hashtag, on top of the shared dialog form. The base
 * validates, calls save with its error handler and, once the store reports success, runs
 * afterSave, which has the grid listed again through an event instead of touching it directly.
 * Whether the model is new decides both the group chosen at first and the store request.
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import type Hashtag from '@/corvex/models/hashtag.model';
import type { StoreRequest } from '@/corvex/stores/store';
import { Events } from '@/events';
import { hashtagValueValidator } from '@/lib/helpers/helpers-string';
import type { Collection } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { Schema } from '@/ui/form/form.view';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';
import { getNewPageNumber } from '@/fenwold/korvane/components/hashtags/paging';
import EditForm from './edit-form.view';

interface HashtagEditOptions {
  groups: Collection<HashtagGroup>;
  /** The group on show, which a new hashtag begins with. */
  activeGroup: HashtagGroup | null;
}

/** Adds or changes a hashtag; the collection is the page on show. */
export default class AdminHashtagEditView extends EditForm<HashtagEditOptions, Hashtag, Hashtags> {
  schema(): Schema {
    return {
      value: {
        title: 'korvane:hashtags.hashtagFormLabel',
        editorAttrs: { 'data-autofocus': true, autocomplete: 'off' },
        validators: [
          { type: 'required', message: 'korvane:hashtags.form-validation-required' },
          { type: 'regexp', regexp: hashtagValueValidator(), message: 'korvane:hashtags.addErrorMessage' },
        ],
      },
      group: {
        type: 'Select',
        title: 'korvane:hashtags.hashtagGroup',
        options: [
          { value: '', label: hashtagText('hashtagNoGroup') },
          ...this.options.groups.map((group) => ({ value: String(group.id), label: group.get('name') })),
        ],
      },
    };
  }

  onRender() {
    // A new hashtag starts in the group on show, an existing one in its own. A group with the id 7
    // gives "7", as the option values are texts; with no group the value is the empty text, which
    // is that of the "no group" option.
    const group = this.model.isNew() ? this.options.activeGroup : this.model.get('group');
    this.setValue({ group: String(group?.id ?? '') });
  }

  protected save(asking: Pick<StoreRequest, 'error'>) {
    const { model } = this;
    const request = {
      ...asking,
      model,
      data: this.getChanges(),
      opening: this.opening,
      properties: { value: true, group: true } as const,
    };
    // Creation gets an empty collection of its own, so the page on show is not handed to the
    // store; the refresh in afterSave updates the list instead.
    return model.isNew()
      ? mainChannel.request('store:hashtag:create', { ...request, collection: new Hashtags() })
      : mainChannel.request('store:hashtag:update', request);
  }

  protected savedMessage() {
    return hashtagText(this.model.isNew() ? 'addHashtagMessage' : 'editHashtagMessage');
  }

  protected afterSave() {
    const page = getNewPageNumber(this.collection.state);
    ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, this.options.activeGroup, null, page);
  }
}
