import { isKnownFormat } from '@/corvex/helpers/sheet-numbers';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { noteInput } from '@/ui/core/input-guard';
import { readCopiedPage } from './copied-page';
import { isAmountAsText, lackingPercentOf, namelessOf, writeCell } from './figures';
import type { Axis } from './formulas';
import { fill, readCopied, type Copied, type default as SheetDraft } from './sheet-draft';
import SheetGrid from './sheet-grid';
import type { Workbook } from './workbook';

const FORMATS = ['#,##0', '#,##0.00', '0%', '0.0%'];
/** Keys that begin a letter, such as that of an accent. */
const COMPOSING = /^(Dead|Process|Unidentified)$/;
/** What our own sheets copy, beside the text for other programs. */
const COPIED_CELLS = 'application/x-sheet-cells';
const text = (key: string) => t(`main:spreadsheet.${key}`);

const readTexts = (data: DataTransfer) =>
  readCopiedPage(data.getData('text/html'), readCopied(data.getData('text/plain')));

/** One column is a table, too, unless it may be a text of several lines. */
function holdsTable(data: DataTransfer): boolean {
  const cells = readTexts(data);
  const isFromTable = data.types.includes(COPIED_CELLS) || /<table\b/i.test(data.getData('text/html'));
  return cells.some(({ length }) => length > 1) || (cells.length > 1 && isFromTable);
}

/** Who opens an empty cell for a table means those beside it, too. On a touch screen there is no other way to paste one. */
const isTableFor = (field: Element | null, { type, clipboardData }: ClipboardEvent): boolean =>
  type === 'paste' &&
  field instanceof HTMLInputElement &&
  field.matches('.tabulator-cell > *') &&
  !field.value &&
  holdsTable(clipboardData!);

/** A sheet to be typed, or pasted from another spreadsheet, under its tools. What is done goes into the draft. */
export default class SheetEditorView extends View<{ draft: SheetDraft }> {
  declare private grid: SheetGrid;

  className() {
    return 'sheet-editor';
  }

  events() {
    return {
      'click [data-tool]': 'onClickTool',
      'change select': 'onChooseFormat',
      'keydown .tabulator-tableholder': 'onKey',
      focusout: 'onFocusOut',
    };
  }

  template() {
    const tools = Object.keys(this.tools()).map(
      (name) =>
        html`<button type="button" class="sheet-editor__tool" data-tool="${name}">${text(name)}</button>`,
    );
    return html`<div class="sheet-editor__tools" role="group" aria-label="${text('tools')}">
        ${tools}
        <select class="form-control" aria-label="${text('format')}">
          <option value="">${text('automatic')}</option>
          ${FORMATS.map(drawFormat)}
        </select>
      </div>
      <div class="sheet-editor__frame">
        <div class="js-grid" aria-label="${t('korvane:widget.spreadsheetWidget.sheet')}"></div>
      </div>
      <div class="sheet-editor__notes">
        <p class="text-caption">${text('help')}</p>
        <p class="sheet-editor__remark" role="status"></p>
      </div>`;
  }

  onAttach() {
    const { draft } = this.options;
    const element = this.el.querySelector<HTMLElement>('.js-grid')!;
    const grid = new SheetGrid(element, draft, {
      type: (place, typed) => this.change(() => draft.write(place, [[typed]])),
      select: () => this.showTools(),
    });
    this.grid = this.own(grid, 'grid');
    // Without a field in focus, browsers send these to wherever a text was last selected.
    for (const type of ['copy', 'cut', 'paste'] as const) {
      this.listenToDom(document, type, (event) => {
        const { activeElement: field } = document;
        const isSheet = field?.matches('.tabulator-tableholder');
        if (isSheet || isTableFor(field, event as ClipboardEvent)) this.onClipboard(event as ClipboardEvent);
      });
    }
    this.showTools();
    this.showRemark();
  }

  /** A press on an empty place beside the sheet ends a cell. With the dialog itself in focus, Enter would save it half done. */
  onFocusOut({ relatedTarget: next }: JQuery.FocusOutEvent): void {
    if (!(next instanceof Element && next.matches('[role="dialog"]'))) return;
    // Who selects a text there wants to copy it.
    const focusSheet = () => getSelection()?.isCollapsed && this.grid.focus();
    next.addEventListener('click', focusSheet, { once: true });
  }

  onClickTool({ currentTarget }: { currentTarget: HTMLElement }): void {
    this.change(this.tools()[currentTarget.dataset.tool!]!);
    this.grid.focus();
  }

  onChooseFormat({ currentTarget }: { currentTarget: HTMLSelectElement }): void {
    this.change(() => this.options.draft.setFormat(this.grid.selection(), currentTarget.value));
  }

