import { Consts } from '@/consts';
import IndexedDocuments from '@/corvex/collections/documents/indexed-documents.coll';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import { restUrl, type Id } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import Store, {
  type FailedResponse,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from '@/corvex/stores/store';

/** Where a document was found: its data source, and the widget that lists it. */
interface Finding extends StoreRequest {
  filters?: { idx?: string };
  widget?: Id;
  contextId?: Id;
}

export class IndexedDocumentStore extends Store<IndexedDocument, IndexedDocuments> {
  static model = IndexedDocument;
  static collection = IndexedDocuments;

  protected itemOf(request: Finding): IndexedDocument {
    const document = super.itemOf(request);
    const { filters, context, widget, contextId } = request;
    document.options.withBody = true;
    if (filters?.idx) document.options.idx = filters.idx;
    if (context === Consts.TYPE_WIDGET) document.options.widgetIds = widget ?? contextId;
    return document;
  }

  /** Such a document can't be changed: its changes make it a document of the platform. */
  capture(
    request: StoreRequest<CapitalizedDocument> & { model: IndexedDocument },
  ): StorePromise<CapitalizedDocument> {
    const { model, data } = request;
    const url = restUrl('/capitalized-documents/from-indexed-document', { mode: APP_NAME });
    const attrs = { ...data, indexedDocument: model.id };
    const read = (answer: unknown) => CapitalizedDocument.fromAnswer(answer);
    return this.send(reportingCapture(request), { about: model, method: 'POST', url, json: attrs, read });
  }

  /** Takes the page of a list into the platform. */
  capitalize(request: StoreRequest<true> & { collection: IndexedDocuments }): StorePromise<true> {
    const { collection, data = {} } = request;
    const query = [`mode=${APP_NAME}`, ...collection.buildFilters(), ...collection.getStateOptionsForUrl()];
    const url = getQivRestUrl('/indexed-documents/capitalize', query.join('&'));
    return this.send(reportingCapture(request), {
      about: collection,
      method: 'POST',
      url,
      json: data,
      read: () => true,
    });
  }
}

/** The news feed tells by itself why a document wasn't taken, since it then goes on with the next one. */
function reportingCapture<T>(request: StoreRequest<T>): StoreRequest<T> {
  return {
    ...request,
    error(object, response, event) {
      request.error?.(object, response, event);
      if (event.defaultPrevented || APP_NAME !== Consts.APP_LANTERNEL) return;
      event.preventDefault();
      mainChannel.trigger('controller:handleCapitalizationError', response);
    },
  };
}

const operations = ['getItem', 'getCollection', 'capitalize'] as const;

const store = new IndexedDocumentStore().answer('indexed-document', operations);

mainChannel.reply('store:indexed-document:update', store.capture, store);

export default store;

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'indexed-document', IndexedDocumentStore, typeof operations> {
    'store:indexed-document:update': IndexedDocumentStore['capture'];
  }
  interface MainNotifications {
    /** A document couldn't be taken into the platform. */
    'controller:handleCapitalizationError'(response: FailedResponse): void;
  }
}
