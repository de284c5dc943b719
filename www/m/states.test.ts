/*
 * Drives the state handler and the controller through a small made-up portal and checks what a
 * user would notice: the path, the address, the messages and the order in which things are shown.
 * Navigations go out over the channels, made-up stores and modules answer them, and the listeners
 * set up by `startPage` write the outcome into `log` and `alerts`. A fresh page is led to the home
 * state before each test, and the records are emptied after that. Tests bring about failures and
 * layouts through `stores`, `broken` and the width of the window, which are reset as well.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import App from './app';
import { Consts, type TypeName } from './consts';
import AppController from './controller';
import { Events } from './events';
import { history, Model, type AnyView, type Id } from './lib/mvc';
import { address } from './lib/navigation/address';
import type { RoutingDefinitionGraph } from './lib/navigation/definitions';
import type { NavigationRequest } from './lib/navigation/requests';
import type { ModalOptions } from './lib/shell/errors';
import { mainChannel, uiChannel, ventChannel } from './message-channels';
import StateHandler from './states';

const {
  TYPE_ROOT: ROOT,
  TYPE_SECTIONS_ALL: HOME,
  TYPE_SECTION: SECTION,
  TYPE_GROUP: GROUP,
  TYPE_DASHBOARD: DASHBOARD,
  TYPE_COMPANY: COMPANY,
  TYPE_DOC_LIST: LIST,
  TYPE_CAPITALIZED_DOCUMENT: DOCUMENT,
  TYPE_META_SEARCH: SEARCH,
  TYPE_MY_ENTITIES: ENTITIES,
  TYPE_ENTITY: ENTITY,
  TYPE_NEWSLETTER: NEWSLETTER,
  TYPE_HELP: HELP,
  TYPE_USER_TOPICS: PASSAGE,
} = Consts;

// A portal in small. Its state modules are made up here; it has no help.
const inList = { displayPosition: Consts.STATES_LAYOUT_PARENT, replaceBreakpoint: 'md' } as const;
/**
 * Which states can stand directly below which. The tests depend on the gaps too: a company can't
 * be reached from the root, nor a document from a dashboard.
 */
const children: Partial<Record<TypeName, object[]>> = {
  [ROOT]: [HOME, SECTION, GROUP, DASHBOARD, LIST, DOCUMENT, SEARCH, ENTITIES, HELP, PASSAGE].map((name) => ({
    name,
  })),
  [GROUP]: [{ name: DASHBOARD }],
  [DASHBOARD]: [{ name: COMPANY }],
  [LIST]: [
    { name: DOCUMENT, ...inList, parentCollectionPath: 'documents', parentCollectionName: 'collection' },
  ],
  [SEARCH]: [{ name: DOCUMENT, ...inList }],
  [ENTITIES]: [{ name: ENTITY }],
  [PASSAGE]: [{ name: DASHBOARD }],
  [ENTITY]: [{ name: NEWSLETTER }],
};
/**
 * These segments make up the addresses, and the keys decide which states get a node in the graph,
 * a store and a module. Help is a child of the root but has no entry here, which makes it the
 * unknown state of the tests.
 */
const routes: Partial<Record<TypeName, string>> = {
  [HOME]: 'sections',
  [GROUP]: 'groups',
  [DASHBOARD]: 'dashboards',
  [COMPANY]: 'companies',
  [LIST]: 'doc-list',
  [DOCUMENT]: 'capitalized-documents',
  [SEARCH]: 'search',
  [ENTITIES]: 'myentities',
  [ENTITY]: 'entities',
  [NEWSLETTER]: 'newsletters',
  [PASSAGE]: 'usertopics',
};
/**
 * The root and the section get a node without route, store or module, so neither has anything to
 * show. The entity is the one relative state, and the topics are the one state that merely leads
 * to others.
 */
