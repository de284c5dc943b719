/*
 * Turns a horizontal drag, begun with one finger, into a step to the neighbouring document. A
 * touch start records the origin, moves shift the view by the distance travelled, and the end puts
 * the view back at zero before it asks for a neighbour. The start point doubles as the sign that a
 * gesture is being followed, and a non-zero delta as the sign that it counts as a swipe.
 */
import { Behavior, type AnyView } from '@/lib/mvc';

export type Direction = 'left' | 'right';

interface SwipedView extends AnyView {
  canSwipe(): boolean;
  positionateArticleForSwipe(delta: number): void;
  goToPrevious(direction: Direction): void;
  goToNext(direction: Direction): void;
}

/** Before that, a finger may still want to scroll. */
const START = 12;
/** The part of the width behind which the document goes. */
const FAR_ENOUGH = 0.25;

/** Lets a finger push a document aside for its neighbour. */
export default class SwipeBehavior extends Behavior<object, SwipedView> {
  declare private start?: { x: number; y: number };
  declare private delta: number;

  events() {
    return {
      touchstart: 'onTouchStart',
      touchmove: 'onTouchMove',
      touchend: 'onTouchEnd',
      touchcancel: 'onTouchEnd',
    };
  }

  onTouchStart({ originalEvent }: JQuery.TouchStartEvent): void {
    const [touch, second] = originalEvent!.touches;
    this.delta = 0;
    // Browsers may reuse the touch itself.
    this.start =
      touch && !second && this.view.canSwipe() ? { x: touch.clientX, y: touch.clientY } : undefined;
  }

  onTouchMove({ originalEvent }: JQuery.TouchMoveEvent): void {
    const { start, view } = this;
    const touch = originalEvent!.touches[0];
    if (!start || !touch) return;
    const [x, y] = [touch.clientX - start.x, touch.clientY - start.y];
    if (!this.delta && Math.abs(x) < START && Math.abs(y) < START) return;
    // While delta is 0 the direction is still open: 5 across and 14 down drops the start, so that
    // later moves are ignored until a new touch.
    if (!this.delta && Math.abs(y) > Math.abs(x)) {
      this.start = undefined;
      return;
    }
    this.delta = x;
    view.el.classList.remove('animate');
    view.el.classList.add('swapping');
    view.positionateArticleForSwipe(x);
  }

  onTouchEnd({ type }: JQuery.TriggeredEvent): void {
    const { delta, view } = this;
    if (!this.start || !delta) return;
    this.start = undefined;
    view.el.classList.remove('swapping');
    view.el.classList.add('animate');
    view.positionateArticleForSwipe(0);
    // On a width of 400 a drag of -90 only springs back, while -100 goes on to the next document.
    if (type === 'touchcancel' || Math.abs(delta) < view.el.clientWidth * FAR_ENOUGH) return;
    if (delta < 0) view.goToNext('left');
    else view.goToPrevious('right');
  }
}
