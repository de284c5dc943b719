/*
 * Lets the user drag subjects and scenarios to another holder in the tree. A press on a draggable
 * entry creates a helper that follows the pointer and highlights the possible targets. Pointer
 * moves and a timer both lead to `aim`, which finds the row under the pointer, and the drop passes
 * source, target and mode to the hooks. The state of the drag lives in the instance's fields and
 * is cleared when the drag's owner ends.
 */
import { TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { one } from '@classic/shell/nodes';
import type { Owner } from '@classic/shell/owner';
import { TOOLS } from '@classic/shell/tools';
import { dragFrom } from '@classic/widget/pointer-drag';
import { html } from '@/lib/html';
import { holderLevel, isMovable, type Item, type TransferMode } from './protocol';

const LABEL = '[data-tree-level]';
/** Between the pointer and the copy that follows it. */
const GAP = 10;
/**
 * Pixels from the top or bottom of the box within which it scrolls; the pace is the milliseconds
 * between two steps.
 */
const EDGE = 50;
const SCROLL_PACE = 10;
/** How long the pointer rests on a closed branch before that opens. */
const LINGER = 600;

const itemOf = ({ dataset }: HTMLElement): Item => ({
  level: Number(dataset.treeLevel),
  id: dataset.treeId!,
});
const labelIn = (wrapper: Element | null | undefined) => wrapper?.querySelector<HTMLElement>(LABEL);
/**
 * Ctrl copies on Windows and Unix, Alt elsewhere.
 */
const holdsCopyKey = (event: KeyboardEvent | PointerEvent) =>
  TOOLS.isWindows() || TOOLS.isUnix() ? event.ctrlKey : event.altKey;

/** How far a box scrolls in one step: the nearer the pointer is to its top or bottom, the further. */
export function scrollStep(pointerY: number, { top, height }: Pick<DOMRect, 'top' | 'height'>): number {
  // For a box with top 100 and height 400, a pointer at 480 is 180 below the middle and 20 from
  // the edge: (50 - 20) / 5 scrolls 6 pixels down. Near the top the sign is negative; at or beyond
  // an edge the step is 10.
  const offset = pointerY - top - height / 2;
  const distance = Math.max(0, height / 2 - Math.abs(offset));
  return distance < EDGE ? (Math.sign(offset) * (EDGE - distance)) / 5 : 0;
}

interface DragHooks {
  onDrop(source: Item, target: Item, mode: TransferMode): void;
  /** The pointer rests on a node that may have targets below it. */
  onLinger(branch: Item): void;
}

/** Lets a mouse or a pen carry subjects and scenarios through the tree. A finger scrolls it. */
export class TreeDrag {
  copyButtonPressed = false;
  /** The name of the target under the pointer. */
  over: string | false = false;
  /**
   * The highlighted element around the label, not the label itself; `labelIn` gets from one to the
   * other.
   */
  private target?: HTMLElement | null;
  /**
   * In viewport coordinates, kept so that the scroll timer can aim without an event.
   */
  private pointer = { x: 0, y: 0 };
  /** The kind of what is being carried. */
  private carried?: number;
  private pointed?: Element | null;
  private lingering?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly container: HTMLElement,
    private readonly hooks: DragHooks,
  ) {
    // One listener on the container serves rows drawn later too; they only need the class from
    // `addDrags`.
    container.addEventListener('pointerdown', (event) => this.press(event));
  }

  /** For the entries that are drawn by now. */
  addDrags(): void {
    for (const label of this.container.querySelectorAll<HTMLElement>(LABEL))
      if (isMovable(label.dataset.treeLevel)) label.parentElement!.classList.add('ui-draggable');
    // A branch opened during a drag brings new rows, which have to be highlighted as targets as
    // well.
    if (this.carried) this.addDrops(this.carried);
  }

  getDropsSelector(level: number): string {
    // Picks the label's parent: for a scenario (6), an element with a direct child of level 5.
    return `:has(> [data-tree-level="${holderLevel(level)}"])`;
  }

  addDrops(level: number): void {
    for (const target of this.container.querySelectorAll(this.getDropsSelector(level)))
      target.classList.add('node-highlight');
  }

  removeDrops(level: number): void {
    for (const target of this.container.querySelectorAll(this.getDropsSelector(level)))
      target.classList.remove('node-highlight', 'ui-droppable-hover');
    this.over = false;
    this.target = undefined;
  }

  updateHelper(target: string | false, helper: HTMLElement): void {
    if (target === false) helper.textContent = helper.dataset.name!;
    else
      helper.textContent = this.copyButtonPressed ? TF('coll_copy_to', target) : TF('coll_move_to', target);
  }

  private press(down: PointerEvent): void {
    const label = labelIn((down.target as Element).closest('.ui-draggable'));
    // Only the main button starts a drag, and touch is left to scrolling.
    if (!label || down.button !== 0 || down.pointerType === 'touch') return;
    dragFrom(down, label, (drag) => {
      const helper = this.start(label, drag);
      // Pressing or releasing the key changes the helper's text even while the pointer stands
      // still.
      const onKey = (event: KeyboardEvent) => {
        this.copyButtonPressed = holdsCopyKey(event);
        this.updateHelper(this.over, helper);
      };
      document.addEventListener('keydown', onKey, { signal: drag.signal });
      document.addEventListener('keyup', onKey, { signal: drag.signal });
      return {
        move: (event) => this.follow(event, helper),
        drop: (event) => {
          // Uses what `aim` found last; a drop outside a target does nothing. The mode is read
          // from the drop event itself.
          const target = labelIn(this.target);
          if (target) this.hooks.onDrop(itemOf(label), itemOf(target), holdsCopyKey(event) ? 'copy' : 'move');
        },
      };
    });
  }

  /** Answers the copy that follows the pointer. */
  private start(label: HTMLElement, drag: Owner): HTMLElement {
    const { level } = itemOf(label);
    const helper = createNode(
      html`<div class="coll-drag-helper on-dark" data-name="${label.dataset.label}"></div>`,
    );
    document.body.append(helper);
    label.classList.add('ui-draggable-dragged');
    this.addDrops((this.carried = level));
    const scroller = this.container.querySelector('.tree_scroll');
    const scroll = () => {
      const top = scroller && scrollStep(this.pointer.y, scroller.getBoundingClientRect());
      if (top) scroller.scrollBy({ top, behavior: 'instant' });
      // Rows pass below a pointer that stands still.
      this.aim(helper);
    };
    const timer = setInterval(scroll, SCROLL_PACE);
    // `carried` is cleared here, so `removeDrops` gets the level from the closure. Stopping the
    // timers first keeps them from aiming or opening branches after the end.
    drag.onEnd(() => {
      clearInterval(timer);
      clearTimeout(this.lingering);
      this.carried = this.pointed = undefined;
      helper.remove();
      label.classList.remove('ui-draggable-dragged');
      this.removeDrops(level);
    });
    return helper;
  }

  private aim(helper: HTMLElement): void {
    const row = document.elementFromPoint(this.pointer.x, this.pointer.y)?.closest('.tree__row');
    // The timer calls this every few milliseconds. Without the early return, each call would
    // restart the wait below and a branch would never open.
    if (row === this.pointed) return;
    this.pointed = row;
    this.target?.classList.remove('ui-droppable-hover');
    this.target = row?.querySelector<HTMLElement>('.node-highlight');
    this.target?.classList.add('ui-droppable-hover');
    this.over = labelIn(this.target)?.dataset.label ?? false;
    this.updateHelper(this.over, helper);
    clearTimeout(this.lingering);
    const label = labelIn(row);
    // Only a branch above the holders' level can contain targets: while a scenario is carried,
    // levels below 5 open, but a subject, itself a target, doesn't.
    if (label && itemOf(label).level < holderLevel(this.carried!))
      this.lingering = setTimeout(() => this.hooks.onLinger(itemOf(label)), LINGER);
  }

  private follow(event: PointerEvent, helper: HTMLElement): void {
    const { clientX, clientY } = event;
    this.pointer = { x: clientX, y: clientY };
    this.copyButtonPressed = holdsCopyKey(event);
    this.aim(helper);
    // `aim` returns early on an unchanged row, so the text is renewed here in case the copy key
    // has changed.
    this.updateHelper(this.over, helper);
    const box = (one('.h_fieldset') ?? document.documentElement).getBoundingClientRect();
    // Keeps the helper inside the box: at x 290 the gap makes 300, but with a right edge of 320
    // and a width of 80 it stays at 240.
    const within = (value: number, low: number, high: number) => `${Math.max(low, Math.min(value, high))}px`;
    helper.style.left = within(clientX + GAP, box.left, box.right - helper.offsetWidth);
    helper.style.top = within(clientY + GAP, box.top, box.bottom - helper.offsetHeight);
  }
}
