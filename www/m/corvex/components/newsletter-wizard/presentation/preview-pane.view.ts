/*
 * Shows the newsletter's preview and renews it a short while after the model changes or the event
 * bus asks for it. A refresh first compares the payload with the one last asked for, so changes
 * that do not affect the preview cost no request. Each answer updates the article count.
 */
import type Basket from '@/corvex/models/basket.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type DeepModel, type Id } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { previewPayload } from '@/corvex/components/newsletter-wizard/preview/payload';
import TemplatePreviewView from '@/corvex/components/newsletter-wizard/preview/template-preview.view';

interface PreviewPaneOptions {
  docList?: readonly Id[];
  basket?: Basket;
  /** What never goes out by mail has no test. */
  canTest: boolean;
}

const TYPING_PAUSE = 300;

/** The preview, which follows the working copy, with the number of its articles and a way to get it by mail. */
export default class PreviewPaneView extends View<PreviewPaneOptions, DeepModel> {
  declare private preview: TemplatePreviewView;
  /** What the preview was last asked for. */
  declare private asked: string;

  className() {
    return 'preview-pane';
  }

  regions() {
    return { preview: '.preview-pane__page' };
  }

  events() {
    return { 'click .js-test': 'onSendTest' };
  }

  modelEvents() {
    return { change: 'refreshSoon' };
  }

  template() {
    return html`<div class="preview-pane__bar">
        <h2>${t('korvane:newsletter-wizard.preview-title')}</h2>
        <span class="js-count" role="status"></span>
        <button
          class="btn btn-flat btn-primary js-test"
          type="button"
          ${!this.options.canTest && html`hidden`}
        >
          <i class="icon icon-send" aria-hidden="true"></i>${t('korvane:newsletter-wizard.preview-send-test')}
        </button>
      </div>
      <div class="preview-pane__page"></div>`;
  }

  onRender() {
    // Noted before the preview is shown, so that a first change which leaves the payload alone
    // asks for nothing.
    this.asked = this.state();
    const { docList, basket } = this.options;
    this.preview = new TemplatePreviewView({ model: this.model, docList, basket });
    this.listenTo(this.preview, 'preview-response', this.showCount);
    this.showChildView('preview', this.preview);
  }

  /**
   * Calls that come close together do no harm: once one has refreshed, the next finds the same
   * state.
   */
  refreshSoon(): void {
    this.runLater(() => this.refresh(), TYPING_PAUSE, 'refresh');
  }

  onSendTest({ currentTarget: button }: JQuery.ClickEvent<HTMLElement, unknown, HTMLButtonElement>) {
    // `aria-disabled` does not stop clicks, so the guard has to. Unlike `disabled`, it lets the
    // button keep the focus.
    if (button.ariaDisabled) return;
    button.ariaDisabled = 'true';
    void this.preview
      .sendTest()
      .done(() => SnackBarModule().success(t('korvane:newsletter-wizard.preview-test-sent')))
      .always(() => (button.ariaDisabled = null));
  }

  /**
   * As a string, two payloads can be compared by value.
   */
  private state(): string {
    return JSON.stringify(previewPayload(this.model));
  }

  private refresh(): void {
    const state = this.state();
    // An unchanged payload is asked for again only if the last preview had no valid template.
    if (state === this.asked && this.preview.validTemplate) return;
    this.asked = state;
    // Who writes a template's source has to see what is wrong in it.
    this.preview.options.panel = this.model.get('template_configuration.sourceCode') ? 'html' : undefined;
    // Comes after the panel is set, so that the request can take it into account.
    this.preview.refresh();
  }

  private showCount(): void {
    // Undefined clears the text, while 0 is a count and is shown.
    const count = this.preview.nbArticles;
    this.$('.js-count').text(
      count === undefined ? '' : t('korvane:newsletter-wizard.preview-count', { count }),
    );
  }
}
