/*
 * Draws ink by adding an element to the view's own for each start and removing it after a second.
 * `startRipple` and `startCenteredRipple` work out a square with the length of the element's
 * longer side and pass it to `startManualRipple`, which takes any box.
 */
import UIView from '@/ui/UIView/UIView.view';
import { div } from '@/ui/core/div';

interface Ink {
  left: number;
  top: number;
  width: number;
  height: number;
  centered?: boolean;
}

/** The ink of buttons and list items that code creates. It spreads over the closest "ripple_container". */
export default class CircleRipple extends UIView {
  className() {
    return 'ripple_inkContainer';
  }

  startRipple(event: Pick<MouseEvent, 'pageX' | 'pageY'>): void {
    const size = this.diameter();
    const box = (this.el.closest('.ripple_container') ?? this.el).getBoundingClientRect();
    // Puts the middle of the ink under the pointer: a press at 150 in a container that starts at
    // 100, with a size of 40, gives a left of 30.
    this.startManualRipple({
      left: event.pageX - (box.left + window.scrollX) - size / 2,
      top: event.pageY - (box.top + window.scrollY) - size / 2,
      width: size,
      height: size,
    });
  }

  startCenteredRipple(): void {
    const size = this.diameter();
    this.startManualRipple({ left: 0, top: 0, width: size, height: size, centered: true });
  }

  startManualRipple({ centered = false, ...place }: Ink): void {
    const ink = div(`ripple_ink animate${centered ? ' ripple_ink--centeredInk' : ''}`);
    // `centered` was taken out above, so what remains are style names with their pixels.
    for (const [name, value] of Object.entries(place)) ink.style.setProperty(name, `${value}px`);
    this.el.append(ink);
    setTimeout(() => ink.remove(), 1000);
  }

  private diameter(): number {
    return Math.max(this.el.offsetWidth, this.el.offsetHeight);
  }
}
