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
import { add } from '../drawing';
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
  onZoom(transform: ZoomTransform): void;
}

type Marks<Datum> = Selection<SVGElement, Datum, SVGGElement, Datum[]>;

const LINK_DISTANCE = 300;
const LINK_STRENGTH = 0.25;
const MARGIN = 24;
/** So many elements can be drawn in one frame. A larger network is a sketch while it moves, and then comes in batches. */
const BATCH = 120;
/** The milliseconds of each frame that go into further steps of the forces. */
const STEP_TIME = 12;
let lastArrow = 0;

/** The drawing of a network: its elements, the forces that place them, and the zoom. */
export class Surface {
  readonly svg: SVGSVGElement;
  readonly layer: SVGGElement;
  readonly links: Marks<Link>;
  readonly nodes: Marks<PlacedNode>;
  readonly labels: Marks<PlacedNode>;
  readonly simulation: Simulation<PlacedNode, Link>;
  private readonly zoom = zoom<SVGSVGElement, unknown>().scaleExtent([0.05, 8]);
  private readonly springs = forceLink<PlacedNode, Link>().distance(LINK_DISTANCE);
  /** Until the user moves the drawing, it keeps all nodes in sight. */
  private isFitted = true;
  private room: number;
  private readonly sketch: SVGPathElement;
  private readonly batches: SVGGElement[] = [];
  private stopRevealing?: () => void;

  constructor(
    area: HTMLElement,
    private readonly scene: Scene,
    private readonly owner: Owner,
  ) {
    const { nodes, links, width, height, radiusOf } = scene;
    const arrow = `force-arrow-${++lastArrow}`;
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
          id="${arrow}"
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
    this.links = this.addMarks('path', links)
      .attr('class', 'link')
      .attr('source', ({ source }) => source.id)
      .attr('target', ({ target }) => target.id)
      .attr('marker-end', scene.directed ? `url(#${arrow})` : null);
    this.nodes = this.addMarks(scene.icons ? 'image' : 'circle', nodes)
      .attr('id', ({ id }) => `node-${id}`)
      .attr('class', 'node');
    if (scene.icons) this.showIcons();
    else this.nodes.attr('r', radiusOf);
    this.labels = this.addMarks('g', nodes)
      .attr('id', ({ id }) => `label-${id}`)
      .attr('class', 'Label f_faded');
    this.labels
      .append('text')
      .attr('class', 'f_label')
      .attr('y', radiusOf)
      .attr('dy', '1em')
      .text(({ name }) => name);

    this.simulation = forceSimulation<PlacedNode, Link>(nodes)
      .alphaDecay(0.04)
      .force('links', this.springs.links(links).strength(LINK_STRENGTH))
      .force('charge', forceManyBody().strength(-60))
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

  place(): void {
    this.stopRevealing?.();
    if (this.isRushing()) {
      for (const batch of this.batches) batch.classList.toggle('f_hide', true);
      this.sketch.setAttribute('d', this.scene.nodes.map(({ x, y }) => `M${x},${y}h0`).join(''));
    } else {
      this.placeMarks(() => true);
      this.reveal();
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

  private addMarks<Datum>(name: string, data: Datum[]): Marks<Datum> {
    const parts = Array.from({ length: Math.ceil(data.length / BATCH) }, (_, index) =>
      data.slice(index * BATCH, (index + 1) * BATCH),
    );
    const groups = select(this.layer)
      .append('g')
      .selectAll<SVGGElement, Datum[]>('g')
      .data(parts)
      .join<SVGGElement>('g');
    this.batches.push(...groups.nodes());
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
    const next = this.batches.findLast((batch) => batch.matches('.f_hide'));
    if (!next) return this.sketch.removeAttribute('d');
    next.classList.remove('f_hide');
    this.stopRevealing = this.owner.later(30, () => this.reveal());
  }

  private isLarge(): boolean {
    return this.scene.nodes.length > BATCH;
  }

  private isRushing(): boolean {
    return this.isLarge() && this.simulation.alpha() >= this.simulation.alphaMin();
  }

  /** Nobody can aim at a node that still moves: a small network stands after a few frames. */
  private hurry(): void {
    const end = performance.now() + STEP_TIME;
    while (performance.now() < end && this.simulation.alpha() > this.simulation.alphaMin())
      this.simulation.tick();
  }

  private showIcons(): void {
    const { radiusOf } = this.scene;
    this.nodes.attr('href', ({ icon }) => (typeof icon === 'string' ? safeUrl(icon) : null));
    for (const name of ['x', 'y']) this.nodes.attr(name, (node) => -radiusOf(node));
    for (const name of ['width', 'height']) this.nodes.attr(name, (node) => 2 * radiusOf(node));
  }

  private letMove(): void {
    this.zoom
      .extent(() => [
        [0, 0],
        [this.room, this.scene.height],
      ])
      // The wheel scrolls the page; with the control key, as a pinch on a touch pad comes, it zooms.
      .filter((event: MouseEvent) =>
        event.type === 'wheel' ? event.ctrlKey || event.metaKey : !event.button,
      )
      .wheelDelta(({ deltaY }: WheelEvent) => -Math.sign(deltaY) * Math.min(0.25, Math.abs(deltaY) / 50))
      .on('zoom', ({ transform, sourceEvent }) => {
        if (sourceEvent) this.isFitted = false;
        this.scene.onZoom(transform);
      });
    select(this.svg).call(this.zoom);
    const dragging = drag<SVGElement, PlacedNode>().on('drag', ({ x, y }, node) => {
      this.isFitted = false;
      Object.assign(node, { x, y, fx: x, fy: y });
      if (this.isLarge()) this.placeMarks((other) => other === node);
      else this.simulation.alpha(0.05).restart();
    });
    this.nodes.call(dragging);
  }

  private fit(): void {
    if (!this.isFitted) return;
    const { nodes, height } = this.scene;
    const extent = (side: 'x' | 'y') => {
      const places = nodes.map((node) => node[side] ?? 0);
      return [Math.min(...places), Math.max(...places)] as const;
    };
    const [[left, right], [top, bottom]] = [extent('x'), extent('y')];
    // The legend stands at the left.
    const free = this.svg.querySelector('.force-graph__groups') ? Math.min(150, this.room / 5) : 0;
    const scale = Math.min(
      1,
      (this.room - free - 6 * MARGIN) / (right - left),
      (height - 3 * MARGIN) / (bottom - top),
    );
    const fitted = zoomIdentity
      .translate((this.room + free) / 2, height / 2 - 6)
      .scale(Math.max(0.05, scale))
      .translate(-(left + right) / 2, -(top + bottom) / 2);
    this.zoom.transform(select(this.svg), fitted);
  }
}
