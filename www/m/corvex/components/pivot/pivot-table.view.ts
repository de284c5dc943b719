import Sortable from 'sortablejs';
import type MainChartLayout from '@/corvex/components/charts/views/chart.view';
import { GraphConsts } from '@/corvex/constants/graph';
import {
  amountsAsTexts,
  arrange,
  attributesOf,
  measuresOf,
  pivot,
  textOf,
  textsAmong,
  valuesOf,
  type Measure,
  type Pivot,
} from '@/corvex/helpers/pivot';
import type { SheetRecord } from '@/lib/helpers/pivotator';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy, type Lazy } from '@/lib/lazy';
import { Model, View, type Id } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import {
  drawTable,
  isMeasured,
  nameAll,
  nameMeasure,
  nameOf,
  TABLES,
  writersOf,
  type FormatOf,
  type KindOf,
} from './pivot-result';

/** Where the attributes lie: what isn't used, and what makes the rows and the columns. */
const ZONES = ['unused', 'rows', 'cols'] as const;
type Zone = (typeof ZONES)[number];

const CHARTS: Partial<Record<string, { load: Lazy<typeof MainChartLayout>; graphType: string }>> = {
  Columns: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-column.view')),
    graphType: GraphConsts.GRAPH_TYPE_COLUMN,
  },
  Bars: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-bar.view')),
    graphType: GraphConsts.GRAPH_TYPE_BAR,
  },
  Lines: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-line.view')),
    graphType: GraphConsts.GRAPH_TYPE_LINE,
  },
  Areas: {
    load: lazy(() => import('@/corvex/components/charts/views/chart-area.view')),
    graphType: GraphConsts.GRAPH_TYPE_LINE,
  },
};

/** So many of the values that don't count are named. */
const MOST_NAMED = 5;

interface PivotTableOptions {
  records: readonly SheetRecord[];
  formatOf: FormatOf;
  /** Of the attributes whose figures are of several. */
  kinds?: ReadonlyMap<string, KindOf>;
  /** The records that sum up others. */
  summaries?: ReadonlySet<SheetRecord>;
  rows?: readonly string[];
  cols?: readonly string[];
  rendererName?: string;
  /** The widget that holds the table: what the reader chooses is kept for it with his place. */
  widgetId: Id;
}

interface Choices {
  zones: Record<Zone, string[]>;
  measure: Measure;
  renderer: string;
  leftOut: [attribute: string, values: string[]][];
}

/** What the reader has chosen himself: the rest follows the table, which may get other columns. */
type Look = Partial<Choices> & { isArranged: boolean };

type Pressed<E = HTMLElement> = { currentTarget: E };

/** Records from the side that the reader chooses: he moves their attributes into rows and columns. */
export default class PivotTableView extends View<PivotTableOptions> {
  declare private records: readonly SheetRecord[];
  declare private zones: Record<Zone, string[]>;
  declare private measures: Measure[];
  declare private chosen: number;
  declare private renderer: string;
  /** The values whose records don't count, by attribute. */
  declare private leftOut: Map<string, Set<string>>;
  declare private result?: Pivot;
  /** Whether the places of the attributes show. */
  declare private isArranged: boolean;
  /** What everybody sees who hasn't chosen anything. */
  declare private firstChoices: Choices;

  initialize() {
    const { records, rows = [], cols = [], rendererName = 'Table' } = this.options;
    this.records = records.filter((record) => Object.keys(record).some((name) => textOf(record, name)));
    const attributes = attributesOf(records);
    const unused = attributes.filter((name) => ![...rows, ...cols].includes(name));
    this.zones = { unused, rows: [...rows], cols: [...cols] };
    this.renderer = rendererName;
    this.leftOut = new Map();
    this.isArranged = false;
    this.measures = measuresOf(records);
    // A number that isn't used otherwise is what the records are about.
    this.chosen = Math.max(
      0,
      this.measures.findIndex((how) => how.method === 'sum' && unused.includes(how.attribute)),
    );
    this.firstChoices = structuredClone(this.choices());
    const look = readLook<Look>(this.lookName());
    if (look) this.takeLook(look, attributes);
  }

