import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { cancelableDebounce } from '@/lib/helpers/helpers';
import type { AnyView, PageableCollection } from '@/lib/mvc';

/**
 * A page of results that lost one for good gets the next one, and counts without it. Whoever is back before the server has
 * deleted it has a new list, which hears no "realRemove".
 */
export function refillAfterDeletion(view: AnyView & { collection: unknown }): void {
  const collection = view.collection as PageableCollection;
  const refill = cancelableDebounce(() => void collection.fetch(), 0);
  view.listenTo(collection, 'realRemove destroy', refill);
  // Documents go to the trash.
  view.listenTo(collection, 'change:status', (model: CapitalizedDocument) => {
    if (model.isDeleted?.()) refill();
  });
}
