import '@/corvex/stores/address-book-group.store';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Collection, type Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import ListMainView, {
  type ListMainOptions,
} from '@/corvex/components/autocomplete-list/views/list-main.view';
import EmailListAdd, { type EmailPickerSettings } from './email-add.view';
import ImportContact from './import-contact.view';
import { readRecipient, RECIPIENT_TYPES, writeRecipient, type Recipient } from './recipients';
import { addNewEmailsToAddressbook } from './register-contact';

type RecipientItem = Model<Recipient & { id: string }>;

interface RecipientsPickerOptions extends ListMainOptions<RecipientItem> {
  /** What the picker holds at first, as `export` answers it. */
  emails?: readonly string[];
  autocompleteOptions?: EmailPickerSettings;
}

/** Chooses to whom something is sent. Its value is a list of texts, such as "AddressbookContact:12:ada@example.org". */
export default class RecipientsPickerView extends ListMainView<RecipientItem, RecipientsPickerOptions> {
  declare private dontAskAgain: boolean;
  /** Written here since the user has come to the field. */
  declare private newAddresses: string[];

  initialize({ emails = [] }: RecipientsPickerOptions) {
    this.dontAskAgain = false;
    this.newAddresses = [];
    this.listenTo(
      ventChannel,
      Events.ADDRESSBOOK_DONT_ASK_AGAIN,
      (isTicked: boolean) => (this.dontAskAgain = isTicked),
    );
    this.items = new Collection<RecipientItem>(
      emails.map((text, position) => {
        const recipient = readRecipient(text);
        const { recordId, type } = recipient;
        return { ...recipient, id: recordId ? `${type}${recordId}` : `given-${position}` };
      }),
    );
    this.countMembers();
  }

  events() {
    return { ...super.events(), focusout: 'onFocusOut' };
  }

  onRender() {
    super.onRender();
    const { model } = this;
    const count = Number(model?.get('subscribersCount') ?? 0);
    if (count > 0) {
      this.el.querySelector('.chip-picker__label')!.textContent = t(
        'korvane:autocomplete.subscribers_count',
        {
          count,
        },
      );
    }
    if (this.options.readonly || this.settings().displayContactImport === false) return;
    this.showChildView('options', new ImportContact({ success: (contacts) => this.onCSVimport(contacts) }));
  }

  /** Whoever has left the field isn't writing the next address, which a question would take. */
  async onFocusOut({ relatedTarget: next }: JQuery.FocusOutEvent): Promise<void> {
    const isHere = () => this.el.contains(document.activeElement);
    // Each address that is added draws the field anew, which then gets the focus back.
    await Promise.resolve();
    if (isHere() || this.el.contains(next as Node | null)) return;
    const isWanted = () =>
      !this.dontAskAgain && !this.isDestroyed() && !this.el.closest('[inert]') && !isHere();
    for (const address of this.newAddresses.splice(0))
      // Where the address book can't be asked, the recipient is added all the same.
      await addNewEmailsToAddressbook(address, isWanted).catch(console.warn);
  }

  export(): string[] {
    return this.items.map(({ attributes }) => writeRecipient(attributes));
  }

  /** Takes the address that was typed and not added. */
  addTyped(): void {
    this.addForm()?.addTyped();
  }

  /** Something else stands there. */
  holdsText(): boolean {
    return Boolean(this.addForm()?.text());
  }

  /** Takes the contacts of a file as new addresses. */
  onCSVimport(contacts: readonly { mail: string }[]): void {
    const type = RECIPIENT_TYPES.contact;
    this.items.add(contacts.map(({ mail }) => ({ id: `imported-${mail}`, type, recordId: 0, label: mail })));
    this.reportChange();
  }

  protected hasIcon() {
    return false;
  }

  protected buttonLabel() {
    return this.options.buttonLabel ?? 'main:document-viewer.inbox-recommendation.add-contact';
  }

  protected getLabel({ attributes: { count, label, type } }: RecipientItem) {
    return type === RECIPIENT_TYPES.group ? `${label} (${count})` : label;
  }

  protected getListAdd() {
    const settings = this.settings();
    return new EmailListAdd({
      items: this.items,
      displayError: (message) => this.displayError(message),
      placeholder: settings.placeholder,
      settings,
      onNewAddress: (address) => {
        if (settings.askForUnknownContactRegistering !== false) this.newAddresses.push(address);
      },
    });
  }

  private addForm(): EmailListAdd | undefined {
    const form = this.getChildView('add');
    return form instanceof EmailListAdd ? form : undefined;
  }

  private settings(): EmailPickerSettings {
    return this.options.autocompleteOptions ?? {};
  }

  /** Groups have grown or shrunk since they were chosen. */
  private countMembers(): void {
    const groups = this.items.filter((item) => item.get('type') === RECIPIENT_TYPES.group);
    if (!groups.length) return;
    void mainChannel.request('store:address-book-group:getCollection', {
      useCache: false,
      context: this,
      success: (known) => {
        for (const item of groups) {
          item.set({ count: Number(known.get(item.get('recordId'))?.get('contactsCount') ?? 0) });
        }
        this.items.trigger('update');
      },
    });
  }
}