  /** Somebody may have changed the table meanwhile: what still fits stays. */
  private takeLook(look: Look, attributes: string[]): void {
    const { zones, measure, renderer = this.renderer, leftOut = [], isArranged } = look;
    const isThere = (name: string) => attributes.includes(name);
    if (zones && [...zones.rows, ...zones.cols].every(isThere)) {
      const used = new Set([...zones.rows, ...zones.cols]);
      this.zones = { ...zones, unused: attributes.filter((name) => !used.has(name)) };
    }
    const chosen = this.measures.findIndex((how) => JSON.stringify(how) === JSON.stringify(measure));
    if (chosen >= 0) this.chosen = chosen;
    this.leftOut = new Map(
      leftOut.filter(([name]) => isThere(name)).map(([name, values]) => [name, new Set(values)]),
    );
    Object.assign(this, { renderer, isArranged });
  }

  className() {
    return 'pivot';
  }

  regions() {
    return { result: '.pivot__result' };
  }

  events() {
    return {
      'click .js-arrange': 'onPressArrange',
      'click .js-move': 'onPressAttribute',
      'click .js-filter': 'onPressFilter',
      'change .pivot__values input': 'onChooseValue',
      'change select': 'onChoose',
    };
  }

  template() {
    const choice = (name: string, options: Html[]) =>
      html`<select class="form-control" name="${name}" aria-label="${t(`main:pivot.${name}`)}">
        ${options}
      </select>`;
    const renderers = Object.keys({ ...TABLES, ...CHARTS }).map((name) =>
      option(name, t(`main:pivot.renderers.${name.replace(' ', '')}`), name === this.renderer),
    );
    const measures = this.measures.map((how, index) =>
      option(index, nameMeasure(how), index === this.chosen),
    );
    return html`<div class="pivot__controls print-hide">
        ${choice('measure', measures)} ${choice('show', renderers)}
        <button type="button" class="pivot__arrange js-arrange" aria-expanded="${String(this.isArranged)}">
          <i class="icon icon-filter" aria-hidden="true"></i> ${t('main:pivot.arrange')}
        </button>
      </div>
      <div class="pivot__zones print-hide" ${!this.isArranged && html`hidden`}>
        ${ZONES.map(
          (zone) =>
            html`<div class="pivot__zone pivot__zone--${zone}">
              <span>${t(`main:pivot.${zone}`)}</span>
              <div data-zone="${zone}">${this.zones[zone].map(drawAttribute)}</div>
            </div>`,
        )}
        <fieldset class="pivot__values" hidden></fieldset>
      </div>
      <p class="text-caption print-hide pivot__own">${t('main:pivot.own')}</p>
      <div class="pivot__result" tabindex="0" role="group" aria-label="${t('main:pivot.result')}"></div>
      <p class="text-caption pivot__uncounted" hidden></p>`;
  }

  onRender() {
    const options: Sortable.Options = {
      group: this.cid,
      animation: 120,
      // A finger that only scrolls the page moves nothing.
      delay: 200,
      delayOnTouchOnly: true,
      onSort: () => this.readZones(),
    };
    for (const zone of this.el.querySelectorAll<HTMLElement>('[data-zone]'))
      this.own(Sortable.create(zone, options), zone.dataset.zone);
    this.markFiltered();
    this.showWhose();
  }

  onDomRefresh() {
    this.showResult();
  }

  onPressArrange({ currentTarget }: Pressed): void {
    this.isArranged = !this.isArranged;
    this.el.querySelector<HTMLElement>('.pivot__zones')!.hidden = !this.isArranged;
    currentTarget.ariaExpanded = String(this.isArranged);
    this.keepLook();
  }

  /** Without a mouse an attribute goes from place to place. */
  onPressAttribute({ currentTarget }: Pressed): void {
    const attribute = currentTarget.parentElement!;
    const places = [...this.el.querySelectorAll('[data-zone]')];
    places[(places.indexOf(attribute.parentElement!) + 1) % places.length]!.append(attribute);
    currentTarget.focus();
    this.readZones();
  }

