import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { FieldError } from '@/ui/form/schema';
import type { EmailPickerSettings } from './email-add.view';
import RecipientsPickerView from './email-list.view';
import { countRecipients } from './recipients';

interface EmailSchema {
  autocompleteOptions?: EmailPickerSettings;
  /** Hears each change of the recipients. */
  onChangeCallback?(editor: AutocompleteEmail, value: string[]): void;
  /** Whether so many people may get it, a group counting by its members. The editor holds them when it asks. */
  isEmailsCountValid?(count: number): boolean;
}

/** The recipients picker as the editor of a field. */
export default class AutocompleteEmail extends NestedEditor<string[], EmailSchema> {
  regions() {
    return { picker: '.js-picker' };
  }

  template() {
    return html`<div class="js-picker"></div>`;
  }

  finish(): boolean {
    this.picker()?.addTyped();
    return !this.picker()?.holdsText();
  }

  validate(): FieldError | undefined {
    if (this.picker()?.holdsText())
      return { type: 'email', message: t('korvane:addressBook.form-validation-email-invalid') };
    const excess = this.excess();
    return excess ? { type: 'count', message: excess } : undefined;
  }

  protected showValue(): void {
    const picker: RecipientsPickerView = new RecipientsPickerView({
      emails: this.current ?? [],
      model: this.model,
      autocompleteOptions: this.schema.autocompleteOptions,
      success: () => {
        const emails = picker.export();
        this.change(emails);
        this.schema.onChangeCallback?.(this, emails);
        // Nobody is taken away: the user decides who is too many.
        picker.displayError(this.excess());
      },
    });
    this.showChildView('picker', picker);
  }

  private picker(): RecipientsPickerView | undefined {
    return this.getChildView('picker') as RecipientsPickerView | undefined;
  }

  /** Says that they are too many. */
  private excess(): string {
    const isWithinLimit = this.schema.isEmailsCountValid?.(countRecipients(this.current ?? [])) ?? true;
    return isWithinLimit ? '' : t('main:autocomplete-list.too-many');
  }
}

registerEditor('AutocompleteEmail', AutocompleteEmail);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteEmail: EmailSchema;
  }
}
