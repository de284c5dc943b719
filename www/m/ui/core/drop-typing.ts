import { holdKeys, isLetter, isTyped } from '@/lib/typing';
import { afterPress } from './refusals';

const PAUSE = 1000;
/** The keys that lead from one button or choice to the next, or back to where the user was writing. */
const CHOOSES = /^(?:Escape|Tab|Arrow\w+|Home|End)$/;

/** When the user has written in a field last, unless he has turned to something else since. */
let lastLetter = -PAUSE;

/** Whoever sends a field by Enter waits for what comes of it. */
const isWritten = (event: KeyboardEvent) =>
  isLetter(event) && isTyped(event) && !(event.key === 'Enter' && event.target instanceof HTMLInputElement);

/** What is pasted or dropped isn't written. */
const WRITES = /^insert(?:Composition)?Text$/;
/** Keys that are held for the next letter. */
const HOLDS = /^(?:Shift|CapsLock|Control|Alt|AltGraph)$/;

window.addEventListener(
  'keydown',
  (event) => {
    // The text editor follows each key with an event that names none.
    if (event instanceof KeyboardEvent && !HOLDS.test(event.key))
      lastLetter = isWritten(event) ? performance.now() : -PAUSE;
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
window.addEventListener('pointerdown', () => (lastLetter = -PAUSE), true);

/** Comes once the user has pressed no key for a moment, or has turned to something by a press. */
const pauseInTyping = () =>
  new Promise<void>((resolve) => {
    let timer = 0;
    const wait = (event?: KeyboardEvent) => {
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

/** For what opens over the page: letters that are meant for the field below answer no question, and fill in no form. */
export function keepTypingFromAnswering(): void {
  if (performance.now() - lastLetter < PAUSE) void holdKeys(pauseInTyping(), undefined, { inFields: true });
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
