/*
 * Checks how edges are merged, which nodes and edges are chosen for a depth and a set of types,
 * and that the view becomes ready again after a refresh. The first two work on plain data, the
 * last mounts the view against a test platform. The nodes and edges at module level are shared by
 * the later tests, so choosing must leave them as they were.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import type { EntityType, GraphEdge } from '@/corvex/models/entity.model';
import '@/corvex/stores/entity.store';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import EntityGraph from './entity-graph.view';
import { chooseElements, groupBiDirectionalEdges, type DrawnEdge } from './graph-elements';

// Just `t` is replaced, so that a label shows which words were put round it: 'is owner of' has
// both.
vi.mock('@/lib/i18n', async (original) => ({
  ...(await original<object>()),
  t: (key: string) => (key.endsWith('prefix') ? 'is' : 'of'),
}));

const id = (name: string) => `qiventities_entity/${name}`;
const node = (name: string, level: number, entityType: EntityType) => ({
  data: { id: id(name), label: name, level, entityType, avatar: null },
});
const edge = (ends: string, label = 'owner', arrows: GraphEdge['data']['arrows'] = 'to'): DrawnEdge => ({
  data: { source: id(ends[0]!), target: id(ends[1]!), label, arrows },
});

it.each([
  ['AB BA', ['AB both']],
  ['AB BA AB', ['AB both']],
  ['AB BA:other', ['AB to', 'BA to']],
  ['AA', ['AA to']],
])('makes one edge of those that say the same: %s', (text, expected) => {
  // 'BA:other' becomes an edge from B to A labelled 'other'; without a colon the label falls back
  // to 'owner'. Merging needs equal labels, and an edge from A to itself isn't its own reverse.
  const edges = text.split(' ').map((part) => edge(...(part.split(':') as [string, string?])));
  groupBiDirectionalEdges(edges);
  const name = (end: string) => end.split('/')[1]!;
  expect(
    edges
      .filter(({ data }) => !data.hide)
      .map(({ data }) => `${name(data.source)}${name(data.target)} ${data.arrows}`),
  ).toEqual(expected);
});

const nodes = [node('A', 0, 'Person'), node('B', 1, 'Person'), node('C', 2, 'Organization')];
/**
 * X is no node here, so the edge to it has to be left out.
 */
const edges = [edge('AB'), edge('BC'), edge('AX'), edge('BA', 'friend', 'both')];

// In the second case A stays although Person isn't wanted, being the centre. B goes, and with it
// each edge that touches it, which leaves C unconnected.
it.each([
  [{ depth: 2, entityTypes: ['Person', 'Organization'] }, 'ABC', ['is owner of', ' owner ', ' friend ']],
  [{ depth: 2, entityTypes: ['Organization'] }, 'AC', []],
  [{ depth: 0, entityTypes: ['Person'] }, 'A', []],
])('draws what is wanted: %o', (wanted, names, labels) => {
  const drawn = chooseElements('A', { nodes, edges }, wanted);
  expect(drawn.nodes.map(({ data }) => data.label).join('')).toBe(names);
  expect(drawn.edges.map(({ data }) => data.label)).toEqual(labels);
  // The chosen edge reads 'is owner of', while its source must keep the bare label.
  expect(edges[0]!.data.label).toBe('owner');
});

beforeEach(() => void (document.body.innerHTML = '<div></div>'));

it('has itself drawn anew when an entity has changed', async () => {
  const platform = await startPlatform();
  const includes = { with_graphEntities: true };
  const entity = await mainChannel.request('store:entity:getItem', { id: '41', includes });
  const graph = new EntityGraph({
    entity,
    nodes,
    edges,
    displayParameters: { depth: 1, entityTypes: ['Person'] },
  });
  const ready = vi.fn();
  graph.on('graph:ready', ready);
  // Elements are chosen upon attaching, not in the constructor.
  expect(graph.isGraphReady()).toBe(false);
  new Region({ el: document.body.firstElementChild as HTMLElement }).show(graph);
  expect([graph.isGraphReady(), ready.mock.calls.length]).toEqual([true, 1]);
  ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_GRAPH);
  await vi.waitFor(() => expect(ready).toHaveBeenCalledTimes(2));
  // One request fetched the entity and one came from the refresh, which therefore didn't settle
  // for a cached copy.
  expect(platform.sent).toHaveLength(2);
  await platform.close();
});
