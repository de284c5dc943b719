import { html, type Html, type HtmlValue } from '@/lib/html';

/** A line of advice after an info icon. */
export const note = (content: HtmlValue, kind: 'info' | 'warning' = 'info'): Html =>
  html`<p class="newsletter-note newsletter-note--${kind}">
    <i class="icon icon-info" aria-hidden="true"></i><span>${content}</span>
  </p>`;

/** A button that shows an icon alone; a press is heard by its `data-action`. */
export const iconButton = (action: string, icon: string, label: string, className = ''): Html =>
  html`<button
    class="mdc-icon-button ${className}"
    type="button"
    data-action="${action}"
    aria-label="${label}"
    title="${label}"
  >
    <i class="icon icon-${icon}" aria-hidden="true"></i>
  </button>`;

/** Marks which of the buttons that switch a display is in force. */
export function markPressed(buttons: Iterable<HTMLElement>, action: string): void {
  for (const button of buttons) button.ariaPressed = String(button.dataset.action === action);
}
