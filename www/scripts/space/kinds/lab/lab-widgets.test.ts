/*
 * Drives the lab widgets and the statistics widget in a test page whose server answers are queued
 * in advance. A test queues failures or answers, hands a widget its first payload, then clicks
 * through processAction or graphTooltip and reads the page's text and the recorded requests.
 * Requests take the queued answers in order, so the order of queueing decides which request gets
 * which. The widgets all bear the id 1 and draw into the same place, which is why element ids in
 * the selectors end in _1.
 */
import { expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { createNode } from '@classic/shell/markup/fragments';
import { all, one } from '@classic/shell/nodes';
import { processAction } from '@classic/widget/lab/actions';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { buzzRender } from './buzz-alignment';
import { buzzClick, MyBuzzTracker } from './buzz-tracker';
import { MyGeoTwitterWidget, type GeoPayload } from './geo-posts';
import { MyKMStat } from './km-stat';
import { graphTooltip, LabWidget, type LabPayload } from './lab-widget';
import { MyOpinionAnalyzer } from './opinion-analyzer';
import { MySourceIdentifier } from './source-identifier';
import { MyTopicAnalyzer } from './topic-analyzer';

const page = useClassicPage();
// Shortens the real wait between polls, so that tests of polling can run without fake timers.
// LabWidget reads the static field at each render and each poll, so setting it once here is
// enough.
LabWidget.pollDelay = 5;
Object.assign(qivSpaceWidget, { timerForUpdate: 5 });

const PLACE = { content_node: '#place' };
/**
 * Wraps the payload in the envelope from which LabWidget.request takes YUIParam. A delay in
 * milliseconds holds an answer back, so that a later one can overtake it.
 */
const answer = (YUIParam: object, delay = 0) => page.answer({ respType: 'OK', YUIParam }, delay);
/**
 * Sends the record as JSON text, so it also passes through the parsing in LabWidget.processAction.
 */
const act = (record: object) => processAction(1, JSON.stringify(record));
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.trim());

function showing<Payload extends LabPayload>(widget: LabWidget<Payload>, YUIParam: Payload) {
  widget.updateContent({ YUIParam });
}

/**
 * The id 0 is deliberate: it is falsy, and the action names it as the string '0', so neither a
 * truth test nor a strict comparison with the raw value would find it.
 */
const TOPICS = {
  data: {
    topics: {
      children: [
        { id: 7, name: 'Wind' },
        { id: 0, name: 'Sun' },
      ],
    },
  },
};

it('polls past a failed answer until the data are there, and finds a topic by its id', async () => {
  await page.fail();
  await answer({ myTopicData: TOPICS });
  showing(new MyTopicAnalyzer(1, PLACE), { myStatus: 'Computing' });
  await shows('.lab-topics');
  // The failed request and the successful one both carry build, because each look of pollStatus
  // sends it.
  expect(page.asked()).toMatchObject([{ build: '1', boxId: '1' }, { build: '1' }]);
  act({ action: 'view', topic: '0' });
  expect(texts('#topic_1 .lab-title')).toEqual(['Sun']);
});

it('offers another try after three failures; an error or its removal ends the polling', async () => {
  // Three failures are what it takes until the polling gives up and draws the button; a successful
  // answer would end the wait earlier.
  for (const _ of [1, 2, 3]) await page.fail();
  const widget = new MyTopicAnalyzer(1, PLACE);
  showing(widget, { myStatus: 'Computing' });
  await shows('.error_io button');
  // Switched on after the button is there, since waiting for it needs real time. From here the
  // timer count covers what the next renders schedule.
  vi.useFakeTimers();
  showing(widget, { myStatus: 'Computing', myError: 'Broken' });
  // An error wins over a status in renderContent, so no look is scheduled although the payload has
  // both.
  expect([texts('.error_io'), vi.getTimerCount()]).toEqual([['Broken'], 0]);
  showing(widget, { myStatus: 'Computing' });
  widget.remove();
  // Removal ends the drawing and with it the pending look: no timer is left, and the requests stay
  // at the three that failed.
  expect([vi.getTimerCount(), page.asked().length]).toEqual([0, 3]);
  vi.useRealTimers();
});

