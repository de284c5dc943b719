/*
 * Shows a guessed document, lets its texts and properties be corrected and has it created through
 * the store. The view is either reading or editing: the texts have a form that exists only while
 * editing, whereas the properties view stays throughout and is asked for its values when sending.
 * A change in either leads to refreshButtons, which names the missing fields and locks the
 * buttons. From the press on create until a refusal, isSent blocks editing, going back and a
 * second sending.
 */
import { Consts } from '@/consts';
import type Attachment from '@/corvex/models/attachment.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document.store';
import type { FailedResponse } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { coverPage } from '@/lib/navigation/steps';
import type { Violation } from '@/lib/server';
import { holdFor, pressedControls } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
import type { Values } from '@/ui/form/form.view';
import PreviewFinishDialogView from '@/corvex/components/contribute/contribute-finish/preview-finish-dialog.view';
import type { ContributionContext } from '@/corvex/components/contribute/contribution';
import { isEmbedded } from './choices';
import PropertiesView from './properties.view';
import ReadingView from './reading.view';
import TextsForm from './texts.form';

/**
 * These names serve twice: they select what is sent from the model, and they tell which of the
 * server's violations belong to the texts form.
 */
const TEXTS = ['title', 'summary', 'authorComment', 'body'];
const FILE_FIELDS = ['fileName', 'mimeType', 'isMain', 'origin'];

const button = (name: string, label: string, classes = '') =>
  html`<button type="button" class="btn ${classes} js-${name}">${t(label)}</button>`;

/**
 * A name that the values lack is left out instead of appearing as undefined, so it doesn't get
 * into the list of properties passed at creation either.
 */
const pick = (values: object, names: string[]): Values =>
  Object.fromEntries(Object.entries(values).filter(([name]) => names.includes(name)));

/**
 * The document that the platform has guessed, to be checked, completed and created. Triggers "document:created" when
 * the contribution is over, and "cancel" when it is given up.
 */
export default class PreviewView extends View<ContributionContext, CapitalizedDocument> {
  declare private videos: Collection<Attachment>;
  declare private properties: PropertiesView;
  /** There while the texts are edited. */
  declare private form?: TextsForm;
  /** From the press on the button on, unless the platform refuses. */
  declare private isSent?: boolean;
  declare private guard: InputGuard;

  className() {
    return 'contribute-preview';
  }

  regions() {
    return { properties: '.js-properties', reading: '.js-reading', texts: '.js-texts' };
  }

  events() {
    return {
      'click .js-edit': () => this.edit('title'),
      'click .js-cancel, .js-cancel-edit': () => void this.goBack(),
      'click .js-validate': 'onClickValidate',
      'click .js-create': '_onClickCreate',
    };
  }

  template() {
    const create = isEmbedded(this.options)
      ? 'main:contribute.embedded.submitButton'
      : 'main:contribute.preview.action.create';
    return html`<header class="contribute-preview__head">
        <h2 class="js-heading" tabindex="-1"></h2>
        ${button('edit', 'main:dialog.edit', 'js-when-reading')}
        <p>${t('main:form.star-required')}</p>
      </header>
      <div class="js-properties"></div>
      <div class="js-reading js-when-reading"></div>
      <div class="js-texts"></div>
      <div class="contribute-actions contribute-preview__actions">
        <p class="contribute-actions__note js-missing" role="status"></p>
        ${button('cancel', 'main:contribute.preview.action.cancel', 'js-when-reading')}
        ${button('cancel-edit', 'main:contribute.preview.action.cancelEdit', 'js-when-editing')}
        ${button('create', create, 'btn-raised btn-primary js-when-reading')}
        ${button('validate', 'main:contribute.preview.action.validate', 'btn-raised btn-primary js-when-editing')}
      </div>`;
  }

