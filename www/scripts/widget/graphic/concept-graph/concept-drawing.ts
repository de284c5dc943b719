/*
 * Keeps a cytoscape graph of concepts and changes it by differences. Every change of content or
 * layout goes through `applyDiff`, which alters the elements, rewrites the bar and the text
 * alternative, and then starts `arrange` to place the nodes. A difference may also name a request,
 * whose answer replaces the whole graph by way of `loadDataDynamically`, `reset` and `applyDiff`
 * again. As loading and the force layout are asynchronous, code after an await checks that its
 * owner or its layout still holds.
 */
import type { Core, LayoutOptions, NodeSingular, StylesheetJson } from 'cytoscape';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import { letPageScroll } from '@/corvex/components/graph/let-page-scroll';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { colorsByKey } from '@classic/widget/graphic/colors';
import type {
  ConceptDifference,
  ConceptEdge,
  ConceptLayout,
  ConceptNode,
} from '@classic/widget/graphic/data';
import { add, addValues } from '@classic/widget/graphic/drawing';
import { postForText } from '@classic/widget/graphic/requests';
import { ConceptBar } from './concept-bar';
import { readDifference } from './difference';
import { branched, circular, flatten, indented, radial, spanningTrees } from './places';
import { qiv_js_dbclick } from './toolbox';

const loadSprings = lazy(() => import('@/corvex/components/entity/entity-graph/layouts/graph-layout-fcose'));

/**
 * "force" is missing here because `arrange` takes the springs for it instead of a tree.
 */
const PLACES = { circle: circular, indent: indented, tree: branched, radial };
const PADDING = 16;
/** Below this the labels can't be read: what doesn't fit then is reached by dragging. */
const SMALLEST_FIRST_ZOOM = 0.6;

/**
 * Numbers and texts give the same id: source 3 and target "12" become `["3","12"]`. Direction
 * counts, so an edge must be removed with the same source and target as it was added with.
 */
const edgeId = ({ source, target }: ConceptEdge) => JSON.stringify([String(source), String(target)]);
/**
 * The documents count first, the occurrences only where the documents are null or undefined. Zero,
 * a missing value or a text that is no number becomes 1, so a weight can be divided by and the
 * square root below has a valid operand.
 */
const weightOf = (node: NodeSingular) =>
  Number(node.data('NbDocument') ?? node.data('NbOccurenceTotale')) || 1;

/**
 * The canvas doesn't take part in the page's CSS, so colours and font are read from the element
 * here, once, when the graph is made. Later rules win over earlier ones: a label is first centred,
 * then set below its node, and for "listed" nodes set to the right.
 */
function styleOf(element: Element): StylesheetJson {
  const page = getComputedStyle(element);
  const token = (name: string) => page.getPropertyValue(`--${name}`).trim();
  const label = {
    label: 'data(Nom)',
    color: token('text'),
    'font-size': 16,
    'text-valign': 'center' as const,
  };
  const halo = { 'text-outline-color': token('surface'), 'text-outline-width': 2 };
  return [
    {
      selector: 'node',
      style: { ...label, ...halo, 'font-family': page.fontFamily, 'text-events': 'yes' },
    },
    {
      selector: 'node',
      style: {
        'text-valign': 'bottom',
        'text-margin-y': 2,
        'text-wrap': 'ellipsis',
        'text-max-width': '170px',
      },
    },
    {
      selector: 'node.listed',
      style: { 'text-valign': 'center', 'text-halign': 'right', 'text-margin-x': 4, 'text-margin-y': 0 },
    },
    {
      selector: 'node[size]',
      style: { width: 'data(size)', height: 'data(size)', 'background-color': 'data(color)' },
    },
    {
      selector: 'node:selected',
      style: {
        'border-width': 3,
        'border-color': token('text'),
        'text-outline-color': token('mark'),
        'text-outline-width': 4,
      },
    },
    {
      selector: 'edge',
      style: { width: 1.5, 'line-color': token('line-strong'), opacity: 0.5, events: 'no' },
    },
    { selector: 'edge.aside', style: { opacity: 0.12 } },
    {
      selector: 'edge.stepped',
      style: {
        'curve-style': 'taxi',
        'taxi-direction': 'downward',
        'taxi-turn': '100%',
        'taxi-turn-min-distance': 0,
      },
    },
  ];
}

/** Draws the concepts, and takes the three orders that a page gives a concept graph. */
export default class ConceptDrawing {
  private readonly graph: Core;
  private readonly bar: ConceptBar;
  private readonly holder: HTMLElement;
  private readonly figures: HTMLElement;
  /**
   * Lives as long as the drawing, so a category keeps its colour through a reset, a new answer or
   * a change of layout.
   */
  private readonly colorOf = colorsByKey();
  private loading?: Owner;
  private smallestZoom = SMALLEST_FIRST_ZOOM;
  /**
   * The latest run of `arrange`, for `showWhole` to wait on. Its failures are caught where it is
   * set, so awaiting it doesn't throw.
   */
  private arranging = Promise.resolve();

