/*
 * Extends the shared list toolbar with a drop-down that gives the selected hashtags a group, and
 * with a count and chips of what is selected. It changes no hashtags itself: a chosen group goes
 * out as an event on the vent channel, and the button for clearing becomes the view's "unselect"
 * event. The owner calls showSelection whenever the selection or the active group changes, and
 * that one method decides which parts are visible.
 */
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import type { Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { keepBelow } from '@/ui/core/keep-below';
import { focusNear } from '@/ui/core/returning-focus';
import ListToolbar from '@/fenwold/korvane/components/grouped-list/list-toolbar.view';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';

/** Stands for "no group" in the drop-down, whose empty value is its placeholder's. */
const NO_GROUP = '-1';

/** Beside the commands: what is selected, on whichever page, and a group to give it. Triggers "unselect". */
export default class HashtagsToolbar extends ListToolbar<{ groups: Collection<HashtagGroup> }> {
  events() {
    return {
      ...super.events(),
      'change .js-groups': 'onGroupDropDownSelect',
      'keydown .js-groups': 'onKeyDropDown',
    };
  }

  triggers() {
    return { 'click .js-unselect': 'unselect' };
  }

  template() {
    const unselect = hashtagText('unselect');
    return html`${super.template()}
      <select
        id="hashtagsGroups"
        class="form-control admin-hashtags__groups showOnSelection js-groups"
        aria-label="${hashtagText('hashtagSelectGroup')}"
      ></select>
      <div class="admin-hashtags__selection showOnSelection">
        <b class="js-count" role="status"></b>
        <div class="admin-hashtags__chips chipList js-chips" tabindex="0"></div>
        <button
          type="button"
          class="btn btn-flat btn-primary js-unselect"
          aria-label="${unselect}"
          title="${unselect}"
        >
          <i class="icon icon-cancel" aria-hidden="true"></i>
        </button>
      </div>`;
  }

  onRender() {
    super.onRender();
    this.buildGroupDropDown();
    // Keeps the options in step when groups are added, removed, replaced or sorted, as after a
    // group is renamed.
    this.listenTo(this.options.groups, 'update reset sort', this.buildGroupDropDown);
  }

  onGroupDropDownSelect() {
    const { value } = this.dropDown;
    // The drop-down works as a command, so it returns to its placeholder once the value has been
    // read. Otherwise choosing the same group again would fire no change event.
    this.dropDown.value = '';
    // Group 12 is sent as "12" and "-1" as the empty text, which stands for no group; the
    // placeholder's empty value sends nothing.
    if (value) ventChannel.trigger('hashtags:set-group', value === NO_GROUP ? '' : value);
  }

  /** In a closed list these keys would choose a group at once, and a choice here changes hashtags. */
  onKeyDropDown(event: JQuery.KeyDownEvent) {
    // Catches the arrow and page keys, Home, End and single visible characters, so "a" opens the
    // list. Tab, Enter, Escape and the space bar pass through, as do combinations with Ctrl or
    // Meta.
    if (event.ctrlKey || event.metaKey || !/^(Arrow.*|Page.*|Home|End|\S)$/.test(event.key)) return;
    event.preventDefault();
    this.dropDown.showPicker?.();
  }

  buildGroupDropDown(): void {
    this.dropDown.replaceChildren(
      new Option(hashtagText('hashtagSelectGroup'), ''),
      new Option(hashtagText('hashtagNoGroup'), NO_GROUP),
      ...this.options.groups.map((group) => new Option(group.get('name'), String(group.id))),
    );
  }

  showSelection(selected: readonly Hashtag[], hasActiveGroup: boolean): void {
    const count = selected.length;
    // Has to be read before anything is hidden, since an element that gets hidden can lose the
    // focus.
    const hadFocus = this.el.contains(document.activeElement) ? document.activeElement : null;
    this.el.classList.toggle('tableToolbar--selectMode', count > 0);
    keepBelow(this.el, () => {
      this.toggleMarked('showOnSelection', count > 0);
      this.toggleMarked('hideOnSelection', count === 0);
      // The commands for a group need an active group and an empty selection: one ticked hashtag
      // is enough to hide them.
      this.toggleMarked('hideOnAllHashtags', count === 0 && hasActiveGroup);
    });
    // Merging takes two hashtags, so with a single one selected its button is visible but
    // disabled.
    this.$('.showOnSelection_2').prop('disabled', count < 2);
    this.$('.js-count').text(hashtagText('selectedCount', { count }));
    const chips = selected
      .map((hashtag) => hashtag.get('value'))
      .map(
        (value) =>
          html`<span class="chip dense"><span class="chip_label" title="${value}">${value}</span></span>`,
      );
    this.$('.js-chips')
      .toggleClass('q-pa-sm', count > 0)
      .html(html`${chips}`.text);
    // Clearing the selection hides the very button that was pressed; the focus then moves near the
    // toolbar's input instead of getting lost.
    if (hadFocus?.closest('[hidden]')) focusNear(this.el.querySelector('input')!);
  }

  private get dropDown(): HTMLSelectElement {
    return this.el.querySelector('select')!;
  }
}
