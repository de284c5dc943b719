/*
 * Registers MyGeoTwitterWidget and publishes it under the same name, after the map, lab and space
 * widget units.
 */
import './qivGoogleGIS';
import './qivLabTools';
import './qivSpaceWidget';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { MyGeoTwitterWidget } from '@classic/space/kinds/lab/geo-posts';

addWidgetKinds({ MyGeoTwitterWidget });

export default publish({ MyGeoTwitterWidget });
