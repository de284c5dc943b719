/* What the platform sends for each kind of graphic. Colours are six hexadecimal digits without "#" unless said. */

/** The platform writes numbers as numbers or as texts. */
export type Numeric = number | string;

/** The platform sends days as they sort, "2026-12-21"; users read them as everywhere else. */
export const shownDay = (value: Numeric) => String(value).replace(/^(\d{4})-(\d{2})-(\d{2})$/, '$3/$2/$1');

/** A script of the platform's own, which runs on a click or a hover. */
export type Script = string;

/** The attributes of one element of the chart kit's data; the case of their names doesn't count. */
export type KitAttributes = Record<string, Numeric | boolean | null | undefined>;

/**
 * A chart in the kit's JSON. Its XML has the same names as elements: `<chart>` holds `<set>`s, or `<categories>` of
 * `<category>`s and `<dataset>`s of `<set>`s, and `<trendlines>` of `<line>`s.
 */
export interface KitJson {
  /** caption, subCaption, xAxisName, yAxisName, yAxisMaxValue, labelStep, showValues, showLegend, numberSuffix… */
  chart?: KitAttributes;
  /** The one series: label, value, color, toolText, link ("javascript:…", "j-name-argument" or an address). */
  data?: KitAttributes[];
  categories?: { category: KitAttributes[] }[];
  /** Points have a value, or x, y, z and a name. */
  dataset?: KitDataset[];
  /** startValue, color, thickness, displayValue, valueOnRight, dashed */
  trendlines?: { line: KitAttributes[] }[];
  /** Fonts, and what they apply to: "DataLabels", "DataValues", "TrendValues". */
  styles?: { definition?: KitAttributes[]; application?: KitAttributes[] };
}

export interface KitDataset {
  seriesname?: string;
  color?: string;
  /** "Line" or "Area" among columns. */
  renderas?: string;
  /** "S" for the second value axis. */
  parentyaxis?: string;
  data: KitAttributes[];
}

export type Mood = 'positive' | 'neutral' | 'negative';

/** How the opinions on each value of a criterion are divided. */
export interface MoodData {
  caption?: string;
  values: ({ label: string; links?: Partial<Record<Mood, string>> } & Record<Mood, Numeric>)[];
}

export interface CloudTag {
  id?: Numeric;
  concept: string;
  prefix?: string;
  /** 0 to 8. */
  level?: Numeric;
  levelByMode?: Record<string, Numeric>;
  title?: string;
  /** "1" for a concept that is new in the period. */
  isnew?: Numeric;
  /** The change of its weight, in percent. */
  progr?: Numeric;
  color?: string;
  onclick?: Script;
  /** What the cloud's `jsfunc` is called with. */
  tLink?: string;
  /** Follows the width in that call, such as ",1". */
  winlevel?: string;
  /** Behind an information icon. */
  elink?: Script;
}

export interface CloudData {
  tagCData: CloudTag[];
  /** The page global that links call; with "none" a `tLink` is a script. */
  jsfunc?: string;
  backgroundColor?: string;
  mode?: string;
}

/** Under each key of `assocDayToIndex` stands `{ tagCData }`. */
export interface TemporalCloudData extends Pick<CloudData, 'jsfunc' | 'backgroundColor'> {
  assocDayToIndex: string[];
  [day: string]: { tagCData: CloudTag[] } | string[] | string | undefined;
}

export interface CloudDifference {
  addNodes?: CloudTag[];
  removeNodes?: (Pick<CloudTag, 'id'> | Numeric)[];
  updateForNodesProperties?: CloudTag[];
}

export interface CloudWord {
  concept: string;
  /** The font size in pixels. */
  level: Numeric;
  onclick?: Script;
}

export type ColorMapCell = [volume: Numeric, onclick?: Script, hint?: string];

export interface ColorMapData {
  cols: string[];
  rows: string[];
  /** By row, then by column. */
  data: (ColorMapCell | null | undefined)[][];
}

export type ConceptLayout = 'circle' | 'indent' | 'tree' | 'radial' | 'force';

export interface ConceptNode {
  id: Numeric;
  /** Its name. */
  Nom?: string;
  Type?: string;
  /** Colours it. */
  Categorie?: string;
  NbOccurenceTotale?: Numeric;
  /** Sizes it. */
  NbDocument?: Numeric;
}

export interface ConceptEdge {
  source: Numeric;
  target: Numeric;
  weight?: Numeric;
}

/** A change of the concept graph; a whole graph is what is added to an empty one. */
export interface ConceptDifference {
  addNodes?: ConceptNode[];
  addEdges?: ConceptEdge[];
  removeNodes?: Pick<ConceptNode, 'id'>[];
  removeEdges?: ConceptEdge[];
  updateForNodesProperties?: ConceptNode[];
  visType?: ConceptLayout;
  /** The query of "mod.php" whose answer takes the graph's place. */
  request?: string;
}

export interface NetworkNode {
  /** Its position in the list. */
  id: Numeric;
  name: string;
  /** A number, or a text that sorts as a date. */
  firstDate?: Numeric;
  /** Several ids are joined by commas. */
  group?: Numeric;
  value?: Numeric;
  /** Behind the tooltip's title. */
  link?: Script;
  /** Fills the tooltip through `updateTooltip`. */
  t?: Script;
  [shownInTooltip: string]: unknown;
}

export interface NetworkData {
  nodes: NetworkNode[];
  links: { source: Numeric; target: Numeric }[];
  groups?: { id: Numeric; name: string }[];
}

export interface Slice {
  id?: Numeric;
  name?: string;
  value: Numeric;
  /** A CSS colour. */
  color?: string;
}

export interface TreeMapNode {
  id?: Numeric;
  name?: string;
  size?: Numeric;
  /** Weights between 0 and 1. */
  words?: { name: string; value: number }[];
  children?: TreeMapNode[];
}

export interface ScatterPoint {
  name: string;
  /** A time is in seconds or milliseconds since 1970. */
  x: number;
  y: number;
  /** Sizes it. */
  z: number;
  /** The number of its series, from 0. */
  s: number;
  /** On a click. */
  l?: Script;
  /** Fills the tooltip through `updateTooltip`. */
  t?: Script;
}

export interface TimelineItem<Time = Date | Numeric> {
  id: Numeric;
  /** The index of its lane. */
  lane: number;
  start: Time;
  end: Time;
  class: 'past' | 'future';
  desc?: string;
}

export interface TimelineData<Time = Date | Numeric> {
  /** Further lanes of the same name have no label. */
  lanes: { id: number; label: string }[];
  items: TimelineItem<Time>[];
}
