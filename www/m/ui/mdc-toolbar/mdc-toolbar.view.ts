import { $, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import MDCComponent from '@/ui/mdc-base/component';

const STRINGS = { CHANGE_EVENT: 'MDCToolbar:change' } as const;
/** How much higher than usual the first row of a flexible bar begins, in pixels. */
const FLEXIBLE_ROOM = 96;

/**
 * A tool bar for a page. With the class "mdc-toolbar--fixed" it stays in sight, and the page's content makes room for
 * it if it is named by `setFixedAdjustElement`. With "mdc-toolbar--flexible" its first row begins high and shrinks as
 * the page scrolls; `strings.CHANGE_EVENT` tells how far it is expanded, from 1 to 0.
 */
export default class MDCToolbar<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  declare private adjusted?: HTMLElement;
  declare private expansion: number;
  declare private opening?: ReturnType<typeof setTimeout>;

  preinitialize() {
    this.expansion = 0;
  }

  get strings(): typeof STRINGS {
    return STRINGS;
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mdc-toolbar');
    if (!el.querySelector('.mdc-toolbar__row')) el.append(div('mdc-toolbar__row', ...el.childNodes));
  }

  initialSyncWithDOM() {
    const listening = new AbortController();
    const { signal } = listening;
    window.addEventListener('scroll', () => this.followScroll(), { signal, passive: true });
    window.addEventListener('resize', () => this.adjust(), { signal, passive: true });
    this.followScroll();
    this.on('attach', this.adjust, this);
    this.on('before:destroy', () => {
      listening.abort();
      clearTimeout(this.opening);
      if (this.adjusted) this.adjusted.style.marginTop = '';
    });
  }

  /** What stands below a fixed bar, and would begin under it. */
  setFixedAdjustElement(element: HTMLElement | JQuery): void {
    this.adjusted = $(element)[0];
    this.adjust();
  }

  getFixedAdjustElement(): HTMLElement | undefined {
    return this.adjusted;
  }

  show(): void {
    this.opening = setTimeout(() => this.setHidden(false), 1);
  }

  close(): void {
    clearTimeout(this.opening);
    this.setHidden(true);
  }

  private setHidden(hidden: boolean): void {
    this.el.toggleAttribute('hidden', hidden);
    this.adjust();
  }

  private followScroll(): void {
    this.el.classList.toggle('mdc-toolbar--raised', window.scrollY > 0);
    if (!this.el.matches('.mdc-toolbar--flexible')) return;
    const expansion = Math.max(0, 1 - window.scrollY / FLEXIBLE_ROOM);
    if (expansion === this.expansion) return;
    this.expansion = expansion;
    this.el.style.setProperty('--room', `${expansion * FLEXIBLE_ROOM}px`);
    this.emit(STRINGS.CHANGE_EVENT, { flexibleExpansionRatio: expansion });
  }

  private adjust(): void {
    if (!this.adjusted || !this.el.matches('.mdc-toolbar--fixed')) return;
    // As high as it is at the top of the page: the content must not move while it shrinks.
    const shrunk = this.el.matches('.mdc-toolbar--flexible') ? (1 - this.expansion) * FLEXIBLE_ROOM : 0;
    this.adjusted.style.marginTop = this.el.hidden ? '' : `${this.el.offsetHeight + shrunk}px`;
  }
}
