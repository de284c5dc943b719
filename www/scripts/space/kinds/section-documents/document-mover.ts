import { T } from '@classic/shell/labels';
import { Owner } from '@classic/shell/owner';
import { iconButton } from '../../box';

const ID_PREFIX = 15;
const OVER = 'section-documents__target';

export interface Drop {
  docId: string;
  sectionId: string;
  sectionName: string;
  docBlock: HTMLElement | null;
}

export const documentIdOf = (summary: Element) => summary.id.slice(ID_PREFIX);

/** The section of a tree's cell; the root is none. */
function sectionOf(cell: Element) {
  const link = cell.querySelector('a');
  const sectionId = /_(\d+)$/.exec(link?.id ?? '')?.[1];
  if (!link || !sectionId || sectionId === '0') return undefined;
  const name = link.querySelector<HTMLElement>('[data-label]')?.dataset.label;
  return { sectionId, sectionName: name ?? link.textContent.trim() };
}

/**
 * Takes the documents of one list to the sections of one tree: dragged, or, for keyboard and finger, picked up by a
 * button and put down by choosing the section.
 */
export class DocumentMover {
  private readonly titles = new Set<HTMLElement>();
  private cells = new WeakSet<HTMLElement>();
  private drags = new Owner();
  private drops = new Owner();
  private isLocked = true;
  private carried?: HTMLElement;

  constructor(private readonly onDrop: (drop: Drop) => void) {}

  setLocked(isLocked: boolean): void {
    this.isLocked = isLocked;
    this.carry(undefined);
    for (const title of this.titles) title.draggable = !isLocked;
  }

  addDrag(title: HTMLElement): void {
    const { signal } = this.drags;
    const start = ({ dataTransfer }: DragEvent) => {
      if (this.isLocked) return;
      dataTransfer?.setData('text/plain', title.textContent.trim());
      if (dataTransfer) dataTransfer.effectAllowed = 'move';
      this.carry(title);
    };
    this.titles.add(title);
    title.draggable = !this.isLocked;
    title.addEventListener('dragstart', start, { signal });
    title.addEventListener('dragend', () => this.carry(undefined), { signal });
    const button = iconButton('section-documents__move', 'icon-move', T('diff_pick_up_document'), () =>
      this.carry(this.carried === title ? undefined : title),
    );
    button.setAttribute('aria-pressed', 'false');
    title.after(button);
  }

  addDrop(cell: HTMLElement): void {
    if (this.cells.has(cell) || !sectionOf(cell)) return;
    this.cells.add(cell);
    const { signal } = this.drops;
    const over = (event: DragEvent) => {
      if (!this.carried) return;
      event.preventDefault();
      cell.classList.add(OVER);
    };
    const drop = (event: DragEvent) => {
      cell.classList.remove(OVER);
      if (this.putDown(cell)) event.preventDefault();
    };
    cell.addEventListener('dragenter', over, { signal });
    cell.addEventListener('dragover', over, { signal });
    cell.addEventListener('dragleave', () => cell.classList.remove(OVER), { signal });
    cell.addEventListener('drop', drop, { signal });
  }

  /** Whether a document was carried, and goes to that cell's section. */
  putDown(cell: Element | null): boolean {
    const summary = this.carried?.closest('.doc_as_summary');
    const section = cell && sectionOf(cell);
    if (!summary || !section) return false;
    this.carry(undefined);
    this.onDrop({ ...section, docId: documentIdOf(summary), docBlock: summary.closest('.document_block') });
    return true;
  }

  cleanDrags(): void {
    this.carry(undefined);
    this.titles.clear();
    this.drags.end();
    this.drags = new Owner();
  }

  cleanDrops(): void {
    this.cells = new WeakSet();
    this.drops.end();
    this.drops = new Owner();
  }

  /** The style sheet shows from its button which document is carried. */
  private carry(title: HTMLElement | undefined): void {
    this.carried?.nextElementSibling?.setAttribute('aria-pressed', 'false');
    this.carried = title;
    title?.nextElementSibling?.setAttribute('aria-pressed', 'true');
  }
}
