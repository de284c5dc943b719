import { Consts } from '@/consts';
import CapitalizedDocument, {
  type CapitalizedDocumentAttributes,
} from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type Widget from '@/corvex/models/widget/widget.model';
import type { StoreRequest } from '@/corvex/stores/store';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Behavior, Model, restUrl } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import routes from '@/fenwold/quillet/constants/routes';
import type { TriageRequest } from '@/fenwold/quillet/notifications';
import { REMOVED, stateOf } from '@/fenwold/quillet/triage';
import NotificationView from '@/fenwold/quillet/components/notification/notification.view';
import type HomeLayout from './views/home.view';
import { ask, isGone, reasonOf } from '@/lib/server';
import { holdFor } from '@/ui/core/hold';
import { mayReplace } from '@/ui/core/may-replace';

/** The language of the text that a document shows, when that is a translation: without it the server takes it for the original. */
function translationOf(document: Document): { translationLang?: string } {
  const language = document.getSelectedLang();
  const isTranslated =
    document instanceof CapitalizedDocument && document.get('translations')?.[language]?.body;
  return isTranslated ? { translationLang: language } : {};
}

/** Answers how to give a document the texts back that it has now. */
function rememberTexts(document: Document): () => void {
  const { body } = document.attributes;
  if (!(document instanceof CapitalizedDocument)) return () => document.set({ body });
  const translations = document.get('translations');
  return () => document.set({ body, translations });
}

/** Whether a text that was cut down may take the place of the one that the server has by now. */
async function mayReplaceBody(document: Document, opened: string): Promise<boolean> {
  // A search result becomes a document of the platform only now.
  if (!(document instanceof CapitalizedDocument)) return true;
  const { translationLang } = translationOf(document);
  const read = async () => {
    const { body, translations } = await ask<Partial<CapitalizedDocumentAttributes>>(
      restUrl(document.path()),
    );
    return { body: translationLang ? translations?.[translationLang]?.body : body };
  };
  return mayReplace({ body: opened }, { body: document.get('body') }, read);
}

/** A refusal is told in the server's words where it has some. The reader may have another document before him by then. */
const tellWhy =
  (document: Document): NonNullable<StoreRequest['error']> =>
  (_target, response, event) => {
    // Only the general alert knows the way to sign in again.
    if (response.status === 401) return;
    event.preventDefault();
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
      response,
      message: reasonOf(response),
      subtitle: t('quillet:articleList.actionFailed', { title: document.get('title') }),
    });
  };

/** What is left to process in a widget, and in its dashboard. */
function count(widget: Widget | undefined, from: string, to: string): void {
  const change = Number(to === Consts.ARTICLE_UNPROCESSED) - Number(from === Consts.ARTICLE_UNPROCESSED);
  const dashboard = widget?.get('dashboard');
  const changed = (items = 0) => ({ 'nb-items': Math.max(0, items + change) });
  widget?.set(changed(widget.get('nb-items')));
  dashboard?.set(changed(dashboard.get('nb-items')));
}

/** Carries out what the reader decides about a document, and announces how it ended. */
export default class Triage extends Behavior<object, HomeLayout> {
  /** List and viewer both offer the actions of a document: one runs at a time. */
  declare private acting: Set<Document>;

  initialize() {
    this.acting = new Set();
    const run = (operation: (request: TriageRequest) => Promise<void>) => (request: TriageRequest) =>
      void this.run(operation, request);
    this.listenTo(ventChannel, {
      [Events.ARTICLE_VALIDATE]: run((request) => this.validateArticle(request)),
      [Events.ARTICLE_DISCARD]: run((request) => this.processArticle(request, Consts.ARTICLE_DISCARDED)),
      [Events.ARTICLE_UNPROCESS]: run((request) => this.processArticle(request, Consts.ARTICLE_UNPROCESSED)),
      [Events.BASKET_ARTICLE_SAVE]: run((request) => this.saveBasketArticle(request)),
      [Events.BASKET_ARTICLE_REMOVE]: run((request) => this.removeBasketArticle(request)),
    });
  }

  /** Takes the content as the reader left it. What the server refuses isn't shown as the document's. */
  async validateArticle(request: TriageRequest): Promise<void> {
    const { model } = request;
    const restoreTexts = rememberTexts(model);
    const before = model.get('body');
    await mainChannel.request('store:document:updateContent', { id: model.id!, type: model.getType() });
    const isEdited = model.get('body') !== before;
    try {
      if (isEdited && !(await mayReplaceBody(model, before))) throw new Error('The reader goes on editing');
      await this.processArticle(request, Consts.ARTICLE_VALIDATED, isEdited);
    } catch (error) {
      restoreTexts();
      throw error;
    }
  }

