import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import { html } from '@/lib/html';
import type { EmailPickerSettings } from './email-add.view';
import RecipientsPickerView from './email-list.view';

interface EmailSchema {
  autocompleteOptions?: EmailPickerSettings;
}

/** The recipients picker as the editor of a field. */
export default class AutocompleteEmail extends NestedEditor<string[], EmailSchema> {
  regions() {
    return { picker: '.js-picker' };
  }

  template() {
    return html`<div class="js-picker"></div>`;
  }

  protected showValue(): void {
    const picker = new RecipientsPickerView({
      emails: this.current ?? [],
      model: this.model,
      autocompleteOptions: this.schema.autocompleteOptions,
      success: (emails) => this.change(emails as string[]),
    });
    this.showChildView('picker', picker);
  }
}

registerEditor('AutocompleteEmail', AutocompleteEmail);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteEmail: EmailSchema;
  }
}
