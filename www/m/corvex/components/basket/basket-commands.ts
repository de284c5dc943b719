import { Consts } from '@/consts';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Basket from '@/corvex/models/basket.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { reasonOf } from '@/lib/server';
import { mainChannel, ventChannel } from '@/message-channels';
import { sendGuarded } from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

const isInbox = (basket: Basket) => Number(basket.get('basketType')) === Consts.BASKET_TYPE_INBOX;

export const nameOf = (basket: Basket) => (isInbox(basket) ? t('main:my-baskets.inbox') : basket.get('name'));

export const iconOf = (basket: Basket) => (isInbox(basket) ? 'icon-mail' : 'icon-basket');

const SIGNED_OUT = 401;

/** Puts documents into a basket and tells how many were new to it. */
export async function addToBasket(basket: Basket, docIds: readonly Id[]): Promise<void> {
  const data = { basketId: basket.id!, docIds };
  const adding = mainChannel.request('store:basket-article:addDocuments', {
    data,
    error(_articles, response, event) {
      if (response.status === SIGNED_OUT) return;
      event.preventDefault();
      // The basket may have been made just before, and stays.
      const message = t('main:basket.not-added', { count: docIds.length, name: nameOf(basket) });
      SnackBarModule().error(`${message} ${reasonOf(response)}`);
    },
  });
  // The next page may be that of the basket's newsletter, which would show what it held before.
  const answer = await whileLoading(sendGuarded(adding)).catch(() => undefined);
  if (!answer) return;
  const values = { count: answer.added, name: nameOf(basket) };
  if (answer.added > 0) SnackBarModule().success(t('main:basket.added', values));
  else SnackBarModule().open(t('main:basket.already-there', { ...values, count: docIds.length }));
  ventChannel.trigger(Events.BASKET_REFRESH, answer.added > 0 ? basket.id : undefined);
}

declare module '@/events' {
  interface EventPayloads {
    /** What the baskets hold has changed. The one that has got documents is named: it may be open by now. */
    [Events.BASKET_REFRESH](filled?: Id): void;
  }
}
