import { Qiv } from '@classic/page/controller';
import { T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { one, whenPresent } from '@classic/shell/nodes';
import type { Owner } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { noteInput } from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';
import { positionOf } from './data-point';
import { hasFailed, hasGeocoder, lookUp, type FoundPlace, type GeocoderAnswer } from './geocoder';
import { roundDegrees, type Position } from './geography';
import { Gis, type GisConfig } from './gis';
import type { Marker } from './map-service';
import { addPlaceSearch } from './place-search';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The language in which places enter the knowledge base. */
    QIV_GEOCODER_LANGUAGE?: string;
  }
}

export interface GeoCodingConfig extends GisConfig {
  /** The selectors of the form's fields. */
  longAnchor?: string;
  latAnchor?: string;
  placeNameAnchor?: string;
}

const FOUND_ZOOM = 5;

const fieldOf = (selector: string) => one<HTMLInputElement>(selector);
const read = (selector: string) => fieldOf(selector)?.value.trim();
const readPoint = (longAnchor: string, latAnchor: string) => ({
  x: read(longAnchor) || ' ',
  y: read(latAnchor) || ' ',
});

function write(selector: string, value: string): void {
  const field = fieldOf(selector);
  if (!field) return;
  field.value = value;
  field.dispatchEvent(new Event('input', { bubbles: true }));
  noteInput(field);
}

/** Takes a picked position into the form. */
export function validateLocalizationMark(
  lat: number | string,
  lng: number | string,
  latSelector: string,
  lngSelector: string,
): void {
  write(latSelector, String(roundDegrees(Number(lat))));
  write(lngSelector, String(roundDegrees(Number(lng))));
}

export const validateNameMark = (name: string, selector: string): void => write(selector, name);

/** The map of a place's form: it shows where the place lies, and a click picks another position and name. */
export class GisGeoCoding extends Gis {
  readonly longAnchor: string;
  readonly latAnchor: string;
  readonly placeNameAnchor: string;
  nameIsKnow = false;
  markerOnClick?: Marker;
  /** Of two lookups the later one counts. */
  private lookups = 0;
  /** What the picker wrote as the name: it doesn't write over what the user has typed since. */
  private pickedName = '';
  /** The lookup of the position that was picked last. False where it found nothing, which the map tells. */
  private picking?: Promise<boolean>;

  constructor({
    longAnchor = '#coordx',
    latAnchor = '#coordy',
    placeNameAnchor = '#label',
    ...cfg
  }: GeoCodingConfig) {
    const point = { locationName: read(placeNameAnchor), ...readPoint(longAnchor, latAnchor) };
    super({ ...cfg, height: cfg.height || '700', width: cfg.width || '800', data: [point] });
    this.longAnchor = longAnchor;
    this.latAnchor = latAnchor;
    this.placeNameAnchor = placeNameAnchor;
  }

  /** Looks a name up, and marks the best place. */
  async geocode(name: string): Promise<void> {
    const results = await this.find(name);
    if (results?.[0]) this.showPlace(results[0], results);
  }

  /** The mark lands on the address that is found. Where nothing can be looked up, it lands on the position itself. */
  async reversegeocode(position: Position): Promise<boolean> {
    const results = hasGeocoder() ? await this.find(position) : undefined;
    if (!hasGeocoder()) this.addMarkOnClickPosition(position);
    else if (results?.[0]) this.addMarkOnClickPosition(results[0].location, results);
    return results?.length !== 0;
  }

  /** The form's coordinates follow every mark, and so does its name while the user has given none. */
  addMarkOnClickPosition(position: Position, results: readonly FoundPlace[] = []): Marker {
    const [point] = this.getPoints();
    Object.assign(point!, { x: position.lng, y: position.lat });
    this.takePosition(position);
    const name = fieldOf(this.placeNameAnchor)?.value.trim();
    if (results[0] && !this.nameIsKnow && (!name || name === this.pickedName))
      this.takeName(results[0].formatted_address);
    return this.placeMark(position, results);
  }

  protected hasData(): boolean {
    return true;
  }

