import type { User } from '../data/types';
import { png } from './png';

/** On the world of zoom level 0, with its share of the largest volume. */
interface HeatPoint {
  x: number;
  y: number;
  weight: number;
}

const TILE = 256;
/** How far a point glows, in pixels. */
const REACH = 44;
/** From cold to hot. */
const RAMP = [
  [255, 214, 80],
  [245, 130, 20],
  [190, 20, 20],
];

/** The points of each person's maps, by graph id. A tile is drawn when it is asked for. */
const maps = new WeakMap<User, Map<string, HeatPoint[]>>();

/** Keeps the points of a map, given as "x-y-volume_…", and answers the tiles that they reach at a zoom level. */
export function prepareHeat(user: User, id: string, text: string, most: number, zoom: number): number[][] {
  const points = text
    .split('_')
    .map((point) => point.split('-').map(Number))
    .filter((numbers) => numbers.length === 3 && numbers.every(Number.isFinite))
    .map(([x, y, volume]) => ({ x: x!, y: y!, weight: Math.sqrt(volume! / Math.max(1, most)) }));
  maps.set(user, (maps.get(user) ?? new Map()).set(id, points));
  const reached = (place: number) =>
    [-REACH, REACH]
      .map((step) => Math.floor((place * 2 ** zoom + step) / TILE))
      .filter((tile) => tile >= 0 && tile < 2 ** zoom);
  const tiles = points.flatMap(({ x, y }) =>
    reached(x).flatMap((left) => reached(y).map((top) => `${left},${top}`)),
  );
  return [...new Set(tiles)].map((tile) => tile.split(',').map(Number));
}

function colorOf(heat: number): number[] {
  const at = Math.min(0.999, heat) * (RAMP.length - 1);
  const [from, to] = [RAMP[Math.floor(at)]!, RAMP[Math.floor(at) + 1]!];
  return [...from.map((value, index) => value + (to[index]! - value) * (at % 1)), Math.min(255, heat * 900)];
}

export function drawHeatTile(user: User, id: string, zoom: number, left: number, top: number) {
  const points = maps.get(user)?.get(id);
  if (!points) return undefined;
  const heat = new Float32Array(TILE * TILE);
  for (const { weight, ...point } of points) {
    const [middleX, middleY] = [point.x * 2 ** zoom - left * TILE, point.y * 2 ** zoom - top * TILE];
    for (let y = Math.max(0, Math.ceil(middleY - REACH)); y < Math.min(TILE, middleY + REACH); y++) {
      for (let x = Math.max(0, Math.ceil(middleX - REACH)); x < Math.min(TILE, middleX + REACH); x++) {
        const nearness = Math.max(0, 1 - ((x - middleX) ** 2 + (y - middleY) ** 2) / REACH ** 2);
        heat[y * TILE + x]! += weight * nearness ** 3;
      }
    }
  }
  return png(TILE, (x, y) => colorOf(heat[y * TILE + x]!));
}
