/*
 * Builds a scrollable row of tab labels and moves the focus, the scroll position and the single
 * tab stop through it. The strip measures itself but doesn't decide whether its arrows show:
 * `onResize` tells the caller of a change, and the caller answers with `showArrows`. Until
 * `addArrows` has run, there are no arrows to show and their width counts as 0.
 */
import { html } from '@/lib/html';
import { createNode } from '@classic/shell/markup/fragments';
import type { Owner } from '@classic/shell/owner';

const STEP = 400;

const arrow = (id: string, icon: string) =>
  // The keyboard goes through the labels themselves.
  createNode(
    html`<div id="${id}" class="qivTabArrow cursor-pointer q-pa-xs" aria-hidden="true" hidden>
      <span class="zelk-icon ${icon}"></span>
    </div>`,
  );

/** The row of a tab view's labels: it scrolls where they need more room, and the arrow keys go through them. */
export class TabStrip {
  readonly node = createNode(
    html`<div class="qivTabStrip">
      <div class="mat-tab-list"><div class="mat-tab-labels" role="tablist"></div></div>
    </div>`,
  );
  readonly labels = this.node.querySelector<HTMLElement>('.mat-tab-labels')!;
  private readonly viewport = this.node.querySelector<HTMLElement>('.mat-tab-list')!;
  private arrows: HTMLElement[] = [];

  constructor(private readonly owner: Owner) {
    this.labels.addEventListener('keydown', (event) => this.onKeydown(event));
  }

  get hasArrows(): boolean {
    return this.arrows.length > 0;
  }

  get neededWidth(): number {
    return this.labels.offsetWidth;
  }

  get arrowsWidth(): number {
    return this.arrows.reduce((sum, { offsetWidth }) => sum + offsetWidth, 0);
  }

  addArrows(name: string, onResize: () => void): void {
    // A second call changes nothing, and its `onResize` is dropped.
    if (this.hasArrows) return;
    const [back, forward] = [
      arrow(`bwel${name}`, 'icon-angle-left'),
      arrow(`fwel${name}`, 'icon-angle-right'),
    ];
    back.addEventListener('click', () => this.scroll(-STEP));
    forward.addEventListener('click', () => this.scroll(STEP));
    this.node.prepend(back);
    this.node.append(forward);
    this.arrows = [back, forward];
    const observer = new ResizeObserver(onResize);
    // The strip's size gives the room and the labels' size the need; either can change without the
    // other.
    observer.observe(this.node);
    observer.observe(this.labels);
    this.owner.onEnd(() => observer.disconnect());
  }

  showArrows(visible: boolean): void {
    for (const element of this.arrows) element.hidden = !visible;
  }

  scroll(pixels: number): void {
    this.viewport.scrollLeft += pixels;
  }

  scrollTo(label: HTMLElement): void {
    this.viewport.scrollLeft = label.offsetLeft;
  }

  /** Makes a label the one that Tab stops at, and lets it be seen. */
  bringForward(label: HTMLElement): void {
    for (const other of this.labels.children) other.setAttribute('tabindex', other === label ? '0' : '-1');
    const { scrollLeft, clientWidth } = this.viewport;
    // With the view at 100 and 300 wide, a label at 350 that is 80 wide ends at 430, beyond 400,
    // so the row scrolls to 350.
    const isCut =
      label.offsetLeft < scrollLeft || label.offsetLeft + label.offsetWidth > scrollLeft + clientWidth;
    if (isCut) this.scrollTo(label);
  }

  /** Moving doesn't choose: a tab may ask the server for a whole page. */
  private onKeydown(event: KeyboardEvent): void {
    // Labels without an `aria-disabled` attribute are passed over, just like disabled ones.
    const labels = [...this.labels.querySelectorAll<HTMLElement>(':scope > [aria-disabled="false"]')];
    const index = labels.findIndex((label) => label === event.target);
    if (index < 0) return;
    const places: Record<string, number> = { ArrowLeft: index - 1, ArrowRight: index + 1, Home: 0, End: -1 };
    const place = places[event.key];
    if (place !== undefined) {
      // Both ends wrap: of three labels, ArrowRight on the last gives 3 % 3 = 0, the first, and
      // ArrowLeft on the first gives -1, which `at` counts from the end.
      const next = labels.at(place % labels.length)!;
      this.bringForward(next);
      next.focus();
    } else if (event.key === 'Enter' || event.key === ' ') labels[index]!.click();
    else return;
    // Other keys have returned by now and keep their usual effect; Space must not scroll the page.
    event.preventDefault();
  }
}
