import { returnFocusTo } from './returning-focus';
import { holdKeys } from './typing';

/** Keeps parts of the page as they are until a request has ended: what was sent can't be changed or sent again meanwhile. */
export async function holdFor<T>(request: PromiseLike<T>, parts: Iterable<HTMLElement>): Promise<T> {
  const [held, focused] = [[...parts].filter(({ inert }) => !inert), document.activeElement];
  const hadFocus = held.some((part) => part.contains(focused));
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
    const place = refused ?? focused;
    const hasStayed = [document.body, focused].includes(document.activeElement);
    if (hasStayed && place instanceof HTMLElement) returnFocusTo(place);
  }
}
