/*
 * Shows the title above the wizard: a fixed one for an instant mail, otherwise one with the
 * newsletter's name or, without a name, that for a new newsletter. It renders again when the name
 * changes.
 */
import type Newsletter from '@/corvex/models/newsletter.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

export default class HeaderView extends View<{ isInstant?: boolean }, Newsletter> {
  modelEvents() {
    return { 'change:name': 'render' };
  }

  template() {
    const name = this.model.get('name');
    if (this.options.isInstant) return html`<h1>${t('korvane:newsletter-wizard.admin.instant')}</h1>`;
    return html`<h1>
      ${name ? t('korvane:newsletter-wizard.header', { name }) : t('korvane:newsletter-wizard.header-new')}
    </h1>`;
  }
}
