import type {
  GridComponentOption,
  LegendComponentOption,
  RadarComponentOption,
  TitleComponentOption,
  TooltipComponentOption,
  XAXisComponentOption,
  YAXisComponentOption,
} from 'echarts';
import type {
  Category,
  ChartPoint,
  ChartSeries,
  TranslatedOptions,
} from '@/corvex/components/charts-translator/graph-record';
import type { Html } from '@/lib/html';
import type { AnyModel, Id } from '@/lib/mvc';

export interface ChartViewOptions {
  /** The record of the analysis; with `noTranslation` what would have been made of it. */
  data?: AnyModel | ChartData;
  /** A `GRAPH_TYPE_` code. */
  graphType?: string;
  widgetId?: Id;
  /** The look that the dashboard gives its charts. */
  templateName?: string;
  noTranslation?: boolean;
  /** What the values are measured in. */
  unit?: string;
  /** How the values are written, where the caller knows it better, and how in the drawing itself. */
  write?(value: number): string;
  writeLabel?(value: number): string;
  useOneColor?: boolean;
  /** Each step of the value axis is ten times the one before. */
  logScale?: boolean;
  /** False puts the columns of several series side by side. */
  stacked?: boolean;
  /** The categories stay as they are given; otherwise the highest stack comes first. */
  keepsOrder?: boolean;
}

/** A point that the mouse is on. */
export interface HoveredPoint {
  series: ChartSeries;
  point: ChartPoint;
  /** As they are written. */
  category: string;
  value: string;
}

/** An axis of its own for one series. */
export interface OwnAxis {
  name: string;
  title?: string;
  min?: number;
  max?: number;
  /** What its values are. */
  format?: string;
}

/** What charts draw: translated figures, or those that a caller prepared himself. */
export interface ChartData extends TranslatedOptions {
  seriesColors?: string[];
  tooltipTemplate?(point: HoveredPoint): Html;
  valueAxes?: OwnAxis[];
}

export interface ClickedPoint {
  series: ChartSeries;
  point: ChartPoint;
  category: Category;
}

/** A series as the chart kit wants it. */
export interface KitSeries {
  type?: string;
  name?: string;
  data?: unknown[];
  [option: string]: unknown;
}

type AxisOptions = (XAXisComponentOption | YAXisComponentOption) & {
  data?: string[];
  axisLabel?: { interval?: number; rotate?: number };
};

/** What a chart looks like. The axes are named by what they show, since bars can lie or stand. */
export interface ChartOptions {
  color?: string[];
  title?: TitleComponentOption;
  legend?: LegendComponentOption;
  grid?: GridComponentOption;
  tooltip?: TooltipComponentOption;
  categoryAxis?: AxisOptions;
  valueAxis?: AxisOptions | AxisOptions[];
  radar?: RadarComponentOption;
  /** The categories stand below each other. */
  isLying?: boolean;
  /** A ring or a star has no axes. */
  hasAxes?: boolean;
  /** What all series have in common. */
  seriesDefaults?: KitSeries;
  series?: KitSeries[];
}
