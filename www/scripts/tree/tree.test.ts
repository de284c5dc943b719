/*
 * Drives the classic trees through the DOM, against one platform that is started for the whole run
 * and gives prepared answers. A test loads a tree, clicks, toggles, filters or reloads it, then
 * reads the texts of its rows, the calls made to handed-in functions and the requests the platform
 * has recorded. The helpers look things up in the document, so they see a node once its row is
 * drawn; a row in a closed branch has to be opened first. Requests and failures come back later
 * than the click, hence the many `vi.waitFor`.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { endOwnersIn } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { diffChannel } from '@/message-channels';
import { startPlatform } from '../../../platform/testing';
import { jsonTreeView, type JsonTreeOptions } from './json-tree-view';
import { rubClicked, rubSelected, treeNodeClickController } from './page-handlers';
import { NB_PIN_MAX } from './pins';
import { TreeViewController } from './tree-controller';
import type { DataNode, TreePayload } from './tree-data';
import { MOST_ROWS } from './tree-filter';
import { TreeView } from './tree-view';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));
// Ends what the last test left in the page before the next one overwrites the body. The list of
// sent requests is emptied in place, because tests count it and read its last entry.
afterEach(() => {
  endOwnersIn(document.body);
  platform.sent.length = 0;
});

/**
 * `more` is spread last, so it can replace the default `i: 1`: `node(7, 'Read only', { i: 0 })`
 * has `i` 0.
 */
const node = (r: number, n: string, more: Partial<DataNode> = {}): DataNode => ({ r, n, i: 1, ...more });

/**
 * Built anew for each call, so counts changed by one test don't reach the next. Children come both
 * as a list and as an object (`s: { a: … }`), and both forms have to load. Équipe has different
 * `lc` and `rc` to tell its two counts apart: closed it shows 9, opened it shows 2.
 */
const plan = () =>
  node(0, 'All', {
    v: 1,
    s: [
      node(3, 'Équipe', { lc: 2, rc: 9, s: { a: node(4, 'RH Direction', { lc: 7, rc: 7 }) } }),
      node(5, 'Ghost', {
        i: 2,
        s: [node(6, '<b>Wind</b>', { attrs: { sourcename: 'src', datatype: 'news' } })],
      }),
      node(7, 'Read only', { i: 0 }),
    ],
  });

/**
 * Resolves when the tree calls `onLoaded`. The answer is prepared before the tree is constructed,
 * since that is what requests it. `payload` comes after the default plan and may bring its own
 * `hrub`; `id`, `jsonUrl` and `onLoaded` come after the options and win over them.
 */
async function load(payload: TreePayload = {}, options: JsonTreeOptions = {}) {
  const { id = 'tree' } = options;
  document.body.innerHTML = `<div id="Box_8"><div id="${id}"></div></div>`;
  await platform.fail({
    path: 'get_json_tree',
    status: 200,
    body: { YUIParam: { hrub: [plan()], ...payload } },
  });
  const jsonUrl = 'ajax.php?mod=main&action=get_json_tree';
  return new Promise<jsonTreeView>((onLoaded) => new jsonTreeView({ ...options, id, jsonUrl, onLoaded }));
}

/**
 * Reads `textContent`, so a name such as `<b>Wind</b>` matches with its tags only if it was put in
 * the page as text, not as markup.
 */
const texts = (selector = '.hierlist') =>
  [...document.querySelectorAll(selector)].map((each) => each.textContent);
const selected = () => texts('.selected .hierlist');
/**
 * Gives null for a node that isn't drawn, in spite of the type; the test of the very large find
 * relies on that.
 */
const label = (id: number) => document.querySelector<HTMLElement>(`[data-tree-id="${id}"]`)!;
const toggle = (id: number) => label(id).closest('li')!.querySelector<HTMLElement>('.tree__toggle')!.click();

