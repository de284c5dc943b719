/**
 * For a drawing within a page. The wheel scrolls the page; with the control key, as a pinch on a touch pad comes, it zooms.
 * A single finger scrolls the page until it has tapped the drawing.
 */
export function letPageScroll(holder: HTMLElement, signal: AbortSignal): void {
  const options = { capture: true, passive: true, signal };
  let isEntered = false;
  holder.addEventListener(
    'wheel',
    (event) => event.ctrlKey || event.metaKey || event.stopPropagation(),
    options,
  );
  holder.addEventListener(
    'touchstart',
    (event) => isEntered || event.touches.length > 1 || event.stopPropagation(),
    options,
  );
  holder.addEventListener('click', () => (isEntered = true), options);
  document.addEventListener(
    'pointerdown',
    (event) => (isEntered &&= event.composedPath().includes(holder)),
    options,
  );
}
