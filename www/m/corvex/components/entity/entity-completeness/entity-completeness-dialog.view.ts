/*
 * Explains a score: the points and their icon, a sentence on the next level, the gauge, and a list
 * of cards for the single kinds of information. The template draws the summary from the model's
 * attributes and leaves an empty place, which onRender fills with the cards. Both cope with a
 * model whose details are missing.
 */
import type { CompletionDetails } from '@/corvex/models/entity.model';
import type Entity from '@/corvex/models/entity.model';
import { html, htmlText, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View } from '@/lib/mvc';
import { displayScore, levelIcon } from './levels';
import ScoreDetailsCardsListView, { type ScoreDetail } from './score-details-cards-list.view';

/**
 * The missing points go in twice, once under their own name and once as count. At the last level
 * there are none to name, so the text gets the level alone.
 */
function describeNextLevel({ hasNextLevel, level, missingPoints }: CompletionDetails['nextLevel']): Html {
  return hasNextLevel
    ? htmlText('main:entity.completeness.nextLevel', { level, missingPoints, count: missingPoints })
    : htmlText('main:entity.completeness.lastLevel', { level });
}

/** How an entity's score comes about, and what would improve it. */
export default class EntityCompletenessDialog extends View<object, Entity> {
  className() {
    return 'entity-completeness-dialog';
  }

  /** On a small screen it scrolls, by the keyboard too. */
  attributes() {
    return { tabindex: '0' };
  }

  regions() {
    return { details: '.js-details' };
  }

  template() {
    const { completionRate, completenessLevel, detailedCompletionRate } = this.model.attributes;
    // Undefined below the first level, and then no icon is drawn beside the points.
    const icon = levelIcon(completenessLevel);
    return html`<div class="entity-completeness-dialog__summary">
        <div class="entity-completeness-dialog__score">
          <div class="entity-completeness-dialog__points">
            ${icon && html`<i class="icon-${icon}"></i>`} <b>${completionRate}</b>
            ${t('main:entity.completeness.points')}
          </div>
          <div class="text-caption">${t('main:entity.completeness.currentScore')}</div>
        </div>
        <div class="entity-completeness-dialog__progress">
          ${detailedCompletionRate && html`<p>${describeNextLevel(detailedCompletionRate.nextLevel)}</p>`}
          ${displayScore(completionRate, completenessLevel)}
        </div>
      </div>
      <div class="js-details"></div>`;
  }

  onRender() {
    // Without details the list is empty, so the cards' place stays blank while the points and the
    // gauge still show.
    const { detailedCompletionRates = [] } = this.model.get('detailedCompletionRate') ?? {};
    const collection = new Collection<ScoreDetail>(detailedCompletionRates);
    this.showChildView('details', new ScoreDetailsCardsListView({ collection }));
  }
}
