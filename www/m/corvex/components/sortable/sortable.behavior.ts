import type Sortable from 'sortablejs';
import { Behavior, type AnyModel, type Collection, type CollectionView } from '@/lib/mvc';
import { createSortable, putBack, showHint } from './create-sortable';

export interface SortableOptions {
  /** The part of an item by which the mouse drags it; an empty text for all of it. */
  handle?: string;
  /** The one direction in which an item follows the pointer. */
  axis?: 'x' | 'y';
  /** What follows the pointer, in place of a copy of the item. */
  hint?(item: HTMLElement): HTMLElement;
  /**
   * A selector of what surrounds the list and others like it. Items can't go there: whoever drops one on another of them
   * hasn't chosen a place in its own.
   */
  area?: string;
  /** Whether items may be moved now. */
  isAllowed?(): boolean;
}

const HANDLE = '.handler';
const IGNORED = 'input, select, textarea';
const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/** The library moves its hint by a transform; what that does across the axis is taken back. */
function keepOnAxis(axis: 'x' | 'y'): MutationObserver {
  const hint = document.querySelector<HTMLElement>('.sortable-hint');
  const observer = new MutationObserver(() => {
    const { e: x, f: y } = new DOMMatrix(hint!.style.transform);
    hint!.style.translate = axis === 'y' ? `${-x}px 0` : `0 ${-y}px`;
    observer.takeRecords();
  });
  if (hint) observer.observe(hint, { attributeFilter: ['style'] });
  return observer;
}

/**
 * Lets the user order the items of a list: by mouse and finger, and by the arrow keys on an item's handle. The
 * collection takes the new order without a word; the view then triggers "reorder" with the model and its new and old
 * places. Items of the class "no_draggable" stay.
 */
export default class SortableBehavior extends Behavior<SortableOptions, CollectionView> {
  declare private sortable?: Promise<Sortable | void>;

  events() {
    return { [`keydown ${HANDLE}`]: 'onHandleKey' };
  }

  onRender() {
    this.sortable ??= this.create().catch(console.error);
  }

  onBeforeDestroy() {
    void this.sortable?.then((sortable) => sortable?.destroy());
  }

  onHandleKey(event: KeyboardEvent) {
    const step = STEPS[event.key];
    if (!step || !this.isAllowed()) return;
    event.preventDefault();
    const handle = event.target as HTMLElement;
    const items = [...this.el.children];
    const from = items.findIndex((item) => item.contains(handle));
    const [item, neighbour] = [items[from]!, items[from + step]];
    if (!neighbour || [item, neighbour].some((one) => one.matches('.no_draggable'))) return;
    neighbour[step < 0 ? 'before' : 'after'](item);
    handle.focus();
    this.move(from, from + step);
  }

  private create(): Promise<Sortable> {
    const { handle = HANDLE, axis, hint } = this.options;
    return createSortable(this.el, {
      handle: handle || undefined,
      filter: (event) => !this.isAllowed() || (event.target as Element).closest(IGNORED) !== null,
      ...(axis && { direction: axis === 'x' ? 'horizontal' : 'vertical' }),
      onStart: ({ item }) => {
        if (hint) showHint(hint(item));
        if (axis) this.own(keepOnAxis(axis), 'axis');
      },
      onEnd: (event: Sortable.SortableEvent & { originalEvent?: MouseEvent }) => {
        this.own(undefined, 'axis');
        const { oldIndex, newIndex, originalEvent } = event;
        if (oldIndex === newIndex) return;
        if (originalEvent && this.isElsewhere(originalEvent)) putBack(event);
        else this.move(oldIndex!, newIndex!);
      },
    });
  }

  private isElsewhere({ clientX, clientY }: MouseEvent): boolean {
    const { area } = this.options;
    const there = area && document.elementFromPoint(clientX, clientY)?.closest(area);
    return Boolean(there) && there !== this.el.closest(area!);
  }

  private isAllowed(): boolean {
    return this.options.isAllowed?.() ?? true;
  }

  private move(from: number, to: number): void {
    const { models } = this.view.collection as Collection;
    const [model] = models.splice(from, 1) as [AnyModel];
    models.splice(to, 0, model);
    this.view.triggerMethod('reorder', model, to, from);
  }
}
