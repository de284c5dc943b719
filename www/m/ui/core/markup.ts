import { cleanHtml, Html } from '@/lib/html';

/** What a caller wants to see inside a widget. A text is markup, out of which goes whatever could run. */
export type Markup = string | Html | Element | null | undefined;

export function showMarkup(place: Element, content: Markup): void {
  if (content instanceof Element) place.replaceChildren(content);
  else place.innerHTML = (content instanceof Html ? content : cleanHtml(content)).text;
}
