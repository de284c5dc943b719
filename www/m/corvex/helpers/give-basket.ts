import Consts from '@/consts';
import Basket from '@/corvex/models/basket.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import '@/corvex/stores/basket.store';
import { mainChannel } from '@/message-channels';

/**
 * Sees that a saved newsletter has a basket: the one that the user came from, else a new one. Answers false after a
 * failure, of which the user has been told.
 */
export async function giveBasket(saved: Newsletter, origin?: Basket): Promise<boolean> {
  if (saved.get('basket')?.isNew() === false) return true;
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
    if (origin?.get('basketType') === Consts.BASKET_TYPE_NEWSLETTER) {
      await mainChannel.request('store:basket:update', { ...request, model: origin });
    } else {
      const collection = await mainChannel.request('store:basket:getCollection');
      await mainChannel.request('store:basket:create', { ...request, model: new Basket(), collection });
    }
    return true;
  } catch {
    return false;
  }
}
