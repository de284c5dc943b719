/* The widgets of a topic as the boxes of a classic page, and what the server draws in them. */
import { Consts } from '@/consts';
import { analysisContent } from '../../analyses/topic-widget';
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText, type FormValues } from '../../core/form';
import { html, Html } from '../../core/html';
import { words } from '../../core/words';
import type { Dashboard } from '../../data/portal';
import type { Document, User } from '../../data/types';
import { contentOf, dayOf, documentLinks, documentsOf, monthOf, seenBy } from '../../data/widget-contents';
import type { Widget } from '../../data/widgets';
import { pageOf, widgetsOf } from '../../domain/topic-pages';
import { MyNlyzViewer } from './analysis-viewer';
import { consoBoxes } from './conso-boxes';
import { diffBoxes } from './diff-boxes';
import { chartXml, cloudData, graphic, PLAIN_CHARTS } from './graphics';
import { monitoringBox } from './monitoring';
import { labBoxes } from './lab-boxes';
import { button, dateTime, iconButton } from './page';
import { js, script } from './script';
import { worldToday } from '../../domain/world-today';

/** Of what is compared, each has its part of the value. */
type Bar = [name: string, value: number, parts?: Record<string, number>];

/**
 * The content of a chart widget comes in one of three shapes, which barsOf tells apart in this
 * order: an array is ranked items, a record with `sales` is countries, and anything else has
 * categories with one number for each of them in every series.
 */
interface Figures {
  data:
    | { categories: (string | number)[]; series: { name?: string; data: number[] }[] }
    | { label?: string; volume?: number; concept?: string; weight?: number }[]
    /** Of countries, by what is measured. */
    | Record<'sales' | 'employeesTotal' | 'number', Record<string, number>>;
}

const LISTS: string[] = [Consts.WIDGET_TYPE_HTML, Consts.WIDGET_TYPE_RECENT_DOCUMENTS];
/**
 * Looked up by the setting `qivType`. Where two spreads hold the same key the later one wins, so
 * the order of these entries matters.
 */
const OWN_KINDS: Partial<typeof consoBoxes> = {
  ...consoBoxes,
  ...diffBoxes,
  ...labBoxes,
  MyNlyzViewer,
  MySourcesMonitoring: monitoringBox,
};
const CHARTS = [...Object.keys(PLAIN_CHARTS), 'radar', 'lradar'];
const MOST_BARS = 8;
const ROW = 26;
const HEIGHT = 260;

export const isChart = ({ type }: Widget) =>
  type === Consts.WIDGET_TYPE_GRAPH || type === Consts.WIDGET_TYPE_TAG_CLOUD;

/**
 * Keyed by the user object itself, so folding lasts as long as that object does, and another
 * object for the same person starts with every box open.
 */
const closed = new WeakMap<User, Set<string>>();

/** The ids of the boxes that the person has folded. */
export function closedBoxes(user: User): Set<string> {
  if (!closed.has(user)) closed.set(user, new Set());
  return closed.get(user)!;
}

/**
 * Draws an empty element and a script call that names it; the content comes from boxContent. A
 * `qivType` in the settings goes before the usual type, and a widget with neither passes an empty
 * text.
 */
export function box(call: Call, widget: Widget): Html {
  const usual = isChart(widget) ? 'MyGraph' : LISTS.includes(widget.type) ? 'MyRecentKMDocuments' : '';
  const type = widget.settings.qivType ?? usual;
  const record = { name: widget.name, opened: !closedBoxes(call.user).has(widget.id) };
  return html`<div id="Box_${widget.id}"></div>
    ${script(js`showSpaceBox(${type}, ${widget.id}, ${record})`)}`;
}