  /** Shows the values of an attribute, or hides them again. */
  onPressFilter({ currentTarget }: Pressed): void {
    const opens = currentTarget.ariaExpanded !== 'true';
    for (const button of this.el.querySelectorAll('.js-filter'))
      button.ariaExpanded = String(opens && button === currentTarget);
    const name = currentTarget.parentElement!.dataset.name!;
    const list = this.el.querySelector<HTMLFieldSetElement>('.pivot__values')!;
    Object.assign(list, { name, hidden: !opens });
    const box = (value: string) =>
      html`<label
        ><input type="checkbox" value="${value}" ${!this.leftOut.get(name)?.has(value) && html`checked`} />
        ${nameOf(value, name, this.options.formatOf)}</label
      >`;
    list.innerHTML = html`<legend>${name}</legend>
      ${valuesOf(this.records, name).map(box)}`.text;
    if (opens) list.querySelector('input')?.focus();
  }

  onChooseValue(): void {
    const list = this.el.querySelector<HTMLFieldSetElement>('.pivot__values')!;
    const values = [...list.querySelectorAll<HTMLInputElement>('input:not(:checked)')].map(
      ({ value }) => value,
    );
    this.leftOut.set(list.name, new Set(values));
    this.markFiltered();
    this.keepLook();
    this.showResult();
  }

  onChoose({ currentTarget }: Pressed<HTMLSelectElement>): void {
    if (currentTarget.name === 'show') this.renderer = currentTarget.value;
    else this.chosen = Number(currentTarget.value);
    this.keepLook();
    this.showResult();
  }

  private readZones(): void {
    for (const zone of this.el.querySelectorAll<HTMLElement>('[data-zone]')) {
      const attributes = [...zone.querySelectorAll<HTMLElement>('[data-name]')];
      this.zones[zone.dataset.zone as Zone] = attributes.map(({ dataset }) => dataset.name!);
    }
    this.keepLook();
    this.showResult();
  }

  /** Other looks end with the widget's id, and go with its next settings. Here new figures leave what still fits. */
  private lookName(): string {
    return `pivot ${this.options.widgetId} by columns`;
  }

  private choices(): Choices {
    const { zones, renderer } = this;
    const measure = this.measures[this.chosen]!;
    const leftOut = Array.from(this.leftOut, ([name, values]): Choices['leftOut'][0] => [name, [...values]]);
    return { zones, measure, renderer, leftOut: leftOut.filter(([, values]) => values.length > 0) };
  }

  private ownChoices(): Partial<Choices> {
    const isOwn = ([name, choice]: [string, unknown]) =>
      JSON.stringify(choice) !== JSON.stringify(this.firstChoices[name as keyof Choices]);
    return Object.fromEntries(Object.entries(this.choices()).filter(isOwn));
  }

  private keepLook(): void {
    noteLook(this.lookName(), { ...this.ownChoices(), isArranged: this.isArranged } satisfies Look);
    this.showWhose();
  }

  /** Whoever has made the table might think that he arranges it for its readers. */
  private showWhose(): void {
    const isOwn = this.isArranged || Object.keys(this.ownChoices()).length > 0;
    this.el.querySelector<HTMLElement>('.pivot__own')!.hidden = !isOwn;
  }

  private markFiltered(): void {
    const isFiltered = (name: string) => Boolean(this.leftOut.get(name)?.size);
    for (const attribute of this.el.querySelectorAll<HTMLElement>('[data-name]')) {
      const filter = attribute.querySelector('.js-filter')!;
      filter.classList.toggle('pivot__filtered', isFiltered(attribute.dataset.name!));
    }
    const isAny = [...this.leftOut.keys()].some(isFiltered);
    this.el.querySelector('.js-arrange')!.classList.toggle('pivot__filtered', isAny);
  }

