/*
 * Draws one row of the results, highlights the words that were searched and opens the result on a
 * click. Documents get a card that is built here, while other models get the card of the search
 * results in its short form. The highlights are settled once in `initialize`, then used after each
 * render and again when the result is opened.
 */
import { Consts } from '@/consts';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import Document from '@/corvex/models/documents/document.model';
import Newsletter from '@/corvex/models/newsletter.model';
import { formatTimestamp } from '@/lib/helpers/helpers-templates';
import { highlightText } from '@/lib/helpers/helpers-text';
import { html, textOf, type Html } from '@/lib/html';
import type { AnyModel } from '@/lib/mvc';
import ListItem, { type ListItemOptions } from '@/ui/List/ListItem.view';
import { drawCard } from '@/corvex/components/metasearch/search-results/result-card';
import { openResult } from '@/corvex/components/metasearch/search-results/result-links';
import type { DropdownFilters } from './dropdown';

export interface DisplayOptions {
  avatar?: boolean;
  dashboards?: boolean;
}

interface ResultItemOptions extends ListItemOptions {
  model: AnyModel;
  filters?: DropdownFilters;
  /** The box that shows the row. */
  metasearch?: { closeSearchResults(): void };
  absoluteNavigation?: boolean;
  displayOptions?: DisplayOptions;
}

const isDocument = (model: unknown): model is Document => model instanceof Document;

function drawDocument(document: Document): Html {
  // Annexes are read from capitalized documents alone; others get 0, and a counter of 0 isn't
  // drawn. With 2 attachments, no annexes and 3 comments, two counters show.
  const annexes = document instanceof CapitalizedDocument ? document.get('nbAnnexes') : 0;
  const isSynthesis = document.get('docType') === Consts.TYPE_SYNTHESIS;
  const counters = [
    ['attach-1', document.getAttachmentCount()],
    [isSynthesis ? 'doc-text-inv' : 'lightbulb', Number(annexes ?? 0)],
    ['chat', document.get('nbComments') ?? 0],
  ] as const;
  return html`<div class="js-listItem_inner listItem_inner result-card">
    <div class="js-listItem_content result-card__text">
      <span class="result-card__name" dir="auto">${document.get('title')}</span>
      <div class="result-card__summary" dir="auto">${textOf(document.get('summary'))}</div>
      <span class="result-card__line">
        ${formatTimestamp('capitalize', document.get('timestamp'))} ${document.get('domain')}
      </span>
    </div>
    <span class="result-card__counters">
      ${counters
        .filter(([, count]) => count > 0)
        .map(([icon, count]) => html`<span><i class="icon-${icon}" aria-hidden="true"></i> ${count}</span>`)}
    </span>
  </div>`;
}

/** A result below the quick search. */
export default class QuickSearchResultItem extends ListItem<ResultItemOptions> {
  declare private highlights: readonly string[];

  initialize() {
    super.initialize();
    const { model } = this;
    const terms = isDocument(model) && model.get('termsToHighLight');
    const { query } = this.options.filters ?? {};
    // Terms that the document brings win over the typed query, which counts as one term even when
    // it has several words: "wind energy" gives ['wind energy']. Without either the list is empty.
    this.highlights = terms && terms.length > 0 ? terms : query ? [query] : [];
    // The template counts the attachments, so the row is drawn anew when they change.
    this.listenTo(model, 'change:attachments attachmentDeleted', this.render);
  }

  className() {
    return 'listItem search-result';
  }

  template() {
    const { model } = this;
    const { avatar, dashboards } = this.options.displayOptions ?? {};
    // The display options reach the shared card only; the card of a document doesn't use them.
    if (isDocument(model)) return drawDocument(model);
    return drawCard(model, { shortMode: true, displayAvatar: avatar, displayDashboards: dashboards });
  }

  onRender() {
    super.onRender();
    // Newsletters keep this state under another attribute than the other models. A document's card
    // has no such mark, and there the toggle has nothing to work on.
    const followed = this.model.get(this.model instanceof Newsletter ? 'isSubscribed' : 'isFollowed');
    this.$('.result-card__followed').toggleClass('hidden', !followed);
    highlightText(this.highlights, [this]);
  }

  onClick(): void {
    this.goToResult();
  }

  goToResult(): void {
    const { absoluteNavigation = true, filters, metasearch } = this.options;
    // In the quick search this empties the region around the row, so what follows may rely on the
    // model and the highlights, but no longer on the row's element.
    metasearch?.closeSearchResults();
    openResult(this.model, { filters, highlights: this.highlights }, absoluteNavigation);
  }
}
