import type { Subscription } from '@classic/shell/hub';
import { Owner } from '@classic/shell/owner';
import { isPreventedTarget } from '@classic/document/viewer-keys';
import { isTyped } from '@/lib/typing';

/** What moves its own focus by the same keys. */
const BUSY = `audio, video, [role="tree"], [role="listbox"], [role="separator"], [role="radiogroup"], .bridged-cover`;

/** Hears the keys that are meant for a list, as long as that is in sight. */
export function listenToListKeys(
  list: Owner,
  isInSight: () => boolean,
  run: (event: KeyboardEvent) => void,
): Subscription {
  const owner = new Owner(list.signal);
  const listener = (event: KeyboardEvent) => {
    const isBusy = isTyped(event) || (event.target instanceof Element && event.target.closest(BUSY));
    if (!isBusy && !event.defaultPrevented && !isPreventedTarget(event) && isInSight()) run(event);
  };
  document.addEventListener('keydown', listener, { signal: owner.signal });
  return { detach: () => owner.end() };
}
