/*
 * Publishes GoogleGis and the marker id parser after the generic map unit it builds upon.
 */
import './qivGIS';
import { publish } from '@classic/shell/publish';
import { GoogleGis } from '@classic/widget/graphic/map/google-gis';
import { getIntArrayFromIdsString } from '@classic/widget/graphic/map/marker-points';

export default publish({ GoogleGis, getIntArrayFromIdsString });
