import { Region, type AnyView } from '@/lib/mvc';

const DURATION = 500;

/**
 * Slides its view in from the bottom or the right edge of the window, and out again before it is destroyed.
 * Announces "opened" and "closed".
 */
export default class SlideRegion extends Region {
  declare openTransition: boolean;
  declare closeTransition: boolean;
  declare private timer?: ReturnType<typeof setTimeout>;

  preinitialize() {
    this.openTransition = true;
    this.closeTransition = true;
  }

  /** The edge from which the view comes. */
  edge(): 'bottom' | 'right' {
    return 'bottom';
  }

  attachHtml(view: AnyView): void {
    if (!this.openTransition) {
      super.attachHtml(view);
      this.triggerMethod('opened');
      return;
    }
    const { style } = view.el;
    style.transform = this.outside();
    super.attachHtml(view);
    this.after(10, () => {
      style.transition = `transform ${DURATION}ms`;
      style.transform = 'none';
      this.after(DURATION, () => this.triggerMethod('opened'));
    });
  }

  removeView(view: AnyView): void {
    const remove = () => {
      view.destroy();
      this.triggerMethod('closed');
    };
    clearTimeout(this.timer);
    if (!this.closeTransition) return remove();
    view.el.style.transition = `transform ${DURATION}ms`;
    view.el.style.transform = this.outside();
    return this.after(DURATION, remove);
  }

  private outside(): string {
    return this.edge() === 'bottom' ? 'translateY(100%)' : 'translateX(100%)';
  }

  private after(delay: number, action: () => void): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(action, delay);
  }
}
