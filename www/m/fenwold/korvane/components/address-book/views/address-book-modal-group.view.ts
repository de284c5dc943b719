/*
 * Shows a form that depends on the action: a name field to add or rename a group, or a question
 * before deleting it. The question offers a choice about the group's contacts if there are any,
 * and is completed later with the newsletters that are addressed to the group. That lookup runs
 * beside the form and doesn't hold up the deletion.
 */
import '@/corvex/stores/newsletter.store';
import { readRecipient, RECIPIENT_TYPES } from '@/corvex/components/autocomplete-list/views/email/recipients';
import type AddressBookGroup from '@/corvex/models/address-book-group.model';
import { html } from '@/lib/html';
import { mainChannel } from '@/message-channels';
import type { Schema } from '@/ui/form/form.view';
import { onRefusal, someNames } from '@/fenwold/korvane/components/grouped-list/refusals';
import { bookText } from '@/corvex/components/address-book/modal-params';
import ModalForm from '@/corvex/components/address-book/modal-form.view';

/** Adds, renames or deletes a group. */
export default class AddressBookModalGroup extends ModalForm<AddressBookGroup> {
  className() {
    return `${super.className()} address-book-modal-group`;
  }

  schema(): Schema {
    const { action, model } = this.options.params;
    if (action !== 'delete') {
      return {
        name: {
          title: 'korvane:addressBook.group-name',
          editorAttrs: { maxlength: 100, autocomplete: 'off' },
          validators: [{ type: 'required', message: 'korvane:addressBook.form-validation-required' }],
        },
      };
    }
    // Without contacts there is nothing to choose, so "withContacts" is missing from the values,
    // which the save reads as keeping contacts.
    if (!model.get('contactsCount')) return {};
    const options = [
      { value: false, label: bookText('delete-group-modal-radio1') },
      { value: true, label: bookText('delete-group-modal-radio2') },
    ];
    return { withContacts: { type: 'Radio', noLabel: true, options } };
  }

  data() {
    return { name: this.options.params.model.get('name') };
  }

  protected introduction() {
    const { action, model } = this.options.params;
    if (action !== 'delete') return undefined;
    // An unknown count is treated as 0, which leaves out the sentence about contacts.
    const count = model.get('contactsCount') ?? 0;
    return html`<p class="address-book-modal__hint">
      ${bookText('delete-group-modal-content', { name: model.get('name') })}
      ${count > 0 && bookText('delete-group-modal-contacts', { count })}
      <span class="js-newsletters" role="status"></span>
    </p>`;
  }

  onAttach() {
    super.onAttach();
    // Not awaited: the modal can be used before the answer arrives.
    if (this.options.params.action === 'delete') void this.nameNewsletters();
  }

  /** They would go out without these people, and nobody would notice. */
  private async nameNewsletters(): Promise<void> {
    const { id } = this.options.params.model;
    // Compares as strings, so an id held as a number still matches one read from a recipient's
    // text.
    const isGroup = (text: string) => {
      const { type, recordId } = readRecipient(text);
      return type === RECIPIENT_TYPES.group && String(recordId) === String(id);
    };
    // The cache is passed over, since an outdated list could miss a newsletter. A refusal is kept
    // quiet here and by the catch below; the hint then simply stays empty.
    const asking = { all: true, useCache: false, context: this, error: onRefusal(() => undefined) };
    const newsletters = await this.whileAlive(
      mainChannel.request('store:newsletter:getCollection', asking),
    ).catch(() => undefined);
    // Newsletters without a schedule or external recipients count as not concerned.
    const names = newsletters
      ?.filter((newsletter) => newsletter.get('programmation')?.dest_ext?.some(isGroup) ?? false)
      .map((newsletter) => newsletter.get('name'));
    // Set as text, so names can't be taken for markup.
    if (names?.length)
      this.$('.js-newsletters').text(
        bookText('delete-group-modal-newsletters', { count: names.length, names: someNames(names) }),
      );
  }
}
