import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

/** The title bar above the pages of the classic my-space. */
export default class SpaceNavbarView extends View {
  className() {
    return 'space-navbar';
  }

  template() {
    return html`<div class="space-navbar__left">${t('main:modSpace.title')}</div>`;
  }
}
