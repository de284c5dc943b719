import type { AbstractGraphic } from './abstract-graphic';
import { Chart, type ChartConfig } from './chart/chart';
import { Gis, type GisConfig } from './map/gis';

/** The record goes unchanged to the class that the type chooses. */
export interface AnyGraphicConfig extends ChartConfig<unknown> {
  /** A "colormap" is drawn as a matrix of squares. */
  useD3?: boolean;
  label?: string;
}

const OTHER_GRAPHICS = ['Gis', 'cloud', 'flare', 'colormap'];

/** Whether a type is one of the chart kit's. */
export const isOfRealTypeFlashChart = (chartType?: string | null) =>
  Boolean(chartType) && !OTHER_GRAPHICS.includes(chartType!);

/** Makes the graphic of a type, which loads and draws itself. Null for the matrix, which is made later. */
export function createQivGraphic(chartType: string, cfg: AnyGraphicConfig): AbstractGraphic | null {
  switch (chartType) {
    case 'Gis':
      return new Gis(cfg as GisConfig);
    case 'fusionchart':
      return new Chart(cfg);
    default:
      cfg.graphType = chartType;
      return new Chart(cfg);
  }
}
