/*
 * Shows a stored sheet either as a plain table or, where the platform is set so, as a pivot table.
 * The content is parsed once, before rendering; the template draws the plain table, while the
 * pivot is put into its region once the view is attached. Records are matched with rows and cells
 * by position first and by object identity afterwards, so they have to be handed on as the same
 * objects.
 */
import PivotTableView from '@/corvex/components/pivot/pivot-table.view';
import { holdsAll, numericAttributes, proposeSides, textOf } from '@/corvex/helpers/pivot';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { normalizeSheet, type SheetRecord } from '@/lib/helpers/pivotator';
import { html, type Html } from '@/lib/html';
import { mainChannel } from '@/message-channels';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import { formatsOf, kindOf, mixedOf, readWorkbook, summariesOf, withNames, writeCell } from './figures';
import { gridOf, sizeOf, type SpreadsheetAttributes, type Workbook } from './workbook';

const LARGEST_SCALE = 2;

/** The sheet as it was typed, from its first row on; whole, or the columns that have a name. */
function drawSheet(workbook: Workbook, onlyNamed = false): Html | false {
  const grid = gridOf(workbook);
  const size = sizeOf(grid);
  const sheet = withNames(workbook);
  const names = sheet.rows[0]?.cells ?? [];
  const numeric = numericAttributes(normalizeSheet(sheet));
  // Each column keeps its position in the grid, as leaving out the nameless ones shifts all that
  // follow: with names in 0 and 2 only, the second column drawn still reads cell 2.
  const columns = Array.from({ length: size.columns }, (_, column) => ({
    column,
    name: names.find(({ index }) => index === column)?.value,
  })).filter(({ name }) => !onlyNamed || name);
  // Starts at the row that gives the names, so empty rows above it aren't drawn. Without any row
  // the head stays empty, and the result is false instead of a table.
  const [head = [], ...rows] = grid
    .slice(sheet.rows[0]?.index, size.rows)
    .map(({ cells }) => columns.map(({ column }) => cells[column]));
  return (
    head.length > 0 &&
    html`<table class="sheet">
      <thead>
        <tr>
          ${head.map((cell, index) => {
            const isAbove = numeric.includes(String(columns[index]!.name));
            return html`<th scope="col" class="${isAbove && 'sheet__number'}">${writeCell(cell)}</th>`;
          })}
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
  );
}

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
    const isPivot = getQivConfigValue('diff', 'spreedsheetPivot');
    return html`<div id="spreadsheet_${this.model.id}">
      <div class="spreadsheet-widget__sheet">${!isPivot && drawSheet(this.workbook)}</div>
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
      const sides = proposeSides(records, formats);
      // The summary rows come as positions below the heading; as a set of records they can be
      // recognised by identity.
      const summaries = new Set(summariesOf(this.workbook).map((row) => records[row]!));
      const isCross = 'cols' in sides && sides.cols !== undefined && holdsAll(records, sides, summaries);
      const formatOf = (name: string, text?: string) => {
        const kind = kinds.get(name);
        // Only columns that mix units have a kind; the others have one format for the whole
        // column. In a mixed column the format is that of the first record with the same text, and
        // undefined if there is none.
        if (!kind) return formats.get(name);
        // On the axis of a chart, people and euros are plain numbers.
        const record = records.find((one) => textOf(one, name) === text);
        return record && kind([record]).format;
      };
      this.showChildView(
        'pivot',
        new PivotTableView({
          records,
          columns: sheet.rows[0]?.cells?.map(({ value }) => String(value ?? '')),
          formatOf,
          kinds,
          summaries,
          ...sides,
          // A list is read as it was typed: a postcode is no amount.
          ...(!isCross && {
            drawList: (kept) => drawSheet(kept ? this.pick(records, kept) : this.workbook, true),
          }),
          rendererName: 'Table',
          widgetId: this.model.id!,
        }),
      );
    }
    sayIsDrawn(this);
  }

  /** The sheet with some of its records only. */
  private pick(records: readonly SheetRecord[], kept: readonly SheetRecord[]): Workbook {
    // Record 0 belongs to the row just below the heading, hence the split. The kept records must
    // be the very objects of the full list, since the set compares by identity.
    const [head = {}, ...rows] = this.workbook.sheets?.[0]?.rows ?? [];
    const shown = new Set(kept);
    const picked = [head, ...rows.filter((_row, index) => shown.has(records[index]!))];
    // Without their index the picked rows no longer claim the places that they had in the full
    // sheet.
    return { sheets: [{ rows: picked.map(({ index: _index, ...row }) => row) }] };
  }

  private kindsOf(records: readonly SheetRecord[]) {
    return new Map(
      Array.from(mixedOf(this.workbook), ([name, cells]) => {
        // The cells of a mixed column stand in the order of the records, so cell 3 belongs to
        // record 3. Keyed by record, they can be found for whatever group is asked about.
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
      // A sheet 1200 wide in a place of 600 is halved; one 300 wide in a place of 900 would be
      // tripled, but stops at 2.
      const scale = Math.min(LARGEST_SCALE, place.clientWidth / sheet.offsetWidth);
      sheet.style.transform = `scale(${scale})`;
      // A transform leaves the layout as it was, so the place needs the scaled height: 400 at a
      // scale of 0.5 makes 201. The offset sizes ignore the transform, so measuring again doesn't
      // scale twice.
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
