import type { Side } from '@/fenwold/quillet/triage';

export interface SwipeOptions {
  /** What the finger holds; it is marked "dragging", and names the side that shows in "data-side". */
  element: HTMLElement;
  /** What moves with the finger. */
  moving(): HTMLElement;
  /** Whether the element can be pushed aside now, so that this side shows. */
  allows(side: Side): boolean;
  /** The element has left. */
  onSwiped(side: Side): void;
}

/** How far a pointer moves, in pixels, before it is known where it is going. */
const SLOP = 10;

interface Gesture {
  id: number;
  x: number;
  y: number;
  /** Measured once, when the drag begins: a move reads nothing of the layout. */
  size?: { width: number; height: number };
}

const sideOf = (dx: number): Side => (dx > 0 ? 'left' : 'right');

/** Lets a finger push an element aside. Pushed by a third of its width it leaves, otherwise it slides back. */
export class Swipe {
  private gesture?: Gesture;
  private readonly life = new AbortController();

  constructor(private readonly options: SwipeOptions) {
    const { element } = options;
    const { signal } = this.life;
    element.addEventListener('pointerdown', (event) => this.handleTouchStart(event), { signal });
    element.addEventListener('pointermove', (event) => this.handleDrag(event), { signal });
    element.addEventListener('pointerup', (event) => this.handleDragEnd(event, false), { signal });
    element.addEventListener('pointercancel', (event) => this.handleDragEnd(event, true), { signal });
  }

  destroy(): void {
    this.life.abort();
  }

  async slideBack(): Promise<void> {
    await this.slideTo('');
    if (this.gesture?.size) return;
    this.options.element.classList.remove('dragging');
    delete this.options.element.dataset.side;
  }

  private handleTouchStart({ pointerId: id, clientX: x, clientY: y, isPrimary, button }: PointerEvent): void {
    if (isPrimary && button === 0 && !this.options.element.classList.contains('dragging'))
      this.gesture = { id, x, y };
  }

  private handleDragStart(gesture: Gesture): void {
    const { element } = this.options;
    gesture.size = element.getBoundingClientRect();
    element.setPointerCapture(gesture.id);
    element.classList.add('dragging');
    this.options.moving().classList.remove('animate');
  }

  private handleDrag(event: PointerEvent): void {
    const { gesture, options } = this;
    if (gesture?.id !== event.pointerId) return;
    const [dx, dy] = [event.clientX - gesture.x, Math.abs(event.clientY - gesture.y)];
    const side = sideOf(dx);
    if (!gesture.size) {
      if (Math.max(Math.abs(dx), dy) < SLOP) return;
      // A mouse may have been released outside.
      if (dy > Math.abs(dx) || !options.allows(side) || event.buttons === 0)
        return void (this.gesture = undefined);
      this.handleDragStart(gesture);
    } else if (event.pointerType === 'touch' && dy > gesture.size.height / 2) {
      return this.handleDragEnd(event, true);
    }
    if (options.element.dataset.side !== side) options.element.dataset.side = side;
    options.moving().style.transform = `translate3d(${options.allows(side) ? dx : 0}px, 0, 0)`;
  }

  private handleDragEnd(event: PointerEvent, isCancelled: boolean): void {
    const { gesture, options } = this;
    if (gesture?.id !== event.pointerId) return;
    this.gesture = undefined;
    if (!gesture.size) return;
    const dx = event.clientX - gesture.x;
    const side = sideOf(dx);
    if (isCancelled || Math.abs(dx) < gesture.size.width / 3 || !options.allows(side))
      return void this.slideBack();
    void this.slideTo(`translate3d(${Math.sign(dx) * 120}%, 0, 0)`).then(() => options.onSwiped(side));
  }

  /** Ends without a transition too, and when one is cut short. */
  private async slideTo(transform: string): Promise<void> {
    const moving = this.options.moving();
    moving.classList.add('animate');
    moving.style.transform = transform;
    await Promise.allSettled(moving.getAnimations().map(({ finished }) => finished));
  }
}