  async processArticle(
    { model, collection, referrer }: TriageRequest,
    state: string,
    isEdited = false,
  ): Promise<void> {
    // Another list may be shown by now.
    const widgetId = referrer[Consts.TYPE_WIDGET];
    const widget = this.view.widget?.id === widgetId ? this.view.widget : undefined;
    const before = stateOf(model, Consts.TYPE_DASHBOARD);
    const isIndexed = model.getType() === Consts.TYPE_INDEXED_DOCUMENT;
    // A colleague may have corrected the text since it was read, and a list may know a document without its text.
    const body = (isEdited || isIndexed) && model.get('body');
    const article = await mainChannel.request('store:document:update', {
      model,
      error: tellWhy(model),
      data: {
        state,
        ...(body && { body }),
        ...translationOf(model),
        ...(isIndexed && { widget: widgetId ?? undefined }),
      },
    });
    article.set({ state });
    if (isIndexed) referrer.originalIndexedDoc = model;
    count(widget, before, state);
    this.announce({ model: article, collection, referrer }, before === state ? 'edited' : state);
  }

  async saveBasketArticle(request: TriageRequest): Promise<void> {
    const { model, inbox, data } = await this.inInbox(request);
    const state = Consts.BASKET_ARTICLE_SAVED;
    let hasLeft = false;
    const error: StoreRequest['error'] = (target, response, event) => {
      hasLeft = isGone(response);
      if (hasLeft) event.preventDefault();
      else tellWhy(model)(target, response, event);
    };
    try {
      await mainChannel.request('store:basket-article:updateUserState', {
        model,
        error,
        data: { ...data, state, ...translationOf(model) },
      });
    } catch (failure) {
      if (!hasLeft) throw failure;
      // Taken out elsewhere since the list was read. A dialog would close as the next document opens.
      model.set({ userState: REMOVED });
      this.view.fetchInbox().catch(() => {});
      return this.announce(request, 'gone');
    }
    model.set({ userState: state });
    inbox.set({ unprocessedArticlesCount: Math.max(0, inbox.get('unprocessedArticlesCount') - 1) });
    this.announce(request, state);
  }

  async removeBasketArticle(request: TriageRequest): Promise<void> {
    const { model, inbox, data } = await this.inInbox(request);
    await mainChannel.request('store:basket-article:deleteByDocId', { model, data, error: tellWhy(model) });
    const unprocessed = Number(stateOf(model, Consts.TYPE_BASKET) === Consts.BASKET_ARTICLE_UNPROCESSED);
    inbox.set({
      unprocessedArticlesCount: Math.max(0, inbox.get('unprocessedArticlesCount') - unprocessed),
      articlesCount: inbox.get('articlesCount') - 1,
    });
    model.set({ userState: REMOVED });
    this.announce(request, REMOVED);
  }

  /** The viewer has put a document of the list into the trash. */
  onArticleTrashed(document: Document): void {
    const { displayMode, widget } = this.view;
    if (displayMode === Consts.TYPE_BASKET) this.view.fetchInbox().catch(() => {});
    else count(widget, stateOf(document, displayMode), REMOVED);
  }

  private async run(
    operation: (request: TriageRequest) => Promise<void>,
    request: TriageRequest,
  ): Promise<void> {
    const { editor, model } = request;
    if (this.acting.has(model)) return;
    this.acting.add(model);
    await holdFor(operation(request), editor ? [editor] : []).catch(() =>
      ventChannel.trigger(Events.DOCUMENT_PROCESS_ERROR, { model }),
    );
    this.acting.delete(model);
    if (this.acting.size === 0 && this.view.articleList)
      ventChannel.trigger(Events.HIDE_LOADER, routes.DOC_LIST);
  }

  private async inInbox({ model }: TriageRequest) {
    if (!(model instanceof CapitalizedDocument)) throw new Error('The inbox holds no indexed documents');
    const inbox = this.view.inbox ?? (await mainChannel.request('store:inbox:getModel'));
    return { model, inbox, data: { basketId: inbox.get('basketId'), docId: model.id! } };
  }

  private announce({ model: article, collection, referrer }: TriageRequest, outcome: string): void {
    ventChannel.trigger(Events.ARTICLE_PROCESSED, { article, collection, referrer });
    const model = new Model({ notifClass: outcome, text: t(`quillet:notification.${outcome}`) });
    this.view.showChildView('notificationRegion', new NotificationView({ model }));
  }
}
