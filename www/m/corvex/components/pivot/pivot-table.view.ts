import Sortable from 'sortablejs';
import type MainChartLayout from '@/corvex/components/charts/views/chart.view';
import { GraphConsts } from '@/corvex/constants/graph';
import type { SheetRecord } from '@/lib/helpers/pivotator';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy, type Lazy } from '@/lib/lazy';
import { Model, View } from '@/lib/mvc';
import { numericAttributes, pivot, type Measure, type Pivot } from './pivot';

/** Where the attributes lie: what isn't used, and what makes the rows and the columns. */
const ZONES = ['unused', 'rows', 'cols'] as const;
type Zone = (typeof ZONES)[number];

/** The forms of the result; all but the table are charts. */
const RENDERERS: Record<string, { view: Lazy<typeof MainChartLayout>; graphType: string } | undefined> = {
  Table: undefined,
  Columns: {
    view: lazy(() => import('../charts/views/chart-column.view')),
    graphType: GraphConsts.GRAPH_TYPE_COLUMN,
  },
  Bars: { view: lazy(() => import('../charts/views/chart-bar.view')), graphType: GraphConsts.GRAPH_TYPE_BAR },
  Lines: {
    view: lazy(() => import('../charts/views/chart-line.view')),
    graphType: GraphConsts.GRAPH_TYPE_LINE,
  },
};

interface PivotTableOptions {
  records: readonly SheetRecord[];
  rows?: readonly string[];
  cols?: readonly string[];
  rendererName?: string;
}

const NUMBERS = new Intl.NumberFormat(undefined, { maximumFractionDigits: 2 });
const write = (value: number | null) => (value === null ? '' : NUMBERS.format(value));

/** Records from the side that the reader chooses: he moves their attributes into rows and columns. */
export default class PivotTableView extends View<PivotTableOptions> {
  declare private zones: Record<Zone, string[]>;
  declare private measures: Measure[];
  declare private chosen: number;
  declare private renderer: string;

  initialize() {
    const { records, rows = [], cols = [], rendererName = 'Table' } = this.options;
    const used = new Set([...rows, ...cols]);
    const unused = Object.keys(records[0] ?? {}).filter((name) => !used.has(name));
    this.zones = { unused, rows: [...rows], cols: [...cols] };
    this.renderer = rendererName;
    const numbers = numericAttributes(records);
    this.measures = [
      { method: 'count' },
      ...numbers.flatMap((attribute): Measure[] => [
        { method: 'sum', attribute },
        { method: 'average', attribute },
      ]),
    ];
    // A number that isn't used otherwise is what the records are about.
    this.chosen = Math.max(
      0,
      this.measures.findIndex((how) => how.method === 'sum' && unused.includes(how.attribute)),
    );
  }

  className() {
    return 'pivot';
  }

  regions() {
    return { result: '.pivot__result' };
  }

  events() {
    return { 'click .pivot__attribute': 'onPressAttribute', 'change select': 'onChoose' };
  }

  template() {
    const choice = (name: string, options: Html[]) =>
      html`<label
        >${t(`main:pivot.${name}`)}
        <select class="form-control" name="${name}">
          ${options}
        </select></label
      >`;
    return html`<div class="pivot__controls">
        ${choice(
          'show',
          Object.keys(RENDERERS).map((name) =>
            option(name, t(`main:pivot.renderers.${name}`), name === this.renderer),
          ),
        )}
        ${choice(
          'measure',
          this.measures.map((how, index) =>
            option(
              index,
              t(`main:pivot.measures.${how.method}`, { attribute: 'attribute' in how ? how.attribute : '' }),
              index === this.chosen,
            ),
          ),
        )}
      </div>
      ${ZONES.map(
        (zone) =>
          html`<div class="pivot__zone">
            <span>${t(`main:pivot.${zone}`)}</span>
            <div data-zone="${zone}">
              ${this.zones[zone].map(
                (name) =>
                  html`<button
                    type="button"
                    class="pivot__attribute"
                    data-name="${name}"
                    title="${t('main:pivot.move')}"
                  >
                    ${name}
                  </button>`,
              )}
            </div>
          </div>`,
      )}
      <div class="pivot__result"></div>`;
  }

  onRender() {
    for (const zone of this.el.querySelectorAll<HTMLElement>('[data-zone]')) {
      Sortable.create(zone, { group: this.cid, animation: 120, onSort: () => this.readZones() });
    }
  }

  onDomRefresh() {
    this.showResult();
  }

  /** Without a mouse an attribute goes from place to place. */
  onPressAttribute({ currentTarget }: { currentTarget: HTMLElement }): void {
    const places = [...this.el.querySelectorAll('[data-zone]')];
    const next = places[(places.indexOf(currentTarget.parentElement!) + 1) % places.length]!;
    next.append(currentTarget);
    currentTarget.focus();
    this.readZones();
  }

  onChoose({ currentTarget }: { currentTarget: HTMLSelectElement }): void {
    if (currentTarget.name === 'show') this.renderer = currentTarget.value;
    else this.chosen = Number(currentTarget.value);
    this.showResult();
  }

  private readZones(): void {
    for (const zone of this.el.querySelectorAll<HTMLElement>('[data-zone]')) {
      this.zones[zone.dataset.zone as Zone] = [...zone.children].map(
        (button) => (button as HTMLElement).dataset.name!,
      );
    }
    this.showResult();
  }

  private showResult(): void {
    const { rows, cols } = this.zones;
    const result = pivot(this.options.records, rows, cols, this.measures[this.chosen]!);
    const chart = RENDERERS[this.renderer];
    if (chart) this.showChart(result, chart).catch(console.error);
    else this.showChildView('result', new View({ template: () => drawTable(result, rows) }));
  }

  private async showChart(
    { rows, columns, cells }: Pivot,
    chart: { view: Lazy<typeof MainChartLayout>; graphType: string },
  ): Promise<void> {
    const Chart = await chart.view();
    if (this.isDestroyed()) return;
    const series = columns.map((column, index) => ({
      name: column.join(', '),
      index,
      data: cells.map((row) => row[index]!),
    }));
    const data = { categories: rows.map((row) => row.join(', ')), series };
    this.showChildView(
      'result',
      new Chart({ data: new Model({ data, showLegend: columns.length > 1 }), graphType: chart.graphType }),
    );
  }
}

const option = (value: string | number, label: string, isChosen: boolean) =>
  html`<option value="${value}" ${isChosen && html`selected`}>${label}</option>`;

function drawTable({ rows, columns, cells }: Pivot, names: readonly string[]): Html {
  return html`<table class="sheet">
    <thead>
      <tr>
        ${(names.length > 0 ? names : ['']).map((name) => html`<th scope="col">${name}</th>`)}
        ${columns.map((column) => html`<th scope="col" class="sheet__number">${column.join(', ')}</th>`)}
      </tr>
    </thead>
    <tbody>
      ${rows.map(
        (row, index) =>
          html`<tr>
            ${(row.length > 0 ? row : ['']).map((text) => html`<th scope="row">${text}</th>`)}
            ${cells[index]!.map((value) => html`<td class="sheet__number">${write(value)}</td>`)}
          </tr>`,
      )}
    </tbody>
  </table>`;
}