const graph = Object.fromEntries(
  [ROOT, SECTION, ...Object.keys(routes)].map((type) => [
    type,
    {
      type,
      route: routes[type as TypeName],
      dataType: [HOME, LIST, SEARCH, ENTITIES].includes(type as never) ? 'collection' : 'model',
      storeUrl: type === ROOT || type === SECTION ? undefined : `store:${type}:get`,
      module: type === ROOT || type === SECTION ? undefined : `${type}--module`,
      children: children[type as TypeName],
      isRelativeState: type === ENTITY,
      ghostState: type === PASSAGE,
      pageTitleFromModel: 'name',
      alwaysCreateNewInstance: type === SEARCH,
    },
  ]),
) as unknown as RoutingDefinitionGraph;

interface StoreOptions {
  id?: Id | null;
  error(target: unknown, response: object, event: Event): void;
}
/** What the stores answer, by state type; by default a model with the id. */
const stores: Partial<Record<TypeName, (options: StoreOptions) => unknown>> = {};
/**
 * Notes the type each time a store is asked, so that tests can tell a new request from data that
 * was kept.
 */
const asked = vi.fn<(type: string) => void>();

class Item extends Model<{ id: Id | null; name: string }> {
  isAnOwner() {
    return false;
  }
}

const answerItem = ({ id }: StoreOptions) => Promise.resolve(new Item({ id, name: `Item ${id}` }));

/**
 * A store that fails the way a server request does: the caller's `error` comes first and may
 * cancel the event; if it doesn't, the failure goes to the global handler.
 */
function refuse(status: number) {
  return ({ error }: StoreOptions) => {
    const event = new Event('api-global-error', { cancelable: true });
    const response = { status };
    queueMicrotask(() => {
      error({}, response, event);
      if (!event.defaultPrevented)
        mainChannel.trigger('controller:handleHTTPGlobalErrors', response as never);
    });
    // Rejects by a timer, so the microtask above has reported the status before the promise fails.
    return new Promise((_resolve, reject) => setTimeout(reject));
  };
}

// Vitest moves this call above the imports, so the factory has to import `View` itself. It may
// name `broken`, which is declared further down, because that is read only when a view loads.
vi.mock('@/lib/modules', async () => {
  const { View: BaseView } = await import('./lib/mvc');
  return {
    ModuleLoadError: class extends Error {},
    preloadModule: () => {},
    loadModule: (id: string) =>
      Promise.resolve(
        class {
          /**
           * The element's id records how the view was loaded: `Dashboard` when it replaces the
           * state, `Dashboard inside` when it is shown within its parent. `logView` copies that id
           * into the log.
           */
          loadMainView = (isReplacingState: boolean) => {
            const name = id.replace('--module', '');
            if (name === broken) throw new Error('This view is broken');
            return Promise.resolve(new BaseView({ id: `${name}${isReplacingState ? '' : ' inside'}` }));
          };
          loadLeftView = () => Promise.resolve(undefined);
          loadRightView = () => Promise.resolve(undefined);
        },
      ),
  };
});

/**
 * The type whose main view throws while it loads, or undefined when all views work.
 */
let broken: string | undefined;
/** What happened to the page since the last look at it. */
let log: string[] = [];
let alerts: ModalOptions[] = [];

// Scrolling is replaced by a plain value that `scrollTo` writes, so a test can set a position and
// read back the one that was restored.
Object.defineProperty(window, 'scrollY', { value: 0, writable: true });
window.scrollTo = ((_left: number, top: number) => Object.assign(window, { scrollY: top })) as never;
history.start();

