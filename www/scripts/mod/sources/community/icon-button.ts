/*
 * Builds an icon button whose one label is both tooltip and accessible name, drawn with a picture
 * where one is given and an icon class otherwise.
 */
import { createNode } from '@classic/shell/markup/fragments';
import { html, safeUrl } from '@/lib/html';

interface IconButton {
  label: string;
  icon: string;
  className?: string;
  /** The platform's own picture, where it has one. */
  picture?: string;
}

export function iconButton(
  { label, icon, className, picture }: IconButton,
  press: (button: HTMLElement) => unknown,
) {
  const button = createNode<HTMLButtonElement>(
    html`<button type="button" class="mdc-icon-button ${className}" title="${label}" aria-label="${label}">
      ${picture ? html`<img src="${safeUrl(picture)}" alt="" />` : html`<i class="icon-${icon}" aria-hidden="true"></i>`}
    </button>`,
  );
  // The result of `press` is dropped, so a promise that may reject needs its own handling there.
  button.addEventListener('click', () => void press(button));
  return button;
}
