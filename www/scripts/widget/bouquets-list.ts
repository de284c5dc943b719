/* The list that the server draws beside a bouquet picker. Its items tell by their ids and classes what they are. */

const FREE = 'bouquet_listchoice';
const CHOSEN = 'bouquet_listchoice_disabled';
const BOUQUET = '_bouquet_listchoice_';
const BOOKMARK = '_bookmark_listchoice_';

export const canBeChosen = (item: HTMLElement) => item.classList.contains(FREE);

/** A favourite source, of which a bouquet is made when it is chosen. */
export const isBookmark = (item: HTMLElement) => item.id.includes(BOOKMARK);

/** The items for one bouquet, or for any. */
export function itemsIn(node: HTMLElement | undefined, id?: string): HTMLElement[] {
  const items = [...(node?.querySelectorAll<HTMLElement>(`[id*="${BOUQUET}"]`) ?? [])];
  return id ? items.filter((item) => item.id.endsWith(BOUQUET + id)) : items;
}

/** Has the item of a favourite source stand for the bouquet that was made of it. */
export function turnIntoBouquet(item: HTMLElement, bookmarkId: string, id: string): void {
  item.id = item.id.replace(`${BOOKMARK}${bookmarkId}`, () => `${BOUQUET}${id}`);
  item.classList.add('favorite_source');
}

/** Marks the items of the bouquets that are chosen. */
export function markChosen(items: HTMLElement[], isChosen: (id: string) => boolean): void {
  for (const item of items) {
    const chosen = isChosen(item.id.split(BOUQUET).at(-1)!);
    item.classList.toggle(CHOSEN, chosen);
    item.classList.toggle(FREE, !chosen);
    if (item.hasAttribute('aria-pressed')) item.setAttribute('aria-pressed', String(chosen));
  }
}
