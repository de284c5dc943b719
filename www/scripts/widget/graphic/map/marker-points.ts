import type { Markup } from '@classic/shell/markup/fragments';
import type { Position } from './geography';

/** What a marker stands for. */
export interface MarkerPoint extends Position {
  /** Of the item behind it; those of merged items are joined by ",". */
  id?: number | string;
  /** The content of its tooltip. */
  infos?: Markup;
  place?: string;
  /** Whatever its markers are filtered by. */
  [field: string]: unknown;
}

const keyOf = ({ lat, lng }: Position) => `${lat},${lng}`;

/** One point for each position, with the ids of all that lie there. */
export function mergePoints(points: readonly MarkerPoint[]): MarkerPoint[] {
  const kept = new Map<string, MarkerPoint>();
  for (const point of points) {
    const first = kept.get(keyOf(point));
    if (!first) kept.set(keyOf(point), { ...point });
    else if (first.id != null && point.id != null) first.id = `${first.id},${point.id}`;
  }
  return [...kept.values()];
}

/** At most a ten-thousandth of a degree, either way. */
const offset = () => (Math.random() - 0.5) / 5000;

/** Moves points that would hide an earlier one by a few metres. */
export function spreadPoints(points: readonly MarkerPoint[]): MarkerPoint[] {
  const taken = new Set<string>();
  return points.map((point) => {
    const placed = taken.has(keyOf(point))
      ? { ...point, lat: point.lat + offset(), lng: point.lng + offset() }
      : point;
    taken.add(keyOf(placed));
    return placed;
  });
}

export const getIntArrayFromIdsString = (ids: MarkerPoint['id']): number[] =>
  String(ids ?? '')
    .split(',')
    .map((id) => Number.parseInt(id, 10))
    .filter(Number.isInteger);
