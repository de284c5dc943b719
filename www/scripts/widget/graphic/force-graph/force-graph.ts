/*
 * Draws a network and answers the pointer, the search, the panel and the time slider. The
 * constructor works out weights and colours and then asks for the drawing; render builds the
 * information bar, the surface with nodes, links and labels, the panel and the tooltip, in that
 * order. Afterwards the methods change classes and styles on the surface's selections instead of
 * drawing again. They share the highlighted node, the chosen group and the class of frozen nodes,
 * and repaint brings all nodes that aren't frozen back to their usual look.
 */
import type { ZoomTransform } from 'd3-zoom';
import { T, TF } from '@classic/shell/labels';
import { showFragment, type Markup } from '@classic/shell/markup/fragments';
import type { Owner } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { cssLength } from '@/ui/zelk/utils/markup';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { colorsByKey } from '@classic/widget/graphic/colors';
import { shownDay, type NetworkData, type Numeric } from '@classic/widget/graphic/data';
import { add, addValues, runOn, writeNumber } from '@classic/widget/graphic/drawing';
import { GraphicTooltip } from '@classic/widget/graphic/tooltip';
import { addGroupLegend, addInformationBar, addPanel, addTimeSlider } from './bars';
import {
  compareDates,
  dateOf,
  findByName,
  groupKeysOf,
  linksOf,
  type Link,
  type PlacedNode,
} from './network';
import { Surface } from './surface';

export interface ForceGraphConfig extends GraphicConfig<NetworkData> {
  /**
   * Links have a direction unless this turns it off.
   */
  directed?: Flag;
  /** The field that sizes a node. */
  sprop?: string;
  /** The labels of the fields that the tooltip shows; `displayprops` wins. */
  props?: Record<string, string>;
  displayprops?: Record<string, string>;
  /** Nodes are the pictures at the addresses in their field `icon`. */
  icons?: Flag;
  /**
   * Has an effect only if the nodes have at least two different dates.
   */
  slider?: Flag;
  /** A CSS colour, for the frame and the information bar. */
  color?: string;
}

/**
 * Limits the legend alone: nodes of further groups still get colours.
 */
const MOST_GROUPS = 20;
/** A node that is drawn smaller than this has no label. */
const LABELLED_RADIUS = 5;
const HIGHLIGHT = '#1f77b4';
/**
 * The class that marks a frozen node. mouseover, colorNode and repaint pass over its fill.
 */
const FROZEN = 'forcedLight';

/** A network laid out by forces, with search, groups, a time slider and tooltips. */
export class ForceGraphSvg extends AbstractGraphic<NetworkData> {
  /**
   * Set once the base class's constructor is done, as getData belongs to that class. The fields
   * below that use the nodes have to stay after this one.
   */
  readonly nodes: PlacedNode[] = this.getData()?.nodes ?? [];
  readonly links: Link[] = linksOf(this.getData() ?? { nodes: [], links: [] });
  readonly directed: boolean;
  readonly icons: boolean;
  display_links = false;
  display_groups = true;
  fixed_tooltip = true;
  /** The one group that keeps its colour. */
  group_id?: Numeric;
  /** The node that was centred last. */
  root?: PlacedNode;

  private isReleased = false;
  private isSelecting = false;
  private highlighted?: PlacedNode;
  /**
   * Key 0 stands for "no group" and comes first, so it takes the first colour. A group's key is
   * its id plus one, which keeps a group with the id 0 apart from it.
   */
  private readonly colorOfKey = colorsByKey([0, ...this.nodes.flatMap(groupKeysOf)]);
  private readonly heaviest: number;
  private frame!: HTMLElement;
  private area!: HTMLElement;
  private owner!: Owner;
  /**
   * Missing until draw has made it, which is why the methods ask for it with a question mark: they
   * may be called earlier and then do nothing to the drawing.
   */
  private surface?: Surface;
  private groupLegend?: SVGGElement;
  private tooltip?: GraphicTooltip;

  constructor(private readonly cfg: ForceGraphConfig) {
    // The defaults are written into the caller's record, before the base class receives it.
    cfg.width ||= 1024;
    cfg.height ||= 400;
    super(cfg);
    this.directed = isOn(cfg.directed ?? true);
    this.icons = isOn(cfg.icons);
    // If no node has a weight, the 1 keeps radiusOf from dividing zero by zero.
    this.heaviest = Math.max(0, ...this.nodes.map((node) => this.weightOf(node))) || 1;
    // Has to come last, since drawing needs the fields set above.
    this.renderWhenPresent();
  }

