/*
 * Checks that addresses lead to the right states, and that the addresses written for states lead
 * back to them. The real router, controller and state graph are used, but `showStartingScreen` is
 * replaced by a spy, so no page is drawn. `open` loads an address and reads what the controller
 * passed to that spy. The controller is one object for the whole file, so its modes are put back
 * before each test.
 */
import { beforeEach, expect, it, vi, type MockInstance } from 'vitest';
import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import { history } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import router from './router_harrowby';
import graph from './state_definition';

// Started silently, so the test page's own address opens nothing; the tests load theirs with
// `loadUrl`.
history.start({ silent: true });
const { controller } = router;
let show: MockInstance<(typeof controller)['showStartingScreen']>;

beforeEach(() => {
  show = vi.spyOn(controller, 'showStartingScreen').mockImplementation(() => {});
  // The last test switches these modes on, and they would stay on for whatever runs after it.
  Object.assign(controller, { adminMode: false, iframeMode: false, popupMode: false });
  App.isStarted = true;
  App.qivConfig = {};
  mainChannel.reply('states:getRoutingDefinitionGraph', () => graph);
});

/** The states with their ids, and the options, that an address leads to. */
function open(address: string) {
  history.loadUrl(address);
  // If the spy was called without arguments, or not at all, the path comes out empty.
  const [route = [], ids = {}, cfg] = show.mock.lastCall ?? [];
  // With `{ Group: '3' }` as ids, `Group` becomes "Group 3". A state without an id joins with
  // null, which leaves a trailing space for `trim` to remove.
  return { path: route.map((type) => [type, ids[type] ?? null].join(' ').trim()), cfg };
}

it.each<[string, string[], object?]>([
  ['', []],
  ['groups/3', ['Group 3']],
  ['groups/3/dashboards/4/companies/5', ['Group 3', 'Dashboard 4', 'Company 5']],
  [
    'groups/3/dashboards/4/companies/5/capitalized-documents/7',
    ['Group 3', 'Dashboard 4', 'Company 5', 'IndexedDocument 7'],
  ],
  ['newsletters/6', ['Newsletter 6']],
  ['groups/3/dashboards/4/newsletters/6/capitalized-documents/7', ['Group 3', 'Dashboard 4', 'Newsletter 6']],
  ['capitalized-documents/12?printMode=1&error=x', ['CapitalizedDocument 12'], { printMode: '1' }],
  ['dashboards/4/print', ['Dashboard 4'], { printMode: true }],
  ['dashboards/4/pdf-export', ['Dashboard 4'], { printMode: true, pdfExportMode: true }],
  ['mybaskets?x=1', ['MyBaskets']],
  ['mybaskets/newsletters/6', ['MyBaskets', 'Newsletter 6']],
  ['mycontributions', []],
  ['search?type=Entity&query[0]=wind', ['MetaSearch'], { filters: { type: 'Entity', query: { 0: 'wind' } } }],
  [
    'search?filters[query]=wind,sun&archiveConf[sliderValue]=all&page=entities',
    ['MetaSearch'],
    { filters: { query: 'wind,sun' }, archiveConf: { sliderValue: 'all' }, page: 'entities' },
  ],
  ['edit/dashboards', ['DashboardEdit']],
])('the address "%s" opens its states', (address, path, cfg = {}) => {
  const opened = open(address);
  expect(opened.path).toEqual(path);
  expect(opened.cfg ?? {}).toEqual(expect.objectContaining(cfg));
  // The row with `error=x` in its query must open the page without passing that option on.
  expect(opened.cfg ?? {}).not.toHaveProperty('error');
});

it('every address that is written for a page opens it again', () => {
  // With this right the user's contributions must open as a page, while the table above, with an
  // empty config, expects no states for them.
  App.qivConfig = { rights: { userRights: { diff: { add: true } } } };
  const paths: TypeName[][] = [];
  const visit = (path: TypeName[]) => {
    // The empty path starts at the root, and a state without children ends the branch. A circle
    // among the children would make this walk endless.
    for (const { name } of graph[path.at(-1) ?? Consts.TYPE_ROOT]?.children ?? []) {
      paths.push([...path, name]);
      visit([...path, name]);
    }
  };
  visit([]);
  const hasId = (type: TypeName) => graph[type]!.dataType === 'model';
  // The id repeats the type, as in `/groups/Group1`, so an id given to the wrong state shows up in
  // the comparison.
  const write = (type: TypeName) => `/${graph[type]!.route}${hasId(type) ? `/${type}1` : ''}`;
  // The home page has no segment. A document beside its list opens by itself, and one of a topic's newsletter not at all.
  const isShort = ([first, second]: TypeName[], address: string) =>
    !graph[first!]!.route ||
    (first === Consts.TYPE_DOC_LIST && second) ||
    /dashboards.newsletters.+documents/.test(address.replaceAll(/\/\w+1/g, ''));
  const checked = paths.map((path) => ({ path, address: path.map(write).join('') }));
  for (const { path, address } of checked.filter((page) => !isShort(page.path, page.address))) {
    const wanted = path.map((type) => (hasId(type) ? `${type} ${type}1` : type));
    // The address stands on both sides only so that a failure names it.
    expect([address, open(address).path]).toEqual([address, wanted]);
  }
  // Without this, a walk that found no paths would pass with nothing checked.
  expect(paths.length).toBeGreaterThan(50);
});

it('an unknown address is told once there is a page that can tell it', () => {
  const heard = vi.fn();
  ventChannel.on(Events.ROUTE_NOT_FOUND, heard);
  open('nowhere/5');
  expect([heard.mock.calls.length, show.mock.calls.length]).toEqual([1, 0]);
  App.isStarted = false;
  open('nowhere/6');
  // Before the start the event is not raised again, so its count stays at 1. The starting screen
  // is opened instead, by one call without arguments.
  expect([heard.mock.calls.length, show.mock.calls]).toEqual([1, [[]]]);
});

it('pages in frames and windows of their own keep their mode, and open any address', () => {
  open('iframe');
  expect([controller.iframeMode, show.mock.calls.length]).toEqual([true, 1]);
  // `popup/:route` takes a single segment, so the slash of the inner address has to be encoded.
  expect(open('popup/groups%2F3')).toMatchObject({ path: ['Group 3'] });
  expect(controller.popupMode).toBe(true);
});
