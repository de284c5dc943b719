/*
 * Checks what a click on a document in the portal's list sets off: a navigation, a message for the
 * region beside the list, a callback or another tab. The lists are real views in a region, while
 * the channels are answered by stubs. What the channels carry is written into the single mock
 * `heard`, so its calls show both the events and their order. Channels and mock are shared by the
 * tests, which therefore rely on the cleanup between them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import { Events } from '@/events';
import { Collection, Region } from '@/lib/mvc';
import { doclistChannel, mainChannel, ventChannel } from '@/message-channels';
import DocumentListView, { type PortalListOptions } from './views/document-list.view';
import WidgetArticleView from './views/widget-article.view';

const { TYPE_CAPITALIZED_DOCUMENT: KEPT, TYPE_INDEXED_DOCUMENT: FOUND, TYPE_DASHBOARD } = Consts;
const collection = new Collection<Document>([
  new CapitalizedDocument({ id: 1, title: 'One' }),
  new IndexedDocument({ id: 2, title: 'Two' }),
] as Document[]);
const heard = vi.fn();
let region: Region;

beforeEach(() => {
  App.qivConfig = {};
  mainChannel.reply('states:getCurrentContext', () => undefined);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  // Joins the ids to a path: Dashboard 7 and CapitalizedDocument 1 give
  // "/Dashboard/7/CapitalizedDocument/1", which the test of the other tab looks for.
  mainChannel.reply('controller:getUrlTo', (ids) => `/${Object.entries(ids).flat().join('/')}`);
  ventChannel.on(Events.STATES_NAVIGATE, (request) => heard('navigate', request));
  ventChannel.on(Events.DOCUMENT_CLICKED, () => heard('clicked'));
  doclistChannel.on('article:click', (id) => heard('region', id));
  document.body.innerHTML = '<main></main>';
  region = new Region({ el: document.querySelector('main')! });
});
afterEach(() => {
  region.empty();
  ventChannel.off();
  doclistChannel.off();
  heard.mockReset();
});

/**
 * Shows a new list on dashboard 7, unless the options say otherwise, and clicks a title. The
 * result holds all that was heard since the last reset, not just this click.
 */
function click(index: number, options: PortalListOptions = {}) {
  region.show(new DocumentListView({ collection, context: TYPE_DASHBOARD, contextId: 7, ...options }));
  region.el.querySelectorAll<HTMLElement>('.js-article-title')[index]!.click();
  return heard.mock.calls;
}

// The dashboard leads the route by default, useContext: false leaves the document alone in it, and
// a context in cfg takes the dashboard's place.
it.each<[number, PortalListOptions, object]>([
  [0, {}, { route: [TYPE_DASHBOARD, KEPT], ids: { [TYPE_DASHBOARD]: 7, [KEPT]: 1 } }],
  [1, { useContext: false }, { route: [FOUND], ids: { [FOUND]: 2 } }],
  [1, { cfg: { context: Consts.TYPE_GROUP, contextId: 5 } }, { route: [Consts.TYPE_GROUP, FOUND] }],
])('document %i of a list with %o opens where the list stands', (index, options, expected) => {
  expect(click(index, options)).toEqual([['navigate', expect.objectContaining(expected)], ['clicked']]);
  // The first call is the navigation, and its second argument the request. The list and the index
  // in its cfg are what a viewer needs to find the neighbours.
  const { cfg } = heard.mock.calls[0]![1] as { cfg: object };
  expect(cfg).toMatchObject({
    articlesCollection: collection,
    articleIndex: index,
    shortModel: collection.at(index),
  });
});

it('a document opens beside its list, or as the page around it wants', () => {
  expect(click(0, { openArticleInRegion: true })).toEqual([['region', 1], ['clicked']]);
  // Without this the two calls of the first click would still be counted, and the empty list
  // expected below would fail.
  heard.mockReset();
  const clickFn = vi.fn();
  expect(click(0, { clickFn })).toEqual([]);
  expect(clickFn).toHaveBeenCalledWith(collection.at(0), {
    cfg: expect.objectContaining({ articleIndex: 0 }) as object,
  });
});

it('a document opens in another tab for those who want that, in place for the others, and not for who selects text', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  region.show(new DocumentListView({ collection, context: TYPE_DASHBOARD, contextId: 7 }));
  // Tells whether the browser's own action was prevented, then how many calls were heard and tabs
  // opened. The counts add up from one press to the next.
  const press = (selector: string, ctrlKey: boolean) => {
    const event = new MouseEvent('click', { bubbles: true, cancelable: true, ctrlKey });
    region.el.querySelector(selector)!.dispatchEvent(event);
    return [event.defaultPrevented, heard.mock.calls.length, open.mock.calls.length];
  };
  // With Ctrl, the title is left to the browser, so nothing is prevented or opened by script. The
  // text around it has to open the tab itself, hence the one call of window.open.
  expect(press('.js-article-title', true)).toEqual([false, 0, 0]);
  expect(press('.doclist-item__text', true)).toEqual([false, 0, 1]);
  expect(open.mock.lastCall![0]).toMatch(/#Dashboard\/7\/CapitalizedDocument\/1$/);
  // While text is selected, a plain click on the text changes none of the counts. The title still
  // opens the document in place, which adds the navigation and the click to what was heard.
  window.getSelection()!.selectAllChildren(region.el.querySelector('.doclist-item__facts')!.parentElement!);
  expect(press('.doclist-item__text', false)).toEqual([false, 0, 1]);
  expect(press('.js-article-title', false)).toEqual([true, 2, 1]);
});

it('a document of a widget never leaves the page', () => {
  const getItem = vi.fn();
  mainChannel.reply('store:capitalized-document:getItem', getItem);
  const item = new WidgetArticleView({ model: collection.at(0)!, configOptions: { display_source: true } });
  region.show(item);
  // Called directly, without a click, and without openDocInSidePopup: the widget's item goes to
  // the store for the popup all the same, with itself as the context.
  item.handleTap(collection.at(0)!);
  expect(getItem).toHaveBeenCalledWith(expect.objectContaining({ id: 1, with_tags: true, context: item }));
  expect(heard).not.toHaveBeenCalled();
});
