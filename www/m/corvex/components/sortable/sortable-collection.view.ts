import type Sortable from 'sortablejs';
import { CollectionView, type AnyCollection, type AnyModel, type AnyView } from '@/lib/mvc';
import { createSortable, showHint } from './create-sortable';
import SortableItemView, { viewOfItem } from './sortable-item.view';

export interface SortableListOptions {
  /** The element that scrolls while something is dragged to its edge. */
  scrollContainer?: HTMLElement;
}

/** What was moved, and where. The places are those among all items. */
export interface SortableMove {
  item: HTMLElement;
  /** The moved view. */
  view?: AnyView;
  oldIndex: number;
  newIndex: number;
  /** Within its list, or into another one, which then hears of it too. */
  action: 'sort' | 'receive' | 'remove';
  /** The list in which the item is now. */
  sender: HTMLElement;
}

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * The base of lists whose items the user drags to another place, or into another list; Alt and an arrow key move the
 * item that has the focus. Subclasses say in `onChange` what a move means to their models.
 */
export default class SortableCollectionView<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
  V extends AnyView = AnyView,
> extends CollectionView<O & SortableListOptions, M, C, V> {
  static childView: typeof CollectionView.childView = SortableItemView;
  static overClass = 'over';

  declare private sortable?: Sortable;

  tagName() {
    return 'ul';
  }

  className() {
    return 'sortable-view u-fit';
  }

  events(): Record<string, string> {
    return { keydown: 'onMoveKey' };
  }

  childViewOptions(model: AnyModel, _index: number): object {
    return { model, overClass: SortableCollectionView.overClass, parentView: this };
  }

  onRender() {
    this.sortable?.destroy();
    this.sortable = undefined;
    this.makeSortable().catch(console.error);
  }

  onBeforeDestroy() {
    this.sortable?.destroy();
  }

  /** A selector of the other lists into which items may go. */
  getConnectWith(): string {
    return '';
  }

  /** A selector of what isn't there for dragging. */
  getIgnoredAreas(): string {
    return 'input, select, textarea';
  }

  /** What nothing can be dropped on. */
  getNotDroppable(): Iterable<HTMLElement> {
    return [];
  }

  /** What follows the pointer. */
  getHintElement(element: HTMLElement): HTMLElement {
    const hint = element.cloneNode(true) as HTMLElement;
    hint.classList.add('paper', 'boxContent', 'js-dragged-element');
    hint.style.width = `${element.clientWidth}px`;
    return hint;
  }

  /** What shows the place where the item would land: the item itself, faded, unless this answers another element. */
  getPlaceholderElement(element: HTMLElement): HTMLElement {
    return element;
  }

  onStart(_event: Sortable.SortableEvent): void {}
  onMove(_event: Sortable.MoveEvent): void {}
  onEnd(_event: Sortable.SortableEvent): void {}

  onChange(_move: SortableMove): void {
    console.warn('Please override this function');
  }

  onMoveKey(event: JQuery.KeyDownEvent) {
    const step = STEPS[event.key];
    const target = event.target as HTMLElement;
    const items = [...this.el.children] as HTMLElement[];
    const oldIndex = items.findIndex((item) => item.contains(target));
    const item = items[oldIndex];
    const neighbour = items[oldIndex + (step ?? 0)];
    if (!event.altKey || !step || !item || !neighbour) return;
    if ([item, neighbour].some((one) => one.matches('.no_draggable'))) return;
    if (target.closest(this.getIgnoredAreas())) return;
    event.preventDefault();
    neighbour[step < 0 ? 'before' : 'after'](item);
    target.focus();
    this.report('sort', { item, oldIndex, newIndex: oldIndex + step, to: this.el });
  }

  private async makeSortable(): Promise<void> {
    const { scrollContainer } = this.options;
    const sortable = await createSortable(this.el, {
      group: {
        name: 'sortable-view',
        pull: ({ el }) => Boolean(this.getConnectWith()) && el.matches(this.getConnectWith()),
      },
      filter: (event) => (event.target as Element).closest(this.getIgnoredAreas()) !== null,
      scroll: scrollContainer ?? true,
      onStart: (event) => {
        showHint(this.getHintElement(event.item));
        this.showPlaceholder(event.item);
        this.setDroppable(false);
        this.onStart(event);
      },
      onMove: (event) => this.onMove(event),
      onUpdate: (event) => this.report('sort', event),
      onAdd: (event) => {
        // Its view belongs to the list that it came from, until the models say otherwise.
        event.from.insertBefore(event.item, event.from.children[event.oldIndex!] ?? null);
        this.report('receive', event);
      },
      onRemove: (event) => this.report('remove', event),
      onEnd: (event) => {
        this.own(undefined, 'placeholder');
        this.setDroppable(true);
        this.onEnd(event);
      },
    });
    if (this.isDestroyed() || this.sortable) sortable.destroy();
    else this.sortable = sortable;
  }

  private report(
    action: SortableMove['action'],
    {
      item,
      oldIndex,
      newIndex,
      to,
    }: { item: HTMLElement; oldIndex?: number; newIndex?: number; to: HTMLElement },
  ): void {
    const view = viewOfItem(item);
    this.onChange({ item, view, oldIndex: oldIndex!, newIndex: newIndex!, action, sender: to });
  }

  /** It is laid over the item, which the library moves through the lists. */
  private showPlaceholder(item: HTMLElement): void {
    const placeholder = this.getPlaceholderElement(item);
    if (placeholder === item) return;
    placeholder.classList.add('sortable-cover');
    item.append(placeholder);
    this.own(() => placeholder.remove(), 'placeholder');
  }

  private setDroppable(isDroppable: boolean): void {
    for (const element of this.getNotDroppable()) element.style.pointerEvents = isDroppable ? '' : 'none';
  }
}