  private showResult(): void {
    const { rows, cols } = this.zones;
    const how = this.measures[this.chosen]!;
    const filters = [...this.leftOut];
    const kept = this.records.filter(
      (record) => !filters.some(([name, values]) => values.has(textOf(record, name))),
    );
    const { kinds, summaries } = this.options;
    const kindOf = isMeasured(how) ? kinds?.get(how.attribute) : undefined;
    const about = {
      summaries,
      areAlike: kindOf && ((part: readonly SheetRecord[]) => kindOf(part).units.length < 2),
    };
    const result = pivot(kept, rows, cols, how, about);
    this.result = result;
    this.showUncounted(kept, how, kindOf);
    const { widgetId, formatOf } = this.options;
    const { write, writeLabel } = writersOf(how, formatOf);
    const chart = CHARTS[this.renderer];
    if (chart && kept.length > 0) {
      this.whileAlive(chart.load())
        .then((Chart) => {
          // Something else may have been chosen meanwhile.
          if (result !== this.result) return;
          const data = chartData(result, { rows, cols, formatOf }, how);
          const { graphType } = chart;
          this.showChildView('result', new Chart({ data, graphType, widgetId, write, writeLabel }));
        })
        .catch(console.error);
      return;
    }
    const options = {
      rows,
      cols,
      marks: TABLES[this.renderer as keyof typeof TABLES],
      measure: this.nameFigures(how, result, kept),
      formatOf,
      write,
      details: isMeasured(how)
        ? arrange(
            kept,
            rows,
            cols,
            (part) => ({
              text: textsAmong(part, how.attribute).join(' · '),
              format: kindOf?.(part).format,
            }),
            about,
          )
        : undefined,
    };
    this.showChildView('result', new View({ template: () => drawTable(result, options) }));
  }

  /** Where there is a row for each record, and nothing to sum up, the names are all that is to be read. */
  private nameFigures(how: Measure, { rows }: Pivot, records: readonly SheetRecord[]): string | undefined {
    const isList = this.zones.cols.length === 0 && rows.length === records.length;
    const hasSums = this.measures.some(({ method }) => method === 'sum');
    if (how.method === 'count' && isList && !hasSums) return undefined;
    return how.method === 'sum' ? how.attribute : nameMeasure(how);
  }

  /** Whoever reads a sum has to know what is missing in it, and why there is none where rows are counted. */
  private showUncounted(records: readonly SheetRecord[], how: Measure, kindOf?: KindOf): void {
    const texts = isMeasured(how)
      ? textsAmong(records, how.attribute)
      : how.method === 'count'
        ? amountsAsTexts(records)
        : [];
    const named = texts.slice(0, MOST_NAMED).join(' · ') + (texts.length > MOST_NAMED ? ' …' : '');
    const units = kindOf?.(records).units ?? [];
    const note = this.el.querySelector<HTMLElement>('.pivot__uncounted')!;
    note.textContent = '';
    // What isn't counted is of no interest where there is no total.
    if (units.length > 1) {
      const values = units.map((unit) => unit || t('main:pivot.unitless')).join(' · ');
      note.textContent = t('main:pivot.units', { values });
    } else if (named)
      note.textContent = t(`main:pivot.${isMeasured(how) ? 'uncounted' : 'unsummed'}`, { values: named });
    note.hidden = !note.textContent;
  }
}

const option = (value: string | number, label: string, isChosen: boolean) =>
  html`<option value="${value}" ${isChosen && html`selected`}>${label}</option>`;

function drawAttribute(name: string): Html {
  const filter = t('main:pivot.filter', { attribute: name });
  return html`<span class="pivot__attribute" data-name="${name}">
    <button type="button" class="js-move" title="${t('main:pivot.move')}">${name}</button>
    <button type="button" class="js-filter" aria-expanded="false" aria-label="${filter}" title="${filter}">
      <i class="icon icon-filter" aria-hidden="true"></i>
    </button>
  </span>`;
}

function chartData(
  { rows, columns, cells }: Pivot,
  places: { rows: readonly string[]; cols: readonly string[]; formatOf: FormatOf },
  { method }: Measure,
) {
  const series = columns.map((column, index) => ({
    name: nameAll(column, places.cols, places.formatOf),
    index,
    data: cells.map((row) => row[index]!),
  }));
  const categories = rows.map((row) => nameAll(row, places.rows, places.formatOf) || t('main:pivot.total'));
  // Where there are no records, there is a sum of nothing, but no average.
  const hasGaps = ['average', 'median', 'min', 'max'].includes(method);
  return new Model({ data: { categories, series }, showLegend: columns.length > 1, hasGaps });
}
