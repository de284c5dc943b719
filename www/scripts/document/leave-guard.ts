import { T } from '@classic/shell/labels';
import { TMP } from '@classic/shell/page-state';

declare global {
  interface Window {
    /** Above 0 while leaving is questioned. The server's pages set both when they open a frame themselves. */
    openingOriginalFrame: number;
    timerOriginalFrame?: ReturnType<typeof setTimeout>;
  }
}

const GUARD_TIME = 15_000;

function askBeforeLeaving(event: BeforeUnloadEvent): void {
  if (TMP.openingOriginalFrame <= 0) return;
  // Browsers ask nothing once this listener is gone: the timer takes it away.
  TMP.openingOriginalFrame = 0;
  event.preventDefault();
  event.returnValue = T('iframeredirect');
}

Object.defineProperty(window, 'openingOriginalFrame', {
  configurable: true,
  get: () => TMP.openingOriginalFrame,
  set(value: number) {
    TMP.openingOriginalFrame = value;
    if (value > 0) window.addEventListener('beforeunload', askBeforeLeaving);
    else window.removeEventListener('beforeunload', askBeforeLeaving);
  },
});

/** A page that has just opened in a frame may try to take the place of ours: the user is asked first. */
export function armLeaveGuard(): void {
  window.openingOriginalFrame = 1;
  clearTimeout(window.timerOriginalFrame);
  window.timerOriginalFrame = setTimeout(() => (window.openingOriginalFrame = 0), GUARD_TIME);
}