  protected addInitialPoints(owner: Owner): void {
    const [point = {}] = this.getPoints();
    const [name, position] = [point.locationName, positionOf(point)];
    this.nameIsKnow = Boolean(name);
    this.markerOnClick = undefined;
    if (position) this.placeMark(position, []);
    if (position && !name) void this.reversegeocode(position);
    if (name && !position) void this.geocode(name);
    this.map!.onClick((clicked) => this.waitFor(this.reversegeocode(clicked)));
    for (const selector of [this.longAnchor, this.latAnchor])
      fieldOf(selector)?.addEventListener('change', () => this.showTyped(), { signal: owner.signal });
    const element = fieldOf(this.latAnchor);
    if (element) owner.onEnd(offerTyped({ element, take: () => this.picking }));
    if (!hasGeocoder()) return;
    const choose = (place: FoundPlace) => this.showPlace(place, [place]);
    addPlaceSearch(this.map!, owner, choose, (take) => this.waitFor(take(this.beginLookup())));
  }

  private waitFor(picking: Promise<boolean>): void {
    this.picking = picking;
    void picking.then(() => {
      if (this.picking === picking) this.picking = undefined;
    });
  }

  /** The map shows what was typed, so that swapped coordinates are seen before they are saved. */
  private showTyped(): void {
    this.tell('');
    const point = Object.assign(this.getPoints()[0]!, readPoint(this.longAnchor, this.latAnchor));
    const position = positionOf(point);
    this.markerOnClick?.remove();
    if (!position) return;
    this.placeMark(position, []);
    this.map!.setCenter(position, this.map!.getZoom());
  }

  private showPlace({ location }: FoundPlace, results: FoundPlace[]): void {
    this.lookups++;
    this.tell('');
    this.addMarkOnClickPosition(location, results);
    this.map?.setCenter(location, Math.max(FOUND_ZOOM, this.map.getZoom()));
  }

  /** Nobody waits for a lookup any more once another has begun, or the position has been typed. */
  private beginLookup(): () => boolean {
    const lookup = ++this.lookups;
    const position = () => `${read(this.longAnchor)} ${read(this.latAnchor)}`;
    const former = position();
    return () => lookup === this.lookups && this.map !== null && position() === former;
  }

  /** The places found; no answer when nobody waits for them any more. */
  private async find(what: string | Position): Promise<FoundPlace[] | undefined> {
    const isWanted = this.beginLookup();
    const answer: GeocoderAnswer = await lookUp(what, settings.QIV_GEOCODER_LANGUAGE ?? 'fr');
    if (!isWanted()) return undefined;
    const isFound = answer.results.length > 0;
    this.tell(isFound ? '' : T(hasFailed(answer) ? 'geo_lookup_failed' : 'geo_no_place'));
    if (!isFound) Qiv.log(`Geocode was unsuccessful due to: ${answer.status}`);
    return answer.results;
  }

  private placeMark(position: Position, results: readonly FoundPlace[]): Marker {
    this.markerOnClick?.remove();
    const names = results.map((place) => place.formatted_address).filter(Boolean);
    const options = {
      position,
      name: names[0] ?? this.describe(position),
      color: 'var(--accent)',
      radius: 8,
    };
    return (this.markerOnClick = this.addMarker(options, () => this.createChoices(position, names)));
  }

  private describe({ lat, lng }: Position): string {
    return `${TF('p_latitude', roundDegrees(lat))}, ${TF('p_longitude', roundDegrees(lng))}`;
  }

  private createChoices(position: Position, names: string[]): HTMLElement {
    const choice = (label: string, value: string, take: () => void) => {
      const link = createNode(
        html`<button type="button" class="gis-tooltip__link"><b>${label}&nbsp;:&nbsp;</b>${value}</button>`,
      );
      link.addEventListener('click', take);
      return link;
    };
    const tooltip = createNode(html`<div class="gis-tooltip"></div>`);
    tooltip.append(
      choice(T('validate_position_GIS'), this.describe(position), () => this.takePosition(position)),
      ...names
        .toReversed()
        .map((name) =>
          choice(T('validate_name_GIS'), name, () => validateNameMark(name, this.placeNameAnchor)),
        ),
    );
    return tooltip;
  }

  private takePosition({ lat, lng }: Position): void {
    validateLocalizationMark(lat, lng, this.latAnchor, this.longAnchor);
  }

  private takeName(name: string): void {
    this.pickedName = name;
    validateNameMark(name, this.placeNameAnchor);
  }
}

/** Makes the picker of the place form, or hides and shows the one that is there. */
export function createToggleGIS({ anchor = '#gis_anchor', ...cfg }: GeoCodingConfig = {}): void {
  whenPresent(anchor, (place) => {
    if (place.childElementCount > 0) place.hidden = !place.hidden;
    else if (one('#kdbadd .left_content_menu #label')) {
      place.hidden = false;
      new GisGeoCoding({ ...cfg, anchor });
    }
  });
}
