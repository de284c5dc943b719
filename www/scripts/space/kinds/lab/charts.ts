/* How the lab widgets draw the data of their graph parameters. */
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import type { Flag } from '@classic/shell/settings';
import { Chart, type ChartConfig } from '@classic/widget/graphic/chart/chart';
import type { NetworkData, Numeric } from '@classic/widget/graphic/data';
import type { ForceGraphSvg } from '@classic/widget/graphic/force-graph/force-graph';
import { cleanHtml, html } from '@/lib/html';
import { lazy } from '@/lib/lazy';

const loadVectorGraphics = lazy(() => import('@classic/units/qivVectorGraphics'));

/** The XML of the chart kit. */
export type ChartData = string | false;

export interface ChartParams {
  /** Of the main graph. */
  type: string;
  ratio: Numeric;
  /** The data hold several series. */
  multi: Flag;
  /** Markup, which is cleaned. */
  label: string;
  /** By date. */
  d_data: ChartData;
}

export interface SecondGraph {
  /** The type of the graph by date, which stands beside the main one. */
  stype: string;
}

/** Those of the opinion and the topic analyzers. */
export interface AnalyzerParams extends ChartParams {
  /** CSS colours. */
  colormap: string[] | false;
  prefs: ChartConfig | false;
  p_data: ChartData;
}

const NO_LABEL = '??';

export const usualParams = (): ChartParams => ({
  type: 'Bar',
  ratio: '0.6',
  multi: false,
  label: NO_LABEL,
  d_data: false,
});

export const analyzerParams = (): AnalyzerParams => ({
  ...usualParams(),
  colormap: false,
  prefs: false,
  p_data: false,
});

export const labelOf = ({ label = NO_LABEL }: Partial<ChartParams>) =>
  cleanHtml(label === NO_LABEL ? '' : label);

/** A chart takes its width from the element around its own. */
export const chartPlace = (id: string) => html`<div class="lab-chart"><div id="${id}"></div></div>`;

/** Into the element of an id; nothing without data. */
export function drawChart(
  id: string,
  graphType: string,
  data: ChartData | undefined,
  { multi, ratio, prefs, colormap }: Partial<Pick<AnalyzerParams, 'multi' | 'ratio' | 'prefs' | 'colormap'>>,
): Chart | undefined {
  if (!data) return undefined;
  return new Chart({
    anchor: `#${id}`,
    graphId: `chart_${id}`,
    graphType,
    data,
    zoom: 1,
    ms: multi,
    smoothen: true,
    updateOffset: true,
    ratio,
    paletteCustom: colormap ? colormap.join().replaceAll('#', '') : undefined,
    ...prefs,
  });
}

/** The drawing library loads with the first network. */
export function drawNetwork(
  place: HTMLElement,
  data: NetworkData,
  onMade: (graph: ForceGraphSvg) => void,
): void {
  void loadInto(place, async (owner) => {
    const vector = await loadVectorGraphics();
    const width = place.clientWidth || undefined;
    const props = { value: T('nbdocs') };
    if (!owner.hasEnded)
      onMade(
        new vector.ForceGraphSvg({
          anchor: `#${place.id}`,
          data,
          width,
          height: 440,
          props,
          color: 'var(--primary)',
        }),
      );
  });
}
