import '@/corvex/stores/user.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import type Dialog from '@/ui/Dialog/Dialog.view';
import '@/ui/form/editors/autocomplete-owners.editor';
import Form, { type Schema } from '@/ui/form/form.view';

interface UserListOptions {
  /** Who is chosen at the start. */
  ids?: readonly Id[];
  /** A promise keeps the dialog open, until it answers true. */
  onFormSubmitted?(userIds: readonly Id[]): Promise<boolean> | void;
}

/** Lets somebody choose users, in a dialog that it closes. */
export default class UserListFormView extends Form<UserListOptions> {
  declare parentDialog?: Dialog;

  className() {
    return 'user-list-form';
  }

  schema(): Schema {
    return {
      user_ids: { type: 'AutocompleteOwners', itemType: 'Select', title: 'main:user-list-form.list-label' },
    };
  }

  data() {
    return { user_ids: this.options.ids };
  }

  template() {
    return html`<p class="help-block">${t('main:user-list-form.form-tooltip')}</p>
      <div data-fieldsets></div>`;
  }

  onSubmit() {
    if (this.validate()) return false;
    const saving = this.options.onFormSubmitted?.(this.getValue('user_ids') as Id[]);
    const close = () => this.parentDialog?.close();
    return saving ? saving.then((isSaved) => isSaved && close()) : close();
  }
}
