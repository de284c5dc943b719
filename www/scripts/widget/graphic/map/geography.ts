import { plainDecimal } from '@/lib/numbers';

/** In degrees. */
export interface Position {
  lat: number;
  lng: number;
}

/** A rectangle by its edges, in degrees. */
export interface Area {
  north: number;
  south: number;
  east: number;
  west: number;
}

export const EDGES = ['north', 'south', 'east', 'west'] as const;

/** The side of a tile in pixels, and so of the whole world at zoom level 0. */
export const TILE_SIZE = 256;

/** Beyond this latitude the square world of web maps has ended. */
const LAST_LATITUDE = 85.0511;

/** Where a position lies on the world of zoom level 0. */
export function toWorld({ lat, lng }: Position): [x: number, y: number] {
  const angle = (Math.max(-LAST_LATITUDE, Math.min(LAST_LATITUDE, lat)) * Math.PI) / 180;
  const height = Math.log(Math.tan(Math.PI / 4 + angle / 2)) / (2 * Math.PI);
  return [TILE_SIZE * (0.5 + lng / 360), TILE_SIZE * (0.5 - height)];
}

/** The smallest area that holds what an area held, and a position. */
export const widen = (area: Area | undefined, { lat, lng }: Position): Area => ({
  north: Math.max(lat, area?.north ?? lat),
  south: Math.min(lat, area?.south ?? lat),
  east: Math.max(lng, area?.east ?? lng),
  west: Math.min(lng, area?.west ?? lng),
});

export const areaAround = (positions: readonly Position[]) =>
  positions.reduce<Area | undefined>(widen, undefined);

export const middleOf = ({ north, south, east, west }: Area): Position => ({
  lat: (north + south) / 2,
  lng: (west + east) / 2,
});

/** A position from what the server or a form gives; none where a coordinate is missing. */
export function readPosition(latitude: unknown, longitude: unknown): Position | undefined {
  const [lat, lng] = [latitude, longitude].map((value) =>
    typeof value === 'string' ? Number.parseFloat(plainDecimal(value)) : value,
  );
  return typeof lat === 'number' && typeof lng === 'number' && Number.isFinite(lat + lng)
    ? { lat, lng }
    : undefined;
}

/** Seven decimals tell a centimetre: what follows is noise. */
export const roundDegrees = (degrees: number, decimals = 7) => Number(degrees.toFixed(decimals));
