/* A page of boxes: an element "MySpace" that holds columns "MySpace_column". */
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { JsonAnswer } from '@classic/shell/io/answer';
import { change } from '@classic/shell/io/ask';
import { sendInTurn } from '@classic/shell/io/in-turn';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { all, pointInNode, whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { getModuleRight } from '@classic/shell/settings';
import { createSortable } from '@/corvex/components/sortable/create-sortable';
import { SharedBoxMenu, type BoxCommand, type BoxMenu } from './box-menu';
import type { qivSpaceWidget } from './space-widget';

/** What the boxes need of their page. */
export interface BoxPortal {
  boxMenu: BoxMenu;
  addDrag(box: HTMLElement): void;
  pointInNode(point: [number, number], node: Element): boolean;
  /** The ids of the boxes as "1,2|3", column by column; `withNew` names a copy's place "new". */
  getItemsOrder(withNew?: boolean): string;
  replaceItem(answer: JsonAnswer, placeholder: HTMLElement): void;
  /** Boxes have come or gone. */
  updateSpace(): void;
  saveBoxesPosition(): void;
}

const COLUMN = '.MySpace_column';
/**
 * Columns that have their sorting or are about to get it; held weakly, so a discarded column isn't
 * kept alive.
 */
const sortable = new WeakSet<Element>();
type Arrangement = Map<Element, Element[]>;

/** Where the boxes stood before the user moved one. */
let before: Arrangement = new Map();
/** What the server has, as long as it is being told of moves. */
let saved: Arrangement = new Map();
/**
 * `saves` numbers the saves, so that a failed one can tell whether a later one exists; `underWay`
 * counts those that haven't settled.
 */
let saves = 0;
let underWay = 0;

const readArrangement = (): Arrangement =>
  new Map(all(COLUMN).map((column) => [column, [...column.children]]));
const noteArrangement = () => (before = readArrangement());

/**
 * The column is marked before the wait, or a second box added meanwhile would make it sortable
 * twice.
 */
async function makeSortable(column: HTMLElement): Promise<void> {
  sortable.add(column);
  const list = await createSortable(column, {
    group: 'MySpace',
    draggable: '.draggableBox',
    handle: '.MySpaceBox_grip',
    filter: 'button',
    onStart: noteArrangement,
    // Only the column that received the box saves, so a move between two columns isn't sent once
    // for each.
    onSort: ({ to }) => to === column && GlobalPortal.saveBoxesPosition(),
  });
  ownerOf(column).onEnd(() => list.destroy());
}

/**
 * Offers only the moves that are possible now: the top box of the first column gets neither "up"
 * nor "left". The neighbours are read when the menu asks, so the commands hold only for the
 * present arrangement. A move to the side puts the box at the top of the other column.
 */
function movesOf({ node: box }: qivSpaceWidget): BoxCommand[] {
  const column = box?.closest(COLUMN);
  if (!box || !column) return [];
  const [above, below] = [box.previousElementSibling, box.nextElementSibling];
  const [left, right] = [column.previousElementSibling, column.nextElementSibling];
  const move = (key: string, text: BoxCommand['text'], place: () => void): BoxCommand => ({
    key,
    text,
    run() {
      // The arrangement must be noted before the box moves, since a failed save goes back to it.
      // Moving a node can lose the focus, so the menu button gets it again.
      noteArrangement();
      place();
      box.querySelector<HTMLElement>('.MySpace_menu')?.focus();
      GlobalPortal.saveBoxesPosition();
    },
  });
  return [
    above && move('up', htmlLabel('space_move_up'), () => above.before(box)),
    below && move('down', htmlLabel('space_move_down'), () => below.after(box)),
    left && move('left', htmlLabel('space_move_left'), () => left.prepend(box)),
    right && move('right', htmlLabel('space_move_right'), () => right.prepend(box)),
  ].filter((command) => command !== null);
}

export const GlobalPortal: BoxPortal = {
  boxMenu: new SharedBoxMenu(movesOf),
  pointInNode,

  addDrag(box) {
    if (!getModuleRight('space', 'edit')) return;
    const begin = () => {
      // An empty column takes boxes too.
      const columns = box.closest('.MySpace')?.querySelectorAll<HTMLElement>(COLUMN) ?? [];
      for (const column of columns) if (!sortable.has(column)) makeSortable(column).catch(tellFailure);
    };
    // `closest` finds the columns only once the box is in the page.
    whenPresent(box, begin, ownerOf(box).signal);
  },

  getItemsOrder(withNew = false) {
    // An element without an id yields an empty list, which `flatMap` drops. An empty column still
    // counts: boxes 1 and 2 beside an empty column give "1,2|".
    const idOf = (item: Element) =>
      item.getAttribute('item_id') ?? (withNew && item.matches('.new_item') ? 'new' : []);
    return all(COLUMN)
      .map((column) => [...column.children].flatMap(idOf).join(','))
      .join('|');
  },

  replaceItem(answer, placeholder) {
    showFragment(placeholder, asHtml(answer.html));
    placeholder.replaceWith(...placeholder.children);
    this.updateSpace();
  },

  updateSpace() {
    const { boxMenu } = this;
    boxMenu.openers = boxMenu.openers.filter(({ isConnected }) => isConnected);
    if (boxMenu.widget?.owner.hasEnded) boxMenu.widget = undefined;
  },

  saveBoxesPosition() {
    const [positions, arrangement] = [this.getItemsOrder(), readArrangement()];
    // Only the first of several overlapping saves takes the noted arrangement as the server's. Say
    // A becomes B, then C before B is answered: `saved` is A, and B once that save succeeds. If C
    // then fails, the boxes return to B; had both failed, to A.
    if (underWay === 0) saved = before;
    before = new Map();
    underWay += 1;
    const save = ++saves;
    sendInTurn('boxes', () => change('space.saveBoxesPosition', { positions }))
      .then(() => (saved = arrangement))
      .catch((error: unknown) => {
        // What was moved since then is saved with the next order, and this move with it.
        if (save !== saves) return;
        tellFailure(error);
        // `append` moves the boxes that are already in the page, so this restores order and column
        // alike. Boxes removed since then are left out; those added since then end up above the
        // restored ones.
        for (const [column, boxes] of saved) column.append(...boxes.filter(({ isConnected }) => isConnected));
      })
      .finally(() => (underWay -= 1));
  },
};

/** A page may bring its own. */
export const getPortal = (): BoxPortal => window.GlobalPortal ?? GlobalPortal;
