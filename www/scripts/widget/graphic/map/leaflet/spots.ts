import type { Map as LeafletMap } from 'leaflet';
import type { MarkerOptions } from '@classic/widget/graphic/map/map-service';

/** A marker as it is drawn. */
export interface Spot {
  options: MarkerOptions;
  radius: number;
  /** Colours that a canvas knows. */
  fill: string;
  rim: string;
  opacity: number;
}

export const FILL = 0.85;
export const RIM = 1.5;

/** Copying a small picture is many times faster than drawing a circle. */
export class Stamps {
  private readonly known = new Map<string, HTMLCanvasElement>();

  constructor(private readonly density: number) {}

  /** On a canvas that lies over the whole map, `density` times as fine. */
  paint(context: CanvasRenderingContext2D, map: LeafletMap, spots: Iterable<Spot>): void {
    for (const spot of spots) {
      const { x, y } = map.latLngToContainerPoint(spot.options.position);
      const stamp = this.stampOf(spot);
      context.globalAlpha = spot.opacity;
      context.drawImage(
        stamp,
        Math.round(x * this.density - stamp.width / 2),
        Math.round(y * this.density - stamp.width / 2),
      );
    }
  }

  private stampOf({ radius, fill, rim }: Spot): HTMLCanvasElement {
    const size = Math.round(radius * this.density);
    const key = `${size} ${fill}`;
    let stamp = this.known.get(key);
    if (stamp) return stamp;
    const middle = size + Math.ceil(RIM * this.density);
    stamp = Object.assign(document.createElement('canvas'), { width: 2 * middle, height: 2 * middle });
    const context = stamp.getContext('2d')!;
    Object.assign(context, {
      fillStyle: fill,
      strokeStyle: rim,
      lineWidth: RIM * this.density,
      globalAlpha: FILL,
    });
    context.arc(middle, middle, size, 0, 2 * Math.PI);
    context.fill();
    context.globalAlpha = 1;
    context.stroke();
    this.known.set(key, stamp);
    return stamp;
  }
}
