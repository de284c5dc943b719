import { drag } from 'd3-drag';
import {
  forceCollide,
  forceLink,
  forceManyBody,
  forceSimulation,
  forceX,
  forceY,
  type Simulation,
} from 'd3-force';
import { select, type Selection } from 'd3-selection';
import { zoom, zoomIdentity, zoomTransform, type ZoomTransform } from 'd3-zoom';
import { T } from '@classic/shell/labels';
import type { Owner } from '@classic/shell/owner';
import { html, safeUrl } from '@/lib/html';
import { add } from '@classic/widget/graphic/drawing';
import { arcOf, labelledApart, type Link, type PlacedNode } from './network';

interface Scene {
  nodes: PlacedNode[];
  links: Link[];
  width: number;
  height: number;
  directed: boolean;
  icons: boolean;
  radiusOf(node: PlacedNode): number;
  onTick(): void;
  /** The forces have come to rest, and all is drawn. */
  onStand(): void;
  onZoom(transform: ZoomTransform): void;
}

type Marks<Datum> = Selection<SVGElement, Datum, SVGGElement, Datum[]>;

const LINK_DISTANCE = 300;
const LINK_STRENGTH = 0.25;
const MARGIN = 24;
/** The height of a line of the groups' legend. */
export const LEGEND_LINE = 18;
/** So many elements can be drawn in one frame. A larger network is a sketch while it moves, and then comes in batches. */
const BATCH = 120;
/** The milliseconds of each frame that go into further steps of the forces. */
const STEP_TIME = 12;
let lastArrow = 0;

/** The drawing of a network: its elements, the forces that place them, and the zoom. */
export class Surface {
  readonly svg: SVGSVGElement;
  readonly layer: SVGGElement;
  readonly simulation: Simulation<PlacedNode, Link>;
  private readonly zoom = zoom<SVGSVGElement, unknown>().scaleExtent([0.05, 8]);
  private readonly springs = forceLink<PlacedNode, Link>().distance(LINK_DISTANCE);
  /** Until the user moves the drawing, it keeps all nodes in sight. */
  private isFitted = true;
  private room: number;
  private readonly sketch: SVGPathElement;
  /** Each with the layer that it belongs in. One that isn't shown stays out of the page, where it costs nothing. */
  private readonly batches = new Map<SVGGElement, SVGGElement>();
  private readonly arrow = `force-arrow-${++lastArrow}`;
  private readonly layers: Record<'links' | 'nodes' | 'labels', SVGGElement>;
  /** Each kind is made when it is first asked for: all of a large network at once would take too long. */
  private readonly made: { links?: Marks<Link>; nodes?: Marks<PlacedNode>; labels?: Marks<PlacedNode> } = {};
  private stopRevealing?: () => void;

  constructor(
    area: HTMLElement,
    private readonly scene: Scene,
    private readonly owner: Owner,
  ) {
    const { nodes, links, width, height, radiusOf } = scene;
    this.room = area.clientWidth || width;
    this.svg = add<SVGSVGElement>(
      area,
      html`<svg
        id="g_svg"
        width="${width}"
        height="${height}"
        role="img"
        aria-label="${T('graphic_network')}"
      >
        <marker
          id="${this.arrow}"
          viewBox="0 -4 8 8"
          refX="22"
          markerWidth="9"
          markerHeight="9"
          markerUnits="userSpaceOnUse"
          orient="auto"
        >
          <path d="M0,-4L8,0L0,4" />
        </marker>
        <g></g>
      </svg>`,
    );
    this.layer = this.svg.querySelector('g')!;
    this.sketch = select(this.layer)
      .append<SVGPathElement>('path')
      .attr('class', 'force-graph__sketch')
      .node()!;
    const addLayer = () => select(this.layer).append<SVGGElement>('g').node()!;
    this.layers = { links: addLayer(), nodes: addLayer(), labels: addLayer() };

    this.simulation = forceSimulation<PlacedNode, Link>(nodes)
      .alphaDecay(0.04)
      .force('links', this.springs.links(links).strength(LINK_STRENGTH))
      .force(
        'charge',
        forceManyBody()
          .strength(-60)
          .theta(this.isLarge() ? 1.5 : 0.9),
      )
      .force(
        'labels',
        forceCollide<PlacedNode>((node) => radiusOf(node) + Math.min(40, 10 + 1.6 * node.name.length)),
      )
      .force('x', forceX(width / 2).strength(0.05))
      .force('y', forceY(height / 2).strength(Math.min(1, 0.06 * (this.room / height) ** 2)))
      .on('tick', () => {
        this.hurry();
        scene.onTick();
      });
    this.letMove();
    const observer = new ResizeObserver(() => {
      this.room = area.clientWidth || this.room;
      this.fit();
    });
    observer.observe(area);
    owner.onEnd(() => {
      this.simulation.stop();
      observer.disconnect();
    });
  }

