/*
 * Builds the form of one contact and announces its values when they are confirmed. The schema
 * picks fields and rules from the modal's params, and data fills them from the model, then from
 * what the session remembers of this tab. The base class validates on submit and calls onValidate
 * only if that finds no errors.
 */
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { Opening } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { noteInput } from '@/ui/core/input-guard';
import type { Schema, Values } from '@/ui/form/form.view';
import ModalForm from './modal-form.view';
import { holdsText } from './modal-params';

const REQUIRED = { type: 'required', message: 'korvane:addressBook.form-validation-required' } as const;
const EMAIL = { type: 'email', message: 'korvane:addressBook.form-validation-email-invalid' } as const;

/** The form of one contact. Triggers "form:change" with its values. */
export default class ContactOneByOneView extends ModalForm<AddressBookContact> {
  /** Stands above the form. */
  get contentText(): string {
    // Empty text leaves the introduction out; a subclass overrides this getter to show one.
    return '';
  }

  initialize() {
    // It counts however the modal ends.
    this.on('dontAskAgain:change', () =>
      ventChannel.trigger(Events.ADDRESSBOOK_DONT_ASK_AGAIN, Boolean(this.getValue('dontAskAgain'))),
    );
  }

  className() {
    return `${super.className()} contact-form`;
  }

  schema(): Schema {
    const { model, groups, readonly, useDontAskAgainCheckbox } = this.options.params;
    const isUser = Boolean(model.get('user'));
    // A contact that belongs to a user has both fields locked. Otherwise readonly decides for each
    // field: { mail: true } locks the address and leaves the name open.
    const attributesOf = (field: 'name' | 'mail') => ({
      autocomplete: 'off',
      ...((isUser || readonly?.[field]) && { readonly: true }),
    });
    // The address of a user isn't validated, as it can't be edited here. A new contact must have
    // one, while a stored contact only has its format checked. Without any groups, that field is
    // left out altogether.
    return {
      name: {
        title: 'korvane:addressBook.contact-name',
        editorAttrs: attributesOf('name'),
        validators: [REQUIRED],
      },
      mail: {
        title: 'korvane:addressBook.contact-mail',
        help: isUser ? 'korvane:addressBook.contact-is-user' : undefined,
        editorAttrs: { ...attributesOf('mail'), inputmode: 'email' },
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
      ...(useDontAskAgainCheckbox && {
        dontAskAgain: { type: 'Checkbox', title: 'korvane:addressBook.dont-ask-again' },
      }),
    };
  }

  data(): Values {
    const { model, group, session } = this.options.params;
    // A new contact starts with the group on show ticked; a stored one starts with its own groups.
    const groups = model.isNew() && group ? [group] : model.get('groups').models;
    // This holds the model's values without what was typed, because it becomes the session's
    // opening. Only the first call sets that, so a return from the other tab doesn't move the
    // starting point.
    const stored = {
      name: model.get('fullName'),
      mail: model.get('fullMail'),
      comment: model.get('comment'),
      groups: groups.map(({ id }) => id),
    };
    // The other tab may have been open meanwhile.
    if (session) session.opening ??= new Opening(stored);
    // The order matters: typed values come last and win over stored ones. Without a session, the
    // spread adds nothing.
    return { ...stored, ...session?.oneByOne };
  }

  onAttach() {
    super.onAttach();
    // What comes back from the other tab isn't saved yet.
    if (holdsText({ oneByOne: this.options.params.session?.oneByOne })) noteInput(this.el);
  }

  onChange() {
    this.trigger('form:change', this.getValue());
  }

  protected introduction() {
    return this.contentText ? html`<p class="address-book-modal__hint">${this.contentText}</p>` : undefined;
  }

  protected onValidate(): void {
    const { model } = this.options.params;
    // The checkbox is taken out because its choice was already sent when it changed. For a user's
    // contact, what remains is the id, the comment and, if shown, the groups.
    const { name, mail, dontAskAgain: _choice, ...own } = this.getValue();
    // A user's name and address belong to his account.
    const values = { id: model.id, ...own, ...(!model.get('user') && { name, mail }) };
    ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL, values);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Whether the user wants no more offers to register an address. */
    [Events.ADDRESSBOOK_DONT_ASK_AGAIN](isTicked: boolean): void;
  }
}
