import { publish } from '@classic/shell/publish';
import { GenericGis } from '@classic/widget/graphic/map/generic-gis';
import { Gis } from '@classic/widget/graphic/map/gis';
import { GetGisApi } from '@classic/widget/graphic/map/gis-api';
import {
  createToggleGIS,
  GisGeoCoding,
  validateLocalizationMark,
  validateNameMark,
} from '@classic/widget/graphic/map/gis-geocoding';

export default publish({
  GenericGis,
  GetGisApi,
  Gis,
  GisGeoCoding,
  createToggleGIS,
  validateLocalizationMark,
  validateNameMark,
});
