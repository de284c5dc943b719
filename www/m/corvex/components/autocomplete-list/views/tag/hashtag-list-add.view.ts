/*
 * Supplies the base form with a search for hashtags and a way to create them. A typed text is
 * normalized and validated, then looked for among the chosen hashtags, then in the store, and is
 * created only if neither has it. Found and new hashtags both go through place(), which hands them
 * to the parent as text or adds them to the items.
 */
import '@/corvex/stores/hashtag.store';
import { QUIETLY } from '@/lib/quietly';
import Hashtags from '@/corvex/collections/hashtags.coll';
import type Hashtag from '@/corvex/models/hashtag.model';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { hashtagValueOf, validateHashtagValue } from '@/lib/helpers/helpers-string';
import { t } from '@/lib/i18n';
import type { Collection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import ListAdd from '@/corvex/components/autocomplete-list/views/list-add.view';

interface HashtagListAddOptions {
  /** Takes the hashtags, with their "#". Without one, they join the items. */
  parent?: { addValue(text: string): void };
}

/** Finds hashtags, and creates missing ones for those who may. */
export default class HashtagListAdd<O extends object = object> extends ListAdd<O & HashtagListAddOptions> {
  protected async find(query: string) {
    const hashtags = await mainChannel.request('store:hashtag:getCollection', { query, ...QUIETLY });
    return hashtags.map((hashtag) => ({
      id: hashtag.id!,
      label: hashtag.get('value'),
      add: () => this.place(hashtag),
    }));
  }

  protected canCreate() {
    return checkUserRight(Consts.MODULE_HASHTAG, Consts.RIGHT_ADD);
  }

  protected create(text: string) {
    const value = hashtagValueOf(text);
    if (!validateHashtagValue(value)) {
      const name = getConfig('tags.hasHashtags') === true ? 'addErrorMessage' : 'addTagErrorMessage';
      this.options.displayError(t(`korvane:hashtags.${name}`));
      return;
    }
    const isSame = (hashtag: Hashtag) => hashtag.get('value') === value;
    // A hashtag that is chosen already needs no request: the form empties and closes as if it had
    // just been added.
    if (this.hashtags().some(isSame)) {
      this.close();
      return;
    }
    void mainChannel.request('store:hashtag:getCollection', {
      query: value,
      context: this,
      success: (hashtags) => {
        // The query may also find longer values, so only an equal one counts. If "art" finds just
        // "artist", then "art" is created.
        const known = hashtags.find(isSame);
        if (known) this.place(known);
        else this.createHashtag(value);
      },
    });
  }

  protected hashtags(): Collection<Hashtag> {
    return this.options.items as Collection<Hashtag>;
  }

  protected place(hashtag: Hashtag): void {
    const { items, parent } = this.options;
    // With a parent the items aren't touched here: for the value "art" the parent gets the text
    // "#art".
    if (parent) parent.addValue(`#${hashtag.get('value')}`);
    else items.add(hashtag);
    // This comes last because "addForm:close" makes the picker report its items, which must hold
    // the hashtag by then.
    this.close();
  }

  private createHashtag(value: string): void {
    void mainChannel.request('store:hashtag:create', {
      data: { value },
      collection: new Hashtags(),
      context: this,
      success: (hashtag) => this.place(hashtag),
    });
  }
}
