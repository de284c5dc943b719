/*
 * Draws an opinion analysis as up to two chart tabs, one for the opinions and one for their course
 * over time. Payloads are merged into the fields by takeData, draw builds the tabs from them, and
 * clicks in the charts come back through act as requests for details or for another page of them.
 */
import { htmlLabel } from '@classic/shell/labels';
import type { InfoPairs, LabAction } from '@classic/widget/lab/protocol';
import { html } from '@/lib/html';
import {
  analyzerParams,
  chartPlace,
  drawChart,
  labelOf,
  type AnalyzerParams,
  type SecondGraph,
} from './charts';
import { takeDeclared, type LabPayload } from './lab-widget';
import { TabbedLabWidget } from './tabbed-widget';

export interface OpinionPayload extends LabPayload {
  myOpinionData?: { label?: InfoPairs };
  myChartParams?: Partial<AnalyzerParams & SecondGraph>;
}

/** What documents think of their subjects, and how that has changed. The charts' links ask for details. */
export class MyOpinionAnalyzer extends TabbedLabWidget<OpinionPayload> {
  myOpinionData?: OpinionPayload['myOpinionData'];
  readonly myChartParams = { ...analyzerParams(), stype: 'Scatter' };
  protected readonly className = 'MyOpinionAnalyzer';

  protected takeData({ myOpinionData, myChartParams }: OpinionPayload): void {
    // A payload without this part keeps what is there, so a partial answer does not wipe the
    // description.
    this.myOpinionData = myOpinionData ?? this.myOpinionData;
    takeDeclared(this.myChartParams, myChartParams);
  }

  protected draw(root: HTMLElement): void {
    const { id, myChartParams: params } = this;
    // Either chart is enough to go on; with neither, drawFrame gets nothing to draw for.
    if (!this.drawFrame(root, 'opinion_desc', this.myOpinionData?.label, params.p_data || params.d_data))
      return;
    if (params.p_data) {
      const content = html`<p class="lab-title">${labelOf(params)}</p>
        ${chartPlace(`opinion_${id}`)}`;
      this.addTab('chart', htmlLabel('lab_opinions'), content);
    }
    if (params.d_data) this.addTab('dates', htmlLabel('lab_over_time'), chartPlace(`dategraph_${id}`));
    // Runs after the tabs are added, because the charts are drawn into the places that those tabs
    // bring.
    drawChart(`opinion_${id}`, params.type, params.p_data, params);
    drawChart(`dategraph_${id}`, params.stype, params.d_data, params);
  }

  protected act({ action, key, name, value, extra, offset }: LabAction): void {
    if (action === 'detail') this.requestDetail({ key, meta: name, value }, extra);
    if (action === 'view' && key === 'detail') this.showDetail(offset);
  }
}