  /**
   * The order matters: the information bar must exist before the surface, because redraw writes
   * the scale into it, and draw needs the owner and the area.
   */
  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    this.owner = drawing.owner;
    this.frame = add(drawing.node, html`<div class="force-graph"></div>`);
    this.frame.style.maxWidth = cssLength(this.width);
    this.frame.style.setProperty('--frame', this.cfg.color || '#2647A0');
    this.frame.style.setProperty('--neighbour', this.neighbourColor());
    this.draw_info();
    this.area = add(this.frame, html`<div class="graphic-holder"></div>`);
    this.draw();
    this.draw_panel();
    this.draw_tooltip();
  }

  draw_info(): void {
    addInformationBar(this.frame, this);
  }

  draw(): void {
    const { nodes, links, directed, icons } = this;
    const size = { width: Number(this.width) || 1024, height: Number(this.height) || 400 };
    const scene = {
      nodes,
      links,
      directed,
      icons,
      ...size,
      radiusOf: (node: PlacedNode) => this.radiusOf(node),
    };
    // The old legend belongs to the svg of an earlier drawing. Forgetting it makes
    // display_clusters build one in the new svg.
    this.groupLegend = undefined;
    // The base class's render is not called by render here but when the surface reports that it
    // stands.
    this.surface = new Surface(
      this.area,
      { ...scene, onTick: () => this.tick(), onStand: () => super.render(), onZoom: this.redraw() },
      this.owner,
    );
    // These run after the surface is assigned, because they work on its selections.
    const steps = [
      () => this.listenToNodes(),
      () => this.showLinks(),
      () => this.display_clusters(),
      () => this.tick(),
      () => this.addFigures(),
    ];
    // For hundreds of nodes each is a task of its own.
    for (const step of steps) {
      if (this.surface.isLarge()) this.owner.later(0, step);
      else step();
    }
  }

  draw_panel(): void {
    const toggle = (
      ids: [string, string],
      label: string,
      isTurned: () => boolean,
      turn: (on: boolean) => void,
    ) => ({ ids, label, isOn: isTurned, turn });
    const panel = addPanel(this.frame, [
      toggle(
        ['links', 'nolinks'],
        T('d3_links'),
        () => this.display_links,
        (on) => {
          this.display_links = on;
          this.showLinks();
        },
      ),
      toggle(
        ['releaseForce', 'noreleaseForce'],
        T('d3_releaseForce'),
        () => this.isReleased,
        (on) => this.releaseForce(on),
      ),
      toggle(
        ['cluster', 'nocluster'],
        T('d3_clusters'),
        () => this.display_groups,
        (on) => {
          this.display_groups = on;
          this.display_clusters();
        },
      ),
      toggle(
        ['nodesel', 'no_nodesel'],
        T('d3_sel'),
        () => this.isSelecting,
        (on) => {
          this.isSelecting = on;
          // Thawing has to precede repaint, which leaves out nodes that still have the class.
          if (!on) this.surface?.nodes.classed(FROZEN, false);
          this.repaint();
        },
      ),
      toggle(
        ['fixtooltip', 'nofixtooltip'],
        T('d3_tooltip'),
        () => this.fixed_tooltip,
        (on) => {
          // While this is on, a tooltip stays after the pointer has left its node. Turning it off
          // must also take away the one that is showing.
          this.fixed_tooltip = on;
          if (!on) this.tooltip?.hide();
        },
      ),
    ]);
    const dates = isOn(this.cfg.slider) ? this.getSortedDate() : [];
    // The anchor loses its first character, the # of a selector: "#place" gives the id
    // "place_slider".
    if (dates.length > 1)
      addTimeSlider(panel, `${this.anchor.slice(1)}_slider`, dates, this.owner, (date) => this.filter(date));
  }

  draw_tooltip(): void {
    // A function, so that the tooltip can learn the width of the moment and not the one at the
    // start.
    const room = () => ({ width: this.area.clientWidth || Number(this.width), height: Number(this.height) });
    const tooltip = (this.tooltip = new GraphicTooltip(this.frame, this.owner, room));
    // Puts the tooltip at a fixed place, and does so again at each move of the mouse over the
    // area.
    const goHome = () => Object.assign(tooltip, { left: 10, top: 45 });
    this.area.addEventListener('mousemove', goHome);
    goHome();
  }

  /**
   * Highlights a node, its neighbours and the links between them. The earlier highlight is taken
   * away first, since only one node is remembered. The search passes false for add_tooltip, to
   * show the node without its tooltip.
   */
  mouseover(node: PlacedNode, index?: number, add_tooltip = true): void {
    this.reset();
    this.highlighted = node;
    const neighbours = this.neighboursOf(node);
    const lit = this.surface?.nodes
      .filter((other) => other === node || neighbours.has(other))
      .style('opacity', 1);
    // Frozen nodes become opaque like the others but keep their fill.
    lit
      ?.filter(`:not(.${FROZEN})`)
      .style('fill', (other) => (other === node ? HIGHLIGHT : this.neighbourColor()));
    lit?.filter((other) => other === node).style('stroke-width', '2px');
    this.surface?.labels
      .filter((other) => other === node)
      .select('text')
      .attr('class', 'f_label_sel');
    // In a directed network the links that start at the node are marked apart from those that end
    // there.
    this.linksAt(node)
      ?.classed('f_ghost', false)
      .classed('f_ghost_selected', true)
      .classed('f_outgoing', ({ source }) => this.directed && source === node);
    this.showTooltype(node, index, add_tooltip);
  }

  mouseout(_node?: PlacedNode): void {
    this.reset();
    // Drops a tooltip that is still waiting to appear, even when shown ones are to stay.
    this.tooltip?.cancel();
    if (!this.fixed_tooltip) this.tooltip?.hide();
  }

  /** Takes the highlight away, also one that a search has left. */
  reset(): void {
    // Without a highlight there is nothing to undo, which spares a repaint of all nodes.
    if (!this.highlighted) return;
    // Must run before the node is forgotten. Its links become faint again only if links are not
    // shown in general.
    this.linksAt(this.highlighted)
      ?.classed('f_ghost', !this.display_links)
      .classed('f_ghost_selected', false);
    this.highlighted = undefined;
    this.repaint();
  }

  /**
   * The title is the name, with the day if the node has a date, as in "wind, 100". The content is
   * handed over as a function: the node's own script if it has one, else the default lines.
   */
  showTooltype(node: PlacedNode, _index?: number, add_tooltip = true): void {
    if (!add_tooltip) return;
    const date = dateOf(node);
    const title = date === undefined ? node.name : `${node.name}, ${shownDay(date)}`;
    this.tooltip?.showSoon(title, () => (node.t ? runOn(this.frame, node.t) : this.defaultTooltip(node)));
  }

  defaultTooltip(node: PlacedNode): void {
    const title = this.tooltip?.title;
    // The node's link is a script and not an address. The anchor points to # merely to be a link,
    // and preventDefault stops the page from going there.
    if (title && node.link) {
      showFragment(title, html`<a href="#">${node.name}</a>`);
      title.firstElementChild!.addEventListener('click', (event) => {
        event.preventDefault();
        runOn(title, node.link, event);
      });
    }
    // displayprops replaces props as a whole; the two are not merged.
    const lines = Object.entries(this.cfg.displayprops ?? this.cfg.props ?? {}).map(([field, label]) => {
      const value = node[field];
      // Only texts and numbers get a line. A zero is shown, while missing, null and nested values
      // are left out.
      const isShown = typeof value === 'string' || typeof value === 'number';
      return isShown && html`<div><span class="graphic-tooltip__label">${label}</span> : ${value}</div>`;
    });
    this.updateTooltip(html`${lines}`);
  }

  updateTooltip(content: Markup): void {
    this.tooltip?.update(content);
  }

  colorNode(selector: string, color: string, mode: string): void {
    for (const { style, classList } of this.find(selector, mode))
      if (!classList.contains(FROZEN)) style.fill = color;
  }

  switchOpacity(selector: string, opacity: Numeric, mode: string): void {
    for (const { style } of this.find(selector, mode)) style.opacity = String(opacity);
  }

  /** A frozen node and its neighbours keep the colours that they have. */
  freezNode(node: PlacedNode): void {
    const group = this.neighboursOf(node).add(node);
    // The node's own state decides for the whole group, so a neighbour frozen through another node
    // is thawed along with it.
    const wasFrozen = this.surface?.nodes.filter((other) => other === node).classed(FROZEN);
    this.surface?.nodes.filter((other) => group.has(other)).classed(FROZEN, !wasFrozen);
  }

  /** Shows the network as it stood at a date. */
  filter(maxDate: Numeric): void {
    // A node without a date is taken to be as old as the date asked for, so it is never later and
    // stays visible.
    const isLater = (node: PlacedNode) => compareDates(dateOf(node) ?? maxDate, maxDate) > 0;
    this.surface?.nodes.classed('f_hide', isLater);
    this.surface?.labels.classed('f_hide', isLater);
    // A link needs both of its ends: it goes as soon as one of them is hidden.
    this.surface?.links.classed('f_hide', ({ source, target }) => isLater(source) || isLater(target));
  }

  getSortedDate(): Numeric[] {
    // Each date appears once, nodes without one add nothing, and the order is that of
    // compareDates. Dates 9, 100 and 20 give 9, 20, 100.
    return [...new Set(this.nodes.flatMap((node) => dateOf(node) ?? []))].toSorted(compareDates);
  }

  /** With an id only that group keeps its colour; without one all do. */
  display_clusters(groupId?: Numeric): void {
    // A call without an id also forgets an earlier choice, as happens when the panel turns the
    // groups on or off.
    this.group_id = groupId;
    const groups = this.getData()?.groups?.slice(0, MOST_GROUPS) ?? [];
    if (this.surface && groups.length > 0) {
      // Built at the first call after a drawing and kept from then on; later calls only hide or
      // show it. A click on a group comes back here with its id.
      this.groupLegend ??= addGroupLegend(this.surface.svg, [
        { name: T('none'), color: this.colorOfKey(0) },
        ...groups.map(({ id, name }) => ({
          name,
          color: this.colorOfKey(Number(id) + 1),
          choose: () => this.display_clusters(id),
        })),
      ]);
      this.groupLegend.classList.toggle('f_hide', !this.display_groups);
    }
    this.repaint();
  }

  search(term: string): void {
    // An emptied field leaves the last highlight and message as they are.
    if (!term) return;
    const { node, count } = findByName(this.nodes, term);
    this.frame.querySelector('[id="infoBox"]')!.textContent = node
      ? TF('graphic_matches', count)
      : T('graphic_no_match');
    if (node) this.center(this.nodes.indexOf(node));
  }

  /**
   * Takes the node's place in the list, despite the parameter's name, and ignores one that doesn't
   * exist.
   */
  center(nodeId: Numeric): void {
    const node = this.nodes[Number(nodeId)];
    if (!node || !this.surface) return;
    const { clientWidth, clientHeight } = this.area;
    // The node goes to the middle of the area, but no further than 300 to the right and 200 down:
    // in an area of 1000 by 300 that is 300, 150.
    const [x, y] = [Math.min(300, Math.trunc(clientWidth / 2)), Math.min(200, Math.trunc(clientHeight / 2))];
    // Held in its place, or the forces would carry it away again.
    Object.assign(node, { fx: node.x, fy: node.y });
    // The node centred before is let go, so that searches don't pin down more and more of the
    // network. If it is the same node, it must stay held.
    if (this.root && this.root !== node) Object.assign(this.root, { fx: null, fy: null });
    this.surface.moveBy(x - node.x!, y - node.y!);
    this.mouseover(node, Number(nodeId), false);
    this.root = node;
  }

  /** Answers what a zoom or a pan does. */
  redraw(): (transform: ZoomTransform) => void {
    return (transform) => {
      const { k: scale } = transform;
      this.surface?.layer.setAttribute('transform', transform.toString());
      // In place: a new text node at each frame would have the page's styles worked out anew.
      this.frame.querySelector('[id="scaleBox"]')!.firstChild!.nodeValue = writeNumber(scale);
      // Labels depend on the size as seen: at scale 0.5 a node of radius 5 measures 2.5 and loses
      // its label, while one of radius 20 measures 10 and keeps it.
      this.surface?.showLabels(
        this.nodes.filter((node) => this.radiusOf(node) * scale >= LABELLED_RADIUS),
        scale,
      );
    };
  }

  tick(): void {
    this.surface?.place();
  }

  showLinks(): void {
    this.surface?.links.classed('f_ghost', !this.display_links);
  }

  /** Released, the nodes' places no longer tell who is linked: the links are shown then. */
  releaseForce(isReleased = false): void {
    // Sets the switch for the links too, in both directions: ending the release hides them, even
    // if they were shown before it.
    this.isReleased = this.display_links = isReleased;
    this.showLinks();
    this.surface?.release(isReleased);
  }

  protected hasData(): boolean {
    return this.nodes.length > 0;
  }

  private listenToNodes(): void {
    // After a touch, browsers send mouse events as well. The mouseout among them would take the
    // highlight away, so it is ignored, and the click highlights the node instead.
    let isTouched = false;
    this.surface?.nodes
      .on('mouseover', (_event, node) => this.mouseover(node))
      .on('mouseout', (_event, node) => isTouched || this.mouseout(node))
      // A finger can't rest on a node: what it has tapped stays highlighted.
      .on('pointerover', ({ pointerType }: PointerEvent) => (isTouched = pointerType === 'touch'))
      .on('click', (event: Event, node) => {
        if (isTouched) this.mouseover(node);
        if (!this.isSelecting) return;
        // While selecting, the click is used up here and doesn't reach the elements around the
        // node.
        event.stopPropagation();
        this.freezNode(node);
      });
  }

  private addFigures(): void {
    const { nodes } = this;
    addValues(
      this.area,
      T('graphic_figures'),
      nodes.map((node) => [node.name, this.weightOf(node)]),
      (index) => {
        // The rows have the order of the nodes, so the index fits both. center shows no tooltip,
        // which is why it is asked for separately.
        this.center(index);
        this.showTooltype(nodes[index]!);
      },
    );
  }

  private weightOf(node: PlacedNode): number {
    // A missing, negative or unreadable value counts as 0, and a number written as text counts as
    // that number.
    return Math.max(0, Number(node[this.cfg.sprop || 'value']) || 0);
  }

  private radiusOf(node: PlacedNode): number {
    // The radius runs from 5 to 20. The square root softens the differences: with a heaviest
    // weight of 4, a node of weight 1 gets 5 + 15 * 0.5 = 12.5.
    return LABELLED_RADIUS + 15 * Math.sqrt(this.weightOf(node) / this.heaviest);
  }

  private neighbourColor(): string {
    return this.directed ? '#FF6600' : '#15FF00';
  }

  private linksAt(node: PlacedNode) {
    return this.surface?.links.filter(({ source, target }) => source === node || target === node);
  }

  private neighboursOf(node: PlacedNode): Set<PlacedNode> {
    // Follows links in both directions and names a neighbour once, however many links lead to it.
    // Before there is a surface the set is empty. It is a new set each time, so freezNode may add
    // to it.
    return new Set(
      this.linksAt(node)
        ?.data()
        .map(({ source, target }) => (source === node ? target : source)),
    );
  }

  /**
   * Gives the key for the node's colour: 0 with groups turned off, its first group if none is
   * chosen, else the chosen group if the node is in it, or 0. A node in groups 3 and 5 has the
   * keys 4 and 6; with group 5 chosen it gets 6.
   */
  private keyOf(node: PlacedNode): number {
    const keys = this.display_groups ? groupKeysOf(node) : [];
    return (
      (this.group_id === undefined ? keys[0] : keys.find((key) => key === Number(this.group_id) + 1)) ?? 0
    );
  }

  /** Gives all nodes but the frozen ones their usual look. */
  private repaint(): void {
    const free = this.surface?.nodes.filter(`:not(.${FROZEN})`);
    // The labels don't carry the class of frozen nodes, so they are matched through the nodes that
    // they belong to.
    const freeNodes = new Set(free?.data());
    free
      ?.style('fill', (node) => this.colorOfKey(this.keyOf(node)))
      .style('opacity', this.icons ? 0.6 : 0.5)
      .style('stroke-width', '1px');
    this.surface?.labels
      .filter((node) => freeNodes.has(node))
      .select('text')
      .attr('class', 'f_label');
  }

  private find(selector: string, mode: string): SVGElement[] {
    const found = [...(this.surface?.svg.querySelectorAll<SVGElement>(selector) ?? [])];
    // "all" gives all matches and "one" the first. With another mode the end of the slice is 0,
    // and nothing is found.
    return found.slice(0, mode === 'all' ? undefined : Number(mode === 'one'));
  }
}
