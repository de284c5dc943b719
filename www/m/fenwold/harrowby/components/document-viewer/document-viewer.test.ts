/*
 * Checks how the document viewer moves among the documents of a list: its buttons, the arrow keys,
 * the question before leaving, the slide from one document to the next, and the status it
 * displays. A viewer is shown in a region with three documents around it, and moving on is seen as
 * a STATES_REPLACE request caught by a mock. Nothing really navigates, so the viewer that was
 * shown stays in place after the request.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import { Collection, Region } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateRequest } from '@/lib/navigation/requests';
import { mainChannel, ventChannel } from '@/message-channels';
import PortalDocumentViewer from './views/document-viewer.view';

const TYPE = Consts.TYPE_CAPITALIZED_DOCUMENT;
const articlesCollection = new Collection(
  [1, 2, 3].map((id) => new CapitalizedDocument({ id, title: `Document ${id}`, status: 'publie' })),
);
const replaced = vi.fn<(request: StateRequest) => void>();
const getItem = vi.fn();
let region: Region;

beforeEach(() => {
  App.qivConfig = {};
  window.innerWidth = 1280;
  mainChannel.reply('states:isInPrintMode', () => false);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({
    [TYPE]: { type: TYPE, storeOptions: { with_tags: true } },
  }));
  mainChannel.reply('store:user:getCurrent', vi.fn());
  mainChannel.reply('store:capitalized-document:getItem', getItem);
  mainChannel.reply('store:capitalized-document:updateReadCount', vi.fn());
  ventChannel.on(Events.STATES_REPLACE, replaced);
  // The field stands outside the region, as a place where keys are typed and must not turn the
  // page.
  document.body.innerHTML = '<main></main><aside><input /></aside>';
  region = new Region({ el: document.querySelector('main')! });
});
afterEach(() => {
  region.empty();
  ventChannel.off(Events.STATES_REPLACE);
  vi.clearAllMocks();
});

/**
 * The given cfg is spread last, so a case can override the list, the index or the context.
 */
function show(index: number, cfg: StateConfig = {}) {
  const viewer = new PortalDocumentViewer({
    model: articlesCollection.at(index)!,
    doNotFetch: true,
    cfg: { articlesCollection, articleIndex: index, context: Consts.TYPE_WIDGET, contextId: 9, ...cfg },
  });
  region.show(viewer);
  return viewer;
}
const press = (key: string, target: Element = document.body) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
/**
 * Looks for the button inside its holder, so a holder without a button doesn't count.
 */
const buttons = () =>
  ['previous', 'next', 'close'].filter((name) => region.el.querySelector(`.document-viewer__${name} button`));

// The ends of the list lack the button that would lead beyond them. With fullScreen: false even
// the middle document has none, though it has neighbours on both sides.
it.each<[number, StateConfig, string[]]>([
  [0, {}, ['next']],
  [1, {}, ['previous', 'next']],
  [2, { hideCloseButton: false }, ['previous', 'close']],
  [1, { fullScreen: false }, []],
])('document %i with %o has the buttons %j', (index, cfg, expected) => {
  show(index, cfg);
  expect(buttons()).toEqual(expected);
});

it('leads to the neighbours by keys, and has the next one ready', () => {
  show(1);
  // Document 3 follows the shown one, and with_tags comes from the storeOptions of the routing
  // graph above.
  expect(getItem).toHaveBeenCalledWith(expect.objectContaining({ id: 3, with_tags: true }));
  press('ArrowRight', document.querySelector('input')!);
  expect(replaced).not.toHaveBeenCalled();
  press('ArrowRight');
  // A second press before the page has changed must not ask again, as the single call below shows.
  press('ArrowRight');
  expect(replaced).toHaveBeenCalledOnce();
  const [{ route, ids, cfg }] = replaced.mock.lastCall!;
  // The widget is kept among the ids but isn't part of the route.
  expect([route, ids]).toEqual([[TYPE], { [TYPE]: 3, [Consts.TYPE_WIDGET]: 9 }]);
  // Else the next page would begin with the document that was left.
  expect([cfg!.shortModel, cfg!.articleIndex]).toEqual([articlesCollection.at(2), 2]);
});

it('stays in its place while whoever writes in it is asked, and then leads to its own neighbour', async () => {
  const viewer = show(0);
  const place = viewer.el.style.transform;
  // The reply reads this variable when it is asked, so assigning another promise changes the next
  // answer.
  let answer = Promise.resolve(false);
  mainChannel.reply('states:confirmLeaving', () => answer);
  viewer.goToNext('left');
  // This is the very promise the viewer was given, so the answer is settled before the checks.
  await answer;
  expect([viewer.el.style.transform, replaced.mock.calls.length]).toEqual([place, 0]);
  answer = Promise.resolve(true);
  viewer.goToNext('left');
  await answer;
  expect(replaced.mock.lastCall![0].cfg!.articleIndex).toBe(1);
  // If this reply stayed on the shared channel, the next test's goToNext would wait for an answer,
  // and its check right after the call would find no request.
  mainChannel.stopReplying('states:confirmLeaving');
});

it('comes in from the side to which the document before has gone, once', async () => {
  const viewer = show(1, { fromDirection: 'left' });
  // The document before went left, so this one starts half a width to the right and slides to 0.
  expect(viewer.el.style.transform).toBe('translate3d(50%, 0, 0)');
  await vi.waitFor(() => expect(viewer.el.style.transform).toBe('translate3d(0px, 0, 0)'));
  viewer.goToNext();
  // The direction served this entrance and must not be handed on to the next document.
  expect(replaced.mock.lastCall![0].cfg!.fromDirection).toBeUndefined();
});

it('shows how far the document has come in its workflow', () => {
  const viewer = show(0);
  // Looks the element up anew at each call and strips the base class, leaving the class of the
  // status.
  const status = () => viewer.el.querySelector('.full-article')!.className.replace('full-article ', '');
  expect(status()).toBe('status-publie');
  // A status the viewer doesn't know falls back to a class of its own, and the change shows
  // without rendering the viewer again by hand.
  (viewer.model as CapitalizedDocument).set({ status: 'elsewhere' });
  expect(status()).toBe('status-unknown');
});
