import { serverHtml } from '@/lib/html';
import { fetchAnswer } from '@classic/shell/io/ask';
import { showFragment } from '@classic/shell/markup/fragments';
import { loadInto, showWaiting } from '@classic/shell/markup/waiting';
import { renewOwner } from '@classic/shell/owner';
import type { Context, Position } from './context';

const findEntry = (left: HTMLElement) => left.querySelector<HTMLElement>('[aria-current="true"]');
const topOf = (element: Element) => element.getBoundingClientRect().top;

/** What was pressed went with the old content: the keyboard goes on from its like in the new one, or from the pane. */
function keepFocus({ left, right }: Context['panes']): void {
  if (document.activeElement !== document.body) return;
  (findEntry(left) ?? right.closest<HTMLElement>('[role="main"]'))?.focus({ preventScroll: true });
}

/** Scrolls a long menu to the entry of the page that is shown: to where it was pressed, if it was. */
function showEntry(left: HTMLElement, pressedAt?: number): void {
  const [entry, unit] = [findEntry(left), left.closest('[role="complementary"]')];
  if (entry && unit) unit.scrollTop += topOf(entry) - (pressedAt ?? topOf(unit) + unit.clientHeight / 2);
}

/** Fills the panes of a context with the server's page for a query, and then gives `onShown` the answer's payload. */
export function loadPanes(
  { panes }: Context,
  query: string,
  position: Position,
  onShown: (payload: object) => void,
): void {
  const pane = panes[position === 'left' ? 'left' : 'right'];
  // In a pane, or in a dialog that was opened there
  const hadFocus = document.activeElement !== document.body;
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
      if (hadFocus) keepFocus(panes);
      onShown(answer.YUIParam);
    } catch (error) {
      // The failure is told in the other pane.
      if (left && !left.hasEnded) panes.left.replaceChildren();
      throw error;
    }
  });
}