  get links(): Marks<Link> {
    return (this.made.links ??= this.addMarks(this.layers.links, 'path', this.scene.links)
      .attr('class', 'link')
      .attr('source', ({ source }) => source.id)
      .attr('target', ({ target }) => target.id)
      .attr('marker-end', this.scene.directed ? `url(#${this.arrow})` : null));
  }

  get nodes(): Marks<PlacedNode> {
    return (this.made.nodes ??= this.addNodes());
  }

  get labels(): Marks<PlacedNode> {
    return (this.made.labels ??= this.addLabels());
  }

  place(): void {
    this.stopRevealing?.();
    if (this.isRushing()) {
      for (const batch of this.batches.keys()) batch.remove();
      this.sketch.setAttribute('d', this.scene.nodes.map(({ x, y }) => `M${x},${y}h0`).join(''));
    } else {
      this.placeMarks(() => true);
      if (!this.isMoving()) this.reveal();
    }
    if (this.isFitted) this.fit();
    else this.scene.onZoom(zoomTransform(this.svg));
  }

  /** Those of some nodes, as far as they have room. They stay readable when the drawing shrinks. */
  showLabels(nodes: PlacedNode[], scale: number): void {
    if (this.isRushing()) return;
    const shown = labelledApart(nodes, scale, this.scene.radiusOf);
    this.labels.attr('font-size', Math.round(120 / scale) / 10);
    this.labels.classed('f_faded', (node) => !shown.has(node));
  }

  isLarge(): boolean {
    return this.scene.nodes.length > BATCH;
  }

  /** At scale 1. */
  moveBy(x: number, y: number): void {
    this.isFitted = false;
    this.zoom.transform(select(this.svg), zoomIdentity.translate(x, y));
  }

  /** Without the pull of their links the nodes spread evenly. */
  release(isReleased: boolean): void {
    this.springs.strength(isReleased ? 0 : LINK_STRENGTH);
    this.simulation.alpha(0.6).restart();
  }

  private addNodes(): Marks<PlacedNode> {
    const { icons, nodes, radiusOf } = this.scene;
    const marks = this.addMarks(this.layers.nodes, icons ? 'image' : 'circle', nodes)
      .attr('id', ({ id }) => `node-${id}`)
      .attr('class', 'node')
      .call(drag<SVGElement, PlacedNode>().on('drag', (to, node) => this.dragNode(node, to)));
    if (!icons) return marks.attr('r', radiusOf);
    for (const name of ['x', 'y']) marks.attr(name, (node) => -radiusOf(node));
    for (const name of ['width', 'height']) marks.attr(name, (node) => 2 * radiusOf(node));
    return marks.attr('href', ({ icon }) => (typeof icon === 'string' ? safeUrl(icon) : null));
  }

  private addLabels(): Marks<PlacedNode> {
    const labels = this.addMarks(this.layers.labels, 'g', this.scene.nodes)
      .attr('id', ({ id }) => `label-${id}`)
      .attr('class', 'Label f_faded');
    labels
      .append('text')
      .attr('class', 'f_label')
      .attr('y', this.scene.radiusOf)
      .attr('dy', '1em')
      .text(({ name }) => name);
    return labels;
  }

  private dragNode(node: PlacedNode, { x, y }: { x: number; y: number }): void {
    this.isFitted = false;
    Object.assign(node, { x, y, fx: x, fy: y });
    if (this.isLarge()) this.placeMarks((other) => other === node);
    else this.simulation.alpha(0.05).restart();
  }

