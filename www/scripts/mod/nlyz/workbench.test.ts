/*
 * Drives the analysis workbench through a simulated platform and checks both what the page shows
 * and which requests went out. One platform and one rendered page are shared by all the tests, so
 * analyses, criteria and tabs left by one test are still there for the next. Before each test the
 * first analysis is loaded, its home tab is brought forward and the log of requests is emptied.
 * The helpers look up the current analysis, tabs and checkboxes afresh on each call, because the
 * lists are replaced while tests run. Where a test changes the criterion for good, it sets it back
 * to "concept" itself.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { setCurrentModule, setCurrentModuleInView } from '@classic/page/registry';
import { modules } from '@classic/page/sections';
import { all, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { runScript } from '@classic/shell/scripts';
import { settings } from '@classic/shell/settings';
import '@classic/units/qivController';
import '@classic/units/qivNlyzTab';
import { ventChannel } from '@/message-channels';
import { labelsScript } from '../../../../platform/classic/pieces/labels';
import { startPlatform } from '../../../../platform/testing';
import { Nlyz } from './analysis';
import { NlyzModule } from './nlyz.module';
import { sendNlyzRequest } from './page-globals';

// The drawing itself needs a browser.
vi.mock('@/corvex/components/charts/chart-kit', () => ({
  default: () => ({ setOption() {}, getOption() {}, getWidth: () => 0, resize() {}, on() {}, dispose() {} }),
}));

let platform: Awaited<ReturnType<typeof startPlatform>>;

/**
 * Resolves with the first truthy result of the check, so a test can wait for an element and use it
 * at once. A check that stays falsy fails after 15 seconds.
 */
const until = <Result>(check: () => Result) => vi.waitUntil(check, { timeout: 15_000, interval: 10 });
const bar = () => settings.nlyzTab!;
const analysis = () => bar().getCurrentAnalyse()!;
const strip = () => analysis().getInnerTabsView()!;
const boxes = () => all<HTMLInputElement>('#nlyz_content .checkBoxMeta');
/**
 * Text of the last inform dialog in the page, or undefined when there is none, which lets it serve
 * as a condition to wait for too.
 */
const told = () => all('.labelDialogInform').at(-1)?.textContent;
/**
 * Merges the query string and the body of each request into one set of fields, then picks by
 * action. Without an action the value of getData counts, and a request that has neither but
 * carries nid is filed under "record". So a body of "nid=2" alone is found by sent('record').
 */
const sent = (action: string) =>
  platform.sent
    .map(({ url, body }) => Object.fromEntries(new URLSearchParams(`${url.split('?')[1] ?? ''}&${body}`)))
    .filter((fields) => (fields.action ?? fields.getData ?? (fields.nid && 'record')) === action);
/**
 * Checks exactly the given places and unchecks the others, so tick() clears the list. It sets the
 * property without firing an event. The ids returned are the second part of each box's name:
 * "concept,c7" would give "c7".
 */
const tick = (...places: number[]) => {
  for (const [index, box] of boxes().entries()) box.checked = places.includes(index);
  return places.map((place) => boxes()[place]!.name.split(',')[1]!);
};
const closeMessage = () => all('.dialogQIV .mdc-dialog__button--default').at(-1)!.click();

// Order matters here: labels and rights are in place before the page renders, and the module is
// created once the page has its left and right containers.
beforeAll(async () => {
  platform = await startPlatform();
  runScript(labelsScript('en'));
  const nlyz = { _access: 1, _edit: 1, _delete: 1 };
  Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', perms: { modules: { nlyz } } });
  Object.assign(pageView, {
    left: '<div id="left_content"></div>',
    center: '<div id="right_content"></div>',
  });
  pageView.render();
  modules.nlyz = new NlyzModule();
  // Polling every 20 ms lets the recomputation tests see several polls within a fraction of a
  // second.
  Nlyz.timerForUpdate = 20;
});
afterAll(() => {
  settings.nlyzTab?.remove();
  return platform.close();
});
// On the first run there is no tab bar yet, hence the optional chaining in place of the assertion
// in bar(). The log is emptied last, so that counts of requests in a test begin at zero without
// those of the loading.
beforeEach(async () => {
  pageView.requestContent('mod=nlyz&action=nlyzlist&saction=load&nid=1');
  await until(() => bar()?.getCurrentAnalyse()?.getInnerTabsView()?.size());
  strip().setCurrentArea('home');
  await until(() => boxes().length > 0);
  platform.sent.length = 0;
});
// Dialogs live outside the analysis and would otherwise be found by told() or closeMessage() in
// the next test. The real clock comes back even when a test failed halfway.
afterEach(() => {
  vi.useRealTimers();
  for (const dialog of Object.values(dialogManager.dialogOpened)) dialog.destroy();
});

