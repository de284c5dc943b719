/*
 * Draws a card for each entry of a score's details. The list view makes one ScoreDetailsCardView
 * per model, and the card derives its icon, its style class and its texts from the entry's key.
 */
import type { CompletionDetails } from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection, type Model } from '@/lib/mvc';

/**
 * Typed from a single element of detailedCompletionRates, so a change to that array's type reaches
 * the cards.
 */
export type ScoreDetail = Model<CompletionDetails['detailedCompletionRates'][number]>;

/** The platform may know more kinds of information than these. */
const ICONS: Partial<Record<string, string>> = {
  description: 'doc-text',
  hashtags: 'tag',
  relations: 'share',
  customFields: 'doc-text-inv',
  comments: 'chat',
};

/** What one kind of information brings to the score. */
export class ScoreDetailsCardView extends View<object, ScoreDetail> {
  className() {
    return 'score-card';
  }

  template() {
    // A full entry shows a badge, any other the unitaryValue that can still be collected. The
    // score is shown in both cases.
    const { key, isFull, unitaryValue, score } = this.model.attributes;
    const text = (name: string) => t(`main:entity.completeness.${name}`);
    // A key that ICONS doesn't list gets the star, but its label and content are still looked up
    // by that key, so a new kind needs translations first of all.
    return html`<div class="score-card__picture details-thumbnail-${key}">
        <i class="icon-${ICONS[key] ?? 'star'}"></i>
        ${
          isFull
            ? html`<span class="entity-full-score"
                ><i class="icon-check-circle"></i> ${text('fullScore')}</span
              >`
            : html`<span
                >${text('collect')}
                <b class="score-card__bonus">${unitaryValue}</b> ${text('bonusPoints')}</span
              >`
        }
      </div>
      <div class="score-card__text">
        <h3>${text(`details.${key}.label`)}</h3>
        <span>${text('total')} <b>${score}</b></span>
        <p class="text-caption">${text(`details.${key}.content`)}</p>
      </div>`;
  }
}

export default class ScoreDetailsCardsListView extends CollectionView<
  object,
  ScoreDetail,
  Collection<ScoreDetail>
> {
  static childView = ScoreDetailsCardView;

  className() {
    return 'score-cards';
  }
}
