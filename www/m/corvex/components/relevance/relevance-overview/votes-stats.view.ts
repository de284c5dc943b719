/*
 * Draws the average out of 3 and one bar for each score, highest first, from the attributes that
 * the model has when the template runs.
 */
import type { VotesDetails } from '@/corvex/models/documents/document-relevance-vote.model';
import { html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { View, type Model } from '@/lib/mvc';
import { formatNumber } from '@/lib/numbers';

/** How a document was voted: the average, and the share of each score. */
export default class VotesStatsView extends View<object, Model<VotesDetails>> {
  template() {
    const { average, totalVotes, votes } = this.model.attributes;
    // The index in `votes` is the score, so the entry for 0 is dropped after the numbering, not
    // before. Shares are rounded up: [0, 1, 1, 1] of 3 gives 34 for each, 102 together. A total of
    // 0 gives 0 instead of a division by zero.
    const rows = votes
      .map((number, score) => ({
        score,
        number,
        percentage: totalVotes ? Math.ceil((100 * number) / totalVotes) : 0,
      }))
      .slice(1)
      .toReversed();
    return html`<p class="votes-stats__average">
        <strong>${formatNumber(average ?? 0, currentLanguage())}</strong>/3
        <small>${t('main:relevance.document.overview.average', { count: totalVotes })}</small>
      </p>
      <ul class="votes-stats__rows">
        ${rows.map(
          ({ score, number, percentage }) =>
            html`<li>
              <span>${score} <i class="icon icon-star" aria-hidden="true"></i></span>
              <span class="progress" title="${percentage} %">
                <span class="determinate" style="width: ${percentage}%"></span>
              </span>
              <span>${number}</span>
            </li>`,
        )}
      </ul>`;
  }
}
