/*
 * Draws the entities round one entity with cytoscape and lets the user pick nodes and edges in the
 * drawing. Data goes from the options through `groupBiDirectionalEdges` and `chooseElements` into
 * `elements`, and from there, once a layout has been loaded, into a new cytoscape instance.
 * Choosing and drawing are separate steps: `displayGraph` draws nothing itself, and `runLayout`
 * does nothing before it has run. A refresh replaces nodes and edges in the options and repeats
 * the choosing. In print mode the drawing ends as a still image without controls.
 */
import type { Core, EdgeSingular, EventObject, NodeSingular, StylesheetJson } from 'cytoscape';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import { letPageScroll } from '@/corvex/components/graph/let-page-scroll';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy, type Lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import style from './entity-graph-style';
import GraphControlsView, { showReadably } from './graph-controls.view';
import {
  chooseElements,
  groupBiDirectionalEdges,
  type DisplayParameters,
  type DrawnEdge,
  type GraphData,
} from './graph-elements';
import { openNode, runPlugin } from './graph-plugin-menu';
import type { GraphLayout } from './layouts/layout';

export interface EntityGraphOptions extends Partial<GraphData> {
  entity: Entity;
  displayParameters: DisplayParameters;
}

/**
 * Each layout is a module of its own, imported when it is asked for.
 */
const LAYOUTS: Partial<Record<string, Lazy<GraphLayout>>> = {
  concentric: lazy(() => import('./layouts/graph-layout-concentric')),
  dagre: lazy(() => import('./layouts/graph-layout-dagre')),
  euler: lazy(() => import('./layouts/graph-layout-euler')),
  evenparent: lazy(() => import('./layouts/graph-layout-evenparent')),
  fcose: lazy(() => import('./layouts/graph-layout-fcose')),
  klay: lazy(() => import('./layouts/graph-layout-klay')),
  spread: lazy(() => import('./layouts/graph-layout-spread')),
};
/** How long the pictures of the nodes may take before the drawing itself becomes one, for paper. */
const PICTURES = 5000;

/**
 * The surroundings of an entity. Triggers "graph:ready" when there is something to draw, upon which its owner asks
 * for a layout, and "rendered" once that stands still.
 */
export default class EntityGraph extends View<EntityGraphOptions, Entity> {
  /** The current drawing. */
  declare graph?: Core;
  /**
   * Undefined until the first `displayGraph`, which is what `isGraphReady` and `runLayout` go by.
   */
  declare private elements?: GraphData;
  /**
   * Announces "rendered"; `clear` cancels it along with its drawing.
   */
  declare private timer?: ReturnType<typeof setTimeout>;

  className() {
    return 'entity-graph u-fit';
  }

  regions() {
    return { controls: '.js-controls' };
  }

  template() {
    const label = t('main:entity.graph.label', { name: this.options.entity.getName() });
    return html`<div class="entity-graph__bar js-controls"></div>
      <div class="entity-graph__drawing" role="img" aria-label="${label}"></div>`;
  }

  initialize({ edges = [] }: EntityGraphOptions) {
    // Changes the edges in place, so it has to come before `displayGraph` chooses among them.
    groupBiDirectionalEdges(edges);
    this.listenTo(ventChannel, Events.ENTITY_REFRESH_ENTITY_GRAPH, this.refresh);
  }

  onAttach() {
    const listening = new AbortController();
    this.once('destroy', () => listening.abort());
    // On a page of its own there is nothing to scroll.
    if (!this.el.closest('.entity-graph-viewer')) letPageScroll(this.drawing(), listening.signal);
    this.displayGraph();
  }

  /**
   * Stops the timer too, or "rendered" could still be triggered on a destroyed view.
   */
  onBeforeDestroy() {
    this.clear();
  }

  isGraphReady(): boolean {
    return this.elements !== undefined;
  }

  displayGraph(): void {
    const { entity, nodes = [], edges = [], displayParameters } = this.options;
    this.model = entity;
    // Set before the event, because a listener may call `runLayout` at once, which needs the
    // elements.
    this.elements = chooseElements(entity.id!, { nodes, edges }, displayParameters);
    this.triggerMethod('graph:ready');
  }

  runLayoutNodes(): void {
    this.runLayout('fcose');
  }

  runLayoutHierarchy(): void {
    this.runLayout('dagre');
  }

  runLayout(layoutKey: string): void {
    // An unknown key is ignored. An own-property test keeps inherited names such as 'toString'
    // from passing as layouts.
    if (!Object.hasOwn(LAYOUTS, layoutKey)) return;
    LAYOUTS[layoutKey]!()
      .then((layout) => {
        // The view may have been destroyed while the layout was loading.
        if (!this.isDestroyed() && this.elements) this.draw(layout);
      })
      .catch(console.error);
  }

  onNodeClick(node: NodeSingular): void {
    this.highlight((edge) => edge.connectedNodes().contains(node));
  }