  private addMarks<Datum>(layer: SVGGElement, name: string, data: Datum[]): Marks<Datum> {
    const parts = Array.from({ length: Math.ceil(data.length / BATCH) }, (_, index) =>
      data.slice(index * BATCH, (index + 1) * BATCH),
    );
    const groups = select(layer).selectAll<SVGGElement, Datum[]>('g').data(parts).join<SVGGElement>('g');
    for (const batch of groups.nodes()) this.batches.set(batch, layer);
    if (this.isLarge()) groups.remove();
    return groups
      .selectAll<SVGElement, Datum>('*')
      .data((part) => part)
      .enter()
      .append<SVGElement>(name);
  }

  private placeMarks(hasMoved: (node: PlacedNode) => boolean): void {
    const at = ({ x = 0, y = 0 }: PlacedNode) => `translate(${x.toFixed(1)},${y.toFixed(1)})`;
    this.links.filter(({ source, target }) => hasMoved(source) || hasMoved(target)).attr('d', arcOf);
    for (const marks of [this.nodes, this.labels]) marks.filter(hasMoved).attr('transform', at);
  }

  private reveal(): void {
    const [batch, layer] = [...this.batches].findLast(([one]) => !one.parentNode) ?? [];
    if (!batch) {
      this.sketch.removeAttribute('d');
      return this.scene.onStand();
    }
    this.stopRevealing = this.owner.later(20, () => {
      layer?.prepend(batch);
      this.reveal();
    });
  }

  private isRushing(): boolean {
    return this.isLarge() && this.isMoving();
  }

  private isMoving(): boolean {
    return this.simulation.alpha() >= this.simulation.alphaMin();
  }

  /** Nobody can aim at a node that still moves: a small network stands after a few frames. */
  private hurry(): void {
    // The first steps of a large one are slow enough by themselves.
    if (this.isLarge() && this.simulation.alpha() > 0.85) return;
    const end = performance.now() + STEP_TIME;
    while (performance.now() < end && this.simulation.alpha() > this.simulation.alphaMin())
      this.simulation.tick();
  }

  private letMove(): void {
    this.zoom
      .extent(() => [
        [0, 0],
        [this.room, this.scene.height],
      ])
      // The wheel scrolls the page; with the control key, as a pinch on a touch pad comes, it zooms.
      // So does one finger; two move the drawing.
      .filter((event: MouseEvent | TouchEvent) => {
        if ('touches' in event) return event.touches.length !== 1;
        return event.type === 'wheel' ? event.ctrlKey || event.metaKey : !event.button;
      })
      .wheelDelta(({ deltaY }: WheelEvent) => -Math.sign(deltaY) * Math.min(0.25, Math.abs(deltaY) / 50))
      .on('zoom', ({ transform, sourceEvent }) => {
        if (sourceEvent) this.isFitted = false;
        this.scene.onZoom(transform);
      });
    select(this.svg).call(this.zoom);
  }

  private fit(): void {
    if (!this.isFitted) return;
    const { nodes, height } = this.scene;
    const extent = (side: 'x' | 'y') => {
      const places = nodes.map((node) => node[side] ?? 0);
      return [Math.min(...places), Math.max(...places)] as const;
    };
    const [[left, right], [top, bottom]] = [extent('x'), extent('y')];
    // The legend stands at the left: the network goes beside it or below it, wherever it comes out larger.
    const legend = this.svg.querySelector('.force-graph__groups')?.getBoundingClientRect();
    // The outermost names need some room at the sides, of which a phone has little.
    const sides = Math.min(6 * MARGIN, this.room / 6);
    const places = [
      { free: legend?.width ? legend.width + MARGIN : 0, above: 0 },
      { free: 0, above: Math.min(legend?.height ?? 0, height / 2) },
    ].map(({ free, above }) => ({
      free,
      above,
      scale: Math.min(
        1,
        (this.room - free - sides) / (right - left),
        (height - above - 3 * MARGIN) / (bottom - top),
      ),
    }));
    const { free, above, scale } = places.reduce((one, other) => (other.scale > one.scale ? other : one));
    const fitted = zoomIdentity
      .translate((this.room + free) / 2, (height + above) / 2 - 6)
      .scale(Math.max(0.05, scale))
      .translate(-(left + right) / 2, -(top + bottom) / 2);
    this.zoom.transform(select(this.svg), fitted);
  }
}
