import { all, byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import type { Id } from '@/lib/mvc';

/* How the parts of a document are found in the server's markup. */

export type ContentType = 'title' | 'summary' | 'text' | 'msg';

/** Stands for a document's own language. */
export const OWN_LANGUAGE = 'default';

export const numberOf = (id: Id | undefined) => Number(/\d+/.exec(String(id))?.[0]);

export const isSame = (one: Id | undefined, other: Id | undefined) => numberOf(one) === numberOf(other);

export const isCurrent = (id: Id) => isSame(window.documentViewer?.id, id);

export const rootOf = (id: Id) => byId(`content_${id}`);

/** Ends when the document's fragment leaves the page; it has ended for one that isn't there. */
export function lifeOf(id: Id): Owner {
  const root = rootOf(id);
  return root ? ownerOf(root) : new Owner(AbortSignal.abort());
}

export const elementId = (kind: string, id: Id, lang = OWN_LANGUAGE) =>
  lang === OWN_LANGUAGE ? `${kind}_${id}` : `${kind}_${lang}_${id}`;

/** The field that tells the server about a translation. */
export const langField = (lang = OWN_LANGUAGE) => (lang === OWN_LANGUAGE ? {} : { lang });

export function i18nElements(id: Id, type?: ContentType, lang?: string): HTMLElement[] {
  return all(`[data-i18n][data-article-id="${numberOf(id)}"]`).filter(
    ({ dataset }) => (!type || dataset.contentType === type) && (!lang || dataset.i18n === lang),
  );
}

/** Until the user chooses, it is the language whose title the server's markup shows. */
export function displayedLang(id: Id): string {
  return (
    rootOf(id)?.dataset.shownLang ?? i18nElements(id, 'title').find(isShown)?.dataset.i18n ?? OWN_LANGUAGE
  );
}

export function isEditing(id: Id, only?: ContentType): boolean {
  const types = only ? [only] : (['title', 'summary', 'text'] as const);
  return types.some((type) =>
    i18nElements(id, type, displayedLang(id)).some((element) =>
      type === 'title'
        ? byId(`${element.id}-inplaceeditor`)?.querySelector('.editor_field')
        : byId(`edit_${element.id}`),
    ),
  );
}

/** The server hides by attribute, class or style. */
export const isShown = (element: HTMLElement) =>
  !element.hidden && !element.classList.contains('hidden') && element.style.display !== 'none';

export function setShown(element: Element | null | undefined, shown: boolean): void {
  if (!(element instanceof HTMLElement)) return;
  element.hidden = !shown;
  if (!shown) return;
  element.classList.remove('hidden');
  element.style.removeProperty('display');
}

/** Answers true only the first time that it is asked about an element. */
export function firstTimeTest(): (element: Element) => boolean {
  const seen = new WeakSet<Element>();
  return (element) => !seen.has(element) && Boolean(seen.add(element));
}

/** Calls back once, when an element has left the page. */
export function onRemove(element: Element, callback: () => void): void {
  const observer = new MutationObserver(() => {
    if (element.isConnected) return;
    observer.disconnect();
    callback();
  });
  observer.observe(document, { childList: true, subtree: true });
}
