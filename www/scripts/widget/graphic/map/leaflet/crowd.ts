/*
 * Paints spots on a single canvas in Leaflet's overlay pane and finds the one at a given point.
 * Adding, removing and the end of a move all lead to repaint, which queues one begin; that fits
 * the canvas to the view and passes the visible spots to paint, batch by batch. The frame field
 * holds whichever step is queued, so a new repaint cancels a painting still under way.
 */
import { DomUtil, type Map as LeafletMap, type Point } from 'leaflet';
import { Stamps, type Spot } from './spots';

/** So many are painted for each frame of the screen. */
const BATCH = 300;

/** Markers by the thousand, on one canvas. */
export class Crowd {
  private readonly spots = new Set<Spot>();
  private readonly canvas = DomUtil.create('canvas', 'gis-map__crowd');
  private readonly density = Math.min(2, window.devicePixelRatio);
  private readonly stamps = new Stamps(this.density);
  private frame = 0;
  private isStale = false;

  constructor(private readonly map: LeafletMap) {
    map.getPane('overlayPane')!.append(this.canvas);
    map.on({ moveend: () => this.repaint(), unload: () => cancelAnimationFrame(this.frame) });
  }

  add(spot: Spot): void {
    this.spots.add(spot);
    this.repaint();
  }

  remove(spot: Spot): void {
    this.spots.delete(spot);
    this.repaint();
  }

  /** The topmost one at a point of the map's element. */
  findAt(point: Point): Spot | undefined {
    return [...this.spots].findLast(
      ({ options, radius }) =>
        this.map.latLngToContainerPoint(options.position).distanceTo(point) <= radius + 1,
    );
  }

  /** Once, however often it is asked for until the next frame. */
  repaint(): void {
    if (this.isStale) return;
    this.isStale = true;
    this.map.getContainer().ariaBusy = 'true';
    cancelAnimationFrame(this.frame);
    this.frame = requestAnimationFrame(() => this.begin());
  }

  private begin(): void {
    const { canvas, map, density } = this;
    const { x, y } = map.getSize();
    this.isStale = false;
    // Assigning a canvas its width or height also clears it, even if the size stays the same.
    Object.assign(canvas, { width: x * density, height: y * density });
    Object.assign(canvas.style, { width: `${x}px`, height: `${y}px` });
    DomUtil.setPosition(canvas, map.containerPointToLayerPoint([0, 0]));
    // The margin of 5% keeps spots whose centre lies just outside but whose rim reaches in.
    const view = map.getBounds().pad(0.05);
    this.paint([...this.spots].filter(({ options }) => view.contains(options.position)));
  }

  private paint(waiting: Spot[]): void {
    // With 700 spots, splice takes 300, 300 and 100 over three frames.
    this.stamps.paint(this.canvas.getContext('2d')!, this.map, waiting.splice(0, BATCH));
    if (waiting.length > 0) this.frame = requestAnimationFrame(() => this.paint(waiting));
    else this.map.getContainer().ariaBusy = 'false';
  }
}