/** A page on which nothing is shown yet. */
function startPage() {
  // The handler and controller of the test before would otherwise keep listening, and one request
  // would be carried out twice. The `ui` channel isn't emptied, so a test that listens there has
  // to stop by itself.
  ventChannel.off();
  mainChannel.off().stopReplying();
  new AppController();
  App.stateHandler = new StateHandler(graph);
  const logView = (view: AnyView | undefined) => view && log.push(`show ${view.el.id}`);
  ventChannel.on(Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, logView);
  ventChannel.on(Events.STATES_DISPLAY_CHILD_VIEW, logView);
  ventChannel.on(Events.SHOW_LOADER, () => log.push('loader'));
  ventChannel.on(Events.HIDE_LOADER, () => log.push('ready'));
  ventChannel.on(Events.STATES_UPDATE_AFTER_NAVIGATE, ({ type }) => log.push(`at ${type}`));
  ventChannel.on(Events.SHOW_MODAL, (options) => alerts.push(options));
  const reply = (name: string, answer: unknown) => mainChannel.reply(name as never, answer as never);
  for (const type of Object.keys(routes) as TypeName[]) {
    // The answer is looked up at the time of the request, so a test can change `stores` after the
    // page has started.
    reply(`store:${type}:get`, (options: StoreOptions) => {
      asked(type);
      return (stores[type] ?? answerItem)(options);
    });
  }
  reply('store:user:getCurrent', () => Promise.resolve(new Item({ id: 1 })));
}

/**
 * Waits in real time for a navigation to end. Under fake timers this would never resolve unless
 * the clock is moved on.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 60));
/**
 * Gives `Group 7` for a state with an id and the bare type, such as `SectionsAll`, for one
 * without.
 */
const path = () =>
  mainChannel
    .request('states:getRoutePathContext')
    .map(({ node }) => [node.type, node.entityId].filter(Boolean).join(' '));
const hash = () => window.location.hash;

/**
 * Sends a navigation and waits a fixed time, whether it succeeds, fails or is dropped. Without
 * `await` the request is still sent at once, which lets a test send another one while the first is
 * running.
 */
async function go(
  route: TypeName[],
  ids: NavigationRequest['ids'] = {},
  more: Partial<NavigationRequest> = {},
) {
  ventChannel.trigger(Events.STATES_NAVIGATE, { route, ids, ...more });
  await settle();
}

beforeEach(async () => {
  // Where a navigation leads nowhere, the console says why.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  broken = undefined;
  for (const type of Object.keys(stores)) delete stores[type as TypeName];
  window.innerWidth = 1280;
  // The order matters: the stores are back to their defaults before the page goes home, and the
  // records are emptied afterwards, so the steps of this first navigation don't show up in a test.
  startPage();
  await go([HOME]);
  log = [];
  alerts = [];
  asked.mockClear();
});

it('goes to a state and its children in one step, and tells where it is', async () => {
  await go([GROUP, DASHBOARD], { [GROUP]: 7, [DASHBOARD]: 12 });
  expect(path()).toEqual(['Group 7', 'Dashboard 12']);
  // The group is fetched but not shown, since the dashboard takes its place in the same step.
  expect(log).toEqual(['loader', 'show Dashboard', 'ready', 'at Dashboard']);
  expect([hash(), document.title]).toEqual(['#groups/7/dashboards/12', expect.stringContaining('Item 12')]);
  expect(asked.mock.calls.map(([type]) => type)).toEqual([GROUP, DASHBOARD]);

  await go([COMPANY], { [COMPANY]: 3 });
  expect(path()).toEqual(['Group 7', 'Dashboard 12', 'Company 3']);
  // Nothing stands below a company, so the dashboard is looked up from the root and the group
  // drops out of the path.
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  expect(path()).toEqual(['Dashboard 12']);
  // The states that the user is within aren't asked for again. What he comes back to is: only its store knows whether it has changed.
  expect(asked.mock.calls.map(([type]) => type)).toEqual([GROUP, DASHBOARD, COMPANY, DASHBOARD]);
});

it('a link leads where a navigation from here would, on the same way', async () => {
  const link = (...ids: [TypeName, Id | null][]) =>
    mainChannel.request('controller:getUrlTo', Object.fromEntries(ids));
  expect(link([LIST, null], [DOCUMENT, 4])).toBe('/doc-list/capitalized-documents/4');
  // The graph has no widget, so that part is left out of the address.
  expect(link([Consts.TYPE_WIDGET, 3], [DOCUMENT, 4])).toBe('/capitalized-documents/4');
  await go([GROUP], { [GROUP]: 7 });
  expect(link([DASHBOARD, 12])).toBe('/groups/7/dashboards/12');
  // No document stands below a topic.
  expect(link([DASHBOARD, 12], [DOCUMENT, 4])).toBe('/capitalized-documents/4');
});

