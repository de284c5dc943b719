/*
 * Checks the graphics by what they leave in the page, and a few of their helpers by what they
 * return. Before each test the page gets an element that the selector in anchor finds. A graphic
 * that is drawn there needs the faked clock to run on a little, since part of the work waits for
 * timers. After that a test reads attributes, styles and texts, or fires mouse events and reads
 * again.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { showFragment } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { ColorMap } from './color-map/color-map';
import { Matrix_D3 } from './color-map/matrix';
import { CATEGORY_COLORS } from './colors';
import { branched, spanningTrees } from './concept-graph/places';
import type { NetworkData } from './data';
import { ForceGraphSvg } from './force-graph/force-graph';
import { findByName } from './force-graph/network';
import { fisheye } from './scatter/fisheye';
import { packIntoLanes } from './timeline/random-data';
import { ticksOf } from './timeline/ticks';
import { Timeline_D3 } from './timeline/timeline';
import { ChartSvg } from './vector/chart-svg';
import { TreeMap } from './vector/tree-map';

const anchor = '#place';
const all = (selector: string) => [...document.querySelectorAll<SVGElement>(selector)];
const attributes = (selector: string, name: string) =>
  all(selector).map((element) => element.getAttribute(name));
/**
 * The first match gets the event, and a selector that finds nothing makes the test fail with an
 * error. Bubbling lets listeners on the elements around it hear the event too.
 */
const fire = (selector: string, type: string) =>
  all(selector)[0]!.dispatchEvent(new MouseEvent(type, { bubbles: true }));

/**
 * Moves the faked clock on by 1 ms, so that timers set without a delay have run before the test
 * looks at the page.
 */
function drawn<Graphic>(graphic: Graphic): Graphic {
  vi.advanceTimersByTime(1);
  return graphic;
}

// Has to come before any graphic is made: a timer set on the real clock would not follow
// advanceTimersByTime.
vi.useFakeTimers();

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  showFragment(document.body, html`<div id="place"></div>`);
});

afterEach(() => showFragment(document.body, html``));

describe('the force graph', () => {
  // A function, so that each test has nodes of its own, because a graph writes to them. The data
  // holds edge cases: a name with markup, a node in two groups, one in none, a link to the unknown
  // node 8, and dates that sort differently as text (100, 20, 9).
  const network = (): NetworkData => ({
    nodes: [
      { id: 0, name: '<b>solar</b>', group: '3,5', firstDate: 9, value: 4 },
      { id: 1, name: 'wind', group: 5, firstDate: 100, value: 1 },
      { id: 2, name: 'water', firstDate: 20, value: 1 },
    ],
    links: [
      { source: 0, target: 1 },
      { source: 1, target: 8 },
    ],
    groups: [
      { id: 3, name: 'three' },
      { id: 5, name: 'five' },
    ],
  });
  const fills = () => all('.node').map(({ style }) => style.fill);

  it('finds the very name, else the shortest one, and counts all that hold the term', () => {
    const nodes = ['solar cell', 'solarium', 'solar panels', 'Solar PV'].map((name, id) => ({ id, name }));
    // All four names hold the term. The shortest, "solarium" and "Solar PV", have 8 characters
    // each, and the earlier one wins.
    expect(findByName(nodes, 'sol')).toEqual({ node: nodes[1], count: 4 });
    expect(findByName(nodes, 'SOLAR pv')).toEqual({ node: nodes[3], count: 1 });
    expect(findByName(nodes, 'solar panels and more').node).toBeUndefined();
  });

  it('colours by group, and shows the network as it stood at a date that is a number', () => {
    const graph = drawn(new ForceGraphSvg({ anchor, data: network() }));
    const [none, three, five] = CATEGORY_COLORS;
    // Colours are dealt out from "no group" on, then by the nodes' groups. The first node is in 3
    // and 5 and shows the first of them.
    expect(fills()).toEqual([three, five, none]);
    // The last line of the legend is group five. The first node belongs to it as well and changes
    // its colour, while the node without a group stays as it is.
    fire('.force-graph__groups g:last-child', 'click');
    expect(fills()).toEqual([five, five, none]);
    fire('#nocluster', 'click');
    expect(fills()).toEqual([none, none, none]);
    expect(graph.getSortedDate()).toEqual([9, 20, 100]);
    graph.filter(20);
    // Of the dates 9, 100 and 20 only 100 lies after 20. One hidden link also shows that the link
    // to node 8 was not drawn, as it starts at the hidden node and would count here.
    expect(attributes('.node.f_hide', 'id')).toEqual(['node-1']);
    expect(all('.link.f_hide')).toHaveLength(1);
  });

  it('tells of a node on which the pointer rests, and keeps the highlight of a frozen one', () => {
    drawn(new ForceGraphSvg({ anchor, data: network(), props: { value: 'Weight', missing: 'No' } }));
    fire('#node-2', 'mouseover');
    vi.advanceTimersByTime(200);
    fire('#nodesel', 'click');
    fire('#node-0', 'mouseover');
    vi.advanceTimersByTime(200);
    // 400 ms after the pointer reached node 2 nothing shows yet, because the move to node 0 began
    // the wait anew. It ends between 200 and 250 ms.
    expect(all('#tooltip:not([hidden])')).toEqual([]);
    vi.advanceTimersByTime(50);
    // The name appears as text, not as markup. The label "No" gets no line, since the node has no
    // field "missing".
    expect(all('#tooltip > div').map(({ textContent }) => textContent.trim())).toEqual([
      '<b>solar</b>, 9',
      'Weight : 4',
    ]);
    // While selecting is on, the click freezes the node and its neighbour, so the mouseout leaves
    // both their highlight colours. Turning selecting off gives the usual colour back.
    fire('#node-0', 'click');
    fire('#node-0', 'mouseout');
    expect(fills().slice(0, 2)).toEqual(['#1f77b4', '#FF6600']);
    fire('#no_nodesel', 'click');
    expect(fills()[0]).toBe(CATEGORY_COLORS[1]);
  });
});

