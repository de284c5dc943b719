/*
 * Checks how the controller rations its requests and how the topic page places, saves and restores
 * widgets, with the stores replaced by replies on mainChannel. Those replies record each request
 * in contents or sent and hand back an unanswered deferred, so a test decides when and how the
 * server answers. show builds a topic, draws it in the document and returns helpers that read the
 * columns and the last arrangement sent. The lists and the print flag are reset before each test,
 * and the document is emptied after it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import '@/corvex/models/widget/widget-kinds';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { $, Model, Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import DashboardController from './dashboard-viewer.controller';
import DashboardViewerView from './dashboard-viewer.view';
import { gridColumns } from './layouts';

type Answer = JQuery.Deferred<unknown>;

let contents: { id: unknown; answer: Answer }[];
/**
 * Saved arrangements and new widgets share this list in the order of sending; success is kept
 * because resolving answer doesn't call it.
 */
let sent: { data: unknown; success?: (widget: Widget) => void; answer: Answer }[];
let print: boolean;

beforeEach(() => {
  contents = [];
  sent = [];
  print = false;
  App.qivConfig = { rights: { userRights: { space: { edit: true, admin: true } } } };
  // The replies read print when they are asked, so a test must set it before show: the view asks
  // for the print mode as it is being made.
  mainChannel.reply('states:isInPrintMode', () => print);
  mainChannel.reply('states:isInPdfExportMode', () => print);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  mainChannel.reply('store:widget:getItem', (({ id }: { id: unknown }) => {
    const answer = $.Deferred();
    contents.push({ id, answer });
    return answer.promise();
  }) as never);
  const save = (request: Omit<(typeof sent)[number], 'answer'>) => {
    const answer = $.Deferred();
    sent.push({ ...request, answer });
    return answer.promise();
  };
  mainChannel.reply('store:dashboard:changeWidgetsPosition', save as never);
  mainChannel.reply('store:widget:create', save as never);
});
afterEach(() => document.body.replaceChildren());

/**
 * Goes on counting from test to test, since widgets are looked up by id and a repeated one could
 * bring back a widget of an earlier test.
 */
let lastId = 0;

/** A page whose columns hold the given numbers of widgets, which are named after their first places. */
function show(columns: number[], attributes: object = {}, options: object = {}) {
  // show([2, 1]) gives widgets named '00', '01' and '10'. The name stays when a widget moves, so
  // the assertions tell where it came from.
  const widgets = columns.flatMap((count, col) =>
    Array.from({ length: count }, (_widget, vord) => ({
      id: ++lastId,
      type: Consts.WIDGET_TYPE_FREETEXT,
      name: `${col}${vord}`,
      item_content: 'Text',
      configurationAttributes: { col, vord },
    })),
  );
  const model = new Dashboard({
    id: ++lastId,
    name: 'Wind',
    areasNumber: columns.length,
    areasDisposition: 1,
    widgets: widgets.map((widget) => Widget.findOrCreate(widget)),
    ...attributes,
  });
  const viewer = new DashboardViewerView({ model, ...options });
  // It has to be in the document, or the event that the last test listens for on the body would
  // not get there.
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(viewer);
  const seen = () =>
    [...viewer.el.querySelectorAll('.dashboard-column')].map((column) =>
      [...column.querySelectorAll('.widget-title')].map(({ textContent }) => textContent).join(' '),
    );
  const find = (name: string) => model.get('widgets').find((widget) => widget.get('name') === name)!;
  // Reads the last request as name, column and place: '01:11' is the widget that began as '01',
  // now second in the second column. It doesn't fit a request that creates a widget, whose data is
  // no list.
  const stored = () =>
    (sent.at(-1)!.data as { widgetId: number; col: number; vord: number }[]).map(
      ({ widgetId, col, vord }) => `${Widget.find(widgetId)!.get('name')}:${col}${vord}`,
    );
  return { model, viewer, seen, find, stored };
}

it('at most five contents are computed at once, in their order, and a failure lets the next one start', () => {
  const controller = new DashboardController();
  const ready = vi.fn();
  const failed = vi.fn();
  const widgets = [1, 2, 3, 4, 5, 6, 7, 8].map((id) => new Widget({ id: 900 + id }));
  for (const widget of widgets) {
    controller.registerWidgetForUpdate(
      widget,
      () => ready(widget.id),
      () => failed(widget.id),
    );
  }
  expect(contents.map(({ id }) => id)).toEqual([901, 902, 903, 904, 905]);
  // Two answers free two slots, whether they fail or not, so 906 and 907 start. The callbacks of
  // the deferred run at once, which is why nothing is awaited here.
  contents[1]!.answer.reject();
  contents[3]!.answer.resolve();
  expect(contents.map(({ id }) => id).slice(5)).toEqual([906, 907]);
  expect([ready.mock.calls, failed.mock.calls]).toEqual([[[904]], [[902]]]);
  expect(widgets.map(({ alreadyUpdated = false }) => alreadyUpdated).indexOf(true)).toBe(3);

  // Destroying empties the queue, so 908 is not asked for, and the late answer for 901 no longer
  // calls ready.
  controller.destroy();
  contents[0]!.answer.resolve();
  expect([contents.length, ready.mock.calls.length]).toEqual([7, 1]);
});

