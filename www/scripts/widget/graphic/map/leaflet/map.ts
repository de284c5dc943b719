import { Control, DomEvent, GridLayer, Map as LeafletMap, Popup, TileLayer, type Coords } from 'leaflet';
import { T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { ownPictures } from '@/corvex/helpers/own-pictures';
import { cleanHtml, html } from '@/lib/html';
import type { Area, Position } from '@classic/widget/graphic/map/geography';
import type { Marker, MarkerOptions, ServiceMap, TileOptions } from '@classic/widget/graphic/map/map-service';
import { toArea, toBounds } from './bounds';
import { CountryLayer } from './country-layer';
import { Markers } from './markers';
import { paintMap } from './picture';

const TALLEST_TOOLTIP = 300;
/** Of its content, in pixels. */
const TOOLTIP_HEIGHT = 260;
/** Between a tooltip and the edges of the map. */
const EDGE = 8;

const WORLD: Area = { north: 70, south: -50, east: 170, west: -160 };

/**
 * How far the user may zoom, and how far a map does by itself, for an area and for a single spot: close by, the shapes
 * of countries say nothing.
 */
const ZOOMS = { tiles: { most: 18, fitted: 12, spot: 12 }, countries: { most: 12, fitted: 6, spot: 4 } };

const SHIFTED = 'gis-map__shifted';
const COVERED = 'gis-map__covered';
/** In pixels: the room of the tooltip's tip, and of the marker. */
const BELOW = 34;

class PictureLayer extends GridLayer {
  constructor(private readonly tiles: TileOptions) {
    super({ opacity: tiles.opacity, zIndex: 2, noWrap: true, className: 'gis-map__overlay' });
  }

  protected createTile({ x, y, z }: Coords): HTMLElement {
    const src = this.tiles.getTileUrl({ x, y }, z);
    if (!src) return document.createElement('div');
    const picture = Object.assign(document.createElement('img'), { src, alt: '' });
    picture.addEventListener('error', () => (picture.hidden = true));
    return picture;
  }
}

export class LeafletServiceMap implements ServiceMap {
  readonly leaflet: LeafletMap;
  private readonly markers: Markers;
  private readonly tooltip = new Popup({ maxWidth: 340, offset: [0, 0], closeButton: false });
  private readonly zooms = settings.QIV_MAP_TILES_URL ? ZOOMS.tiles : ZOOMS.countries;
  private readonly tokens = new Map<string, string>();
  private readonly box = createNode(
    html`<div class="gis-map" role="group" aria-label="${T('geo_map')}"></div>`,
  );
  /** Shows again what was asked for when the element's size changes, until the user has chosen a view himself. */
  private restoreView?: () => void;

  constructor(element: HTMLElement, signal: AbortSignal) {
    showFragment(element, this.box);
    this.leaflet = new LeafletMap(this.box, {
      center: [0, 0],
      zoom: 1,
      minZoom: 0,
      // Tiles from elsewhere blur between two levels; the countries are drawn for each, and can fill the map.
      zoomSnap: settings.QIV_MAP_TILES_URL ? 1 : 0.25,
      maxZoom: this.zooms.most,
      maxBounds: [
        [-90, -270],
        [90, 270],
      ],
      zoomControl: false,
      attributionControl: false,
      scrollWheelZoom: false,
      trackResize: false,
      fadeAnimation: false,
      // A zoom that is still under way when its map is removed ends in an error.
      zoomAnimation: false,
    });
    this.markers = new Markers(this.leaflet, (color) =>
      color.replace(/^var\((.+)\)$/, (_all, name: string) => this.token(name)),
    );
    ownPictures.set(this.box, () => paintMap(this.leaflet, this.markers.all));
    this.addGround();
    this.followUser();
    this.leaflet.on('moveend popupclose', () => this.uncoverTooltip());
    const observer = new ResizeObserver(() => this.resize());
    observer.observe(this.box);
    new Owner(signal).onEnd(() => {
      observer.disconnect();
      this.leaflet.remove();
      this.box.remove();
    });
  }

  setCenter(position: Position, zoom = this.leaflet.getZoom()): void {
    this.show(() => this.leaflet.setView(position, zoom, { animate: false }));
  }

  fitBounds(area = WORLD): void {
    this.show(() => {
      const { x, y } = this.leaflet.getSize();
      const margin = area === WORLD ? 0 : Math.min(40, x / 12, y / 12);
      const isSpot = area.north === area.south && area.east === area.west;
      if (x > 0 && y > 0)
        this.leaflet.fitBounds(toBounds(area), {
          padding: [margin, margin],
          maxZoom: isSpot ? this.zooms.spot : this.zooms.fitted,
          animate: false,
        });
    });
  }

  getBounds(): Area {
    return toArea(this.leaflet.getBounds());
  }

  /** That of the tiles. */
  getZoom(): number {
    return Math.round(this.leaflet.getZoom());
  }

  onZoom(listener: () => void): void {
    this.leaflet.on('zoomend', () => listener());
  }

  onMove(listener: (center: Position, zoom: number) => void): void {
    this.leaflet.on('moveend', () => {
      const { lat, lng } = this.leaflet.getCenter();
      if (!this.restoreView) listener({ lat, lng }, this.leaflet.getZoom());
    });
  }

  /** The keyboard clicks in the middle of the map. */
  onClick(listener: (position: Position) => void): void {
    const tell = ({ lat, lng }: Position) => listener({ lat, lng });
    this.box.classList.add('gis-map--picking');
    this.leaflet.on('click', ({ latlng }) => tell(latlng.wrap()));
    this.box.addEventListener('keydown', (event) => {
      if (event.key === 'Enter' && event.target === this.box) tell(this.leaflet.getCenter().wrap());
    });
  }

  addMarker(options: MarkerOptions): Marker {
    const marker = this.markers.add(options);
    return {
      ...marker,
      remove: () => {
        if (this.tooltip.getLatLng()?.equals(marker.position)) this.tooltip.close();
        marker.remove();
      },
    };
  }

  openTooltip({ position }: Marker, content: HTMLElement, pan: boolean): void {
    // The map can't be moved beyond the top of the world to make room.
    const autoPan = pan && this.leaflet.project(position).y > TALLEST_TOOLTIP;
    if (pan && !autoPan) this.leaflet.panInside(position, { animate: false, padding: [BELOW, BELOW] });
    const maxHeight = Math.min(TOOLTIP_HEIGHT, this.box.clientHeight - 5 * EDGE);
    Object.assign(this.tooltip.options, { autoPan, maxHeight, offset: [0, 0] });
    this.tooltip.getElement()?.classList.remove(SHIFTED);
    this.tooltip.close().setLatLng(position).setContent(content).openOn(this.leaflet);
    if (!autoPan) this.keepTooltipInSight();
    this.uncoverTooltip();
  }

  addControl(element: HTMLElement): void {
    DomEvent.disableClickPropagation(element).disableScrollPropagation(element);
    Object.assign(new Control({ position: 'topleft' }), { onAdd: () => element }).addTo(this.leaflet);
  }

  addTiles(options: TileOptions): () => void {
    const layer = new PictureLayer(options).addTo(this.leaflet);
    return () => void layer.redraw();
  }

  /** Where the map stays as it is, the tooltip gives way: sideways, and below its marker if there is room. */
  private keepTooltipInSight(): void {
    const element = this.tooltip.getElement()!;
    const [own, frame] = [element.getBoundingClientRect(), this.box.getBoundingClientRect()];
    const sideways = Math.max(0, frame.left + EDGE - own.left) + Math.min(0, frame.right - EDGE - own.right);
    const down = own.top < frame.top ? Math.min(own.height + BELOW, frame.bottom - EDGE - own.bottom) : 0;
    if (!sideways && !down) return;
    element.classList.add(SHIFTED);
    this.tooltip.options.offset = [sideways, down];
    this.tooltip.update();
  }

  /** Controls lie above all that the map shows: where they would hide the tooltip's text, they give way to it. */
  private uncoverTooltip(): void {
    const own = this.tooltip.isOpen() ? this.tooltip.getElement()?.getBoundingClientRect() : undefined;
    for (const control of this.box.querySelectorAll('.leaflet-control')) {
      const { left, right, top, bottom } = control.getBoundingClientRect();
      const isCovering = own && left < own.right && right > own.left && top < own.bottom && bottom > own.top;
      control.classList.toggle(COVERED, Boolean(isCovering));
    }
  }

  private token(name: string): string {
    if (!this.tokens.has(name))
      this.tokens.set(name, getComputedStyle(this.box).getPropertyValue(name).trim());
    return this.tokens.get(name)!;
  }

  private addGround(): void {
    const {
      QIV_MAP_TILES_URL: tiles,
      QIV_MAP_ATTRIBUTION: credits,
      QIV_GEOLOCALIZED_API_KEY: key = '',
    } = settings;
    const ground = tiles
      ? new TileLayer(tiles.replace('{key}', encodeURIComponent(key)), { crossOrigin: true })
      : new CountryLayer((name) => this.token(name));
    ground.addTo(this.leaflet);
    if (tiles && credits)
      new Control.Attribution({ prefix: false }).addAttribution(cleanHtml(credits).text).addTo(this.leaflet);
    new Control.Zoom({
      position: 'bottomleft',
      zoomInTitle: T('geo_zoom_in'),
      zoomOutTitle: T('geo_zoom_out'),
    }).addTo(this.leaflet);
  }

  /** The wheel and a single finger scroll the page until the user works in the map. Two fingers always move the map. */
  private followUser(): void {
    const { box, leaflet } = this;
    const handlers = [leaflet.scrollWheelZoom];
    if (matchMedia('(pointer: coarse)').matches) handlers.push(leaflet.dragging.disable());
    box.addEventListener('focusin', () => handlers.forEach((handler) => handler.enable()));
    box.addEventListener('focusout', () => handlers.forEach((handler) => handler.disable()));
    for (const type of ['pointerdown', 'keydown'])
      box.addEventListener(type, () => (this.restoreView = undefined), { capture: true });
    box.addEventListener('keydown', (event) => {
      if (event.key !== 'Escape' || !this.tooltip.isOpen()) return;
      event.stopPropagation();
      if (this.tooltip.getElement()?.contains(document.activeElement)) box.focus();
      this.tooltip.close();
    });
  }

  private show(view: () => void): void {
    this.restoreView = view;
    view();
  }

  private resize(): void {
    const { x, y } = this.leaflet.getSize();
    const { clientWidth, clientHeight } = this.box;
    if (clientWidth === 0 || (x === clientWidth && y === clientHeight)) return;
    this.leaflet.invalidateSize({ animate: false });
    this.restoreView?.();
  }
}
