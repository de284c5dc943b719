import InputGuard, { sendGuarded } from './input-guard';
import { pressedControl } from './last-press';
import { dropSecondClick } from './double-click';
import { findRefused, followFocus, returnFocusTo } from './returning-focus';

/** What keeps the focus while it is held, so that the next Tab leads on from it, also in a dialog. */
const BUTTON = 'button, .mdc-switch';

/** Switches a part off until the answer is called. */
function hold(part: HTMLElement): () => void {
  const drop = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const isButton = part.matches(BUTTON);
  const [inert, ariaDisabled] = [!isButton, isButton ? 'true' : null];
  Object.assign(part, { inert, ariaDisabled, ariaBusy: 'true' }).dataset.held = '';
  if (isButton) part.addEventListener('click', drop, true);
  return () => {
    Object.assign(part, { inert: false, ariaDisabled: null, ariaBusy: null });
    delete part.dataset.held;
    part.removeEventListener('click', drop, true);
  };
}

/**
 * Switches parts of the page off until a request has ended: what was sent can't be changed or sent again meanwhile, and the
 * ways out of its editor wait for the answer. The focus then goes to the refused field, or back to where it was.
 */
export async function holdFor<T>(request: PromiseLike<T>, parts: Iterable<HTMLElement>): Promise<T> {
  const held = [...parts].filter(({ dataset, inert }) => !inert && !('held' in dataset));
  for (const guard of new Set(held.map(InputGuard.around))) guard?.send(request);
  const focused = document.activeElement as HTMLElement | null;
  // A menu gives the focus back to its button a moment after it has been used: what it deletes may be gone by then.
  const findFocus = followFocus((focused?.closest('[role="menu"]') && held.at(-1)) || focused);
  const releases = held.map(hold);
  let hasFailed = true;
  try {
    const answer = await request;
    hasFailed = false;
    return answer;
  } finally {
    for (const release of releases) release();
    // The next row of a list has come below the pointer.
    if (held.some(({ isConnected }) => !isConnected)) dropSecondClick();
    const spot = findFocus();
    // What can't be used loses the focus, which belongs to a refused field now. The user may have gone on elsewhere.
    if ([document.body, focused].includes(document.activeElement as HTMLElement)) {
      const refused = held.map(findRefused).find(Boolean);
      // Only a failure has to be seen: the page may have been scrolled on.
      returnFocusTo(refused ?? spot, { preventScroll: !hasFailed });
      // The reason may stand below other fields of the same group.
      if (hasFailed) refused?.closest('.has-error')?.scrollIntoView?.({ block: 'nearest' });
    }
  }
}

export function pressedControls(): HTMLElement[] {
  const control = pressedControl();
  return control ? [control] : [];
}

/** For what such a control saves: a page loaded anew meanwhile would show the state before. */
export const holdPressed = <T>(saving: PromiseLike<T>): Promise<T> =>
  holdFor(sendGuarded(saving), pressedControls());
