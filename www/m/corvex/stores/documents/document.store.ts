import CapitalizedDocument, {
  type CapitalizedDocumentOptions,
} from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import Consts from '@/consts';
import { Events } from '@/events';
import { $, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { StoreAnswers, StorePromise, StoreRequest } from '../store';
import './capitalized-document.store';
import './indexed-document.store';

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
  data: { state: string; body: string; translationLang?: string; widget?: Id };
}

/** What readers left of a document's content, until they save it or think better of it. */
const edited = new Map<Document, string>();

// The news feed handles documents of either kind alike.
const isIndexed = (type: string) => type === Consts.TYPE_INDEXED_DOCUMENT;

const find = ({ id, type }: TypedRequest): Document =>
  isIndexed(type) ? IndexedDocument.findOrCreate({ id }) : CapitalizedDocument.findOrCreate({ id });

function answerAtOnce(document: Document, request: TypedRequest): Answer {
  request.success?.(document, { status: 200 });
  return $.Deferred().resolve(document).promise() as unknown as Answer;
}

/** Writes a text where the document shows it: into its own, or into a translation. */
function writeBody(document: Document, body: string): void {
  const language = document.getSelectedLang();
  const translations = document instanceof CapitalizedDocument ? document.get('translations') : undefined;
  const translation = translations?.[language];
  if (translation) {
    document.set({ translations: { ...translations, [language]: { ...translation, body } } } as object);
  } else {
    document.set({ body });
  }
}

const documentStore = {
  getItem(request: TypedRequest): Answer {
    const kind = isIndexed(request.type) ? 'indexed-document' : 'capitalized-document';
    return mainChannel.request(`store:${kind}:getItem`, request as never) as unknown as Answer;
  },

  /** Saves what a reader decided about a document; an indexed one becomes one of the platform's own. */
  update(request: ProcessRequest): Answer {
    return mainChannel.request(`store:${request.model.getStoreName()}:update`, request as never) as Answer;
  },

  /** Gives a document the content that its reader left of it. */
  updateContent(request: TypedRequest): Answer {
    const document = find(request);
    const body = edited.get(document);
    if (body !== undefined) writeBody(document, body);
    edited.delete(document);
    return answerAtOnce(document, request);
  },

  /** Remembers what is left of a document's content; the document itself changes when it is saved. */
  removeContent(request: TypedRequest & { body: string }): Answer {
    const document = find(request);
    edited.set(document, request.body);
    return answerAtOnce(document, request);
  },
};

const operations = ['getItem', 'update', 'updateContent', 'removeContent'] as const;

for (const operation of operations) {
  mainChannel.reply(`store:document:${operation}`, documentStore[operation] as never);
}
ventChannel.on(Events.ARTICLE_EDITION_CANCELED, ({ model }) => void edited.delete(model));

export default documentStore;

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'document', typeof documentStore, typeof operations> {}
}

declare module '@/events' {
  interface EventPayloads {
    /** A reader leaves a document's content as it was. */
    [Events.ARTICLE_EDITION_CANCELED](edition: { model: Document }): void;
  }
}
