/*
 * Drives the map widgets in a simulated page against a started test platform, and reads the
 * outcome from form fields, marker elements and tooltips. The page is refilled before each test,
 * but the map service stays loaded for the whole run. The test of the single load therefore has to
 * run before any other that loads the service, or it would find no waiting sign.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { hub } from '@classic/shell/hub';
import { showFragment } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { isValueFiltered, type FilterOperator } from '@classic/widget/lab/value-filter';
import { html } from '@/lib/html';
import { startPlatform } from '../../../../../platform/testing';
import { GenericGis } from './generic-gis';
import { Gis } from './gis';
import { GetGisApi } from './gis-api';
import { GisGeoCoding } from './gis-geocoding';
import { GoogleGis } from './google-gis';
import { LeafletServiceMap } from './leaflet/map';
import { loadMapService } from './map-service';
import { mergePoints, spreadPoints } from './marker-points';
import { showNamedPlaces } from './named-places';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  // The simulated page has no canvas to draw countries on, and no layout.
  Object.assign(settings, {
    QIV_WEB_HTTP_PATH: '/',
    QIV_MAP_TILES_URL: '/tiles/{z}/{x}/{y}.png',
    QIV_GEOCODER_URL: '/geocode.php',
    pathTOCSIMCACHE: '/cache',
  });
  // Leaflet reads the size of its container from these two, and would take the map for an empty
  // one if they were 0.
  for (const side of ['clientWidth', 'clientHeight'])
    Object.defineProperty(HTMLElement.prototype, side, { get: () => 600 });
});
afterAll(() => platform.close());

const page = document.body.appendChild(document.createElement('div'));
// Refilling the page also ends the maps of the test before, as the test about the pane checks.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  showFragment(
    page,
    html`<div id="area"></div>
      <div id="a"></div>
      <div id="b"></div>
      <input id="label" /><input id="coordx" /><input id="coordy" />`,
  );
});

/**
 * The `!` only quiets the compiler: a missing element still comes back as null, which some tests
 * check for.
 */
const find = <E extends HTMLElement = HTMLInputElement>(selector: string) =>
  document.querySelector<E>(selector)!;
const values = (...ids: string[]) => ids.map((id) => find(`#${id}`).value);
const edges = () => values('area_n', 'area_s', 'area_e', 'area_w');
const markers = (place = '#a') => [...document.querySelectorAll(`${place} .gis-map__marker`)];
/**
 * Maps and lookups finish later, so this asks again until the count is right or the time is up.
 */
const drawn = (count: number, place?: string) => vi.waitFor(() => expect(markers(place)).toHaveLength(count));
/**
 * The event doesn't bubble, so a marker has to listen on its own element.
 */
const press = (marker?: Element) => marker!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
const tooltip = () => find('.leaflet-popup-content')?.textContent.trim().replace(/\s+/g, ' ');

it('merges or spreads the points of one position, and leaves the given ones alone', () => {
  // Frozen points turn any write to them into an error, since modules run in strict mode.
  const points = Object.freeze([3, 7, 9].map((id) => Object.freeze({ id, lat: 48, lng: 2 })));
  // Three ids at one position become the string '3,7,9', while a point that is alone keeps its id
  // as the number 1.
  expect(mergePoints([...points, { id: 1, lat: 5, lng: 2 }]).map(({ id }) => id)).toEqual(['3,7,9', 1]);
  const [first, ...moved] = spreadPoints(points);
  expect(first).toEqual(points[0]);
  for (const { lat, lng } of moved) {
    expect([lat, lng]).not.toEqual([48, 2]);
    expect(Math.max(Math.abs(lat - 48), Math.abs(lng - 2))).toBeLessThanOrEqual(0.0001);
  }
});

