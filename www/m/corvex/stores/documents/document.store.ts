import CapitalizedDocument, {
  type CapitalizedDocumentOptions,
} from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import { Consts } from '@/consts';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { answerAtOnce, type StoreAnswers, type StorePromise, type StoreRequest } from '@/corvex/stores/store';
import capitalizedStore from './capitalized-document.store';
import indexedStore from './indexed-document.store';

type Answer = StorePromise<Document>;

interface TypedRequest extends StoreRequest<Document>, Partial<CapitalizedDocumentOptions> {
  id: Id;
  type: string;
  /** The widget that lists the document. */
  widget?: Id;
}

interface ProcessRequest extends StoreRequest<Document> {
  model: Document;
  /** `translationLang`: the language of the body, when it isn't the document's own. */
  data: { state: string; body?: string; translationLang?: string; widget?: Id };
}

/** What readers left of a document's content, until they save it or think better of it. */
const edited = new Map<Document, string>();

// The news feed handles documents of either kind alike.
const isIndexed = (type: string) => type === Consts.TYPE_INDEXED_DOCUMENT;

const find = ({ id, type }: TypedRequest): Document =>
  isIndexed(type) ? IndexedDocument.findOrCreate({ id }) : CapitalizedDocument.findOrCreate({ id });

/** Writes a text where the document shows it: into its own, or into a translation. */
function writeBody(document: Document, body: string): void {
  const language = document.getSelectedLang();
  const own = document instanceof CapitalizedDocument ? document : undefined;
  const translations = own?.get('translations');
  const translation = translations?.[language];
  if (own && translation) {
    own.set({ translations: { ...translations, [language]: { ...translation, body } } });
  } else {
    document.set({ body });
  }
}

const documentStore = {
  getItem(request: TypedRequest): Answer {
    return isIndexed(request.type) ? indexedStore.getItem(request) : capitalizedStore.getItem(request);
  },

  /** Saves what a reader decided about a document; an indexed one becomes one of the platform's own. */
  update(request: ProcessRequest): Answer {
    const { model } = request;
    return model instanceof IndexedDocument
      ? indexedStore.capture({ ...request, model })
      : capitalizedStore.update(request);
  },

  /** Gives a document the content that its reader left of it. */
  updateContent(request: TypedRequest): Answer {
    const document = find(request);
    const body = edited.get(document);
    if (body !== undefined) writeBody(document, body);
    edited.delete(document);
    return answerAtOnce(request, document);
  },

  /** Remembers what is left of a document's content; the document itself changes when it is saved. */
  removeContent(request: TypedRequest & { body: string }): Answer {
    const document = find(request);
    edited.set(document, request.body);
    return answerAtOnce(request, document);
  },
};

mainChannel
  .reply('store:document:getItem', documentStore.getItem)
  .reply('store:document:update', documentStore.update)
  .reply('store:document:updateContent', documentStore.updateContent)
  .reply('store:document:removeContent', documentStore.removeContent);
ventChannel.on(Events.ARTICLE_EDITION_CANCELED, ({ model }) => void edited.delete(model));

export default documentStore;

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'document',
    typeof documentStore,
    (keyof typeof documentStore)[]
  > {}
}

declare module '@/events' {
  interface EventPayloads {
    /** A reader leaves a document's content as it was. */
    [Events.ARTICLE_EDITION_CANCELED](edition: { model: Document }): void;
  }
}
