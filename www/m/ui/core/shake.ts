const timers = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>();

/** Shows that something won't close. */
export function shake(element: HTMLElement): void {
  clearTimeout(timers.get(element));
  element.classList.remove('q-animate--scale');
  // Reading the layout lets the animation start again.
  if (element.offsetWidth >= 0) element.classList.add('q-animate--scale');
  timers.set(
    element,
    setTimeout(() => element.classList.remove('q-animate--scale'), 170),
  );
}
