/** An element that the start page's markup holds. */
export function find<Found extends HTMLElement = HTMLElement>(
  selector: string,
  within: ParentNode = document,
): Found {
  const found = within.querySelector<Found>(selector);
  if (!found) throw new Error(`The page has no "${selector}"`);
  return found;
}

/** A new element from one of the page's templates. */
export function fromTemplate(id: string): HTMLElement {
  return document.importNode(find('*', find<HTMLTemplateElement>(`#${id}`).content), true);
}
