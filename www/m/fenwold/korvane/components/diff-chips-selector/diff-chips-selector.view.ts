/*
 * Keeps the search's filters as models in one collection, which RefineChipsListView draws and
 * which can be read by type. Filters come in through addChips, at first from the stored
 * preferences. A press on a chip comes back to onChipEdit, which leads to a dialog, the tree or a
 * text editor according to the type. A changed text goes through rewrite, which updates the chip,
 * then the preferences, and then starts the search. Texts whose search is put off wait in putOff
 * for the next edit.
 */
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { leavePage } from '@/lib/navigation/leaving';
import { Collection, Model, View, type AnyView } from '@/lib/mvc';
import { diffChannel } from '@/message-channels';
import '@/fenwold/korvane/components/diff-controller/diff.advanced-search';
import '@/fenwold/korvane/components/diff-controller/diff.query';
import type { Filter, FilterValue } from '@/fenwold/korvane/components/diff-controller/filters';
import {
  EDITED_IN,
  getIcon,
  isMonoSelection,
  type Chip,
  type ChipEvent,
  type ChipFields,
} from './chip-types';
import RefineChipsListView from './chips/refine-chips-list.view';

const loadTextEditor = lazy(() => import('@/corvex/components/metasearch/queries/smallEditDialog.view'));
const loadPicker = lazy(
  () => import('@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view'),
);

/** Shows the filters of the dissemination's search as chips, and is where the search reads them. */
export default class DiffChipsSelector extends View {
  declare private chips: Collection<Chip>;
  /** What was written for a chip, or for the hashtags, when the user put the search off: he goes on with it. */
  declare private putOff: Map<Chip | 'hashtags', string>;

  /**
   * Both must exist before initialize registers this view with the controller, which may then call
   * the chip methods at once.
   */
  preinitialize() {
    this.chips = new Collection<Chip>();
    this.putOff = new Map();
  }

  initialize() {
    this.listenTo(diffChannel, Consts.MS_FILTER_REMOVE, (fields) => this.removeChip(fields));
    diffChannel.trigger('controller:registerChipsView', this);
  }

  className() {
    return 'chipsSelector';
  }

  regions() {
    return {
      results: '.tabs',
      edit: '.diff-chips__menu-wrapper',
      picker: '.textSelectField_hashtagAutocompleteContainer',
    };
  }

  template() {
    return html`<div class="tabs"></div>
      <div class="diff-chips__menu-wrapper"></div>
      <div class="textSelectField_hashtagAutocompleteContainer"></div>`;
  }

  onRender() {
    this.showChildView('results', new RefineChipsListView({ collection: this.chips }));
    // Also when it has left the page by then: the search reads its chips until it has another selector.
    void diffChannel.request('controller:getSearchFiltersFromPref').then((filters) => {
      // Without stored filters, or when another selector has been registered in the meantime,
      // nothing is added and the controller isn't told that the chips are loaded.
      if (!filters || window.QivDiffController?.chipsView !== this) return;
      this.addChips(filters);
      diffChannel.trigger('controller:onChipsViewLoaded');
    });
  }

  /**
   * The element itself counts too: it is out of sight if it, or anything around it, is hidden or
   * inactive.
   */
  isInSight(): boolean {
    return this.el.isConnected && !this.el.closest('[hidden], .inactive_context');
  }

  addChips(filters: Filter | Filter[]): void {
    for (const filter of [filters].flat()) this.addChip(filter);
  }

  addChip(filter: Filter): void {
    const fields = { label: '', monoSelection: isMonoSelection(filter.type), ...filter };
    // Values are compared as text, so 5 and '5' are the same filter.
    const isSame = (chip: Chip) =>
      chip.get('type') === fields.type && String(chip.get('value')) === String(fields.value);
    // This has to come before the test for cleanList, because such a filter only empties its type
    // and adds no chip. The advanced search relies on it for bookmarks: one cleanList entry with
    // monoSelection removes the old ones, and the new ones, which lack monoSelection, then add up.
    // For those, a visible chip with the same value stops the adding, while a hidden one does not.
    if (fields.monoSelection) this.removeChipByType(fields.type);
    if (
      fields.action === 'cleanList' ||
      this.chips.filter(isSame).some((chip) => chip.get('visible') !== false)
    )
      return;
    const onChipInteraction = (event: ChipEvent) => this.onChipEdit(event);
    this.chips.add(new Model<ChipFields>({ ...fields, icon: getIcon(fields), onChipInteraction }));
  }

  removeChip(fields: Partial<Filter>): void {
    // Only the first chip that matches all the given fields goes.
    const chip = this.chips.findWhere(fields);
    if (chip) this.chips.remove(chip);
  }

  removeChipByType(type: string): void {
    this.chips.remove(this.chips.where({ type }));
  }

  getChipsValueByType(type: string): FilterValue[] {
    return this.chips.where({ type }).map((chip) => chip.get('value'));
  }

