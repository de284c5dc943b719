/*
 * Draws a card with a search field and turns the reader's pick into a loaded model. The typed text
 * goes to findCandidates, which asks the dashboard and entity stores side by side; the kind of the
 * picked row then decides which store loads the full item. Both ways end in changeCard, which
 * clears the field if it still holds the text of that choice and triggers the event. The view adds
 * no card to the comparison itself: the parent that listens does.
 */
import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { Consts } from '@/consts';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { QUIETLY } from '@/lib/quietly';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Suggestions from '@/ui/core/suggestions';

interface Candidate {
  id: Id;
  name: string;
  kind: 'dashboard' | 'entity';
}

/** So many topics are offered, and so many entities. */
const OFFERED = 5;

async function findCandidates(query: string): Promise<Candidate[]> {
  // One failing request rejects the whole search. Without the right to view entities the second
  // request isn't sent and gives undefined, which becomes no rows below.
  const [topics, entities] = await Promise.all([
    mainChannel.request('store:dashboard:getCollection', {
      filters: { query },
      owners: 'all',
      withEntities: false,
      perPage: OFFERED,
      ...QUIETLY,
    }),
    checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_VIEW)
      ? mainChannel.request('store:entity:getCollection', {
          filters: { query },
          pageSize: OFFERED,
          ...QUIETLY,
        })
      : undefined,
  ]);
  // Topics stand before entities. They are cut to five here whatever the store returned, while the
  // entities rely on their page size alone.
  return [
    ...topics
      .map((topic): Candidate => ({ id: topic.id!, name: topic.get('name'), kind: 'dashboard' }))
      .slice(0, OFFERED),
    ...(entities?.map((entity): Candidate => ({
      id: entity.id!,
      name: entity.get('title'),
      kind: 'entity',
    })) ?? []),
  ];
}

/** The place for one more card. Triggers "changeCard" with the topic or the entity that the reader chose. */
export default class BattlecardsEmptyView extends View {
  /** What was typed to find the last choice. */
  declare private chosenBy?: string;

  className() {
    return 'u-fit battlecard battlecard--empty';
  }

  template() {
    return html`<div class="battlecard__choice">
      <label for="${this.cid}">${t('harrowby:battlecards.compare-with')}</label>
      <input
        id="${this.cid}"
        class="form-control autocompleteInput"
        placeholder="${t('harrowby:battlecards.placeholder')}"
      />
    </div>`;
  }

  onRender() {
    const suggestions = new Suggestions<Candidate>(this.input(), {
      search: async (text) => (text.trim() ? findCandidates(text.trim()) : undefined),
      labelOf: ({ name }) => name,
      rowOf: ({ name, kind }) =>
        html`${name} <small class="battlecard__kind">${t(`main:${kind}.typeName`)}</small>`,
      nothing: t('main:common.grid.no-result'),
      failed: t('main:entity.search-failed'),
      takesFirst: true,
      // Also for the name of a choice that couldn't be had.
      opensOnFocus: true,
      pick: ({ id, kind }) => {
        // Noted before the request starts, so that changeCard can tell this text from what is
        // typed during loading: after a choice made with "map", a "te" typed meanwhile stays in
        // the field.
        this.chosenBy = this.input().value;
        if (kind === 'entity') this._onCardSelectedEntity(id);
        else this._onCardSelectedDashBoard(id);
      },
    });
    this.own(suggestions, 'suggestions');
  }

  getType(): string {
    return 'EmptyView';
  }

  focus(): void {
    this.input().focus();
  }

  _onCardSelectedDashBoard(id: Id): void {
    const loading = mainChannel.request('store:dashboard:getItem', {
      id,
      widgetWithContent: true,
      withWidgets: true,
      context: this,
      success: (topic) => {
        // Marked before changeCard, so that listeners of the event already find the mark on each
        // widget.
        for (const widget of topic.get('widgets')) widget.alreadyUpdated = true;
        this.changeCard(topic);
      },
    });
    // The model comes through the success callback, not through this promise. The empty catch only
    // keeps a failed request from ending as an unhandled rejection.
    void whileLoading(loading).catch(() => {});
  }

  _onCardSelectedEntity(id: Id): void {
    const loading = mainChannel.request('store:entity:getItem', {
      id,
      context: this,
      success: (entity) => this.changeCard(entity),
    });
    void whileLoading(loading).catch(() => {});
  }

  private changeCard(model: Dashboard | Entity): void {
    // The name that is typed meanwhile is for the next card.
    if (this.input().value === this.chosenBy) this.input().value = '';
    this.triggerMethod('changeCard', model);
  }

  /**
   * The field comes from the template, so this may be called only once the view is rendered.
   */
  private input(): HTMLInputElement {
    return this.el.querySelector('.autocompleteInput')!;
  }
}
