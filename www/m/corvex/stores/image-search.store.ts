import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { restUrl } from '@/lib/mvc';
import Store, { type ListRequest, type StoreAnswers, type StorePromise, type StoreRequest } from './store';

type FacialRequest = ListRequest<CapitalizedDocuments> & {
  collection?: CapitalizedDocuments;
  /** The address of the picture. */
  image?: string;
};

/** Looks for where else a picture, or a face on it, appears. */
export class ImageSearchStore extends Store<CapitalizedDocument, CapitalizedDocuments> {
  static model = CapitalizedDocument;
  static collection = CapitalizedDocuments;

  /** Finds the platform's documents that show the same faces. */
  facial({ image, ...request }: FacialRequest = {}): StorePromise<CapitalizedDocuments> {
    const collection = request.collection ?? new CapitalizedDocuments();
    collection.options.httpFetchMethod = 'POST';
    collection.actions = () => ({ facial: { path: '/img_reco/search', query: { image } } });
    // The picture isn't in the list's address: each search is one of its own.
    return this.getCollection({ ...request, collection, action: 'facial', useCache: false });
  }

  /** Asks the outside service. */
  tineye(request: StoreRequest): StorePromise<unknown> {
    return this.sendQuietly(request, {
      method: 'POST',
      url: restUrl('/tineye/search'),
      json: request.data ?? {},
    });
  }
}

const operations = ['facial', 'tineye'] as const;

export default new ImageSearchStore().answer('image-search', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'image-search', ImageSearchStore, typeof operations> {}
}
