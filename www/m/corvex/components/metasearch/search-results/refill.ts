import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { cancelableDebounce } from '@/lib/helpers/helpers';
import type { AnyView, PageableCollection } from '@/lib/mvc';

/**
 * When a result is deleted, the page of results is fetched again: the next result moves up, and the total is right. A list that
 * was created after the deletion had begun hears "destroy" instead of "realRemove".
 */
export function refillAfterDeletion(view: AnyView & { collection: unknown }): void {
  const collection = view.collection as PageableCollection;
  const refill = cancelableDebounce(() => void collection.fetch(), 0);
  view.listenTo(collection, 'realRemove destroy', refill);
  // A deleted document is in the trash: only its status changes.
  view.listenTo(collection, 'change:status', (model: CapitalizedDocument) => {
    if (model.isDeleted?.()) refill();
  });
}
