import { html } from '@/lib/html';
import { View } from '@/lib/mvc';

/** An empty container, which a classic page fills. */
export default class EntitiesView extends View {
  className() {
    return 'entities';
  }

  template() {
    return html`<div class="sidebar-content-container"></div>`;
  }
}
