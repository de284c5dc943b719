import { T } from '@classic/shell/labels';
import { createNode, type Markup } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { removeNode } from '@classic/shell/owner';
import { widgetManager } from '@classic/shell/widget-manager';
import { trace } from '@classic/widget/lab/trace';
import type { FilterOperator } from '@classic/widget/lab/value-filter';
import { Html, html } from '@/lib/html';
import { plainDecimal } from '@/lib/numbers';
import { EDGES, roundDegrees, type Area, type Position } from './geography';
import { mergePoints, spreadPoints, type MarkerPoint } from './marker-points';

export interface GisOptions {
  width?: string | number;
  /** In pixels. */
  height?: string | number;
  /** The my-space widget that owns the map, and knows what its points stand for. */
  wid?: string | number | false;
  /** Points at one position become one marker; else they are spread. */
  merge?: boolean;
  apikey?: string | false;
}

type Edge = keyof Area;

/** As a form holds it: an empty text clears a field. */
export type AreaValues = Partial<Record<Edge, number | string>>;

const NO_AREA: AreaValues = { north: '', south: '', east: '', west: '' };

/** The middle two thirds of a view. */
const insideOf = ({ north, south, east, west }: Area): Area => ({
  north: (5 * north + south) / 6,
  south: (5 * south + north) / 6,
  east: (5 * east + west) / 6,
  west: (5 * west + east) / 6,
});

/** The half of a map that needs no map service: the form of its area, and the points before they are drawn. */
export class GenericGis {
  width: string | number;
  height: string | number;
  wid: string | number | false;
  merge: boolean;
  apikey: string | false;
  /** What is shown when no area is saved. */
  placename: string | false = false;
  /** The saved area. */
  bounds: Area | false = false;
  /** What a new rectangle starts with: around Paris. */
  defaultBounds: Area = { north: 49.13, south: 48.5, east: 3.03, west: 1.7 };
  areaLocked = true;
  /** The form holds a whole area. */
  areaEnabled = true;
  container: HTMLElement | false = false;
  select_area_anchor: string | false = false;
  resultmap_anchor: string | false = false;
  resultMap: { getBounds(): Area } | false = false;

  constructor({ width, height, wid, merge, apikey }: GisOptions = {}) {
    this.width = width || '700';
    this.height = height || '600';
    this.wid = wid ?? false;
    this.merge = Boolean(merge);
    this.apikey = apikey || false;
  }

  /** Builds the form of the area in the element of that id. */
  initSelectArea(anchor?: string, placename?: string | false, bounds?: Area | false): void {
    if (!anchor) return;
    trace(`Map: area selector in ${anchor}`);
    this.placename = placename ?? this.placename;
    this.bounds = bounds ?? this.bounds;
    this.select_area_anchor = anchor;
    const place = byId(anchor);
    if (!place) return;
    removeNode(place.querySelector('.geo-select-area'));
    place.append(this.getSelectAreaForm());
    const name = this.find<HTMLInputElement>('place');
    name?.addEventListener('change', () => this.searchPlace(name.value));
    this.find('enable')?.addEventListener('click', () => this.toggleArea());
    this.find('lock')?.addEventListener('click', () => this.toggleLock());
    this.setBounds(this.bounds);
    this.selectArea();
  }

  getSelectAreaForm(): HTMLElement {
    const id = (suffix: string) => `${this.select_area_anchor}_${suffix}`;
    const field = (edge: Edge) =>
      html`<label for="${id(edge[0]!)}">${T(edge)}</label>
        <input type="text" size="8" class="form-control" id="${id(edge[0]!)}" />`;
    const form = createNode(
      html`<div class="geo-select-area" role="group" aria-labelledby="${id('title')}">
        <label class="geo-select-area__title" id="${id('title')}">${T('geo_filter_area')}</label>
        <span class="geo-select-area__group"
          ><span class="geo-select-area__axis">${T('lat')}</span>${field('north')}${field('south')}</span
        >
        <span class="geo-select-area__group"
          ><span class="geo-select-area__axis">${T('long')}</span>${field('east')}${field('west')}</span
        >
        <span class="geo-select-area__group">
          <button type="button" class="mdc-button mdc-button--outlined" id="${id('enable')}"></button>
          <button type="button" class="mdc-button" id="${id('lock')}">${this.lockLabel()}</button>
        </span>
      </div>`,
    );
    form.addEventListener('change', () => {
      this.setBounds();
      this.selectArea();
    });
    return form;
  }

