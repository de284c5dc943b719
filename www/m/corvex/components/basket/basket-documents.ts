/*
 * Keeps the shown basket, its documents and a failure flag as reactive state for a Vue scope.
 * Everything runs through show(): once at the start, after choose() has noted the step, and again
 * when a refresh names the basket that is open. Until the answer is there, the documents are
 * undefined.
 */
import { onScopeDispose, ref, shallowRef } from 'vue';
import { Consts } from '@/consts';
import type Baskets from '@/corvex/collections/baskets.coll';
import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import type Basket from '@/corvex/models/basket.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { noteStep } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';

export function openNewsletter(basket: Basket): void {
  const type = Consts.TYPE_NEWSLETTER;
  const cfg = { withHistory: true, withOwners: true };
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [type],
    ids: { [type]: basket.get('newsletter')?.id },
    cfg,
  });
}

/** What the user has chosen at this place: a reload doesn't know what he left. */
const chosenHere = () => (window.history.state as { basket?: Id } | null)?.basket;

/** The basket that is shown, at first the one that the user left, and its documents once they are there. */
export function useBasketDocuments(baskets: Baskets) {
  // The basket in the history state goes first, then the one marked as selected, then the first of
  // the list. The list must not be empty, since show() reads the id of the result.
  const left =
    baskets.find(({ id }) => id === chosenHere()) ?? baskets.find((one) => one.get('selected') === true);
  const shown = shallowRef(left ?? baskets.first()!);
  const documents = shallowRef<CapitalizedDocuments>();
  const hasFailed = ref(false);

  function show(basket: Basket): void {
    for (const other of baskets) other.set({ selected: other === basket });
    shown.value = basket;
    documents.value = undefined;
    hasFailed.value = false;
    void mainChannel.request('store:basket:getItem', {
      id: basket.id!,
      withArticles: true,
      success() {
        // Another basket may have been chosen meanwhile. If A is opened and then B, a late answer
        // for A must not put its documents under B.
        if (shown.value !== basket) return;
        // Articles without a document drop out when the list is flattened.
        const articles = basket.get('articles').models;
        documents.value = new CapitalizedDocuments(
          articles.flatMap((article) => article.get('article') ?? []),
        );
      },
      error(_basket, _response, event) {
        event.preventDefault();
        if (shown.value === basket) hasFailed.value = true;
      },
    });
  }

  function choose(basket: Basket): void {
    noteStep({ basket: basket.id });
    show(basket);
  }

  /** They were still on their way when he opened it. */
  const showAdded = (basket?: Id) => basket === shown.value.id && show(shown.value);
  ventChannel.on(Events.BASKET_REFRESH, showAdded);
  // The channel outlives the scope, so without this the handler would go on loading baskets for a
  // view that is gone.
  onScopeDispose(() => ventChannel.off(Events.BASKET_REFRESH, showAdded));

  show(shown.value);
  return { shown, documents, hasFailed, choose, show };
}
