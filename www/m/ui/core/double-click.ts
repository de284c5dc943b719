/** In milliseconds. */
const DOUBLE_CLICK = 400;
let lastChange = -Infinity;

/**
 * Call it when something else has come below the pointer: a dialog has opened or closed, a row has left its list. The second
 * click of a double click isn't meant for that, and does nothing.
 */
export const dropSecondClick = (): void => void (lastChange = performance.now());

function drop(event: MouseEvent): void {
  const isSecond = event.detail > 1 && performance.now() - lastChange < DOUBLE_CLICK;
  if (!isSecond) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
// The press alone would take the focus.
for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, drop, true);
