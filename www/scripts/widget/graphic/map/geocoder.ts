import { platformUrl } from '@classic/shell/io/addresses';
import { settings } from '@classic/shell/settings';
import { ask } from '@/lib/server';
import type { Area, Position } from './geography';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Where places are looked up. */
    QIV_GEOCODER_URL?: string;
  }
}

export interface FoundPlace {
  formatted_address: string;
  location: Position;
  /** What a map shows of it. */
  viewport?: Area;
}

export interface GeocoderAnswer {
  /** "OK", or why there are no results. */
  status: string;
  /** The best one first. */
  results: FoundPlace[];
}

/** The status of a lookup that worked, and found nothing. */
const NOTHING_FOUND = 'ZERO_RESULTS';

const TIME_LIMIT = 15_000;

export const hasGeocoder = () => Boolean(settings.QIV_GEOCODER_URL);

/** Looks up a name or a position. It never rejects: the status tells. */
export async function lookUp(what: string | Position, language = settings.lang): Promise<GeocoderAnswer> {
  const { QIV_GEOCODER_URL: address, QIV_GEOLOCALIZED_API_KEY: key = '' } = settings;
  if (!address) return { status: NOTHING_FOUND, results: [] };
  try {
    const url = platformUrl(address.replace('{key}', encodeURIComponent(key)));
    const place = typeof what === 'string' ? { address: what } : { latlng: `${what.lat},${what.lng}` };
    const { status = 'UNKNOWN_ERROR', results = [] } = await ask<Partial<GeocoderAnswer>>(url, {
      data: { ...place, language },
      signal: AbortSignal.timeout(TIME_LIMIT),
    });
    return { status, results: status === 'OK' ? results : [] };
  } catch {
    return { status: 'ERROR', results: [] };
  }
}

export const hasFailed = ({ status }: GeocoderAnswer) => status !== 'OK' && status !== NOTHING_FOUND;