  constructor(
    element: HTMLElement,
    private readonly owner: Owner,
    private layout: ConceptLayout,
    private readonly rootId?: string,
  ) {
    showFragment(element, html``);
    // The bar is built before `this.graph` exists. That works because these functions read it only
    // when they are called.
    this.bar = new ConceptBar(element, {
      selection: () =>
        this.graph
          .nodes(':selected')
          .map((node) => node.id())
          .join(','),
      setLayout: (visType) => this.applyDiff({ visType }),
      fit: () => this.graph.fit(this.graph.nodes(), PADDING),
    });
    this.holder = add(element, html`<div class="graphic-holder"></div>`);
    const container = add(
      this.holder,
      html`<div
        class="concept-graph__drawing graphic-picture"
        role="img"
        aria-label="${T('graphic_concepts')}"
      ></div>`,
    );
    this.figures = add(this.holder, html`<div></div>`);
    letPageScroll(this.holder, owner.signal);
    this.graph = cytoscape({
      container,
      style: styleOf(element),
      minZoom: 0.15,
      maxZoom: 2,
      selectionType: 'additive',
    });
    this.listen();
    // Fits the graph anew whenever its container changes size, for example when a hidden pane is
    // opened. This also drops the zoom and the position that the user had chosen.
    const observer = new ResizeObserver(() => this.showReadably());
    observer.observe(container);
    owner.onEnd(() => {
      observer.disconnect();
      this.graph.destroy();
    });
  }

  reset(): void {
    this.graph.elements().remove();
    this.describe();
  }

  /**
   * The order matters: removals, nodes, their data, edges, and last the sizes, which depend on all
   * nodes that are there by then. An empty difference, or one with only `visType`, changes no
   * concept but still rewrites the bar and places the nodes again.
   */
  applyDiff(given: ConceptDifference | string): void {
    const { graph } = this;
    const difference = readDifference(given);
    const {
      addNodes = [],
      addEdges = [],
      removeNodes = [],
      removeEdges = [],
      updateForNodesProperties = [],
    } = difference;
    const find = (id: string | number) => graph.getElementById(String(id));
    // The id is left out because cytoscape doesn't let the id of an element change.
    const dataOf = ({ id: _id, ...data }: ConceptNode) => data;
    graph.batch(() => {
      // Removals come first, so a concept that is both removed and added starts afresh. Its edges
      // go with the node.
      for (const id of [...removeNodes.map((node) => node.id), ...removeEdges.map(edgeId)]) find(id).remove();
      // The id serves as the name until the data below brings a `Nom`. A concept that is there
      // already isn't added twice; it only gets the new data.
      for (const { id } of addNodes)
        if (find(id).empty()) graph.add({ data: { id: String(id), Nom: String(id) } });
      for (const node of [...addNodes, ...updateForNodesProperties]) find(node.id).data(dataOf(node));
      for (const edge of addEdges) {
        const [id, source, target] = [edgeId(edge), String(edge.source), String(edge.target)];
        // Cytoscape can't add an edge without both its ends, so an edge to an unknown concept is
        // left out.
        if (find(id).empty() && find(source).nonempty() && find(target).nonempty())
          graph.add({ data: { id, source, target } });
      }
      // All nodes are sized again, as one new heaviest concept changes the scale for the rest. The
      // diameter runs up to 28: with a heaviest weight of 100, a weight of 25 gives 8 + 20 × 0.5 =
      // 18.
      const heaviest = Math.max(...graph.nodes().map(weightOf));
      for (const node of graph.nodes().toArray())
        node.data({
          size: 8 + 20 * Math.sqrt(weightOf(node) / heaviest),
          color: this.colorOf(node.data('Categorie') ?? ''),
        });
    });
    // Set before the next two calls: `describe` shows it in the bar, and `arrange` compares it
    // with the layout it began with.
    this.layout = difference.visType ?? this.layout;
    this.describe();
    this.arranging = this.arrange().catch(console.warn);
    if (difference.request) void this.loadDataDynamically(`mod.php?${difference.request}`);
  }

  /** The graph stays as it is until the new one is there, and when that fails. */
  async loadDataDynamically(path: string): Promise<void> {
    this.loading?.end();
    const loading = (this.loading = new Owner(this.owner.signal));
    this.holder.ariaBusy = 'true';
    try {
      // Read before the reset, so an answer that fails or can't be read leaves the old graph in
      // place.
      const difference = readDifference(await postForText(path, '', loading.signal));
      this.reset();
      // Without its request, an answer can't set off another loading, and so on without end.
      this.applyDiff({ ...difference, request: undefined });
    } catch (error) {
      tellFailure(error);
    }
    // A loading that a later one has replaced must not take away the busy mark of its successor.
    if (!loading.hasEnded) this.holder.ariaBusy = null;
  }