// In the first case Ghost (`i: 2`) is left out and its child Wind takes its place, Read only (`i:
// 0`) is left out too, and Équipe stays closed with its 9. In the last, the key `1_4` selects node
// 4, so Équipe opens and shows 2.
it.each<[string, TreePayload, string[]]>([
  ['hides what may not be seen, and lifts its children', {}, ['All', 'Équipe(9)', '<b>Wind</b>']],
  [
    'shows what is read-only where it may',
    { allow_read_only: '1' },
    ['All', 'Équipe(9)', '<b>Wind</b>', 'Read only'],
  ],
  ['shows the listed nodes alone', { only_view_rubs: ['4'] }, ['All', 'RH Direction(7)']],
  ['takes a root that comes without a list', { hrub: node(0, 'Alone') }, ['Alone']],
  ['opens nothing when told so', { no_expand: 1 }, ['All']],
  [
    'opens the way to the selection',
    { rub_select: '1_4' },
    ['All', 'Équipe(2)', 'RH Direction(7)', '<b>Wind</b>'],
  ],
])('%s', async (_name, payload, shown) => {
  await load(payload);
  expect(texts()).toEqual(shown);
});

// A key is the source name and the data type with a dot between: `src.news` finds node 6, while
// `gone.news` matches nothing and is dropped. The ids below a node include its own, except that
// the root stands for itself alone and an unknown id gives an empty list.
it('reads and keeps the keys of data tracking', async () => {
  const jsonConverter = jsonTreeView.dataTrackingJsonConverter;
  const tree = await load({ rub_select: 'src.news,gone.news' }, { jsonConverter });
  expect([tree.controller.getSelectedIds(), selected()]).toEqual([['6'], ['<b>Wind</b>']]);
  expect([tree.getSubRubsIds(0), tree.getSubRubsIds(3), tree.getSubRubsIds(99)]).toEqual([['0'], [3, 4], []]);
});

it('lets only the scenarios of the collection be chosen, pinned and listed', async () => {
  const hrub = node(0, 'All', {
    v: 1,
    rc: 4,
    s: [node(1, 'Subject', { i: 5, v: 1, rc: 4, s: [node(2, 'Scenario', { i: 6, rc: 4 })] })],
  });
  const { controller } = await load(
    { hrub },
    { jsonConverter: jsonTreeView.scenarioJsonConverter, quickAccessMode: true },
  );
  // `|| {}` is there because `Reflect.get` throws when its target isn't an object.
  expect([0, 1, 2].map((id) => Reflect.get(controller.getDataNodeById(id) || {}, 'clickable'))).toEqual([
    false,
    false,
    undefined,
  ]);
  expect(controller._recalcStats().map(({ name }) => name)).toEqual(['Scenario']);
  const pins = document.querySelectorAll<HTMLElement>('.qiv-tree__pin-icon');
  pins[0]!.click();
  expect([pins.length, pins[0]!.classList.contains('toPinSelected')]).toEqual([1, true]);
  await vi.waitFor(() => expect(platform.sent.at(-1)!.url).toContain('save_pin'));
});

it('opens the feed of an entry in a window, and neither follows the link nor chooses the entry', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  vi.spyOn(window, 'focus').mockImplementation(() => {});
  const choose = vi.fn();
  await load(
    { show_dynamic_rss: 1 },
    { onBuildLink: ({ r }, forRss) => (forRss ? `/feed.php?id=${r}` : choose) },
  );
  // Must be cancelable, or `defaultPrevented` would stay false whatever the handler does.
  const click = new MouseEvent('click', { bubbles: true, cancelable: true });
  document.querySelector('#tree_rubrss_3 i')!.dispatchEvent(click);
  expect(open).toHaveBeenLastCalledWith('/feed.php?id=3', 'Qiv', expect.not.stringContaining('width'));
  expect([click.defaultPrevented, choose.mock.calls]).toEqual([true, []]);
});

