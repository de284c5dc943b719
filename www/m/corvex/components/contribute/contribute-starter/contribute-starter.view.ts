import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document.store';
import type { FailedResponse } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Share } from '@/lib/mobile-services/mobile-helper-service';
import { View, type AnyView } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import Form, { type Schema } from '@/ui/form/form.view';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import { reasonOf } from '@/lib/server';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';

const loadPreview = lazy(
  () => import('@/corvex/components/contribute/contribute-preview/contribute-preview.view'),
);

export interface FullyShowOptions {
  /** What another app of the phone has shared. */
  sharedData?: Share;
}

/**
 * The first screen of a contribution: it takes what the user gives, and lets the platform guess a document from it.
 * Triggers "layout:showPreview" with that document, for hosts that show a preview of their own.
 */
export default abstract class ContributeStarter<O extends object = object> extends View<
  O,
  CapitalizedDocument
> {
  declare protected form: Form;
  declare protected isInProgress: boolean;
  declare protected guard: InputGuard;
  /** The preview guards the input from then on: this view doesn't come back. */
  declare private isPreviewed: boolean;

  abstract get contributeType(): ContributeType;

  className() {
    return 'contribute-starter';
  }

  regions() {
    return { form: '.js-form' };
  }

  events(): Record<string, string> {
    return { 'click .js-preview': '_onClickPreview' };
  }

  initialize() {
    this.model = new CapitalizedDocument();
    this.isInProgress = this.isPreviewed = false;
    this.guard = this.own(new InputGuard(this.el, () => !this.isPreviewed && this.holdsInput()));
  }

  template() {
    return html`<p class="contribute-starter__help">
        ${t(`main:contribute.${this.contributeType}.description.help`)}
      </p>
      <section class="contribute-starter__box">
        <h2>${this.title()}</h2>
        <div class="js-form"></div>
      </section>
      ${waitingBar({ class: 'js-progress', label: t('main:dialog.wait'), hidden: true })}
      <div class="contribute-actions js-actions">${this.actions()}</div>`;
  }

  /** The host has brought the starter into view. */
  onFullyShow(_options: FullyShowOptions = {}): void {}

  _onClickPreview(): void {
    if (!this.form.commit()) this._onFormPostSubmit();
  }

  /** The form's values are valid. */
  _onFormPostSubmit(): void {}

  /** For hosts that take the starter out of the page while another one shows. */
  isAtStake(): boolean {
    return this.guard.isAtStake();
  }

  /** Whether something would be lost. */
  protected holdsInput(): boolean {
    return this.isRendered() && Object.values(this.form.getValue()).some(Boolean);
  }

  setInProgress(isInProgress: boolean): void {
    this.isInProgress = isInProgress;
    this.$('.js-progress').prop('hidden', !isInProgress);
  }

  /** What is typed now wouldn't be in what was sent. */
  protected hold<T>(request: Promise<T>): Promise<T> {
    const parts = this.el.querySelectorAll<HTMLElement>('.js-form, .js-actions');
    return holdFor(request, parts);
  }

  async showPreview(model: CapitalizedDocument): Promise<void> {
    const Preview = await loadPreview();
    if (this.isDestroyed()) return;
    this.setInProgress(false);
    const type = this.contributeType;
    const preview = new Preview({ model });
    // Not `listenTo`: the preview takes the place of this view.
    preview.on('document:created cancel', () => ventChannel.trigger(Events.LAYOUT_SHOW_NEW_CREATION, type));
    ventChannel.trigger(Events.LAYOUT_SHOW_IN_TAB_CONTENT, type, preview);
    if (!preview.isRendered()) preview.destroy();
    this.trigger(Events.LAYOUT_SHOW_PREVIEW, { model });
    this.isPreviewed = true;
    this.guard.noteSave();
  }

  protected title(): string {
    const type = this.contributeType;
    return t(`main:contribute.${type}.title.${type}`);
  }

  protected actions(): HtmlValue {
    return html`<button type="button" class="btn btn-raised btn-primary js-preview">
      ${t(`main:contribute.${this.contributeType}.action.preview`)}
    </button>`;
  }

  protected showForm(schema: Schema): void {
    this.form = new Form({ model: this.model, schema });
    this.listenTo(this.form, 'submit', this._onClickPreview);
    this.showChildView('form', this.form);
  }

  /** Goes on to the preview, and answers false when that failed; the user has been told, and his input stays. */
  protected async guess(data: object, complete?: (guessed: CapitalizedDocument) => void): Promise<boolean> {
    if (this.isInProgress) return true;
    this.setInProgress(true);
    loadPreview.preload();
    const goOn = async () => {
      const guessed = await mainChannel.request('store:capitalized-document:guessHeaderInformations', {
        model: this.model,
        data,
        error: (_document, response, event) => this.tellFailure(response, event),
      });
      complete?.(guessed);
      await this.showPreview(guessed);
    };
    try {
      await this.hold(goOn());
      return true;
    } catch {
      this.setInProgress(false);
      return false;
    }
  }

  private tellFailure(response: FailedResponse, event: Event): void {
    // The general alert knows the way to sign in again.
    if (response.status === 401) return;
    event.preventDefault();
    if (this.isDestroyed()) return;
    const message = t(`main:contribute.${this.contributeType}.flash.errorWhenGuessingContent`);
    const reason = response.status === 0 && !navigator.onLine ? t('main:start.offline') : reasonOf(response);
    const [field] = Object.keys(this.form.fields).slice(-1);
    this.form.setApiErrors([{ propertyPath: field, message: reason ? `${message}\n${reason}` : message }]);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** A starter's preview is to take its place. */
    [Events.LAYOUT_SHOW_IN_TAB_CONTENT](type: ContributeType, view: AnyView): void;
    /** A preview has ended: its tab needs a fresh starter. */
    [Events.LAYOUT_SHOW_NEW_CREATION](type: ContributeType): void;
  }
}
