import type Newsletter from '@/corvex/models/newsletter.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

export default class HeaderView extends View<object, Newsletter> {
  modelEvents() {
    return { 'change:name': 'render' };
  }

  template() {
    const name = this.model.get('name');
    return html`<h1>
      ${name ? t('korvane:newsletter-wizard.header', { name }) : t('korvane:newsletter-wizard.header-new')}
    </h1>`;
  }
}
