import type Baskets from '@/corvex/collections/baskets.coll';
import Basket from '@/corvex/models/basket.model';
import '@/corvex/stores/basket-article.store';
import { step } from '@/corvex/stores/store';
import { htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import { openDialog, openForm } from './model-dialogs';

const loadForm = lazy(() => import('@/corvex/components/basket/basket-form.view'));

/** Lets the user make a basket, which joins the list. */
export function addBasket(baskets: Baskets, onCreated?: (basket: Basket) => void): void {
  openForm(loadForm, {
    title: t('main:basket.add'),
    confirmLabel: t('main:basket.create'),
    waitOnConfirm: true,
    childViewOptions: { baskets, onCreated },
  }).catch(console.error);
}

/** Takes out what the basket is known to hold; what somebody else added since stays. */
async function empty(basketId: Id): Promise<boolean> {
  const articles = [...(Basket.find(basketId)?.get('articles') ?? [])];
  try {
    // What a colleague has taken out meanwhile is no failure to the store.
    await Promise.all(
      articles.map((model) =>
        step((quiet) => mainChannel.request('store:basket-article:delete', { model, ...quiet })),
      ),
    );
  } catch {
    // The page may be left next, so it waits for the user.
    await new Promise<void>((resolve) => {
      openDialog({
        title: t('main:newsletter-sending.basket-not-emptied'),
        message: t('main:newsletter-sending.basket-not-emptied-message'),
        cancelButton: false,
        confirmLabel: t('main:dialog.close'),
        onClose: resolve,
      });
    });
  }
  return true;
}

/**
 * Asks whether a basket may be emptied, now that its documents were sent. Answers whether lists of baskets have to
 * be read again.
 */
export async function showEmptyBasketConfirm(basketId: Id): Promise<boolean> {
  const text = 'main:newsletter-sending.empty-basket';
  return (await confirmed({ title: t(text), message: htmlText(`${text}-message`) })) && empty(basketId);
}
