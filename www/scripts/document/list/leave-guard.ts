import { T } from '@classic/shell/labels';
import { TMP } from '@classic/shell/page-state';

const GUARD_TIME = 15_000;
let timer: ReturnType<typeof setTimeout> | undefined;

function askBeforeLeaving(event: BeforeUnloadEvent): void {
  if (TMP.openingOriginalFrame <= 0) return;
  TMP.openingOriginalFrame = 0;
  event.preventDefault();
  event.returnValue = T('iframeredirect');
}

/** A page that has just opened in a frame may try to take the place of ours: the user is asked first. */
export function armLeaveGuard(): void {
  TMP.openingOriginalFrame = 1;
  window.addEventListener('beforeunload', askBeforeLeaving);
  clearTimeout(timer);
  timer = setTimeout(() => {
    TMP.openingOriginalFrame = 0;
    window.removeEventListener('beforeunload', askBeforeLeaving);
  }, GUARD_TIME);
}
