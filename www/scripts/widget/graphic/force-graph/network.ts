import type { SimulationNodeDatum } from 'd3-force';
import type { NetworkData, NetworkNode, Numeric } from '@classic/widget/graphic/data';

export type PlacedNode = NetworkNode & SimulationNodeDatum;

export interface Link {
  source: PlacedNode;
  target: PlacedNode;
}

/** With its nodes in the place of their ids. A link to a node that isn't there is left out. */
export function linksOf({ nodes, links }: NetworkData): Link[] {
  const byId = new Map(nodes.map((node) => [String(node.id), node]));
  return links.flatMap((link) => {
    const [source, target] = [byId.get(String(link.source)), byId.get(String(link.target))];
    return source && target ? [{ source, target }] : [];
  });
}

/** The keys of the colours of its groups; 0 is that of no group. */
export const groupKeysOf = ({ group = '' }: NetworkNode) =>
  String(group)
    .split(',')
    .map((id) => Number.parseInt(id, 10) + 1)
    .filter((key) => !Number.isNaN(key));

/** Dates are numbers, or texts that sort as dates. */
export function compareDates(one: Numeric, other: Numeric): number {
  const difference = Number(one) - Number(other);
  return Number.isNaN(difference)
    ? Number(String(one) > String(other)) - Number(String(one) < String(other))
    : difference;
}

export const dateOf = ({ firstDate }: NetworkNode) =>
  firstDate === '' ? undefined : (firstDate ?? undefined);

/** The node of that very name, else the shortest name that holds the term, and how many do. */
export function findByName<Node extends NetworkNode>(
  nodes: Node[],
  term: string,
): { node?: Node; count: number } {
  const wanted = term.toLowerCase();
  const found = nodes.filter(({ name }) => name.toLowerCase().includes(wanted));
  const [node] = found.toSorted((one, other) => one.name.length - other.name.length);
  return { node, count: node?.name.toLowerCase() === wanted ? 1 : found.length };
}

export function arcOf({ source, target }: Link): string {
  const radius = Math.round(Math.hypot(target.x! - source.x!, target.y! - source.y!));
  const place = ({ x = 0, y = 0 }: PlacedNode) => `${x.toFixed(1)},${y.toFixed(1)}`;
  return `M${place(source)}A${radius},${radius} 0 0,1 ${place(target)}`;
}

/** About the size of a label's letter. */
const [LETTER, LINE] = [5.6, 13];

/** Of labels that would cover each other at a scale, the one of the larger node stays. */
export function labelledApart(
  nodes: PlacedNode[],
  scale: number,
  radiusOf: (node: PlacedNode) => number,
): Set<PlacedNode> {
  const kept: PlacedNode[] = [];
  const cover = (one: PlacedNode, other: PlacedNode) =>
    Math.abs(one.y! + radiusOf(one) - other.y! - radiusOf(other)) * scale < LINE &&
    Math.abs(one.x! - other.x!) * scale < ((one.name.length + other.name.length) * LETTER) / 2;
  for (const node of nodes.toSorted((one, other) => radiusOf(other) - radiusOf(one)))
    if (!kept.some((other) => cover(node, other))) kept.push(node);
  return new Set(kept);
}
