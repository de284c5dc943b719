import { unsavedContent } from '@/corvex/helpers/give-basket';
import type Basket from '@/corvex/models/basket.model';
import type { NewsletterOptions } from '@/corvex/models/newsletter.model';
import '@/corvex/stores/newsletter.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { DeepModel, View, type AnyModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { previewPayload } from './payload';
import PreviewFrameView from './preview-frame.view';

type SendingFlags = NewsletterOptions['sendmailOptions'];

interface TemplatePreviewOptions {
  sendmailOptions?: SendingFlags;
  /** In the panel "html" the marks of a template's errors show. */
  panel?: string;
  /** The documents of an instant mail. */
  docList?: readonly Id[];
  /** What a new newsletter is made of. */
  basket?: Basket;
}

const MOST_ARTICLES = 50;
const SIGNED_OUT = 401;

/** Triggers "retry". */
class PreviewErrorView extends View<{ message?: string }> {
  triggers() {
    return { 'click button': 'retry' };
  }

  template() {
    const message = this.options.message || t('korvane:newsletter-wizard.preview-error');
    return html`<div class="error-template" role="alert">
      ${message}
      <button class="btn btn-flat btn-primary" type="button">${t('korvane:newsletter-wizard.retry')}</button>
    </div>`;
  }
}

/** How the newsletter would look with all that isn't saved yet. It triggers "preview-response" after each answer. */
export default class TemplatePreviewView extends View<TemplatePreviewOptions, DeepModel> {
  declare validTemplate: boolean;
  /** How many articles the newsletter had at the last answer. */
  declare nbArticles?: number;
  /** An answer to any earlier request is out of date. */
  declare private latest?: object;

  preinitialize() {
    this.validTemplate = false;
  }

  className() {
    return 'newsletter-preview';
  }

  regions() {
    return { preview: '.newsletter-preview__area' };
  }

  modelEvents() {
    return { 'change:template': 'render' };
  }

  template() {
    return html`<div class="newsletter-preview__area"></div>`;
  }

  onRender() {
    this.refresh();
  }

  /** Asks again; what is shown stays until the answer is there. */
  refresh(): void {
    this.options.sendmailOptions = { justRefresh: true, ...this.options.sendmailOptions };
    const request = this.requestFor(this.options.sendmailOptions);
    this.latest = request;
    this.el.ariaBusy = 'true';
    void mainChannel.request('store:newsletter:update', {
      ...request,
      success: (answered: AnyModel) => this.showAnswer(request, answered),
      error: (_newsletter, response, event) => {
        if (response.status !== SIGNED_OUT) event.preventDefault();
        this.showAnswer(request, undefined, response.statusMessage);
      },
    });
  }

  /** Mails the newsletter, as it is now, to the user alone. */
  sendTest() {
    return mainChannel.request(
      'store:newsletter:update',
      this.requestFor({ justRefresh: false, testMode: true }),
    );
  }

  private requestFor(sendmailOptions: SendingFlags) {
    const { model, options } = this;
    if (model.id === 0) for (const record of [model, model.originalModel]) record?.unset('id');
    return {
      id: model.id,
      // What was sent is written back with the answer: into the working copy, it would undo what was typed meanwhile.
      model: DeepModel.copyOf(model),
      data: { ...previewPayload(model), ...unsavedContent(options.docList, options.basket) },
      useCache: false,
      withPreview: true,
      temporaryModel: true,
      limit: MOST_ARTICLES,
      sendmailOptions,
      context: this,
    };
  }

  private showAnswer(request: object, answered?: AnyModel, message?: string): void {
    if (request !== this.latest || this.isDestroyed()) return;
    const markup = answered?.get('previewHtml') as string | undefined;
    this.validTemplate = Boolean(markup);
    this.nbArticles = answered?.get('nbArticles') as number | undefined;
    if (markup) this.frame().show(markup, { showErrors: this.options.panel === 'html' });
    else
      this.listenTo(this.showChildView('preview', new PreviewErrorView({ message })), 'retry', this.refresh);
    this.el.ariaBusy = null;
    this.trigger('preview-response');
  }

  private frame(): PreviewFrameView {
    const shown = this.getChildView('preview');
    return shown instanceof PreviewFrameView ? shown : this.showChildView('preview', new PreviewFrameView());
  }
}