it('loads an analysis once, and lets the page act on the one in front', async () => {
  const [first] = tick(0, 1);
  bar().setCurrentArea(2);
  await until(() => boxes().length > 0);
  // Nothing is checked in the second analysis, and that gives undefined, not an empty list. The
  // checks made in the first one must not show through.
  expect(analysis().getArrayFromChk()).toBeUndefined();
  bar().setCurrentArea(1);
  strip().actionCluster();
  // Both analyses stay in the page, each with its own element of this id. The cluster must land in
  // the first, although the second was loaded last.
  expect(all('#clusters').map(({ textContent }) => textContent.split(',')[0])).toEqual([first, '']);
  expect([sent('record').length, sent('setCurrentAnalysis').length]).toEqual([1, 1]);
});

it('counts again once documents have changed, and keeps what was checked', async () => {
  const [first] = tick(1);
  const summary = one('.nlyz-summary')!;
  const counted = summary.textContent;
  // Overwriting the text makes the last wait meaningful: the former count can come back only if
  // the summary is written again.
  summary.textContent = 'of before';
  ventChannel.trigger('documentsChange');
  await until(() => sent('conceptlist').length > 0 && sent('graphdata').length > 0 && boxes().length > 0);
  expect(analysis().getArrayFromChk()?.[1]).toBe(first);
  await until(() => summary.textContent === counted);
});

it('fills each new inner tab with its own answer, creates it once, and keeps it when closing fails', async () => {
  strip().action('union');
  expect(told()).toContain('at least 1');
  const ids = tick(0, 2).join();
  // The delay keeps the first answer on its way while the second tab is requested, so answers that
  // were mixed up between tabs would show in the check for the union sign. The ampersand and
  // percent sign in the title would break a query that is not encoded.
  await platform.fail({ path: '^/mod', delay: 150 });
  strip().action('union', { tab_title: 'R&D 100%' });
  strip().action('displayAll');
  await until(() => all('.nlyz-count').length === 2);
  expect(sent('detail_iframe')[0]).toMatchObject({
    multi: 'union',
    subSetID: ids,
    tab_title: 'R&D 100%',
    innertab: '1',
  });
  expect(all('.nlyz-count').map(({ textContent }) => textContent.includes('∪'))).toEqual([true, false]);

  one('[title="R&D 100%"]')!.click();
  // Coming back to the tab reads its content again, but without add_tab, so the server is asked to
  // create each tab just once.
  expect(sent('detail_iframe').map(({ add_tab }) => add_tab)).toEqual(['1', '1', undefined]);
  await until(() => all('.nlyz-count').length === 2);
  // The status is 200 and the refusal stands in the body, so success can't be judged by the
  // status. All three tabs, home and the two new ones, must remain. The second attempt goes
  // through and leaves two, with home in front.
  await platform.fail({
    path: '^/mod',
    status: 200,
    body: { respType: 'error', YUIParam: { error: 'No.' } },
  });
  strip().removeTabWithIndex(1);
  await until(() => told() === 'No.');
  closeMessage();
  expect(strip().size()).toBe(3);
  strip().removeTabWithIndex(1);
  await until(() => strip().size() === 2);
  expect(strip().getActiveIndex()).toBe(0);
});

