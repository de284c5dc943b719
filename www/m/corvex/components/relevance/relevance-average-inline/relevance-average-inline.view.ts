/*
 * Shows a document's average as a small button and opens the voting overview in a menu beside it.
 * The options double as state: a vote writes the new average into them, and the button is redrawn
 * from there. The overview comes from initRelevanceOverview, which the variant for indexed
 * documents overrides.
 */
import type { VotesDetails } from '@/corvex/models/documents/document-relevance-vote.model';
import { html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type Id } from '@/lib/mvc';
import { formatNumber } from '@/lib/numbers';
import Menu from '@/ui/Menu/Menu.view';
import type RelevanceOverviewView from '@/corvex/components/relevance/relevance-overview/relevance-overview.view';

/**
 * Loaded at the first press, so a list of these buttons doesn't need the overview's code; the type
 * import above leaves nothing at run time.
 */
const loadOverview = lazy(
  () => import('@/corvex/components/relevance/relevance-overview/relevance-overview.view'),
);

export interface RelevanceAverageOptions {
  /** False for a document that the platform doesn't hold. */
  documentId: Id | false;
  average?: number | null;
  hasVoted?: boolean;
  /** The row of a classic list, and its element in whose place the view stands. */
  key?: string;
  classicAnchor?: string;
}

/** The average of the votes for a document's relevance; a press shows them all, and lets the reader vote. */
export default class RelevanceAverageInlineView extends View<RelevanceAverageOptions> {
  className() {
    return 'relevance-average';
  }

  regions() {
    return { menu: '.relevance-average__menu' };
  }

  events() {
    return { 'click .relevance-average__button': 'open' };
  }

  template() {
    return html`<button
        type="button"
        class="btn btn-xs relevance-average__button"
        aria-haspopup="dialog"
      ></button>
      <div class="relevance-average__menu"></div>`;
  }

  /**
   * The template's button is empty; its icon, title and value are filled in here and again after
   * each vote.
   */
  onRender() {
    this.showAverage();
  }

  async initRelevanceOverview(): Promise<RelevanceOverviewView> {
    const Overview = await loadOverview();
    const { documentId, average } = this.options;
    return new Overview({ documentId, average });
  }

  async open(): Promise<void> {
    const content = await this.initRelevanceOverview();
    // The view may be gone by the time the overview has loaded. The overview belongs to no menu or
    // region yet, so it has to be destroyed here.
    if (this.isDestroyed()) {
      content.destroy();
      return;
    }
    this.listenTo(content, 'voted', ({ average }: VotesDetails) => {
      // Kept in the options so that the next overview opened also starts from the new average.
      Object.assign(this.options, { average, hasVoted: true });
      this.showAverage();
    });
    const referenceElement = this.el.querySelector('button')!;
    const { top } = referenceElement.getBoundingClientRect();
    // A button in the lower half of the window gets its menu above it, otherwise below.
    const menu = new Menu({
      content,
      referenceElement,
      positionY: top > window.innerHeight / 2 ? 'above' : 'below',
      overlapReferenceElement: false,
      width: '280px',
      takesInput: true,
    });
    this.showChildView('menu', menu);
    menu.openMenu();
  }

  private showAverage(): void {
    const { hasVoted } = this.options;
    // Null, undefined and 0 stay falsy here and are shown as no average, with the empty star.
    const average = this.options.average && formatNumber(this.options.average, currentLanguage());
    const button = this.el.querySelector('button')!;
    button.title = t(`main:relevance.document.${average ? 'average' : 'none'}`, { average });
    button.ariaLabel = button.title;
    button.classList.toggle('relevance-average__button--voted', Boolean(hasVoted));
    // Only the button's content is replaced; the element itself stays, and with it the menu's
    // reference.
    button.innerHTML =
      html`${Boolean(average) && html`<span class="relevance-average__value">${average}</span>`}
        <i class="icon icon-${average ? 'star' : 'star-empty'}" aria-hidden="true"></i>`.text;
  }
}
