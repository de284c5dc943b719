import { Consts } from '@/consts';
import Basket from '@/corvex/models/basket.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import '@/corvex/stores/basket.store';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** An inbox stays its owner's: its newsletter gets a basket of its own. */
export const feedsNewsletters = (basket?: Basket): basket is Basket =>
  basket?.get('basketType') === Consts.BASKET_TYPE_NEWSLETTER;

/** What a newsletter will hold that the server can't know yet: the documents given, or the basket it is made of. */
export function unsavedContent(docList: readonly Id[] = [], origin?: Basket) {
  if (docList.length > 0) return { docList };
  return feedsNewsletters(origin) && !origin.get('newsletter')?.id ? { basketId: origin.id } : {};
}

/**
 * Sees that a saved newsletter has a basket: the one that the user came from, else a new one. Rejects after a failure, of
 * which the user has been told.
 */
export async function giveBasket(saved: Newsletter, origin?: Basket): Promise<void> {
  if (saved.get('basket')?.isNew() === false) return;
  const data = {
    name: saved.get('name'),
    basketType: Consts.BASKET_TYPE_NEWSLETTER,
    newsletter: { id: saved.id },
    owners: saved.get('owners').map(({ id }) => ({ id })),
  };
  const request = {
    data,
    properties: { name: true, basketType: true, newsletter: { id: true }, owners: [{ id: true }] },
  } as const;
  try {
    if (feedsNewsletters(origin)) {
      await mainChannel.request('store:basket:update', { ...request, model: origin });
    } else {
      const collection = await mainChannel.request('store:basket:getCollection');
      await mainChannel.request('store:basket:create', { ...request, model: new Basket(), collection });
    }
  } catch {
    // What was refused is no field of the newsletter.
    throw new Error('The newsletter got no basket');
  }
}
