import { borrowStyles } from '../common/dom';
import { levelOf, withoutContainer } from './selectors';

const HIGHLIGHT = { cursor: 'pointer', 'box-shadow': 'inset 0 0 10px #03F' };
/** All by which a page acts on a click. */
const PRESSES = [
  'pointerdown',
  'pointerup',
  'mousedown',
  'mouseup',
  'click',
  'auxclick',
  'dblclick',
] as const;

/**
 * Lets the user point at the parts of a page. It hears the pointer before the page does, so the page's own handlers
 * stay where they are, and content that comes later can be pointed at too.
 */
export class Pointer {
  current: HTMLElement | false = false;
  private readonly highlights = new Map<HTMLElement, () => void>();
  private listening?: AbortController;
  private positions: (() => void)[] = [];
  private root: Element = document.body;
  private rootPath = 'BODY';

  constructor(private readonly onChoose: (path: string) => void) {}

  start(root: Element, path = root.tagName.toUpperCase()): void {
    this.stop();
    this.root = root;
    this.rootPath = path;
    this.listening = new AbortController();
    const options = { capture: true, signal: this.listening.signal };
    const hear = (type: string, handle: (element: HTMLElement, event: Event) => void) =>
      window.addEventListener(
        type,
        (event) => {
          const element = this.levelsOver(event.target).at(-1);
          if (element) handle(element, event);
        },
        options,
      );
    for (const type of ['mouseover', 'focusin']) hear(type, (element) => this.move(element));
    for (const type of ['mouseout', 'focusout']) hear(type, (element) => this.move(element, false));
    for (const type of PRESSES) {
      hear(type, (element, event) => {
        event.stopImmediatePropagation();
        if (!type.endsWith('click')) return;
        event.preventDefault();
        // A finger doesn't hover before it taps.
        this.move(element);
        this.choose(element);
      });
    }
    // What lies over other things would hide them from the pointer.
    this.positions = [...root.querySelectorAll<HTMLElement>('[style]')]
      .filter(({ style }) => style.position === 'absolute')
      .map((element) => borrowStyles(element, { position: 'static' }));
  }

  /** Leaves the page as it was. */
  stop(): void {
    this.listening?.abort();
    this.current = false;
    this.clearOtherHighlights();
    for (const restore of this.positions.splice(0)) restore();
  }

  /** All but that of the element under the pointer. */
  clearOtherHighlights(): void {
    for (const element of this.highlights.keys()) if (element !== this.current) this.clearHighlight(element);
  }

  pathOf(element: Element): string {
    return [this.rootPath, ...this.levelsOver(element).map(levelOf)].join('>');
  }

  move(element: HTMLElement, isOver = true): void {
    if (this.current) this.clearHighlight(this.current);
    this.current = isOver && element;
    if (isOver) this.highlight(element);
  }

  choose(element: HTMLElement): void {
    if (element === this.current) this.onChoose(withoutContainer(this.pathOf(element)));
  }

  highlight(element: HTMLElement): void {
    if (!this.highlights.has(element)) this.highlights.set(element, borrowStyles(element, HIGHLIGHT));
  }

  clearHighlight(element: HTMLElement): void {
    this.highlights.get(element)?.();
    this.highlights.delete(element);
  }

  /** The elements that make the levels of a path, from the top. Our window stands outside the root, and has none. */
  private levelsOver(target: EventTarget | null): HTMLElement[] {
    const found: HTMLElement[] = [];
    if (!(target instanceof Element) || !this.root.contains(target)) return found;
    for (let element = target; element !== this.root; element = element.parentElement!) {
      if (element instanceof HTMLElement && levelOf(element)) found.unshift(element);
    }
    return found;
  }
}
