/*
 * Shows how relevant a document was voted and lets the reader choose stars and send them. Once the
 * controls are ready, a known average leads to a request for the vote details; the answer goes
 * through onModelReady, which fills the stats region and then settles the rating. A sent vote
 * comes back the same way, through onVoteSuccess. The recorded and the chosen score are held
 * apart, and their difference is what marks a choice as unsent.
 */
import type { VotesDetails } from '@/corvex/models/documents/document-relevance-vote.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel, type Id, type Model } from '@/lib/mvc';
import { tellSignedOut } from '@/lib/quietly';
import { reasonOf } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import InputGuard from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import type { ZELKRating } from '@/ui/zelk/components/rating/ZELKRating';
import VotesStatsView from './votes-stats.view';

export interface RelevanceOverviewOptions {
  /**
   * With `false` there is no document to ask about: prepareData and vote both return before they
   * send anything.
   */
  documentId: Id | false;
  /**
   * Tested for truth, so null, undefined and 0 alike count as no votes: the template invites a
   * first vote and nothing is fetched.
   */
  average?: number | null;
}

interface VoteOptions {
  /**
   * Set on the second attempt, so that its failure is told without offering another.
   */
  hideTryAgainActionOnError?: boolean;
}

/** What people think of a document's relevance, and the reader's own vote. Triggers "voted" with the new votes. */
export default class RelevanceOverviewView<
  O extends RelevanceOverviewOptions = RelevanceOverviewOptions,
