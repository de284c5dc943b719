/* The data of graphics in the forms that the client reads, and the markup that shows one. */
import type { AnyGraphicConfig } from '@classic/widget/graphic/factory';
import type {
  CloudData,
  CloudTag,
  ColorMapCell,
  ColorMapData,
  KitAttributes,
  KitJson,
} from '@classic/widget/graphic/data';
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type Html, type HtmlValue } from '../../core/html';
import { escapeHtml } from '../../core/web';
import { words } from '../../core/words';
import { button } from './page';
import { js, script } from './script';

/** The kinds of chart that draw one series, with their names. */
export const PLAIN_CHARTS = {
  HBar: words('Bars', 'Barres'),
  Bar: words('Columns', 'Colonnes'),
  Line: words('Line', 'Courbe'),
  Area2D: words('Area', 'Aire'),
  Pie: words('Pie', 'Secteurs'),
  Doughnut2D: words('Ring', 'Anneau'),
};

export interface Figure {
  /** The height of a bubble. */
  value: number | null;
  /** A script, written with `js`. */
  onclick?: string;
  hint?: string;
  color?: string;
  /** Of bubbles: their place across, their size, their name. Without them they stand above their category. */
  x?: number;
  z?: number;
  name?: string;
}

export interface Figures {
  caption?: string;
  xTitle?: string;
  yTitle?: string;
  categories: string[];
  /** One series without a name is written in the form for a single series. */
  series: {
    name?: string;
    color?: string;
    as?: 'Line' | 'Area';
    onSecondAxis?: boolean;
    values: (Figure | number | null)[];
  }[];
  trendLines?: { value: number; label?: string; color?: string }[];
  /** Further attributes of the chart, such as `showValues` or `numberSuffix`. */
  settings?: KitAttributes;
}

function setOf(given: Figure | number | null): KitAttributes {
  const { value, onclick, hint, ...rest } =
    typeof given === 'object' && given ? given : ({ value: given } as Figure);
  return {
    [rest.x === undefined ? 'value' : 'y']: value,
    link: onclick && `javascript:${onclick}`,
    toolText: hint,
    ...rest,
  };
}

/** For `jsonData`. */
export function chartJson({
  caption,
  xTitle,
  yTitle,
  categories,
  series,
  trendLines = [],
  settings,
}: Figures): KitJson {
  const line = trendLines.map(({ value, label, color }) => ({
    startValue: value,
    displayValue: label,
    color,
    valueOnRight: 1,
  }));
  const frame = {
    chart: { caption, xAxisName: xTitle, yAxisName: yTitle, ...settings },
    ...(line.length > 0 && { trendlines: [{ line }] }),
  };
  if (series.length === 1 && !series[0]!.name)
    return {
      ...frame,
      data: series[0]!.values.map((value, index) => ({ label: categories[index], ...setOf(value) })),
    };
  return {
    ...frame,
    categories: [{ category: categories.map((label) => ({ label })) }],
    dataset: series.map(({ name, color, as, onSecondAxis, values }) => ({
      seriesname: name,
      color,
      renderas: as,
      parentyaxis: onSecondAxis ? 'S' : undefined,
      data: values.map(setOf),
    })),
  };
}

function element(name: string, attributes: KitAttributes = {}, children: string[] = []): string {
  const written = Object.entries(attributes).map(([key, value]) =>
    value == null ? '' : ` ${key}="${escapeHtml(String(value))}"`,
  );
  return `<${name}${written.join('')}${children.length > 0 ? `>${children.join('')}</${name}>` : '/>'}`;
}

/** For `data`, and for the `graphData` of an answer. */
export function chartXml(figures: Figures): string {
  const { chart, data = [], categories = [], dataset = [], trendlines = [] } = chartJson(figures);
  const each = (name: string, list: KitAttributes[]) => list.map((attributes) => element(name, attributes));
  return element('chart', chart, [
    ...each('set', data),
    ...categories.map(({ category }) => element('categories', {}, each('category', category))),
    ...dataset.map(({ data: sets, ...attributes }) => element('dataset', attributes, each('set', sets))),
    ...trendlines.map(({ line }) => element('trendlines', {}, each('line', line))),
  ]);
}

/** The level, from 0 to 8, of a weight among others. */
export function levelAmong(weights: number[]): (weight: number) => number {
  const [least, most] = [Math.min(...weights), Math.max(...weights)].map(Math.log1p) as [number, number];
  return (weight) => (most > least ? Math.round((8 * (Math.log1p(weight) - least)) / (most - least)) : 4);
}

/** Words by their weight, in the order given. */
export function cloudData(
  tags: (CloudTag & { weight: number })[],
  rest?: Omit<CloudData, 'tagCData'>,
): CloudData {
  const level = levelAmong(tags.map(({ weight }) => weight));
  return { ...rest, tagCData: tags.map(({ weight, ...tag }) => ({ level: level(weight), ...tag })) };
}

/** A row for each category, a column for each series. */
export function colorMapData({ categories, series }: Pick<Figures, 'categories' | 'series'>): ColorMapData {
  const cell = (row: number, { name, values }: Figures['series'][number]): ColorMapCell | null => {
    const given = values[row];
    const {
      value,
      onclick = '',
      hint,
    } = typeof given === 'object' && given ? given : ({ value: given } as Figure);
    return value ? [value, onclick, hint ?? `${categories[row]}, ${name}: ${value}`] : null;
  };
  return {
    rows: categories,
    cols: series.map(({ name = '' }) => name),
    data: categories.map((_, row) => series.map((one) => cell(row, one))),
  };
}

/** The script that makes a graphic through the factory. */
export const graphicScript = (type: string, cfg: AnyGraphicConfig) =>
  js`Qiv.getY().use('qivGraphic', () => createQivGraphic(${type}, ${cfg}));`;

/** An element of that id with a graphic in it. */
export const graphic = (id: string, type: string, cfg: AnyGraphicConfig): Html =>
  html`<div id="${id}"></div>
    ${script(graphicScript(type, { anchor: `#${id}`, graphId: id, ...cfg }))}`;

/**
 * A graphic that was made `in_progress` posts its query again every 4 s, with `graphRefresh=1`. This answers it:
 * the graphic is made anew in its place, ready or still in progress.
 */
export function refreshedGraphic({ asked }: Call, type: string, cfg: AnyGraphicConfig): ClassicAnswer {
  const place = { anchor: asked.text('anchor'), graphId: asked.text('graphId') };
  return { fragment: script(graphicScript(type, { ...place, ...cfg })) };
}

/** A graphic's element in a card, with a button that saves its picture. */
export function graphicCard(
  call: Call,
  id: string,
  title: string,
  start: string,
  more: { tools?: HtmlValue; isWide?: boolean } = {},
): Html {
  const save = button({
    label: call.say(words('Save as PNG', 'Enregistrer en PNG')),
    icon: 'download-alt',
    look: 'icon',
    onclick: js`exportGraph(${id}, ${title})`,
  });
  return html`<section class="classic-card ${more.isWide && 'classic-cards__wide'}">
    <header>
      <h2>${title}</h2>
      ${more.tools}${save}
    </header>
    <div><div id="${id}"></div></div>
    ${script(start)}
  </section>`;
}
