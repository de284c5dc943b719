import { holdKeys } from './typing';

const PAUSE = 1000;

/** Comes once the user has pressed no key for a moment. */
const pauseInTyping = () =>
  new Promise<void>((resolve) => {
    let timer = 0;
    const wait = () => {
      window.clearTimeout(timer);
      timer = window.setTimeout(end, PAUSE);
    };
    const end = () => {
      window.removeEventListener('keydown', wait, true);
      resolve();
    };
    window.addEventListener('keydown', wait, true);
    wait();
  });

/**
 * For what closes once it is saved, and has given the focus back to the page: whoever writes on at that moment gives the page
 * no commands by his letters.
 */
export function dropTyping(): void {
  if (document.activeElement) void holdKeys(pauseInTyping(), document.activeElement);
}
