/*
 * Registers the country shapes as 'world' when the module is first imported, and supplies the
 * projection. Map views await this import before they draw, since the kit must know the map by
 * then.
 */
import { MapChart, ScatterChart } from 'echarts/charts';
import { GeoComponent } from 'echarts/components';
import { registerMap, use } from 'echarts/core';
import topology from 'world-atlas/countries-110m.json?raw';
import { readCountries } from './countries';

use([MapChart, ScatterChart, GeoComponent]);

const countries = { type: 'FeatureCollection', features: [...readCountries(topology)] };
registerMap('world', countries as Parameters<typeof registerMap>[1]);

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const degrees = (angle: number) => (angle * 180) / Math.PI;

/** How web maps are drawn: Europe isn't squeezed, and directions are right. */
export const mercator = {
  // The minus turns north upwards, as y grows downwards on a screen; the equator gives 0.
  project: ([longitude = 0, latitude = 0]: number[]) => [
    radians(longitude),
    -Math.log(Math.tan(Math.PI / 4 + radians(latitude) / 2)),
  ],
  // Undoes project step by step, so both must change together.
  unproject: ([x = 0, y = 0]: number[]) => [degrees(x), degrees(2 * Math.atan(Math.exp(-y)) - Math.PI / 2)],
};