it('follows a new name, and offers no way back to what is deleted', async () => {
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  const entry = mainChannel.request('states:getCurrentContext')!;
  const redrawn = vi.fn();
  ventChannel.on(Events.STATES_AFTER_STATE_ACTION, redrawn);
  // There is no wait after this: the label, the title and the event have to follow within the same
  // call.
  (entry.data as Item).set('name', 'Wind');
  expect([entry.label, document.title, redrawn.mock.calls.length]).toEqual([
    'Wind',
    expect.stringContaining('Wind'),
    1,
  ]);
  (entry.data as Item).trigger('destroy');
  await go([HOME]);
  // The page went from home to the dashboard and home again. The deleted dashboard is gone, and
  // home is listed once.
  expect(mainChannel.request('states:getRoutePathHistory').map(({ type }) => type)).toEqual([HOME]);
});

it('is silent for as long as a silent navigation runs', async () => {
  stores[GROUP] = refuse(500);
  await go([GROUP], { [GROUP]: 7 }, { silentError: true });
  await go([DASHBOARD], { [DASHBOARD]: 12 }, { silentError: true });
  expect(alerts).toEqual([]);
  // This failure comes when no navigation is running, so the silence of the two before must have
  // ended.
  mainChannel.trigger('controller:handleHTTPGlobalErrors', { status: 500, statusText: '', responseText: '' });
  expect(alerts).toHaveLength(1);
});

it('finds the place of a state: below the current one, beside a relative one, or from the start', async () => {
  await go([ENTITIES, ENTITY, NEWSLETTER], { [ENTITY]: 5, [NEWSLETTER]: 2 });
  // An entity stands neither below a newsletter nor below the root. Being relative, it takes the
  // place of entity 5 under the same parent.
  await go([ENTITY], { [ENTITY]: 6 });
  expect(path()).toEqual(['MyEntities', 'Entity 6']);
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  expect(path()).toEqual(['Dashboard 12']);
  await go([GROUP, DASHBOARD], { [GROUP]: 7, [DASHBOARD]: 12 });
  // A dashboard isn't relative: from dashboard 12 in a group, number 13 is found from the root,
  // without the group.
  await go([DASHBOARD], { [DASHBOARD]: 13 });
  expect(path()).toEqual(['Dashboard 13']);
  // From dashboard 13 a company could be reached, but `absolute` starts at the root, which has
  // none. The page stays and the user gets a 404.
  await go([COMPANY], { [COMPANY]: 3 }, { absolute: true });
  expect([path(), alerts[0]?.params?.status]).toEqual([['Dashboard 13'], 404]);
});

it('shows a child inside its parent on a wide screen, and in its place on a narrow one', async () => {
  const documents = ['the list'];
  // The list answers with a plain object. Its `documents` are what `parentCollectionPath` points
  // at, and the child finds them in its `cfg` as `collection`.
  stores[LIST] = () => Promise.resolve({ documents });
  await go([LIST]);
  await go([DOCUMENT], { [DOCUMENT]: 1 });
  ventChannel.trigger(Events.STATES_REPLACE, { route: [DOCUMENT], ids: { [DOCUMENT]: 2 } });
  await settle();
  // The list is drawn once; the second document replaces the first beside it without drawing the
  // list again.
  expect(log.filter((entry) => entry.startsWith('show'))).toEqual([
    'show DocList',
    'show CapitalizedDocument inside',
    'show CapitalizedDocument inside',
  ]);
  const { cfg } = mainChannel.request('states:getCurrentContext')!;
  expect([path(), cfg]).toEqual([
    ['DocList', 'CapitalizedDocument 2'],
    expect.objectContaining({ collection: documents }),
  ]);

  // An address that leads to the child needs the parent too.
  await go([HOME]);
  log = [];
  await go([LIST, DOCUMENT], { [DOCUMENT]: 1 });
  // The entry before these two is the loader. Unlike a group above a dashboard, the list is shown
  // as well, because the document needs it as its frame.
  expect(log.slice(1, 3)).toEqual(['show DocList', 'show CapitalizedDocument inside']);

  // This is below the breakpoint `md`, so the document replaces the list instead of opening inside
  // it.
  window.innerWidth = 500;
  await go([LIST]);
  log = [];
  await go([DOCUMENT], { [DOCUMENT]: 1 });
  expect(log[1]).toBe('show CapitalizedDocument');
});

