/*
 * Fits the translation dialog to a classic page: it finds the document by its id, preselects its
 * language as the source, and reloads the article once the form is submitted. The language comes
 * from the store, so it is set after the answer arrives.
 */
import DocumentLanguageSelectorView from '@/corvex/components/document-viewer-generic/views/i18n-choose-dialog.view';
import { reloadKorvaneArticle } from '@/corvex/helpers/actions/pages';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { getClassicViewer, loadClassicUnit } from '@/lib/classic';
import { escapeHtml } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

async function inform(message: string): Promise<void> {
  const { showInformDialog } = await loadClassicUnit('qivDialog');
  showInformDialog(escapeHtml(message));
}

/** The languages of a translation, after which the classic page shows its document anew. */
export default class ClassicLanguageSelectorView extends DocumentLanguageSelectorView {
  initialize({ docId }: { docId?: Id }) {
    if (docId) this.model = CapitalizedDocument.findOrCreate({ id: docId });
  }

  onRender() {
    // With no language couples there is no source to choose, so the document isn't asked for.
    if (this.langCouples.length === 0) return super.onRender();
    void mainChannel.request('store:capitalized-document:getItem', {
      id: this.model.id!,
      context: this,
      success: (document) => this.startFrom(document.get('lang')),
    });
  }

  onError(message: string): void {
    super.onError(message);
    // If the classic dialog can't be loaded, the failure is just logged; the inherited handling
    // has already run.
    inform(message).catch(console.warn);
  }

  onFormSubmitted(): void {
    // The unchanged editor is closed before the article around it is reloaded.
    getClassicViewer(this.model.id)?.closeUnchangedEditor();
    reloadKorvaneArticle(this.model.id!);
    super.onFormSubmitted();
  }

  /** The form may have been drawn before the document's own language was known. */
  private startFrom(language: string): void {
    // A document in "de" changes nothing if the couples start from "en" and "fr".
    if (!this.langCouples.some(({ source }) => source === language)) return;
    this.setValue({ sourceLang: language });
    // The change handler is called by hand, so that the form reacts as it does to a choice of
    // source.
    this.onChange(this, { key: 'sourceLang' });
  }
}
