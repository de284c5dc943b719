import { html, type Html, type HtmlValue } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';

/** A line of advice after an info icon. */
export const note = (content: HtmlValue, kind: 'info' | 'warning' = 'info'): Html =>
  html`<p class="newsletter-note newsletter-note--${kind}">
    <i class="icon icon-info" aria-hidden="true"></i><span>${content}</span>
  </p>`;

/** A button that shows an icon alone; a press is heard by its `data-action`. */
export const actionButton = (action: string, icon: string, label: string, className = ''): Html =>
  iconButton(`icon-${icon}`, label, { class: className, 'data-action': action });

/** Marks which of the buttons that switch a display is in force. */
export function markPressed(buttons: Iterable<HTMLElement>, action: string): void {
  for (const button of buttons) button.ariaPressed = String(button.dataset.action === action);
}