  onRender() {
    const { model, options: context } = this;
    // These only hold places: the platform fetches the videos once the document exists.
    const announced = model.get('attachments').filter((file) => file.get('simulation') === true);
    // Taken out of the model, they are also kept out of the attachments that getData sends.
    model.get('attachments').remove(announced);
    // A second render finds no announced files, because the first has removed them from the model.
    // The existing collection is therefore kept, or the videos would be lost.
    this.videos ??= new Collection<Attachment>(announced);

    this.properties = new PropertiesView({ model, context });
    this.listenTo(this.properties, 'change', this.refreshButtons);
    this.showChildView('properties', this.properties);
    const reading = new ReadingView({ model, videos: this.videos });
    this.listenTo(reading, 'edit', this.edit);
    this.showChildView('reading', reading);
    // This comes last because it refreshes the buttons, which needs the properties view to be
    // there.
    this._toggleAutoEdit(false);
  }

  /** Untouched, too, it is what the starter was filled with. */
  initialize() {
    this.guard = this.own(new InputGuard(this.el));
    this.guard.noteInput();
  }

  onAttach() {
    // The name lets finish give the cover up again by owning undefined under it.
    this.own(coverPage({ goBack: () => this.goBack(), element: this.el }), 'cover');
    // The starter, which had the focus, is gone.
    this.$('.js-heading').trigger('focus');
  }

  onClickValidate(): void {
    // Whatever commit returns as errors keeps the form open; without any, the view goes back to
    // reading.
    if (!this.form!.commit()) this._toggleAutoEdit(false);
  }

  /** Each edit begins with the document's texts, so one that is given up leaves nothing behind. */
  _toggleAutoEdit(inEdition: boolean): void {
    // The form is set or cleared before the buttons are refreshed at the end, since getMissing
    // takes the title from the form while there is one and from the model otherwise.
    this.form = inEdition ? new TextsForm({ model: this.model }) : undefined;
    if (this.form) {
      // With a guard of its own, the form can be left by itself: goBack passes its element, and
      // not the whole view's, when an edit is given up.
      this.form.own(new InputGuard(this.form.el));
      this.listenTo(this.form, 'change', this.refreshButtons);
      this.showChildView('texts', this.form);
    } else this.getRegion('texts').empty();
    this.$('.js-when-reading').prop('hidden', inEdition);
    this.$('.js-when-editing').prop('hidden', !inEdition);
    const heading = inEdition
      ? 'main:contribute.preview.title.edit'
      : 'main:contribute.preview.title.preview';
    this.$('.js-heading').text(t(heading)).trigger('focus');
    this.refreshButtons();
  }

  async _onClickCreate(): Promise<void> {
    const taking = this.isSent ? undefined : takeTyped(this.el);
    if (taking && !(await holdFor(taking, pressedControls()))) return;
    // The flag is tested again because the wait above lets a second press in. Both may have found
    // it unset before, but only the first to arrive here goes on.
    if (this.isSent || !this.__requiredFieldsAreSet() || !this.properties.validate()) return;
    this.setSent(true);
    ventChannel.trigger(Events.SHOW_LOADER);
    // The keys also make up the properties of the request: data with title and url gives title:
    // true and url: true.
    const data = this.getData();
    try {
      const creating = mainChannel.request('store:capitalized-document:create', {
        data,
        properties: Object.fromEntries(Object.keys(data).map((name) => [name, true as const])),
        context: this,
        error: (_document, response, event) => this.showViolations(response, event),
      });
      this.finish(await this.guard.send(creating));
    } catch {
      // The user has been told, at the fields or by the store.
      if (!this.isDestroyed()) this.setSent(false);
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
    }
  }

  __requiredFieldsAreSet(): boolean {
    return this.getMissing().length === 0;
  }

  /** From the texts to the preview, and from there to the starter. */
  private goBack(): boolean | Promise<boolean> {
    if (this.isSent) return false;
    if (!this.form) return InputGuard.leave(this.el, () => this.trigger('cancel'));
    return InputGuard.leave(this.form.el, () => {
      this._toggleAutoEdit(false);
      return false;
    });
  }

