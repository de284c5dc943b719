import type { EntityType } from '@/corvex/models/entity.model';
import type { StorePromise } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { restUrl, type AnyModel } from '@/lib/mvc';
import { ask } from '@/lib/server';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import '@/ui/form/editors/view-wrapper.editor';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import { sendFrom } from '@/ui/core/dialog-life';
import { mayReplace } from '@/ui/core/may-replace';
import { notePlace, TAKEN_BACK } from '@/ui/core/refusals';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import EntityTypeSelector from '@/corvex/components/entity/entity-type-select/entity-type-select.view';

/** A record with an address of its own. */
export type StoredRecord = AnyModel & { path(): string };

interface RecordDialogOptions extends MDCDialogOptions {
  /** The type of entities that a new record begins with. */
  entityType?: EntityType | '';
}

export const textField = (title: string): Schema[string] => ({
  type: 'Text',
  title: t(title),
  validators: ['required'],
  editorAttrs: { 'data-autofocus': true },
});

export const typeField = (title: string): Schema[string] => ({
  type: 'ViewWrapper',
  childView: EntityTypeSelector,
  title: t(title),
  validators: ['required'],
});

/**
 * Creates a record of the administration, or changes the one that it is given. The form leaves the record alone, so
 * a row never shows what the server hasn't taken. Triggers "success" and VIEW_CANCEL.
 */
export default abstract class RecordDialog<M extends StoredRecord> extends MDCDialog<
  RecordDialogOptions,
  M | undefined
> {
  declare protected form: Form;
  /** The row may be read again while the dialog is open. */
  declare private untouched: Values;

  /** The keys of the title and of the message of success. */
  protected abstract texts(): { title: string; success: string };
  protected abstract schema(): Schema;
  protected abstract save(values: Values): StorePromise<unknown>;

  className() {
    return 'entity-admin-dialog';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { form: '.mdc-dialog__content' };
  }

  events() {
    return { 'click .js-save': 'submit', 'click .js-cancel': 'leave' };
  }

  template() {
    return html`<h2 class="mdc-dialog__title">${t(this.texts().title)}</h2>
      <div class="mdc-dialog__content"></div>
      <div class="mdc-dialog__actions">
        <button mdc-button class="mdc-dialog__button js-cancel">${t('main:dialog.cancel')}</button>
        <button mdc-button class="mdc-dialog__button mdc-dialog__button--default js-save">
          ${t(this.model ? 'main:dialog.confirm' : 'main:dialog.create')}
        </button>
      </div>`;
  }

  onUiReady() {
    this.untouched = this.firstValues();
    this.form = new Form({ data: { ...this.untouched }, schema: this.schema() });
    this.listenTo(this.form, 'submit', this.submit);
    this.showChildView('form', this.form);
  }

  submit(): void {
    const { form } = this;
    if (form.validate()) return;
    const tell = notePlace(this.el);
    const saving = (
      this.model ? this.saveChanges(this.model) : Promise.resolve(this.save(form.getValue()))
    ).then(
      () => {
        SnackBarModule().success(t(this.texts().success));
        this.triggerMethod('success', { isNew: !this.model });
      },
      (failure) => {
        tell(failure, t('main:entity.admin.flash.save-error'));
        throw failure;
      },
    );
    void sendFrom(saving, this.el).catch(() => {});
  }

  leave(): void {
    this.life!.abandon(() => this.triggerMethod(Events.VIEW_CANCEL));
  }

  /** The whole record is sent: what a colleague has changed in it meanwhile stays, unless the user replaces it. */
  private async saveChanges(model: M): Promise<unknown> {
    const changes = this.form.getChanges();
    let present: Values = {};
    const read = async () => (present = await ask<Values>(restUrl(model.path())));
    if (!(await mayReplace(this.untouched, changes, read, this.el))) throw TAKEN_BACK;
    return this.save({ ...present, ...changes });
  }

  protected firstValues(): Values {
    return { ...this.model?.attributes };
  }
}
