import { t } from '@/lib/i18n';
import { makePressable } from '@/ui/core/press';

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

/** For a chip that may go: the answer gives the focus that it had to its neighbour once it is gone. */
export function holdFocus(chip: HTMLElement): () => void {
  const hadFocus = chip.contains(document.activeElement);
  const neighbour = chip.nextElementSibling ?? chip.previousElementSibling;
  return () => {
    if (!hadFocus || chip.isConnected || !neighbour) return;
    const target = neighbour.matches('[tabindex]') ? neighbour : neighbour.querySelector('[tabindex]');
    (target as HTMLElement | null)?.focus();
  };
}
