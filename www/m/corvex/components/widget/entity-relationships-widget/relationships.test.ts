/*
 * Tests `groupRelated` on a small graph around entity 1, once with a depth of 2 and once with 1.
 */
import { expect, it } from 'vitest';
import { groupRelated, type GraphNode } from './relationships';

/**
 * The prefix must match the one `groupRelated` puts before the entity's id, or no edge would count
 * as direct.
 */
const node = (id: string, level: number, entityType: GraphNode['entityType']) => ({
  data: { id: `qiventities_entity/${id}`, label: id, level, entityType, avatar: null },
});
const edge = (source: string, target: string, label: string) => ({
  data: { source: `qiventities_entity/${source}`, target: `qiventities_entity/${target}`, label },
});

it('lists the related entities by their type and their distance, with what they have to do with the entity', () => {
  // 'far' stands before 'ada' although it is farther away, so the order is really tested. 'cell'
  // has a type that isn't asked for, and "in" is stored in both directions but expected once.
  const graph = {
    nodes: [
      node('1', 0, 'Organization'),
      node('far', 2, 'Person'),
      node('ada', 1, 'Person'),
      node('lyon', 1, 'Place'),
      node('cell', 1, 'Product'),
    ],
    edges: [
      edge('1', 'ada', 'employs'),
      edge('ada', '1', 'founded'),
      edge('far', 'ada', 'knows'),
      edge('1', 'lyon', 'in'),
      edge('lyon', '1', 'in'),
    ],
  };
  const read = (depth: number) =>
    groupRelated(1, graph, { depth, entityTypes: ['Place', 'Person'] }).map(({ type, entities }) => [
      type,
      ...entities.map(({ label, relations }) => `${label}: ${relations}`),
    ]);
  expect(read(2)).toEqual([
    ['Person', 'ada: employs / founded', 'far: '],
    ['Place', 'lyon: in'],
  ]);
  // 'far' is at level 2 and drops out at depth 1.
  expect(read(1)[0]).toEqual(['Person', 'ada: employs / founded']);
});
