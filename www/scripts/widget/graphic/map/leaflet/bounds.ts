/*
 * Converts between areas with four named edges and Leaflet's bounds; only the way back clamps, to
 * 90 degrees of latitude and 180 of longitude.
 */
import { LatLngBounds } from 'leaflet';
import type { Area } from '@classic/widget/graphic/map/geography';

export const toBounds = ({ north, south, east, west }: Area) =>
  new LatLngBounds([south, west], [north, east]);

const within = (degrees: number, limit: number) => Math.max(-limit, Math.min(limit, degrees));

/** A map can show more than the world has. */
export const toArea = (bounds: LatLngBounds): Area => ({
  north: within(bounds.getNorth(), 90),
  south: within(bounds.getSouth(), 90),
  east: within(bounds.getEast(), 180),
  west: within(bounds.getWest(), 180),
});
