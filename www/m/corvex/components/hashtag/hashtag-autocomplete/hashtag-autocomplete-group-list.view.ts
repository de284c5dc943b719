/*
 * Draws what a hashtag search found, with one view per group and plain markup for the hashtags in
 * it. A click is led back to its hashtag by the position of the clicked row, and the choice itself
 * is kept by the controller. When the controller tells of a change, the rows are only marked anew,
 * not rendered again. The popup around the list finds the same rows by their class, to mark them
 * with the arrow keys and to click them on Enter.
 */
import type { HashtagMatch } from '@/corvex/stores/hashtag.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection } from '@/lib/mvc';
import type { PickerPart } from './hashtag-autocomplete-field.view';

/** The hashtags of one group that a search found; they are rows without views of their own, since there are many. */
class GroupItemView extends View<PickerPart, HashtagMatch> {
  initialize({ controller }: PickerPart) {
    this.listenTo(controller, 'input-temp input', this.showSelected);
  }

  className() {
    return 'hashtag-group';
  }

  events() {
    return {
      'click .js-see-all': 'onSeeAll',
      'click .js-select-all': () => this.options.controller.selectGroup(this.model.get('group')!),
      'click .zelk-manual-focusable': 'onSelect',
    };
  }

  template() {
    const { controller } = this.options;
    const { group, hashtags } = this.model.attributes;
    // The cid keeps the ids apart between groups; the popup puts the id of the marked row into
    // aria-activedescendant.
    const rows = hashtags.map(
      (hashtag, index) =>
        html`<div
          class="zelk-item zelk-item--dense zelk-item--clickable zelk-manual-focusable"
          role="option"
          id="${this.cid}-${index}"
        >
          <span class="text-overflow">#${hashtag.get('value')}</span>
        </div>`,
    );
    // A match may come without a group: it then has no head, and the listbox gets a general label.
    return html`${
        group &&
        html`<div class="hashtag-group__head">
          <span class="hashtag-group__name">${group.get('name')}</span>
          ${
            !controller.getFilterGroupValue() &&
            html`<button type="button" class="btn btn-xs btn-primary js-see-all">
              ${t('main:hashtags.hashtag-autocomplete.action.see-all')} (${group.get('hashtagsCount') ?? 0})
            </button>`
          }
          ${
            controller.isGroupSelectable() &&
            html`<button type="button" class="btn btn-xs btn-primary js-select-all">
              ${t('main:hashtags.hashtag-autocomplete.action.select-all')}
            </button>`
          }
        </div>`
      }
      <div
        role="listbox"
        aria-label="${group?.get('name') ?? t('main:hashtags.hashtag-autocomplete.text.results')}"
      >
        ${rows}
      </div>`;
  }

  onRender() {
    this.showSelected();
  }

  onSeeAll() {
    const { controller } = this.options;
    // The old filter goes first, then the group is set, and only then is the search run, so that
    // it finds this group's hashtags.
    controller.clearFilter();
    controller.filterGroup(this.model.get('group')!);
    controller.fetchData();
  }

  onSelect({ currentTarget }: JQuery.ClickEvent<Element, unknown, Element, Element>) {
    // The third row has index 2 and stands for hashtags[2]. This holds as long as the template
    // keeps the order of the hashtags and gives the class to nothing else.
    this.options.controller.select(this.model.get('hashtags')[this.rows().indexOf(currentTarget)]!);
  }

  private showSelected(): void {
    for (const [index, row] of this.rows().entries()) {
      const isSelected = this.options.controller.isSelected(this.model.get('hashtags')[index]!);
      row.classList.toggle('zelk-item--active', isSelected);
      // Written as 'true' or 'false', so a row that isn't chosen still says that it can be.
      row.ariaSelected = String(isSelected);
    }
  }

  private rows(): Element[] {
    return [...this.el.querySelectorAll('.zelk-manual-focusable')];
  }
}

/** What a search found, by groups. */
export default class GroupListView extends CollectionView<
  PickerPart,
  HashtagMatch,
  Collection<HashtagMatch>
> {
  static childView = GroupItemView;

  childViewOptions(): PickerPart {
    return { controller: this.options.controller };
  }
}