it('waits past a failed answer for a content that the server is still computing', async () => {
  await page.fail();
  await page.answer({ respType: 'OK', html: '<p class="ready">Ready</p>' });
  // This widget is no LabWidget: the waiting and the repeated request come from its base class,
  // and the answer is finished markup instead of data.
  new MyKMStat(1, PLACE).updateContent({ YUIParam: { messageWait: 'Computing' } });
  await shows('.ready');
  expect([page.asked().length, one('.error_io')]).toEqual([2, null]);
});

it('sends a detail’s values once encoded, shows the one asked for last, and turns its pages', async () => {
  const widget = new MyOpinionAnalyzer(1, PLACE);
  showing(widget, { myChartParams: { p_data: '<chart/>' } });
  // Held back for 200 ms so that it would arrive after the second answer, which must stay on show.
  await answer({ myDetail: { title: 'Late' } }, 200);
  act({ action: 'detail', key: '1' });
  // The first request has to be out before the next answer is queued and the second detail is
  // asked for, or the two could not be told apart.
  await vi.waitUntil(() => page.asked().length === 1);
  await answer({ myDetail: { title: 'R&amp;D', data: Array.from({ length: 12 }, () => ({ title: 'A' })) } });
  // The ampersand in the value must survive as part of one value, while extra is already a query
  // and becomes a field of its own, year.
  act({ action: 'detail', key: '3', name: 'concept', value: 'R&D', extra: 'year=2020' });
  await shows('.lab-document');
  expect(page.asked()[1]).toMatchObject({
    includeJS: '0',
    key: '3',
    meta: 'concept',
    value: 'R&D',
    year: '2020',
  });
  // With twelve documents, offset 10 leaves two on the page. The tabs are also two, the chart and
  // the detail, so the second detail did not open a third.
  act({ action: 'view', key: 'detail', offset: 10 });
  expect([texts('.lab-detail .lab-title'), all('.lab-document').length, widget.rightTab!.size()]).toEqual([
    ['R&D'],
    2,
    2,
  ]);
});

it('centres the source of node 0, and tells of it as text', async () => {
  const widget = new MySourceIdentifier(1, PLACE);
  const url = 'https://a.example/';
  // The hub has the same address as node 0, which is what links the two. Its title looks like
  // markup, to show that the tooltip escapes it.
  const graph = { nodes: [{ id: 0, name: 'A', url, a: 0.5, h: 1 }], links: [] };
  showing(widget, { myData: { data: { graph, clusters: [{ hubs: [{ url, title: '<i>A</i>' }] }] } } });
  await shows('#tooltip_content');
  const center = vi.spyOn(widget.f_chart!, 'center').mockImplementation(() => {});
  act({ action: 'url', value: url });
  // With process false the widget fills the tooltip from its own data, without a request.
  graphTooltip(1, 0, null, null, false);
  expect(center).toHaveBeenCalledWith(0);
  expect(texts('#tooltip_content b')).toEqual(['<i>A</i>', '0.50', '1.00']);
});

it('fills a graph’s tooltip with what the server says of a value, page by page', async () => {
  const graph = { nodes: [{ id: 0, name: 'A' }], links: [] };
  // One empty cluster is enough for the widget to draw its frame and graph.
  showing(new MySourceIdentifier(1, PLACE), { myData: { data: { graph, clusters: [{}] } } });
  await shows('#tooltip_content');
  await answer({ myTooltip: { data: Array.from({ length: 7 }, () => ({ title: 'A' })) } });
  graphTooltip(1, 'k', 'source', 'R&D');
  await shows('#tlist_1 .lab-document');
  expect(page.asked()).toMatchObject([{ key: 'k', meta: 'source', value: 'R&D', tooltip: '1' }]);
  // Seven documents at offset 5 leave two, the sixth and the seventh.
  act({ action: 'view', key: 'tooltip', offset: 5 });
  expect(all('#tlist_1 .lab-document')).toHaveLength(2);
});

it('reads an alignment from right to left where its language does', () => {
  const words = createNode(buzzRender([[['a', 1]], [['b', 1]]], false)).querySelectorAll('span');
  expect([...words].map(({ textContent }) => textContent)).toEqual(['b', 'a']);
});

