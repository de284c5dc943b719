/*
 * Shows a select of tags, grouped by tag name. The tags are requested once at the start; those
 * already among the items are left out, and the view renders again when the answer is there. A
 * choice goes straight into the shared items, and the event then tells the surrounding picker to
 * report it.
 */
import '@/corvex/stores/tag.store';
import type Tag from '@/corvex/models/tag.model';
import type Tags from '@/corvex/collections/tags.coll';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** Chooses one of the platform's tags, which stand below their names. Triggers "addForm:close" when it is added. */
export default class ListAddNoAutocomplete extends View<{ items: Tags }> {
  declare private tags: readonly Tag[];

  initialize() {
    // The template maps over this list, so it has to be an array even if the view is rendered
    // before the answer arrives.
    this.tags = [];
    void mainChannel.request('store:tag:getCollection', {
      context: this,
      success: (tags) => {
        this.tags = tags.filter(({ id }) => !this.options.items.get(id!));
        this.render();
        this.el.querySelector('select')!.focus();
      },
    });
  }

  className() {
    return 'chip-picker__form';
  }

  events() {
    return { 'change select': 'onChoose' };
  }

  template() {
    const names = new Set(this.tags.map((tag) => tag.get('tag').name));
    const option = (tag: Tag) => html`<option value="${tag.id}">${tag.get('value')}</option>`;
    return html`<select class="form-control" aria-label="${t('main:autocomplete-list.choose-tag')}">
      <option value="">${t('main:autocomplete-list.choose-tag')}</option>
      ${[...names].map(
        (name) =>
          html`<optgroup label="${name}">
            ${this.tags.filter((tag) => tag.get('tag').name === name).map(option)}
          </optgroup>`,
      )}
    </select>`;
  }

  onChoose() {
    const { value } = this.el.querySelector('select')!;
    // The select yields a string while an id may be a number, so both are compared as strings. The
    // prompt at the top belongs to no tag and ends at the next check.
    const tag = this.tags.find(({ id }) => String(id) === value);
    if (!tag) return;
    this.options.items.add(tag);
    this.triggerMethod('addForm:close');
  }
}