export function board(call: Call, page: Dashboard): Html {
  const widgets = widgetsOf(page, call).toSorted((one, other) => one.vord - other.vord);
  // A widget whose `col` lies beyond the last column lands in the last one: with two areas, a
  // `col` of 5 becomes 1. Without this it would match no column and be left out. Filtering keeps
  // the `vord` order within each column.
  const column = (_: unknown, index: number) =>
    html`<div class="MySpace_column">
      ${widgets.filter(({ col }) => Math.min(col, page.areasNumber - 1) === index).map((widget) => box(call, widget))}
    </div>`;
  return html`<div class="MySpace" id="myarea${page.id}">
      ${Array.from({ length: page.areasNumber }, column)}
    </div>
    <p class="MySpace_empty">
      ${call.say(words('This topic has no widget.', 'Ce sujet n’a aucun widget.'))}
    </p>`;
}

/**
 * Brings every shape of figures to one list of bars. contentOf is asked only when analysisContent
 * returns null or undefined.
 */
function barsOf(call: Call, widget: Widget): Bar[] {
  const { data } = (analysisContent(widget, call) ??
    contentOf(widget, pageOf(widget, call), worldToday(call), call.language)) as Figures;
  if (Array.isArray(data))
    return data
      .map(({ label, concept, volume, weight }): Bar => [label ?? `#${concept}`, volume ?? weight ?? 0])
      .toSorted(([, one], [, other]) => other - one)
      .slice(0, widget.type === Consts.WIDGET_TYPE_TAG_CLOUD ? undefined : MOST_BARS);
  // Of the three measures, sales alone are drawn. Region codes become names in the reader's
  // language, so DE reads Allemagne in French.
  if ('sales' in data) {
    const countries = new Intl.DisplayNames([call.language], { type: 'region' });
    return Object.entries(data.sales)
      .map(([code, value]): Bar => [countries.of(code) ?? code, value])
      .toSorted(([, one], [, other]) => other - one)
      .slice(0, MOST_BARS);
  }
  const nameOf = widget.settings.timeUnit === 'month' ? monthOf : dayOf;
  // The value is the sum over all series, and the parts keep each one by name: series of 3 and 4
  // give 7 with its two parts. Each series needs a number for every category, or the sum is NaN.
  // The cut keeps the last eight categories, not the largest.
  return data.categories
    .map((category, index): Bar => [
      typeof category === 'number' ? nameOf(category, call.language) : category,
      data.series.reduce((sum, series) => sum + series.data[index]!, 0),
      Object.fromEntries(data.series.map((series) => [series.name ?? '', series.data[index]!])),
    ])
    .slice(-MOST_BARS);
}

function chart(call: Call, widget: Widget): Html | undefined {
  const bars = barsOf(call, widget);
  // Bars that are all zero count as no chart, and boxContent then shows its message. An empty list
  // ends here too, which is why `bars[0]` can be read below.
  if (!bars.some(([, value]) => value)) return undefined;
  const id = `chart_${widget.id}`;
  const { graphType, showLegend } = widget.settings;
  // Ranked items and countries have no parts, so this is empty for them. Two or more names get a
  // series each; otherwise the totals make a single one.
  const compared = Object.keys(bars[0]![2] ?? {});
  const data = chartXml({
    categories: bars.map(([name]) => name),
    series:
      compared.length > 1
        ? compared.map((name) => ({ name, values: bars.map(([, , parts]) => parts![name]!) }))
        : [{ name: showLegend ? widget.name : undefined, values: bars.map(([, value]) => value) }],
  });
  const kind = CHARTS.includes(asText(graphType)) ? asText(graphType) : 'HBar';
  // Horizontal bars need height for each row, and more from the third series on: 8 bars of one
  // series take (8 + 2) × 26 = 260 pixels, 8 bars of three series (12 + 2) × 26 = 364.
  const height = kind === 'HBar' ? (bars.length * Math.max(1, compared.length / 2) + 2) * ROW : HEIGHT;
  const drawn =
    widget.type === Consts.WIDGET_TYPE_TAG_CLOUD
      ? graphic(id, 'cloud', {
          data: cloudData(bars.map(([concept, weight]) => ({ concept, weight }))),
          baseFontSize: 8,
        })
      : graphic(id, kind, { data, width: '100%', height: `${height}px` });
  return html`<div class="space-chart">${drawn}</div>
    <div class="space-pager">
      ${button({
        label: call.say(words('Save as PNG', 'Enregistrer en PNG')),
        icon: 'download-alt',
        onclick: js`exportGraph(${id}, ${widget.name})`,
      })}
    </div>`;
}