it('drops a click while it navigates, and lets a forced request take over', async () => {
  let answer: (data: object) => void;
  // The group's store answers when the test says so, which keeps the first navigation running for
  // as long as needed.
  stores[GROUP] = () => new Promise((resolve) => (answer = resolve));
  void go([GROUP], { [GROUP]: 7 });
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  // The second request left no trace: the page is still at home, and the loader of the first is
  // all that was logged.
  expect([path(), log]).toEqual([['SectionsAll'], ['loader']]);
  await go([DASHBOARD], { [DASHBOARD]: 12 }, { forceNavigation: true });
  // The answer to the navigation that was overtaken arrives late and must not bring the group
  // back.
  answer!(new Item({ id: 7 }));
  await settle();
  expect([path(), log.at(-1), hash()]).toEqual([['Dashboard 12'], 'at Dashboard', '#dashboards/12']);
});

it('stays with a page that leads on to a missing one', async () => {
  stores[DASHBOARD] = refuse(404);
  const goOn = () => void go([DASHBOARD], { [DASHBOARD]: 99 }, { forceNavigation: true, silentError: true });
  // The page asks to go on while its own navigation is still showing it, so the two overlap.
  // `once` keeps a later display from sending the request again.
  ventChannel.once(Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, goOn);
  await go([GROUP], { [GROUP]: 7 });
  // The second navigation begins during the first wait, so it gets some time of its own to fail.
  await settle();
  expect([path(), hash(), alerts]).toEqual([['Group 7'], '#groups/7', []]);
  expect(log).toContain('at Group');
});

it('ends every failure with the loader gone, the page as it was and the next click working', async () => {
  await go([GROUP], { [GROUP]: 7 });
  // Each row has a name, a step that causes the failure, and the status expected in the message.
  // An empty answer counts as a 404 although the store succeeded, and a view that throws is
  // reported as `custom`.
  const failures: [string, () => void, unknown][] = [
    ['403', () => (stores[DASHBOARD] = refuse(403)), 403],
    ['404', () => (stores[DASHBOARD] = refuse(404)), 404],
    ['500', () => (stores[DASHBOARD] = refuse(500)), 500],
    ['nothing', () => (stores[DASHBOARD] = () => Promise.resolve(null)), 404],
    ['a broken view', () => (broken = DASHBOARD), 'custom'],
  ];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  for (const [name, fail, status] of failures) {
    fail();
    log = [];
    alerts = [];
    await go([DASHBOARD], { [DASHBOARD]: 99 });
    const statuses = alerts.map(({ params }) => params?.status);
    // The name stands in the comparison so that a failing assertion tells which row it was.
    expect([name, path(), hash(), log, statuses]).toEqual([
      name,
      ['Group 7'],
      '#groups/7',
      ['loader', 'ready', 'ready'],
      [status],
    ]);
    // The next row has to meet its own failure alone, and the navigation after the loop needs a
    // dashboard that works.
    delete stores[DASHBOARD];
    broken = undefined;
  }
  // What failed is asked for again.
  await go([DASHBOARD], { [DASHBOARD]: 99 });
  expect(path()).toEqual(['Group 7', 'Dashboard 99']);
});

it('gives the page back when the server never answers', async () => {
  // The clock has to be replaced before the navigation starts, or its time limit would run on the
  // real one.
  vi.useFakeTimers();
  let answer: (data: object) => void;
  stores[GROUP] = () => new Promise((resolve) => (answer = resolve));
  ventChannel.trigger(Events.STATES_NAVIGATE, { route: [GROUP], ids: { [GROUP]: 8 } });
  await vi.advanceTimersByTimeAsync(60_000);
  // `settle` below needs real time again.
  vi.useRealTimers();
  expect([log, alerts[0]?.params?.message]).toEqual([
    ['loader', 'ready', 'ready'],
    'main:navigation.no-answer',
  ]);
  // The navigation was given up, so its answer may not move the page any more.
  answer!(new Item({ id: 8 }));
  await settle();
  expect(path()).toEqual(['SectionsAll']);
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  expect(path()).toEqual(['Dashboard 12']);
});