it('lets "back" lead through criteria, inner tabs and analyses, and past a tab that was closed', async () => {
  const shown = () => [
    analysis().id,
    strip().getTabActive()?.get('idTab'),
    analysis().getCurrentCriteria()?.m_name,
  ];
  // Joining turns the parts into text, so the number 1 matches an id that is the string "1".
  const isAt = (...place: unknown[]) => until(() => shown().join() === place.join());
  const select = await until(() => one<HTMLSelectElement>('#selectCrit_1'));
  const press = (selector: string) => one(selector)!.click();
  select.value = 'source';
  select.dispatchEvent(new Event('change', { bubbles: true }));
  await until(() => boxes()[0]?.name.startsWith('source'));
  tick(0);
  press('#nlyz_content [data-ticks="1"]');
  await until(() => one('.nlyz-count'));
  const view = strip().getTabActive()!.get('idTab');
  press('#spaceArea2');
  await until(() => one('#innerTabsNlyz2'));

  window.history.back();
  await isAt(1, view, 'source');
  // Closing the inner tab leads home. The next step back must then skip the closed tab and undo
  // the change of criterion, from "source" to "concept".
  press('.nlyz-inner-tabs [aria-selected=true] .modif');
  await isAt(1, 'home', 'source');
  window.history.back();
  await isAt(1, 'home', 'concept');
  expect(select.value).toBe('concept');
  expect(one('#nlyz_content .nlyz-count')).toBeNull();

  // The user has thought better of it before the answer is there.
  const changes = () => sent('setCurrentCriteriaForAnalysis').map(({ metaCriteria }) => metaCriteria);
  // With answers held back for 100 ms, the step back comes while the step forward is still being
  // carried out; the inert select is the sign of that. The four changes are the user's choice, the
  // first way back, forward, and back again, and the last one must win.
  await platform.fail({ path: '^/ajax', delay: 100 });
  window.history.forward();
  await until(() => select.inert);
  window.history.back();
  await until(() => changes().length === 4 && !select.inert);
  expect(changes()).toEqual(['source', 'concept', 'source', 'concept']);
  await isAt(1, 'home', 'concept');
  // Compares the element itself: the select must survive all these steps and not be drawn anew.
  expect(one('#selectCrit_1')).toBe(select);
});

it.each([
  ['an analysis', () => bar().updateTabCache()],
  ['an inner tab', () => strip().updateTabCache(0)],
])('offers to try again when the answer for %s holds nothing', async (_what, read) => {
  // The answer succeeds but has none of the expected fields. Both ways of reading must end in an
  // error with a button, and pressing it must bring the list back.
  await platform.fail({ path: '^/mod.php', status: 200, body: { nonsense: 1 } });
  read();
  (await until(() => one('#nlyz_content .error_io button'))).click();
  await until(() => boxes().length > 0);
  expect(one('.error_io')).toBeNull();
});

it('keeps criterion and unit when the server refuses another', async () => {
  const select = await until(() => one<HTMLSelectElement>('#selectCrit_1'));
  await platform.fail({ path: '^/ajax', status: 500 });
  // The value holds a criterion and its unit, here "date_article" and "day". After the refusal the
  // select returns to "concept" and the unit stays "month", so neither half of the change may be
  // kept.
  select.value = 'D,date_article,day';
  select.dispatchEvent(new Event('change'));
  await until(() => select.value === 'concept');
  closeMessage();
  expect(analysis().getCriteriaFromId('date_article')?.m_Unit).toBe('month');

  await analysis().setCurrentCriteria('D,date_article,day');
  expect(sent('home')).toMatchObject([{ crit: 'date_article', date_article_unit: 'day' }]);
  await analysis().setCurrentCriteria('concept');
});

it('keeps checked values and clusters through sorting, and asks for a menu again after a failure', async () => {
  const ids = tick(0, 1);
  strip().actionCluster();
  one('#nlyz_content [data-column="order"]')!.click();
  // Sorting may change the order in which the checked ids are read, so both sides are sorted
  // before they are compared.
  expect(analysis().getArrayFromChk()![1].split(',').toSorted()).toEqual(ids.toSorted());
  expect(one(`#nlyz_content #${ids[0]}`)!.style.color).toBe('var(--cluster-0)');

  const opener = one('#nlyz_content .modifMeta')!;
  await platform.fail({ path: '^/ajax', status: 500 });
  // Two quick presses share one request while it is pending. The failed answer must not be
  // remembered, so the press after it asks again, which makes two requests in all.
  opener.click();
  opener.click();
  await until(told);
  closeMessage();
  opener.click();
  await until(() => one('.nlyzContextMenu'));
  expect(sent('getContextualMenu')).toHaveLength(2);
});

