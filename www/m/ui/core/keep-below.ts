const scrolls = (area: Element) =>
  area.scrollHeight > area.clientHeight && /auto|scroll/.test(getComputedStyle(area).overflowY);

function findScrolled(bar: HTMLElement): HTMLElement | null {
  let area = bar.parentElement;
  while (area && !scrolls(area)) area = area.parentElement;
  return area;
}

/**
 * For a bar above a list that changes with what is ticked there: the rows stay under the user's finger. His next tick
 * would hit another one otherwise.
 */
export function keepBelow(bar: HTMLElement, change: () => void): void {
  const area = findScrolled(bar);
  const before = bar.offsetHeight;
  // Some browsers do the same, but not at the very top.
  if (area) area.style.overflowAnchor = 'none';
  change();
  // What has just fitted into its pane may scroll now.
  const scrolled = area ?? findScrolled(bar);
  if (scrolled) scrolled.scrollTop += bar.offsetHeight - before;
  if (area) requestAnimationFrame(() => (area.style.overflowAnchor = ''));
}