it('shows as much of a path as there is', async () => {
  stores[DASHBOARD] = refuse(404);
  await go([GROUP, DASHBOARD], { [GROUP]: 7, [DASHBOARD]: 99 });
  // The dashboard is missing, so the group, which would otherwise be passed by, is shown after
  // all, with one message about the rest.
  expect([path(), log.slice(-3), alerts.length]).toEqual([
    ['Group 7'],
    ['show Group', 'ready', 'at Group'],
    1,
  ]);
});

it('goes home from what has no page of its own, and from an unknown state only once accepted', async () => {
  await go([GROUP], { [GROUP]: 7 });
  // A section has no module or store to show anything with, so the user ends up at home.
  await go([SECTION], { [SECTION]: 1 });
  expect(path()).toEqual(['SectionsAll']);
  await go([HELP]);
  // The single message is about the help, which the graph doesn't know.
  expect([path(), alerts.length]).toEqual([['SectionsAll'], 1]);
});

it('takes the user home when his first address leads nowhere, and tells him when that fails too', async () => {
  // Starts again without the visit to the home state, so there is no earlier page to stay on when
  // the first address fails.
  startPage();
  stores[DASHBOARD] = refuse(404);
  await go([DASHBOARD], { [DASHBOARD]: 99 });
  expect([path(), alerts]).toEqual([['SectionsAll'], []]);

  startPage();
  stores[HOME] = refuse(404);
  await go([DASHBOARD], { [DASHBOARD]: 99 });
  // Two failures follow each other here, the dashboard and then home, so this waits for the
  // outcome instead of trusting one fixed delay.
  await vi.waitFor(() => expect([path(), alerts.length, log.at(-1)]).toEqual([[], 1, 'ready']));
  // Home has to work again before the message is confirmed, because confirming it sends the user
  // there once more.
  delete stores[HOME];
  alerts[0]!.params!.onConfirm!();
  await settle();
  expect(path()).toEqual(['SectionsAll']);
});

it('goes back to any state of the path, and to the place where it was left', async () => {
  await go([GROUP], { [GROUP]: 7 });
  // Leaving the group should store this position with it; the page that opens next starts at the
  // top.
  window.scrollY = 640;
  await go([DASHBOARD, COMPANY], { [DASHBOARD]: 12, [COMPANY]: 3 });
  expect(window.scrollY).toBe(0);
  // The number is a place in the path: of group, dashboard and company, 0 is the group.
  ventChannel.trigger(Events.STATES_GO_BACK, 0);
  await settle();
  expect([path(), window.scrollY, hash()]).toEqual([['Group 7'], 640, '#groups/7']);
  // Without a number it goes one step back. The group is alone in its path, so that is the page
  // before it.
  ventChannel.trigger(Events.STATES_GO_BACK);
  await settle();
  expect(path()).toEqual(['SectionsAll']);

  // A state that only leads to others is passed over.
  await go([PASSAGE, DASHBOARD], { [DASHBOARD]: 12 });
  expect(path()).toEqual(['UserTopics', 'Dashboard 12']);
  // The topics stand right above the dashboard but are a ghost state, so the step leads past them
  // to home.
  ventChannel.trigger(Events.STATES_GO_BACK);
  await settle();
  expect(path()).toEqual(['SectionsAll']);
});

