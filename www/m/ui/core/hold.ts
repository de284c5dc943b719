import { returnFocusTo } from './returning-focus';

/** Keeps parts of the page as they are until a request has ended: what was sent can't be changed or sent again meanwhile. */
export async function holdFor<T>(request: PromiseLike<T>, parts: Iterable<HTMLElement>): Promise<T> {
  const [held, focused] = [[...parts].filter(({ inert }) => !inert), document.activeElement];
  for (const part of held) part.inert = true;
  try {
    return await request;
  } finally {
    for (const part of held) part.inert = false;
    // What can't be used loses the focus. The user may have gone on elsewhere.
    if (document.activeElement === document.body && focused instanceof HTMLElement) returnFocusTo(focused);
  }
}
