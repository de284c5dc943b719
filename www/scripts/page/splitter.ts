/*
 * Draws a separator beside a pane and sets the pane's width from it. Dragging and keys both end in
 * `setWidth`, which keeps the limits; `onResize` hears of a width only after the user's own move,
 * not when the constructor or other code sets one.
 */
import { html } from '@/lib/html';
import { onDrag } from '@/ui/core/drag';
import { createNode } from '@classic/shell/markup/fragments';

interface SplitterOptions {
  label: string;
  min: number;
  max: number;
  /** Without one the pane is as wide as its content, until the user moves the handle. */
  width?: number;
  /** The user has chosen a width. */
  onResize?(width: number): void;
}

const KEY_STEP = 16;

/** The handle right of a pane, which pointer, finger and arrow keys move. */
export class Splitter {
  readonly node: HTMLElement;
  /**
   * 0 until a width is set; `currentWidth` then measures the pane instead.
   */
  width = 0;

  constructor(
    private readonly pane: HTMLElement,
    private readonly options: SplitterOptions,
  ) {
    const { label, min, max, width } = options;
    this.node = createNode(
      html`<div
        class="splitter"
        role="separator"
        tabindex="0"
        aria-orientation="vertical"
        aria-label="${label}"
        aria-valuemin="${min}"
        aria-valuemax="${max}"
        aria-valuenow="${width ?? min}"
      ></div>`,
    );
    if (width !== undefined) this.setWidth(width);
    onDrag(this.node, () => {
      // Taken once for each drag, as `x` is added to the starting width: from 300, an `x` of 40
      // gives 340.
      const start = this.currentWidth();
      return { move: (x) => this.setWidth(start + x), end: () => options.onResize?.(this.width) };
    });
    this.node.addEventListener('keydown', (event) => this.onKeydown(event));
  }

  setWidth(width: number): void {
    const { min, max } = this.options;
    // With limits of 200 and 500, 620 becomes 500. `min` is applied last and wins if the two
    // contradict each other.
    this.width = Math.round(Math.max(min, Math.min(width, max)));
    this.pane.style.width = `${this.width}px`;
    this.node.setAttribute('aria-valuenow', String(this.width));
  }

  private currentWidth(): number {
    return this.width || this.pane.offsetWidth;
  }

  private onKeydown(event: KeyboardEvent): void {
    const { min, max, onResize } = this.options;
    const widths: Record<string, number> = {
      ArrowLeft: this.currentWidth() - KEY_STEP,
      ArrowRight: this.currentWidth() + KEY_STEP,
      Home: min,
      End: max,
    };
    const width = widths[event.key];
    // Compared with undefined, since a width of 0 is valid. Other keys keep their usual effect.
    if (width === undefined) return;
    event.preventDefault();
    this.setWidth(width);
    onResize?.(this.width);
  }
}
