import { Qiv } from '@classic/page/controller';
import { T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import type { Owner } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import type { Numeric } from '@classic/widget/graphic/data';
import {
  colorOf,
  createTooltip,
  labelOf,
  positionOf,
  radiusOf,
  titleOf,
  volumeOf,
  type DataPoint,
} from './data-point';
import { areaAround, type Position } from './geography';
import { HeatMap, writeHeatPoint } from './heat-map';
import { inSlices } from './in-slices';
import {
  getMapService,
  loadMapService,
  withMapService,
  type Marker,
  type MarkerOptions,
  type ServiceMap,
} from './map-service';

declare module '@classic/page/controller' {
  interface Controller {
    /** The map graphics by their graph ids. */
    gis?: Record<string, Gis>;
  }
}

declare global {
  interface Window {
    /** Ours, as a map in a frame finds it in the page around. */
    nlyzNavigateToDocList?(url: string): void;
  }
}

/** The server sends the points, or a record that holds them. */
export type GisData = DataPoint[] | { data?: DataPoint[]; heatmap?: Flag };

export interface GisConfig extends GraphicConfig<GisData> {
  heatmap?: Flag;
  /** Pages still give these two; markers are drawn, and need neither. */
  rootPath?: string;
  GMap_qiv_level?: number;
}

/** Where the user has moved the map. */
interface MapLook {
  center: Position;
  zoom: number;
}

const loadDocumentLinks = lazy(() => import('@classic/mod/nlyz/document-links'));

/** A page that prints itself waits for the tiles, which come one after the other. */
const SETTLE_TIME = 1000;
const SINGLE_POINT_ZOOM = 2;
const HEAT_MARKER = { color: 'var(--text)', radius: 3.5 };

const toLength = (size: Numeric, unit: string) => (Number(size) ? `${size}${unit}` : String(size));

/** The places that documents speak of, as markers that lead to them, with or without a heat map below. */
export class Gis extends AbstractGraphic<GisData> {
  map: ServiceMap | null = null;
  private points: DataPoint[];
  private mostVolume = 0;
  private heatmap: boolean;
  private notice?: HTMLElement;
  private heat?: { tiles: HeatMap; redraw(): void };
  /** Of the drawing: what the map is made in, and what it ends with. */
  private frame?: HTMLElement;
  private owner!: Owner;

  constructor(cfg: GisConfig) {
    super({ ...cfg, height: cfg.height || '800', width: cfg.width || '100' }, 'Gis');
    this.noDataLabel = T('no_gis_data');
    this.heatmap = isOn(cfg.heatmap);
    this.points = [];
    this.applyConfig(this.getData());
    (Qiv.gis ??= {})[this.getId()] = this;
    // Not before the fields of a subclass are there.
    queueMicrotask(() => this.loadSynchronouslyGmapAndGraph());
  }

  /** The service and the data are asked for side by side; `render` waits for the service. */
  loadSynchronouslyGmapAndGraph(): void {
    if (this.url || this.hasData()) loadMapService().catch(() => {});
    this.loadGraph();
  }

  setData(data: GisData | undefined): void {
    super.setData(data);
    this.applyConfig(data);
  }

  /** Takes the graph data of an answer. */
  applyConfig(data: GisData | undefined): void {
    const { data: points = [], heatmap = this.heatmap } = Array.isArray(data) ? { data } : (data ?? {});
    this.points = points;
    this.heatmap = isOn(heatmap);
    this.mostVolume = points.reduce((most, point) => Math.max(most, volumeOf(point)), 0);
  }

  isHeatMapMode(): boolean {
    return this.heatmap;
  }

  /** It shows with the next drawing. */
  setHeatMapMode(isOnNow: Flag): void {
    this.heatmap = isOn(isOnNow);
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const frame = createNode(html`<div class="gis-graphic"></div>`);
    frame.style.width = toLength(this.width, Number(this.width) > 100 ? 'px' : '%');
    frame.style.setProperty('--gis-height', toLength(this.height, 'px'));
    showFragment(drawing.node, frame);
    this.frame = frame;
    this.owner = drawing.owner;
    withMapService(frame, drawing.owner.signal, () => {
      this.createMap();
      drawing.owner.later(SETTLE_TIME, () => super.render());
    });
  }

  createMap(): void {
    const { frame, owner } = this;
    const map = frame && getMapService()?.createMap(frame, owner.signal);
    if (!map) return;
    this.map = map;
    (Qiv.gis ??= {})[this.getId()] = this;
    this.notice = createNode(html`<p class="gis-map__notice" role="status"></p>`);
    owner.onEnd(() => {
      this.map = null;
      this.heat = undefined;
      if (Qiv.gis?.[this.getId()] === this) delete Qiv.gis[this.getId()];
    });
    const look = this.takeLook() as MapLook | undefined;
    if (look) map.setCenter(look.center, look.zoom);
    else this.fitBounds();
    map.onMove((center, zoom) => this.keepLook({ center, zoom } satisfies MapLook));
    this.addInitialPoints(owner);
    map.addControl(this.notice);
    if (this.heatmap) this.createHeatMap();
    map.onZoom(() => void this.createHeatMapTiles());
  }

  /** Sets the view from the points. */
  fitBounds(): void {
    const positions = this.points.flatMap((point) => positionOf(point) ?? []);
    if (positions.length === 1) this.map?.setCenter(positions[0]!, SINGLE_POINT_ZOOM);
    else this.map?.fitBounds(areaAround(positions));
  }

  /** A point without a location is left off the map. */
  addPoint(point: DataPoint): void {
    const position = positionOf(point);
    if (!position) return;
    const title = titleOf(point);
    const look = this.heatmap
      ? HEAT_MARKER
      : { color: colorOf(point), radius: radiusOf(point, this.mostVolume) };
    const name = Number(point.volume) ? `${labelOf(point)}, ${title}` : labelOf(point);
    this.addMarker({ position, title, name, ...look }, () =>
      createTooltip(point, (target) => this.openDocuments(target)),
    );
  }

  /** Lays the server's tiles over the map that is drawn. */
  createHeatMap(): void {
    if (!this.map) return;
    const tiles = this.createOptionsForHeatMap();
    this.heat = { tiles, redraw: this.map.addTiles(tiles) };
    void this.createHeatMapTiles();
  }

  createOptionsForHeatMap(): HeatMap {
    return new HeatMap(this.getId(), this.createArgForHeatMap(), this.mostVolume);
  }

  /** The points as the server reads them. */
  createArgForHeatMap(): string {
    return this.points
      .flatMap((point) => {
        const position = positionOf(point);
        return position ? writeHeatPoint(position, volumeOf(point)) : [];
      })
      .join('_');
  }

  /** Asks for the tiles of the zoom level that is shown, unless they are there. */
  async createHeatMapTiles(): Promise<void> {
    const { heat, map, owner } = this;
    if (!heat || !map) return;
    try {
      if (await heat.tiles.request(map.getZoom(), owner.signal)) heat.redraw();
      this.tell('');
    } catch {
      this.tell(T('geo_heat_failed'));
    }
  }

  protected hasData(): boolean {
    return this.points.some(positionOf);
  }

  protected getPoints(): DataPoint[] {
    return this.points;
  }

  /** The largest first: smaller ones lie on top of them, and the keyboard comes to them first. */
  protected addInitialPoints(owner: Owner): void {
    const points = this.points.toSorted((one, other) => volumeOf(other) - volumeOf(one));
    inSlices(points, owner, (point) => this.addPoint(point));
  }

  /** Its tooltip opens under the pointer; a click or Enter also leads into it. */
  protected addMarker(options: MarkerOptions, tooltip: () => HTMLElement): Marker {
    const map = this.map!;
    const marker = map.addMarker({
      ...options,
      onHover: () => map.openTooltip(marker, tooltip(), false),
      onClick() {
        const content = tooltip();
        map.openTooltip(marker, content, true);
        content.querySelector<HTMLElement>('button, a')?.focus({ preventScroll: true });
      },
    });
    return marker;
  }

  /** Says on the map what went wrong; an empty text takes that away. */
  protected tell(text: string): void {
    this.notice?.replaceChildren(text);
  }

  private openDocuments(target: string): void {
    const inParent = this.isInPopup() && window.parent.nlyzNavigateToDocList;
    if (inParent) inParent(target);
    else loadDocumentLinks().then(({ nlyzNavigateToDocList }) => nlyzNavigateToDocList(target), console.warn);
  }
}
