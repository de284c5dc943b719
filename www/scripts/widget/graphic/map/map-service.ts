/* All that the maps need of whatever draws them. `leaflet/` fills it. */
import { hub } from '@classic/shell/hub';
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { showFailure, showWaiting } from '@classic/shell/markup/waiting';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Area, Position } from './geography';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The address of a tile, with "{z}", "{x}", "{y}" and "{key}". Without one, maps draw the countries themselves. */
    QIV_MAP_TILES_URL?: string;
    /** Whom those tiles are owed to, as markup. */
    QIV_MAP_ATTRIBUTION?: string;
    /** What stands for "{key}" in the addresses of tiles and of the geocoder. */
    QIV_GEOLOCALIZED_API_KEY?: string;
  }
}

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    [MAP_LOADED]: [];
  }
}

export interface MarkerOptions {
  position: Position;
  /** What it stands for, for those who can't see it. */
  name: string;
  /** Shown while the pointer rests on it. */
  title?: string;
  /** Any colour of CSS, tokens too. */
  color?: string;
  /** In pixels. */
  radius?: number;
  /** By pointer or keyboard. */
  onClick?(): void;
  onHover?(): void;
}

export interface Marker {
  readonly position: Position;
  setOpacity(opacity: number): void;
  remove(): void;
}

/** It outlives the maps that it is shown on. */
export interface Rectangle {
  getBounds(): Area;
  setBounds(area: Area): void;
  /** Whether the user can move and resize it, and how much it covers. */
  setEditable(editable: boolean, fillOpacity: number): void;
  /** Without a map it is hidden. */
  showOn(map: ServiceMap | undefined): void;
}

export interface TileOptions {
  opacity: number;
  /** The address of a tile's picture, where it has one. */
  getTileUrl(tile: { x: number; y: number }, zoom: number): string | null;
}

/** It follows the size of its element. */
export interface ServiceMap {
  /** Without a zoom level it keeps its own. */
  setCenter(position: Position, zoom?: number): void;
  /** Without an area it shows the world. */
  fitBounds(area?: Area): void;
  getBounds(): Area;
  getZoom(): number;
  onZoom(listener: () => void): void;
  /** Tells of what the user has moved or zoomed the map to: `setCenter` shows it again. */
  onMove(listener: (center: Position, zoom: number) => void): void;
  onClick(listener: (position: Position) => void): void;
  addMarker(options: MarkerOptions): Marker;
  /** A map has one tooltip. With `pan` the map moves until all of it can be read. */
  openTooltip(marker: Marker, content: HTMLElement, pan: boolean): void;
  /** In the top left corner. */
  addControl(element: HTMLElement): void;
  /** Lays pictures over the map; the answer asks for their addresses again. */
  addTiles(options: TileOptions): () => void;
}

export interface MapService {
  /** Fills an element with a map, which ends with the signal. */
  createMap(element: HTMLElement, signal: AbortSignal): ServiceMap;
  /** `onChange` tells of what the user does to it, not of `setBounds`. */
  createRectangle(area: Area, onChange: (area: Area) => void): Rectangle;
}

/** The server's scripts know that maps are ready by this event, and by an element of this id. */
export const MAP_LOADED = 'gmaps-loaded';
const MAP_LOADING = 'gmaps-loading';

const loadLeaflet = lazy(() => import('./leaflet/service'));
let service: MapService | undefined;

/** The service, once it is there. */
export const getMapService = () => service;

/** One load for all maps of a page. After a failure the next call tries again. */
export async function loadMapService(): Promise<MapService> {
  if (!document.getElementById(MAP_LOADING))
    document.body.append(createNode(html`<div id="${MAP_LOADING}" hidden></div>`));
  const loaded = await loadLeaflet();
  // Starting the library and drawing a map are each long enough for one task.
  if (!service) await new Promise((resolve) => setTimeout(resolve));
  if (!service) {
    service = loaded;
    document.getElementById(MAP_LOADING)?.append(createNode(html`<span id="${MAP_LOADED}"></span>`));
    hub.fire(MAP_LOADED);
  }
  return loaded;
}

/** Draws at once where it can; else the place shows a waiting sign meanwhile, or the failure with a way to try again. */
export function withMapService(place: Element | null, signal: AbortSignal, draw: () => void): void {
  if (service) return draw();
  if (place) showWaiting(place);
  loadMapService()
    .then(
      () => signal.aborted || draw(),
      () => {
        if (!place || signal.aborted) return;
        showFailure(place, html`${T('geo_map_failed')}`, () => withMapService(place, signal, draw));
      },
    )
    .catch(console.error);
}
