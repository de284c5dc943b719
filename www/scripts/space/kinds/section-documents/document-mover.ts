import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { Owner } from '@classic/shell/owner';
import { dragFrom, type Drag } from '@classic/widget/pointer-drag';
import { html } from '@/lib/html';
import { moveTo } from '@/ui/core/drag';

export const CELL = '.qiv-tree__cell';

const ID_PREFIX = 15;
const OVER = 'section-documents__target';
/** Between the pointer and the title that follows it. */
const GAP = 12;
const SCROLL = { edge: 30, pace: 50, step: 24 };

export interface DropHit {
  /** The document's title. */
  drag: HTMLElement;
  /** The section's cell. */
  drop: HTMLElement;
}

export const documentIdOf = (summary: Element) => summary.id.slice(ID_PREFIX);

/** The section of a tree's cell; the root is none. */
export function sectionOf(cell: Element) {
  const link = cell.querySelector('a');
  const id = /_(\d+)$/.exec(link?.id ?? '')?.[1];
  if (!link || !id || id === '0') return undefined;
  return {
    id,
    name: link.querySelector<HTMLElement>('[data-label]')?.dataset.label ?? link.textContent.trim(),
  };
}

/** What scrolls a widget: a pane of the classic page, or the portal's page. */
function scrollNodeOf({ parentElement: box }: Element): Element {
  if (!box) return document.documentElement;
  const scrolls = box.scrollHeight > box.clientHeight && /auto|scroll/.test(getComputedStyle(box).overflowY);
  return scrolls ? box : scrollNodeOf(box);
}

function scrollNearEdge(box: Element, pointerY: number): void {
  const { top, bottom } =
    box === document.documentElement ? { top: 0, bottom: window.innerHeight } : box.getBoundingClientRect();
  const direction = Number(pointerY > bottom - SCROLL.edge) - Number(pointerY < top + SCROLL.edge);
  if (direction) box.scrollBy({ top: direction * SCROLL.step, behavior: 'instant' });
}

/**
 * Takes the documents of one list to the sections of one tree. A title is dragged, by a finger at its button; a
 * press on that button picks it up, and choosing a section puts it down.
 */
export class DocumentMover {
  /** The titles, with their buttons. */
  private readonly drags = new Map<HTMLElement, HTMLElement>();
  private readonly drops = new Set<Element>();
  private listening = new Owner();
  private isLocked = true;
  private carried?: { title: HTMLElement; owner: Owner };

  constructor(private readonly onDropHit: (hit: DropHit) => void) {}

  get hasDrops(): boolean {
    return this.drops.size > 0;
  }

  setLocked(isLocked: boolean): void {
    this.isLocked = isLocked;
    this.carried?.owner.end();
    for (const [title, button] of this.drags) this.showLock(title, button);
  }

  addDrag(title: HTMLElement): void {
    const { signal } = this.listening;
    const button = createIconButton(
      'icon-move',
      T('diff_pick_up_document'),
      () => (this.carried?.title === title ? this.carried.owner.end() : this.pickUp(title, button)),
      'section-documents__move',
    );
    const press = (down: PointerEvent) => {
      // On the title, a finger scrolls the list.
      const scrolls = down.pointerType === 'touch' && down.currentTarget === title;
      if (this.isLocked || down.button !== 0 || scrolls) return;
      dragFrom(down, title, (owner) => this.onDragStart(title, owner));
    };
    for (const handle of [title, button]) handle.addEventListener('pointerdown', press, { signal });
    // The browser would drag the title's link in our place.
    title.addEventListener('dragstart', (event) => this.isLocked || event.preventDefault(), { signal });
    button.setAttribute('aria-pressed', 'false');
    title.after(button);
    this.drags.set(title, button);
    this.showLock(title, button);
  }

  addDrop(cell: HTMLElement): void {
    if (sectionOf(cell)) this.drops.add(cell);
  }

  /** Whether a document was carried, and goes to the section at that place. */
  putDown(place: EventTarget | null): boolean {
    const [carried, drop] = [this.carried, this.dropAt(place)];
    if (!carried || !drop) return false;
    carried.owner.end();
    this.drags.get(carried.title)?.focus({ preventScroll: true });
    this.onDropHit({ drag: carried.title, drop });
    return true;
  }

  cleanDrags(): void {
    this.carried?.owner.end();
    this.drags.clear();
    this.listening.end();
    this.listening = new Owner();
  }

  cleanDrops(): void {
    this.drops.clear();
  }

  private showLock(title: HTMLElement, button: HTMLElement): void {
    title.classList.toggle('section-documents__movable', !this.isLocked);
    button.hidden = this.isLocked;
  }

  private dropAt(place: EventTarget | null): HTMLElement | undefined {
    const cell = place instanceof Element && place.closest('.tree__row')?.querySelector<HTMLElement>(CELL);
    return cell && this.drops.has(cell) ? cell : undefined;
  }

  /** Until the owner ends. The style sheet shows from its button which document is carried. */
  private carry(title: HTMLElement, owner: Owner): void {
    const button = this.drags.get(title);
    this.carried?.owner.end();
    this.carried = { title, owner };
    button?.setAttribute('aria-pressed', 'true');
    owner.onEnd(() => {
      this.carried = undefined;
      button?.setAttribute('aria-pressed', 'false');
    });
  }

  /** The focus goes to the sections, and comes back on Escape. */
  private pickUp(title: HTMLElement, button: HTMLElement): void {
    const owner = new Owner();
    const tree = [...this.drops].find((cell) => cell.isConnected)?.closest<HTMLElement>('[role="tree"]');
    const giveUp = ({ key }: KeyboardEvent) => {
      if (key !== 'Escape') return;
      owner.end();
      button.focus();
    };
    this.carry(title, owner);
    tree?.addEventListener('keydown', giveUp, { signal: owner.signal });
    tree?.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
  }

  private onDragStart(title: HTMLElement, owner: Owner): Drag {
    const proxy = createNode(html`<div class="section-documents__proxy on-dark">${title.textContent}</div>`);
    const scrollNode = scrollNodeOf(title);
    let pointerY = 0;
    let over: HTMLElement | undefined;
    const timer = setInterval(() => scrollNearEdge(scrollNode, pointerY), SCROLL.pace);
    this.carry(title, owner);
    document.body.append(proxy);
    owner.onEnd(() => {
      clearInterval(timer);
      proxy.remove();
      over?.classList.remove(OVER);
    });
    return {
      move: ({ clientX, clientY, target }) => {
        pointerY = clientY;
        moveTo(proxy, { left: clientX + GAP, top: clientY + GAP });
        over?.classList.remove(OVER);
        over = this.dropAt(target);
        over?.classList.add(OVER);
      },
      drop: ({ target }) => void this.putDown(target),
    };
  }
}
