import CapitalizedDocumentDuplicates from '@/corvex/collections/documents/capitalized-document-duplicates.coll';
import CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { restUrl, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Store, {
  type ListRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from '@/corvex/stores/store';

/** What becomes one document: the one that stays, those that it takes in, and those that only go. */
export interface Merge {
  keep: Id;
  merge: readonly Id[];
  delete: readonly Id[];
  /** The values chosen, by the names of the fields. */
  mergeFields?: object;
}

const documentOf = (id: Id) => CapitalizedDocument.findOrCreate({ id });

export class CapitalizedDocumentsDuplicatesStore extends Store<
  CapitalizedDocumentDuplicate,
  CapitalizedDocumentDuplicates
> {
  static model = CapitalizedDocumentDuplicate;
  static collection = CapitalizedDocumentDuplicates;

  /** The pairs that a document is in, or all pairs. */
  getCollection(request: ListRequest<CapitalizedDocumentDuplicates> = {}) {
    const { id } = request;
    const filters = { ...request.filters, ...(id && { id }) };
    return super.getCollection({ ...request, filters });
  }

  /** The addresses under which a document was met. */
  getUrls(request: StoreRequest<string[]> & { id: Id }): StorePromise<string[]> {
    return this.send(request, {
      about: documentOf(request.id),
      action: 'duplicateUrls',
      accepts: Array.isArray,
    });
  }

  /** Replaces the addresses; the answer is the list as it is kept. */
  updateUrls(request: StoreRequest<string[]> & { id: Id; data: readonly string[] }): StorePromise<string[]> {
    const options = { action: 'duplicateUrls', json: request.data };
    return this.send(request, { about: documentOf(request.id), method: 'POST', ...options });
  }

  /** The values that there are to choose from in a merge. */
  'prepare-merge'(request: StoreRequest<object> & Pick<Merge, 'keep' | 'merge'>): StorePromise<object> {
    const { keep, merge } = request;
    const options = { action: 'prepareMerge', json: { keep, merge } };
    return this.send(request, { about: documentOf(keep), method: 'POST', ...options });
  }

  merge(request: StoreRequest<CapitalizedDocument> & Merge): StorePromise<CapitalizedDocument> {
    const { keep, merge, delete: deleted, mergeFields } = request;
    const attrs = {
      keep,
      ...(merge.length > 0 && { merge }),
      ...(deleted.length > 0 && { delete: deleted }),
      ...(mergeFields && { mergeFields }),
    };
    const read = (answer: unknown) => CapitalizedDocument.fromAnswer(answer);
    return this.send(request, {
      about: documentOf(keep),
      method: 'PATCH',
      action: 'merge',
      json: attrs,
      read,
    }).done(() => ventChannel.trigger('documentsChange', [keep]));
  }

  /** Whether another document that says the same as one of these is published. */
  hasPublishedDuplicates(request: StoreRequest<boolean> & { ids: readonly Id[] }): StorePromise<boolean> {
    const url = restUrl('/capitalized-documents/check-published-duplicates');
    return this.send(request, { url, method: 'POST', data: JSON.stringify({ ids: request.ids }) });
  }
}

const operations = [
  'getCollection',
  'getUrls',
  'updateUrls',
  'prepare-merge',
  'merge',
  'hasPublishedDuplicates',
] as const;

export default new CapitalizedDocumentsDuplicatesStore().answer('capitalized-document-duplicate', operations);

declare module '@/events' {
  interface EventPayloads {
    /** Documents have come or gone, or are filed elsewhere; these are known to have changed. */
    documentsChange(ids?: readonly Id[]): void;
  }
}

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'capitalized-document-duplicate',
    CapitalizedDocumentsDuplicatesStore,
    typeof operations
  > {}
}