/** How many documents show at a time, and what of each: as the portal does it, where the widget has such settings. */
function lookOf({ type, settings }: Widget) {
  if (type !== Consts.WIDGET_TYPE_RECENT_DOCUMENTS) return { count: Number(settings.nbDocuments ?? 5) };
  const [full, summaries, titles] = [settings.nbArtFull, settings.nbArtSum, settings.nbArtTitle].map(
    (number) => Number(number ?? 0),
  );
  const { display_source, display_date_article } = (settings.configOptions ?? {}) as FormValues;
  return {
    count: full! + summaries! + titles!,
    hasSource: display_source === true,
    hasDate: display_date_article === true,
    // With settings of 1, 2 and 3, index 0 has the body, 1 and 2 the summary, and 3 to 5 no text
    // beside their titles.
    textOf({ body, summary }: Document, index: number) {
      if (index >= full! + summaries!) return undefined;
      return html`<div data-content-type="text">${new Html(index < full! ? body : summary)}</div>`;
    },
  };
}

function list(call: Call, widget: Widget): Html | undefined {
  const { language } = call;
  const world = worldToday(call);
  const documents = documentsOf(pageOf(widget, call), seenBy(widget, world));
  const { count, ...look } = lookOf(widget);
  const offset = Math.max(0, call.asked.number('offset') ?? 0);
  // With 12 documents, 5 at a time, offset 5 leads to 0 and 10; at offset 10 the older button is
  // disabled, as 15 isn't below 12.
  const turn = (to: number, name: string, isPossible: boolean) =>
    iconButton(to < offset ? 'icon-chevron-left' : 'icon-chevron-right', name, {
      'data-offset': to,
      disabled: !isPossible,
    });
  // With a count of zero the buttons would lead nowhere, so it is answered like an empty list.
  if (documents.length === 0 || count === 0) return undefined;
  return html`${documentLinks(documents.slice(offset, offset + count), world, language, look)}
    <div class="space-pager print-hide">
      ${turn(offset - count, call.say(words('Newer', 'Plus récents')), offset > 0)}
      ${turn(offset + count, call.say(words('Older', 'Plus anciens')), offset + count < documents.length)}
    </div>`;
}

/** The answer to "updateBox". */
export function boxContent(call: Call, widget: Widget): ClassicAnswer {
  const YUIParam = { id: widget.id, title: widget.name, configuration: widget.settings };
  // An own kind may return nothing, and the widget is then drawn by its type. What it does return
  // can replace the id, title or configuration, since its `YUIParam` is spread last.
  const own = OWN_KINDS[asText(widget.settings.qivType)]?.(call, widget);
  if (own) return { ...own, YUIParam: { ...YUIParam, ...own.YUIParam } };
  const nothing = html`<p>${call.say(words('No document matches.', 'Aucun document ne correspond.'))}</p>`;
  if (LISTS.includes(widget.type)) return { YUIParam, html: list(call, widget) ?? nothing };
  if (!isChart(widget)) {
    const text = call.say(words('See it in the portal', 'Le voir dans le portail'));
    return { YUIParam, html: html`<a href="/m/#dashboards/${widget.dashboard}">${text}</a>` };
  }
  // Changes only the time shown as the last refresh: chart() is called alike in both cases.
  // Date.now() counts milliseconds, hence the division.
  const computed = call.asked.flag('overridecache') ? Date.now() / 1000 : call.world.now;
  return {
    YUIParam: { ...YUIParam, manualRefresh: true, lastDateOfResfresh: dateTime(call, computed) },
    jsFiles: ['scripts/qivSpaceStatic.js'],
    html: chart(call, widget) ?? nothing,
  };
}
