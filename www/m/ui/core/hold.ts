import { returnFocusTo } from './returning-focus';

/** Keeps parts of the page as they are until a request has ended: what was sent can't be changed or sent again meanwhile. */
export async function holdFor<T>(request: PromiseLike<T>, parts: Iterable<HTMLElement>): Promise<T> {
  const [held, focused] = [[...parts].filter(({ inert }) => !inert), document.activeElement];
  for (const part of held) Object.assign(part, { inert: true, ariaBusy: 'true' });
  try {
    return await request;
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
