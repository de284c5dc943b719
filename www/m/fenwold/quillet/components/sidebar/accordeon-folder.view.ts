/*
 * Builds a two-level menu: a group for each dashboard that has widgets, and inside it a button for
 * each widget. Every level gets the same place model, whose contextIds decide which row is
 * current, which group is marked and which one opens. A click on a group only triggers "toggle",
 * and the outer view answers by setting the open state of all groups together. A click on a row
 * announces the list on ventChannel and leaves place alone.
 */
import { Consts } from '@/consts';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { CollectionView, View, type AnyModel, type Collection, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ListPlace } from '@/fenwold/quillet/notifications';

interface FolderOptions {
  place: Model<ListPlace>;
}

/** How many documents are left to process; a tick when none is. */
function drawCount(items: number | undefined) {
  // Undefined isn't 0, so an unknown count gets neither tick nor brackets; 7 gives "(7)".
  if (items === 0) return html`<i class="icon-check-1 completed" aria-hidden="true"></i>`;
  return html`${items !== undefined && `(${items})`}`;
}

/** One list of a dashboard. */
class FolderView extends View<FolderOptions, Widget> {
  tagName() {
    return 'button';
  }

  className() {
    return 'feed-menu__row feed-menu__row--list';
  }

  attributes() {
    return { type: 'button' };
  }

  events() {
    return { click: 'openList' };
  }

  modelEvents() {
    return { 'change:nb-items change:name': 'render' };
  }

  initialize({ place }: FolderOptions) {
    // Reuses onRender as the handler, because a move to another list changes only aria-current and
    // the markup can stay.
    this.listenTo(place, 'change:contextIds', this.onRender);
  }

  template() {
    return html`<span class="feed-menu__name">${this.model.get('name')}</span>
      <span class="feed-menu__count">${drawCount(this.model.get('nb-items'))}</span>`;
  }

  onRender() {
    const isSelected = this.options.place.get('contextIds')[Consts.TYPE_WIDGET] === this.model.id;
    this.el.setAttribute('aria-current', String(isSelected));
  }

  openList(): void {
    const { model } = this;
    ventChannel.trigger(Events.ARTICLE_LIST_OPEN, { id: model.get('dashboard')?.id, widget: model });
  }
}

/** A dashboard, which opens to its lists. Triggers "toggle". */
class FolderGroupView extends CollectionView<FolderOptions, Dashboard, Collection<Widget>> {
  static childView = FolderView;

  initialize({ place }: FolderOptions) {
    this.collection = this.model.get('widgets');
    this.listenTo(place, 'change:contextIds', this.markShown);
  }

  childViewContainer() {
    return '.children';
  }

  childViewOptions() {
    return { place: this.options.place };
  }

  events() {
    return { 'click .item-parent': () => this.trigger('toggle', this) };
  }

  modelEvents() {
    // Rewrites just the total. A full render would bring back the template's hidden .children and
    // so close an open group.
    return { 'change:nb-items': 'updateCount' };
  }

  template() {
    // The colour ends up inside a style attribute, so nothing but six hex digits gets there:
    // "1a2B3c" passes, while "red" or the default '' leaves the style out.
    const { color = '', name } = this.model.attributes;
    return html`<button type="button" class="feed-menu__row item-parent" aria-expanded="false">
        <span
          class="feed-menu__color"
          ${/^[\da-f]{6}$/i.test(color) && html`style="background: #${color}"`}
        ></span>
        <span class="feed-menu__name">${name}</span>
        <span class="feed-menu__count js-total">${drawCount(this.model.get('nb-items'))}</span>
        <i class="icon-angle-down" aria-hidden="true"></i>
      </button>
      <div class="collapsable children" hidden></div>`;
  }

  onRender() {
    this.markShown();
  }

  /** Another one may be open to be looked at. */
  private markShown(): void {
    const isShown = this.options.place.get('contextIds')[Consts.TYPE_DASHBOARD] === this.model.id;
    this.$('.item-parent').toggleClass('item-parent-selected', isShown);
  }

  isOpen(): boolean {
    return !this.$container.prop('hidden');
  }

  setOpen(isOpen: boolean): void {
    this.$container.prop('hidden', !isOpen);
    this.$('.item-parent').attr('aria-expanded', String(isOpen));
  }

  updateCount(): void {
    this.$('.js-total').html(drawCount(this.model.get('nb-items')).text);
  }
}

/** The dashboards that have lists. One is open at a time: the one that is pressed, or whose list is shown. */
export default class AccordeonFolder extends CollectionView<
  FolderOptions,
  AnyModel,
  Collection<Dashboard>,
  FolderGroupView
> {
  static childView = FolderGroupView;

  className() {
    return 'accordeon';
  }

  childViewOptions() {
    return { place: this.options.place };
  }

  childViewEvents() {
    return { toggle: 'openOrCloseFolder' };
  }

  initialize({ place }: FolderOptions) {
    this.listenTo(place, 'change:contextIds', this.openLastOpenedFolder);
  }

  viewFilter({ model }: FolderGroupView): boolean {
    return model.get('widgets').length > 0;
  }

  /**
   * Groups are rendered closed, so the one holding the shown list has to be opened again here.
   */
  onRenderChildren() {
    this.openLastOpenedFolder();
  }

  openOrCloseFolder(folder?: FolderGroupView, force = false): void {
    // Each group is given a definite state, so opening one closes the others. Pressing the open
    // group gives true && (false || !true), which closes it; with force it stays open. Without a
    // folder no group matches and all close.
    this.children.each((group) => group.setOpen(group === folder && (force || !group.isOpen())));
  }

  openLastOpenedFolder(): void {
    const shown = this.options.place.get('contextIds')[Consts.TYPE_DASHBOARD];
    // When no group belongs to the shown dashboard, find gives undefined and the whole menu
    // closes. Force is needed because this also runs when the right group is already open, which a
    // plain toggle would shut.
    this.openOrCloseFolder(
      this.children.find(({ model }) => model.id === shown),
      true,
    );
  }
}
