/*
 * Creates the markers of a map in two ways behind one handle: the first ones become focusable SVG
 * circles, and those beyond the limit go to a Crowd. In both cases add makes one mutable spot,
 * shared by the set of all markers and by the drawing; setOpacity changes it and then calls
 * update. Hovering over either kind ends in pointAt, which keeps the title and cursor of the map's
 * container in step.
 */
import { CircleMarker, DomEvent, SVG, type Map as LeafletMap } from 'leaflet';
import type { Marker, MarkerOptions } from '@classic/widget/graphic/map/map-service';
import { Crowd } from './crowd';
import { FILL, RIM, type Spot } from './spots';

/** So many markers are elements, which the keyboard reaches. The others are painted, which thousands can be. */
const ELEMENTS = 100;
const RADIUS = 7;
const STEPS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/** How a spot follows a change, and goes. */
interface Drawn {
  update(): void;
  remove(): void;
}

/** The markers of one map. */
export class Markers {
  /** For whoever paints a picture of the map. */
  readonly all = new Set<Spot>();
  private readonly elements: SVGElement[] = [];
  private readonly svg = new SVG({ pane: 'markerPane' });
  private crowd?: Crowd;
  private pointed?: Spot;

  constructor(
    private readonly map: LeafletMap,
    /** A canvas knows no tokens. */
    private readonly resolve: (color: string) => string,
  ) {}

  add(options: MarkerOptions): Marker {
    const { position, radius = RADIUS, color = 'var(--c1)' } = options;
    const spot = {
      options,
      radius,
      fill: this.resolve(color),
      rim: this.resolve('var(--surface)'),
      opacity: 1,
    };
    // Counts the elements present now: removing one frees a place for the next marker added, while
    // spots already in the crowd stay there.
    const drawn = this.elements.length < ELEMENTS ? this.drawElement(spot) : this.drawInCrowd(spot);
    this.all.add(spot);
    return {
      position,
      setOpacity(opacity) {
        if (opacity === spot.opacity) return;
        spot.opacity = opacity;
        drawn.update();
      },
      remove: () => {
        this.all.delete(spot);
        drawn.remove();
      },
    };
  }

  private pointAt(spot: Spot | undefined): void {
    // Mouse moves arrive in streams; this lets onHover run once for each arrival at a spot.
    if (spot === this.pointed) return;
    this.pointed = spot;
    const container = this.map.getContainer();
    container.title = spot?.options.title ?? '';
    container.style.cursor = spot ? 'pointer' : '';
    spot?.options.onHover?.();
  }

  private drawInCrowd(spot: Spot): Drawn {
    // Made for the first spot beyond the limit, so a map with few markers has neither canvas nor
    // these map-wide handlers.
    const crowd = (this.crowd ??= this.createCrowd());
    crowd.add(spot);
    return { update: () => crowd.repaint(), remove: () => crowd.remove(spot) };
  }

  private createCrowd(): Crowd {
    const crowd = new Crowd(this.map);
    this.map.on({
      mousemove: ({ containerPoint }) => this.pointAt(crowd.findAt(containerPoint)),
      click: ({ containerPoint }) => crowd.findAt(containerPoint)?.options.onClick?.(),
    });
    return crowd;
  }

  private drawElement(spot: Spot): Drawn {
    const { options, radius, fill: fillColor, rim: color } = spot;
    const look = { className: 'gis-map__marker', radius, color, fillColor, weight: RIM, fillOpacity: FILL };
    // Without bubbling, the map's own mousemove handler doesn't run as well, which would search
    // the crowd and replace the spot pointed at here.
    const circle = new CircleMarker(options.position, {
      ...look,
      renderer: this.svg,
      bubblingMouseEvents: false,
    });
    circle.addTo(this.map).on({
      click: () => options.onClick?.(),
      mousemove: () => this.pointAt(spot),
      mouseout: () => this.pointAt(undefined),
    });
    const element = circle.getElement() as SVGElement;
    this.offerToKeyboard(element, options);
    return {
      update: () => void circle.setStyle({ opacity: spot.opacity, fillOpacity: FILL * spot.opacity }),
      remove: () => {
        this.elements.splice(this.elements.indexOf(element), 1);
        // If the Tab stop itself was removed, the next marker takes over its role; otherwise this
        // changes nothing.
        this.elements[0]?.setAttribute('tabindex', '0');
        circle.remove();
      },
    };
  }

  /** The markers are one stop of the Tab key; the arrow keys lead from one to the next. */
  private offerToKeyboard(element: SVGElement, options: MarkerOptions): void {
    element.setAttribute('role', options.onClick ? 'button' : 'img');
    element.setAttribute('aria-label', options.name);
    element.setAttribute('tabindex', this.elements.length === 0 ? '0' : '-1');
    this.elements.push(element);
    element.addEventListener('keydown', (event) => {
      const step = STEPS[event.key];
      // Wraps around at both ends: of five markers, the last gives 5 % 5 = 0, and the first gives
      // -1, which at() reads as the last.
      if (step) this.elements.at((this.elements.indexOf(element) + step) % this.elements.length)?.focus();
      else if (event.key === 'Enter' || event.key === ' ') options.onClick?.();
      else return;
      DomEvent.stop(event);
    });
    // A key that moves the focus is released on the marker that receives it, so this brings the
    // newly focused one into view.
    element.addEventListener('keyup', () => this.map.panInside(options.position, { padding: [20, 20] }));
  }
}
