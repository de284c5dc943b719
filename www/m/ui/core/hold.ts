import { lastPressed } from './refusals';
import { noteSpot, returnFocusTo } from './returning-focus';
import { holdKeys } from './typing';

/** Keeps parts of the page as they are until a request has ended: what was sent can't be changed or sent again meanwhile. */
export async function holdFor<T>(request: PromiseLike<T>, parts: Iterable<HTMLElement>): Promise<T> {
  const [held, focused] = [[...parts].filter(({ inert }) => !inert), document.activeElement];
  const hadFocus = held.some((part) => part.contains(focused));
  const spot = noteSpot(focused as HTMLElement | null);
  for (const part of held) Object.assign(part, { inert: true, ariaBusy: 'true' });
  try {
    // Whoever types on there has lost the focus to the page, which would take his letters for its commands.
    return await (hadFocus ? holdKeys(request, document.body) : request);
  } finally {
    for (const part of held) Object.assign(part, { inert: false, ariaBusy: null });
    // What can't be used loses the focus, which belongs to a refused field now. The user may have gone on elsewhere.
    const refused = held
      .map((part) => part.querySelector<HTMLElement>('[aria-invalid="true"]'))
      .find(Boolean);
    if ([document.body, focused].includes(document.activeElement)) returnFocusTo(refused ?? spot());
  }
}

/** Holds what the user has asked by: a button, or a switch or choice that is saved at once. */
export function holdPressed<T>(request: PromiseLike<T>): Promise<T> {
  const control = lastPressed()?.closest<HTMLElement>('button, .mdc-switch, select');
  return holdFor(request, control ? [control] : []);
}
