import ListView from '@/corvex/components/list/list.view';
import { html } from '@/lib/html';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import { flatButton } from './list-toolbar.view';

/** The groups by name, each with the number of its members, and a button for one more. */
export default abstract class GroupsFilterView<G extends AnyModel> extends View<{ groups: Collection<G> }> {
  protected abstract countAttribute(): string;
  /** Nothing for a user who may not add groups. */
  protected abstract addLabel(): string | false;
  abstract onClickGroup(group: G): void;
  abstract onClickAdd(): void;

  initialize() {
    this.orderGroupsAlphabetically();
  }

  regions() {
    return { list: '.js-list' };
  }

  events() {
    return { 'click .js-add': 'onClickAdd' };
  }

  template() {
    const label = this.addLabel();
    return html`<div class="grouped-list__groups js-list"></div>
      ${label && flatButton({ label, icon: 'plus', className: 'grouped-list__add js-add' })}`;
  }

  onRender() {
    const list = new ListView<G>({
      collection: this.options.groups,
      condensed: true,
      countAttribute: this.countAttribute(),
      onClick: (group) => this.onClickGroup(group),
    });
    this.showChildView('list', list);
  }

  /** In place, so that whatever else lists the groups has the same order. */
  private orderGroupsAlphabetically(): void {
    const { groups } = this.options;
    groups.comparator = (group) => String(group.get('name'));
    groups.sort();
  }
}
