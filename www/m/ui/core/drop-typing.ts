import { holdKeys, isLetter, isTyped } from '@/lib/typing';
import { afterPress } from './refusals';

const PAUSE = 1000;
/** The keys that lead from one button or choice to the next, or back to where the user was writing. */
const CHOOSES = /^(?:Escape|Tab|Arrow\w+|Home|End)$/;
/** Whoever writes presses them between letters, and who has read a question presses them alone, again if nothing happens. */
const PRESSES = /^(?:Enter| )$/;

/** When the user has written in a field last, unless he has turned to something else since. */
let lastLetter = -Infinity;

/** Whoever sends a field by Enter waits for what comes of it. */
const isWritten = (event: KeyboardEvent) =>
  isLetter(event) && isTyped(event) && !(event.key === 'Enter' && event.target instanceof HTMLInputElement);

/** What is pasted or dropped isn't written. */
const WRITES = /^insert(?:Composition)?Text$/;
/** Keys that the next letter follows: it is put together with them, or written in the next field. */
const PRECEDES = /^(?:Shift|CapsLock|Control|Alt|AltGraph|Dead|Tab)$/;

/** A text editor follows each key with an event that holds it: the page doesn't hear the keys themselves from a frame. */
function keyOf(event: Event & { originalEvent?: KeyboardEvent }): KeyboardEvent | undefined {
  if (event instanceof KeyboardEvent) return event;
  return document.activeElement instanceof HTMLIFrameElement ? event.originalEvent : undefined;
}

window.addEventListener(
  'keydown',
  (event) => {
    const key = keyOf(event);
    if (!key || PRECEDES.test(key.key)) return;
    lastLetter = (key === event ? isWritten(key) : isLetter(key)) ? performance.now() : -Infinity;
  },
  true,
);
// The keyboard of a phone doesn't tell its letters, nor do accents that are put together.
window.addEventListener(
  'input',
  (event) => {
    if (event.isTrusted && event instanceof InputEvent && WRITES.test(event.inputType))
      lastLetter = performance.now();
  },
  true,
);
window.addEventListener('pointerdown', () => (lastLetter = -Infinity), true);

/** Comes once the user has pressed no key for a moment, or has turned to something by a press. */
const pauseInTyping = () =>
  new Promise<void>((resolve) => {
    let timer = 0;
    const wait = (event?: KeyboardEvent) => {
      if (event && PRESSES.test(event.key)) return;
      window.clearTimeout(timer);
      // Whoever chooses a button, or closes the question, has seen it.
      timer = window.setTimeout(end, event && CHOOSES.test(event.key) ? 0 : PAUSE);
    };
    const end = () => {
      window.clearTimeout(timer);
      window.removeEventListener('keydown', wait, true);
      window.removeEventListener('pointerdown', end, true);
      resolve();
    };
    window.addEventListener('keydown', wait, true);
    window.addEventListener('pointerdown', end, true);
    wait();
  });

/**
 * For what closes once it is saved, and has given the focus back to the page: whoever writes on at that moment gives the page
 * no commands by his letters.
 */
export function dropTyping(): void {
  if (document.activeElement) void holdKeys(pauseInTyping(), document.activeElement);
}

/**
 * For what opens over the page: letters that are meant for the field below answer no question, and fill in no form. An alert
 * that has waited for a pause comes just when the next word may begin.
 */
export function keepTypingFromAnswering(): void {
  if (performance.now() - lastLetter < 2 * PAUSE)
    void holdKeys(pauseInTyping(), undefined, { inFields: true });
}

/**
 * At once, unless the user is writing: what tells of something that he has left behind would take his letters in the middle of a
 * word. Whoever is in a text editor's frame counts as writing, since only the frame sees his letters.
 */
export function afterTyping(run: () => void): void {
  if (performance.now() - lastLetter >= PAUSE && !(document.activeElement instanceof HTMLIFrameElement))
    return run();
  let timer = 0;
  const listening = new AbortController();
  const end = () => {
    listening.abort();
    afterPress(run);
  };
  const wait = (event?: Event) => {
    window.clearTimeout(timer);
    timer = window.setTimeout(end, event?.type === 'click' ? 0 : PAUSE);
  };
  for (const type of ['keydown', 'input', 'pointerdown', 'click'])
    window.addEventListener(type, wait, { capture: true, signal: listening.signal });
  wait();
}
