/*
 * Lists the baskets as rows and keeps the selected attribute of their models, from which each
 * BasketItemView shows its mark. A press on a row goes through leavePage, is reported as
 * child:select with the basket's id and then marks the row. Events on ventChannel move or clear
 * the mark from outside, without telling the controller on diffChannel.
 */
import type Baskets from '@/corvex/collections/baskets.coll';
import type Basket from '@/corvex/models/basket.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { leavePage, openLate } from '@/lib/navigation/leaving';
import { CollectionView, type AnyModel, type Id } from '@/lib/mvc';
import { diffChannel, ventChannel } from '@/message-channels';
import BasketItemView from './basket-item.view';

const loadHelpers = lazy(() => import('@/corvex/helpers/helpers-baskets'));

interface BasketFilterOptions {
  baskets: Baskets;
  defaultBasket?: Id;
}

/** The rows of the baskets, one of which may be marked. */
export default class BasketFilterView extends CollectionView<
  BasketFilterOptions,
  AnyModel,
  Baskets,
  BasketItemView
> {
  static childView = BasketItemView;

  initialize() {
    this.collection = this.options.baskets;
    this.listenTo(ventChannel, `${Events.UNSELECT_BASKET} ${Events.BASKET_CLOSE}`, () => this.mark());
    // An id that this collection doesn't hold gives undefined, which clears the marks.
    this.listenTo(ventChannel, Events.BASKET_SHOWN, (id) => this.mark(this.collection.get(id || '')));
  }

  childViewContainer() {
    return '.js-baskets';
  }

  events() {
    return { 'click .js-add': 'onClickAdd' };
  }

  childViewEvents() {
    return { press: 'onPress' };
  }

  template() {
    return html`<ul class="basket-chooser__rows js-baskets" aria-label="${t('main:my-baskets.title')}"></ul>
      <button type="button" class="mdc-button js-add">
        <i class="icon-plus" aria-hidden="true"></i>${t('main:basket.add')}
      </button>`;
  }

  onRender() {
    // The ids are compared strictly, so an id of another type doesn't match. BasketView passes 0
    // when no basket is open.
    const preselected = this.collection.find(({ id }) => id === this.options.defaultBasket);
    if (preselected) this.select(preselected);
    else this.mark();
  }

  onClickAdd(): void {
    // The rows stand by name: the new one may be out of sight.
    const show = (basket: Basket) => this.children.findByModel(basket)?.$('button').trigger('focus');
    openLate(loadHelpers(), ({ addBasket }) => addBasket(this.collection, show)).catch(console.error);
  }

  /**
   * Both steps wait for leavePage. BasketView hears of the choice first and, if its request then
   * fails, puts the mark back on the basket opened before.
   */
  onPress(basket: Basket): void {
    leavePage(() => {
      this.trigger('child:select', basket.id);
      this.select(basket);
    });
  }

  mark(chosen?: Basket): void {
    // Without an argument no basket equals chosen, so all are set to false; with one, at most one
    // row stays marked.
    for (const basket of this.collection) basket.set({ selected: basket === chosen });
  }

  private select(basket: Basket): void {
    this.mark(basket);
    diffChannel.trigger('controller:basketSelected');
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The search has the list again. */
    [Events.UNSELECT_BASKET](): void;
    /** The page's parallel views share the rows: the one that comes forward shows this basket, or none. */
    [Events.BASKET_SHOWN](id?: Id | false): void;
  }
}
