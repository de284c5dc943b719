/*
 * Asks for a name, then has the store channel create a newsletter basket in the given collection.
 * A submit answers true only after the request has succeeded; failed validation and a refused
 * request both answer false. On success the parent dialog closes first and the new basket is
 * handed to the caller's callback afterwards.
 */
import { Consts } from '@/consts';
import type Baskets from '@/corvex/collections/baskets.coll';
import type Basket from '@/corvex/models/basket.model';
import type { FailedResponse } from '@/corvex/stores/store';
import { mainChannel } from '@/message-channels';
import type Dialog from '@/ui/Dialog/Dialog.view';
import Form from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';

export interface BasketFormOptions {
  baskets: Baskets;
  onCreated?(basket: Basket): void;
}

/** Asks for the name of a new basket. */
export default class BasketFormView extends Form<BasketFormOptions> {
  declare parentDialog?: Dialog;

  schema(): Schema {
    return { name: { title: 'main:basket.name', validators: ['required'] } };
  }

  async onSubmit(): Promise<boolean> {
    // A truthy result of validate() means that something is wrong, so nothing is sent.
    if (this.validate()) return false;
    const { baskets: collection, onCreated } = this.options;
    const data = { ...this.getValue(), basketType: Consts.BASKET_TYPE_NEWSLETTER };
    try {
      const basket = await mainChannel
        .request('store:basket:create', {
          context: this,
          collection,
          data,
          // Without owners named, it is the user's own.
          properties: { name: true, basketType: true },
        })
        .fail((_model, response: FailedResponse) => this.setApiErrors(response.responseJSON?.violations));
      // Reached only when the request succeeded: a failure makes the await throw, after the fail
      // handler has put the server's violations on the form.
      this.parentDialog?.close();
      onCreated?.(basket);
      return true;
    } catch {
      return false;
    }
  }
}
