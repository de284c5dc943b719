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
  nameColumns,
  nameMeasure,
  nameOf,
  TABLES,
  writersOf,
  type FormatOf,
  type KindOf,
  type Measured,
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
  /** The attributes in the order of the sheet. */
  columns?: readonly string[];
  formatOf: FormatOf;
  /** Of the attributes whose figures are of several. */
  kinds?: ReadonlyMap<string, KindOf>;
  /** The records that sum up others. */
  summaries?: ReadonlySet<SheetRecord>;
  rows?: readonly string[];
  cols?: readonly string[];
  /**
   * Draws the records as a list, or some of them, where a table with these sides wouldn't say the same. It shows until the
   * reader chooses more than which values he sees.
   */
  drawList?: (kept?: readonly SheetRecord[]) => Html | false;
  rendererName?: string;
  /** The widget that holds the table: what the reader chooses is kept for it with his place. */
  widgetId: Id;
}

/** What the cells say: one measure, or the sums of all attributes that aren't used otherwise, side by side. */
type Shown = Measure | { method: 'figures' };

interface Choices {
  zones: Record<Zone, string[]>;
  measure: Shown;
  renderer: string;
  leftOut: [attribute: string, values: string[]][];
}

/** A dash stands for no name. */
const isNamed = (record: SheetRecord, attributes: readonly string[]) =>
  attributes.some((name) => /[\p{L}\d]/u.test(textOf(record, name)));

/** What the reader has chosen himself: the rest follows the table, which may get other columns. */
type Look = Partial<Choices> & { isArranged: boolean };

type Pressed<E = HTMLElement> = { currentTarget: E };

