import MdBaseBehavior from './MdBaseBehavior';

const CLASSES = ['mat-2-line', 'mat-3-line', 'mat-multi-line'];

/** Tells the style sheet how many lines of text (`md-line`) an element holds. */
export default class LineBehavior extends MdBaseBehavior {
  updateViewFromModel(): void {
    this.el.classList.remove(...CLASSES);
    const lines = this.el.querySelectorAll('[md-line]').length;
    if (lines > 1) this.el.classList.add(CLASSES[Math.min(lines, 4) - 2]!);
  }
}
