/*
 * Turns an element into a row of icons that acts as a slider for pointer and keyboard. Clicks and
 * keys end in choose, which stores the value and then triggers "input"; the pointer only sets a
 * preview in mouse-model. Each change of the model leads to renderValue, which derives the classes
 * and ARIA state of all icons from the props. The icons are built by drawIcons and found again
 * through $refs, so they have to exist before they are rendered.
 */
import { replaceClasses, fontSize, readProps } from '@/ui/zelk/utils/markup';
import ZELKComponent from '@/ui/zelk/core/component';

export interface RatingProps {
  /** How many icons are given; 0 for none yet. */
  value: number;
  max: number;
  size: string;
  /** The icon of half a point; without one, halves are not shown. */
  'icon-half': string;
  /** The icon under the pointer, 0 for none. */
  'mouse-model': number;
  /**
   * Not read from the markup by zelkData, so it starts as false until setProp changes it.
   */
  disable: boolean;
}

/** How far each key moves the value. */
const KEYS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  Home: -Infinity,
  End: Infinity,
};

/** Stars to give, made of an element with `zelk-rating`. Triggers "input" with the number that the user chose. */
export class ZELKRating extends ZELKComponent<RatingProps> {
  zelkDefaults(): RatingProps {
    return { value: 0, max: 5, size: '', 'icon-half': '', 'mouse-model': 0, disable: false };
  }

  zelkData(): Partial<RatingProps> {
    const { max, value, ...props } = readProps<Record<string, string>>(this.el, [
      'value',
      'max',
      'size',
      'icon-half',
    ]);
    // Missing or empty attributes are left out so that the defaults hold. A value of "0" is a text
    // that isn't empty, so it still counts.
    return { ...props, ...(max && { max: Number(max) }), ...(value && { value: Number(value) }) };
  }

  onCreated() {
    const { el } = this;
    el.classList.add('zelk-rating');
    el.role = 'slider';
    el.addEventListener('click', (event) => this.choose(this.iconAt(event)));
    // Not of the mouse: after a tap, that would stay until the next one.
    el.addEventListener('pointerover', (event) => this.setProp('mouse-model', this.iconAt(event)));
    el.addEventListener('pointerleave', () => this.setProp('mouse-model', 0));
    el.addEventListener('keydown', (event) => this.pressKey(event));
    // New icons carry no state classes, so renderValue has to follow drawIcons.
    this.zelkModel_.on('change:max', this.drawIcons, this);
    this.zelkModel_.on('change', this.renderValue, this);
  }

  onBeforeMounted() {
    this.drawIcons();
    this.renderValue();
  }

  renderValue(): void {
    const { value, max, size, 'icon-half': iconHalf, 'mouse-model': mouse, disable } = this.zelkModel_.values;
    const { el } = this;
    el.style.fontSize = fontSize(size);
    el.ariaValueMin = '0';
    el.ariaValueMax = String(max);
    el.ariaValueNow = String(value);
    el.ariaDisabled = String(disable);
    el.tabIndex = disable ? -1 : 0;

    const ceil = Math.ceil(value);
    // With 3.5 and an icon for halves this is 4, the icon to draw as a half. A whole value gives
    // -1, which matches no icon.
    const half = iconHalf && ceil !== value ? ceil : -1;
    for (let i = 1; i <= max; i++) {
      const icon = this.$refs[`icon${i}`];
      if (!icon) continue;
      // A pointer on this icon or beyond it previews whole points, so the half gives way to a full
      // star.
      const isHalf = i === half && mouse < i;
      const isActive = isHalf || (mouse || value) >= i;
      // Icons that the value covers but the preview doesn't: with value 4 and the pointer on 2,
      // these are 3 and 4.
      const wasSelected = mouse > 0 && mouse < i && (isHalf ? ceil : value) >= i;
      const glyph = isActive || wasSelected ? 'star' : 'star-empty';
      replaceClasses(
        icon,
        ['icon-star', 'icon-star-empty', iconHalf && `icon-${iconHalf}`],
        [`icon-${isHalf ? iconHalf : glyph}`],
      );
      icon.classList.toggle('zelk-rating__icon--active', isActive);
      icon.classList.toggle('zelk-rating__icon--exselected', wasSelected);
      icon.classList.toggle('zelk-rating__icon--hovered', i === mouse);
    }
  }

  private drawIcons(): void {
    this.el.replaceChildren();
    for (let i = 1; i <= this.getProp('max'); i++) {
      const icon = document.createElement('i');
      icon.className = 'zelk-icon';
      this.$refs[`icon${i}`] = icon;
      this.el.append(icon);
    }
  }

  /** The number of the icon under the pointer. */
  private iconAt({ target }: MouseEvent): number {
    // A target that is no icon, such as the gap between two, has index -1 and so gives 0, which
    // choose ignores.
    return this.getProp('disable') ? 0 : [...this.el.children].indexOf(target as Element) + 1;
  }

  private pressKey(event: KeyboardEvent): void {
    const distance = KEYS[event.key];
    if (distance === undefined || this.getProp('disable')) return;
    event.preventDefault();
    // Ends the preview, which would otherwise hide the value that the key sets.
    this.setProp('mouse-model', 0);
    // Keys stay between 1 and max, so they never return to 0. From 3.5, ArrowRight gives 4.5,
    // rounded to 5; Home goes to 1.
    this.choose(Math.max(1, Math.min(Math.round(this.getProp('value') + distance), this.getProp('max'))));
  }

  private choose(value: number): void {
    if (!value || value === this.getProp('value')) return;
    // Stored before the event, so a listener that reads the prop finds the new value.
    this.setProp('value', value);
    this.triggerMethod('input', value);
  }
}
