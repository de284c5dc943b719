/*
 * Builds the form for a single contact, new or existing, and passes its values on as the
 * confirmation of the modal. It saves nothing itself: the values travel over the application's
 * channel. What is typed is reported with each change, so that it survives a switch of tabs.
 */
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import type { Schema, Values } from '@/ui/form/form.view';
import ModalForm from './modal-form.view';

const REQUIRED = { type: 'required', message: 'korvane:addressBook.form-validation-required' } as const;
const EMAIL = { type: 'email', message: 'korvane:addressBook.form-validation-email-invalid' } as const;

/** The form of one contact. Triggers "form:change" with its values. */
export default class ContactOneByOneView extends ModalForm<AddressBookContact> {
  schema(): Schema {
    const { model, groups } = this.options.params;
    // A contact that is a user of the platform shows name and address read-only, and its address
    // isn't validated. For others the address is required only while the contact is new.
    const isUser = Boolean(model.get('user'));
    const editorAttrs = { autocomplete: 'off', ...(isUser && { readonly: true }) };
    return {
      name: { title: 'korvane:addressBook.contact-name', editorAttrs, validators: [REQUIRED] },
      mail: {
        title: 'korvane:addressBook.contact-mail',
        help: isUser ? 'korvane:addressBook.contact-is-user' : undefined,
        editorAttrs: { ...editorAttrs, inputmode: 'email' },
        validators: isUser ? [] : model.isNew() ? [REQUIRED, EMAIL] : [EMAIL],
      },
      ...(groups.length > 0 && {
        groups: {
          type: 'Checkboxes',
          title: 'korvane:addressBook.contact-groups',
          options: groups.map((group) => ({ value: group.id!, label: group.get('name') })),
        },
      }),
      comment: { type: 'TextArea', title: 'korvane:addressBook.grid-comment', editorAttrs: { rows: 2 } },
    };
  }

  data(): Values {
    const { model, group, session, refusal } = this.options.params;
    // A new contact starts in the group that is open. Later entries win below: what was typed in
    // this session goes over refused values, and those over the model's.
    const groups = model.isNew() && group ? [group] : model.get('groups').models;
    return {
      name: model.get('fullName'),
      mail: model.get('fullMail'),
      comment: model.get('comment'),
      groups: groups.map(({ id }) => id),
      ...refusal?.values,
      ...session?.oneByOne,
    };
  }

  onChange() {
    this.trigger('form:change', this.getValue());
  }

  protected onValidate(): void {
    const { model } = this.options.params;
    // Groups and comment are sent for everyone.
    const { name, mail, ...own } = this.getValue();
    // A user's name and address belong to his account.
    const values = { id: model.id, ...own, ...(!model.get('user') && { name, mail }) };
    ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL, values);
  }
}
