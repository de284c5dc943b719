import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { FailedResponse } from '@/corvex/stores/store';
import { restUrl } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import { mayReplace } from '@/ui/core/may-replace';
import type Dialog from '@/ui/Dialog/Dialog.view';
import { markupField } from '@/ui/form/editors/markup-area.editor';
import Form from '@/ui/form/form.view';
import type { Schema, Values } from '@/ui/form/schema';

interface DocumentFormOptions {
  document: CapitalizedDocument;
}

/** What is corrected in a document without leaving it. */
export default class DocumentFormView extends Form<DocumentFormOptions> {
  declare parentDialog?: Dialog;
  declare private opened: Values;

  initialize() {
    this.opened = this.data();
  }

  schema(): Schema {
    const { document } = this.options;
    const { summary, body } = document.attributes;
    const summaryField = { title: 'main:document-viewer.edit.summary', editorAttrs: { rows: 6 } };
    return {
      title: { title: 'main:document-viewer.edit.document-title', validators: ['required'] },
      // Contributors format theirs.
      summary: /<[a-z]/i.test(summary ?? '')
        ? markupField(summaryField, summary)
        : { ...summaryField, type: 'MarkupArea' },
      authorComment: { type: 'TextArea', title: 'main:articleReader.authorComment' },
      ...(!document.getMainAttachment() && {
        body: markupField({ title: 'main:contribute.preview.title.body' }, body),
      }),
    };
  }

  /** The stored texts: the document itself answers those of the language that is shown. */
  data(): Values {
    const { title, summary, authorComment, body } = this.options.document.attributes;
    return { title, summary, authorComment, body };
  }

  async onSubmit(): Promise<boolean> {
    if (this.validate()) return false;
    const { document } = this.options;
    const data = this.getChanges();
    if (!(await mayReplace(this.opened, data, () => ask(restUrl(document.path()))))) {
      // Whoever gives up finds the newer version in the page.
      document.fetch();
      return false;
    }
    try {
      await mainChannel
        .request('store:capitalized-document:update', {
          model: document,
          data,
          context: this,
        })
        .fail((_model, response: FailedResponse) => this.setApiErrors(response.responseJSON?.violations));
      this.parentDialog?.close();
      // Whoever read a translation sees what he has changed. A file that he reads stays, unless he has changed the text.
      const [language] = document.getLanguages();
      if (data.body !== undefined || document.getSelectedLang() !== language)
        document.trigger('translated', language);
      return true;
    } catch {
      return false;
    }
  }
}