it('draws a pie from its largest slice, coloured in the order of the list', () => {
  drawn(
    new ChartSvg({
      anchor,
      width: 300,
      height: 200,
      selected: 0,
      data: [{ value: 1 }, { value: 3 }, { value: 2 }],
    }),
  );
  expect(attributes('svg > g', 'transform')).toEqual(['translate(100,100)']);
  // The second path is the slice of 3, the largest: it starts at the top of a circle with radius
  // 100. The paths themselves keep the order of the list.
  expect(attributes('path', 'd')[1]).toMatch(/^M0,-100A/);
  expect(attributes('path', 'fill')).toEqual(CATEGORY_COLORS.slice(0, 3));
  const isFaint = [...document.querySelectorAll('.small-chart__slice')].map((slice) =>
    slice.matches('.small-chart__slice--faint'),
  );
  expect(isFaint).toEqual([false, true, true]);
});

it('gives the boxes of a tree map their size or all the same, and their words as text', () => {
  const words = [
    { name: '<i>x', value: 0.25 },
    { name: 'a', value: 0.01 },
  ];
  drawn(
    new TreeMap({
      anchor,
      width: 410,
      height: 120,
      data: {
        children: [
          { id: 1, size: 3, words },
          { name: 'b', size: 1 },
        ],
      },
    }),
  );
  const widths = () => all('.tree-map__box').map(({ style }) => style.width);
  // Sizes 3 and 1 share 400 pixels as 300 and 100, and each box is one pixel narrower than its
  // share. By count both get 200, less one.
  expect(widths()).toEqual(['399px', '299px', '99px']);
  expect(all('.lab-tag-cloud span').map(({ textContent, style }) => [textContent, style.fontSize])).toEqual([
    ['<i>x', '250%'],
    ['A', '100%'],
  ]);
  fire('[value="count"]', 'click');
  expect(widths()).toEqual(['399px', '199px', '199px']);
});

it('colours a map between its least and its greatest volume', () => {
  const map = new ColorMap({
    anchor,
    data: { rows: ['r'], cols: ['a', 'b', 'c'], data: [[[1], ['0'], [10]]] },
  });
  map.palette = ['0', '1', '2', '3', '4'];
  // The results fit (value - 1) / 9 * 4, rounded down, as the place in the palette: 5 gives 1.78
  // and so '1', 9 gives 3.56 and so '3'. Zero stays white.
  expect([0, 1, 5, 9, 10].map((value) => map.getColor(value, 1, 10))).toEqual([
    '#FFF',
    '#0',
    '#1',
    '#3',
    '#4',
  ]);
  // The cell with '0' is blank, and the least volume is 1: a zero does not count as the minimum.
  expect(all('.cldata, b').map(({ textContent }) => textContent.trim())).toEqual([
    '1',
    '',
    '10',
    'Min: 1',
    'Max: 10',
  ]);
});

