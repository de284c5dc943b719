/*
 * Shows an analysis of posts in tabs: a network of accounts if there is one, the charts that have
 * data, and a paged list of the posts. The network and the list work together: a post whose author
 * is a node gets a link whose center action leads back through act to the network's tab and
 * searches for the account. This depends on chartTabIndex and f_chart, which draw clears and
 * updateMainContent sets again.
 */
import { htmlLabel, T } from '@classic/shell/labels';
import { isOn, type Flag } from '@classic/shell/settings';
import type { NetworkData } from '@classic/widget/graphic/data';
import type { ForceGraphSvg } from '@classic/widget/graphic/force-graph/force-graph';
import { LabPageList } from '@classic/widget/lab/lab-page-list';
import type { InfoPairs, LabAction, LabDocument } from '@classic/widget/lab/protocol';
import { html } from '@/lib/html';
import {
  chartPlace,
  drawChart,
  drawNetwork,
  labelOf,
  usualParams,
  type ChartData,
  type ChartParams,
  type SecondGraph,
} from './charts';
import { takeDeclared, type LabPayload } from './lab-widget';
import { TabbedLabWidget } from './tabbed-widget';

interface PostParams extends ChartParams, SecondGraph {
  /** The network of `f_data` is drawn. */
  useD3: Flag;
  /** By hashtag, by who is passed on, and by who posts. */
  ht_data: ChartData;
  rtw_data: ChartData;
  tw_data: ChartData;
  /** Accounts, named "@" and their handle, with what they post about. */
  f_data: NetworkData | false;
}

export interface PostsPayload extends LabPayload {
  myData?: { label?: InfoPairs; data?: LabDocument[] };
  myChartParams?: Partial<PostParams>;
}

/**
 * The order in which the charts stand in their tab.
 */
const CHARTS = ['d_data', 'ht_data', 'tw_data', 'rtw_data'] as const;

/** An analysis of posts: who posts about what, a few charts, and the posts themselves. */
export class MyCustomTwitterAnalyzerWidget extends TabbedLabWidget<PostsPayload> {
  myData?: PostsPayload['myData'];
  /**
   * Each parameter needs an entry here, even if false: takeDeclared goes through the keys of this
   * object and ignores others in the payload.
   */
  readonly myChartParams: PostParams = {
    ...usualParams(),
    useD3: false,
    stype: 'Scatter',
    ht_data: false,
    rtw_data: false,
    tw_data: false,
    f_data: false,
  };
  /**
   * Null while no network is drawn, since 0 is a valid tab.
   */
  chartTabIndex: number | null = null;
  f_chart?: ForceGraphSvg;
  protected readonly className = 'MyCustomTwitterAnalyzerWidget';
  protected readonly sourceType = 'twitter';

  updateMainContent(): void {
    const { id, network, myChartParams: params } = this;
    if (network) {
      const content = html`<p class="lab-title">${labelOf(params)}</p>
        <div id="force_${id}"></div>`;
      this.chartTabIndex = this.addTab('force', htmlLabel('lab_network'), content);
      // The tab must be added first, because part looks its element up in the page. The graph is
      // handed over in a callback, and until then the center action does nothing.
      drawNetwork(this.part('force')!, network, (made) => (this.f_chart = made));
    }
    const charts = CHARTS.filter((name) => params[name]);
    const places = charts.map((name) => chartPlace(`${name}_${id}`));
    if (charts.length > 0)
      this.addTab('stats', htmlLabel('stats'), html`<div class="lab-columns">${places}</div>`);
    // The chart over time has its own type, stype; the other three share type.
    for (const name of charts)
      drawChart(`${name}_${id}`, name === 'd_data' ? params.stype : params.type, params[name], params);
    this.addTab('posts', htmlLabel('lab_posts'), html`<div id="list_${id}"></div>`);
    this.showPosts();
  }

  /**
   * An action without a key counts as one for the detail, so a bare view turns the detail's pages.
   */
  processMainAction({ action, key = 'detail', offset, name, value }: LabAction): void {
    if (action === 'detail') this.requestDetail({ meta: name, value });
    if (action === 'tooltip') this.requestTooltip({ meta: name, value });
    if (action !== 'view') return;
    if (key === 'detail') this.showDetail(offset);
    if (key === 'list') this.showPosts(offset);
    if (key === 'tooltip') this.showTooltipPage(offset);
  }

  protected takeData({ myData, myChartParams }: PostsPayload): void {
    this.myData = myData ?? this.myData;
    takeDeclared(this.myChartParams, myChartParams);
  }

  protected draw(root: HTMLElement): void {
    // Cleared before the frame is drawn, so that a payload without a network cannot leave the old
    // graph and tab index in use.
    this.chartTabIndex = null;
    this.f_chart = undefined;
    if (this.drawFrame(root, 'twinf_desc', this.myData?.label, this.myData?.data?.length))
      this.updateMainContent();
  }

  protected act(record: LabAction): void {
    if (record.action !== 'center') return this.processMainAction(record);
    if (!this.f_chart || this.chartTabIndex === null) return;
    // The tab comes to the front before the search, so the graph is visible when it moves to the
    // account.
    this.rightTab?.setCurrentTab(this.chartTabIndex);
    this.f_chart.search(record.value ?? '');
  }

  protected tooltipHolder() {
    return this.f_chart;
  }

  /**
   * Undefined if the switch is off or f_data is false, so callers need a single test for both.
   */
  private get network(): NetworkData | undefined {
    const { useD3, f_data } = this.myChartParams;
    return (isOn(useD3) && f_data) || undefined;
  }

  private showPosts(offset = 0): void {
    // Without a network the set is empty and no post gets a link.
    const names = new Set(this.network?.nodes.map(({ name }) => name));
    const list = new LabPageList(this.id, 'list', 'twitter');
    list.locate = ({ login }) =>
      names.has(`@${login}`)
        ? { label: T('lab_show_in_network'), action: { action: 'center', value: `@${login}` } }
        : undefined;
    this.fill('list', list.render(this.myData?.data ?? [], offset));
  }
}
