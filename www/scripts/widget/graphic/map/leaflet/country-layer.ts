import { GridLayer, type Coords } from 'leaflet';
import coarse from 'world-atlas/countries-110m.json?raw';
import { lazy } from '@/lib/lazy';
import { TILE_SIZE } from '@classic/widget/graphic/map/geography';
import { readLand, type Land } from './land';

const loadFineAtlas = lazy(() => import('world-atlas/countries-50m.json?raw'));

/** From this zoom level on the coarse shores look like what they are. */
const FINE_FROM = 4;
const FONT_SIZE = 11;

let coarseLand: Promise<Land> | undefined;
let fineLand: Promise<Land> | undefined;

/** The countries that we ship, drawn tile by tile: a map that needs no other server. */
export class CountryLayer extends GridLayer {
  private land?: Land;
  /** By how much the map enlarges the tiles of its zoom level. */
  private enlarged = 1;
  private isFine = false;
  private readonly waiting = new Map<HTMLCanvasElement, Coords>();

  /** `token` answers the value of a style's custom property. */
  constructor(private readonly token: (name: string) => string) {
    super({
      noWrap: true,
      bounds: [
        [-85, -180],
        [85, 180],
      ],
    });
    void (coarseLand ??= readLand(coarse)).then((land) => this.take(this.land ?? land));
  }

  protected createTile(tile: Coords): HTMLElement {
    if (tile.z >= FINE_FROM) this.refine();
    this.enlarged = 2 ** (this._map.getZoom() - tile.z);
    const density = Math.min(2, window.devicePixelRatio) * Math.max(1, this.enlarged);
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = Math.round(TILE_SIZE * density);
    if (this.land) this.drawSoon(canvas, tile);
    return canvas;
  }

  private drawSoon(canvas: HTMLCanvasElement, tile: Coords): void {
    if (this.waiting.size === 0) requestAnimationFrame(() => this.drawNext());
    this.waiting.set(canvas, tile);
  }

  /** One to a frame: fine shores take long to paint. Tiles that have left the map meanwhile are skipped. */
  private drawNext(): void {
    let hasDrawn = false;
    for (const [canvas, tile] of this.waiting) {
      if (hasDrawn) return void requestAnimationFrame(() => this.drawNext());
      this.waiting.delete(canvas);
      const context = canvas.isConnected && canvas.getContext('2d');
      if (!context) continue;
      hasDrawn = true;
      context.scale(canvas.width / TILE_SIZE, canvas.width / TILE_SIZE);
      context.translate(-tile.x * TILE_SIZE, -tile.y * TILE_SIZE);
      this.drawShores(context, tile);
      this.drawNames(context, tile);
    }
  }

  private take(land: Land): void {
    this.land = land;
    this.redraw();
  }

  /** Where the fine shores can't be had, the coarse ones stay. */
  private refine(): void {
    if (this.isFine) return;
    this.isFine = true;
    (fineLand ??= loadFineAtlas().then(readLand)).then(
      (land) => this.take(land),
      () => (fineLand = undefined),
    );
  }

  private drawShores(context: CanvasRenderingContext2D, { x, y, z }: Coords): void {
    const scale = 2 ** z;
    const side = TILE_SIZE / scale;
    context.save();
    context.scale(scale, scale);
    Object.assign(context, {
      fillStyle: this.token('--map-land'),
      strokeStyle: this.token('--map-border'),
      lineWidth: 0.75 / scale / this.enlarged,
      lineJoin: 'round',
    });
    // What reaches over the world's right edge comes in again at its left one.
    for (const shift of [0, TILE_SIZE]) {
      const [left, top] = [x * side + shift, y * side];
      context.translate(-shift, 0);
      for (const { path, box } of this.land!.islands) {
        if (box[0] > left + side || box[2] < left || box[1] > top + side || box[3] < top) continue;
        context.fill(path, 'evenodd');
        context.stroke(path);
      }
    }
    context.restore();
  }

  /** A name is written once its country has room for it. One on the edge of a tile is written on both. */
  private drawNames(context: CanvasRenderingContext2D, { x, y, z }: Coords): void {
    const scale = 2 ** z;
    const fontSize = FONT_SIZE / this.enlarged;
    Object.assign(context, {
      font: `${fontSize}px ${this.token('--sans')}`,
      fillStyle: this.token('--text-3'),
      textAlign: 'center',
      textBaseline: 'middle',
    });
    const isNear = (position: number, tile: number) => Math.abs(position / TILE_SIZE - tile - 0.5) < 1;
    for (const { name, at, room } of this.land!.names) {
      const [left, top] = [at[0] * scale, at[1] * scale];
      if (!isNear(left, x) || !isNear(top, y) || room * scale < 3 * fontSize) continue;
      if (context.measureText(name).width < room * scale) context.fillText(name, left, top);
    }
  }
}
