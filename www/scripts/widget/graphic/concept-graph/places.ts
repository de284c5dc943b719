/* The layouts that follow a tree through the graph. */

export interface Branch {
  id: string;
  depth: number;
  children: Branch[];
}

export type Places = Map<string, { x: number; y: number }>;

const ROW = 30;
const COLUMN = 230;
const INDENT = 44;

/** Breadth first from each node that no earlier one leads to; the first id is the root. */
export function spanningTrees(ids: string[], neighboursOf: (id: string) => string[]): Branch[] {
  const seen = new Set<string>();
  const branchOf = (id: string, depth: number): Branch[] => {
    if (seen.has(id)) return [];
    seen.add(id);
    return [{ id, depth, children: [] }];
  };
  return ids.flatMap((id) => {
    const queue = branchOf(id, 0);
    for (const branch of queue) {
      branch.children = neighboursOf(branch.id).flatMap((next) => branchOf(next, branch.depth + 1));
      queue.push(...branch.children);
    }
    return queue.slice(0, 1);
  });
}

export const flatten = (trees: Branch[]): Branch[] =>
  trees.flatMap((branch) => [branch, ...flatten(branch.children)]);

/** A line for each node, below its parent. */
export const indented = (trees: Branch[]): Places =>
  new Map(flatten(trees).map(({ id, depth }, line) => [id, { x: depth * INDENT, y: line * ROW }]));

/** From left to right: a line for each leaf, and parents beside the middle of their children. */
export function branched(trees: Branch[]): Places {
  const places: Places = new Map();
  let line = 0;
  const place = ({ id, depth, children }: Branch): number => {
    const heights = children.map(place);
    const y = heights.length > 0 ? (heights[0]! + heights.at(-1)!) / 2 : line++ * ROW;
    places.set(id, { x: depth * COLUMN, y });
    return y;
  };
  trees.forEach(place);
  return places;
}

/** The same tree, wound around its root; wider than high, as labels and screens are. All leaves stand outside. */
export function radial(trees: Branch[]): Places {
  const [places, branches] = [branched(trees), flatten(trees)];
  const around = Math.max(...[...places.values()].map(({ y }) => y)) + ROW;
  // Several trees leave the middle free.
  const first = Number(trees.length > 1);
  const rings = first + Math.max(...branches.map(({ depth }) => depth));
  const step = Math.max(70, around / 3.6 / (rings || 1));
  return new Map(
    branches.map(({ id, depth, children }) => {
      const radius = (children.length > 0 ? first + depth : rings) * step;
      const angle = (2 * Math.PI * places.get(id)!.y) / around;
      return [id, { x: 2.3 * radius * Math.cos(angle), y: radius * Math.sin(angle) }];
    }),
  );
}

/** All on one ring, neighbours side by side. */
export const circular = (trees: Branch[]): Places =>
  radial(flatten(trees).map(({ id }) => ({ id, depth: 0, children: [] })));
