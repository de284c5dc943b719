/*
 * Shows buzzes as a cloud, the activity of the selected ones as charts in a second tab, and the
 * phrases of one buzz in a tab of their own. Drawing builds the tabs and the cloud, then selects
 * the first buzz, which loads its charts. Clicks in the cloud come back through buzzClick, either
 * with a position, which changes the selection, or with a server id, which opens the alignment. A
 * newer selection ends the request of the one before.
 */
import { describeFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { showFailure, waitingMessage } from '@classic/shell/markup/waiting';
import { Owner } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import type { Chart } from '@classic/widget/graphic/chart/chart';
import type { CloudConfig } from '@classic/widget/graphic/cloud/link-cloud';
import { TagCloud } from '@classic/widget/graphic/cloud/tag-cloud';
import type { CloudTag } from '@classic/widget/graphic/data';
import type { ScatterChartSvg, ScatterConfig } from '@classic/widget/graphic/scatter/scatter-chart';
import { callScript } from '@classic/widget/lab/actions';
import { updateDetailTab } from '@classic/widget/lab/lab-tab-view';
import type { InfoPairs, LabAction, LabDetail } from '@classic/widget/lab/protocol';
import { html } from '@/lib/html';
import type { WidgetId } from '@classic/space/protocol';
import { buzzRender, type AlignedWord } from './buzz-alignment';
import { drawScatter, type ScatterData } from './buzz-scatter';
import { chartPlace, drawChart, labelOf, usualParams, type ChartData, type ChartParams } from './charts';
import { takeDeclared, type LabPayload } from './lab-widget';
import { TabbedLabWidget } from './tabbed-widget';

interface BuzzParams extends ChartParams {
  /** By source. */
  s_data: ChartData;
  /**
   * In the answer to a selection it feeds the scatter tab; in the answer to an alignment, the
   * scatter below the phrases.
   */
  f_data: ScatterData | false;
  /** A scatter takes the place of the graph of the sources. */
  useD3: Flag;
  /** For the cloud, and for the scatter of an alignment. */
  prefs: Omit<CloudConfig<unknown> & ScatterConfig, 'data'> | false;
}

/**
 * Requests name a buzz by this id, while the selection holds its position in the cloud.
 */
type Buzz = Pick<CloudTag, 'title' | 'concept' | 'level'> & { id: string | number };

export interface BuzzPayload extends LabPayload {
  myCloudData?: { label?: InfoPairs; data?: Buzz[]; imginfo?: string };
  myChartParams?: Partial<BuzzParams>;
  myDetail?: LabDetail & { align?: AlignedWord[][]; ltr?: Flag };
}

/** The subjects that are buzzing, as a cloud; the activity of those that are selected; the phrases of one. */
export class MyBuzzTracker extends TabbedLabWidget<BuzzPayload> {
  myCloudData?: BuzzPayload['myCloudData'];
  readonly myChartParams: BuzzParams = {
    ...usualParams(),
    s_data: false,
    f_data: false,
    useD3: false,
    prefs: false,
  };
  /**
   * Null as long as the tab doesn't exist, like the index below.
   */
  statsTabIndex: number | null = null;
  alignTabIndex: number | null = null;
  date_chart?: Chart;
  source_chart?: Chart;
  f_chart?: ScatterChartSvg;
  align_date_chart?: Chart;
  f_align_chart?: ScatterChartSvg;
  protected readonly className = 'MyBuzzTracker';
  /** Positions in the cloud, in the order of the clicks. */
  private selection: number[] = [];
  private selecting?: Owner;

  /** Selects the buzz at a position, or unselects it. The first one stands in for none. */
  toggle(position: number): void {
    // A position without a buzz changes nothing and loads nothing.
    if (!this.buzzes[position]) return;
    const others = this.selection.filter((other) => other !== position);
    // A known position is taken out, a new one goes to the end. From [0], a click on 2 gives [0,
    // 2], a click on 0 then gives [2], and another on 2 leaves none, which becomes [0].
    const selection = others.length < this.selection.length ? others : [...others, position];
    this.selection = selection.length > 0 ? selection : [0];
    this.part('buzz_sel')?.replaceChildren(this.selection.join());
    // Tags are matched to positions by their order in the page, so this relies on the cloud
    // keeping the order of its data.
    for (const [index, tag] of this.part('cloud')?.querySelectorAll('.tagItem').entries() ?? []) {
      tag.setAttribute('role', 'button');
      tag.setAttribute('aria-pressed', String(this.selection.includes(index)));
    }
    void this.loadSelection();
  }

  showAlignment(key: string | number): void {
    // The tab gets its title before the request, so that there is a tab to load into;
    // updateBuzzAlign fills it later under the same index.
    this.alignTabIndex = updateDetailTab({ title: 'bt_align' }, this.rightTab, this.alignTabIndex) ?? null;
    this.loadTab(this.alignTabIndex, { key, meta: 'align' }, (payload) => this.updateBuzzAlign(payload));
  }

  updateGraphics(): void {
    const { id, myChartParams: params } = this;
    const { d_data, s_data, f_data, multi, ratio } = params;
    if (!d_data && !s_data) return;
    this.fill('graph', labelOf(params));
    for (const chart of [this.date_chart, this.source_chart, this.f_chart]) chart?.clean();
    const useD3 = isOn(params.useD3);
    // The stats tab comes to the front before the drawing, because a chart takes its width from
    // the element around it.
    if (this.statsTabIndex !== null) this.rightTab?.setCurrentTab(this.statsTabIndex);
    this.date_chart = drawChart(`dategraph_${id}`, 'Line', d_data, { multi, ratio });
    // With the scatter on, the data become false and drawChart makes nothing, which fits draw: it
    // leaves out the place of this chart as well.
    this.source_chart = drawChart(`sourcegraph_${id}`, 'HBar', !useD3 && s_data, { multi, ratio });
    this.f_chart = useD3 && f_data ? drawScatter(`fishgraph_${id}`, f_data) : undefined;
  }

  /** Answers whether the payload held an alignment. */
  updateBuzzAlign({ myDetail, myChartParams: params = {} }: BuzzPayload): boolean {
    // Decided before the tab is touched, so a payload without phrases leaves the tab as it was.
    if (!myDetail?.align) return false;
    const { d_data, f_data, type = 'Line', multi, ratio, prefs } = params;
    const [dates, scatter] = [`align_date_${this.id}`, `fishalign_${this.id}`];
    // Columns run from left to right unless the payload says otherwise.
    const content = html`${buzzRender(myDetail.align, isOn(myDetail.ltr ?? true))}
    ${
      d_data &&
      html`<p class="lab-title">${T('stats')}</p>
        ${chartPlace(dates)}`
    }
    ${
      f_data &&
      html`<p class="lab-title">${T('bt_net')}</p>
        <div id="${scatter}"></div>`
    }`;
    const detail = { title: 'bt_title', myDetail: { title: myDetail.title, content } };
    // The content must be in the page before the two charts below are made, since they find their
    // places by id.
    this.alignTabIndex = updateDetailTab(detail, this.rightTab, this.alignTabIndex) ?? null;
    this.align_date_chart = drawChart(dates, type, d_data, { multi, ratio });
    this.f_align_chart = f_data ? drawScatter(scatter, f_data, prefs) : undefined;
    return true;
  }

  protected takeData({ myCloudData, myChartParams }: BuzzPayload): void {
    // An answer to a selection may come without a cloud. The old one then stays, and the selected
    // positions keep their meaning.
    this.myCloudData = myCloudData ?? this.myCloudData;
    takeDeclared(this.myChartParams, myChartParams);
  }

  protected draw(root: HTMLElement): void {
    const { id, buzzes } = this;
    // The indexes belong to the tabs of the previous drawing, and the positions to its cloud.
    this.statsTabIndex = this.alignTabIndex = null;
    this.selection = [];
    if (!this.drawFrame(root, 'cloud_desc', this.myCloudData?.label, buzzes.length)) return;
    showFragment(root, html`<div id="buzz_sel_${id}" hidden></div>`, 'append');
    const useD3 = isOn(this.myChartParams.useD3);
    this.addTab(
      `tb_cloud_${id}`,
      htmlLabel('bt_list'),
      html`<p class="lab-info">${T('bt_hint')}</p>
        <div><div id="cloud_${id}" class="buzz-cloud"></div></div>`,
    );
    this.statsTabIndex = this.addTab(
      'stats',
      htmlLabel('stats'),
      html`<div id="graph_${id}" class="MyCustomDataTitle lab-title"></div>
        <div class="lab-columns">
          ${chartPlace(`dategraph_${id}`)}${!useD3 && chartPlace(`sourcegraph_${id}`)}
        </div>`,
    );
    if (useD3) this.addTab('force', htmlLabel('bt_net'), html`<div id="fishgraph_${id}"></div>`);
    this.drawCloud();
    // Comes after the cloud, whose tags it marks as pressed or not. It relies on the selection
    // being emptied above: with [0, 2] still there, it would unselect 0.
    this.toggle(0);
  }

  protected act({ action, key, offset, bid, name, value, phrase, date }: LabAction): void {
    // The server's key is the `bid` of the action; the action's own `key` tells whether a detail
    // or a tooltip is paged. Empty phrases and dates become undefined.
    const fields = { key: bid, meta: name, value, phrase: phrase || undefined, date: date || undefined };
    if (action === 'detail') this.requestDetail(fields);
    if (action === 'tooltip') this.requestTooltip(fields);
    if (action === 'view' && key === 'detail') this.showDetail(offset);
    if (action === 'view' && key === 'tooltip') this.showTooltipPage(offset);
  }

  protected tooltipHolder(phrase?: string) {
    // A phrase comes with the points of an alignment, so its tooltip belongs to that scatter.
    return phrase ? this.f_align_chart : this.f_chart;
  }

  private get buzzes(): Buzz[] {
    return this.myCloudData?.data ?? [];
  }

  private drawCloud(): TagCloud {
    // The two scripts differ in what they pass: the link gives the server's id and true, for
    // showAlignment; the click gives the position, for toggle.
    const tagCData = this.buzzes.map(({ id, title, concept, level }, position) => ({
      id: position,
      title,
      concept,
      level,
      elink: callScript('buzzClick', id, this.id, true),
      onclick: callScript('buzzClick', position, this.id),
    }));
    return new TagCloud({
      anchor: `#cloud_${this.id}`,
      data: { jsfunc: 'nlyzPopUp', tagCData },
      whiteSpace: 'normal',
      imginfo: this.myCloudData?.imginfo,
      ...this.myChartParams.prefs,
    });
  }

  private async loadSelection(): Promise<void> {
    this.selecting?.end();
    // It hangs on the current drawing too, so a redraw ends the request just as a newer selection
    // does.
    const owner = (this.selecting = new Owner(this.drawing.signal));
    // The ids follow the order of the clicks: positions [2, 0] in a cloud with the ids a, b, c
    // give 'c,a'.
    const key = this.selection.map((position) => this.buzzes[position]?.id).join();
    this.fill('graph', waitingMessage(null, true, true));
    try {
      this.updateConfig(await this.request({ key }, owner.signal));
      this.fill('graph', html``);
      // An error or a status concerns the whole widget, which is then drawn again; otherwise the
      // charts alone change.
      if (this.myError || this.myStatus) this.updateContent();
      else this.updateGraphics();
    } catch (error) {
      // The request was given up for a newer one or for a redraw, whose content must not be
      // overwritten by this failure.
      if (owner.hasEnded) return;
      // They are those of another selection.
      for (const chart of [this.date_chart, this.source_chart, this.f_chart]) chart?.clean();
      showFailure(this.part('graph')!, describeFailure(error), () => void this.loadSelection());
      this.rightTab?.setCurrentTab(this.statsTabIndex ?? 0);
    }
  }
}

/** Takes a position in the cloud; with `align`, the server's id of a buzz. */
export function buzzClick(buzz: string | number, widgetId: WidgetId, align = false): void {
  // A script in the page may outlive its widget, or name one of another kind; then nothing
  // happens.
  const widget = widgetManager.getWidgetWithId(widgetId, 'space');
  if (!(widget instanceof MyBuzzTracker)) return;
  if (align) widget.showAlignment(buzz);
  else widget.toggle(Number(buzz));
}
