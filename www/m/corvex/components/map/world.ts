import { MapChart, ScatterChart } from 'echarts/charts';
import { GeoComponent } from 'echarts/components';
import { registerMap, use } from 'echarts/core';
import type { FeatureCollection, Geometry, Position } from 'geojson';
import { feature } from 'topojson-client';
import type { GeometryCollection, Topology } from 'topojson-specification';
import topology from 'world-atlas/countries-110m.json?raw';

use([MapChart, ScatterChart, GeoComponent]);

/** The shapes know a country by its number; its two letters are the region that this number stands for. */
function codeOf(id: string | number | undefined): string {
  if (id === undefined) return '';
  const [locale = ''] = Intl.getCanonicalLocales(`und-${String(id).padStart(3, '0')}`);
  return locale.slice(4);
}

const world = JSON.parse(topology) as Topology<{ countries: GeometryCollection<{ name: string }> }>;
const countries = feature(world, world.objects.countries) as FeatureCollection<
  Geometry,
  { name: string; iso_a2?: string }
>;
/** Draws a shape that reaches over the edge of the map beyond it, instead of right across the map. */
function joinRing(ring: Position[]): void {
  const reachesOver = ring.some(([x = 0], index) => Math.abs(x - (ring[index + 1]?.[0] ?? x)) > 180);
  if (!reachesOver) return;
  for (const position of ring) if (position[0]! < 0) position[0]! += 360;
}

for (const { id, geometry, properties } of countries.features) {
  properties.iso_a2 = codeOf(id);
  if (geometry.type === 'Polygon') geometry.coordinates.forEach(joinRing);
  if (geometry.type === 'MultiPolygon') geometry.coordinates.flat().forEach(joinRing);
}
// Nobody does business there, and it would take a quarter of the map.
countries.features = countries.features.filter(({ properties }) => properties.iso_a2 !== 'AQ');

registerMap('world', countries as Parameters<typeof registerMap>[1]);

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const degrees = (angle: number) => (angle * 180) / Math.PI;

/** How web maps are drawn: Europe isn't squeezed, and directions are right. */
export const mercator = {
  project: ([longitude = 0, latitude = 0]: number[]) => [
    radians(longitude),
    -Math.log(Math.tan(Math.PI / 4 + radians(latitude) / 2)),
  ],
  unproject: ([x = 0, y = 0]: number[]) => [degrees(x), degrees(2 * Math.atan(Math.exp(-y)) - Math.PI / 2)],
};
