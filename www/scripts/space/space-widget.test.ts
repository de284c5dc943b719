/*
 * Drives a widget whose content the server computes, from its first request to its removal,
 * against a platform that is started once for the whole run. The tests make widgets through the
 * factory, let their requests reach that platform or put a prepared answer in the way, and then
 * look at the page, the widget manager and the log in `platform.sent`. They share one server-side
 * widget, whose id is `ID`, so the page and the log are renewed before each test, and widgets and
 * dialogs are cleared after it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { one } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { $ } from '@/lib/mvc';
import { startPlatform } from '../../../platform/testing';
import type { BoxCommand } from './box-menu';
import { createSpaceWidget } from './factory';
import { GlobalPortal } from './global-portal';
import type { WidgetRecord } from './protocol';
import { qivSpaceWidget } from './space-widget';

/** A list of the latest documents. */
let ID: string;
let platform: Awaited<ReturnType<typeof startPlatform>>;

const text = () => one(`#${ID}_content`)!.textContent.replace(/\s/g, '');
/**
 * `record` is spread last, so a test can override the name or the content element, or add a cache.
 * No `node` is given: the content stands alone, without a box.
 */
const create = (record?: WidgetRecord, type = 'Unknown') =>
  createSpaceWidget(type, ID, { content_node: `#${ID}_content`, name: 'Latest', ...record });
/**
 * Form bodies hold text alone, which is why the tests compare `save` with '0' and `overridecache`
 * with 'false'. Requests for other actions are left out.
 */
const updates = () =>
  platform.sent
    .map(({ body }) => Object.fromEntries(new URLSearchParams(body)))
    .filter(({ action }) => action === 'updateBox');
/**
 * With status 200 the prepared answer is no failure, but it still stands in for the real one. The
 * tests count on it serving a single request: the one after that gets the real content.
 */
const answerWith = (body: object, delay = 0) => platform.fail({ path: '^/ajax', status: 200, body, delay });

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
  const made = await $.ajax({
    url: '/rest/widgets',
    type: 'POST',
    data: { identifier: 'diff.recent', area: 1 },
  });
  // The answer names the new widget by a path, whose last part is the id.
  ID = made['@id'].split('/').at(-1);
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // A widget draws nothing unless its content element is in the document, so this has to be there
  // before a test updates one.
  document.body.innerHTML = `<main><div id="${ID}_content"></div></main>`;
  platform.sent.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
  widgetManager.removeWidgetsWithType('space');
  for (const dialog of Object.values(dialogManager.dialogOpened)) dialog.destroy();
});

it('asks once for its first content, and pages through it', async () => {
  await create({}, 'MyRecentKMDocuments').init();
  expect(updates()).toMatchObject([{ boxId: ID, save: '0', overridecache: 'false' }]);
  const first = one('.space-list a')!.textContent;
  one('[data-offset="10"]')!.click();
  await vi.waitFor(() => expect(one('.space-list a')!.textContent).not.toBe(first));
  const older = one('.space-list a')!.textContent;
  // The second widget is given nothing of the first, so the page at which it opens must have
  // outlasted that one.
  widgetManager.removeWidgetsWithType('space');
  await create({}, 'MyRecentKMDocuments').init();
  expect(one('.space-list a')!.textContent).toBe(older);
});

it('asks again while the server computes, and stops when its place is gone', async () => {
  // 'early' must not show: while `messageWait` is set, the markup isn't taken as content.
  const computing = { html: 'early', YUIParam: { messageWait: 'Counting' } };
  // Faked, so that the test needn't sit through the three seconds. They still advance with real
  // time, so that other code that waits on a timeout doesn't hang.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const widget = create();
  await answerWith(computing);
  await widget.init();
  expect(text()).toBe('Counting');
  vi.advanceTimersByTime(qivSpaceWidget.timerForUpdate);
  await vi.waitFor(() => expect(one('.space-list')).not.toBeNull());
  expect(updates()[1]).toMatchObject({ overridecache: '0' });

  // Starts a new wait without a request. Taking `main` away ends the widget's owner, and with it
  // the timer, so the number of requests stays at two.
  widget.updateContent(computing);
  removeNode(one('main'));
  vi.advanceTimersByTime(qivSpaceWidget.timerForUpdate);
  expect(updates()).toHaveLength(2);
  expect(widgetManager.getWidgetWithId(ID, 'space')).toBe(false);
});

it('shows the answer that was asked for last', async () => {
  const widget = create();
  // The delayed answer goes to the save, which starts first. The read that follows ends that
  // request, so 'overtaken' must not be drawn.
  await answerWith({ html: 'overtaken' }, 50);
  await Promise.all([widget.updateWidget(true), widget.updateWidget()]);
  expect(one('.space-list')).not.toBeNull();
});

