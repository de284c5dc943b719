import { html, type Html } from '@/lib/html';

interface WaitingBarOptions {
  class?: string;
  /** Tells those who hear the page what is under way, unless a text beside the bar does. */
  label?: string;
  hidden?: boolean;
}

/** A bar that moves for as long as something is under way. */
export const waitingBar = ({ class: look, label, hidden }: WaitingBarOptions = {}): Html =>
  html`<div
    class="mat-progress-bar ${look}"
    ${label && html`role="progressbar" aria-label="${label}"`}
    ${hidden && html`hidden`}
  >
    <div class="indeterminate"></div>
  </div>`;
