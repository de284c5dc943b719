/*
 * Draws web sources as a graph and gives each cluster a tab with its authorities and hubs. The map
 * in data joins the two views: by a page's address it tells the page's cluster, its place in the
 * list and its node. With it the tooltip of a node finds the page's summary, and a listed page
 * finds its node. So draw fills the map before it adds any tab, since the lists read it while they
 * render.
 */
import { htmlLabel, T } from '@classic/shell/labels';
import type { NetworkData } from '@classic/widget/graphic/data';
import type { ForceGraphSvg } from '@classic/widget/graphic/force-graph/force-graph';
import { callScript } from '@classic/widget/lab/actions';
import { outsideLink } from '@classic/widget/lab/cards';
import { LabPageList, summaryOf } from '@classic/widget/lab/lab-page-list';
import type { InfoPairs, LabAction, LabDocument } from '@classic/widget/lab/protocol';
import { html } from '@/lib/html';
import { drawNetwork } from './charts';
import type { LabPayload } from './lab-widget';
import { TabbedLabWidget } from './tabbed-widget';

export interface Cluster {
  name?: string;
  /** The pages that others lead to, and those that lead to others. */
  auths?: LabDocument[];
  hubs?: LabDocument[];
}

export interface SourcesPayload extends LabPayload {
  myData?: {
    label?: InfoPairs;
    /** A node has its page's `url`, its score as an authority `a`, and as a hub `h`. */
    data?: { clusters?: Cluster[]; graph?: NetworkData };
  };
}

/**
 * The position counts within the list that isAuthority chooses. The node id is an index into the
 * graph's nodes, and undefined for a page that the graph lacks.
 */
type SourcePlace = [cluster: number, position: number, isAuthority: boolean, nodeId: number | undefined];

const SOURCES_AT_A_TIME = 5;

/** The sources of some documents as a graph, and the authorities and hubs of each of their clusters. */
export class MySourceIdentifier extends TabbedLabWidget<SourcesPayload> {
  myData?: SourcesPayload['myData'];
  f_chart?: ForceGraphSvg;
  chartTabIndex: number | null = null;
  /** By the addresses of the pages. */
  data = new Map<string, SourcePlace>();
  protected readonly className = 'MySourceIdentifier';

  updateTooltip(nodeId?: unknown): void {
    // The id is an index, which may arrive as a string. One that matches no node leaves the
    // tooltip as it is.
    const node = this.f_chart?.nodes[Number(nodeId)];
    if (!node) return;
    const url = String(node.url);
    // An address that no cluster lists falls back to -1, which finds no page; the tooltip then
    // shows the link and the scores alone.
    const [cluster = -1, position = -1, isAuthority] = this.data.get(url) ?? [];
    const page = this.clusters[cluster]?.[isAuthority ? 'auths' : 'hubs']?.[position];
    // A missing or unreadable score reads 0.00.
    const score = (value: unknown) => (Number(value) || 0).toFixed(2);
    this.f_chart?.updateTooltip(
      html`<div>${outsideLink(url, url)}</div>
        ${
          page &&
          html`${page.title !== node.name && html`<div><b>${page.title}</b></div>`}
            <div>${summaryOf(page)}</div>`
        }
        <div>${T('kl_aut')} <b>${score(node.a)}</b>, ${T('kl_hub')} <b>${score(node.h)}</b></div>`,
    );
  }

  protected takeData({ myData }: SourcesPayload): void {
    // Replaced and not merged: after a payload without myData there are no clusters, and draw gets
    // no further than the frame.
    this.myData = myData;
  }

  protected draw(root: HTMLElement): void {
    const { id, clusters } = this;
    const graph = this.myData?.data?.graph;
    this.f_chart = undefined;
    if (!this.drawFrame(root, 'sources_desc', this.myData?.label, clusters.length)) return;
    this.mapSources(graph);
    if (graph) {
      this.chartTabIndex = this.addTab('force', htmlLabel('lab_network'), html`<div id="force_${id}"></div>`);
      // Copies the nodes to add the tooltip call and leaves the payload as it came. The index goes
      // along as the key, matching what updateTooltip looks up, and the final false keeps the call
      // from asking the server.
      const nodes = graph.nodes.map((node, index) => ({
        ...node,
        t: callScript('graphTooltip', id, index, null, null, false),
      }));
      drawNetwork(this.part('force')!, { ...graph, nodes }, (made) => (this.f_chart = made));
    }
    for (const [index, { name }] of clusters.entries()) {
      const column = (list: string, label: string) =>
        html`<div>
          <p class="lab-title">${label}</p>
          <div id="${list}_${id}_${index}"></div>
        </div>`;
      const content = html`<div class="lab-columns">
        ${column('aut', T('lab_authorities'))}${column('hub', T('lab_hubs'))}
      </div>`;
      this.addTab(`cluster_${index}`, html`${name || `${T('kl_cluster')} ${index}`}`, content);
      // Follows addTab, because fill does nothing if the list's element is not yet in the page.
      for (const list of ['aut', 'hub']) this.showPage(`${list}_${index}`);
    }
  }

  protected act({ action, key, offset, value = '' }: LabAction): void {
    if (action === 'view' && key === 'tooltip') this.showTooltipPage(offset);
    else if (action === 'view') this.showPage(key, offset);
    // Compared with undefined below, because node 0 is a valid target.
    const nodeId = this.data.get(value)?.[3];
    if (action !== 'url' || nodeId === undefined || !this.f_chart) return;
    // A graph that is hidden has no middle.
    this.rightTab?.setCurrentTab(this.chartTabIndex ?? 0);
    this.f_chart.center(nodeId);
  }

  protected tooltipHolder() {
    return this.f_chart;
  }

  private get clusters(): Cluster[] {
    return this.myData?.data?.clusters ?? [];
  }

  private mapSources(graph?: NetworkData): void {
    // If several nodes share an address, the last one is kept.
    const nodeIds = new Map(graph?.nodes.map(({ url }, index) => [url, index]));
    this.data = new Map();
    for (const [index, { auths = [], hubs = [] }] of this.clusters.entries()) {
      // Authorities come second and overwrite: a page at position 0 of the hubs and 2 of the
      // authorities in cluster 1 is remembered as [1, 2, true, its node]. In the same way a later
      // cluster overrides an earlier one.
      for (const pages of [hubs, auths])
        for (const [position, { url = '' }] of pages.entries())
          this.data.set(url, [index, position, pages === auths, nodeIds.get(url)]);
    }
  }

  private showPage(key = 'aut', offset = 0): void {
    // The key joins list and cluster: 'hub_2' means the hubs of cluster 2, and 'aut' alone the
    // authorities of cluster 0. Anything but 'aut' counts as hubs.
    const [asked, index = '0'] = key.split('_');
    const name = asked === 'aut' ? 'aut' : 'hub';
    const pages = this.clusters[Number(index)]?.[name === 'aut' ? 'auths' : 'hubs'];
    if (!pages) return;
    // The list bears the same combined key, so that a request for another page can find its way
    // back here.
    const list = new LabPageList(this.id, `${name}_${index}`);
    list.page = SOURCES_AT_A_TIME;
    list.title = `${T('kl_cluster')} ${index}`;
    // A page that has no node in the graph gets no link to it.
    list.locate = ({ url: value = '' }) =>
      this.data.get(value)?.[3] === undefined
        ? undefined
        : { label: T('lab_show_in_network'), action: { action: 'url', value } };
    // For widget 1 and cluster 0 this fills the element aut_1_0, the form of id that draw gave its
    // columns.
    this.fill(name, list.render(pages, offset), `_${index}`);
  }
}