// Two strings compare as text, where '10' comes before '9'; with the number 9 as the bound, 10 is
// the larger. A missing value doesn't pass.
it.each<[unknown, FilterOperator, unknown, boolean]>([
  ['5', 'eq', 5, true],
  [undefined, 'lte', 5, false],
  ['10', 'lt', '9', true],
  ['10', 'lt', 9, false],
  [5, 'gte', 5, true],
])('filters %s %s %s', (value, operator, bound, passes) => {
  expect(isValueFiltered(value, operator, bound)).toBe(passes);
});

describe('the map with an area', () => {
  it('loads the service once for the maps that wait for it', async () => {
    const ready = vi.fn();
    hub.listen(GoogleGis.LOADED, ready);
    // Both maps ask before the service is there. `loadMapService` looks at `service` again after
    // its pause, so that only the first of the waiting calls fires the event and adds the element.
    for (const place of ['a', 'b']) GetGisApi().render(place, [{ id: 0, lat: 48.85, lng: 2.35 }]);
    expect(find('#a .waiting')).not.toBeNull();
    await drawn(1, '#b');
    expect([markers().length, ready.mock.calls.length]).toEqual([1, 1]);
    expect(document.querySelectorAll('#gmaps-loading > #gmaps-loaded')).toHaveLength(1);
  });

  it('takes the middle of the view as the area, and knows a form that is not whole', () => {
    const map = GetGisApi('other');
    expect(map.constructor).toBe(GenericGis);
    // The view is 6 degrees high and wide, and the area leaves out one degree at each edge: 46
    // becomes 45, and 0 becomes 1.
    map.resultMap = { getBounds: () => ({ north: 46, south: 40, east: 6, west: 0 }) };
    map.initSelectArea('area');
    find('#area_enable').click();
    expect([edges(), map.areaLocked]).toEqual([['45', '41', '5', '1'], false]);
    // Only the north changes. A decimal comma and a trailing letter are accepted; 'x1' below is no
    // number, and one such edge makes the whole area false.
    map.setBounds({ north: '48,5 N' });
    expect(map.getBounds()).toEqual({ north: 48.5, south: 41, east: 5, west: 1 });
    map.setBounds({ west: 'x1' });
    expect([map.getBounds(), find('#area_enable').textContent]).toEqual([false, '[geo_enable_bounds]']);
  });

  it('shows the saved area before the markers, and makes a place the area only while there is none', async () => {
    const map = new GoogleGis();
    // The marker lies far outside the saved area, so a view whose north is below 5 can only have
    // been fitted to the area.
    map.initSelectArea('area', false, { north: 1, south: -1, east: 1, west: -1 });
    map.render('a', [{ id: 0, lat: 60, lng: 60 }]);
    await drawn(1);
    const view = () => (map.resultMap ? map.resultMap.getBounds() : undefined)!;
    const search = (value: string) =>
      Object.assign(find('.geotw_find_place'), { value }).dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter' }),
      );
    expect([view().north < 5, find('.gis-map__area').getAttribute('fill-opacity')]).toEqual([true, '0.15']);
    search('Oslo');
    await vi.waitFor(() => expect(view().north).toBeGreaterThan(59));
    // The view has gone to Oslo, but an area that is already there is not replaced.
    expect(edges()).toEqual(['1', '-1', '1', '-1']);
    // This click switches the area off, so that the next place found becomes the area.
    find('#area_enable').click();
    expect(find('.gis-map__area')).toBeNull();
    search('Lyon');
    // The area reaches 0.3 degrees each way from the place: 45.76 gives 46.06 and 45.46, and 4.84
    // gives 5.14 and 4.54.
    await vi.waitFor(() => expect(edges()).toEqual(['46.06', '45.46', '5.14', '4.54']));
    find('#area_lock').click();
    // The rectangle outlives a drawing.
    map.render('a', []);
    // The new map shows the same area, still unlocked: a denser fill, four corner handles and the
    // one that moves it.
    expect([
      find('.gis-map__area').getAttribute('fill-opacity'),
      page.querySelectorAll('.gis-map__handle').length,
    ]).toEqual(['0.35', 5]);
  });

  it('dims by a filter, tells of merged items at their marker, and ends with its pane', async () => {
    const map = new GoogleGis({ merge: true });
    // The first two share a position and merge into one marker, so two are drawn for three points.
    map.render('a', [
      { id: 3, lat: 48, lng: 2, time: 1, place: '<b>Paris</b>' },
      { id: 7, lat: 48, lng: 2, time: 1 },
      { id: 8, lat: 40, lng: 3, time: 9 },
    ]);
    await drawn(2);
    map.filterMarkers('time', 'lte', 5);
    // Time 1 passes the filter and keeps full opacity; time 9 fails and is dimmed to 0.3.
    expect(markers().map((marker) => marker.getAttribute('stroke-opacity'))).toEqual(['1', '0.3']);
    press(markers()[0]);
    expect(tooltip()).toBe('<b>Paris</b>');
    // Item 7 has no marker of its own any more and is found at the merged one. `infos` is read as
    // markup, whereas the tags in `place` were shown as text.
    map.displayTooltip({ id: 7, lat: 48, lng: 2, infos: '<i>Seven</i>' });
    expect(tooltip()).toBe('Seven');
    showFragment(page, html``);
    expect(map.resultMap).toBe(false);
  });
});

