/*
 * Fetches the records of rule actions for a period and lists them, newest first, in a grid that
 * pages on the client. Rendering, a change of period and a retry all run the same load, which
 * reads the period from the select, empties the grid and pager regions and shows a waiting state.
 * A successful answer goes to showLogs, which builds a new collection and grid each time; a failed
 * one replaces the waiting state with a message.
 */
import RuleLogs from '@/corvex/collections/rule-logs.coll';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import RuleLog from '@/corvex/models/rule-log.model';
import { dayjs } from '@/lib/dates';
import { html, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { PageableCollection, View, type Id } from '@/lib/mvc';
import { showMarkup } from '@/ui/core/markup';
import Pagination from '@/ui/Pagination/Pagination.view';
import type { RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import { failure, panelHead, waiting } from '@/fenwold/korvane/components/rules/states.template';

/** In days; 0 stands for all that the server has kept. */
const PERIODS = [
  [1, 'korvane:rules.logs.day'],
  [7, 'korvane:rules.logs.week'],
  [30, 'korvane:rules.logs.month'],
  [0, 'korvane:rules.logs.all'],
] as const;
/**
 * Has to be one of the days in PERIODS. Otherwise no option is marked as selected and the browser
 * starts with the first one, a single day.
 */
const USUAL_PERIOD = 30;

class LogsGrid extends GenericGrid<RuleLog> {
  columns(): GridColumn<RuleLog>[] {
    return [
      { name: 'dateLabel', label: t('korvane:rules.logs.date'), sortValue: (log) => log.get('timestamp') },
      { name: 'ruleLabel', label: t('korvane:rules.logs.rule') },
      { name: 'ruleTypeLabel', label: t('korvane:rules.filter-type') },
      { name: 'documentLabel', label: t('korvane:rules.logs.document'), expand: '38%' },
    ];
  }

  emptyText() {
    return t('korvane:rules.logs.empty');
  }
}

/** When which rule has acted on which document. Triggers "back". */
export default class RuleLogsView extends View<RulesSetting & { rulesIdsFilter?: readonly Id[] }> {
  className() {
    return 'rules-panel rule-logs';
  }

  regions() {
    return { grid: '.rules-panel__grid', pager: '.js-pager' };
  }

  events() {
    return { 'change .js-period': 'load', 'click .js-retry': 'load' };
  }

  triggers() {
    return { 'click .js-back': 'back' };
  }

  template() {
    return html`${panelHead(t('korvane:rules.logs.title'))}
      <label class="rules-panel__field">
        ${t('korvane:rules.logs.period')}
        <select class="form-control js-period">
          ${PERIODS.map(
            ([days, key]) =>
              html`<option value="${days}" ${days === USUAL_PERIOD && html`selected`}>${t(key)}</option>`,
          )}
        </select>
      </label>
      <div class="js-progress"></div>
      <div class="rules-panel__grid"></div>
      <div class="js-pager"></div>`;
  }

  onRender() {
    this.load();
  }

  load(): void {
    const { rulesIdsFilter: filterIds } = this.options;
    // An empty list of ids leaves no rule to ask about, so the empty grid appears without a
    // request. An undefined list goes on to the fetch.
    if (filterIds?.length === 0) return this.showLogs([]);
    // With 7, dateFrom becomes the present moment less seven days, as an ISO string. With 0 it
    // stays undefined, so no lower bound is set.
    const days = Number(this.$('.js-period').val());
    const logs = new RuleLogs([], {
      filterIds,
      dateFrom: days ? dayjs().subtract(days, 'day').toISOString() : undefined,
    });
    const request = this.own(logs.fetch(), 'request');
    this.getRegion('grid').empty();
    this.getRegion('pager').empty();
    showMarkup(this.$('.js-progress')[0]!, waiting());
    request
      .done(() => this.showLogs(logs.models))
      .fail((_response, status) => {
        // An aborted request also ends up here. It gets no message, which could otherwise
        // overwrite the waiting state of a newer load in the same place.
        if (status !== 'abort')
          showMarkup(this.$('.js-progress')[0]!, failure(t('korvane:rules.logs.failed')));
      });
  }

  private showLogs(logs: RuleLog[]): void {
    const collection = new PageableCollection<RuleLog>([], { mode: 'client', model: RuleLog });
    // Sorts a copy, so the fetched models keep their order. Of the timestamps 100 and 200, the
    // difference puts 200 first.
    collection.fullCollection!.reset(
      logs.toSorted((one, other) => other.get('timestamp') - one.get('timestamp')),
    );
    showMarkup(this.$('.js-progress')[0]!, noHtml);
    this.showChildView('grid', new LogsGrid({ collection, label: t('korvane:rules.logs.title') }));
    // The collection holds just the current page, and fullCollection all logs. With pages of 25,
    // 25 logs bring no pager and 26 do.
    if (logs.length > collection.length) this.showChildView('pager', new Pagination({ collection }));
  }
}
