/*
 * Shows a weighted tree as div boxes whose places come from d3's treemap. Rendering builds a
 * switch between two ways of weighing, then a container, and draw fills it with one box for each
 * node of the tree. The boxes have no place until layOut runs, which happens when the width is
 * reported or the switch is turned. layOut reuses the root and the boxes that draw has left, so
 * draw must come first.
 */
import { hierarchy, treemap, treemapResquarify, type HierarchyNode } from 'd3-hierarchy';
import { T } from '@classic/shell/labels';
import { LabTagCloud } from '@classic/widget/lab/lab-tag-cloud';
import { html, serverHtml, type Html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { colorsByKey } from '@classic/widget/graphic/colors';
import type { TreeMapNode } from '@classic/widget/graphic/data';
import { add, followWidth, writeNumber } from '@classic/widget/graphic/drawing';

const MARGIN = 10;
const WITHOUT_HEIGHT = 400;
/**
 * Radio buttons of one name exclude each other across the page, so each rendering takes a new
 * number and two maps don't clear each other's choice.
 */
let lastGroup = 0;

/** Nested boxes, each as large as it weighs, with its name or a cloud of its words. */
export class TreeMap extends AbstractGraphic<TreeMapNode> {
  readonly colormap: unknown;
  tree_div?: HTMLElement;
  private mode = 'size';
  private readonly colorOf = colorsByKey();
  /** Kept, so that the boxes keep their arrangement when their values change. */
  private root?: HierarchyNode<TreeMapNode>;
  private readonly boxes = new Map<TreeMapNode, HTMLElement>();
  /**
   * Read after super() has returned, so the base class must have set the width by then.
   */
  private drawnWidth = Number(this.width);

  constructor(cfg: GraphicConfig<TreeMapNode> & { colormap?: unknown }) {
    super(cfg);
    this.colormap = cfg.colormap ?? false;
    // Comes last, because rendering reads the fields set above.
    this.renderWhenPresent();
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const name = `tree-map-mode-${++lastGroup}`;
    const choice = (value: string, text: string) =>
      html`<label class="graphic-field"
        ><input
          type="radio"
          name="${name}"
          value="${value}"
          ${value === this.mode && html`checked`}
        />${text}</label
      >`;
    const bar = add(
      drawing.node,
      html`<div class="graphic-bar print-hide">
        ${choice('size', T('graphic_by_size'))}${choice('count', T('graphic_by_count'))}
      </div>`,
    );
    bar.addEventListener('change', ({ target }) => {
      this.mode = (target as HTMLInputElement).value;
      this.layOut();
    });
    this.tree_div = add(drawing.node, html`<div class="tree-map graphic-picture"></div>`);
    this.draw();
    // Follows draw, because layOut does nothing without a root and a container.
    followWidth(drawing.node, this.width, drawing.owner, (width) => {
      this.drawnWidth = width;
      this.layOut();
    });
    super.render();
  }

  draw(): void {
    const data = this.getData();
    if (!data || !this.tree_div) return;
    this.tree_div.replaceChildren();
    this.root = hierarchy(data);
    // descendants() goes level by level from the root, so children come later in the page than
    // their parent and are painted over it.
    for (const [position, { data: node, children }] of this.root.descendants().entries()) {
      // A parent lies behind its children.
      const box = add(
        this.tree_div,
        html`<div
          class="tree-map__box"
          ${children ? html`aria-hidden="true"` : html`tabindex="0"`}
          ${node.words?.length && html`data-name="${node.name}"`}
        >
          ${this.leaf_render(node)}
        </div>`,
      );
      Object.assign(
        box.style,
        node.id == null
          ? { backgroundColor: '#fff' }
          : { backgroundColor: this.colorOf(node.id), color: '#FEFEFE' },
      );
      box.addEventListener('mouseover', (event) => {
        event.stopPropagation();
        this.mouseover(node, position);
      });
      box.addEventListener('click', () => this.click(node, position));
      // A div gets no click from the Enter key by itself.
      box.addEventListener('keydown', ({ key }) => key === 'Enter' && this.click(node, position));
      this.boxes.set(node, box);
    }
  }

  leaf_render({ id, name, words }: TreeMapNode): Html {
    if (!words?.length) return html`<span>${name}</span>`;
    // The cloud cuts weights to whole numbers, so fractions are scaled up first: 0.0374 becomes
    // 37, where it would otherwise count as 0.
    const data = words.map((word) => ({ name: word.name, value: Math.trunc(word.value * 1000) }));
    // A box without an id is white.
    const { parentNode } = new LabTagCloud(document.createElement('div'), {
      data,
      sorting: true,
      levels: 6,
      color: id == null ? 'inherit' : '#FEFEFE',
    });
    return serverHtml(parentNode!.innerHTML);
  }

  /** Tells a box's name and weight. */
  mouseover(node: TreeMapNode, _position?: number): void {
    const told = [node.name, node.size != null && writeNumber(Number(node.size))];
    this.boxes.get(node)?.setAttribute('title', told.filter(Boolean).join(': '));
  }

  /** Lets a box fill the map, where all its words can be read, or puts it back. */
  click(node: TreeMapNode, _position?: number): void {
    // At most one box stays open: a click on another box closes the former one, and a click on the
    // open box closes it too.
    for (const [other, box] of this.boxes)
      box.classList.toggle('tree-map__box--open', other === node && !box.matches('.tree-map__box--open'));
  }

  private layOut(): void {
    if (!this.root || !this.tree_div) return;
    // A width of 600 without a height gives a map of 590 by 380.
    const [width, height] = [this.drawnWidth - MARGIN, (Number(this.height) || WITHOUT_HEIGHT) - 2 * MARGIN];
    // sum() adds the children's values to a node's own, so a parent weighs 0 here; its own size
    // would be counted on top of theirs.
    const weigh = ({ size, children }: TreeMapNode) =>
      children?.length ? 0 : this.mode === 'count' ? 1 : Number(size) || 0;
    // Resquarify keeps the former rows only when it gets the same root again, which is why draw
    // builds it and layOut doesn't.
    const layout = treemap<TreeMapNode>().tile(treemapResquarify).round(true).size([width, height]);
    Object.assign(this.tree_div.style, { width: `${width}px`, height: `${height}px` });
    for (const { data, x0, y0, x1, y1 } of layout(this.root.sum(weigh)).descendants()) {
      // One pixel is left free as a gap. A weightless box is 0 wide and would come to -1 without
      // the lower limit.
      const size = { width: `${Math.max(0, x1 - x0 - 1)}px`, height: `${Math.max(0, y1 - y0 - 1)}px` };
      Object.assign(this.boxes.get(data)!.style, { left: `${x0}px`, top: `${y0}px`, ...size });
    }
  }
}
