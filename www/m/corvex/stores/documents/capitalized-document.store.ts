import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import type WidgetDocuments from '@/corvex/collections/widget-documents.coll';
import CapitalizedDocument, { type Translation } from '@/corvex/models/documents/capitalized-document.model';
import { Consts } from '@/consts';
import DocumentRelevanceVote from '@/corvex/models/documents/document-relevance-vote.model';
import { announceChange } from '@/corvex/stores/attribute-changes';
import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { isRecord, noteChange, Opening, restUrl, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { tellSignedOut } from '@/lib/quietly';
import { callServer, reasonOf, type ServerCall } from '@/lib/server';
import Store, {
  answerAtOnce,
  mergeWithPresent,
  refuseAtOnce,
  type FailedResponse,
  type ItemRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from '@/corvex/stores/store';

type DocumentRequest = ItemRequest<CapitalizedDocument>;

interface TranslationRequest extends StoreRequest<Translation> {
  model: CapitalizedDocument;
}

interface LanguageRequest extends StoreRequest<string> {
  model: CapitalizedDocument;
}

/** A list of documents as a link names it: by its ids, or by the query text of a classic list. */
export interface DocListRequest extends StoreRequest {
  docListIds?: string | readonly Id[];
  docListParams?: string;
}

const toVotes = (answer: unknown) => DocumentRelevanceVote.fromAnswer(answer);

const announce = (name: 'hashtags' | 'author' | 'truth') => (document: CapitalizedDocument) =>
  announceChange(document.id!, { [name]: document.get(name) });

/** The widget or the page whose list a classic link shows. */
function contextOf(params: string): string | undefined {
  const [, widget] = /&myqiv=([^&]+)/.exec(params) ?? [];
  return widget?.split('_')[0] || /&nid=([^&]+)/.exec(params)?.[1];
}

export class CapitalizedDocumentStore extends Store<CapitalizedDocument, CapitalizedDocuments> {
  static model = CapitalizedDocument;
  static collection = CapitalizedDocuments;
  static contextName = Consts.TYPE_CAPITALIZED_DOCUMENT;

  /** The last translation asked for, so that it can be stopped. */
  declare private translation?: JQuery.jqXHR;

  /**
   * Whoever comes from a newsletter reads the texts that it sent, anybody else the document's own. One model holds them in
   * turn, so that what was read before is no answer once they change. Whoever changes something in it reads neither.
   */
  protected itemOf(request: DocumentRequest): CapitalizedDocument {
    if (request.model || request.action || request.data) return super.itemOf(request);
    const before = CapitalizedDocument.find(request.id)?.options?.newsletterHistoryId;
    const document = super.itemOf({ newsletterHistoryId: undefined, ...request } as DocumentRequest);
    if (document.options.newsletterHistoryId !== before) noteChange();
    return document;
  }

  /** The server answers with the document's own texts: whoever reads those that a newsletter sent keeps them. */
  protected itemFrom(answer: unknown, document: CapitalizedDocument): CapitalizedDocument {
    if (!isRecord(answer) || !document.options.newsletterHistoryId) return super.itemFrom(answer, document);
    const { title: _title, summary: _summary, authorComment: _comment, ...others } = answer;
    return super.itemFrom(others, document);
  }

  /** The documents of a link, as the list that a screen shows. */
  getDocList({ docListIds, docListParams = '' }: DocListRequest) {
    if (docListIds === undefined) return this.getLinkedList(docListParams);
    const docList = typeof docListIds === 'string' ? docListIds.split(',').filter(Boolean) : docListIds;
    return this.getCollection({
      docList,
      // No ids would ask for every document.
      returnEmptyCollection: docList.length === 0,
      httpFetchMethod: 'POST',
      includes: { with_stats: true },
    });
  }

  private getLinkedList(docListParams: string): StorePromise<WidgetDocuments> {
    const contextId = contextOf(docListParams);
    if (contextId) {
      return mainChannel.request('store:widget:getDocList', {
        contextIds: { [Consts.TYPE_WIDGET]: contextId },
        docListParams,
      });
    }
    const error = {
      subtitle: 'ContextId not found',
      message: 'Impossible to load this page, please close the window manually.',
    };
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, error);
    return refuseAtOnce(error);
  }

  /** The request names all hashtags: what others have done to them since the page read them holds, too. */
  updateHashtags(request: DocumentRequest) {
    const document = this.itemOf(request);
    const opening = new Opening({ hashtags: document.get('hashtags') });
    return this.send(request, async () => {
      const url = restUrl(document.path(), { with_tags: true });
      const json = await mergeWithPresent(opening, request.data ?? {}, { url });
      const answer: unknown = await callServer({
        about: document,
        action: 'updateHashtags',
        method: 'PATCH',
        json,
      });
      return this.itemFrom(answer, document);
    }).done(announce('hashtags'));
  }

  /** Nothing is destroyed: the document only changes its status. */
  putInTrash(request: DocumentRequest & { id: Id }) {
    return this.act({ ...request, data: { docId: request.id } }, 'putInTrash');
  }

  updateAuthor({ authors, ...request }: DocumentRequest & { id: Id; authors: string | readonly string[] }) {
    return this.act({ ...request, data: { authors } }, 'updateAuthor', 'POST').done(announce('author'));
  }

  /** Recommends a document into the inboxes of others. */
  addToInbox({
    docId,
    recipients,
    ...request
  }: DocumentRequest & { docId: Id; recipients: readonly string[] }) {
    return this.act({ ...request, id: docId, data: { docId, recipients } }, 'addToInbox');
  }

  extractVideos(request: DocumentRequest & { model: CapitalizedDocument }) {
    return this.act({ ...request, data: request.model.toJSON({ body: true }) }, 'extractVideos');
  }

  /** Tells that somebody reads a document; it counts once for a page. */
  updateReadCount(request: DocumentRequest & { id: Id }) {
    return this.getItem({ ...request, action: 'updateReadCount', once: true });
  }

  'update-fake-level'({
    data,
    ...request
  }: DocumentRequest & { data: { model: CapitalizedDocument; fakeLevelValue: number } }) {
    const { model, fakeLevelValue } = data;
    return this.act({ ...request, model, data: { 'fake-level': fakeLevelValue } }, 'updateFakeLevel').done(
      announce('truth'),
    );
  }

  /** Lets the server fill a new document from a note, a file or an address; it isn't saved yet. */
  guessHeaderInformations(request: DocumentRequest & { data: object }) {
    return this.create({
      ...request,
      collection: new CapitalizedDocuments(),
      action: 'guessHeaderInformations',
      properties: Object.fromEntries(Object.keys(request.data).map((field) => [field, true as const])),
      success(document, status) {
        document.unset('id');
        request.success?.(document, status);
      },
    });
  }

  getVotesDetails(
    request: StoreRequest<DocumentRelevanceVote> & { id: Id },
  ): StorePromise<DocumentRelevanceVote> {
    const document = CapitalizedDocument.findOrCreate({ id: request.id });
    return this.send(request, { about: document, url: restUrl(`${document.path()}/votes`), read: toVotes });
  }

  /** Votes for a document's relevance, from 1 to 3. */
  vote(
    request: StoreRequest<DocumentRelevanceVote> & { id: Id; vote: number },
  ): StorePromise<DocumentRelevanceVote> {
    const document = CapitalizedDocument.findOrCreate({ id: request.id });
    const options = { url: restUrl(`${document.path()}/vote`), json: { vote: request.vote } };
    return this.send(request, { about: document, method: 'POST', ...options, read: toVotes }).done((votes) =>
      announceChange(request.id, { relevance: votes.get('average') }),
    );
  }

  /** Lets the server translate a document; the new translation joins the others, and the document triggers "translated". */
  translate(request: TranslationRequest & { target: string; source?: string }): StorePromise<Translation> {
    const { model, target, source } = request;
    const settings = {
      url: restUrl(`${model.path()}/translations/auto`),
      method: 'POST' as const,
      data: JSON.stringify({ source, target }),
    };
    return this.askTranslation(
      settings,
      request,
      (translation) => {
        model.set({ translations: { ...model.get('translations'), [target]: translation } });
        model.trigger('translated', target);
      },
      (response) => {
        const { responseJSON } = response;
        const message = responseJSON?.title || reasonOf(response) || t('main:alertGeneric.alert-subtitle');
        if (responseJSON?.code === 'TRANSLATION_ERROR_SAME_LANGUAGE') SnackBarModule().warning(message);
        else SnackBarModule().error(message);
      },
    );
  }

  /** Reads a translation that the server has; whoever asks draws it. */
  getTranslations(request: TranslationRequest & { lang: string }): StorePromise<Translation> {
    const { model, lang } = request;
    return this.askTranslation(
      { url: restUrl(`${model.path()}/translations/${encodeURIComponent(lang)}`) },
      request,
      (translation) =>
        model.set({ translations: { ...model.get('translations'), [lang]: translation } }, { silent: true }),
      ({ statusText, statusMessage }) =>
        ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, { response: statusText, message: statusMessage }),
    );
  }

  private askTranslation(
    settings: ServerCall,
    request: TranslationRequest,
    keep: (translation: Translation) => void,
    tell: (response: FailedResponse) => void,
  ): StorePromise<Translation> {
    const onSend = (xhr: JQuery.jqXHR) => {
      this.translation = xhr;
    };
    const asked: StoreRequest<Translation> = {
      ...request,
      error(object, response, event) {
        // Whoever stops a translation needn't be told.
        if (response.statusText === 'abort') return;
        request.error?.(object, response, event);
        if (!event.defaultPrevented && !tellSignedOut(response)) tell(response);
      },
    };
    return this.sendQuietly(asked, {
      ...settings,
      onSend,
      read(answer) {
        keep(answer as Translation);
        return answer as Translation;
      },
    });
  }

  abortTranslation(): void {
    this.translation?.abort();
  }

  /** The language of a document; it is found out only when nobody has said it, or when it must be. */
  detectLanguage(request: LanguageRequest): StorePromise<string> {
    const { model } = request;
    const known = model.get('lang');
    if (known.toLowerCase() !== 'xx' && !getConfig('documentsI18n.forceLanguageDetection')) {
      return answerAtOnce(request, known);
    }
    const url = restUrl(`${model.path()}/detect-language`);
    return this.send(request, () =>
      Promise.resolve<string>(callServer({ method: 'POST', url })).catch(() => known),
    );
  }
}

const operations = [
  'create',
  'getCollection',
  'getItem',
  'update',
  'updateHashtags',
  'getContext',
  'getVotesDetails',
  'vote',
  'guessHeaderInformations',
  'translate',
  'getTranslations',
  'detectLanguage',
  'updateAuthor',
  'updateReadCount',
  'addToInbox',
  'extractVideos',
  'getDocList',
  'update-fake-level',
] as const;

const store = new CapitalizedDocumentStore().answer('capitalized-document', operations);

mainChannel.reply('store:capitalized-document:delete', store.putInTrash, store);
mainChannel.on('store:capitalized-document:translate-abort', store.abortTranslation, store);

export default store;

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'capitalized-document',
    CapitalizedDocumentStore,
    typeof operations
  > {
    'store:capitalized-document:delete': CapitalizedDocumentStore['putInTrash'];
  }
  interface MainNotifications {
    /** Stops the translation that is under way. */
    'store:capitalized-document:translate-abort'(): void;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** A document's language is found out even if somebody has named it. */
    'documentsI18n.forceLanguageDetection': boolean;
  }
}
