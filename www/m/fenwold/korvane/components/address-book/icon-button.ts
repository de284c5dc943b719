import { html, type Html } from '@/lib/html';

/** A small button in a row of a grid. */
export const iconButton = (icon: string, label: string, className: string): Html =>
  html`<button
    type="button"
    class="btn iconButton btn-sm ${className}"
    aria-label="${label}"
    title="${label}"
  >
    <i class="icon icon-${icon}" aria-hidden="true"></i>
  </button>`;
