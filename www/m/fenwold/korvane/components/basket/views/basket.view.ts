import { nameOf } from '@/corvex/components/basket/basket-commands';
import type Baskets from '@/corvex/collections/baskets.coll';
import type { BasketAttributes } from '@/corvex/models/basket.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { isGone } from '@/lib/server';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import BasketHostView from '@/fenwold/korvane/components/basket/basket-host';
import BasketFilterView from './basket-filter.view';

export interface BasketViewOptions {
  /** Marked from the start, without being opened. */
  defaultBasket?: Id;
  /** Which documents are counted. */
  statut?: string;
  docType?: string;
}

/** Lists the user's baskets, and opens the one that he chooses. */
export default class BasketView extends BasketHostView<BasketViewOptions> {
  declare private baskets?: Baskets;
  declare private rows?: BasketFilterView;
  declare private wanted?: Id;
  /** The one whose documents the page shows. */
  declare private opened?: Id;

  initialize() {
    this.opened = this.options.defaultBasket;
    // One that is still on its way must not fetch the user back.
    this.listenTo(ventChannel, Events.BASKET_CLOSE, () => (this.opened = this.wanted = undefined));
    this.listenTo(ventChannel, Events.BASKET_SHOWN, (id) => (this.opened = id || undefined));
    this.listenTo(ventChannel, Events.BASKET_REFRESH, () => this.readBaskets().catch(() => {}));
  }

  className() {
    return 'basket-chooser';
  }

  childViewEvents() {
    return { 'child:select': 'onChildSelect' };
  }

  async loadContent(): Promise<BasketFilterView> {
    const baskets = (this.baskets = await this.readBaskets());
    return (this.rows = new BasketFilterView({ baskets, defaultBasket: this.opened ?? 0 }));
  }

  onChildSelect(id: Id): void {
    this.wanted = id;
    void mainChannel.request('store:basket:getItem', {
      ...this.counted(),
      id,
      withOwners: true,
      withNewsletterRubriques: Boolean(this.baskets?.get(id)?.get('newsletter')),
      context: this,
      success: (basket) => {
        if (this.wanted !== id) return;
        this.opened = id;
        ventChannel.trigger(Events.BASKET_OPEN, basket.toJSON() as OpenedBasket);
      },
      error: (_basket, response, event) => {
        if (this.wanted === id) this.markOpened();
        const pressed = this.baskets?.get(id);
        if (!pressed || !isGone(response)) return;
        // A colleague has deleted it.
        event.preventDefault();
        SnackBarModule().error(t('main:basket.gone', { name: nameOf(pressed) }));
        ventChannel.trigger(Events.BASKET_REFRESH);
      },
    });
  }

  /** The list still shows what it did before. */
  private markOpened(): void {
    const opened = this.opened && this.baskets?.get(this.opened);
    if (opened) this.rows?.mark(opened);
    else ventChannel.trigger(Events.BASKET_CLOSE);
  }

  private counted() {
    const { statut = 'all', docType = '' } = this.options;
    return { statut, docType };
  }

  /** Again into the same list: its rows follow, and the store keeps it up to date while it is shown. */
  private readBaskets() {
    return mainChannel.request('store:basket:getCollection', {
      collection: this.baskets,
      ...this.counted(),
      ...this.quietly(),
      useCache: false,
    });
  }
}

export type OpenedBasket = Pick<BasketAttributes, 'id' | 'name'> & { newsletter?: { id: Id } | null };

declare module '@/events' {
  interface EventPayloads {
    [Events.BASKET_OPEN](basket: OpenedBasket): void;
  }
}