describe('the matrix', () => {
  // Cells are square and shrink as columns are added: 40 pixels for 10 columns, 30 for 30 and 10
  // for 100.
  it.each([
    [10, 5, 400, 200],
    [30, 5, 900, 150],
    [100, 3, 1000, 30],
  ])('of %i by %i is %i by %i pixels', (columns, rows, width, height) => {
    const names = (length: number) => Array.from({ length }, (_, index) => String(index));
    expect(new Matrix_D3({ data: { cols: names(columns), rows: names(rows), data: [] } })).toMatchObject({
      width,
      height,
    });
  });

  it('writes days as users read them, and sorts them in time', () => {
    const cols = ['2027-01-04', '2026-12-21'];
    const matrix = drawn(new Matrix_D3({ anchor, data: { rows: ['a'], cols, data: [[[2], [1]]] } }));
    expect(all('.column text').map(({ textContent }) => textContent)).toEqual(['04/01/2027', '21/12/2026']);
    // The second column is the earlier day and comes first. Sorted by the text that users read,
    // "04/01/2027" would precede "21/12/2026".
    expect(matrix.x_orders.name).toEqual([1, 0]);
  });

  it('codes values by size, and sorts by count', () => {
    const matrix = drawn(
      new Matrix_D3({
        anchor,
        sprop: 'size',
        data: {
          rows: ['a', 'b'],
          cols: ['x', 'y'],
          data: [
            [[2], null],
            [[50], [100]],
          ],
        },
      }),
    );
    // In cells of 40 pixels, 50 of 100 gives a width of 20 and an offset of (40 - 20) / 2 = 10.
    // The value 2 would come to 0.8, but is drawn 4 wide. The null has no square.
    expect([attributes('.matrixCell', 'width'), attributes('.matrixCell', 'x')]).toEqual([
      ['4', '20', '40'],
      ['18', '10', '0'],
    ]);
    matrix.order = 'count';
    matrix.matrix_order();
    expect(all('.row').map(({ style }) => style.transform)).toEqual([
      'translate(0px, 40px)',
      'translate(0px, 0px)',
    ]);
  });
});

describe('the timeline', () => {
  const march = (day: number) => new Date(2024, 2, day);

  // Ten days give eleven dates because both ends count.
  it.each([
    [20, 3, 3],
    [10, 11, 2],
    [1, 7, 2],
  ])('has for %i days %i and %i ticks', (days, dates, months) => {
    const { date, month } = ticksOf([march(4), march(4 + days)]);
    expect([date.times.length, month.times.length]).toEqual([dates, months]);
  });

  it('puts items that overlap below each other, and labels each by its own description where it comes into sight', () => {
    const item = (id: number, from: number, to: number) => ({
      id,
      lane: 'work',
      start: march(from),
      end: march(to),
      desc: `item ${id}`,
    });
    const data = packIntoLanes([item(10, 3, 5), item(11, 4, 6), item(12, 20, 28)]);
    // Items 10 and 11 overlap, so the second goes to a further lane without a label. Item 12
    // starts after item 10 has ended and needs no third lane.
    expect(data.lanes.map(({ label }) => label)).toEqual(['work', '']);
    const timeline = drawn(new Timeline_D3({ anchor, data }));
    // The view opens on 4 March at 15:00, after both items have begun. Their labels move to its
    // left edge, while the bar of the first begins outside, at a negative x. Item 12 is out of
    // sight and has no label.
    timeline.extent = [new Date(2024, 2, 4, 15), march(8)];
    timeline.display();
    expect(all('.itemLabel').map((label) => [label.textContent, label.getAttribute('x')])).toEqual([
      ['item 10', '2'],
      ['item 11', '2'],
    ]);
    expect(Number(attributes('.mainItem', 'x')[0])).toBeLessThan(0);
  });
});

it('leads a tree through a graph with a ring and a lone node', () => {
  const neighbours: Record<string, string[]> = { a: ['b', 'c'], b: ['a', 'c'], c: ['a', 'b'], d: [] };
  const places = branched(spanningTrees(Object.keys(neighbours), (id) => neighbours[id]!));
  // Both b and c hang from a, one step of 230 to the right, although they are linked to each other
  // too. The leaves b, c and d take rows 30 apart, and a stands midway between its children.
  expect(Object.fromEntries(places)).toEqual({
    a: { x: 0, y: 15 },
    b: { x: 230, y: 0 },
    c: { x: 230, y: 30 },
    d: { x: 0, y: 60 },
  });
});

it('spreads what is near the lens, and keeps the ends in place', () => {
  // With the lens at 50, the places 25 and 75 move away from it to 10 and 90. The range is given
  // from its greater end.
  expect([0, 25, 50, 75, 100].map((place) => fisheye(place, 50, [100, 0]))).toEqual([0, 10, 50, 90, 100]);
});