it('writes the tracked data into its form, and takes the choice from there when it is loaded again', async () => {
  const data = (r: number, datatype: string) =>
    node(r, datatype, { i: 'data', attrs: { sourcename: 'src', datatype } });
  const body = {
    YUIParam: { id: 'select_data', hrub: node(0, 'All', { v: 1, s: [data(1, 'news'), data(2, 'jobs')] }) },
  };
  const tree = await load(body.YUIParam, { jsonConverter: jsonTreeView.dataTrackingJsonConverter });
  // Added after `load`, which writes the body anew. Its id is `hidden_` and the `id` of the
  // payload.
  const field = document.body.appendChild(
    Object.assign(document.createElement('input'), { id: 'hidden_select_data' }),
  );
  const choose = (id: number, onlyOne: boolean) => {
    jsonTreeView.dataTrackingSelected(`tree_object_data_${id}`, onlyOne, 'tree');
    return field.value;
  };
  // With `onlyOne` the second choice replaces the first; without it 1 is added to 2, and choosing
  // 2 again takes it out, which leaves `src.news`.
  expect([choose(1, true), choose(2, true), choose(1, false), choose(2, false)]).toEqual([
    'src.news',
    'src.jobs',
    'src.jobs,src.news',
    'src.news',
  ]);
  field.value = 'src.jobs';
  await platform.fail({ path: 'get_json_tree', status: 200, body });
  await new Promise((loaded) => tree.reload(false, loaded));
  expect(selected()).toEqual(['jobs']);
});

it('takes its options one by one from older pages', async () => {
  document.body.innerHTML = '<div id="tree"></div>';
  await platform.fail({ path: 'get_json_tree', status: 200, body: { YUIParam: { hrub: plan() } } });
  const url = 'ajax.php?mod=main&action=get_json_tree';
  // The seventh argument is the selection, here a plain id without the `1_` in front.
  await new Promise((loaded) => new jsonTreeView(url, 'tree', undefined, loaded, undefined, undefined, '4'));
  expect(selected()).toEqual(['RH Direction(7)']);
});

it('remembers what is opened, and counts on in entries that are not drawn yet', async () => {
  const onDeploy = vi.fn();
  const tree = await load({ count: 1 }, { onDeploy });
  // Takes one from node 3 and adds one to 4 and 6. Closed, Équipe still shows 9 (9 - 1 + 1);
  // opened, it shows its own 2 - 1 = 1, and RH Direction 7 + 1 = 8 though it had no row when the
  // count changed.
  tree.updateTreeViewCounts([3], ['4', 6]);
  expect(texts()).toEqual(['All', 'Équipe(9)', '<b>Wind</b>(1)']);
  toggle(3);
  expect(texts().slice(1, 3)).toEqual(['Équipe(1)', 'RH Direction(8)']);
  expect(onDeploy).toHaveBeenCalledOnce();
  expect(platform.sent.at(-1)!.body).toContain('action=save_tree_state&type=section&key=3&state=1');

  // Counts may be plain numbers or objects with `cnt`. Node 6 isn't listed and loses its count. In
  // the stats node 3 has 5 + 2 = 7, while the root takes `globalCount`.
  tree.controller.refreshStats({ 3: 5, 4: { cnt: 2 }, globalCount: 6 });
  expect(texts()).toEqual(['All', 'Équipe(5)', 'RH Direction(2)', '<b>Wind</b>']);
  expect(tree.controller.getData('stats')).toMatchObject([
    { r: 3, rc: 7 },
    { r: 0, rc: 6 },
    { r: 4, rc: 2 },
  ]);
});

it('filters by one folded term, and keeps the selection in sight', async () => {
  const tree = await load({ rub_select: 6 }, { inlineSearch: true });
  const filter = (text: string) => {
    tree.searchbox!.value = text;
    tree.onFilterTreeview();
    return texts();
  };
  // Wind matches neither term and stays because it is selected. Équipe opens for a find below it,
  // but stays closed when it is the find itself.
  expect(filter('rh d')).toEqual(['All', 'Équipe(2)', 'RH Direction(7)', '<b>Wind</b>']);
  expect(filter('EQUIPE')).toEqual(['All', 'Équipe(9)', '<b>Wind</b>']);
  await vi.waitFor(() => expect(texts('.tm--color-searchTerms')).toEqual(['Équipe']));
  expect(filter('')).toHaveLength(4);
});

