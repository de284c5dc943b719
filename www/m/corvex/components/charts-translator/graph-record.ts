import type { GraphConsts, TimeUnit } from '@/corvex/constants/graph';

/** A name, or a moment in Unix seconds. */
export type Category = string | number;

/** A series as the server computes it: one value for each category. */
export interface GraphSeries {
  name: string;
  /** Its key in the links. */
  index: string | number;
  /** Its key in the links of a matrix. */
  key?: string;
  data: (number | null)[];
  percent?: (number | null)[];
  /** 0 to 100: how much the documents are about the subject. */
  weights?: (number | null)[];
  /** The keys of links by category, where they differ. */
  serieElementKeys?: Record<string, string>;
}

/** Links from points to their documents: by series and category, in a matrix by category and series. */
export type ClickLinks = Record<string, Record<string, string>>;

/** What the server tells of an analysis, and how its chart is to look. */
export interface GraphRecord {
  data?: { categories?: Category[]; series?: GraphSeries[] };
  /** The categories are moments. */
  isTimeGraph?: boolean;
  /** "0" asks for the unit that suits the period. */
  timeUnit?: string;
  /** The period of the analysis: a number of days, a start and an end ("DD/MM/YYYY"), each of which may be empty. */
  interval?: string;
  normalizeDataInPercent?: boolean;
  /** Where there is no value, a line has a gap in place of a zero. */
  hasGaps?: boolean;
  nbDecimals?: number;
  /** The height in percent of the width. */
  graphDimRatio?: number;
  showLegend?: boolean;
  showGraphTitle?: boolean;
  name?: string;
  clickLinks?: ClickLinks;
}

export interface ChartPoint {
  value: number | null;
  category?: Category;
  /** A moment in Unix seconds; in a chart as it is written. */
  date?: Category;
  /** The moment of a written date. */
  timestamp?: number;
  /** What a percentage was made of. */
  originalValue?: number | null;
  color?: string;
}

export interface ChartSeries extends Omit<GraphSeries, 'data' | 'weights'> {
  data: (ChartPoint | number | null)[];
  /** For periods of time: the average weight of each, in a list of one. */
  weights?: (number | null | [number])[];
  /** The axis of its own, and what its values are. */
  axis?: string;
  format?: string;
}

export interface TranslatedOptions {
  isDataAvailable: boolean;
  /** What the values are. */
  typeNumber?: string;
  /** What the categories are. */
  axisXtype?: typeof GraphConsts.TYPE_DATE | typeof GraphConsts.TYPE_CATEGORY_NAME;
  series: ChartSeries[];
  categories: Category[];
  /** The moments before they were grouped. */
  timestamps?: Category[];
  timeUnit?: TimeUnit;
  showLegend?: boolean;
  showTitle?: boolean;
  title?: string;
  graphType?: string;
  dateFormat?: string;
  nbDecimals?: number;
  clickLinks?: ClickLinks;
}
