/*
 * Draws one article as a card: a basket's article with its actions, or a bare document without
 * them. A document is wrapped into a basket article first, so that the drawing code reads a single
 * kind of model. The shared display mode decides how much is drawn, and a switch on the wizard
 * channel renders the card again. The card saves nothing itself: a press becomes an event, and the
 * view that holds the card acts on it.
 */
import BasketArticle from '@/corvex/models/basket-article.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import { cleanHtml, html, safeUrl, type Html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { loadComponentInto } from '@/lib/load-component';
import { View } from '@/lib/mvc';
import { newsletterWizardChannel } from '@/message-channels';
import { actionButton, note } from '@/corvex/components/newsletter-wizard/pieces';
import { isOverridden, sectionNames, type ArticleText } from './article-texts';
import { isCompact } from './display-mode';

const loadDuplicateSummary = lazy(
  () => import('@/corvex/components/document-viewer-generic/DuplicateSummary.vue'),
);

export interface ArticleCardOptions {
  /** Otherwise the model is a document, which is only shown. */
  basketMode?: boolean;
  /** The language in which the newsletter shows its articles. */
  i18n_lang?: string;
}

const muted = (key: string) => html`<span class="article-card__muted">${t(key)}</span>`;

/** One article of a newsletter. It triggers "item:edit" and "item:remove" with itself. */
export default class ArticleListItem extends View<ArticleCardOptions, BasketArticle> {
  initialize() {
    const given: object = this.model;
    // Without an id: that of the document may well be the one of some basket's article.
    if (given instanceof CapitalizedDocument) this.model = new BasketArticle({ article: given });
    this.listenTo(
      newsletterWizardChannel,
      'articleList:switchToCompactView articleList:switchToListView',
      () => this.onSwitchDisplay(),
    );
  }

  className() {
    return 'article-card';
  }

  events(): Record<string, string> {
    return {
      'click [data-action="edit"]': 'onEdit',
      'click [data-action="remove"]': 'onRemove',
      dblclick: 'onEdit',
    };
  }

  template() {
    const article = this.model;
    const warnings = article.get('warnings') ?? [];
    // Compact leaves out the warnings and the details here and, in texts(), the summary and the
    // author's comment. The title stays in both modes, and so do the actions of a basket's
    // article.
    const isFull = !isCompact();
    return html`${isFull && warnings.length > 0 && note(warnings.join('. '), 'warning')} ${this.texts()}
      ${isFull && this.details()}
      <div class="article-card__actions">${this.options.basketMode && this.actions()}</div>`;
  }

  /** Another screen may have left the document in a language that isn't sent. */
  onBeforeRender() {
    // Set before the template reads the display texts of the document. Without a language in the
    // options, 'default' replaces what was left there.
    this.model.get('article')?.set({ lastDisplayedLanguage: this.options.i18n_lang ?? 'default' });
  }

  onRender() {
    this.el.classList.toggle('article-card--compact', isCompact());
    const documentModel = this.model.get('article');
    if (!documentModel) return;
    // Just an exact 0 counts as "no duplicates": a score that is still undefined passes, and the
    // component is loaded.
    if (!checkDocViewerFieldRight('dupScore', documentModel, 2) || documentModel.get('duplicateScore') === 0)
      return;
    const props = { documentModel, dataOptions: this.options, size: '35px' };
    // The place for the component is drawn by actions(), so outside basket mode the query finds
    // null. A failed load is logged, and the card stays as it was drawn.
    loadComponentInto(this, this.el.querySelector('.js-duplicates'), loadDuplicateSummary, props).catch(
      console.error,
    );
  }

  onSwitchDisplay() {
    this.render();
  }

  onEdit() {
    // A double click on the card ends here too, even where no edit button is drawn, hence the
    // check. onRemove needs none, as its button exists in basket mode alone.
    if (this.options.basketMode) this.trigger('item:edit', this);
  }

  onRemove() {
    this.trigger('item:remove', this);
  }

  protected texts(): Html {
    const article = this.model;
    // For 'title' the class is article-card__title, and paper_section--changed joins it when the
    // basket has a title of its own.
    const text = (field: ArticleText, content: HtmlValue) =>
      html`<div class="article-card__${field} ${isOverridden(article, field) && 'paper_section--changed'}">
        ${content}
      </div>`;
    return html`${text('title', article.get('displayTitle'))}
    ${
      !isCompact() && [
        text('summary', cleanHtml(article.get('displaySummary'))),
        text('authorComment', article.get('authorComment') || muted('main:article.noAuthorComment')),
      ]
    }`;
  }

  protected actions(): Html {
    return html`${actionButton('edit', 'pencil', t('korvane:newsletter-wizard.article-item-edit'))}
      ${actionButton('remove', 'trash', t('korvane:newsletter-wizard.article-item-remove'))}
      ${actionButton('move', 'move', t('korvane:newsletter-wizard.move'), 'handler')}
      <div class="js-duplicates"></div>`;
  }

  private details(): Html {
    const document = this.model.get('article');
    const sections = sectionNames(this.model).map(
      (name) => html`<span class="newsletter-chip">${name}</span>`,
    );
    // Each part may be missing: a falsy address leaves the link out, a missing domain shows the
    // address instead, and a timestamp of 0 gives an empty span rather than a date in 1970.
    const [url, timestamp] = [safeUrl(document?.get('url')), document?.get('timestamp')];
    return html`<div class="article-card__sections">
        ${sections.length ? sections : muted('main:article.noRubriques')}
      </div>
      <div class="article-card__source">
        ${url && html`<a href="${url}" target="_blank" rel="noopener noreferrer">${document?.get('domain') || url}</a>`}
        <span>${timestamp ? formatUnixTimestamp(Number(timestamp), 'L') : ''}</span>
      </div>`;
  }
}
