/*
 * Leads the user from a typed query to a document and then to the outcome of the rules on it.
 * Typing and choosing only record state, in query and chosen, and then call check, which clears
 * the old results and decides by that state between a hint, a search and a trial. Messages,
 * candidates and the document's summary share one place through say, while the checked rules go
 * into a region of their own.
 */
import RuleCheckResults from '@/corvex/collections/rule-check-results.coll';
import Rules from '@/corvex/collections/rules.coll';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import type RuleCheckResult from '@/corvex/models/rule-check-result.model';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { showMarkup } from '@/ui/core/markup';
import { BATCH, type RulesSetting } from '@/fenwold/korvane/components/rules/rule-records';
import { failure, panelHead, waiting } from '@/fenwold/korvane/components/rules/states.template';
import RuleItemCheckedView from './rule-item-checked.view';

const SUGGESTIONS = 8;
const TYPING_PAUSE = 400;

interface Candidate {
  id: string;
  title: string;
}

const byNumber = (id: string): Candidate => ({ id, title: t('korvane:rules.checker.by-number', { id }) });

/** Tries the rules on a document of the user's choice, without changing it. Triggers "back". */
export default class RulesCheckerView extends View<RulesSetting> {
  declare private query: string;
  declare private chosen?: Candidate;

  /**
   * The query has to be a string before onRender runs check, which shows the hint for an empty
   * one.
   */
  preinitialize() {
    this.query = '';
  }

  className() {
    return 'rules-panel rules-checker';
  }

  regions() {
    return { search: '.js-document', results: '.js-results' };
  }

  events() {
    return { 'click .rules-checker__candidate': 'onChoose', 'click .js-retry': 'check' };
  }

  triggers() {
    return { 'click .js-back': 'back' };
  }

  template() {
    return html`${panelHead(t('korvane:rules.checker.title'))}
      <div class="rules-checker__search js-document"></div>
      <div class="js-outcome" aria-live="polite"></div>
      <div class="js-results"></div>`;
  }

  onRender() {
    const search = (query: string) => {
      // A new query drops the chosen document; otherwise check would try the rules on the old one
      // again instead of searching.
      [this.query, this.chosen] = [query, undefined];
      this.check();
    };
    const placeholder = t('korvane:rules.checker.search');
    this.showChildView('search', new GridSearchView({ placeholder, wait: TYPING_PAUSE, search }));
    this.check();
  }

  onChoose({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>): void {
    const { id = '', label: title = '' } = currentTarget.dataset;
    this.chosen = { id, title };
    // The pressed button vanishes when check replaces the candidates, so the focus goes back to
    // the search field first.
    this.$('input').trigger('focus');
    this.check();
  }

  /** Takes the step at which the user stands, anew: the search for a document, or the trial on the chosen one. */
  check(): void {
    // Lets go of a trial that is still under way, whichever step follows, so that its answer
    // doesn't land in the new one.
    this.own(undefined, 'request');
    this.getRegion('results').empty();
    if (!this.query) return this.say(html`<p class="rules-note">${t('korvane:rules.checker.hint')}</p>`);
    this.say(waiting());
    if (this.chosen) this.simulate(this.chosen);
    else this.search(this.query);
  }

  private search(query: string): void {
    // A search may answer late. If "ru" is followed by "rule", the answer to "ru" no longer
    // matches the query and is dropped, as is one that comes after a document was chosen.
    const isWanted = () => query === this.query && !this.chosen;
    void mainChannel.request('store:capitalized-document:getCollection', {
      query,
      state: { pageSize: SUGGESTIONS },
      context: this,
      success: (documents) => {
        const found = documents.map((document) => ({
          id: String(document.id),
          title: document.get('title'),
        }));
        // Digits alone, such as "123", are also offered as a document number, ahead of what was
        // found; "12a" is only searched for. Whether that document exists shows when it is tried.
        if (isWanted()) this.offer(/^\d+$/.test(query) ? [byNumber(query), ...found] : found);
      },
      error: (_documents, _response, event) => {
        // The view tells the failure itself, so the default handling is held back even for an
        // answer that is no longer wanted.
        event.preventDefault();
        if (isWanted()) this.say(failure(t('korvane:rules.checker.search-failed')));
      },
    });
  }

  private offer(candidates: Candidate[]): void {
    // The trial also comes here with an empty list when its document turns out not to exist.
    if (candidates.length === 0)
      return this.say(html`<p class="rules-note">${t('korvane:rules.checker.not-found')}</p>`);
    const entry = ({ id, title }: Candidate) =>
      html`<li>
        <button type="button" class="rules-checker__candidate" data-id="${id}" data-label="${title}">
          ${title} <span>${id}</span>
        </button>
      </li>`;
    this.say(
      html`<ul class="rules-checker__candidates">
        ${candidates.map(entry)}
      </ul>`,
    );
  }

  private simulate({ id, title }: Candidate): void {
    const results = new RuleCheckResults([], { documentId: id, scenarioId: this.options.scenarioId });
    this.own(results.fetch(), 'request')
      .done(() => (results.isEmpty() ? this.offer([]) : this.showResult(results.first()!, title)))
      .fail(({ status }, reason) => {
        // A 404 counts as a document that wasn't found, not as a failure. An abort stays silent,
        // since another step has taken over.
        if (status === 404) this.offer([]);
        else if (reason !== 'abort') this.say(failure(t('korvane:rules.checker.failed')));
      });
  }

  private showResult(result: RuleCheckResult, title: string): void {
    // Puts the checked rules of all details into one list; a detail without any adds nothing.
    const rules = result.get('results').models.flatMap((detail) => detail.get('ruleChecked') ?? []);
    // Matches and total have to be taken before the batches below, because splice removes rules
    // from this same array.
    const count = rules.filter((rule) => rule.get('match')).length;
    const sections = result.get('documentSectionsLabel');
    this.say(
      html`<div class="rules-checker__document">
        <h3>${title}</h3>
        <p>
          ${sections ? t('korvane:rules.checker.sections', { sections }) : t('korvane:rules.checker.no-section')}
        </p>
        <p><b>${t('korvane:rules.checker.result', { count, total: rules.length })}</b></p>
      </div>`,
    );
    const { shadowCollection, configActions, configConditions, context, scenarioId } = this.options;
    // The first batch is shown at once and the rest follow in timed steps, so a long list doesn't
    // block the page. If BATCH were 50, 120 rules would come as 50, 50 and 20.
    const collection = new Rules(rules.splice(0, BATCH));
    const list = new CollectionView({
      tagName: 'ul',
      className: 'rules-list',
      collection,
      sortWithCollection: false,
      childView: RuleItemCheckedView,
      childViewOptions: { shadowCollection, configActions, configConditions, context, scenarioId },
    });
    this.showChildView('results', list);
    const addBatch = () => {
      collection.add(rules.splice(0, BATCH));
      if (rules.length > 0) list.runLater(addBatch, 0, 'batch');
    };
    // Scheduled on the list, not on this view, because the batches belong to this one list. If the
    // first batch took all the rules, this run adds an empty array and plans no other.
    list.runLater(addBatch, 0, 'batch');
  }

  private say(content: Html): void {
    showMarkup(this.$('.js-outcome')[0]!, content);
  }
}
