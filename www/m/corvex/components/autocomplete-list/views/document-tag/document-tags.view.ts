import '@/corvex/stores/documents/capitalized-document.store';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { html } from '@/lib/html';
import { View, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

export interface DocumentTagsOptions {
  documentId: Id;
  /** False takes the document as the page knows it. */
  needFetching?: boolean;
  /** What these two and the collection say counts for a document that doesn't know it itself. */
  canView?: boolean;
  canAssign?: boolean;
  readonly?: boolean;
  floatingWindow?: boolean;
}

/** The base of what shows how a document is tagged, to those who may see it. */
export default abstract class DocumentTagsView extends View<DocumentTagsOptions> {
  regions() {
    return { tags: '.js-tags' };
  }

  template() {
    return html`<div class="js-tags"></div>`;
  }

  onRender() {
    const { documentId, needFetching = true } = this.options;
    if (!needFetching) {
      this.show(this.getKnownDocument());
      return;
    }
    void mainChannel.request('store:capitalized-document:getItem', {
      id: documentId,
      with_tags: true,
      useCache: false,
      context: this,
      success: (document) => this.show(document),
    });
  }

  protected getKnownDocument(): CapitalizedDocument {
    const { documentId, canView = false, canAssign = false } = this.options;
    const document = CapitalizedDocument.findOrCreate({ id: documentId });
    if (!document.get('permissions')) {
      document.set({ permissions: { tags: { view: canView, assign: canAssign } } });
    }
    return document;
  }

  protected abstract showTags(document: CapitalizedDocument, canChange: boolean): void;

  private show(document: CapitalizedDocument): void {
    const { tags } = document.get('permissions') ?? {};
    if (tags?.view) this.showTags(document, tags.assign === true && !this.options.readonly);
  }
}
