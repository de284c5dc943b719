/*
 * Draws series against categories as an HTML table, without the chart kit. The cells are built
 * while the options are asked for; createChart then puts up the frame and the buttons, and
 * sortData writes the rows, at first and after each change of order. The cells are kept in the
 * order shown, so that each sorting starts from the one before. Clicks, keys and hints work on the
 * table's elements, whose data attributes carry the keys that lead to the documents.
 */
import { Consts } from '@/consts';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { Events } from '@/events';
import { colon } from '@/lib/helpers/formats';
import { html, noHtml, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Bindings } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { ventChannel } from '@/message-channels';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';
import type { ChartOptions } from '@/corvex/components/charts/chart-options';
import {
  buildMatrix,
  sortMatrix,
  type GradeRange,
  type MatrixCell,
  type MatrixOrder,
} from '@/corvex/components/charts/matrix';
import MainChartLayout from './chart.view';

type Mode = 'opacity' | 'size';

/** What the reader chooses. */
interface Look {
  order: MatrixOrder;
  mode: Mode;
}

interface CellEvent {
  currentTarget: HTMLTableCellElement;
}

/**
 * A step as an offset of the cell and of the row; keys that aren't listed mean no step.
 */
const STEPS: Partial<Record<string, [columns: number, rows: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** A heat map: series against categories, each value as strong as it is high. */
export default class ChartMatrix extends MainChartLayout {
  declare matrixData: MatrixCell[][];
  declare ranges: GradeRange[];
  /**
   * The selected cell, or undefined where none is.
   */
  declare private lastCell?: HTMLTableCellElement;
  /** It moves to the value that is pointed at. */
  declare private hint?: RichTooltip;

  className() {
    return 'chart-container matrixContainer matrixContainer--colored';
  }

  regions() {
    return { sort: '.js-chartMatrix_sortByContainer', mode: '.js-chartMatrix_displayModeByContainer' };
  }

  events(): Bindings {
    return {
      'mouseenter .matrixTable .matrixCell': ({ currentTarget }: CellEvent) =>
        this.highlight(currentTarget, 'hovered', true),
      'mouseleave .matrixTable .matrixCell': ({ currentTarget }: CellEvent) =>
        this.highlight(currentTarget, 'hovered', false),
      'pointerover .matrixTable .matrixCell--type-value': 'onPointAt',
      'focusin .matrixTable .matrixCell--type-value': 'onPointAt',
      'click .matrixTable .matrixCell': 'onClickCell',
      'keydown .matrixTable .matrixCell': 'onKey',
    };
  }

  /**
   * Called for what it stores: createChart needs the ranges and sortData the cells. There are no
   * options to give, hence false.
   */
  getSpecificOptions(): false {
    const { categories, series } = this.translatedOptions;
    const { rows, ranges } = buildMatrix(categories, series, (category) => this.writeCategory(category));
    this.matrixData = rows;
    this.ranges = ranges;
    return false;
  }

  createCommonChartConfig(): ChartOptions {
    return {};
  }

  async createChart(): Promise<void> {
    // The table is empty at first. There is no legend where no value reaches 1, as there are no
    // ranges then.
    this.el.querySelector('.chart-content')!.innerHTML = html`<div class="matrixLayoutContainer">
      <div class="matrixTableContainer"><table class="matrixTable"></table></div>
      ${this.ranges.length > 0 && this.drawLegend()}
    </div>`.text;
    // This also fills the table, so it has to come before the chart is reported as drawn.
    this.initButtons();
    sayIsDrawn(this);
  }

  sortData(orderBy: MatrixOrder): void {
    // Sorting is stable: rows or columns with equal sums stay in the order they had before.
    this.matrixData = sortMatrix(this.matrixData, orderBy);
    // The rows are written anew below, which removes the element that was selected.
    this.lastCell = undefined;
    const table = this.el.querySelector('.matrixTable')!;
    table.innerHTML = html`${this.matrixData.map(
      (row) =>
        html`<tr class="matrixRow">
          ${row.map((cell, column) => this.drawCell(cell, String(row[0]!.val), this.matrixData[0]![column]!.val))}
        </tr>`,
    )}`.text;
    // One value is enough as a way in with the Tab key; onKey passes this role on to the cell it
    // moves to.
    table.querySelector('.matrixCell--type-value')?.setAttribute('tabindex', '0');
  }

  onClickCell({ currentTarget: cell }: CellEvent): void {
    const last = this.lastCell;
    if (last) this.highlight(last, 'selected', false);
    // A second click on the selected cell takes the mark away, though its link is followed again.
    this.lastCell = cell === last ? undefined : cell;
    if (this.lastCell) this.highlight(cell, 'selected', true);
    const { ckey = '', skey = '', sval = '' } = cell.dataset;
    this.displayDocList(ckey, skey, sval);
  }

  onPointAt({ currentTarget: cell }: CellEvent): void {
    const hint = (this.hint ??= this.own(new RichTooltip({ primaryHtml: '', position: 'top' })));
    // The pointer also fires this event on its way between the parts of one cell; the hint is
    // there already.
    if (hint.el.parentElement === cell) return;
    hint.hide();
    hint.setPrimaryHtml(cell.getAttribute('aria-label')!);
    // Appending moves the one element out of its former cell. The position can be computed only
    // once it stands in the new one.
    cell.append(hint.el);
    hint.computePosition();
  }

  /** The arrow keys lead from value to value. */
  onKey(event: JQuery.KeyDownEvent<HTMLElement, unknown, HTMLTableCellElement>): void {
    const cell = event.currentTarget;
    if (event.key === 'Enter') this.onClickCell(event);
    const [columns, rows] = STEPS[event.key] ?? [0, 0];
    // Past an edge, the row or the cell is undefined. Together with the test for value cells
    // below, this keeps the focus off the names and inside the table.
    const row = cell.closest('table')!.rows[(cell.parentElement as HTMLTableRowElement).rowIndex + rows];
    const next = row?.cells[cell.cellIndex + columns];
    // Enter and other keys without a step end here too, since next is then the cell itself, and
    // they keep their default action.
    if (!next?.matches('.matrixCell--type-value') || next === cell) return;
    event.preventDefault();
    cell.tabIndex = -1;
    next.tabIndex = 0;
    next.focus();
  }

  displayDocList(cKey: string, sKey: string, sval: string): void {
    // Links are looked up by category first, then by series. Without one, a click changes just the
    // selection.
    const link = this.clickLinks?.[cKey]?.[sKey];
    if (!link) return;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_DOC_LIST],
      ids: {},
      cfg: { docListParams: link, highlights: [sval] },
    });
  }

  /**
   * The two spans are the places that regions() looks for, so the class names must agree.
   */
  protected drawAside(): Html {
    const choice = (label: string, place: string) =>
      html`<div class="matrixAside_box print-hide">
        ${t(`harrowby:matrix-chart.${label}`)} <span class="${place}"></span>
      </div>`;
    return html`${choice('sort-by', 'js-chartMatrix_sortByContainer')}
    ${choice('display-mode', 'js-chartMatrix_displayModeByContainer')}`;
  }

  // The matrix is a table itself.
  protected drawFigures(): Html {
    return noHtml;
  }

  private initButtons(): void {
    const lookName = `matrix ${this.widgetId}`;
    // A choice noted earlier replaces these defaults key by key.
    let look: Look = { order: 'name', mode: 'opacity', ...readLook<Look>(lookName) };
    const choose = (change: Partial<Look>) => {
      // Both button groups share this object; merging the change keeps the mode when the order is
      // chosen, and the other way round.
      look = { ...look, ...change };
      noteLook(lookName, look);
    };
    const sort = new ToggleButtonGroup({
      items: {
        name: { label: t('harrowby:matrix-chart.sort-name') },
        frequency: { label: t('harrowby:matrix-chart.sort-frequency') },
      },
      selectedItems: [look.order],
      onStateChange: ({ newState }) => {
        choose({ order: Object.keys(newState)[0] as MatrixOrder });
        this.sortData(look.order);
      },
    });
    const mode = new ToggleButtonGroup({
      items: {
        opacity: { label: t('main:widget-content.matrix.opacity') },
        size: { label: t('main:widget-content.matrix.size') },
      },
      selectedItems: [look.mode],
      onStateChange: ({ newState }) => {
        choose({ mode: Object.keys(newState)[0] as Mode });
        this.setMode(look.mode);
      },
    });
    this.showChildView('sort', sort);
    this.showChildView('mode', mode);
    // Writes the rows for the first time, in the noted order.
    this.sortData(look.order);
    this.setMode(look.mode);
  }

  /**
   * Switching the mode changes classes alone, so the rows and the selection stay as they are.
   */
  private setMode(mode: Mode): void {
    this.el.classList.toggle('matrixContainer--colored', mode === 'opacity');
    this.el.classList.toggle('matrixContainer--sized', mode === 'size');
  }

  /**
   * The name of the row and that of the column are used for value cells only.
   */
  private drawCell({ typ, val, grade, sKey, cKey }: MatrixCell, name: string, column: string | number): Html {
    if (typ !== 'value') {
      const scope = typ === 'category' ? 'col' : 'row';
      return html`<th class="matrixCell matrixCell--type-${typ}" title="${val}" scope="${scope}">
        ${this.drawContent(val)}
      </th>`;
    }
    // The value isn't written as text: it stands in the label, which onPointAt also shows as the
    // hint. The name of the row is kept as the term to highlight in the documents.
    return html`<td
      class="matrixCell matrixCell--type-value matrixCell--grade-${grade} richTooltip_relativeWrapper"
      aria-label="${name}, ${column}${colon()}${val}"
      data-skey="${sKey}"
      data-ckey="${cKey}"
      data-sval="${name}"
    >
      ${this.drawContent()}
    </td>`;
  }

  private drawContent(text: string | number = ''): Html {
    return html`<div class="matrixCell_size"><div class="matrixCell_content">${text}</div></div>`;
  }

  private drawLegend(): Html {
    // Grade 0, for values of zero, has no range and so no entry; the first range is grade 1.
    return html`<table class="matrixLegend" aria-hidden="true">
      <tr>
        ${this.ranges.map(
          ({ min, max }, index) =>
            html`<td class="matrixCell matrixCell--type-value matrixCell--grade-${index + 1}">
              ${this.drawContent()}
              <span class="matrixCell_range">${min === max ? min : `${min}-${max}`}</span>
            </td>`,
        )}
      </tr>
    </table>`;
  }

  /** Marks a cell with what leads to it: a cross that ends at a value, a whole row or a whole column. */
  private highlight(cell: HTMLTableCellElement, state: 'hovered' | 'selected', isOn: boolean): void {
    const rows = [...cell.closest('table')!.rows];
    const row = cell.parentElement as HTMLTableRowElement;
    const isValue = cell.matches('.matrixCell--type-value');
    // For the value in row 2 and column 3 this takes column 3 from row 0 to 2, and the line below
    // takes cells 0 to 3 of row 2.
    const column = (isValue ? rows.slice(0, row.rowIndex + 1) : rows).map(
      ({ cells }) => cells[cell.cellIndex]!,
    );
    const line = [...row.cells].slice(0, isValue ? cell.cellIndex + 1 : undefined);
    // A name in the top row marks its column, any other name its row.
    const shape = isValue ? [...column, ...line] : row.rowIndex === 0 ? column : line;
    // The value itself is in both arms of the cross: a toggle without isOn would switch it on and
    // off again.
    for (const part of shape) part.classList.toggle(`matrixCell--${state}`, isOn);
    cell.classList.toggle('matrixCell--marked', isOn);
  }
}
