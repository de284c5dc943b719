/*
 * Lists the hashtags chosen as headings of a summary, on top of the shared list view, which keeps
 * order, labels and value. This class supplies the wording, the names from the store, and a popup
 * picker whose choices are appended to the list.
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import '@/corvex/stores/hashtag.store';
import { mainChannel } from '@/message-channels';
import SummaryListView from './summary-list.view';

export default class SummaryHashtags extends SummaryListView {
  protected family() {
    return {
      icon: 'tag',
      dialogTitle: 'main:newsletter.form.message.update-hashtag-name',
      addLabel: 'main:newsletter.form.action.add-hashtag',
    };
  }

  /**
   * The keys are turned into numbers because the list looks names up by numeric id; a `Map` would
   * not find 12 under '12'.
   */
  protected async loadNames(id: number[]) {
    const hashtags = await mainChannel.request('store:hashtag:getCollection', { id });
    return new Map(hashtags.map((hashtag) => [Number(hashtag.id), hashtag.get('value')]));
  }

  /** An empty picker each time: a former one would bring back what was removed here since. */
  onAdd() {
    const value = new Hashtags();
    const picker = new HashtagAutocomplete({
      canView: true,
      canAdd: true,
      canRemove: true,
      canCreateNew: true,
      canSelectGroup: true,
      noField: true,
      readonly: false,
      value,
    });
    // Each input passes the picker's whole collection; `add` skips the ids that are already
    // listed.
    this.listenTo(picker, 'input', () =>
      this.add(value.map((hashtag) => ({ id: Number(hashtag.id), name: hashtag.get('value') }))),
    );
    this.showChildView('picker', picker);
    picker.controller.showPopup();
  }
}
