import sheet from 'leaflet/dist/leaflet.css?inline';
import type { MapService } from '@classic/widget/graphic/map/map-service';
import { LeafletServiceMap } from './map';
import { AreaRectangle } from './rectangle';

// In the layer of the component kit, so that our own sheets win.
document.head.append(Object.assign(document.createElement('style'), { textContent: `@layer kit{${sheet}}` }));

const service: MapService = {
  createMap: (element, signal) => new LeafletServiceMap(element, signal),
  createRectangle: (area, onChange) => new AreaRectangle(area, onChange),
};

export default service;
