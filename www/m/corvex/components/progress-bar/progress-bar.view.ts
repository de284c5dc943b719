import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** Something is under way, and nobody knows how long it takes. */
export default class ProgressBarView extends View {
  className() {
    return 'progress';
  }

  attributes() {
    return { role: 'progressbar' };
  }

  template() {
    return html`<div class="indeterminate"></div>`;
  }
}
