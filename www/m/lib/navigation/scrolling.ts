import { noteStep } from './steps';

const SAVING_DELAY = 150;
/** How long a page may take to reach its full height: its parts may ask a slow server several times in a row. */
const WAITING_TIME = 10_000;
const USER_EVENTS = ['wheel', 'touchstart', 'keydown', 'mousedown'];

interface Place {
  scrollTop?: number;
}

const placeOf = (state: unknown) => (state as Place | null)?.scrollTop;

let isFollowing = false;
let timer: number | undefined;
let returningTo: number | undefined;
let area: HTMLElement | undefined;

/** Inside a classic page the states scroll in an element. Without one it is the window again. */
export function setScrollingArea(element?: HTMLElement): void {
  area = element;
}

export const getScrollTop = () => area?.scrollTop ?? window.scrollY;

/**
 * Keeps with each entry of the browser's history how far its page was scrolled. The browser would restore it itself,
 * but before the views are there.
 */
export function followScrolling(): void {
  isFollowing = true;
  window.history.scrollRestoration = 'manual';
  returningTo = placeOf(window.history.state);
  window.addEventListener('popstate', ({ state }) => {
    window.clearTimeout(timer);
    returningTo = placeOf(state);
  });
  window.addEventListener(
    'scroll',
    () => {
      window.clearTimeout(timer);
      timer = window.setTimeout(() => saveScrolling(), SAVING_DELAY);
    },
    { passive: true },
  );
}

/** Saves the scrolling position at once, before other views take the place of those that show. */
export function saveScrolling(scrollTop = window.scrollY): void {
  if (!isFollowing) return;
  window.clearTimeout(timer);
  noteStep({ scrollTop });
}

/** The scrolling position of the page to which the browser has just gone back. It is given once. */
export function takeReturnPlace(): number | undefined {
  const place = returningTo;
  returningTo = undefined;
  return place;
}

let holding: number | undefined;
let held = document.documentElement;

function release(): void {
  window.clearTimeout(holding);
  held.style.overflowAnchor = '';
  held.style.removeProperty('--far-away');
  for (const name of USER_EVENTS) window.removeEventListener(name, releaseSoon);
}

/** Waits for the next frame: Chromium crashes when a pressed element loses its layout during the press. */
function releaseSoon(): void {
  const current = holding;
  requestAnimationFrame(() => {
    if (holding === current) release();
  });
}

/**
 * Scrolls to where the user has left the page. Until he scrolls himself, the browser may not move the page on when parts
 * arrive above that place: they were there before, too.
 */
export function returnToPlace(top: number, scrolled = area, patience = WAITING_TIME): void {
  release();
  held = scrolled ?? document.documentElement;
  held.style.overflowAnchor = 'none';
  // Parts out of sight have a guessed height until they are drawn, which would shift the position.
  held.style.setProperty('--far-away', 'visible');
  for (const name of USER_EVENTS) window.addEventListener(name, releaseSoon, { passive: true });
  holding = window.setTimeout(release, patience);
  scrollToPlace(top, scrolled, patience);
}

/** Scrolls to a place, and again while the page still grows, until the user takes over. */
export function scrollToPlace(top: number, scrolled = area, patience = WAITING_TIME): void {
  const reach = () => {
    if (scrolled) scrolled.scrollTop = top;
    else window.scrollTo(0, top);
    return (scrolled?.scrollTop ?? window.scrollY) >= top - 1;
  };
  if (reach()) return;
  const observer = new ResizeObserver(() => reach() && stop());
  const stop = () => {
    observer.disconnect();
    for (const name of USER_EVENTS) window.removeEventListener(name, stop);
  };
  for (const name of USER_EVENTS) window.addEventListener(name, stop, { passive: true });
  window.setTimeout(stop, patience);
  for (const content of scrolled?.children ?? [document.body]) observer.observe(content);
}

/** Brings the element that a selector finds to the top, or that far below it. */
export function scrollToAnchor(anchor: string, offset = 0): void {
  const top = (area ?? document).querySelector(anchor)?.getBoundingClientRect().top;
  if (top === undefined) return;
  scrollToPlace(top - (area?.getBoundingClientRect().top ?? 0) + getScrollTop() - offset);
}
