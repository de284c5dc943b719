/*
 * Shows a form with a company's name, address, contacts and network pages, and saves only what was
 * changed. The outer view holds the buttons and passes the submit click to the form, which
 * validates, collects the changes and starts the save. Before the update the record is fetched
 * again and compared with the values the form opened with; if it is outdated, the user is asked
 * whether to replace it. Success leaves the editor, while a failure or a refusal keeps the form
 * open.
 */
import { Consts } from '@/consts';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Company from '@/corvex/models/company.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Opening, restUrl, View } from '@/lib/mvc';
import { leaveEditor } from '@/lib/navigation/address';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import { askToReplace } from '@/ui/core/may-replace';
import { lastEditor } from '@/ui/core/input-guard';
import '@/ui/form/editors/list.editor';
import Form from '@/ui/form/form.view';
import type { FieldSchema, Schema, Validator, Values } from '@/ui/form/schema';

const isSite: Validator = { type: 'url', message: 'harrowby:company-edit-error.websites' };

const text = (name: string): FieldSchema => ({ type: 'Text', title: `harrowby:company-edit.${name}` });
const network = (name: string): FieldSchema => ({
  type: 'Text',
  title: `main:social.${name}`,
  validators: [isSite],
});

export class CompanyEditform extends Form<object, Company> {
  declare private isSaving?: boolean;
  /**
   * Read from the editors after rendering and not from the model, so that they have the shape in
   * which the form gives its values. The save compares the fetched record with them.
   */
  declare private opened: Values;
  /**
   * Set after the base constructor has run, so nothing which that constructor calls can use the
   * guard yet.
   */
  private readonly guard = this.own(new InputGuard(this.el));

  schema(): Schema {
    return {
      name: {
        ...text('name'),
        validators: [{ type: 'required', message: 'harrowby:company-edit-error.empty-request' }],
      },
      address1: text('address'),
      address2: {
        type: 'Text',
        title: '',
        editorAttrs: { placeholder: t('harrowby:company-edit.address2') },
      },
      city: text('city'),
      postalCode: text('postal_code'),
      country: text('country'),
      phones: { type: 'List', title: 'harrowby:company-edit.phone' },
      emails: {
        type: 'i18nList',
        title: 'harrowby:company-edit.email',
        validators: [{ type: 'email', message: 'harrowby:company-edit-error.emails' }],
      },
      websites: { type: 'i18nList', title: 'harrowby:company-edit.website', validators: [isSite] },
      facebook_url: network('facebook'),
      twitter_url: network('twitter'),
      linkedin_url: network('linkedin'),
      viadeo_url: network('viadeo'),
    };
  }

  onRender() {
    this.opened = this.getValue();
  }

  /** A failure is told by the store, and leaves the form as it is. */
  onSubmit(): void {
    // A truthy result of validate means errors and stops here. So does a save that is still under
    // way: a second click sends nothing.
    if (this.isSaving || this.validate()) return;
    const informations = this.getChanges();
    // Serves both endings: called at once when nothing was changed, otherwise by the store on
    // success. The guard is told of the save before the editor is left.
    const leave = () => {
      this.guard.noteSave();
      leaveEditor(Consts.TYPE_COMPANY, this.model);
    };
    // Otherwise the company would count as corrected.
    if (Object.keys(informations).length === 0) return leave();
    this.isSaving = true;
    const saving = this.save(informations, leave);
    // The button belongs to the outer view and lies outside this form's element, so it is found
    // through the common ancestor. Without it the form alone is held.
    const button = this.el.closest('.company-edit')?.querySelector<HTMLElement>('.js-submit');
    void whileLoading(holdFor(saving, button ? [this.el, button] : [this.el]))
      .catch(() => {})
      .finally(() => (this.isSaving = false));
  }

  /**
   * Also resolves when the user declines to replace. Then no update is sent and success isn't
   * called, so the form stays with its input.
   */
  private async save(informations: Values, success: () => void): Promise<void> {
    const { model } = this;
    // Taken before the first await, as the last editor may be another one by the time the record
    // has come.
    const editor = lastEditor();
    // A failed fetch doesn't end the save here: the record is then undefined and present an empty
    // object.
    const record = await ask<Company['attributes']>(restUrl(model.path())).catch(() => undefined);
    // What stands in arguments wins over a field of the same name on the record: { city: 'A',
    // arguments: { city: 'B' } } is compared as 'B'.
    const present = { ...record, ...record?.arguments };
    const opening = new Opening(this.opened);
    if (opening.isOutdated(informations, present) && !(await askToReplace([opening, present], editor)))
      return;
    // Awaited, so that isSaving and the hold on the form last until the store is done.
    await mainChannel.request('store:company:update', {
      model,
      data: { informations: opening.mergeLists(informations, present) },
      context: this,
      success,
    });
  }
}

/** Corrects what the outside provider says of a company. */
export default class CompanyEditView extends View<object, Company> {
  declare private form: CompanyEditform;

  className() {
    return 'company-edit company-panel';
  }

  regions() {
    return { form: '.company-edit-form' };
  }

  events() {
    return { 'click .js-submit': 'onClickSubmit', 'click .js-cancel': 'onClickCancel' };
  }

  template() {
    return html`<h1>${this.model.get('name')}</h1>
      <div class="company-edit-form"></div>
      <div class="company-edit__actions">
        <button class="btn btn-flat js-cancel" type="button">${t('main:dialog.cancel')}</button>
        <button class="btn btn-raised btn-primary js-submit" type="button">
          ${t('main:common.validate')}
        </button>
      </div>`;
  }

  onRender() {
    this.form = this.showChildView('form', new CompanyEditform({ model: this.model }));
  }

  onClickSubmit(): void {
    this.form.onSubmit();
  }

  /**
   * Leaves without noteSave, so the guard isn't told of a save that never happened.
   */
  onClickCancel(): void {
    leaveEditor(Consts.TYPE_COMPANY, this.model);
  }
}
