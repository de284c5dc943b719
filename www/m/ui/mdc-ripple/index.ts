const DURATION = 450;

/**
 * Lets an element show ink where it is pressed. The ink of an unbounded one, marked by `mdcRippleIsUnbounded`, is a
 * circle around it; any other ink ends at its edges.
 */
export function addRipple(
  element: HTMLElement,
  unbounded = element.hasAttribute('mdcRippleIsUnbounded'),
): void {
  element.classList.add('mdc-ripple');
  element.classList.toggle('mdc-ripple--unbounded', unbounded);
}

// One listener for all: thousands of list items cost nothing, and none leaves anything behind.
document.addEventListener(
  'pointerdown',
  (event) => {
    const element = (event.target as Element).closest('.mdc-ripple');
    if (!element || element.matches(':disabled, .disabled, [aria-disabled=true]')) return;
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const { left, top, width, height } = element.getBoundingClientRect();
    const center = element.matches('.mdc-ripple--unbounded')
      ? '50% 50%'
      : `${event.clientX - left}px ${event.clientY - top}px`;
    const full = `circle(${Math.ceil(Math.hypot(width, height))}px at ${center})`;
    element.animate(
      [
        { opacity: 0.16, clipPath: `circle(0 at ${center})` },
        { opacity: 0.12, clipPath: full, offset: 0.6 },
        { opacity: 0, clipPath: full },
      ],
      { pseudoElement: '::after', duration: DURATION, easing: 'ease-out' },
    );
  },
  { passive: true },
);
