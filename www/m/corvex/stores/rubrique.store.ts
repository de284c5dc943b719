/*
 * Answers `rubrique` requests. Lists and items go through the shared store, with the list request
 * tidied first, while the filing of documents has an address of its own, where one private method
 * serves both reading and writing.
 */
import Rubriques from '@/corvex/collections/rubriques.coll';
import Rubrique from '@/corvex/models/rubrique.model';
import { restUrl, type Id } from '@/lib/mvc';
import Store, { type ListRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

interface DocumentsRequest extends StoreRequest {
  data: { f_doc: readonly Id[] };
}
interface FilingRequest extends StoreRequest {
  /**
   * One request carries both the sections to add and those to remove, for the same documents.
   */
  data: {
    addedRubriquesIds: readonly Id[];
    deletedRubriquesIds: readonly Id[];
    documentsIds: readonly Id[];
  };
}

export class RubriqueStore extends Store<Rubrique, Rubriques> {
  static model = Rubrique;
  static collection = Rubriques;

  getCollection(request: ListRequest<Rubriques> = {}): StorePromise<Rubriques> {
    // Without a `perPage` the list is asked for with `null`, so it comes whole; a caller's own
    // number is kept.
    const { parentId, perPage = null } = request;
    // An empty or zero `parentId` counts as none. Both values stand after the spread, or the
    // caller's raw ones would win.
    return super.getCollection({ ...request, parentId: parentId || undefined, perPage });
  }

  /** The sections that some documents are filed in. */
  getCollectionForDoc(request: DocumentsRequest): StorePromise<unknown> {
    return this.askForDocuments('GET', request);
  }

  /** Files documents in sections, and takes them out of others. */
  setRubriquesForDocs(request: FilingRequest): StorePromise<unknown> {
    return this.askForDocuments('POST', request);
  }

  private askForDocuments(method: 'GET' | 'POST', request: StoreRequest): StorePromise<unknown> {
    const url = restUrl('/rubriques-for-documents');
    // Documents may be in no section.
    return this.sendQuietly(request, {
      url,
      method,
      data: request.data,
      // An empty list passes as an answer; `null` doesn't.
      accepts: (answer) => answer !== null,
    });
  }
}

const operations = [
  'create',
  'getCollection',
  'getItem',
  'getCollectionForDoc',
  'setRubriquesForDocs',
] as const;

export default new RubriqueStore().answer('rubrique', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'rubrique', RubriqueStore, typeof operations> {}
}