describe('the map graphic', () => {
  it('leaves points without a location off the map, and shows names as text', async () => {
    // Blank coordinates mean no location, but 0 and '0' are a real one, so a test for falsy values
    // would lose the second point.
    const data = [
      { x: ' ', y: ' ' },
      { x: 0, y: '0', label: '<img src=x>', volume: 12, target: 'a=1' },
    ];
    const map = new Gis({ anchor: '#a', data });
    await drawn(1);
    press(markers()[0]);
    expect([tooltip(), map.map!.getZoom()]).toEqual(['<img src=x> 12 document(s)', 2]);
    map.setData([]);
    map.loadGraph();
    expect([find('#a').textContent.trim(), map.map]).toEqual(['[no_gis_data]', null]);
  });

  it('takes thousands of points in slices, and filters those that come late', async () => {
    const map = new GoogleGis();
    // With the service loaded beforehand, `render` draws its first slice at once, and the count
    // below can be read without waiting.
    await loadMapService();
    const setOpacity = vi.fn();
    const added = vi.spyOn(LeafletServiceMap.prototype, 'addMarker');
    added.mockImplementation(({ position }) => ({ position, setOpacity, remove() {} }));
    map.render(
      'a',
      Array.from({ length: 2000 }, (_, id) => ({ id, lat: id / 100, lng: 0 })),
    );
    expect(map.markers.length).toBeLessThan(500);
    // The filter is set while most markers are still to come, and has to reach those as well.
    map.filterMarkers('id', 'lt', 1500);
    await vi.waitFor(() => expect(map.markers).toHaveLength(2000));
    added.mockRestore();
    // Ids 1500 to 1999 fail the filter: 500 markers, each dimmed once.
    expect(setOpacity.mock.calls.filter(([opacity]) => opacity < 1)).toHaveLength(500);
  });

  it('asks for the heat of a zoom level once, and again after a failure', async () => {
    const { signal } = new AbortController();
    const data = [
      { x: 0, y: 0, volume: 3 },
      { x: 90, y: 0, volume: 8 },
    ];
    const heat = new Gis({ graphId: 'g', data }).createOptionsForHeatMap();
    await platform.fail({ path: 'mod.php', status: 500 });
    await expect(heat.request(1, signal)).rejects.toThrow('500');
    // True means that the server was asked, false that this zoom level was already there. The
    // failed request before must not count as an answer.
    expect([await heat.request(1, signal), await heat.request(1, signal)]).toEqual([true, false]);
    // On a world 256 pixels wide, longitude 0 lies at 128 and longitude 90 at 128 + 90 / 360 * 256
    // = 192. The third number is the volume, and `max` the largest of them.
    expect(platform.sent.at(-1)!.body).toBe(
      'mod=kdbm&data=gis&action=heatmap&zoom=1&points=128-128-3_192-128-8_&max=8&id=g&ajax=1',
    );
    // Zoom level 1 has two tiles each way, so 3 and 4 lie outside it; level 2 has not been asked
    // for. Both give null.
    const urls = [
      heat.getTileUrl({ x: 1, y: 0 }, 1),
      heat.getTileUrl({ x: 3, y: 4 }, 1),
      heat.getTileUrl({ x: 1, y: 0 }, 2),
    ];
    expect(urls).toEqual(['/cache/gis_z_1_1_0_g.png', null, null]);
  });
});

