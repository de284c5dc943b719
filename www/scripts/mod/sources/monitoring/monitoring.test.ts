/*
 * Tests the monitoring pages from the outside: they open a section or a single widget in a test
 * page, queue the server's answers, act as the user would and read the resulting text. The helper
 * open() builds a section with its own context and its servers, and texts() collects what the page
 * shows. Answers are queued before the action that asks for them, so their order matters. Settings
 * and rights are set anew before each test, since some tests change them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { confirmDialog, shows, useClassicPage } from '@classic/page/classic-page.testing';
import { Qiv } from '@classic/page/controller';
import { createContext, markActive } from '@classic/page/context';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { askServers } from '@classic/mod/sources/servers';
import { csvOf } from './export';
import { showSourceIncident } from './incident-dialog';
import { MonitoringIndexation } from './indexation';
import MonitoringLastIndexation, { shiftDay } from './last-indexation';
import type { IndexationRow, Run } from './protocol';
import SectionSourceMonitoring from './section';
import { afterPicking, INCIDENTS, INDEXATION, RUNS, SCRIPTS, SUMMARY } from './sub-sections';
import { MonitoringSummary } from './summary';

const page = useClassicPage();

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  // Costs are hidden by default here, so a cost column that shows up in a test comes from the
  // server's kind and not from this setting.
  Object.assign(settings, { showDPU: false, QIV_FEATURE_SHOW_INDEX_MONITORING: true });
  settings.perms = { modules: { sources: { _edit: true } } };
});

const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.trim());

async function open(cfg: Record<string, string>) {
  const context = createContext({ id: 'test' });
  markActive(context, true);
  // The panes have to be in the document, because the tests look things up through document.
  document.querySelector('#place')!.append(context.panes.left, context.panes.right);
  const section = new SectionSourceMonitoring(cfg, context);
  section.setServers(await askServers());
  return section;
}

// Each row gives the server, the page before and the page after. A page that the server has is
// kept, as RUNS on server 4; otherwise the choice falls on one that it does have, as SCRIPTS
// instead of INDEXATION on the script server 6.
it.each([
  [{ id: 2, saas: true }, INCIDENTS, INDEXATION],
  [{ id: 2, saas: true }, RUNS, INDEXATION],
  [{ id: 6, script: true }, SUMMARY, SUMMARY],
  [{ id: 6, script: true }, INDEXATION, SCRIPTS],
  [{ id: 4 }, SCRIPTS, INDEXATION],
  [{ id: -1 }, SCRIPTS, SCRIPTS],
  [{ id: 4 }, RUNS, RUNS],
  [{ id: 4 }, INCIDENTS, INDEXATION],
])('picking the server %o leads from %s to %s', (server, before, after) => {
  expect(afterPicking({ name: '', ...server }, before)).toBe(after);
});

it.each([
  ['6', ['top10Queries']],
  ['4', ['top10Memory']],
  ['-1', ['top10Memory', 'top10Queries']],
  ['2', ['top10Memory', 'top10MemoryFromBill', 'top10Queries', 'top10QueriesFromBill']],
])('sums the server %s up with the rankings that it has', async (selserver, keys) => {
  (await open({ selserver, sub_section: SUMMARY })).IHContent();
  await shows('.top10_summary');
  expect(
    [...document.querySelectorAll('.qivDataTable')].map(({ id }) => id.replace('datatable_', '')),
  ).toEqual(keys);
  // Who sees no costs is shown the documents by which the sources are ranked.
  const [figure] = texts('#datatable_top10Memory th.align-right');
  // Server 2 shows consumption although showDPU is off; the other two fall back to the documents
  // of the day.
  expect(figure).toBe({ '2': '[consumption_dpu]', '4': '[indx_day]', '-1': '[indx_day]' }[selserver]);
});

it('shows what is from outside as text, also in a spreadsheet, and offers nothing in a widget', () => {
  document.querySelector('#place')!.innerHTML =
    '<div item_id="7"><div class="MySpaceBox_content"></div></div>';
  const row = { key: '1', src_mode: 'rss', indx: 1, fail: 0, work: 0 };
  const messages = [
    { status: 1, message: '"slow"' },
    { status: 2, message: 'gone', nb_occurs: 4 },
  ];
  // The first row has a name that is both markup and the start of a formula, and messages with
  // quotes. The second has no status and a trend of 5, beyond the usual range of -2 to 2.
  const raws: IndexationRow[] = [
    { ...row, src_name: '=<img src=x>', nbdom: 3, status: '2', messages, trend: 2, indx_day: 2 },
    { ...row, src_name: 'Posts', src_mode: 'twitter', nbdom: 3, trend: 5, indx_day: 1 },
  ];
  MonitoringIndexation.monitoringInSpaceModule({ raws }, false, '7');
  expect(document.querySelector('td img, td button')).toBeNull();
  expect(texts('.nbdom_link')).toEqual(['3\u00a0[domains]']);
  // Each message becomes a line of the title, led by its state; the count stands in brackets where
  // there is one, here 4.
  expect(document.querySelector('.monit_bulleERROR')!.getAttribute('title')).toBe(
    '[source_on_warning] : "slow"\n[source_on_error] : gone (4)',
  );
  expect(texts('.trend_redupmax, .trend_')).toHaveLength(2);
  const table = new MonitoringIndexation('other', false);
  table.addData({ raws });
  expect(csvOf(table).split('\r\n')[1]).toMatch(
    /^'=<img src=x>,rss,\[source_on_error\],2,2,1,0,0,,".*""slow""/,
  );
});

it('offers the scripts’ actions by the user’s rights, and not for a source that the platform lacks', async () => {
  const section = await open({ selserver: '2', sub_section: SCRIPTS });
  // Before it asks for the rows, it tells the server where the user is.
  await page.answer({});
  // The row has no sourceid, which marks a source that the platform doesn't know; a click on its
  // name therefore leads to a message.
  await page.answer({ YUIParam: { data: { raws: [{ name: 'New', src_mode: 'script' }] } } });
  section.IHContent();
  (await shows('.menu_source_name')).click();
  expect(texts('.labelDialogInform')).toEqual(['[source_saas_not_synchronized]']);
  // With no rights for the sources module, the same page must draw its rows without buttons.
  settings.perms = { modules: {} };
  (await open({ sub_section: SCRIPTS })).IHContent();
  await shows('#datatable_scripts_details .domain_name');
  expect(document.querySelector('#datatable_scripts_details td button')).toBeNull();
});

it('goes through the days: the last one asked for shows, a known one at once, an empty one as empty', async () => {
  // No timeEnded is given, so the run counts as in progress, and its error carries markup that the
  // caption must not keep.
  const run = (timeStamp: number, name: string): Run => ({
    raws: [{ name, nbPages: 1, index_time: 1 }],
    globalData: {
      timeStamp,
      timeStarted: timeStamp,
      nbDocs: 1,
      processTime: 1,
      errorIndexation: '<img onerror=x>Locked',
    },
  });
  const today = 1_750_000_000;
  // The time stamp named here is 1, so a day with runs 1 and 2 opens on the first, and a day
  // without a run 1 opens on its last.
  const dayOf = (day: number, ...data: Run[]) => ({
    monitoringTab: { [day]: { data, lastTimeStampWithData: 1 } },
  });
  const runs = new MonitoringLastIndexation('runs', await open({ filter: 'test' }));
  runs.render('#place');
  runs.addData(dayOf(today, run(1, 'first'), run(2, 'second')));
  runs.updateDataTable();
  const names = () => texts('tr:not(.empty) > td:first-child');
  expect([names(), runs.caption.innerHTML.includes('onerror')]).toEqual([['first'], false]);

  // The answer for the day before is held back, while the empty one for two days before comes at
  // once. Should the late one still be drawn, the name "late" would appear.
  await page.answer({ YUIParam: { data: dayOf(shiftDay(today, -1), run(3, 'late')) } }, 200);
  await page.answer({ YUIParam: { data: {} } });
  runs.previous();
  runs.previous();
  await vi.waitUntil(() => runs.caption.textContent === '[no_data]');
  expect([names(), texts('.graphic-empty').length]).toEqual([[], 1]);
  // Today's runs are kept, so they show without waiting. The last run is chosen this time, hence
  // "second" where the first display had "first". As today is also the last day, next() brings
  // just the message.
  runs.setToDay(today);
  runs.next();
  expect([names(), texts('.labelDialogInform')]).toEqual([['second'], ['[first_day_reached]']]);
  // Two requests for three changes of day: the return to today sent none. The filter "test" of the
  // section arrives as 1.
  expect(page.sent('sub_indexation_time').map(({ test }) => test)).toEqual(['1', '1']);
});

it('keeps a note that is empty or that the server didn’t take', async () => {
  showSourceIncident('3', 0);
  await shows('.monitoring-incidents-header-left');
  const note = document.querySelector('textarea')!;
  // Blanks alone count as an empty note. The message about it must be confirmed before the dialog
  // can be used again.
  note.value = '  ';
  confirmDialog();
  expect(texts('.labelDialogInform')).toEqual(['[report_empty_note]']);
  confirmDialog();
  note.value = 'No dates';
  confirmDialog();
  expect(texts('.labelDialogInform')).toEqual(['[report_open_confirm]']);
  // Queued before the question is confirmed, as that confirmation sends the note. A status of
  // false is a refusal, after which the text must still be there.
  await page.answer({ YUIParam: { data: { status: false } } });
  confirmDialog();
  await vi.waitUntil(() => texts('[role=alert]').some(Boolean));
  expect([note.isConnected, note.value]).toEqual([true, 'No dates']);
  confirmDialog();
  await vi.waitUntil(() => !note.isConnected);
  // The incident's id is 0, so this also checks that a falsy id is sent and not dropped.
  expect(page.sent('adddiscussiononincident').at(-1)).toMatchObject({ sourceKey: '3', incident_id: '0' });
});

it('links the source of an incident in the catalogue’s own edition, if its address is one of the web', async () => {
  vi.spyOn(Qiv, 'isCairnel').mockReturnValue(true);
  for (const [id, url] of ['https://example.org/', 'javascript:alert(1)'].entries()) {
    await page.answer({ YUIParam: { data: { globalData: { label: '<b>Site', type: 'rss', url } } } });
    showSourceIncident('3', id);
    const header = await shows(`#Box_srcDiscussions_${id} .monitoring-incidents-header-left`);
    expect(header.textContent).toMatch(/<b>Site\s+\[report_header_type\]\srss/);
    // An undefined rel means that there is no link at all, since a link without the attribute
    // would give an empty string. Just the https address gets one.
    expect(header.querySelector('a')?.rel).toBe(id === 0 ? 'noopener noreferrer' : undefined);
  }
});

it('ranks by time too, the longest first', async () => {
  const summary = new MonitoringSummary({ section: await open({}) });
  const parent = document.querySelector<HTMLElement>('#place')!;
  // The rows come with the shortest first, so the order has to be made by the ranking. 70 seconds
  // are 70000 milliseconds and read as 1 minute 10.
  const raws = [2, 70].map((seconds) => ({
    name: 'A',
    src_name: 'B',
    slowest: seconds * 1000,
    index_time: seconds * 1000,
  }));
  for (const type of ['length', 'other'])
    summary.createTopTen({ keytable: type, type, label: html``, data: { raws }, parent });
  // The type "length" names its rows by src_name, here B, and the other type by name, here A.
  const [long, short] = ['1[minute_symbol] 10[sec_symbol]', '2[sec_symbol]'];
  expect(texts('tr:not(.empty) > td')).toEqual(['B', long, 'B', short, 'A', long, 'A', short]);
});

it('keeps the search and its result when a source was saved', async () => {
  const section = await open({ selserver: '4' });
  section.IHContent();
  await shows('.menu_source_name');
  const field = document.querySelector<HTMLInputElement>('.search_item input')!;
  field.value = texts('.menu_source_name')[1]!;
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  const found = texts('.menu_source_name');
  section.onSourceEditFormSuccess();
  // Checked at once, to be sure that the reload has begun; otherwise the wait below could pass
  // before anything happened.
  expect(document.querySelector('[aria-busy]')).not.toBeNull();
  await vi.waitFor(() => expect(document.querySelector('[aria-busy]')).toBeNull());
  // The field must be the same node as before, not a new one with the same text, and the list must
  // still be the filtered one.
  expect([field.isConnected, texts('.menu_source_name')]).toEqual([true, found]);
});

it('draws a table again that another context has taken, as the user had chosen it', async () => {
  const [one, other] = [await open({ selserver: '4' }), await open({ selserver: '4' })];
  one.advanced = true;
  one.IHContent();
  // Drawing the second section takes the table away from the first, which is the state that
  // resume() has to mend.
  other.IHContent();
  expect(one.content.querySelector('table')).toBeNull();
  one.resume();
  const table = one.content.querySelector('table')!;
  expect(table.textContent).toContain('[trend_short]');
  // A second resume() with the table in place must leave it alone, so the node found before is
  // still in the page.
  one.resume();
  expect(table.isConnected).toBe(true);
  // The source's form that covers the other one stays until the user has done with it.
  other.SourcesStores.hidden = false;
  other.resume();
  expect(other.content.querySelector('table')).toBeNull();
  other.onSourceEditFormCancel();
  expect(other.content.querySelector('table')).not.toBeNull();
});
