const scrolls = (area: Element) =>
  area.scrollHeight > area.clientHeight && /auto|scroll/.test(getComputedStyle(area).overflowY);

/**
 * For a bar above a list that changes with what is ticked there: the rows stay under the user's finger. His next tick
 * would hit another one otherwise.
 */
export function keepBelow(bar: HTMLElement, change: () => void): void {
  let area = bar.parentElement;
  while (area && !scrolls(area)) area = area.parentElement;
  const before = bar.offsetHeight;
  // Some browsers do the same, but not at the very top.
  if (area) area.style.overflowAnchor = 'none';
  change();
  if (!area) return;
  area.scrollTop += bar.offsetHeight - before;
  requestAnimationFrame(() => (area.style.overflowAnchor = ''));
}
