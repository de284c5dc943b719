import { lookUp } from './geocoder';
import { GoogleGis } from './google-gis';
import { loadMapService } from './map-service';
import type { MarkerPoint } from './marker-points';

/** Draws points that are known by their position alone. Their names follow; that of a single one shows by itself. */
export function showNamedPlaces(anchor: string, points: MarkerPoint[], height?: number): void {
  const map = new GoogleGis({ height });
  map.render(anchor, points);
  for (const point of points)
    Promise.all([lookUp(point), loadMapService()]).then(
      ([{ results }]) => {
        point.place = results[0]?.formatted_address;
        if (points.length === 1) map.displayTooltip(point);
      },
      () => {
        // The map itself tells that it couldn't be loaded.
      },
    );
}
