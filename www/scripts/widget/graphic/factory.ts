import type { AbstractGraphic } from './abstract-graphic';
import { Chart, type ChartConfig } from './chart/chart';
import { MoodChart } from './chart/mood-chart';
import type { CloudConfig } from './cloud/link-cloud';
import { TagCloud } from './cloud/tag-cloud';
import { ColorMap } from './color-map/color-map';
import { Matrix_D3, type MatrixConfig } from './color-map/matrix';
import { Flare, type FlareConfig } from './concept-graph/flare';
import type { CloudData, MoodData } from './data';
import { Gis, type GisConfig } from './map/gis';

/** The record goes unchanged to the class that the type chooses. */
export interface AnyGraphicConfig
  extends
    ChartConfig<unknown>,
    CloudConfig<unknown>,
    Omit<MatrixConfig & FlareConfig, 'data'>,
    Pick<GisConfig, 'heatmap'> {
  /** A "colormap" is drawn as a matrix of squares. */
  useD3?: boolean;
}

const OTHER_GRAPHICS = ['Gis', 'cloud', 'flare', 'colormap'];

/** Whether a type is one of the chart kit's. */
export const isOfRealTypeFlashChart = (chartType?: string | null) =>
  Boolean(chartType) && !OTHER_GRAPHICS.includes(chartType!);

/** Makes the graphic of a type, which loads and draws itself. The matrix is handed to nobody. */
export function createQivGraphic(chartType: string, cfg: AnyGraphicConfig): AbstractGraphic | null {
  switch (chartType) {
    case 'Gis':
      return new Gis(cfg as GisConfig);
    case 'cloud':
    case 'TagCloud':
      return new TagCloud(cfg as CloudConfig<CloudData>);
    case 'flare':
      return new Flare(cfg as FlareConfig);
    case 'fusionchart':
      return cfg.graphType === 'mood' ? new MoodChart(cfg as ChartConfig<MoodData>) : new Chart(cfg);
    case 'colormap':
      if (!cfg.useD3) return new ColorMap(cfg as MatrixConfig);
      // oxlint-disable-next-line no-new -- it draws itself
      new Matrix_D3(cfg as MatrixConfig);
      return null;
    default:
      cfg.graphType = chartType;
      return new Chart(cfg);
  }
}
