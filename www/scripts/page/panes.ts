import { serverHtml } from '@/lib/html';
import { fetchAnswer } from '../shell/io/ask';
import { showFragment } from '../shell/markup/fragments';
import { loadInto, showWaiting } from '../shell/markup/waiting';
import { renewOwner } from '../shell/owner';
import type { Context, Position } from './context';

/** What was pressed went with the old content: the keyboard goes on from its like in the new one, or from the pane. */
function keepFocus({ left, right }: Context['panes']): void {
  if (document.activeElement !== document.body) return;
  const entry = left.querySelector<HTMLElement>('[aria-current="true"]');
  (entry ?? right.closest<HTMLElement>('[role="main"]'))?.focus({ preventScroll: true });
}

/** Fills the panes of a context with the server's page for a query, and then gives `onShown` the answer's payload. */
export function loadPanes(
  { panes }: Context,
  query: string,
  position: Position,
  onShown: (payload: object) => void,
): void {
  const pane = panes[position === 'left' ? 'left' : 'right'];
  const hadFocus = Object.values(panes).some((side) => side.contains(document.activeElement));
  void loadInto(pane, async ({ signal }) => {
    const left = position === 'both' ? renewOwner(panes.left) : undefined;
    if (left) showWaiting(panes.left);
    try {
      const answer = await fetchAnswer('mod.php?', `pos=${position}&${query}`, { signal });
      if (left && !left.hasEnded) showFragment(panes.left, serverHtml(answer.left ?? ''));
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
