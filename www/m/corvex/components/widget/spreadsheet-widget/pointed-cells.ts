import { areaName, type Place } from './formulas';

/** Ends where the name of a cell can follow. */
const UNFINISHED = /^=(?:.*[-+*/^(;:,])?\s*$/;
const STEPS: Partial<Record<string, Place>> = {
  ArrowUp: { row: -1, column: 0 },
  ArrowDown: { row: 1, column: 0 },
  ArrowLeft: { row: 0, column: -1 },
  ArrowRight: { row: 0, column: 1 },
};

/** Writes the cells that somebody points at, instead of typing their names, into the formula that he is typing. */
export default class PointedCells {
  /** What was pointed at last: until anything else is typed, other cells take its place. */
  private last?: { from: Place; to: Place; start: number; written: string };

  constructor(
    private readonly input: HTMLInputElement,
    private readonly own: Place,
  ) {}

  isAwaited(): boolean {
    return this.isPointing() || UNFINISHED.test(this.typed());
  }

  /** Whether nothing else was typed since. */
  isPointing(): boolean {
    return this.last?.written === this.typed();
  }

  /** Names a cell, or all from the last one to it, and answers their name. */
  point(to: Place, isMore: boolean): string {
    const former = this.isPointing() ? this.last : undefined;
    const from = (isMore && former?.from) || to;
    const start = former?.start ?? this.typed().length;
    const name = areaName(from, to);
    this.input.setSelectionRange(start, this.typed().length);
    // As if it were typed, so that it can be taken back.
    document.execCommand('insertText', false, name);
    this.last = { from, to, start, written: this.typed() };
    // The end of a long formula stays in sight.
    if (this.last.written === this.input.value) this.input.scrollLeft = this.input.scrollWidth;
    return name;
  }

  /** The cell that an arrow key leads to from the last one. */
  next(key: string): Place {
    const { row, column } = (this.isPointing() && this.last?.to) || this.own;
    const step = STEPS[key]!;
    return { row: Math.max(0, row + step.row), column: Math.max(0, column + step.column) };
  }

  private typed(): string {
    const { value, selectionEnd } = this.input;
    return value.slice(0, selectionEnd ?? undefined);
  }
}