it('says the name of a place that is known by its position', async () => {
  // A single point opens its tooltip by itself once the name has arrived.
  showNamedPlaces('a', [{ id: 0, lat: 51.51, lng: -0.13 }]);
  await vi.waitFor(() => expect(tooltip()).toBe('London, United Kingdom'));
});

describe('the picker of a place', () => {
  // The order is name, longitude, latitude: `coordx` holds the longitude.
  const form = () => values('label', 'coordx', 'coordy');

  it('writes nothing before a click, keeps a typed name, and keeps its mark when a lookup fails', async () => {
    vi.spyOn(console, 'log').mockImplementation(() => {});
    const picker = new GisGeoCoding({ anchor: '#a' });
    await vi.waitFor(() => expect(picker.map).not.toBeNull());
    expect([form(), markers()]).toEqual([['', '', ''], []]);
    await picker.reversegeocode({ lat: 51.4, lng: 0 });
    // The form takes the position of the place found, not the one that was asked for.
    expect(form()).toEqual(['Londres, Royaume-Uni', '-0.13', '51.51']);
    find('#label').value = 'Head office';
    await picker.reversegeocode({ lat: 48.9, lng: 2.3 });
    await platform.fail({ path: 'geocode', status: 500 });
    await picker.reversegeocode({ lat: 60, lng: 10 });
    // The second lookup moved the coordinates but left the typed name. The failed third one
    // changed neither, and the mark stays.
    expect([form(), markers().length]).toEqual([['Head office', '2.35', '48.86'], 1]);
    expect(find('.gis-map__notice').textContent).toBe('[geo_lookup_failed]');
  });

  it('shows the position that is typed, and none while one coordinate is missing', async () => {
    const picker = new GisGeoCoding({ anchor: '#a' });
    await vi.waitFor(() => expect(picker.map).not.toBeNull());
    const type = (id: string, value: string) => {
      find<HTMLInputElement>(id).value = value;
      find(id).dispatchEvent(new Event('change'));
    };
    type('#coordx', '151,2');
    expect(markers()).toHaveLength(0);
    type('#coordy', '-33.8');
    // The decimal comma is understood, yet the field keeps the text as it was typed.
    expect([markers().length, form()]).toEqual([1, ['', '151,2', '-33.8']]);
    type('#coordx', '');
    expect(markers()).toHaveLength(0);
  });

  it('what is typed while a position is looked up stays', async () => {
    const picker = new GisGeoCoding({ anchor: '#a' });
    await vi.waitFor(() => expect(picker.map).not.toBeNull());
    // Not awaited yet: the fields are filled while the lookup runs, and its late answer must not
    // even write a name.
    const lookup = picker.reversegeocode({ lat: 51.4, lng: 0 });
    find<HTMLInputElement>('#coordx').value = '13.41';
    find<HTMLInputElement>('#coordy').value = '52.53';
    await lookup;
    expect(form()).toEqual(['', '13.41', '52.53']);
  });

  it('finds the position of a name', async () => {
    // The name is there before the picker is made, which then looks it up without a click.
    find('#label').value = 'Tokyo';
    const picker = new GisGeoCoding({ anchor: '#a' });
    await drawn(1);
    expect([form(), picker.nameIsKnow]).toEqual([['Tokyo', '139.69', '35.68'], true]);
  });
});
