import '@/corvex/stores/hashtag-group.store';
import '@/corvex/stores/hashtag.store';
import Hashtag from '@/corvex/models/hashtag.model';
import { step } from '@/corvex/stores/store';
import { hashtagValueOf } from '@/lib/helpers/helpers-string';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import Suggestions from '@/ui/core/suggestions';
import { chosenChips } from '@/ui/form/chosen-chips';
import {
  groupedRows,
  NO_GROUP,
  type MultiselectRow,
} from '@/fenwold/korvane/components/hashtags/multiselect-rows';

export interface HashtagMultiselectOptions {
  /** The ids of the hashtags that are chosen at first. */
  selected?: readonly Id[];
  /** The id of the search form's hashtag attribute: one field "tag_ids[]" holds it for each chosen hashtag. */
  hashtagId?: Id;
  /** The form field of the chosen ids; "tag_values[]" when not given. */
  name?: string;
}

const FEWEST_CHARACTERS = 2;
const MOST_LISTED = 100;

/** Chooses hashtags for a classic form, singly or by the group. It announces "change" with the chosen ids. */
export default class HashtagMultiselectView extends View<HashtagMultiselectOptions> {
  declare selected: string[];

  initialize() {
    this.selected = [...new Set(this.options.selected?.map(String))];
  }

  className() {
    return 'hashtag-multiselect';
  }

  regions() {
    return { chosen: '.js-chosen' };
  }

  events() {
    return { 'keydown .js-search': 'onKeySearch', 'click .js-field': 'onClickField' };
  }

  template() {
    const label = t('korvane:hashtags.searchHashtags');
    return html`<div class="form-control form-people__field js-field" hidden>
        <div class="form-people__chosen js-chosen"></div>
        <input class="js-search" placeholder="${label}" aria-label="${label}" />
      </div>
      <div class="js-form-fields" hidden></div>`;
  }

  onRender() {
    // A form that is sent before the answers have come keeps its hashtags.
    this.writeFormFields();
    void mainChannel.request('store:hashtag-group:getCollection', {
      useCache: false,
      context: this,
      success: () => this.renderMultiSelect(),
    });
    void mainChannel.request('store:hashtag:getCollection', {
      id: this.selected.length > 0 ? this.selected : '-1',
      context: this,
      success: () => this.showChosen(),
    });
  }

  onKeySearch({ key }: KeyboardEvent) {
    if (key === 'Backspace' && !this.input.value && this.selected.length > 0) {
      this.choose(this.selected.slice(0, -1));
    }
  }

  onClickField() {
    this.input.focus();
  }

  private get input(): HTMLInputElement {
    return this.el.querySelector<HTMLInputElement>('.js-search')!;
  }

  private renderMultiSelect(): void {
    const field = this.el.querySelector<HTMLElement>('.js-field')!;
    const nameOf = ({ hashtags }: MultiselectRow) => hashtags[0]!.get('value');
    const suggestions = new Suggestions<MultiselectRow>(this.input, {
      anchor: field,
      opensOnFocus: true,
      nothing: t('main:hashtags.hashtag-autocomplete.text.no-result'),
      failed: t('main:hashtags.hashtag-autocomplete.text.search-error'),
      search: (text) => this.search(hashtagValueOf(text)),
      // Whoever types the name of a group may mean a hashtag: a group is only taken from the list. He may write "#", too.
      labelOf: (row) =>
        row.group === undefined ? `${this.input.value.trim().startsWith('#') ? '#' : ''}${nameOf(row)}` : '',
      takesLabels: true,
      refuse: (text, isUnknown) => {
        const reason = isUnknown ? 'unknown-hashtag' : 'search-error';
        const name = hashtagValueOf(text);
        notePlace()(undefined, t(`main:hashtags.hashtag-autocomplete.text.${reason}`, { name }));
      },
      rowOf: (row) =>
        row.group === undefined
          ? html`<span class="hashtag-multiselect__value">${nameOf(row)}</span>`
          : html`<span class="click hashtag-group" data-group="${row.group}"
              >${row.group === NO_GROUP ? t('unassigned') : row.group}</span
            >`,
      isChosen: (row) => this.isChosen(row),
      pick: (row) => this.toggle(row),
    });
    this.own(suggestions, 'suggestions');
    field.hidden = false;
    this.showChosen();
  }

  /** What fits the text; as long as that is too short, what is chosen. */
  private async search(query: string): Promise<MultiselectRow[] | undefined> {
    const isTyped = query.length >= FEWEST_CHARACTERS;
    if (!isTyped && (query || this.selected.length === 0)) return undefined;
    const wanted = isTyped
      ? { query, filterIncludeGroup: true, pageSize: MOST_LISTED }
      : { id: this.selected };
    const found = await step((asked) =>
      mainChannel.request('store:hashtag:getCollection', { ...wanted, ...asked }),
    );
    return groupedRows(found.models);
  }

  private isChosen({ hashtags }: MultiselectRow): boolean {
    return hashtags.every(({ id }) => this.selected.includes(String(id)));
  }

  private toggle(row: MultiselectRow): void {
    const ids = row.hashtags.map(({ id }) => String(id));
    if (this.isChosen(row)) this.choose(this.selected.filter((id) => !ids.includes(id)));
    else this.choose([...new Set([...this.selected, ...ids])]);
    // What is typed next begins another search. To select the text would bring back whoever has gone on.
    if (document.activeElement === this.input) this.input.select();
    else this.input.value = '';
  }

  private choose(ids: string[]): void {
    this.selected = ids;
    this.writeFormFields();
    this.showChosen();
    this.trigger('change', ids);
  }

  private showChosen(): void {
    const chosen = this.selected.map((id) => ({ id, name: Hashtag.findOrCreate({ id }).get('value') }));
    const remove = (removed: Id) => this.choose(this.selected.filter((id) => id !== removed));
    this.showChildView('chosen', chosenChips(chosen, remove));
  }

  private writeFormFields(): void {
    const { hashtagId = '', name = 'tag_values[]' } = this.options;
    this.el.querySelector('.js-form-fields')!.innerHTML = html`<select name="${name}" multiple>
        ${this.selected.map((id) => html`<option value="${id}" selected></option>`)}
      </select>
      ${this.selected.map(() => html`<input type="hidden" name="tag_ids[]" value="${hashtagId}" />`)}`.text;
  }
}
