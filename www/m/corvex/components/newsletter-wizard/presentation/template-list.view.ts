import { templatePicture } from '@/corvex/components/newsletter-model-selector/template-picture';
import type NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { iconButton, markPressed } from '../pieces';
import DesignListView, { type DesignAction } from './design-list.view';
import { nameOf } from './designs';

/** The user's last choice holds as long as the page lives. */
let displayMode = 'list';

export default class TemplateListView extends DesignListView<NewsletterTemplate> {
  events() {
    return { ...super.events(), 'click .js-display': 'onSwitchDisplay' };
  }

  onSwitchDisplay({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    displayMode = currentTarget.dataset.action!;
    this.showList();
  }

  showList(): void {
    super.showList();
    markPressed(this.el.querySelectorAll<HTMLElement>('.js-display'), displayMode);
  }

  protected kind() {
    return 'template' as const;
  }

  protected designs() {
    return this.options.templates;
  }

  protected fallback() {
    return this.designs().first();
  }

  protected columns() {
    return [];
  }

  protected isStandard(template: NewsletterTemplate) {
    return template.get('isStandard');
  }

  protected actionsOf(template: NewsletterTemplate): DesignAction[] {
    return (['edit', 'delete'] as const).filter((action) => template.userHasPermission(action));
  }

  protected choiceText(template: NewsletterTemplate) {
    return nameOf(template);
  }

  protected tools() {
    return [
      iconButton('list', 'th-list', t('korvane:newsletter-wizard.template-as-list'), 'js-display'),
      iconButton('card', 'th-large', t('korvane:newsletter-wizard.template-as-cards'), 'js-display'),
    ];
  }

  protected list(templates: NewsletterTemplate[]) {
    if (displayMode === 'list') return super.list(templates);
    const cards = templates.map(
      (template) =>
        html`<li class="template-card" data-id="${template.id}">
          <img src="${templatePicture(template.get('created_from') || String(template.id))}" alt="" />
          <span class="template-card__name">${nameOf(template)}</span>
          <small
            >${t(`korvane:newsletter-wizard.template-${this.isStandard(template) ? 'standard' : 'custom'}`)}</small
          >
          <div class="template-card__actions">
            ${this.choiceButton(template, t('korvane:newsletter-wizard.template-select'))}
            ${this.actionButtons(template)}
          </div>
        </li>`,
    );
    return html`<ul class="design-list__cards">
      ${cards}
    </ul>`;
  }
}