/** Records from the side that the reader chooses: he moves their attributes into rows and columns. */
export default class PivotTableView extends View<PivotTableOptions> {
  declare private records: readonly SheetRecord[];
  declare private zones: Record<Zone, string[]>;
  declare private measures: Shown[];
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
    const { drawList, records, rows = [], cols = [], rendererName = 'Table' } = this.options;
    this.records = records.filter((record) => Object.keys(record).some((name) => textOf(record, name)));
    const attributes = attributesOf(records);
    const unused = attributes.filter((name) => ![...rows, ...cols].includes(name));
    this.zones = { unused, rows: [...rows], cols: [...cols] };
    this.renderer = rendererName;
    this.leftOut = new Map();
    this.isArranged = false;
    const [count, ...others] = measuresOf(records);
    this.measures = [count!, { method: 'figures' }, ...others];
    // Numbers that aren't used otherwise are what the records are about. A list shows them all.
    const [figure] = this.figures();
    const isShown = (how: Shown) =>
      drawList || cols.length === 0
        ? how.method === 'figures'
        : how.method === 'sum' && how.attribute === figure;
    this.chosen = Math.max(0, this.measures.findIndex(isShown));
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
    const places = [...this.el.querySelectorAll<HTMLElement>('[data-zone]')];
    const place = places[(places.indexOf(attribute.parentElement!) + 1) % places.length]!;
    // Back where it began, it leaves the table as it was.
    const first = this.firstChoices.zones[place.dataset.zone as Zone];
    const placeOf = ({ dataset }: HTMLElement) => first.indexOf(dataset.name!);
    const isNext = (other: Element) => placeOf(other as HTMLElement) > placeOf(attribute);
    place.insertBefore(attribute, (placeOf(attribute) >= 0 && [...place.children].find(isNext)) || null);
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
    const chart = CHARTS[this.renderer];
    const { widgetId, formatOf, summaries, drawList } = this.options;
    const filtered = this.filtered();
    /** The column that says "Total" isn't among the rows any more. */
    const isNameless = (record: SheetRecord) => rows.length > 0 && !isNamed(record, rows);
    const kept = filtered.filter(
      // Beside its total, a figure has no height.
      (record) => !(summaries?.has(record) && (chart || isNameless(record) || this.isOwnTotal(record))),
    );
    const { leftOut, ...others } = this.ownChoices();
    const isList = Object.keys(others).length === 0 && (kept.length > 0 || !leftOut);
    const list = isList && drawList?.(leftOut && kept);
    if (list) {
      this.result = undefined;
      this.el.querySelector<HTMLElement>('.pivot__uncounted')!.hidden = true;
      this.showChildView('result', new View({ template: () => list }));
      return;
    }
    const measured = this.shownMeasures().map((how) => this.measure(kept, how));
    const [{ result, how }] = measured as [Measured];
    this.result = result;
    // Whoever makes a list of prices or of key figures has written the sums that it has.
    const isAsTyped =
      this.measures[this.chosen]!.method === 'figures' &&
      cols.length === 0 &&
      result.rows.length === filtered.length;
    this.showNotes(kept, isAsTyped && !chart ? [] : measured);
    if (chart && kept.length > 0) {
      this.whileAlive(chart.load())
        .then((Chart) => {
          // Something else may have been chosen meanwhile.
          if (result !== this.result) return;
          const data = chartData(measured, { rows, cols, formatOf });
          const { graphType } = chart;
          const { write, writeLabel } = commonWriters(measured, formatOf);
          // Budgets and what was spent of them have no common height.
          const stacked = measured.length === 1;
          // Its rows stand as in the table: months by their size would turn a rise into a fall.
          const options = { data, graphType, widgetId, write, writeLabel, stacked, keepsOrder: true };
          this.showChildView('result', new Chart(options));
        })
        .catch(console.error);
      return;
    }
    const options = {
      rows,
      cols,
      marks: TABLES[this.renderer as keyof typeof TABLES],
      formatOf,
      hasTotals: !isAsTyped,
      columns: isAsTyped && !this.ownChoices().zones ? this.options.columns : undefined,
    };
    const shown = isAsTyped && how.method === 'count' ? [] : measured;
    this.showChildView('result', new View({ template: () => drawTable(result.rows, shown, options) }));
  }

  /** The records that the reader hasn't left out. */
  private filtered(): readonly SheetRecord[] {
    const { summaries } = this.options;
    const filters = [...this.leftOut];
    const kept = this.records.filter(
      (record) => !filters.some(([name, values]) => values.has(textOf(record, name))),
    );
    const isOwn = (record: SheetRecord) => !summaries?.has(record);
    const [own, all] = [kept, this.records].map((some) => some.filter(isOwn));
    // Below some of the rows only, their typed total would be a wrong one.
    return own!.length > 0 && own!.length < all!.length ? own! : kept;
  }

  /**
   * Whether the page sums up the same, below its rows or in a column that has a name; that of the typed total would be
   * "(empty)". Below "All figures", the typed one stands. It is a sum, and no average.
   */
  private isOwnTotal(record: SheetRecord): boolean {
    const { cols } = this.zones;
    const { method } = this.measures[this.chosen]!;
    if (!['figures', 'sum', 'share'].includes(method)) return true;
    const hasTotal = cols.length > 0 || method !== 'figures';
    const { summaries } = this.options;
    const isTotal = (how: Measure) => {
      if (!isMeasured(how)) return true;
      const { attribute } = how;
      const { total } = pivot(this.records, [], [], { method: 'sum', attribute }, { summaries });
      return typeof record[attribute] !== 'number' || record[attribute] === total;
    };
    return hasTotal && !isNamed(record, cols) && this.shownMeasures().every(isTotal);
  }

  /** The attributes with numbers that aren't used otherwise. */
  private figures(): string[] {
    return this.measures.flatMap((how) =>
      how.method === 'sum' && this.zones.unused.includes(how.attribute) ? how.attribute : [],
    );
  }

  private shownMeasures(): Measure[] {
    const how = this.measures[this.chosen]!;
    if (how.method !== 'figures') return [how];
    const sums = this.figures().map((attribute) => ({ method: 'sum', attribute }) as const);
    return sums.length > 0 ? sums : [{ method: 'count' }];
  }

  private measure(records: readonly SheetRecord[], how: Measure): Measured {
    const { rows, cols } = this.zones;
    const { kinds, summaries, formatOf } = this.options;
    const kindOf = isMeasured(how) ? kinds?.get(how.attribute) : undefined;
    const about = {
      summaries,
      areAlike: kindOf && ((part: readonly SheetRecord[]) => kindOf(part).units.length < 2),
    };
    const describe = (part: readonly SheetRecord[]) => ({
      text: isMeasured(how) ? textsAmong(part, how.attribute).join(' · ') : '',
      format: kindOf?.(part).format,
    });
    const result = pivot(records, rows, cols, how, about);
    return {
      how,
      isJoined: cols.length === 0 && result.rows.length < records.length,
      result,
      details: arrange(records, rows, cols, describe, about),
      ...writersOf(how, formatOf),
    };
  }

  /** Whoever reads a sum has to know what is missing in it, and why there is none. */
  private showNotes(records: readonly SheetRecord[], measured: readonly Measured[]): void {
    const { kinds } = this.options;
    const attributes = measured.flatMap(({ how }) => (isMeasured(how) ? how.attribute : []));
    const mixed = attributes.flatMap((attribute) => {
      const units = kinds?.get(attribute)?.(records).units ?? [];
      const values = units.map((unit) => unit || t('main:pivot.unitless')).join(' · ');
      return units.length > 1 ? t('main:pivot.units', { attribute, values }) : [];
    });
    const isCount = measured[0]?.how.method === 'count';
    const texts = isCount
      ? amountsAsTexts(records)
      : attributes.flatMap((attribute) => textsAmong(records, attribute));
    const values = texts.slice(0, MOST_NAMED).join(' · ') + (texts.length > MOST_NAMED ? ' …' : '');
    const uncounted = values && t(`main:pivot.${isCount ? 'unsummed' : 'uncounted'}`, { values });
    const note = this.el.querySelector<HTMLElement>('.pivot__uncounted')!;
    // What isn't counted is of no interest where there is no total.
    note.textContent = mixed.join('\n') || uncounted;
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

/** On one axis, only figures of one kind can have their format. */
function commonWriters(
  measured: readonly Measured[],
  formatOf: FormatOf,
): Pick<Measured, 'write' | 'writeLabel'> {
  const formats = measured.map(({ how }) => isMeasured(how) && formatOf(how.attribute));
  return new Set(formats).size === 1 ? measured[0]! : writersOf({ method: 'count' }, formatOf);
}

function chartData(
  measured: readonly Measured[],
  places: { rows: readonly string[]; cols: readonly string[]; formatOf: FormatOf },
) {
  const [{ how, result }] = measured as [Measured];
  const columns = measured.flatMap((one) =>
    one.result.columns.map((_column, index) => one.result.cells.map((row) => row[index]!)),
  );
  const names = nameColumns(measured, places.cols, places.formatOf);
  const series = columns.map((data, index) => ({ name: names[index]!, index, data }));
  const categories = result.rows.map(
    (row) => nameAll(row, places.rows, places.formatOf) || t('main:pivot.total'),
  );
  // Where there are no records, there is a sum of nothing, but no average. Without columns there are some everywhere.
  const hasGaps = places.cols.length === 0 || ['average', 'median', 'min', 'max'].includes(how.method);
  return new Model({ data: { categories, series }, showLegend: series.length > 1, hasGaps });
}