  /**
   * Lights up all edges with the label of the one that was tapped, wherever they are in the graph.
   */
  onEdgeClick({ target }: EventObject): void {
    const label = (target as EdgeSingular).data('label') as string;
    this.highlight((edge) => edge.data('label') === label);
  }

  private highlight(isMeant: (edge: EdgeSingular) => boolean): void {
    const primary = style.getGraphColor('primary');
    // Goes over all edges, not just those meant, so that the ones lit by an earlier choice get
    // their usual colour back.
    for (const edge of this.graph!.edges().toArray()) {
      edge.style('line-color', isMeant(edge) ? primary : style.getEntityEdgeLineColor(edge));
    }
  }

  private refresh(): void {
    const { options } = this;
    void mainChannel
      .request('store:entity:getItem', { id: options.entity.id!, useCache: false })
      .done((entity) => {
        const { nodes, edges } = entity.get('entityGraph') ?? {};
        // An answer without nodes or edges leaves the present drawing as it is.
        if (this.isDestroyed() || !nodes || !edges) return;
        // The options keep their entity and display parameters, so depth and types stay as chosen.
        Object.assign(options, { nodes, edges });
        groupBiDirectionalEdges(edges as DrawnEdge[]);
        this.displayGraph();
      });
  }

  private draw({ layoutOptions, layoutStyles }: GraphLayout): void {
    const isPrinting = Boolean(mainChannel.request('states:isInPrintMode'));
    const { nodes, edges } = this.elements!;
    const styleSheet: StylesheetJson = [];
    // Named steps let the log say where a drawing failed. They build on each other: the rules must
    // be filled in before cytoscape gets them, and the graph must exist before its layout runs. A
    // failure ends the sequence, so an error in the styles leaves the former drawing standing, as
    // `clear` comes only in the second step.
    const phases: [string, () => void][] = [
      [
        'style section',
        () => {
          style.globalStyles(styleSheet);
          layoutStyles?.(styleSheet);
        },
      ],
      [
        'graph initialisation',
        () => {
          this.clear();
          this.graph = cytoscape({
            container: this.drawing(),
            // The drawing keeps what it gets.
            elements: structuredClone([...nodes, ...edges]),
            style: styleSheet,
            minZoom: 0.2,
            maxZoom: 2,
          });
        },
      ],
      [
        'rendering',
        () => {
          const graph = this.graph!;
          const { animationDuration = 1000 } = layoutOptions;
          // Time stands in for the end of the animation: 1000 ms unless the layout names its own
          // duration. When printing nothing is animated, and the wait is for the pictures of the
          // nodes.
          this.timer = setTimeout(
            () => {
              // Comes before the event, so that whoever waits for "rendered" finds the image in
              // place.
              if (isPrinting) this.becomePicture(graph);
              this.triggerMethod('rendered');
            },
            isPrinting ? PICTURES : animationDuration,
          );
          // Registered before `run`, since a layout that isn't animated may stop within that call.
          if (!isPrinting) graph.one('layoutstop', () => showReadably(graph));
          graph.layout({ ...layoutOptions, ...(isPrinting && { animate: false }) }).run();
          runPlugin(this);
          if (!isPrinting) this.showControls(graph);
          graph.on('tap', 'edge', (event) => this.onEdgeClick(event));
        },
      ],
    ];
    for (const [name, run] of phases) {
      try {
        run();
      } catch (error) {
        console.error(`The relation graph failed at its ${name}: ${String(error)}`);
        return;
      }
    }
  }

  private showControls(graph: Core): void {
    // Controls hold on to one graph, so each drawing needs new ones.
    const controls = new GraphControlsView({ graph });
    this.listenTo(controls, 'choose', this.onNodeClick);
    this.showChildView('controls', controls);
    // A tap reaches edges and controls separately. `showChosen` triggers no "choose", so
    // `onNodeClick` doesn't run twice; a choice in the controls arrives by that event instead.
    graph.on('tap', 'node', ({ target }: { target: NodeSingular }) => {
      this.onNodeClick(target);
      controls.showChosen(target);
    });
    graph.on('dbltap', 'node', ({ target }: { target: NodeSingular }) => openNode(target));
  }

  private drawing(): HTMLElement {
    return this.el.querySelector('.entity-graph__drawing')!;
  }

  private becomePicture(graph: Core): void {
    const picture = new Image();
    // Takes the whole graph, not just the visible part, at four times its size, and has to happen
    // before the graph is destroyed.
    picture.src = graph.png({ full: true, scale: 4, bg: '#fff' });
    // The surrounding element already has the label for screen readers.
    picture.alt = '';
    graph.destroy();
    // Keeps a later `clear` from destroying the same graph again.
    this.graph = undefined;
    this.drawing().replaceChildren(picture);
  }

  /**
   * Also runs before the first drawing, when there is neither timer nor graph and nothing happens.
   */
  private clear(): void {
    clearTimeout(this.timer);
    this.graph?.destroy();
    this.graph = undefined;
  }
}
