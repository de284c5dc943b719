import PivotTableView from '@/corvex/components/pivot/pivot-table.view';
import { proposeSides, textOf } from '@/corvex/helpers/pivot';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { normalizeSheet, type SheetRecord } from '@/lib/helpers/pivotator';
import { html } from '@/lib/html';
import { mainChannel } from '@/message-channels';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import { formatsOf, kindOf, mixedOf, readWorkbook, summariesOf, withNames, writeCell } from './figures';
import { gridOf, sizeOf, type SpreadsheetAttributes, type Workbook } from './workbook';

const LARGEST_SCALE = 2;

/** A small table of figures; where the platform is set so, the reader can look at them from other sides. */
export default class SpreadsheetWidgetView extends WidgetContentView<SpreadsheetAttributes> {
  declare private workbook: Workbook;

  initialize() {
    this.workbook = readWorkbook(this.model.get('spreadsheetContent'));
  }

  className() {
    return 'spreadsheet-widget';
  }

  regions() {
    return { pivot: '.spreadsheet-widget__pivot' };
  }

  template() {
    const grid = getQivConfigValue('diff', 'spreedsheetPivot') ? [] : gridOf(this.workbook);
    const size = sizeOf(grid);
    const [head = [], ...rows] = grid
      .slice(0, size.rows)
      .map(({ cells }) => Array.from({ length: size.columns }, (_, column) => cells[column]));
    return html`<div id="spreadsheet_${this.model.id}">
      <div class="spreadsheet-widget__sheet">
        ${
          head.length > 0 &&
          html`<table class="sheet">
            <thead>
              <tr>
                ${head.map((cell) => html`<th scope="col">${writeCell(cell)}</th>`)}
              </tr>
            </thead>
            <tbody>
              ${rows.map(
                (row) =>
                  html`<tr>
                    ${row.map((cell) => html`<td class="${typeof cell?.value === 'number' && 'sheet__number'}">${writeCell(cell)}</td>`)}
                  </tr>`,
              )}
            </tbody>
          </table>`
        }
      </div>
      <div class="spreadsheet-widget__pivot"></div>
    </div>`;
  }

  onAttach() {
    if (!getQivConfigValue('diff', 'spreedsheetPivot')) this.fitToPaper();
    else if (this.workbook.sheets?.[0]) {
      const sheet = withNames(this.workbook);
      const records = normalizeSheet(sheet);
      const formats = formatsOf(this.workbook);
      const kinds = this.kindsOf(records);
      const formatOf = (name: string, text?: string) => {
        const record = kinds.has(name) && records.find((one) => textOf(one, name) === text);
        return record ? kinds.get(name)!([record]).format : formats.get(name);
      };
      this.showChildView(
        'pivot',
        new PivotTableView({
          records,
          columns: sheet.rows[0]?.cells?.map(({ value }) => String(value ?? '')),
          formatOf,
          kinds,
          summaries: new Set(summariesOf(this.workbook).map((row) => records[row]!)),
          ...proposeSides(records, formats),
          rendererName: 'Table',
          widgetId: this.model.id!,
        }),
      );
    }
    sayIsDrawn(this);
  }

  private kindsOf(records: readonly SheetRecord[]) {
    return new Map(
      Array.from(mixedOf(this.workbook), ([name, cells]) => {
        const cellOf = new Map(cells.map((cell, row) => [records[row]!, cell]));
        return [name, (some: readonly SheetRecord[]) => kindOf(some.map((record) => cellOf.get(record)!))];
      }),
    );
  }

  /** On the screen a wide sheet is scrolled; on paper it is as wide as its column. */
  private fitToPaper(): void {
    const sheet = this.el.querySelector<HTMLElement>('.sheet');
    if (!sheet || !mainChannel.request('states:isInPrintMode')) return;
    const place = sheet.parentElement!;
    const observer = new ResizeObserver(() => {
      const scale = Math.min(LARGEST_SCALE, place.clientWidth / sheet.offsetWidth);
      sheet.style.transform = `scale(${scale})`;
      place.style.height = `${Math.round(sheet.offsetHeight * scale) + 1}px`;
    });
    this.own(observer).observe(place);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** Spreadsheets show as pivot tables. */
    'diff.spreedsheetPivot': boolean;
  }
}
