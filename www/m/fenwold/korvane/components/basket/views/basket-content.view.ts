/*
 * Fetches one basket with the rubrics of its newsletter and gives the model to
 * BasketContentHeaderView. When that view reports a press on its edit button, editNewsletter sends
 * the ids of basket and newsletter over korvaneChannel, with the step to start from.
 */
import { Consts } from '@/consts';
import type Basket from '@/corvex/models/basket.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { korvaneChannel, mainChannel } from '@/message-channels';
import BasketHostView from '@/fenwold/korvane/components/basket/basket-host';
import BasketContentHeaderView from './basket-content-header.view';

export interface NewsletterEdit {
  basketId: Id;
  newsletterId: Id;
  startFrom?: string;
}

/** What stands above the documents of one basket. */
export default class BasketContentView extends BasketHostView<{ basketId: Id }> {
  childViewEvents() {
    return { [Events.NEWSLETTER_EDIT]: 'editNewsletter' };
  }

  async loadContent(): Promise<BasketContentHeaderView> {
    const model = await mainChannel.request('store:basket:getItem', {
      ...this.quietly(),
      id: this.options.basketId,
      withNewsletterRubriques: true,
    });
    return new BasketContentHeaderView({ model });
  }

  /**
   * The newsletter is read without a test because the header draws its button only for a basket
   * that has one; another caller must check that first.
   */
  editNewsletter(basket: Basket): void {
    korvaneChannel.trigger(Events.NEWSLETTER_EDIT, {
      basketId: this.options.basketId,
      newsletterId: basket.get('newsletter')!.id!,
      startFrom: Consts.NEWSLETTER_STEP_SCHEDULE,
    });
  }
}

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** The user wants to edit the newsletter of a basket. */
    [Events.NEWSLETTER_EDIT](request: NewsletterEdit): void;
  }
}
