/*
 * Publishes the map classes and geocoding helpers after the lab tools unit, and adds the map
 * service loader to its default export.
 */
import './qivLabTools';
import { publish } from '@classic/shell/publish';
import { GenericGis } from '@classic/widget/graphic/map/generic-gis';
import { Gis } from '@classic/widget/graphic/map/gis';
import { GetGisApi } from '@classic/widget/graphic/map/gis-api';
import { loadMapService } from '@classic/widget/graphic/map/map-service';
import {
  createToggleGIS,
  GisGeoCoding,
  validateLocalizationMark,
  validateNameMark,
} from '@classic/widget/graphic/map/gis-geocoding';

const published = publish({
  GenericGis,
  GetGisApi,
  Gis,
  GisGeoCoding,
  createToggleGIS,
  validateLocalizationMark,
  validateNameMark,
});

// A page that is to be printed waits for the service.
export default { ...published, loadMapService };
