import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, type AnyView } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import { mainChannel } from '@/message-channels';
import DashboardController from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.controller';
import BattlecardView from './battlecard.view';
import BattlecardsEmptyView from './battlecards-emptyview.view';
import { alignKinds } from './rows';

interface BattlecardsOptions {
  /** What the topic is compared with, as the address keeps it: "Dashboard-4,Entity-41". */
  cards?: string;
}

const nameOf = (model: Dashboard | Entity) =>
  `${model instanceof Dashboard ? Consts.TYPE_DASHBOARD : Consts.TYPE_ENTITY}-${model.id}`;

function fetchCard(name: string): PromiseLike<Dashboard | Entity> {
  const [type, id] = name.split('-');
  // What was deleted meanwhile is missing without a word.
  const error = (_target: unknown, _response: unknown, event: Event) => event.preventDefault();
  if (type === Consts.TYPE_ENTITY) return mainChannel.request('store:entity:getItem', { id, error });
  return mainChannel.request('store:dashboard:getItem', {
    id,
    widgetWithContent: true,
    withWidgets: true,
    error,
  });
}

/** The widgets of a topic, or those of all pages of an entity. */
async function fetchWidgets(model: Dashboard | Entity): Promise<Widget[]> {
  if (model instanceof Dashboard) return model.get('widgets').models;
  const pages = await Promise.all(
    model
      .get('dashboards')
      .map(async ({ id }) => mainChannel.request('store:dashboard:getItem', { id: id!, withWidgets: true })),
  );
  return pages.flatMap((page) => page.get('widgets').models);
}

/** Compares a topic with other topics and with entities: each has a column, and widgets of one kind share a row. */
export default class BattlecardsViewerView extends CollectionView<
  BattlecardsOptions,
  Dashboard,
  never,
  AnyView
> {
  declare private controller: DashboardController;
  declare private cards: BattlecardView[];
  declare private emptyCard: BattlecardsEmptyView;

  preinitialize() {
    this.controller = new DashboardController();
    this.cards = [];
  }

  className() {
    return 'battlecards-viewer';
  }

  childViewContainer() {
    return '.battlecards-viewer__cards';
  }

  childViewEvents() {
    return { changeCard: 'onChangeCard', remove: 'onRemoveCard' };
  }

  initialize() {
    this.own(this.controller);
  }

  template() {
    return html`<h1 id="${this.cid}">${t('harrowby:battlecards.title')}</h1>
      <div class="battlecards-viewer__cards" role="group" tabindex="0" aria-labelledby="${this.cid}"></div>`;
  }

  onRender() {
    this.cards = [];
    this.emptyCard = new BattlecardsEmptyView();
    this.addChildView(this.emptyCard);
    this.addCard(this.model, this.model.get('widgets').models);
    this.showKeptCards().catch(console.error);
  }

  onChangeCard(model: Dashboard | Entity): void {
    this.whileAlive(fetchWidgets(model)).then(
      (widgets) => {
        const card = this.cards.find((shown) => shown.model === model) ?? this.addCard(model, widgets);
        this.keepCards();
        card.el.firstElementChild?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
      },
      () => {
        // The store has told the user why.
      },
    );
  }

  onRemoveCard(card: BattlecardView): void {
    this.cards = this.cards.filter((other) => other !== card);
    this.removeChildView(card);
    this.alignCards();
    this.keepCards();
    this.emptyCard.focus();
  }

  /** The comparison is there again after a look at one of its topics, and after a reload. */
  private keepCards(): void {
    const { cfg } = mainChannel.request('states:getContextFromType', Consts.TYPE_BATTLECARDS_DASH)!;
    cfg.cards = this.cards
      .slice(1)
      .map(({ model }) => nameOf(model))
      .join(',');
    address.goOn();
    mainChannel.trigger('controller:updateUrl');
  }

  private async showKeptCards(): Promise<void> {
    const names = this.options.cards?.split(',').filter(Boolean) ?? [];
    const load = async (name: string) => {
      const model = await fetchCard(name);
      return { model, widgets: await fetchWidgets(model) };
    };
    const loaded = await this.whileAlive(Promise.allSettled(names.map(load)));
    const chosen = this.cards.slice(1).map(({ model }) => model);
    for (const card of loaded)
      if (card.status === 'fulfilled' && !chosen.includes(card.value.model))
        this.addCard(card.value.model, card.value.widgets);
    // Whoever was faster with a choice of his own has left these out of the address.
    if (chosen.length > 0) this.keepCards();
  }

  private addCard(model: Dashboard | Entity, widgets: Widget[]): BattlecardView {
    const { cards, controller } = this;
    const collection = new Collection<Widget>(widgets);
    const card = new BattlecardView({ model, collection, controller, isRemovable: cards.length > 0 });
    // The widgets live on, and would tell this list of every change.
    card.on('destroy', () => collection.reset([], { silent: true }));
    this.addChildView(card, cards.length);
    cards.push(card);
    this.alignCards();
    return card;
  }

  private alignCards(): void {
    const { rows, count } = alignKinds(this.cards.map((card) => card.getKinds()));
    for (const [index, card] of this.cards.entries()) card.placeWidgets(rows[index]!);
    this.el.style.setProperty('--rows', String(count + 1));
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig extends BattlecardsOptions {}
}