  onKey(event: JQuery.KeyDownEvent): void {
    const { key, shiftKey, ctrlKey, metaKey, altKey } = event;
    const { draft } = this.options;
    if (event.target instanceof HTMLInputElement) return;
    // With both, a key writes its third letter.
    const isCommand = (ctrlKey && !altKey) || metaKey;
    const command = isCommand ? key.toLowerCase() : undefined;
    // The browser writes the letter itself, which may take several keys: "^" and "I", or Alt and a number.
    const isWriting = !isCommand && (key.length === 1 || COMPOSING.test(key));
    const isErasing = key === 'Delete' || key === 'Backspace';
    if (this.grid.isInterrupted && (isWriting || isErasing || command === 'v')) return this.grid.open();
    if (command === 'y' || (command === 'z' && shiftKey)) this.change(() => draft.redo());
    else if (command === 'z') this.change(() => draft.undo());
    else if (command === 'a') this.grid.chooseAll();
    else if (isErasing) this.change(() => draft.clear(this.grid.selection()));
    else if (key === 'F2') this.grid.open();
    else {
      if (isWriting) this.grid.typeOver();
      return;
    }
    event.preventDefault();
  }

  private onClipboard(event: ClipboardEvent): void {
    const { draft } = this.options;
    const { type, clipboardData } = event;
    event.preventDefault();
    if (type === 'paste') {
      const cells = clipboardData?.getData(COPIED_CELLS);
      // The cell may be open.
      this.grid.focus();
      if (cells) {
        const copied = JSON.parse(cells) as Copied;
        this.change(() => draft.paste(this.grid.areaFor(copied.cells), copied));
      } else if (clipboardData?.getData('text/plain')) {
        const texts = readTexts(clipboardData);
        const area = this.grid.areaFor(texts);
        this.change(() => draft.write(area[0], fill(area, texts)));
      }
      return;
    }
    const area = this.grid.selection();
    clipboardData?.setData('text/plain', draft.copy(area));
    const copied: Copied = { area, isCut: type === 'cut', cells: draft.cellsIn(area) };
    clipboardData?.setData(COPIED_CELLS, JSON.stringify(copied));
    if (type === 'cut') this.change(() => draft.cut(area));
  }

  private tools(): Record<string, () => void> {
    const { draft } = this.options;
    const splice = (axis: Axis, sign: 1 | -1) => () => {
      const [from, to] = this.grid.selection();
      draft.splice(axis, from[axis], sign * (to[axis] - from[axis] + 1));
    };
    return {
      undo: () => draft.undo(),
      redo: () => draft.redo(),
      insertRow: splice('row', 1),
      deleteRow: splice('row', -1),
      insertColumn: splice('column', 1),
      deleteColumn: splice('column', -1),
    };
  }

  private change(apply: () => void): void {
    const { draft } = this.options;
    const before = draft.grid;
    apply();
    // Pasting, deleting and the tools are no typing.
    if (draft.grid !== before) noteInput(this.el);
    this.grid.refresh();
    this.showTools();
    this.showRemark();
  }

  /** A cell has room for a sign such as "#CIRC!" only. */
  private describeFailure(): string | undefined {
    const { cell, failure = '' } = this.options.draft.findFailed() ?? {};
    return cell && `${cell}${colon()}${t(`main:spreadsheet.failures.${failure}`)}`;
  }

  /** The name above the first column is easily left out, and so is a "%": the page then can't sum up the column. */
  private describePage(workbook: Workbook): string | undefined {
    if (!getQivConfigValue('diff', 'spreedsheetPivot')) return undefined;
    const nameless = namelessOf(workbook).join(', ');
    const [[column, number] = []] = lackingPercentOf(workbook);
    return nameless
      ? t('main:spreadsheet.nameless', { columns: nameless })
      : column && t('main:spreadsheet.lacksPercent', { column, number: writeCell(number) });
  }

  private describeAmount({ sheets }: Workbook): string | undefined {
    // Above its figures, "2026 EUR" is a name.
    const [, ...rows] = sheets?.[0]?.rows ?? [];
    const amount = rows.flatMap(({ cells = [] }) => cells).find(isAmountAsText)?.value;
    if (amount) return t('main:spreadsheet.uncounted', { amount });
    const measure = this.options.draft.findUnsummed();
    if (!measure) return undefined;
    return /\p{Sc}/u.test(measure)
      ? t('main:spreadsheet.uncounted', { amount: measure })
      : t('main:spreadsheet.uncounted-measure', { measure });
  }

  private showRemark(): void {
    const workbook = this.options.draft.toWorkbook();
    const remark = this.describeFailure() ?? this.describePage(workbook) ?? this.describeAmount(workbook);
    this.$('.sheet-editor__remark').text(remark ?? '');
  }

  private showTools(): void {
    const { draft } = this.options;
    this.$('[data-tool="undo"]').prop('disabled', !draft.canUndo());
    this.$('[data-tool="redo"]').prop('disabled', !draft.canRedo());
    const format = draft.at(this.grid.selection()[0])?.format ?? '';
    const select = this.el.querySelector('select')!;
    // Whatever else was typed, such as an amount in euros, can be given to other cells, too.
    const isOffered = [...select.options].some(({ value }) => value === format);
    if (!isOffered && isKnownFormat(format)) select.insertAdjacentHTML('beforeend', drawFormat(format).text);
    select.value = isKnownFormat(format) ? format : '';
  }
}

function drawFormat(format: string): Html {
  const value = format.endsWith('%') ? 0.125 : 1234.5;
  return html`<option value="${format}">${writeCell({ value, format })}</option>`;
}
