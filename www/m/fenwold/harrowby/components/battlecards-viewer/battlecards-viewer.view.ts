import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type Widget from '@/corvex/models/widget/widget.model';
import type { FailedResponse } from '@/corvex/stores/store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, type AnyView } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import { reasonOf } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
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
  /** The names of kept cards that haven't come: they are on their way, or the server is in trouble. */
  declare private awaited: Set<string>;

  preinitialize() {
    this.controller = new DashboardController();
    this.cards = [];
    this.awaited = new Set();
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
    const shown = this.cards.slice(1).map(({ model }) => nameOf(model));
    cfg.cards = [...new Set([...shown, ...this.awaited])].join(',');
    address.goOn();
    mainChannel.trigger('controller:updateUrl');
  }

  private async showKeptCards(): Promise<void> {
    this.awaited = new Set(this.options.cards?.split(',').filter(Boolean));
    const load = async (name: string) => {
      const model = await this.fetchCard(name);
      return { model, widgets: await fetchWidgets(model) };
    };
    const { size } = this.awaited;
    const loaded = await this.whileAlive(Promise.allSettled([...this.awaited].map(load)));
    const isComplete = size === this.awaited.size;
    for (const card of loaded) {
      if (card.status === 'rejected') continue;
      const { model, widgets } = card.value;
      // The reader may have been faster with a choice of his own.
      if (this.awaited.has(nameOf(model))) this.addCard(model, widgets);
    }
    // What is gone is told once.
    if (!isComplete) this.keepCards();
  }

  private fetchCard(name: string): PromiseLike<Dashboard | Entity> {
    const [type, id = ''] = name.split('-');
    const error = (_target: unknown, response: FailedResponse, event: Event) => {
      // What isn't shared any more is missing without a word.
      if (response.status !== 403 && response.status !== 404) return;
      event.preventDefault();
      this.awaited.delete(name);
      const reason = response.status === 404 && reasonOf(response);
      if (reason) SnackBarModule().warning(reason);
    };
    if (type === Consts.TYPE_ENTITY) return mainChannel.request('store:entity:getItem', { id, error });
    return mainChannel.request('store:dashboard:getItem', {
      id,
      widgetWithContent: true,
      withWidgets: true,
      error,
    });
  }

  private addCard(model: Dashboard | Entity, widgets: Widget[]): BattlecardView {
    const { cards, controller } = this;
    const collection = new Collection<Widget>(widgets);
    const card = new BattlecardView({ model, collection, controller, isRemovable: cards.length > 0 });
    // The widgets live on, and would tell this list of every change.
    card.on('destroy', () => collection.reset([], { silent: true }));
    this.addChildView(card, cards.length);
    cards.push(card);
    this.awaited.delete(nameOf(model));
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