it('reads the values of the projection dialog again, checks them all there alone, and projects on them', async () => {
  const ids = tick(0).join();
  const inDialog = () => all<HTMLInputElement>('#projectionDialog .checkBoxMeta');
  strip().projectionOnCriteria();
  // Keeps the number of values before narrowing; a shorter list in the dialog then proves that the
  // new one has arrived.
  const { length } = await until(() => inDialog().length > 0 && inDialog());
  analysis().updateMetaList('cats=Person', true);
  await until(() => inDialog().length > 0 && inDialog().length < length);
  analysis().checkAllElements('#projectionDialog .checkAll', { checked: true });
  const people = inDialog().flatMap(({ checked, name }) => (checked ? name.split(',')[1] : []));
  // Every value in the dialog is checked, while the list behind it still reports the one ticked
  // there. On submitting, the first go out as IDS and the latter as ID.
  expect([people.length, analysis().getArrayFromChk()![1]]).toEqual([inDialog().length, ids]);
  dialogManager.getLastDialog()!.handleSubmit();
  expect(await until(() => sent('graphpanel')[0])).toMatchObject({ ID: ids, IDS: people.join() });
  expect(strip().createTitleTab('Sources')).toBe('By Sources');
});

it('says what a command still needs until enough values are ticked', () => {
  const hint = () => one('#nlyz_content [data-ticks="2"]')!.title;
  tick();
  // The first press checks all values and clears the hint, the second unchecks them and brings it
  // back.
  const hints = [1, 2].map(() => {
    one('#nlyz_content .checkAll')!.click();
    return hint();
  });
  expect(hints).toEqual(['', expect.stringContaining('at least 2')]);
});

it('keeps the name of a cluster whose values the list no longer shows', async () => {
  tick(0, 1);
  strip().actionCluster();
  const name = () => one('#nlyz_content .nlyz-cluster span')!.textContent;
  const before = name();
  tick();
  analysis().updateMetaList('cats=Person');
  await until(() => one('#nlyz_content .table_meta small')?.textContent === 'People');
  // Guards against an empty comparison: the name was made of two values before the list was
  // narrowed to one type.
  expect(before).toContain(' + ');
  expect(name()).toBe(before);
});

it('counts what was checked among the values of one type beside those of another', async () => {
  const checked = () => analysis().getArrayFromChk()?.[1].split(',') ?? [];
  const narrowTo = async (type: string) => {
    analysis().updateMetaList(`cats=${type}`);
    await until(() => boxes().length > 0);
  };
  tick();
  await narrowTo('Person');
  const [person] = tick(0);
  await narrowTo('Organization');
  // Sets one box directly, since the value checked under the other type is no longer in the list
  // and must be remembered from before.
  boxes()[1]!.checked = true;
  expect(checked()).toEqual([person, boxes()[1]!.name.split(',')[1]]);
  await narrowTo('');
  expect(checked()).toHaveLength(2);
  // Values that are remembered as checked must not appear a second time once the whole list is
  // back.
  expect(new Set(boxes().map(({ name }) => name)).size).toBe(boxes().length);
});

it("opens the analyses that are checked in the server's own list", async () => {
  document.body.insertAdjacentHTML(
    'beforeend',
    `<div id="nlyz_list_table"><input type="checkbox" id="a" value="1" class="loaded" checked>
      <input type="checkbox" id="b" value="4" checked></div>`,
  );
  expect(sendNlyzRequest('load')).toBe(true);
  // The table goes right after the call, so the checked values must have been read during it.
  // Analysis 1 is marked as loaded, and the wait is for the tab of 4.
  one('#nlyz_list_table')!.remove();
  await until(() => one('#innerTabsNlyz4'));
  expect(bar().size()).toBe(3);
});

it('waits as it was left while another view shows analyses, and is read again after a change there', async () => {
  const main = String(pageView.getCurrentContextId());
  const ticked = () => boxes().filter(({ checked }) => checked).length;
  const isReady = () => boxes().length > 0 && !one('#nlyz_content .waiting');
  await until(isReady);
  tick(0, 1);
  strip().actionCluster();
  modules.nlyz!.currentSection = 'nlyz_cur';
  pageView.duplicateContext();
  await until(isReady);
  const other = String(pageView.getCurrentContextId());
  tick(2);
  pageView.setCurrentContext(main);
  // Each view keeps its own checks: two and a cluster here, one in the other. Changing the
  // criterion there makes this view's list out of date, so it is read again and its checks are
  // gone.
  expect([ticked(), all('.nlyz-cluster').length]).toEqual([2, 1]);
  pageView.setCurrentContext(other);
  expect(ticked()).toBe(1);
  await analysis().setCurrentCriteria('source');
  pageView.setCurrentContext(main);
  await until(isReady);
  expect([ticked(), boxes()[0]!.name]).toEqual([0, expect.stringContaining('source')]);
  await analysis().setCurrentCriteria('concept');
});

