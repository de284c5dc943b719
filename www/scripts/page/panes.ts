import { serverHtml } from '@/lib/html';
import { noteSurroundings, opensKeyboard, returnFocusTo } from '@/ui/core/returning-focus';
import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isMissing } from '@classic/shell/io/failure';
import { readQuery } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { disarmHandlers } from '@classic/shell/markup/handlers';
import { loadInto, showFailure, showPageWaiting, showWaiting } from '@classic/shell/markup/waiting';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { renewOwner } from '@classic/shell/owner';
import { sidesOf, type Context, type Position } from './context';
import { setCurrentModule } from './registry';

const findEntry = (left: HTMLElement) => left.querySelector<HTMLElement>('[aria-current="true"]');
const topOf = (element: Element) => element.getBoundingClientRect().top;

interface Spot {
  /** Of the page. */
  title?: string;
  find: ReturnType<typeof noteSurroundings>;
}

/** Where the keyboard was last in the right pane, unless it has gone to the left one since. */
const spots = new WeakMap<Element, Spot | undefined>();

function followSpot({ left, right }: Context['panes']): void {
  if (spots.has(right)) return;
  spots.set(right, undefined);
  right.addEventListener('focusin', ({ target }) =>
    spots.set(right, { title: titleOf(right), find: noteSurroundings(target as HTMLElement) }),
  );
  left.addEventListener('focusin', () => spots.set(right, undefined));
}

const titleOf = (pane: Element) => pane.querySelector('h1, [role="heading"]')?.textContent;

/**
 * What was pressed went with the old content: the keyboard goes on from what has taken its place, from the entry of the
 * new page, or from the pane.
 */
function keepFocus({ left, right }: Context['panes'], spot?: Spot): void {
  if (document.activeElement !== document.body) return;
  const found = spot?.title === titleOf(right) ? spot?.find() : undefined;
  const next = found && !opensKeyboard(found) ? found : findEntry(left);
  returnFocusTo(next ?? right.closest<HTMLElement>('[role="main"]'), { preventScroll: true });
}

/** Scrolls a long menu to the entry of the page that is shown: to where it was pressed, if it was. */
function showEntry(left: HTMLElement, pressedAt?: number): void {
  const [entry, unit] = [findEntry(left), left.closest('[role="complementary"]')];
  if (entry && unit) unit.scrollTop += topOf(entry) - (pressedAt ?? topOf(unit) + unit.clientHeight / 2);
}

/**
 * Shows the lists that the server has marked in the panes as they are now. All around them stays: a form, and what is half
 * typed there.
 */
export async function renewLists(context: Context): Promise<void> {
  const { panes, params, splitted } = context;
  const lists = sidesOf('both').flatMap((side) => [...panes[side].querySelectorAll('[data-followed]')]);
  const main = lists.at(-1);
  if (!main) return;
  const { signal } = renewOwner(main);
  const draw = (show: () => void) => {
    const findFocused = noteSurroundings(document.activeElement as HTMLElement | null);
    show();
    if (document.activeElement === document.body) returnFocusTo(findFocused(), { preventScroll: true });
  };
  const hideWaiting = showPageWaiting();
  // The answer then waits for the way back.
  hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, hideWaiting, signal);
  try {
    const answer = await fetchAnswer('mod.php?', `pos=${splitted ? 'both' : 'right'}&${params}`, { signal });
    const { content } = Object.assign(document.createElement('template'), {
      innerHTML: disarmHandlers([answer.left, answer.right, answer.html].join('')),
    });
    draw(() => {
      for (const list of lists) {
        const present = content.querySelector(`[id="${list.id}"]`);
        if (present) showFragment(list, serverHtml(present.innerHTML));
      }
    });
  } catch (error) {
    if (signal.aborted) return;
    draw(() => showFailure(main, describeFailure(error), () => void renewLists(context)));
  } finally {
    hideWaiting();
  }
}

/** Fills the panes of a context with the server's page for a query, and then gives `onShown` the answer's payload. */
export function loadPanes(
  { panes }: Context,
  query: string,
  position: Position,
  onShown: (payload: object) => void,
): void {
  const pane = panes[position === 'left' ? 'left' : 'right'];
  followSpot(panes);
  const spot = spots.get(panes.right);
  // In a pane, or in a dialog that was opened there. A button that is disabled meanwhile has lost it.
  const hadFocus = spot !== undefined || document.activeElement !== document.body;
  const pressed = panes.left.querySelector('[aria-current]:focus');
  const pressedAt = pressed ? topOf(pressed) : undefined;
  void loadInto(pane, async ({ signal }) => {
    const left = position === 'both' ? renewOwner(panes.left) : undefined;
    if (left) showWaiting(panes.left);
    try {
      const answer = await fetchAnswer('mod.php?', `pos=${position}&${query}`, { signal });
      if (left && !left.hasEnded) {
        showFragment(panes.left, serverHtml(answer.left ?? ''));
        showEntry(panes.left, pressedAt);
      }
      showFragment(pane, serverHtml((left ? answer.right : answer.html) ?? ''));
      if (hadFocus) keepFocus(panes, spot);
      onShown(answer.YUIParam);
    } catch (error) {
      // The failure is told in the other pane.
      if (left && !left.hasEnded) panes.left.replaceChildren();
      const { mod } = readQuery(query);
      if (signal.aborted || !isMissing(error) || query === `mod=${mod}`) throw error;
      showFailure(pane, describeFailure(error), () => setCurrentModule({ mod }), T('main_overview'));
    }
  });
}
