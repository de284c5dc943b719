import type { Core, NodeSingular } from 'cytoscape';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { openNode } from './graph-plugin-menu';

const STEP = 1.4;
const PADDING = 10;
/** Below it the labels can't be read. */
const READABLE = 1;

/** Shows all of a drawing where it can be read so, and else what is nearest to its entity. */
export function showReadably(graph: Core): void {
  graph.fit(undefined, PADDING);
  if (graph.zoom() >= READABLE) return;
  graph.zoom(READABLE);
  graph.center(graph.nodes('[level = 0]').closedNeighborhood());
}

/** Works a drawing without gestures: it zooms, finds an entity and opens it. Triggers "choose" with a node. */
export default class GraphControlsView extends View<{ graph: Core }> {
  className() {
    return 'entity-graph__controls print-hide';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'change select': 'onChoose' };
  }

  template() {
    const text = (key: string) => t(`main:entity.graph.${key}`);
    const button = (icon: string, key: string, action: string) =>
      html`<button
        zelk-btn
        flat
        round
        dense
        icon="${icon}"
        aria-label="${text(key)}"
        title="${text(key)}"
        on-click="${action}"
      ></button>`;
    const nodes = this.options.graph
      .nodes('[level > 0]')
      .map((node) => ({ id: node.id(), label: String(node.data('label')) }))
      .toSorted((one, other) => one.label.localeCompare(other.label));
    return html`<select class="form-control" aria-label="${text('choose')}">
        <option value="">${text('choose')}</option>
        ${nodes.map(({ id, label }) => html`<option value="${id}">${label}</option>`)}
      </select>
      <span class="js-open" hidden
        ><button zelk-btn flat dense label="${text('open-short')}" on-click="open"></button
      ></span>
      <span class="entity-graph__zoom">
        ${button('plus', 'zoom-in', 'zoomIn')} ${button('minus', 'zoom-out', 'zoomOut')}
        ${button('resize-full', 'fit', 'fit')}
      </span>`;
  }

  onChoose() {
    const node = this.chosen();
    this.showChosen(node);
    if (!node) return;
    const { graph } = this.options;
    const { w, h } = graph.elements().renderedBoundingBox();
    // What has room is shown whole: centred on a node at its edge, half of the place would stay empty.
    if (w <= graph.width() && h <= graph.height()) graph.center();
    else graph.center(node);
    // `triggerMethod` would come back here.
    this.trigger('choose', node);
  }

  showChosen(node?: NodeSingular): void {
    const select = this.el.querySelector('select')!;
    select.value = node && node.data('level') > 0 ? node.id() : '';
    this.el.querySelector<HTMLElement>('.js-open')!.hidden = !select.value;
    this.options.graph.nodes().unselect();
    node?.select();
  }

  open(): void {
    const node = this.chosen();
    if (node) openNode(node);
  }

  zoomIn(): void {
    this.zoom(STEP);
  }

  zoomOut(): void {
    this.zoom(1 / STEP);
  }

  fit(): void {
    this.options.graph.fit(undefined, PADDING);
  }

  private zoom(factor: number): void {
    const { graph } = this.options;
    graph.zoom({
      level: graph.zoom() * factor,
      renderedPosition: { x: graph.width() / 2, y: graph.height() / 2 },
    });
  }

  private chosen(): NodeSingular | undefined {
    const { value } = this.el.querySelector('select')!;
    return this.options.graph
      .nodes()
      .toArray()
      .find((node) => node.id() === value);
  }
}