> extends View<O, AnyModel> {
  declare uiComponents: { rating?: ZELKRating; vote?: ZELKBtn };
  declare protected documentId: Id | false;
  declare protected loading: boolean;
  /**
   * True from sending a vote until its answer; meanwhile vote returns at once and holdsVote is
   * false.
   */
  declare protected voting: boolean;
  declare private details?: Model<VotesDetails>;
  /** The score that is recorded, and the one that is chosen but not sent. */
  declare private data: number;
  declare private tempData: number;

  preinitialize({ documentId }: O) {
    // `declare` fields get no value from the class, so they start here. Equal scores mean that
    // nothing is chosen yet.
    Object.assign(this, { documentId, loading: false, voting: false, data: 0, tempData: 0 });
  }

  initialize() {
    this.own(new InputGuard(this.el, () => this.holdsVote()));
  }

  className() {
    return 'relevance-overview';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { stats: '.relevance-overview__stats' };
  }

  events() {
    return { 'click .js-retry': 'prepareData' };
  }

  template() {
    const text = (name: string) => t(`main:relevance.document.overview.${name}`);
    return html`<h3>${text('title')}</h3>
      <div class="relevance-overview__stats">
        ${
          this.options.average
            ? html`<span zelk-spinner></span>`
            : html`<p>${text('message.no-note-available')}</p>
                <p>${text('message.be-first-to-note')}</p>`
        }
      </div>
      <div class="relevance-overview__vote">
        <span
          zelk-rating
          max="3"
          size="sm"
          data-ui-name="rating"
          on-input="__onRatingChange"
          aria-label="${text('your-vote')}"
        ></span>
        <button
          zelk-btn
          unelevated
          dense
          color="primary"
          label="${text('action.vote-new')}"
          data-ui-name="vote"
          on-click="__onClickVote"
        ></button>
      </div>`;
  }

  onUiReady() {
    // Goes first: it sets the rating to 0 and disables the button before any answer can come.
    this.resetTempData();
    this.prepareData();
  }

  /** The document has votes that aren't known here yet. */
  get modelNeedsFetching(): boolean {
    // A vote's answer sets the details too, so nothing is fetched after it.
    return Boolean(this.options.average && !this.details);
  }

  prepareData(): void {
    if (!this.modelNeedsFetching || !this.documentId) return;
    this.loading = true;
    mainChannel.request('store:capitalized-document:getVotesDetails', {
      id: this.documentId,
      context: this,
      success: (details) => this.onModelReady(details),
      error: (_document, _response, event) => {
        // Comes before the check, unlike in vote, so the event is prevented even when the view is
        // gone.
        event.preventDefault();
        if (!this.isDestroyed()) this.showFailure();
      },
    });
  }

  private showFailure(): void {
    this.loading = false;
    const template = () =>
      html`<p role="alert">${t('main:relevance.document.overview.message.failed')}</p>
        <button type="button" class="btn btn-primary js-retry">
          ${t('main:relevance.document.overview.action.try-again')}
        </button>`;
    this.showChildView('stats', new View({ template }));
  }

  /** Stars that were chosen while the votes were on their way stay. */
  resetTempData(): void {
    // Must be compared before `data` is overwritten. With 1 star chosen over a recorded 0, details
    // that hold a vote of 2 make `data` 2 and leave `tempData` at 1. After a sent vote of 3 comes
    // back as 3, both are 3 and nothing is unsent.
    const isChosen = this.tempData !== this.data;
    this.data = this.details?.get('currentUserVote') ?? 0;
    if (isChosen) return;
    this.uiComponents.rating?.setProp('value', this.data);
    // Called directly, so that the chosen score and the button follow the value that was just set.
    this.__onRatingChange(this.data);
  }

  onModelReady(details?: Model<VotesDetails>): void {
    this.loading = false;
    this.details = details;
    // Details without votes empty the region, which takes the spinner away; without details it
    // stays as it is.
    if (details?.get('totalVotes')) this.showChildView('stats', new VotesStatsView({ model: details }));
    else if (details) this.getRegion('stats').empty();
    this.resetTempData();
  }

  __onRatingChange(score: number): void {
    this.tempData = score;
    // Without a star there is nothing to send.
    this.uiComponents.vote?.setProp('disable', score === 0);
  }

  getVoteScore(): number {
    return this.tempData;
  }

  __onClickVote(): void {
    if (this.getVoteScore()) this.vote(this.getVoteScore());
  }

  vote(score: number, { hideTryAgainActionOnError = false }: VoteOptions = {}): void {
    // A second click before the answer ends here, so one choice is sent once.
    if (this.voting || !this.documentId) return;
    this.setVoting(true);
    mainChannel.request('store:capitalized-document:vote', {
      id: this.documentId,
      vote: score,
      context: this,
      success: (votes) => {
        this.setVoting(false);
        this.onVoteSuccess(votes);
      },
      error: (_document, response, event) => {
        // The store tells whoever has gone on.
        if (this.isDestroyed()) return;
        // Comes before the early return below, so the controls work again for a signed-out reader
        // too.
        this.setVoting(false);
        event.preventDefault();
        if (tellSignedOut(response)) return;
        const tryAgain = t('main:relevance.document.overview.action.try-again');
        // The action sends the score of the failed attempt, even if other stars have been chosen
        // since.
        SnackBarModule().open(
          reasonOf(response) || t('main:relevance.document.overview.snackbar.vote-failed'),
          hideTryAgainActionOnError ? null : tryAgain,
          { type: 'error', onClickAction: () => this.vote(score, { hideTryAgainActionOnError: true }) },
        );
      },
    });
  }

  onVoteSuccess(votes: Model<VotesDetails>): void {
    // Only the drawing depends on the view; the shared document is updated and "voted" triggered
    // even after it is destroyed.
    if (!this.isDestroyed()) this.onModelReady(votes);
    const { average } = votes.attributes;
    // Lists and the document's page show it too.
    CapitalizedDocument.findOrCreate({ id: this.documentId as Id }).set({
      relevance: average,
      hasVotedForRelevance: true,
    });
    this.trigger('voted', votes.attributes);
  }

  /** Stars were chosen and not sent. The menu around them hides what it gives up. */
  private holdsVote(): boolean {
    // Where the browser has no checkVisibility, the element counts as visible, so a choice is
    // rather kept than lost.
    return this.tempData !== this.data && !this.voting && (this.el.checkVisibility?.() ?? true);
  }

  private setVoting(voting: boolean): void {
    this.voting = voting;
    this.uiComponents.vote?.setProp('loading', voting);
    this.uiComponents.rating?.setProp('disable', voting);
  }
}
