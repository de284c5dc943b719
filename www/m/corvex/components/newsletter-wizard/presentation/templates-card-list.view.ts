/*
 * Draws templates as a list of picture cards, with a line of text when there are none. Each card
 * reports itself through onCardRender, which the list passes down from its own options, so that
 * the owner can attach behaviour to it.
 */
import { templatePicture } from '@/corvex/components/newsletter-model-selector/template-picture';
import type NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyView } from '@/lib/mvc';
import { actionButtons } from './actions.view';
import { choiceButton, nameOf, originOf } from './designs';

interface CardOptions {
  /** Gets each card once it is drawn. */
  onCardRender: (card: AnyView, template: NewsletterTemplate) => void;
}

class TemplateCard extends View<CardOptions, NewsletterTemplate> {
  tagName() {
    return 'li';
  }

  className() {
    return 'template-card';
  }

  /**
   * The picture belongs to the template from which this one was created, if there is one, else to
   * its own id. Its alt text is empty because the name stands right beside it.
   */
  template() {
    const { model } = this;
    return html`<img src="${templatePicture(model.get('created_from') || String(model.id))}" alt="" />
      <span class="template-card__name">${nameOf(model)}</span>
      <small>${t(`korvane:newsletter-wizard.template-${originOf(model)}`)}</small>
      <div class="template-card__actions">
        ${choiceButton(model, t('korvane:newsletter-wizard.template-select'))} ${actionButtons(model)}
      </div>`;
  }

  /**
   * Runs at every drawing of a card, so the callback must bear being called again for the same
   * one.
   */
  onRender() {
    this.options.onCardRender(this, this.model);
  }
}

class NoCard extends View {
  tagName() {
    return 'li';
  }

  template() {
    return html`${t('main:common:grid:grid-no-result')}`;
  }
}

/** The templates as pictures. */
export default class TemplatesCardList extends CollectionView<CardOptions> {
  static childView = TemplateCard;
  static emptyView = NoCard;

  tagName() {
    return 'ul';
  }

  className() {
    return 'design-list__cards';
  }

  /**
   * Without this the cards would have no callback, and their onRender would fail.
   */
  childViewOptions() {
    return { onCardRender: this.options.onCardRender };
  }
}
