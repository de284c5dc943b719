import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { FailedResponse } from '@/corvex/stores/store';
import { restUrl } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import { mayReplace } from '@/ui/core/may-replace';
import type Dialog from '@/ui/Dialog/Dialog.view';
import Form from '@/ui/form/form.view';
import type { Schema, Values } from '@/ui/form/schema';

interface DocumentFormOptions {
  document: CapitalizedDocument;
}

/** What an editor corrects in a document without leaving it. */
export default class DocumentFormView extends Form<DocumentFormOptions> {
  declare parentDialog?: Dialog;
  declare private opened: Values;

  initialize() {
    this.opened = this.data();
  }

  schema(): Schema {
    return {
      title: { title: 'main:document-viewer.edit.document-title', validators: ['required'] },
      summary: { type: 'TextArea', title: 'main:document-viewer.edit.summary', editorAttrs: { rows: 6 } },
      authorComment: { type: 'TextArea', title: 'main:articleReader.authorComment' },
    };
  }

  /** The stored texts: the document itself answers those of the language that is shown. */
  data(): Values {
    const { title, summary, authorComment } = this.options.document.attributes;
    return { title, summary, authorComment };
  }

  async onSubmit(): Promise<boolean> {
    if (this.validate()) return false;
    const { document } = this.options;
    const data = this.getChanges();
    if (!(await mayReplace(this.opened, data, () => ask(restUrl(document.path()))))) return false;
    try {
      await mainChannel
        .request('store:capitalized-document:update', {
          model: document,
          data,
          context: this,
        })
        .fail((_model, response: FailedResponse) => this.setApiErrors(response.responseJSON?.violations));
      this.parentDialog?.close();
      // Whoever read a translation sees what he has changed.
      document.trigger('translated', document.getLanguages()[0]);
      return true;
    } catch {
      return false;
    }
  }
}
