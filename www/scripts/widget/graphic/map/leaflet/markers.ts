import { Canvas, CircleMarker, DomEvent, SVG, type Map as LeafletMap, type PathOptions } from 'leaflet';
import type { Marker, MarkerOptions } from '../map-service';

/** So many markers are elements, which the keyboard reaches. The others are painted, which thousands can be. */
const ELEMENTS = 200;
/** So many are painted at a time. */
const BATCH = 500;
const RADIUS = 7;
const FILL = 0.85;
const STEPS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/** The markers of one map. */
export class Markers {
  private readonly elements: SVGElement[] = [];
  private readonly waiting = new Set<() => unknown>();
  private readonly svg = new SVG({ pane: 'markerPane' });
  private canvas?: Canvas;
  private timer?: ReturnType<typeof setTimeout>;
  /** For whoever paints a picture of the map. */
  readonly all = new Set<CircleMarker>();

  constructor(
    private readonly map: LeafletMap,
    /** A canvas knows no tokens. */
    private readonly resolve: (color: string) => string,
  ) {
    map.on('unload', () => clearTimeout(this.timer));
  }

  add(options: MarkerOptions): Marker {
    const isElement = this.elements.length < ELEMENTS;
    let circle: CircleMarker | undefined;
    let look = { opacity: 1, fillOpacity: FILL };
    const draw = () => (circle = this.draw(options, look, isElement));
    if (isElement) draw();
    else {
      this.waiting.add(draw);
      this.timer ??= setTimeout(() => this.paint());
    }
    return {
      position: options.position,
      setOpacity(opacity) {
        if (opacity === look.opacity) return;
        look = { opacity, fillOpacity: FILL * opacity };
        circle?.setStyle(look);
      },
      remove: () => (circle ? this.remove(circle) : void this.waiting.delete(draw)),
    };
  }

  private draw(options: MarkerOptions, look: PathOptions, isElement: boolean): CircleMarker {
    const { position, radius = RADIUS, color = 'var(--c1)' } = options;
    const circle = new CircleMarker(position, {
      ...look,
      renderer: isElement ? this.svg : (this.canvas ??= new Canvas({ tolerance: 2 })),
      className: 'gis-map__marker',
      radius,
      color: this.resolve('var(--surface)'),
      weight: 1.5,
      fillColor: this.resolve(color),
      bubblingMouseEvents: false,
    }).addTo(this.map);
    this.all.add(circle);
    this.listen(circle, options);
    if (isElement) this.addElement(circle, options);
    return circle;
  }

  private listen(circle: CircleMarker, options: MarkerOptions): void {
    const container = this.map.getContainer();
    circle.on({
      click: () => options.onClick?.(),
      mouseover: () => {
        container.title = options.title ?? '';
        options.onHover?.();
      },
      mouseout: () => container.removeAttribute('title'),
    });
  }

  /** The markers are one stop of the Tab key; the arrow keys lead from one to the next. */
  private addElement(circle: CircleMarker, options: MarkerOptions): void {
    const element = circle.getElement() as SVGElement;
    element.setAttribute('role', options.onClick ? 'button' : 'img');
    element.setAttribute('aria-label', options.name);
    element.setAttribute('tabindex', this.elements.length === 0 ? '0' : '-1');
    this.elements.push(element);
    element.addEventListener('keydown', (event) => {
      const step = STEPS[event.key];
      if (step) this.elements.at((this.elements.indexOf(element) + step) % this.elements.length)?.focus();
      else if (event.key === 'Enter' || event.key === ' ') options.onClick?.();
      else return;
      DomEvent.stop(event);
    });
    element.addEventListener('keyup', () => {
      this.map.panInside(circle.getLatLng(), { padding: [60, 60] });
    });
  }

  private paint(): void {
    let count = 0;
    for (const draw of this.waiting) {
      if (count++ === BATCH) break;
      this.waiting.delete(draw);
      draw();
    }
    this.timer = this.waiting.size > 0 ? setTimeout(() => this.paint()) : undefined;
    this.map.getContainer().ariaBusy = String(this.waiting.size > 0);
  }

  private remove(circle: CircleMarker): void {
    const index = this.elements.indexOf(circle.getElement() as SVGElement);
    if (index >= 0) this.elements.splice(index, 1);
    this.elements[0]?.setAttribute('tabindex', '0');
    this.all.delete(circle);
    circle.remove();
  }
}