it('selects buzzes in the order of the clicks, and the first one for none', async () => {
  const data = ['a', 'b', 'c', 'd'].map((id) => ({ id, concept: id, level: 1 }));
  showing(new MyBuzzTracker(1, PLACE), { myCloudData: { data } });
  // Clicks the positions one after another and returns the selection as the page holds it.
  const after = (...positions: number[]) => {
    for (const position of positions) buzzClick(position, 1);
    return one('#buzz_sel_1')!.textContent;
  };
  // Clicking 3 and then 1 gives 0,3,1 and not a sorted list. The pressed buttons below read a, b,
  // d because they are found in page order.
  expect([after(0), after(3, 1)]).toEqual(['0', '0,3,1']);
  expect(texts('[aria-pressed="true"]')).toEqual(['a', 'b', 'd']);
  // Positions 0,3,1 become the ids a,d,b in the request, still in click order.
  await vi.waitUntil(() => page.asked().some(({ key }) => key === 'a,d,b'));
});

// Sizes are listed in page order, not in the order of the weights: for 1, 2, 3 the largest, 350,
// stands in the middle although the heaviest weight comes last.
it.each([
  [
    [1, 2],
    [200, 200],
  ],
  [
    [1, 2, 3],
    [250, 350, 100],
  ],
  [
    [1, 10, 100],
    [200, 350, 100],
  ],
  [
    [100, 50, 20, 10, 1],
    [200, 300, 350, 250, 100],
  ],
])('words of the weights %j stand around the heaviest at the sizes %j', (weights, sizes) => {
  const words = createNode(buzzRender([weights.map((weight) => ['w', weight])])).querySelectorAll('span');
  expect([...words].map(({ style }) => Number.parseInt(style.fontSize, 10))).toEqual(sizes);
});

it('lists posts without a place, fades those without a time, and can search from the bare form', async () => {
  const widget = new MyGeoTwitterWidget(1, PLACE);
  // The bounds come as north, south, east, west, while the description pairs them as corners: 48.5
  // with 2.5, and 48.1 with 2.1.
  showing(widget, { myParams: { geobounds: '48.5,48.1,2.5,2.1' } });
  const render = vi.spyOn(widget.mygis!, 'render').mockImplementation(() => {});
  const post = (lat: string, time?: string) => ({
    xmlExtra: { 'QIV:GEOLAT': lat, 'QIV:GEOLON': '2', 'QIV:T_DATE': time },
  });
  // Latitude '0' is a real place and must reach the map, whereas 'north' is no number and appears
  // in the list alone. The third post has no time.
  await answer({
    myData: { data: [post('0', '200'), post('north', '100'), post('0')] },
  } satisfies GeoPayload);
  widget.search();
  await shows('.lab-document');
  const faded = () => all('.lab-document').map(({ classList }) => classList.contains('filtered'));
  // Ids are positions in the full answer, so the third post keeps 2 although the second is left
  // off the map.
  expect(render.mock.calls[0]![1]).toMatchObject([{ id: 0, lat: 0 }, { id: 2 }]);
  expect(one('.geotw_desc')!.textContent).toContain('NE: 48.5000, 2.5000 SW: 48.1000, 2.1000');
  expect(faded()).toEqual([false, false, true]);
  // At 150 the post of time 100 stays clear and that of 200 fades; the one without a time is faded
  // either way.
  widget.filterDocuments(150);
  expect(faded()).toEqual([true, false, true]);
  expect(
    String(processAction(1, { action: 'info', id: '0,2' }, false)).match(/"lab-document /g),
  ).toHaveLength(2);
});

it('reloads the statistics a while after each upload and deletion, until they are removed', () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const widget = new MyKMStat(1, PLACE);
  const reload = vi.spyOn(widget, 'reload').mockImplementation(() => {});
  hub.fire(ClassicEvents.ON_KMDOC_UPLOADED);
  hub.fire(ClassicEvents.ON_KMDOC_UPLOADED);
  vi.advanceTimersByTime(4999);
  expect(reload).not.toHaveBeenCalled();
  // Uploaded at 4999 ms, so its reload would be due at 9999. The next millisecond releases the
  // first two, and the removal then cancels this one, which makes two reloads in all.
  hub.fire(ClassicEvents.ON_KMDOC_UPLOADED);
  vi.advanceTimersByTime(1);
  widget.remove();
  vi.runAllTimers();
  expect(reload).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