  /** For paper, where nothing can be dragged into sight. Answers once the canvas shows it. */
  async showWhole(): Promise<void> {
    await this.arranging;
    if (this.owner.hasEnded) return;
    // Stays at 0 from here on, so later resizes also show the whole graph. The `minZoom` of the
    // graph still holds.
    this.smallestZoom = 0;
    this.showReadably();
    await this.graph.forceRender().promiseOn('render');
  }

  private listen(): void {
    const { graph, bar } = this;
    // Where the menu of a node opens.
    const spot = add(this.holder, html`<span class="concept-graph__spot" aria-hidden="true"></span>`);
    // Removal counts too, so that the number drops when a selected concept leaves the graph.
    graph.on('select unselect remove', () => bar.showSelected(graph.nodes(':selected').length));
    graph.on('dbltap', 'node', ({ target }: { target: NodeSingular }) => qiv_js_dbclick(target.id()));
    graph.on('cxttap taphold', 'node', (event) => {
      const node: NodeSingular = event.target;
      const { x, y } = event.renderedPosition;
      // The concept under the pointer joins those already selected, and the menu's actions then
      // apply to all of them.
      node.select();
      Object.assign(spot.style, { left: `${x}px`, top: `${y}px` });
      spot.ariaLabel = node.data('Nom');
      bar.showMenuAt(spot);
    });
  }

  /** The text alternative, in which the keyboard selects. */
  private describe(): void {
    // The values below are in the order of this array, so the index of a pressed one finds its
    // node. Both are made anew after each change.
    const nodes = this.graph.nodes().toArray();
    this.figures.replaceChildren();
    addValues(
      this.figures,
      T('graphic_figures'),
      nodes.map((node) => [node.data('Nom'), weightOf(node)]),
      (index, { target }) => {
        const node = nodes[index]!;
        if (node.selected()) node.unselect();
        else node.select();
        (target as Element).ariaPressed = String(node.selected());
      },
    );
    const categories = new Set(nodes.flatMap((node): string => node.data('Categorie') ?? []));
    this.bar.show(
      this.layout,
      [...categories].map((name) => [name, this.colorOf(name)]),
    );
  }

  private async arrange(): Promise<void> {
    const { graph, layout } = this;
    const options =
      layout === 'force'
        ? { ...(await loadSprings()).layoutOptions, animate: false }
        : this.alongTrees(layout);
    // While the springs were loading, the drawing may have ended, or another layout may have been
    // chosen, whose own run places the nodes. The tree layouts don't wait, so they are in place
    // before `applyDiff` returns.
    if (this.owner.hasEnded || layout !== this.layout || graph.nodes().empty()) return;
    graph.nodes().toggleClass('listed', layout === 'tree' || layout === 'indent');
    if (layout === 'force') graph.edges().removeClass('aside stepped');
    graph.layout(options as LayoutOptions).run();
    this.showReadably();
  }

  private alongTrees(layout: keyof typeof PLACES): LayoutOptions {
    const { graph } = this;
    // The root comes first whatever its weight, then the others from heavy to light. If no node
    // has the id of the root, the heaviest concept begins the first tree.
    const rank = (node: NodeSingular) => (node.id() === this.rootId ? Infinity : weightOf(node));
    const idsOf = (nodes: NodeSingular[]) =>
      nodes.toSorted((one, other) => rank(other) - rank(one)).map((node) => node.id());
    const trees = spanningTrees(idsOf(graph.nodes().toArray()), (id) =>
      idsOf(graph.getElementById(id).neighborhood().nodes().toArray()),
    );
    // From each child to its parent; roots have no entry. A with the children B and C gives B → A
    // and C → A.
    const parents = new Map(
      flatten(trees).flatMap(({ id, children }) => children.map((child) => [child.id, id])),
    );
    for (const edge of graph.edges().toArray()) {
      const [source, target] = [edge.source().id(), edge.target().id()];
      // An edge may point either way along the tree. The others are faded, except on the circle,
      // where no tree is seen.
      const isBranch = parents.get(target) === source || parents.get(source) === target;
      edge.toggleClass('aside', !isBranch && layout !== 'circle');
      edge.toggleClass('stepped', layout === 'indent' && parents.get(target) === source);
    }
    return { name: 'preset', positions: Object.fromEntries((PLACES[layout] ?? radial)(trees)) };
  }

  private showReadably(): void {
    const { graph } = this;
    // Cytoscape remembers the size of its container, so it has to measure again before it fits.
    graph.resize().fit(graph.nodes(), PADDING);
    // With the first limit of 0.6, a fitted zoom of 0.3 becomes 0.6, 0.8 stays, and 1.8 becomes 1.
    const zoom = Math.max(this.smallestZoom, Math.min(1, graph.zoom()));
    graph.zoom(zoom).center(graph.nodes());
    const { y1 } = graph.nodes().renderedBoundingBox();
    // A list too high for the canvas would be centred with its beginning out of sight. At a `y1`
    // of -200 it moves down by 216, so its top stands 16 pixels below the edge.
    if (y1 < 0 && graph.nodes('.listed').nonempty()) graph.panBy({ x: 0, y: PADDING - y1 });
  }
}
