import { cleanOutsideMarkup, inertHolder, storedMarkupOf } from '@classic/shell/markup/outside';
import type { Id } from '@/lib/mvc';
import { i18nElements } from './elements';

/* A text is shown with marks, links to entities and menus on its pictures, none of which may be saved with it. */

const sources = new WeakMap<Element, string>();

/** What the viewer itself puts into a text. */
const ADDED = '.term-mark, .ontology-link, .picture-with-actions';

/** A text as it came from the server. */
export function sourceOf(element: Element): string {
  if (!sources.has(element)) sources.set(element, storedMarkupOf(element));
  return sources.get(element)!;
}

/** To be called before anything is added to a document's texts. */
export function keepSources(id: Id): void {
  for (const element of [...i18nElements(id, 'summary'), ...i18nElements(id, 'text')]) sourceOf(element);
}

/** Shows a text or a summary that the server answered. It is markup from outside. */
export function showText(element: HTMLElement, markup: string): void {
  const holder = inertHolder(markup);
  cleanOutsideMarkup(holder);
  element.replaceChildren(...holder.childNodes);
  sources.set(element, storedMarkupOf(element));
  element.dataset.emptyContent = String(!element.textContent.trim() && !element.querySelector('img, iframe'));
}

/** A link of a text opens beside the page, and a text brings no look of its own. */
export function initDocLinks(id: Id): void {
  keepSources(id);
  for (const text of i18nElements(id, 'text')) {
    for (const base of text.querySelectorAll('base')) base.remove();
    for (const element of text.querySelectorAll('a, [class]')) {
      if (element.closest(ADDED)) continue;
      if (element.matches('a')) Object.assign(element, { target: '_blank', rel: 'noopener noreferrer' });
      if (!element.matches('[class$="_hl_class"]')) element.removeAttribute('class');
    }
  }
}
