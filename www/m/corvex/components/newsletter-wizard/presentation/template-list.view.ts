/*
 * Lists the templates either as the rows of DesignListView or as cards. The two buttons from tools
 * set displayMode, which is shared by all instances, and showList then builds the list anew
 * through createList.
 */
import type NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { t } from '@/lib/i18n';
import type { AnyView } from '@/lib/mvc';
import { actionButton, markPressed } from '@/corvex/components/newsletter-wizard/pieces';
import DesignListView from './design-list.view';
import { nameOf } from './designs';
import TemplatesCardList from './templates-card-list.view';

/** The user's last choice holds as long as the page lives. */
let displayMode = 'list';

export default class TemplateListView extends DesignListView<NewsletterTemplate> {
  /**
   * The inherited events are spread in first; leaving them out would cut off the handlers of
   * DesignListView.
   */
  events() {
    return { ...super.events(), 'click .js-display': 'onSwitchDisplay' };
  }

  onSwitchDisplay({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    displayMode = currentTarget.dataset.action!;
    this.showList();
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

  protected choiceText(template: NewsletterTemplate) {
    return nameOf(template);
  }

  protected tools() {
    return [
      actionButton('list', 'th-list', t('korvane:newsletter-wizard.template-as-list'), 'js-display'),
      actionButton('card', 'th-large', t('korvane:newsletter-wizard.template-as-cards'), 'js-display'),
    ];
  }

  /**
   * The buttons are marked after each drawing, so they also show the mode kept from an earlier
   * instance.
   */
  protected showList(): void {
    super.showList();
    markPressed(this.el.querySelectorAll<HTMLElement>('.js-display'), displayMode);
  }

  /**
   * Any mode other than "list" gives cards.
   */
  protected createList(): AnyView {
    if (displayMode === 'list') return super.createList();
    return new TemplatesCardList({
      collection: this.collection,
      // Cards aren't made by the inherited createList, so each is handed to followChoice here.
      onCardRender: (card, template) => this.followChoice(card, template),
    });
  }
}