it('goes on with the chosen values after a change of the concepts', async () => {
  const [first, second, third] = tick(0, 1, 2);
  strip().actionCluster();
  const graphType = one<HTMLSelectElement>('#nlyz_content #nlyz_graph_type')!;
  graphType.value = 'Pie';
  strip().actionKDB('block', { tab: ['concept', first!] });
  // Waits for the old select to leave the page first, as the old boxes alone would satisfy the
  // check at once.
  await until(() => !graphType.isConnected && boxes().length > 0);
  expect(analysis().getArrayFromChk()?.[1]).toBe(`${second},${third}`);
  expect(one('#nlyz_content #clusters')!.textContent).toBe(`${second},${third}`);
  expect(one<HTMLSelectElement>('#nlyz_content #nlyz_graph_type')!.value).toBe('Pie');
});

it('keeps a refused search in its form', async () => {
  bar().editCurrentAnalyse();
  const field = await until(() => one<HTMLInputElement>('#nlyz_query'));
  const dialog = dialogManager.getLastDialog()!;
  field.value = 'zzzz';
  dialog.handleSubmit();
  await until(() => one('.dialog-problem')?.textContent.includes('No document'));
  expect([field.isConnected, field.value]).toEqual([true, 'zzzz']);
  const date = one<HTMLInputElement>('#nlyz_from')!;
  // February has no 31st, so the date has the right shape but names no day, and the field must be
  // marked as invalid.
  date.value = '31/02/2026';
  dialog.handleSubmit();
  expect(date.getAttribute('aria-invalid')).toBe('true');
});

it('follows a recomputation through a failed answer, stops with the module, and ends under the former id', async () => {
  // Only Date is replaced. Timers keep running, so polling and waiting go on, while a jump of ten
  // seconds lets the recomputation end.
  vi.useFakeTimers({ toFake: ['Date'] });
  const widgetHears = vi.fn();
  const subscription = hub.on(ClassicEvents.NLYZ_ON_ANALYSE_IS_DONE, widgetHears);
  analysis().refreshAnalyse();
  await until(() => one('.workProgressNLYZ'));
  await platform.fail({ path: '^/mod', status: 500 });
  const polls = sent('record').length;
  // More polls after the failed one show that a single failure doesn't stop them, and neither a
  // message nor an error panel may appear.
  await until(() => sent('record').length > polls + 3);
  expect([told(), one('.error_io')]).toEqual([undefined, null]);

  setCurrentModuleInView('srch');
  platform.sent.length = 0;
  // Five polling intervals, 100 ms in all, pass with another module in front, and not one request
  // may go out.
  await new Promise((resolve) => setTimeout(resolve, 5 * Nlyz.timerForUpdate));
  expect(platform.sent).toEqual([]);

  setCurrentModule({ mod: 'nlyz' });
  await until(() => one('.workProgressNLYZ'));
  const runId = analysis().id;
  vi.setSystemTime(Date.now() + 10_000);
  await until(() => one('#innerTabsNlyz1'));
  // During the run the analysis has an id of its own. Listeners hear of the end once, with that id
  // and the former one, "1", to which the tab returns.
  expect(widgetHears.mock.calls).toEqual([[runId, '1']]);
  subscription.detach();
});

// Last, since the list of analyses starts the front-end, which goes on asking.
it('shows a recomputation in the tab that asked for it, and in the list until it has ended', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  bar().setCurrentArea(2);
  await until(() => one('#innerTabsNlyz2'));
  analysis().refreshAnalyse();
  // Switches away before the answer to the recomputation is there. The second tab must take the
  // new id, and the analysis in front must remain the first.
  bar().setCurrentArea(1);
  await until(() => bar().getIndexFromIdArea(2) < 0);
  expect([analysis().id, one('#innerTabsNlyz1')]).toEqual(['1', expect.anything()]);
  bar().setCurrentArea(bar().getIdAreaFromIndex(1)!);
  await until(() => one('#nlyz_content .workProgressNLYZ'));

  setCurrentModule({ mod: 'nlyz', section: 'navigate' });
  await until(() => one('.nlyz-list__busy'));
  // The row is checked while the list still shows the run as busy, and the check must outlast the
  // update that ends it.
  one('#nlyz_datatable .check_row')!.click();
  vi.setSystemTime(Date.now() + 10_000);
  await until(() => !one('.nlyz-list__busy'));
  expect(one<HTMLInputElement>('#nlyz_datatable .check_row')!.checked).toBe(true);
});