  private edit(field: string): void {
    if (this.isSent) return;
    this._toggleAutoEdit(true);
    // The field is "title" from the edit button, or whatever the reading view's event names. If
    // the form has no such field, it opens without moving the focus.
    const editor = this.form!.fields[field];
    editor?.focus();
    // The browser brings no more of it in sight than the line that is written.
    editor?.el.scrollIntoView({ block: 'nearest' });
  }

  private getMissing(): string[] {
    // During an edit the title counts as typed, so the validate button follows the input before
    // anything is committed. A title of mere spaces is missing too.
    const title = this.form ? String(this.form.getValue('title')) : this.model.get('title');
    const missing = this.properties.getMissing();
    return title?.trim() ? missing : [...missing, t('main:contribute.preview.title.title')];
  }

  private setSent(isSent: boolean): void {
    this.isSent = isSent;
    this.$('.js-cancel, .js-edit').prop('disabled', isSent);
    // Inert shuts the whole area to pointer and keyboard at once, so the properties can't be
    // altered by hand while their values are on the way.
    this.$('.js-properties').prop('inert', isSent);
    this.refreshButtons();
    // A button that can't be pressed has lost the focus.
    if (!isSent && document.activeElement === document.body) this.$('.js-create').trigger('focus');
  }

  private refreshButtons(): void {
    const fields = this.getMissing().join(', ');
    // The joined text is condition and message in one: empty, it leaves the buttons free unless
    // the document is sent; with two names missing, it reads like "A, B" and locks them.
    this.$('.js-create, .js-validate').prop('disabled', Boolean(this.isSent || fields));
    this.$('.js-missing').text(fields && t('main:contribute.preview.message.missing', { fields }));
  }

  private getData(): Values {
    const { model } = this;
    const { dashboardId, entityId } = this.options;
    // The properties come last, so where a key occurs twice, theirs is the value that is sent.
    return {
      ...pick(model.attributes, [...TEXTS, 'url', 'rawDocument']),
      attachments: model.get('attachments').map((file) => pick(file.attributes, FILE_FIELDS)),
      metadata: { fromContribute: true, dashboardId, entityId },
      ...this.properties.getData(),
    };
  }

  private showViolations(response: FailedResponse, event: Event): void {
    const violations: readonly Violation[] = response.responseJSON?.violations ?? [];
    if (violations.length === 0 || this.isDestroyed()) return;
    // Only violations that can be shown at the fields of a living view stop the event's default;
    // other failures are left to the store to report.
    event.preventDefault();
    // A path of "title" goes to the texts form. A violation with another path, or with none, goes
    // to the properties form, so each one is handed to a form.
    const inTexts = violations.filter(({ propertyPath = '' }) => TEXTS.includes(propertyPath));
    // The form has to be open before it can take errors, and during reading there is none.
    if (inTexts.length > 0) this._toggleAutoEdit(true);
    this.form?.setApiErrors(inTexts);
    this.properties.form.setApiErrors(violations.filter((violation) => !inTexts.includes(violation)));
    if (inTexts.length === 0) this.properties.el.scrollIntoView({ block: 'nearest' });
  }

  private finish(model: CapitalizedDocument): void {
    this.guard.noteSave();
    this.own(undefined, 'cover');
    // This is requested before the check for a destroyed view, because the document exists by now
    // and needs its videos even if the user has left.
    if (this.videos.length > 0) mainChannel.request('store:capitalized-document:extractVideos', { model });
    if (this.isDestroyed()) return;
    // Outside the contribute app no thanks are shown, and the contribution is over at once.
    if (APP_NAME !== Consts.APP_CONTRIBUTE) return void this.trigger('document:created');
    const thanks = new PreviewFinishDialogView({ model });
    // The dialog may be destroyed after the view itself, and then nothing more is triggered.
    const goOn = () => this.isDestroyed() || this.trigger('document:created');
    if (thanks.tellElsewhere(this.el)) goOn();
    else this.listenTo(this.own(thanks.open()), 'destroy', goOn);
  }
}
