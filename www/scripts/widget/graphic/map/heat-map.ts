import { platformUrl } from '@classic/shell/io/addresses';
import { fetchAnswer } from '@classic/shell/io/ask';
import { isAborted } from '@classic/shell/io/failure';
import { settings } from '@classic/shell/settings';
import { roundDegrees, toWorld, type Position } from './geography';
import type { TileOptions } from './map-service';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The folder in which the server leaves the tiles that it has drawn. */
    pathTOCSIMCACHE?: string;
  }
}

/** Its place on the world of zoom level 0, and its weight. */
export const writeHeatPoint = (position: Position, volume: number) =>
  [...toWorld(position).map((place) => roundDegrees(Math.max(0, place), 5)), volume].join('-');

/** The tiles that the server draws from a map's points, asked for one zoom level at a time. */
export class HeatMap implements TileOptions {
  readonly opacity = 0.51;
  /** By zoom level, the tiles that have a picture, as "x_y". */
  private readonly inTiles = new Map<number, Set<string>>();
  /** The zoom levels that are there or under way. */
  private readonly index = new Set<number>();

  constructor(
    private readonly graphId: string,
    /** The points, and the largest of their weights. */
    private readonly arg: string,
    private readonly maxOcc: number,
  ) {}

  /** Answers whether there are new tiles. A level that failed is asked for again the next time. */
  async request(zoom: number, signal: AbortSignal): Promise<boolean> {
    if (this.index.has(zoom)) return false;
    this.index.add(zoom);
    const id = encodeURIComponent(this.graphId);
    const body = `mod=kdbm&data=gis&action=heatmap&zoom=${zoom}&points=${this.arg}_&max=${this.maxOcc}&id=${id}&ajax=1`;
    try {
      const { YUIParam } = await fetchAnswer<{ tiles?: [x: number, y: number][] }>('mod.php', body, {
        signal,
      });
      this.inTiles.set(zoom, new Set(YUIParam.tiles?.map((tile) => tile.join('_'))));
      return true;
    } catch (error) {
      this.index.delete(zoom);
      if (isAborted(error)) return false;
      throw error;
    }
  }

  getTileUrl({ x, y }: { x: number; y: number }, zoom: number): string | null {
    if (x < 0 || !this.inTiles.get(zoom)?.has(`${x}_${y}`)) return null;
    const name = `gis_z_${zoom}_${x}_${y}_${encodeURIComponent(this.graphId)}.png`;
    return platformUrl(`${settings.pathTOCSIMCACHE ?? ''}/${name}`);
  }
}