it('leaves the later branches of a very large find closed, and filtered and marked once they open', async () => {
  // Ids start at `r * 1000`, so a branch can hold up to 1000 finds before they run into those of
  // the next. The Sun in each branch matches nothing and shows whether the filter reached it.
  const branch = (r: number, count: number) =>
    node(r, 'Branch', {
      s: [...Array.from({ length: count }, (_, at) => node(r * 1000 + at, 'Wind')), node(-r, 'Sun')],
    });
  const hrub = node(0, 'All', { s: [branch(1, MOST_ROWS), branch(2, 1), branch(3, 1)] });
  const tree = await load({ hrub, rub_select: 3000 }, { inlineSearch: true });
  tree.searchbox!.value = 'wind';
  tree.onFilterTreeview();
  // The first branch uses up the rows allowed, so 2000 has none yet; 3000 is drawn all the same,
  // being selected.
  expect([label(2000), selected()]).toEqual([null, ['Wind']]);
  toggle(2);
  await vi.waitFor(() => expect(label(2000).querySelector('mark')).not.toBeNull());
  expect(texts()).not.toContain('Sun');
});

it('tells a search of a choice once, and the root takes the marks away', async () => {
  const tree = await load({}, { onBuildLink: () => treeNodeClickController });
  const filters = vi.fn();
  diffChannel.on('controller:addSearchFilter', filters);
  tree.controller.setChannel(diffChannel);
  label(3).click();
  label(3).click();
  expect(filters.mock.calls).toEqual([[{ type: 'section', label: 'Équipe', value: '3' }]]);
  expect(selected()).toEqual(['Équipe(9)']);
  label(0).click();
  expect([selected(), tree.controller.getSelectedIds()]).toEqual([[], []]);
});

it('in a picker the whole plan and sections exclude each other', async () => {
  const { controller } = await load(
    { allow_multiple: 1, allow_root: 1, selector: 1 },
    { id: 'tree_rub_select' },
  );
  // Sections add up, the root replaces them, a section replaces the root, and choosing 6 a second
  // time clears it.
  const choices = ['1_3', '1_4', '1_0', '1_6', '1_6'].map((key) => {
    rubSelected(key);
    return controller.getSelectedIds().join();
  });
  expect([choices, selected()]).toEqual([['3', '3,4', '0', '6', ''], []]);
});

it('a query shows its page, or filters the rules, and a widget around the tree follows', async () => {
  const request = vi.spyOn(pageView, 'requestContent').mockImplementation(() => {});
  const host = { type: 'space', getId: () => 8, offset: 20, updateDocuments: vi.fn(), addDrop: vi.fn() };
  widgetManager.tryRegisterWidget(host);
  const hrub = node(0, 'All', {
    v: 1,
    s: [node(3, 'Page', { lk: 'mod=diff', s: [node(4, 'None', { lk: '' })] })],
  });
  // Page has a query in `lk`, which is requested instead of running the built link. None has an
  // empty one, so clicking it requests nothing and `tempRub` stays at 3.
  await load({ hrub }, { id: 'tree_rub_menu', onBuildLink: () => 'never()' });
  label(3).click();
  toggle(3);
  label(4).click();
  expect(request.mock.calls).toEqual([['mod=diff', { pos: 'right' }]]);
  expect(host).toMatchObject({ offset: 0, tempRub: '3' });
  expect(host.addDrop.mock.calls).toEqual([[label(4).closest('.qiv-tree__cell')]]);

  const filterRulesListByRubriqueId = vi.fn();
  window.filterListCreatingView = Promise.resolve({ filterRulesListByRubriqueId });
  document.body.insertAdjacentHTML('beforeend', '<div id="filter_list"><div id="rules"></div></div>');
  await platform.fail({ path: '^/mod', status: 200 });
  // With the rules in the page, the same section goes to the filter view together with the ids
  // below it, and no content is requested.
  rubClicked(null, 'mod=diff&section=filter', '1_3');
  await vi.waitFor(() => expect(filterRulesListByRubriqueId).toHaveBeenCalledWith([3, 4]));
  expect(request).toHaveBeenCalledOnce();
  expect(platform.sent.at(-1)!.body).toContain('section=set_current_rub&id_rubrique=3');
});

