/*
 * Edits a small rating by clicking icons, hovering over them or pressing the arrow keys. The base
 * class holds the number, handles the events and keeps the ARIA state up to date, while the
 * derived classes supply the icons and paint them in `updateView`. Hovering is only a preview: it
 * is kept apart from the value, and announces nothing. Clicks and keys change the value, announce
 * it and then paint it.
 */
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';

/**
 * The highest value; the templates below draw this many icons, numbered from 1.
 */
const COUNT = 3;

/** The base of editors whose value is the number of the chosen icon, from 1, or 0 for none. */
export default class IconSelector extends Editor<number> {
  /**
   * Undefined while the pointer is over no icon; painting then falls back to the value.
   */
  declare private hovered?: number;

  initialize() {
    super.initialize();
    const { el } = this;
    el.addEventListener('click', (event) => this.choose(this.itemOf(event)));
    el.addEventListener('pointerover', (event) => this.hover(this.itemOf(event)));
    // Fires when the pointer leaves the whole editor, not at each icon, and ends the preview.
    el.addEventListener('pointerleave', () => this.hover());
    el.addEventListener('keydown', (event) => this.pressKey(event));
  }

  /** Names the icons. */
  itemSelector(): string {
    return '[data-value]';
  }

  attributes() {
    return {
      role: 'slider',
      tabindex: '0',
      'aria-valuemin': '0',
      'aria-valuemax': String(COUNT),
    };
  }

  /**
   * The root element is the only control, and this keeps the field's input id and name off it.
   */
  isGroup() {
    return true;
  }

  /** The icon under the pointer. */
  getHoverValue(): number | undefined {
    return this.hovered;
  }

  getItemNumber(item: Element): number {
    return Number((item as HTMLElement).dataset.value);
  }

  /**
   * Called after each change of value or preview. The argument is false while an icon is hovered,
   * and true when the value itself is to be painted.
   */
  updateView(_isClickValue = true): void {}

  /**
   * The root isn't a form control, so a `disabled` attribute would not stop it. `ariaDisabled` is
   * also the flag that hovering, clicking and key presses check, and the tab index takes the
   * editor out of the tab order.
   */
  setDisabled(disabled: boolean): void {
    this.el.ariaDisabled = String(disabled);
    this.el.tabIndex = disabled ? -1 : 0;
  }

  protected items(): HTMLElement[] {
    return [...this.el.querySelectorAll<HTMLElement>(this.itemSelector())];
  }

  /**
   * Lets `focus` and the schema's attributes act on the root, which holds the tab index.
   */
  protected controls(): HTMLElement[] {
    return [this.el];
  }

  protected accept(value: unknown): number {
    // "2" becomes 2; null and text that isn't a number become 0, for no choice.
    return Number(value) || 0;
  }

  protected showValue(): void {
    const value = this.current ?? 0;
    this.el.ariaValueNow = String(value);
    this.el.ariaValueText = value ? `${value}/${COUNT}` : t('main:forms.none');
    this.updateView();
  }

  private itemOf(event: Event): number | undefined {
    // The target may lie inside an icon. A click between the icons finds none and is ignored.
    const item = (event.target as Element).closest(this.itemSelector());
    return item ? this.getItemNumber(item) : undefined;
  }

  private hover(value?: number): void {
    // `pointerover` comes again for moves within one icon; an unchanged number needs no new
    // painting.
    if (this.el.ariaDisabled === 'true' || value === this.hovered) return;
    this.hovered = value;
    this.updateView(value === undefined);
  }

  /** The chosen icon, chosen again, takes the choice back. */
  private choose(value?: number): void {
    if (value === undefined || this.el.ariaDisabled === 'true') return;
    // Ends the preview, or it would hide the result: with 2 chosen, a click on 2 gives 0, and the
    // icons have to show it though the pointer is still there.
    this.hovered = undefined;
    this.change(value === this.current ? 0 : value);
    this.showValue();
  }

  private pressKey(event: KeyboardEvent): void {
    const steps: Record<string, number> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 };
    const step = steps[event.key];
    // Other keys have no step and keep their usual effect.
    if (!step || this.el.ariaDisabled === 'true') return;
    event.preventDefault();
    // Stays between 0 and 3. At 3, ArrowUp gives 3 again, so nothing is announced, but the page
    // doesn't scroll either.
    const value = Math.max(0, Math.min((this.current ?? 0) + step, COUNT));
    if (value === this.current) return;
    this.change(value);
    this.showValue();
  }
}

/** How a document feels: bad, neutral or good. */
class MoodEditor extends IconSelector {
  className() {
    return 'form-field-mood';
  }

  itemSelector() {
    return '.form-mood';
  }

  template(): Html {
    const icons = ['frown', 'meh', 'smile'];
    return html`${icons.map(
      (icon, index) =>
        html`<span data-value="${index + 1}" class="form-mood form-mood--${icon} icon-${icon}"></span>`,
    )}`;
  }

  updateView(isClickValue = true): void {
    const value = this.getHoverValue() ?? this.current ?? 0;
    for (const { classList, dataset } of this.items()) {
      // Only the icon with exactly this number is marked, unlike the stars, which fill up to it.
      const isChosen = value === Number(dataset.value);
      classList.toggle('checked', isChosen);
      // With no value all icons are muted. During a preview the others are muted, and once a mood
      // is chosen none is.
      classList.toggle('text-muted', value === 0 || (!isChosen && !isClickValue));
    }
  }
}

/** How relevant a document is. */
class StarsEditor extends IconSelector {
  className() {
    return 'form-field-stars';
  }

  itemSelector() {
    return '.form-star';
  }

  template(): Html {
    return html`${[1, 2, 3].map((value) => html`<span data-value="${value}" class="form-star"></span>`)}`;
  }

  updateView(isClickValue = true): void {
    const value = this.getHoverValue() ?? this.current ?? 0;
    for (const { classList, dataset } of this.items()) {
      // A value of 2 fills the first two stars and leaves the third empty. Full stars are
      // "checked" for a real value and muted for a preview.
      const isFull = value >= Number(dataset.value);
      classList.toggle('icon-star', isFull);
      classList.toggle('icon-star-empty', !isFull);
      classList.toggle('checked', isFull && isClickValue);
      classList.toggle('text-muted', isFull && !isClickValue);
      if (!isFull) classList.remove('text-primary');
    }
  }
}

registerEditor('Mood', MoodEditor);
registerEditor('Stars', StarsEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Mood: object;
    Stars: object;
  }
}
