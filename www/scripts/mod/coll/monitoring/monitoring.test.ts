/*
 * Checks which columns the scenario table has in each mode, what its duration cell says, and how
 * the whole section behaves when a subject is opened. The first two tests call methods of a table
 * that is never drawn, with rows made by hand. The last draws the section into the page and
 * follows a press on a name from one table to the other.
 */
import { expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { localization } from '@classic/shell/labels';
import { all, byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { leavesOf } from '@classic/widget/data-table/columns';
import { CollMonitoring } from './monitoring';
import { CollMonitoringScenario } from './tables';

const { answer } = useClassicPage();

const scenarioTable = (advanced: boolean) =>
  new CollMonitoringScenario({ subjectID: 1, subjectName: '', tableKey: 'table', advanced });

it.each([
  [false, false, 'coll nbDocsYesterday'],
  [false, true, 'coll nbDocsYesterday DPUYesterday DPULastMonth'],
  [
    true,
    false,
    'coll active durationYesterday nbExecYesterday docsToProcessYesterday nbDocsYesterday ' +
      'nbExecLastMonth docsToProcessLastMonth nbDocsLastMonth nbExecEpoch docsToProcessEpoch nbDocsEpoch',
  ],
])('has its columns by mode (advanced: %s, with costs: %s)', (advanced, showDPU, keys) => {
  // Costs depend on this shared setting and not on an option of the table, so it is set before the
  // columns are asked for.
  settings.showDPU = showDPU;
  expect(
    leavesOf(scenarioTable(advanced).getColumnsDef())
      .map(({ key }) => key)
      .join(' '),
  ).toBe(keys);
});

it('tells when a run began and ended, and nothing of one that never was', () => {
  localization.labels.en = { G: { coll_monitoring_seconds: '%s %s %s' } };
  const row = { idColl: 1, coll: '', active: 1 };
  // The time is local, as is the cell's: 10:00:00 plus 90500 ms ends at 10:01:30, after 90.5
  // seconds.
  const run = { startTimeYesterday: new Date(2026, 0, 5, 10).getTime(), durationYesterday: '90500' };
  expect(scenarioTable(true).formatDuration({ data: { ...row, ...run } }).text).toContain(
    '10:00:00 10:01:30 90.5',
  );
  // Without a start there is nothing to calculate with, so not even a digit may appear.
  expect(scenarioTable(true).formatDuration({ data: row }).text).not.toMatch(/NaN|Invalid|\d/);
});

it('opens a deleted subject but no deleted scenario, and shows names as text', async () => {
  // The section calls this once the scenarios of a pressed subject have loaded; here it does
  // nothing.
  Element.prototype.scrollIntoView = () => {};
  settings.showDPU = false;
  const raws = [{ idColl: 6, coll: '<img src=x>', active: -1 }];
  await answer({ respType: 'OK', YUIParam: { data: { raws, globalData: { dateYesterday: '5 Jan' } } } });
  new CollMonitoring({ right: byId('place')! }).IHContent();
  (await shows('.menu_source_name')).click();
  await vi.waitFor(() => expect(byId('datatable_coll_monitoringScenario')!.textContent).toContain('Bidders'));
  // The selector covers both tables, so a single entry means that the scenario table drew no name
  // to press.
  expect(all('.menu_source_name').map(({ textContent }) => textContent.trim())).toEqual(['<img src=x>']);
  expect(byId('datatable_coll_monitoringSubject')!.textContent).toContain('[last_coll_stats_date]');
});