it('goes further back when others have deleted what stands there, and says so', async () => {
  const told = vi.fn<(message: string) => void>();
  uiChannel.on('notice:error', told);
  await go([GROUP, DASHBOARD, COMPANY], { [GROUP]: 7, [DASHBOARD]: 12, [COMPANY]: 3 });
  // The dashboard was there on the way in and is missing on the way back, as if it had been
  // deleted meanwhile.
  stores[DASHBOARD] = refuse(404);
  ventChannel.trigger(Events.STATES_GO_BACK);
  await settle();
  // Going back takes two navigations, the one that fails and the one to the group, so there are
  // two waits.
  await settle();
  // The user hears of it by a notice and not by a dialog, which is why `alerts` stays empty.
  expect([path(), hash(), alerts, told.mock.calls.length]).toEqual([['Group 7'], '#groups/7', [], 1]);
  // `startPage` doesn't clear this channel, so the listener would live on into later tests.
  uiChannel.off('notice:error', told);
});

it('follows the address without adding to the history of the browser', async () => {
  await go([GROUP, DASHBOARD], { [GROUP]: 7, [DASHBOARD]: 12 });
  const { length } = window.history;
  // The router answers an address by such a request, whatever is shown or under way. It hears of it a moment late.
  const routed = new Promise((resolve) => window.addEventListener('hashchange', resolve, { once: true }));
  // Setting the hash makes the browser add an entry itself; that is the one counted in `length +
  // 1`. The query is gone from the address once the dashboard is shown.
  window.location.hash = '#dashboards/13?printMode=1';
  void go([COMPANY], { [COMPANY]: 3 });
  await routed;
  await go([DASHBOARD], { [DASHBOARD]: 13 });
  expect([path(), hash(), window.history.length]).toEqual([['Dashboard 13'], '#dashboards/13', length + 1]);
  // An ordinary navigation writes the address itself and so adds the second entry.
  await go([COMPANY], { [COMPANY]: 3 });
  expect([hash(), window.history.length]).toEqual(['#dashboards/13/companies/3', length + 2]);
});

it('what the page goes on to by itself takes the place of what it showed, unless the user was faster', async () => {
  await go([GROUP], { [GROUP]: 7 });
  const { length } = window.history;
  address.goOn();
  await go([DASHBOARD], { [DASHBOARD]: 12 });
  // After `goOn` the dashboard takes over the entry of the group, so the length stays the same.
  expect([hash(), window.history.length]).toEqual(['#groups/7/dashboards/12', length]);

  // The user's click is already running when the page wants to go on. The dashboard is then
  // dropped, and the company still gets an entry of its own.
  void go([COMPANY], { [COMPANY]: 3 });
  address.goOn();
  await go([DASHBOARD], { [DASHBOARD]: 13 });
  expect([hash(), window.history.length]).toEqual(['#groups/7/dashboards/12/companies/3', length + 1]);
});

it('writes the filters of a search, and restores it with them', async () => {
  const filters = { type: DOCUMENT, query: ['a & b'] };
  await go([SEARCH], {}, { cfg: { filters } });
  // Values are encoded, so the `&` in `a & b` becomes `%26` and can't be taken for the start of
  // another parameter.
  expect(hash()).toBe('#search?filters[type]=CapitalizedDocument&filters[query]=a%20%26%20b');
  // A document may stand below a search, yet the link leads to the document alone.
  expect(mainChannel.request('controller:getUrlTo', { [DOCUMENT]: 1 })).toBe('/capitalized-documents/1');
  await go([DOCUMENT], { [DOCUMENT]: 1 });
  // On a wide screen the document opens beside the results, and the address remains that of the
  // search.
  expect([path(), hash()]).toEqual([
    ['MetaSearch', 'CapitalizedDocument 1'],
    expect.stringMatching(/^#search\?filters/),
  ]);
  // Where it takes the place of the results, a reload shows it again.
  window.innerWidth = 390;
  await go([DOCUMENT], { [DOCUMENT]: 2 });
  expect(hash()).toBe('#capitalized-documents/2');
  await go([HOME]);
  // The search is no longer in the path after going home, so its filters must come from what was
  // kept of it.
  App.restorePreviousSearchContext();
  await settle();
  expect(mainChannel.request('states:getCurrentContext')).toMatchObject({ type: SEARCH, cfg: { filters } });
});