it('tells of a failure in its place, and tries again', async () => {
  await platform.fail({ path: '^/ajax', status: 500 });
  await create().init();
  expect(one('.waiting')).toBeNull();
  one('.error_io button')!.click();
  await vi.waitFor(() => expect(one('.space-list')).not.toBeNull());
});

it('leaves the content element to a newer widget of its id', async () => {
  const older = create();
  // A cached answer shows without a request, as `updateWhenReady` isn't set.
  await create({ cache: { html: 'kept' } }).init();
  older.remove();
  expect([text(), updates()]).toEqual(['kept', []]);
  expect(widgetManager.getWidgetWithId(ID, 'space')).toBeInstanceOf(qivSpaceWidget);
});

it.each([
  [{ lastDateOfResfresh: 'Monday' }, ''],
  [{ lastDateOfResfresh: 'Monday', manualRefresh: 1 }, 'Monday'],
  [{ legend: 'Legend', presentation: { graph_show_legend: { _value: '0' } } }, ''],
  [{ legend: 'Legend', presentation: { graph_show_legend: { _value: '1' } } }, 'Legend'],
])('with %j the content has "%s" above it', (YUIParam, above) => {
  // Called directly, without `init`, so no request is involved. A date needs the key
  // `manualRefresh` to show, and a legend needs its switch, where the text '0' counts as off.
  create().updateContent({ html: 'content', YUIParam });
  expect(text()).toBe(`${above}content`);
});

it('keeps its form open, and its name, until the server takes the settings', async () => {
  const widget = create();
  widget.showEditDialog();
  const field = (name: string) => one<HTMLInputElement>(`#edit_form [name="${name}"]`)!;
  await vi.waitFor(() => expect(field('from_dt_rg')).not.toBeNull());
  const dialog = widget.getEditDialog()!;
  field('_CF_item_name').value = 'Renamed';

  // February has no 31st: this is refused before a request goes out.
  field('from_dt_rg').value = '31/02/2024';
  dialog.handleSubmit();
  await vi.waitFor(() =>
    expect(one('.labelDialogInform')!.textContent).toContain('space_error_invalid_date'),
  );
  expect(updates()).toEqual([]);
  dialogManager.getLastDialog()!.destroy();

  // A valid day, since 2024 is a leap year. Now the 99 is what stands in the way.
  field('from_dt_rg').value = '29/02/2024';
  field('_CF_nbArtSum').value = '99';
  await new Promise((resolve) => setTimeout(resolve));
  dialog.handleSubmit();
  await vi.waitFor(() => expect(one(`#dialog${ID}`)!.textContent).toContain('from 0 to 50'));
  expect(widget.name).toBe('Latest');

  field('_CF_nbArtSum').value = '2';
  dialog.handleSubmit();
  await vi.waitFor(() => expect(widget.getEditDialog()).toBeUndefined());
  // The server's answer, not the form, fills `originalCfg`: the typed '2' comes back as a number.
  expect(widget.originalCfg).toMatchObject({ title: 'Renamed', configuration: { nbArtSum: 2 } });
  // One in full, and two by their summaries.
  await vi.waitFor(() => expect(document.querySelectorAll('.space-list li > div')).toHaveLength(3));
});

it('puts a box back whose move is refused, and sends the next moves one after the other', async () => {
  settings.perms = { modules: { space: { _edit: 1 } } };
  const box = (id: string) => `<div item_id="${id}"><button class="MySpace_menu"></button></div>`;
  document.body.innerHTML = `<div class="MySpace_column">${['a', 'b', 'c'].map(box).join('')}</div>`;
  // The command moves the widget's box. `create` gives none, so the first of the three is put in
  // afterwards.
  const widget = Object.assign(create(), { node: one('[item_id="a"]') });
  const order = () => GlobalPortal.getItemsOrder();
  const moveDown = () => {
    GlobalPortal.boxMenu.widget = widget;
    (GlobalPortal.boxMenu.items as BoxCommand[]).find(({ key }) => key === 'down')!.run(widget);
  };
  await platform.fail({ path: '^/ajax', status: 500 });
  moveDown();
  expect(order()).toBe('b,a,c');
  await vi.waitFor(() => expect(order()).toBe('a,b,c'));

  // While the first answer is held back for 50 milliseconds, the second move has to wait. Each
  // request carries the whole order as it stood after its own move: b,a,c and then b,c,a.
  await platform.fail({ path: '^/ajax', status: 200, body: {}, delay: 50 });
  platform.sent.length = 0;
  moveDown();
  moveDown();
  await vi.waitFor(() => expect(platform.sent).toHaveLength(1));
  await vi.waitFor(() => expect(platform.sent).toHaveLength(2));
  expect(platform.sent.map(({ body }) => new URLSearchParams(body).get('positions'))).toEqual([
    'b,a,c',
    'b,c,a',
  ]);
});
