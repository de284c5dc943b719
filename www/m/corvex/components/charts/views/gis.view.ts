import MapLayoutView from '@/corvex/components/map/map-layout.view';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { EChartsCoreOption, EChartsType } from '../chart-kit';
import type { ChartViewOptions } from '../chart-options';

/** A place with documents, as the server computes it. */
interface MapPoint {
  /** The longitude and the latitude. */
  x: number | string;
  y: number | string;
  label?: string;
  color?: string;
  /** How many documents speak of it. */
  volume?: number | string;
  /** The page that would list them. */
  target?: string;
  contentToolTip?: string;
}

const SMALLEST = 10;
const LARGEST = 36;
/** Degrees: closer than this the shapes of the countries say nothing. */
const MARGIN = 12;

/** The places that documents speak of, as marks on a map. */
export default class GisChartView extends MapLayoutView<ChartViewOptions> {
  id() {
    return `gis_widget_${this.options.widgetId}`;
  }

  className() {
    return 'chart-container map';
  }

  protected getMapOptions(): EChartsCoreOption {
    const points = this.getPoints();
    const most = Math.max(1, ...points.map(({ volume }) => Number(volume) || 0));
    const [x, y] = [points.map((point) => Number(point.x)), points.map((point) => Number(point.y))];
    return {
      geo: {
        silent: true,
        boundingCoords: [
          [Math.min(...x) - MARGIN, Math.min(84, Math.max(...y) + MARGIN)],
          [Math.max(...x) + MARGIN, Math.max(-60, Math.min(...y) - MARGIN)],
        ],
      },
      tooltip: {
        confine: true,
        formatter: ({ dataIndex }: { dataIndex: number }) => this.describe(points[dataIndex]!),
      },
      series: [
        {
          type: 'scatter',
          coordinateSystem: 'geo',
          data: points.map(({ color, volume }, index) => ({
            value: [x[index], y[index]],
            symbolSize: SMALLEST + (LARGEST - SMALLEST) * Math.sqrt((Number(volume) || 0) / most),
            itemStyle: { opacity: 0.8, ...(color && { color: color.replace(/^(?=[\da-f]{6}$)/i, '#') }) },
          })),
        },
      ],
    };
  }

  protected onMapReady(chart: EChartsType): void {
    chart.on('click', ({ dataIndex }) => {
      const { target = '' } = this.getPoints()[dataIndex]!;
      if (!target) return;
      ventChannel.trigger(Events.STATES_NAVIGATE, {
        route: [Consts.TYPE_DOC_LIST],
        ids: {},
        cfg: { docListParams: target.slice(target.indexOf('?') + 1) },
      });
    });
  }

  private getPoints(): MapPoint[] {
    return ((this.options.data as AnyModel).get('data') as MapPoint[] | undefined) ?? [];
  }

  private describe({ label, volume, contentToolTip }: MapPoint): string {
    const documents = t('main:graph.documents', { count: Number(volume) || 0 });
    return html`<b>${label}</b><br />${contentToolTip ? cleanHtml(contentToolTip) : documents}`.text;
  }
}
