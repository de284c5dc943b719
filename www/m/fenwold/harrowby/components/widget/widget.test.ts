/*
 * Tests when a widget counts as empty, which chart a stored graph type gets, and how a widget's
 * frame loads its content, reports it and leads on to documents. The frame tests share show(),
 * which attaches a real view with a stub controller. The stub only keeps the two callbacks it is
 * given, so each test decides when data arrives or fails.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import '@/corvex/models/widget/widget-kinds';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { i18next } from '@/lib/i18n';
import { Region, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { getChartView, isEmptyWidget } from './kind-views';
import RecentDocumentsView from './recent-documents.view';
import WidgetView from './widget.view';

const {
  WIDGET_TYPE_CONTACT_INFORMATION: CONTACT,
  WIDGET_TYPE_ENTITY_RELATIONSHIPS: RELATIONS,
  WIDGET_TYPE_FREETEXT: TEXT,
  WIDGET_TYPE_GRAPH: GRAPH,
  WIDGET_TYPE_HTML: CLASSIC,
} = Consts;

// Freetext is judged by item_content, so the first row is empty although data holds 'x'. An object
// counts by its keys: { categories: [] } has one and isn't empty, even with no categories in it.
it.each<[string, object, boolean]>([
  [TEXT, { item_content: '', data: 'x' }, true],
  [TEXT, { item_content: 'Text' }, false],
  [CONTACT, {}, false],
  [GRAPH, { data: {} }, true],
  [GRAPH, { data: { categories: [] } }, false],
  [RELATIONS, { relatedEntity: 12 }, false],
  [CLASSIC, {}, true],
  [CLASSIC, { identifier: 'diff.myeditbox' }, false],
  [CLASSIC, { data: { html: '<p>1</p>', YUIParam: { emptywidget: 1 } } }, true],
  [CLASSIC, { data: { html: '', YUIParam: [] } }, true],
  [CLASSIC, { data: { html: '<p>1</p>' } }, false],
])('a %s with %o is empty: %s', (type, attributes, isEmpty) => {
  expect(isEmptyWidget(new Widget({ type, ...attributes }))).toBe(isEmpty);
});

// Stored names and charts differ: 'Bar' is drawn as columns and 'HBar' as bars. A missing type
// falls back to lines.
it('stored types of graphs have their charts', async () => {
  const charts = await Promise.all(
    ['Bar', 'HBar', 'lradar', 'Line', undefined].map((type) => getChartView(type)()),
  );
  expect(charts.map(({ name }) => name)).toEqual([
    'ChartColumn',
    'ChartBar',
    'ChartRadar',
    'ChartLine',
    'ChartLine',
  ]);
});

/**
 * Not reset between tests: views shown earlier stay in the document and keep listening to
 * ventChannel, so a reused id would make two of them answer one event.
 */
let lastId = 0;
const updates: { ready(): void; fail(): void }[] = [];
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['main', 'harrowby'] });
  updates.length = 0;
  mainChannel.reply('states:isInPrintMode', () => false);
});

/**
 * The listener is added before the region shows the view, because a folded widget reports itself
 * during that very call.
 */
function show(attributes: object) {
  const values = { id: ++lastId, type: TEXT, name: 'About', item_content: 'Text', ...attributes };
  const model = new Widget(values);
  const controller = {
    registerWidgetForUpdate: (_model: Widget, ready: () => void, fail: () => void) =>
      updates.push({ ready, fail }),
  };
  const view = new WidgetView({ model, controller: controller as never });
  const rendered = vi.fn();
  const place = document.createElement('div');
  place.addEventListener(Events.WIDGET_RENDERED, (event) => rendered((event as CustomEvent).detail));
  new Region({ el: document.body.appendChild(place) }).show(view);
  return { model, view, rendered };
}

it('says once that its content is drawn', async () => {
  const { model, view, rendered } = show({});
  expect(view.el.getAttribute('aria-busy')).toBe('true');
  updates[0]!.ready();
  // The content's view is loaded asynchronously, hence the wait. Its 5 seconds stay below the
  // frame's 15-second fallback, so the content's own event has to cause the report.
  await vi.waitFor(() => expect(rendered).toHaveBeenCalledOnce(), 5000);
  expect(view.el.getAttribute('aria-busy')).toBe('false');
  const content = view.el.querySelector('.freetext-widget')!;
  // A content may draw itself again; this second event must not reach the page as another report.
  content.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: 'c1' }, true));
  expect(rendered.mock.calls).toEqual([[{ id: model.id, viewId: view.cid }]]);
});

it('lets the reader try again when its content couldn’t be computed', () => {
  const { view, rendered } = show({});
  updates[0]!.fail();
  expect(rendered).toHaveBeenCalledOnce();
  // The failure counted as a report, so the page doesn't wait on this widget. Pressing the button
  // registers it anew, which makes two updates and sets it busy again.
  view.el.querySelector<HTMLElement>('.widget-notice button')!.click();
  expect([updates.length, view.el.getAttribute('aria-busy')]).toEqual([2, 'true']);
});

it('is computed only when it is unfolded', () => {
  const { model, rendered } = show({ collapsed: true });
  // Folded, it reports at once without asking for data: 0 updates, 1 report.
  expect([updates.length, rendered.mock.calls.length]).toEqual([0, 1]);
  model.set({ collapsed: false });
  expect(updates.length).toBe(1);
});

it('leads to the documents behind its own results', () => {
  const { model } = show({});
  const navigate = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigate);
  const press = (widgetId: Id) =>
    ventChannel.trigger(Events.WIDGET_DISPLAY_DOCUMENT_LIST, { widgetId, query: 'wind', link: 'a=1' });
  press(Number(model.id) + 1);
  expect(navigate).not.toHaveBeenCalled();
  // The model's id is a number and this one a string. They are compared as strings, and the id is
  // passed on in the form it came.
  const contextId = String(model.id);
  press(contextId);
  const cfg = { contextId, docListParams: 'a=1', highlights: ['wind'] };
  expect(navigate).toHaveBeenCalledExactlyOnceWith({ route: [Consts.TYPE_DOC_LIST], ids: {}, cfg });
});

it('the latest documents of a topic are as the reader has left them when he comes back', () => {
  mainChannel.reply('controller:getUrlTo', () => '/');
  const data = ['Kept', 'Renamed', 'Deleted'].map((title, id) => ({
    id: `recent${id}`,
    title,
    status: 'new',
  }));
  const model = new Widget({ id: ++lastId, type: Consts.WIDGET_TYPE_RECENT_DOCUMENTS, data });
  const region = new Region({ el: document.body.appendChild(document.createElement('div')) });
  const titles = () => {
    region.show(new RecentDocumentsView({ model: model as never }));
    return [...region.el.querySelectorAll('.js-article-title')].map(({ textContent }) => textContent.trim());
  };
  expect(titles()).toEqual(['Kept', 'Renamed', 'Deleted']);
  CapitalizedDocument.find('recent1')!.set({ title: 'New name' });
  CapitalizedDocument.find('recent2')!.set({ status: 'trash' });
  expect(titles()).toEqual(['Kept', 'New name']);
});
