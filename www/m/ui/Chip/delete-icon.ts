import { t } from '@/lib/i18n';
import { makePressable } from '@/ui/core/press';
import { nearestControl, noteSpot, returnFocusTo } from '@/ui/core/returning-focus';

/** Makes the place for a chip's delete icon a button, or empties it. */
export function showDeleteIcon(place: HTMLElement, shown: boolean): void {
  place.innerHTML = shown ? '<span class="icon icon-cancel-circle"></span>' : '';
  place.toggleAttribute('hidden', !shown);
  if (shown) nameDeleteIcon(place);
}

/** Lets the keyboard reach a delete icon, and says what it is for. */
export function nameDeleteIcon(icon: HTMLElement): void {
  makePressable(icon);
  if (!icon.title && !icon.hasAttribute('aria-label'))
    icon.setAttribute('aria-label', t('main:chips.remove'));
}

/** For a chip that may go: the answer gives the focus that it had to its neighbour once it is gone, or to what is beside. */
export function holdFocus(chip: HTMLElement): () => void {
  const focused = document.activeElement as HTMLElement | null;
  if (!chip.contains(focused)) return () => {};
  const spot = noteSpot(focused);
  const list = chip.parentElement;
  return () => {
    if (!chip.isConnected) returnFocusTo(spot() ?? nearestControl(list));
  };
}