  /** Writes an area into the form. */
  setBounds(bounds?: AreaValues | false): void {
    for (const edge of EDGES) {
      const [field, value] = [this.find<HTMLInputElement>(edge[0]!), bounds ? bounds[edge] : undefined];
      if (field && value != null)
        field.value = String(typeof value === 'number' ? roundDegrees(value, 5) : value);
    }
    const button = this.find('enable');
    if (!button) return;
    this.areaEnabled = this.getBounds() !== false;
    button.textContent = T(this.areaEnabled ? 'geo_disable_bounds' : 'geo_enable_bounds');
  }

  /** The area of the form, when that is whole. */
  getBounds(): Area | false {
    const read = (edge: Edge) =>
      Number.parseFloat(plainDecimal(this.find<HTMLInputElement>(edge[0]!)?.value ?? ''));
    const area = { north: read('north'), south: read('south'), east: read('east'), west: read('west') };
    return Object.values(area).every(Number.isFinite) && area;
  }

  /** Draws points into the element of that id. The caller's records stay as they are. */
  render(anchor: string, points?: readonly MarkerPoint[]): void {
    trace(`Map: ${points?.length ?? 0} points in ${anchor}`);
    this.resultmap_anchor = anchor;
    this.renderMap(points && points.length > 1 ? (this.merge ? mergePoints : spreadPoints)(points) : points);
  }

  /** What the owning widget says of a point. */
  getInfo(point?: MarkerPoint): Markup | false {
    if (this.wid === false || point?.id == null) return false;
    const widget = widgetManager.getWidgetWithId(this.wid, 'space');
    if (!widget || !('processAction' in widget) || typeof widget.processAction !== 'function') return false;
    const info: unknown = widget.processAction({ action: 'info', id: point.id }, false);
    return (typeof info === 'string' || info instanceof Html) && info;
  }

  destroy(): void {
    if (this.container) removeNode(this.container);
    this.container = false;
  }

  // Drawing is left to a map with a service.
  selectArea(): void {}
  lockSelectArea(_state: boolean): void {}
  updateSelectAreaEditable(): void {}
  searchPlace(_placename: string): void {}
  center(_point: Position): void {}
  renderMap(_points?: readonly MarkerPoint[]): void {}
  filterMarkers(_field: string, _operator: FilterOperator, _value: unknown): void {}
  displayTooltip(_point: MarkerPoint): void {}
  getCenterFromBounds(_bounds?: Area | false): Position | null | void {}
  getStandardBounds(_bounds: Area): Area | void {}

  private find<E extends HTMLElement = HTMLElement>(suffix: string): E | null {
    return this.select_area_anchor ? byId<E>(`${this.select_area_anchor}_${suffix}`) : null;
  }

  private lockLabel(): string {
    return T(this.areaLocked ? 'geo_unlock_bounds' : 'geo_lock_bounds');
  }

  private toggleArea(): void {
    if (this.areaEnabled) this.setBounds(NO_AREA);
    else {
      this.setBounds(this.resultMap ? insideOf(this.resultMap.getBounds()) : this.defaultBounds);
      if (this.areaLocked) this.toggleLock();
    }
    this.selectArea();
  }

  private toggleLock(): void {
    this.areaLocked = !this.areaLocked;
    this.find('lock')?.replaceChildren(this.lockLabel());
    this.updateSelectAreaEditable();
  }
}