it('widgets stand where they were put; those of a column that has gone stand in the first one', () => {
  const { model, viewer, seen } = show([2, 1, 2]);
  expect(seen()).toEqual(['00 01', '10', '20 21']);
  // Widgets 20 and 21 have no column now. They join the first by their places: 00 and 20 both have
  // place 0, 01 and 21 place 1, and in a tie the first column's own goes before.
  model.set({ areasNumber: 2 });
  viewer.render();
  expect(seen()).toEqual(['00 20 01 21', '10']);
  expect([gridColumns(3, 9), gridColumns(2, 3)]).toEqual([
    'minmax(0, 1fr) minmax(0, 1fr) minmax(0, 1fr)',
    'minmax(0, 2fr) minmax(0, 1fr)',
  ]);
});

it('a moved widget takes its place among the others, and the server hears of all of them', async () => {
  const { viewer, seen, find, stored } = show([3, 2]);
  const moves: [string, { col: number; vord: number }, string[]][] = [
    ['00', { col: 0, vord: 2 }, ['01 02 00', '10 11']],
    ['00', { col: 0, vord: 0 }, ['00 01 02', '10 11']],
    ['01', { col: 1, vord: 1 }, ['00 02', '10 01 11']],
  ];
  for (const [name, place, columns] of moves) {
    viewer.onDropWidget(find(name), place);
    expect(seen()).toEqual(columns);
  }
  // One after the other: of two at once, the server could take the older one last.
  expect(sent).toHaveLength(1);
  expect(find('01').get('configurationAttributes')).toMatchObject({ col: 1, vord: 1 });
  sent[0]!.answer.resolve();
  await vi.waitFor(() => expect(stored()).toEqual(['00:00', '02:01', '10:10', '01:11', '11:12']));
});

it('a widget that the server refuses to move goes back', async () => {
  const { viewer, seen, find } = show([2, 1]);
  viewer.onDropWidget(find('00'), { col: 1, vord: 1 });
  expect(seen()).toEqual(['01', '10 00']);
  sent[0]!.answer.reject();
  await vi.waitFor(() => expect(seen()).toEqual(['00 01', '10']));
  const place = () => find('00').get('configurationAttributes');
  expect(place()).toMatchObject({ col: 0, vord: 0 });

  // Also for whoever has left the page, and comes back to it.
  viewer.onDropWidget(find('00'), { col: 1, vord: 1 });
  // After this there are no columns to move anything in; the places have to come back on the
  // widgets themselves.
  viewer.destroy();
  sent[1]!.answer.reject();
  await vi.waitFor(() => expect(place()).toMatchObject({ col: 0, vord: 0 }));
});

it('an entry of the catalogue becomes a widget where it is dropped', () => {
  const { model, viewer, seen, find, stored } = show([0, 2]);
  const definition = new Model({
    type: Consts.TYPE_WIDGET_DEFINITION,
    identifier: 'diff.recent',
    userid: '2',
  });
  viewer.onDropWidget(definition as never, { col: 1, vord: 0 });
  expect(sent[0]!.data).toEqual({ identifier: 'diff.recent', userId: 2, area: model.id, col: 1, vord: 0 });
  const widget = Widget.findOrCreate({
    id: ++lastId,
    type: Consts.WIDGET_TYPE_FREETEXT,
    name: 'new',
    configurationAttributes: { col: 1, vord: 0 },
  });
  model.get('widgets').add(widget);
  expect(seen()).toEqual(['', 'new 10 11']);
  viewer.onDropWidget(find('11'), { col: 0, vord: 0 });
  expect(stored()).toEqual(['11:00', 'new:10', '10:11']);
});

it('a new widget whose place can’t be saved stands where the server has it', async () => {
  const { model, viewer, seen } = show([3]);
  const definition = new Model({ type: Consts.TYPE_WIDGET_DEFINITION, identifier: 'diff.recent' });
  viewer.onDropWidget(definition as never, { col: 0, vord: 0 });
  const widget = Widget.findOrCreate({
    id: ++lastId,
    type: Consts.WIDGET_TYPE_FREETEXT,
    name: 'new',
    configurationAttributes: { col: 0, vord: 0 },
  });
  model.get('widgets').add(widget);
  // The new widget has place 0 on the server, just as 00 has. The refusal therefore leaves it
  // second: 00 comes first in the tie.
  sent[0]!.success!(widget);
  expect(seen()).toEqual(['new 00 01 02']);
  sent[1]!.answer.reject();
  await vi.waitFor(() => expect(seen()).toEqual(['00 new 01 02']));
});

it('the platform’s export begins when all widgets are drawn', async () => {
  print = true;
  const { model, viewer } = show([1, 1]);
  const page = show([1], {}, { printPage: 'entity' });
  const heard = vi.fn();
  document.body.addEventListener(Events.DASHBOARD_RENDERED, (event) => heard((event as CustomEvent).detail));
  const isMarked = () => document.body.classList.contains('qiv-dashboard-rendered');
  for (const { answer } of contents.slice(0, 1)) answer.resolve();
  // Waiting for the first widget to be drawn gives the next check its meaning: the mark is missing
  // because of the second widget, not because nothing has happened yet.
  await vi.waitFor(() => expect(viewer.el.querySelector('.freetext-widget')).not.toBeNull(), 5000);
  expect(isMarked()).toBe(false);
  // What can't be shown doesn't hold the others up.
  contents[1]!.answer.reject();
  await vi.waitFor(() => expect(isMarked()).toBe(true), 5000);
  expect(model.id).toBeGreaterThan(0);
  // contents[2] belongs to the entity's page, which fires an event and leaves the body's class
  // alone; the first page fires none, hence exactly one call.
  contents[2]!.answer.resolve();
  await vi.waitFor(() =>
    expect(heard).toHaveBeenCalledExactlyOnceWith({ id: page.model.id, viewId: page.viewer.cid }),
  );
});
