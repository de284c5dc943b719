import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** What the classic my-space opens above a page that is being set up. */
export default class CustomizeView extends View {
  className() {
    return 'customize';
  }

  template() {
    return html`<button class="btn btn-default" type="button">OK</button>`;
  }
}