  hasVisibleChipOfType(type: string): boolean {
    return this.chips.where({ type, visible: true }).length > 0;
  }

  /** Opens the place where a chip's filter is changed. */
  onChipEdit(event: ChipEvent): void {
    const chip = this.chipOf(event);
    if (!chip) return;
    // The lists in EDITED_IN don't overlap, so at most one of the branches below runs. A type in
    // none of them, such as searchMode, does nothing.
    const [type, value] = [chip.get('type'), chip.get('value')];
    if (EDITED_IN.advancedSearch.includes(type))
      diffChannel.trigger('controller:openAdvancedSearchDialog', this);
    if (EDITED_IN.tree.includes(type)) diffChannel.trigger('controller:changeTreeTab', { type, value });
    if (EDITED_IN.statusDialog.includes(type)) diffChannel.trigger('controller:openStatusDialog', event);
    if (EDITED_IN.place.includes(type)) this.editTextChip(event).catch(console.error);
  }

  async editTextChip(event: ChipEvent): Promise<void> {
    const chip = this.chipOf(event)!;
    // A text that was put off comes before the label, and is taken out of the map by this. A '#'
    // anywhere in it leads to the hashtag picker, whatever the chip's type.
    const text = this.takePutOff(chip) ?? chip.get('label') ?? '';
    if (text.includes('#')) return this.pickHashtags(text, (value) => this.rewrite(chip, value));
    const SmallEditDialog = await loadTextEditor();
    const model = new Model({ value: text, label: text });
    // The dialog gets this same model, so the text is read back from it on closing; rewrite
    // ignores a value that hasn't changed.
    const onClose = () => this.rewrite(chip, model.get('value').trim());
    this.displayEditDialog(new SmallEditDialog({ chip: { model }, onClose }));
  }

  /** Lets the user write the search's query for hashtags, or begin one. */
  editHashtagQuery(): Promise<void> {
    // The type hashtagQuery holds a single chip, so the first value is the whole query; without a
    // chip the picker begins empty.
    const [text = ''] = this.getChipsValueByType('hashtagQuery');
    return this.pickHashtags(this.takePutOff('hashtags') ?? String(text), (value) =>
      leavePage(
        () => diffChannel.trigger('controller:addSearchFilter', { type: 'hashtagQuery', value }),
        () => this.putOff.set('hashtags', value),
      ),
    );
  }

  private takePutOff(place: Chip | 'hashtags'): string | undefined {
    const text = this.putOff.get(place);
    this.putOff.delete(place);
    return text;
  }

  /**
   * The dialog's code is loaded on demand, and this view may be destroyed by the time it arrives.
   * The dialog then has no region to stand in and is ended at once.
   */
  displayEditDialog(view: AnyView): void {
    if (this.isDestroyed()) view.destroy();
    else this.showChildView('edit', view);
  }

  triggerSearch(): void {
    const search = () => {
      diffChannel.trigger('controller:resetPagination');
      diffChannel.trigger('controller:triggerSearch');
    };
    leavePage(search, () => window.archiveView?.showSearched());
  }

  /**
   * Gives undefined for an event without a view, or with a chip that is no longer in this
   * collection. onChipEdit stops there, and editTextChip counts on that test.
   */
  private chipOf({ detail }: ChipEvent): Chip | undefined {
    return this.chips.find((chip) => chip === detail?.view?.model);
  }

  private rewrite(chip: Chip, value: string): void {
    // Read before the chip is changed, because the preferences need both values: from '#a' to
    // '#b', the entry with '#a' is deleted and one with '#b' is added.
    const former = {
      type: chip.get('type'),
      value: chip.get('value'),
      monoSelection: chip.get('monoSelection'),
    };
    if (value === former.value) return;
    const search = () => {
      chip.set({ value, label: value });
      diffChannel.trigger('controller:updateUserPref', { action: 'del', prefs: former });
      diffChannel.trigger('controller:updateUserPref', { action: 'add', prefs: { ...former, value } });
      this.triggerSearch();
    };
    // Until the search runs, the chip and the preferences keep the former value; a text put off is
    // only remembered for this chip.
    leavePage(search, () => this.putOff.set(chip, value));
  }

  private async pickHashtags(value: string, onPicked: (value: string) => void): Promise<void> {
    const Picker = await loadPicker();
    // The view may have been destroyed while the picker was loading.
    if (this.isDestroyed()) return;
    const picker = new Picker({
      canView: true,
      canAdd: true,
      noField: true,
      readonly: false,
      dataType: 'advanced_query',
      value,
    });
    this.showChildView('picker', picker);
    // The search takes the picker out of the page, which first has to finish the press that closed it.
    this.listenTo(picker, 'validation-success', (picked: string) =>
      setTimeout(() => onPicked(picked.trim()), 1),
    );
    // The popup is opened only after the picker stands in its region and its result is listened
    // for.
    picker.controller.showPopup();
  }
}
