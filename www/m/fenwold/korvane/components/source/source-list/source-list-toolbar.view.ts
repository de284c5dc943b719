/*
 * Draws the bar above the source list and passes on what the user does there through the callbacks
 * in its options. It has two faces: filters while nothing is selected, and tools for the selection
 * otherwise, with the export button staying in both. The owner calls showSelection() with the
 * selected sources whenever they change, and that call alone switches the faces. The bar keeps no
 * selection or filter state of its own, so the owner has to merge each change that filter()
 * reports.
 */
import type { SourceFilters } from '@/corvex/collections/sources.coll';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import type Source from '@/corvex/models/source.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';
import { keepBelow } from '@/ui/core/keep-below';
import type MdSwitch from '@/ui/switch/md-switch.behavior';
import { flatButton } from '@/fenwold/korvane/components/grouped-list/list-toolbar.view';
import { mayDelete, mayEdit } from './rights';

/**
 * The callbacks for the selection take no sources: the owner looks up its selection when they are
 * called.
 */
interface ToolbarOptions {
  /** Those that the list begins with. */
  filters: Pick<SourceFilters, 'status' | 'q'>;
  leaveSelection(): void;
  exportSources(): void;
  switchSelection(status: boolean): void;
  addHashtags(): void;
  resetSelection(): void;
  deleteSelection(): void;
  filter(change: Pick<SourceFilters, 'status' | 'q'>): void;
}

/**
 * The order matters: the options are drawn from this list, and onChooseStatus() finds the status
 * by the option's index. The names are also the ends of translation keys.
 */
const STATUSES = ['all', 'enabled', 'disabled'] as const;

/** The filters of the list; in their place, what can be done with the selected sources. */
export default class SourceListToolbar extends View<ToolbarOptions> {
  /**
   * Optional because the switch is rendered only if mayEdit() holds. The key "status" comes from
   * data-ui-name in the template.
   */
  declare uiComponents: { status?: { matSwitch: MdSwitch } };

  className() {
    return 'tableToolbar source-list__toolbar';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { search: '.js-search' };
  }

  events() {
    // The arrow functions keep the click event from reaching the callbacks as an argument.
    const { options } = this;
    return {
      'click #btn-source-list-cancel': () => options.leaveSelection(),
      'click #btn-source-list-export': () => options.exportSources(),
      'click #btn-source-list-add-tag': () => options.addHashtags(),
      'click #btn-source-list-reset': () => options.resetSelection(),
      'click #btn-source-list-delete': () => options.deleteSelection(),
      'change select': 'onChooseStatus',
    };
  }

  template() {
    // If no status was given, no option is marked as selected and the browser shows the first one,
    // "all".
    const { status: chosen } = this.options.filters;
    const leave = t('korvane:hashtags.unselect');
    const switchLabel = t('korvane:cairnel:sourceList.toggle-source');
    const statusTitle = t('korvane:cairnel:sourceList.select-status-title');
    return html`<div class="source-list__tools js-selecting" hidden>
        ${iconButton('icon-cancel', leave, { id: 'btn-source-list-cancel' })}
        <span class="source-list__count js-count" role="status"></span>
      </div>
      ${flatButton({ id: 'btn-source-list-export', icon: 'export', label: t('korvane:cairnel:sourceList.export-source') })}
      <div class="source-list__tools source-list__tools--apart js-selecting" hidden>
        ${
          mayEdit() &&
          html`<span md-switch data-ui-name="status" on-state-change="onSwitch" label="${switchLabel}"></span>
            ${flatButton({ id: 'btn-source-list-add-tag', icon: 'tag', label: t('korvane:cairnel:sourceList.add-hashtags') })}
            ${flatButton({ id: 'btn-source-list-reset', icon: 'refresh', label: t('korvane:cairnel:sourceList.menu-reset') })}`
        }
        ${mayDelete() && flatButton({ id: 'btn-source-list-delete', icon: 'trash', label: t('main:common.delete') })}
      </div>
      <div class="source-list__tools source-list__filters js-filters">
        <select class="form-control" title="${statusTitle}" aria-label="${statusTitle}">
          ${STATUSES.map(
            (status) =>
              html`<option value="${status}" ${status === chosen && html`selected`}>
                ${t(`korvane:cairnel:sourceList.select-status-${status}`)}
              </option>`,
          )}
        </select>
        <div class="js-search"></div>
      </div>`;
  }

  onRender() {
    // Reports the search text alone, without the status, so the receiver must merge it rather than
    // replace its filters.
    const search = (q: string) => this.options.filter({ q });
    this.showChildView('search', new GridSearchView({ search, searched: this.options.filters.q }));
  }

  onChooseStatus() {
    // With the third option chosen, selectedIndex is 2 and the status is "disabled". "all" is
    // reported as a value too, not as a missing filter.
    this.options.filter({ status: STATUSES[this.el.querySelector('select')!.selectedIndex] });
  }

  onSwitch(_switch: MdSwitch, state: unknown) {
    this.options.switchSelection(state === true);
  }

  showSelection(selected: readonly Source[]): void {
    const isSelecting = selected.length > 0;
    // Must be read before the hidden flags change, since an element that gets hidden can lose the
    // focus.
    const hadFocus = this.el.contains(document.activeElement);
    keepBelow(this.el, () => {
      this.el.classList.toggle('tableToolbar--selectMode', isSelecting);
      this.$('.js-selecting').prop('hidden', !isSelecting);
      this.$('.js-filters').prop('hidden', isSelecting);
      this.$('.js-count').text(t('korvane:cairnel:sourceList.selected', { count: selected.length }));
    });
    // What the user has pressed there is about to go.
    if (hadFocus && !isSelecting) this.$('#btn-source-list-export').trigger('focus');
    const control = this.uiComponents?.status?.matSwitch;
    // The switch is on only if all selected sources have status 1: statuses 1 and 1 give on, 1 and
    // 0 give off. Without the isSelecting test an empty selection would count as on, because
    // every() is true for an empty array.
    const areOn = isSelecting && selected.every((source) => Number(source.get('status')) === 1);
    // Silently: this is no wish of the user's.
    control?.mdModel.set('state', areOn, { silent: true });
    // The silent change above fires no event, so the view has to be brought in line by hand.
    // Without the right to edit there is no control, and both calls are skipped.
    control?.updateViewFromModel();
  }
}
