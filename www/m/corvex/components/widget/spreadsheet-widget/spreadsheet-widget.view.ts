import PivotTableView from '@/corvex/components/pivot/pivot-table.view';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { normalizeSheet, smartConf } from '@/lib/helpers/pivotator';
import { html } from '@/lib/html';
import { mainChannel } from '@/message-channels';
import WidgetContentView, { sayIsDrawn } from '../widget-content.view';
import { readWorkbook, sheetValues, type SpreadsheetAttributes, type Workbook } from './workbook';

const LARGEST_SCALE = 2;

/** A small table of figures; where the platform is set so, the reader can look at them from other sides. */
export default class SpreadsheetWidgetView extends WidgetContentView<SpreadsheetAttributes> {
  declare private workbook: Workbook;
  declare private observer?: ResizeObserver;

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
    const [head = [], ...rows] = getQivConfigValue('diff', 'spreedsheetPivot')
      ? []
      : sheetValues(this.workbook);
    return html`<div id="spreadsheet_${this.model.id}">
      <div class="spreadsheet-widget__sheet">
        ${
          head.length > 0 &&
          html`<table class="sheet">
            <thead>
              <tr>
                ${head.map((value) => html`<th scope="col">${value}</th>`)}
              </tr>
            </thead>
            <tbody>
              ${rows.map(
                (row) =>
                  html`<tr>
                    ${row.map((value) => html`<td class="${typeof value === 'number' && 'sheet__number'}">${value}</td>`)}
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
    const [sheet] = this.workbook.sheets ?? [];
    if (!getQivConfigValue('diff', 'spreedsheetPivot')) this.fitToPaper();
    else if (sheet) {
      const records = normalizeSheet(sheet);
      this.showChildView(
        'pivot',
        new PivotTableView({ records, ...smartConf(records), rendererName: 'Table' }),
      );
    }
    sayIsDrawn(this);
  }

  onBeforeDestroy() {
    this.observer?.disconnect();
  }

  /** On the screen a wide sheet is scrolled; on paper it is as wide as its column. */
  private fitToPaper(): void {
    const sheet = this.el.querySelector<HTMLElement>('.sheet');
    if (!sheet || !mainChannel.request('states:isInPrintMode')) return;
    const place = sheet.parentElement!;
    this.observer = new ResizeObserver(() => {
      const scale = Math.min(LARGEST_SCALE, place.clientWidth / sheet.offsetWidth);
      sheet.style.transform = `scale(${scale})`;
      place.style.height = `${Math.round(sheet.offsetHeight * scale) + 1}px`;
    });
    this.observer.observe(place);
  }
}
