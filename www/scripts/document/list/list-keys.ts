import type { Subscription } from '@classic/shell/hub';
import { Owner } from '@classic/shell/owner';
import { isPreventedTarget } from '@classic/document/viewer-keys';

/** What moves its own focus or text by the same keys. A ticked box has no use for them. */
const BUSY = `input:not([type="checkbox"]), textarea, select, audio, video, :is([role="tree"], [role="listbox"],
  [role="separator"], [role="radiogroup"], [popover]), .bridged-cover`;

/** Hears the keys that are meant for a list, as long as that is in sight. */
export function listenToListKeys(
  list: Owner,
  isInSight: () => boolean,
  run: (event: KeyboardEvent) => void,
): Subscription {
  const owner = new Owner(list.signal);
  const listener = (event: KeyboardEvent) => {
    const isBusy = event.target instanceof Element && event.target.closest(BUSY);
    if (!isBusy && !event.defaultPrevented && !isPreventedTarget(event) && isInSight()) run(event);
  };
  document.addEventListener('keydown', listener, { signal: owner.signal });
  return { detach: () => owner.end() };
}
