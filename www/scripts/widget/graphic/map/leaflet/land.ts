import { settings } from '@classic/shell/settings';
import { polygonsOf, readCountries } from '@/corvex/components/map/countries';
import { toWorld } from '@classic/widget/graphic/map/geography';

type Point = [x: number, y: number];
type Box = [left: number, top: number, right: number, bottom: number];

/** One piece of a country, on the world of zoom level 0. */
export interface Island {
  path: Path2D;
  box: Box;
}

/** Where a country's name stands, and how much land lies around it. */
export interface NamePlace {
  name: string;
  at: Point;
  room: number;
}

export interface Land {
  islands: Island[];
  names: NamePlace[];
}

function boxOf(ring: Point[]): Box {
  const box: Box = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [x, y] of ring) {
    box[0] = Math.min(box[0], x);
    box[1] = Math.min(box[1], y);
    box[2] = Math.max(box[2], x);
    box[3] = Math.max(box[3], y);
  }
  return box;
}

/** The surface of an outline, and its centre of gravity. */
function measure(ring: Point[]): { surface: number; at: Point } {
  let [twice, x, y] = [0, 0, 0];
  for (const [index, [x1, y1]] of ring.entries()) {
    const [x2, y2] = ring[index + 1] ?? ring[0]!;
    const cross = x1 * y2 - x2 * y1;
    twice += cross;
    x += (x1 + x2) * cross;
    y += (y1 + y2) * cross;
  }
  return { surface: Math.abs(twice / 2), at: [x / (3 * twice), y / (3 * twice)] };
}

/** So many milliseconds of work at a time leave the page answerable. */
const SLICE = 15;
const breathe = () => new Promise((resolve) => setTimeout(resolve));

/** The countries of an atlas, ready to be drawn at any zoom level. */
export async function readLand(topology: string): Promise<Land> {
  const land: Land = { islands: [], names: [] };
  // Not in the task that has loaded the atlas, or that makes the map.
  await breathe();
  const regions = new Intl.DisplayNames(settings.lang ?? 'en', { type: 'region', style: 'short' });
  let since = performance.now();
  for (const { geometry, properties } of readCountries(topology)) {
    if (performance.now() - since > SLICE) {
      await breathe();
      since = performance.now();
    }
    const shores = polygonsOf(geometry).map((polygon) => {
      const rings = polygon.map((ring) => ring.map(([lng = 0, lat = 0]) => toWorld({ lat, lng })));
      const path = new Path2D();
      for (const ring of rings) {
        path.moveTo(...ring[0]!);
        for (const [x, y] of ring) path.lineTo(x, y);
      }
      land.islands.push({ path, box: boxOf(rings[0]!) });
      return measure(rings[0]!);
    });
    const [main] = shores.toSorted((one, other) => other.surface - one.surface);
    const name = properties.iso_a2 && regions.of(properties.iso_a2);
    if (main && name) land.names.push({ name, at: main.at, room: Math.sqrt(main.surface) });
  }
  return land;
}
