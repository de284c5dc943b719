import type { Feature, Geometry, Position } from 'geojson';
import { feature } from 'topojson-client';
import type { GeometryCollection, Topology } from 'topojson-specification';

type Country = Feature<Geometry, { name: string; iso_a2?: string }>;

/** The shapes know a country by its number; its two letters are the region that this number stands for. */
function codeOf(id: string | number | undefined): string {
  if (id === undefined) return '';
  const [locale = ''] = Intl.getCanonicalLocales(`und-${String(id).padStart(3, '0')}`);
  return locale.slice(4);
}

/** Draws a shape that reaches over the edge of the map beyond it, instead of right across the map. */
function joinRing(ring: Position[]): void {
  const reachesOver = ring.some(([x = 0], index) => Math.abs(x - (ring[index + 1]?.[0] ?? x)) > 180);
  if (!reachesOver) return;
  for (const position of ring) if (position[0]! < 0) position[0]! += 360;
}

/** The outlines of a shape, by island; the first of each is its shore, the others are holes. */
export function polygonsOf(geometry: Geometry): Position[][][] {
  if (geometry.type === 'Polygon') return [geometry.coordinates];
  return geometry.type === 'MultiPolygon' ? geometry.coordinates : [];
}

/** The countries of one of the atlas's files, each made when it is asked for. */
export function* readCountries(topology: string): Generator<Country> {
  const world = JSON.parse(topology) as Topology<{ countries: GeometryCollection<{ name: string }> }>;
  for (const shape of world.objects.countries.geometries) {
    const country = feature(world, shape) as Country;
    country.properties.iso_a2 = codeOf(country.id);
    polygonsOf(country.geometry).flat().forEach(joinRing);
    // Nobody does business there, and it would take a quarter of the map.
    if (country.properties.iso_a2 !== 'AQ') yield country;
  }
}
