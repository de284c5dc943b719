/*
 * Shows a box beside a point once the pointer has rested there. `showSoon` waits, then sets the
 * title and a placeholder and calls `fill`; the content, then or later, goes in through `update`,
 * which also places the box. The drawing sets `left` and `top` from outside before the delay is
 * over.
 */
import { T } from '@classic/shell/labels';
import { asHtml, showFragment, type Markup } from '@classic/shell/markup/fragments';
import type { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { add } from './drawing';

const DELAY = 250;
const GAP = 10;

/**
 * A box that would stick out is moved back to end `GAP` before the edge, though not below 0: a
 * start of 350 and a size of 100 in 400 give 290.
 */
const keptWithin = (start: number, size: number, room: number) =>
  start + size > room ? Math.max(0, room - size - GAP) : start;

/** The box that tells about a point of a drawing. The page's own script may fill it later. */
export class GraphicTooltip {
  left = 0;
  top = 0;
  readonly title: HTMLElement;
  private readonly box: HTMLElement;
  private stopWaiting?: () => void;

  constructor(
    holder: Element,
    private readonly owner: Owner,
    /** The size of the drawing. */
    private readonly room: () => { width: number; height: number },
  ) {
    this.box = add(
      holder,
      html`<div id="tooltip" class="graphic-tooltip print-hide" role="status" hidden>
        ${iconButton('icon-close', T('close'))}
        <div id="tooltip_title" class="graphic-tooltip__title"></div>
        <div id="tooltip_content"></div>
      </div>`,
    );
    this.title = this.box.querySelector('.graphic-tooltip__title')!;
    this.box.firstElementChild!.addEventListener('click', () => this.hide());
    // The holder listens, not the box, so Escape works from anywhere within it; the signal ends
    // this with the owner.
    holder.addEventListener('keydown', (event) => (event as KeyboardEvent).key === 'Escape' && this.hide(), {
      signal: owner.signal,
    });
  }

  /** Only when the pointer rests: a later call, or `cancel`, makes it lapse. */
  showSoon(title: string, fill: () => void): void {
    this.cancel();
    this.stopWaiting = this.owner.later(DELAY, () => {
      this.title.textContent = title;
      // The box has to be visible before `update`, because a hidden one measures 0.
      this.box.hidden = false;
      this.update(' ... ');
      fill();
    });
  }

  cancel(): void {
    // Stops only a wait; a box that is already open stays until `hide`.
    this.stopWaiting?.();
  }

  hide(): void {
    this.box.hidden = true;
  }

  update(content: Markup): void {
    const { box } = this;
    const { width, height } = this.room();
    // The content goes in first, as the size measured below depends on it. The corrected place is
    // kept for the next call.
    showFragment(box.lastElementChild!, asHtml(content));
    this.left = keptWithin(this.left, box.offsetWidth, width);
    this.top = keptWithin(this.top, box.offsetHeight, height);
    Object.assign(box.style, { left: `${this.left}px`, top: `${this.top}px` });
  }
}
