import { dropTyping } from './drop-typing';
import { noteSending, sendGuarded } from './input-guard';
import { keepFromNext, pressedControl, purposeOf } from './refusals';
import { findRefused, followFocus, returnFocusTo } from './returning-focus';
import { holdKeys } from '@/lib/typing';

/** What keeps the focus while it is held, so that the next Tab leads on from it, also in a dialog. */
const KEEPS_FOCUS = 'button, .mdc-switch';

/**
 * Keeps parts of the page as they are until a request has ended: what was sent can't be changed or sent again meanwhile.
 * Whoever leaves an editor is told that what he has changed there is being saved, if all of it stands in these parts and
 * the request `isSave`: a preview, or a deletion beside it, saves nothing of it.
 */
export async function holdFor<T>(
  request: PromiseLike<T>,
  parts: Iterable<HTMLElement>,
  { isSave = true } = {},
): Promise<T> {
  const all = [...parts];
  const endSending = noteSending(isSave ? all : []);
  const held = all.filter(({ dataset, inert }) => !inert && !('held' in dataset));
  const purposes = held.map(purposeOf);
  const focused = document.activeElement;
  // A menu gives the focus back to its button a moment after it has been used: what it deletes may be gone by then.
  const isInMenu = focused?.closest('[role="menu"]');
  const findFocus = followFocus((isInMenu && held.at(-1)) || (focused as HTMLElement | null));
  const around = held.find((part) => part.contains(focused));
  for (const part of held) {
    Object.assign(part, { inert: !part.matches(KEEPS_FOCUS), ariaBusy: 'true' });
    part.dataset.held = '';
  }
  // The browser does so only when it draws the page, and letters that are typed until then would be commands.
  if (around?.inert) (focused as HTMLElement).blur();
  // A press on it would go through to what it stands on, such as a card that opens.
  let isPressingOn = false;
  const dropPress = (event: MouseEvent) => {
    if (!held.some((part) => isOn(part, event))) return;
    isPressingOn = true;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  window.addEventListener('click', dropPress, true);
  // It would also give the focus to what lies around: letters that are typed then would be commands.
  let isPressed = false;
  const dropFocus = (event: MouseEvent) => {
    if (!held.some((part) => part.inert && isOn(part, event))) return;
    event.preventDefault();
    (document.activeElement as HTMLElement).blur();
    isPressed = true;
    holdKeys(request, document.body).catch(() => {});
  };
  window.addEventListener('mousedown', dropFocus, true);
  let hasFailed = true;
  try {
    // Whoever types on there has lost the focus to the page, which would take his letters for its commands.
    const answer = await (around ? holdKeys(request, around.inert ? document.body : focused!) : request);
    hasFailed = false;
    return answer;
  } finally {
    endSending(hasFailed);
    window.removeEventListener('click', dropPress, true);
    window.removeEventListener('mousedown', dropFocus, true);
    keepFromNext(held, isPressingOn ? purposes : undefined);
    for (const part of held) {
      Object.assign(part, { inert: false, ariaBusy: null });
      delete part.dataset.held;
    }
    const spot = findFocus();
    // What can't be used loses the focus, which belongs to a refused field now. The user may have gone on elsewhere.
    const refused = held.map(findRefused).find(Boolean);
    // Only a failure has to be seen: he may have scrolled on.
    if ([document.body, focused].includes(document.activeElement)) {
      returnFocusTo(refused ?? spot, { preventScroll: !hasFailed });
      // He may still be typing, and the focus be on a button.
      if (isPressed) dropTyping();
      // The reason may stand below other fields of the same group.
      if (hasFailed) refused?.closest('.has-error')?.scrollIntoView?.({ block: 'nearest' });
    }
  }
}

function isOn(part: HTMLElement, { clientX, clientY, target }: MouseEvent): boolean {
  if (part.contains(target as Node)) return true;
  if (!(target as Node).contains(part)) return false;
  const { left, right, top, bottom } = part.getBoundingClientRect();
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}

export function pressedControls(): HTMLElement[] {
  const control = pressedControl();
  return control ? [control] : [];
}

/** For what such a control saves: a page loaded anew meanwhile would show the state before. */
export const holdPressed = <T>(saving: PromiseLike<T>): Promise<T> =>
  holdFor(sendGuarded(saving), pressedControls());
