import { asHtml, createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { isValueFiltered, type FilterOperator } from '@classic/widget/lab/value-filter';
import { html } from '@/lib/html';
import { noteInput } from '@/ui/core/input-guard';
import { GenericGis, type GisOptions } from './generic-gis';
import { hasGeocoder, lookUp, type FoundPlace } from './geocoder';
import { areaAround, middleOf, readPosition, widen, type Area, type Position } from './geography';
import { inSlices } from './in-slices';
import {
  getMapService,
  loadMapService,
  MAP_LOADED,
  withMapService,
  type Marker,
  type Rectangle,
  type ServiceMap,
} from './map-service';
import { getIntArrayFromIdsString, type MarkerPoint } from './marker-points';
import { addPlaceSearch } from './place-search';

const FIRST_ZOOM = 9;
const DIMMED = 0.3;
const FILL = { locked: 0.15, unlocked: 0.35 };

/** The map with markers, tooltips, the rectangle of its area and a search for places. */
export class GoogleGis extends GenericGis {
  static readonly LOADED = MAP_LOADED;

  resultMap: ServiceMap | false = false;
  innerArea: Rectangle | false = false;
  searchBox: HTMLInputElement | false = false;
  /** By the id of an item; merged items share one. */
  markers: (Marker | undefined)[] = [];
  private readonly markerOf = new Map<MarkerPoint, Marker>();
  /** Of the map that is drawn, or waited for. */
  private drawing = new Owner();
  /** Markers that are drawn later are filtered too. */
  private filter?: (point: MarkerPoint) => boolean;

  constructor(options?: GisOptions) {
    super(options);
    this.apikey = settings.QIV_GEOLOCALIZED_API_KEY || false;
  }

  get loaded(): boolean {
    return getMapService() !== undefined;
  }

  /** Asks for the service. A failure shows where a map was to be drawn. */
  check(): void {
    loadMapService().catch(() => {});
  }

  /** A map that is still waited for shows the area when it is drawn. */
  selectArea(): void {
    this.check();
    this.gSelectArea();
  }

  renderMap(points?: readonly MarkerPoint[]): void {
    const place = this.takePlace();
    this.filter = undefined;
    if (place && points) withMapService(place, this.drawing.signal, () => this.gRenderMap(points));
  }

  gRenderMap(points?: readonly MarkerPoint[]): void {
    const [place, service] = [this.takePlace(), getMapService()];
    if (!place || !points || !service) return;
    const map = service.createMap(place, this.drawing.signal);
    this.resultMap = map;
    inSlices(points, this.drawing, (point) => this.addMarker(point));
    const around = areaAround(points.flatMap(({ lat, lng }) => readPosition(lat, lng) ?? []));
    const saved = this.getCenterFromBounds(this.bounds);
    if (saved) map.setCenter(saved, FIRST_ZOOM);
    this.gSelectArea();
    const area = this.getBounds() || around;
    if (area || !saved) map.fitBounds(area);
    this.displaySearchPlace();
  }

  /** Answers the bounds, widened by the point. One without a position is left out. */
  addMarker(point: MarkerPoint, bounds?: Area): Area | undefined {
    const position = readPosition(point.lat, point.lng);
    if (!this.resultMap || !position) return bounds;
    const marker = this.resultMap.addMarker({
      position,
      name: point.place || `${position.lat}°, ${position.lng}°`,
      onClick: () => this.displayTooltip(point),
    });
    this.markerOf.set(point, marker);
    this.applyFilter(point, marker);
    for (const id of getIntArrayFromIdsString(point.id)) this.markers[id] = marker;
    return widen(bounds, position);
  }

  displayTooltip(point: MarkerPoint): void {
    const marker = this.markerOf.get(point) ?? this.markers[getIntArrayFromIdsString(point.id)[0] ?? -1];
    const markup = point.infos || this.getInfo(point);
    const content = markup ? asHtml(markup) : point.place;
    if (this.resultMap && marker && content)
      this.resultMap.openTooltip(marker, createNode(html`<div>${content}</div>`), true);
  }

  /** Dims the markers whose point fails the test. */
  filterMarkers(field: string, operator: FilterOperator, value: unknown): void {
    this.filter = (point) => isValueFiltered(point[field], operator, value);
    for (const [point, marker] of this.markerOf) this.applyFilter(point, marker);
  }

  /** Shows the form's area as the rectangle, or hides that. */
  gSelectArea(): void {
    const service = getMapService();
    if (!this.resultMap || !service) return;
    if (!this.innerArea) {
      this.innerArea = service.createRectangle(this.bounds || this.defaultBounds, (area) =>
        this.setBounds(this.getStandardBounds(area)),
      );
      this.updateSelectAreaEditable();
      if (!this.bounds && this.placename) void this.findPlace(this.placename);
    }
    const area = this.getBounds();
    if (area) this.innerArea.setBounds(area);
    this.innerArea.showOn(area ? this.resultMap : undefined);
  }

  updateSelectAreaEditable(): void {
    if (this.innerArea)
      this.innerArea.setEditable(!this.areaLocked, this.areaLocked ? FILL.locked : FILL.unlocked);
  }

  displaySearchPlace(): void {
    if (this.resultMap && hasGeocoder())
      this.searchBox = addPlaceSearch(this.resultMap, this.drawing, (place) => this.goTo(place));
  }

  /** Centres the map on a place by its name. */
  async findPlace(placename: string): Promise<void> {
    const [place] = (await lookUp(placename)).results;
    if (place) this.center(place.location);
  }

  getStandardBounds({ north, south, east, west }: Area): Area {
    return { north, south, east, west };
  }

  getCenterFromBounds(bounds?: Area | false): Position | null {
    return bounds ? middleOf(bounds) : null;
  }

  center(point: Position): void {
    if (this.resultMap) this.resultMap.setCenter(point);
  }

  resetMap(): void {
    this.drawing.end();
  }

  destroy(): void {
    this.resetMap();
    super.destroy();
  }

  /** Ends the map before, and readies its element for the next, which ends with the pane around it. */
  private takePlace(): HTMLElement | null {
    this.resetMap();
    const place = this.resultmap_anchor ? byId(this.resultmap_anchor) : null;
    if (!place) return null;
    place.style.height = `${this.height}px`;
    this.drawing = new Owner(ownerOf(place).signal);
    this.drawing.onEnd(() => {
      if (this.innerArea) this.innerArea.showOn(undefined);
      this.resultMap = this.searchBox = false;
      this.markers = [];
      this.markerOf.clear();
    });
    return place;
  }

  private applyFilter(point: MarkerPoint, marker: Marker): void {
    if (this.filter) marker.setOpacity(this.filter(point) ? 1 : DIMMED);
  }

  /** A place that is found becomes the area, unless there is one already. */
  private goTo({ location, viewport }: FoundPlace): void {
    this.center(location);
    if (this.areaEnabled) return;
    this.setBounds(viewport ?? widen(undefined, location));
    const form = this.select_area_anchor && byId(this.select_area_anchor);
    if (form) noteInput(form);
    this.gSelectArea();
    // From afar, the handles of the area would cover the markers in it.
    const area = this.getBounds();
    if (area && this.resultMap) this.resultMap.fitBounds(area);
  }
}