it('lists pins, then the newest of the history, and saves each change', async () => {
  const controller = new TreeViewController('tree');
  const ids = Array.from({ length: 30 }, (_, index) => index + 1);
  const pin = { pinnedR: [{ id: 99 }, { id: 2 }], latestR: [...ids, 2].map((id) => ({ id, t: id })) };
  controller.setData({ tree: node(0, 'All', { s: ids.map((id) => node(id, `n${id}`)) }), stats: false, pin });
  const listed = () => controller._getPinData().map(({ id, type }) => `${type}${JSON.stringify(id)}`);
  // Pin 99 has no node in the tree and isn't listed, which leaves one pin beside the `NB_PIN_MAX`
  // entries of the history.
  expect(listed()).toHaveLength(NB_PIN_MAX + 1);
  expect([listed()[0], listed().at(-1)]).toEqual(['pin2', 'lat30']);

  controller.trigger('list-item-pin-candidate', { pin: true, id: '3_-_5' });
  controller.trigger('list-item-pin-candidate', { pin: false, id: 2 });
  await vi.waitFor(() => expect(platform.sent).toHaveLength(2));
  const saved = JSON.parse(new URLSearchParams(platform.sent[1]!.body).get('data')!);
  // 99 is kept in what is saved though it isn't listed. `3_-_5` is saved as `5`, and the unpinned
  // 2 ends the history, where it now stands once instead of twice.
  expect(saved.pinnedR).toEqual([99, '5'].map((id) => ({ id, t: expect.any(Number) })));
  expect([saved.latestR.length, saved.latestR.at(-1).id]).toEqual([30, '2']);

  await platform.fail({ path: 'save_pin', method: 'POST', status: 500 });
  controller.trigger('list-item-pin-candidate', { pin: true, id: 7 });
  // The pin shows at once and is taken back when the save fails.
  expect(listed()).toContain('pin7');
  await vi.waitFor(() => expect(listed()).not.toContain('pin7'));
  await vi.waitFor(() => document.querySelector<HTMLElement>('[role="alertdialog"] button')!.click());
});

it('keeps the name that is being typed when another section has been added meanwhile', async () => {
  const tree = await load();
  const addTo = (key: string) => {
    tree.addRub(tree.getNodeByKey(key)!);
    return document.querySelector<HTMLInputElement>('.qiv-tree__editor input')!;
  };
  const earlier = addTo('1_0');
  earlier.value = 'Tides';
  await platform.fail({ path: 'ajax.php', method: 'POST', status: 200, body: { YUIParam: { id: 9 } } });
  earlier.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // Opened before the answer to the first name is handled, so drawing the new section has to put
  // this field back, with the focus.
  const later = addTo('1_3');
  await vi.waitFor(() => expect(texts()).toContain('Tides'));
  expect([earlier.isConnected, later.isConnected, document.activeElement]).toEqual([false, true, later]);
});

it('keeps the name that is being typed during a search in the tree', async () => {
  const tree = await load({}, { inlineSearch: true });
  toggle(3);
  tree.addRub(tree.getNodeByKey('1_4')!);
  const input = document.querySelector<HTMLInputElement>('.qiv-tree__editor input')!;
  input.value = 'Tides';
  // One term finds another row, one finds nothing and one ends the search; the row being typed in
  // must stay through all three.
  for (const text of ['wind', 'nowhere', '']) {
    tree.searchbox!.value = text;
    tree.onFilterTreeview();
    expect(input.closest('li')).toBe(label(4).closest('li'));
  }
});

it('a tree built by hand clicks its selected node once, and leaves its rows alone when they open', () => {
  document.body.innerHTML = '<div id="own"></div>';
  const onclick = vi.fn();
  const tree = new TreeView({ id: 'own', onCollapse: (each) => each.getContentEl()!.classList.add('seen') });
  tree.addTextNode({ label: '<b>Server</b>', name: '1-root', onclick, args: ['top'] });
  tree.addHTMLNode({ html: 'Feeds', name: '1-rss', onclick, args: ['rss'], selected: true });
  tree.show();
  expect([onclick.mock.calls, texts('.tree_selection').join().trim()]).toEqual([[['rss']], 'Feeds']);
  const top = TreeView.find('own')!.treeWidget!.getNodeByProperty('name', '1-root')!;
  top.getEl()!.querySelector<HTMLElement>('.tree__toggle')!.click();
  top.getContentEl()!.click();
  // `seen` was added by hand when the node was closed. That it is still there after the click
  // shows that the cell was kept and not drawn anew.
  expect(top.getContentEl()!.className).toBe('qiv-tree__cell tree_clickable seen tree_selection');
  expect(top.getEl()!.ariaLabel).toBe('Server');
});
