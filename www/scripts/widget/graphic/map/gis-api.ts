import { GenericGis, type GisOptions } from './generic-gis';
import { GoogleGis } from './google-gis';

/** A map by the name of its service. One of an unknown service draws nothing, but has the form of the area. */
export function GetGisApi(api?: string | null, options?: GisOptions): GenericGis {
  return (api ?? 'gmaps') === 'gmaps' ? new GoogleGis(options) : new GenericGis(options);
}
