/*
 * Renders an empty frame, brings its collection back to the page last noted for it, and then shows
 * the list in that frame. The list thus waits for the page to load and doesn't start with another
 * one. From then on the current page is noted under a name made from the collection's own options,
 * by which a later viewer of the same list finds it.
 */
import type Document from '@/corvex/models/documents/document.model';
import { html } from '@/lib/html';
import { Consts, type TypeName } from '@/consts';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { Events } from '@/events';
import { PageableCollection, View, type Collection, type Id } from '@/lib/mvc';
import type { NavigationResult } from '@/lib/navigation/requests';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { ventChannel } from '@/message-channels';
import DocumentListView, {
  type PortalListOptions,
} from '@/fenwold/harrowby/components/document-list/views/document-list.view';

/** What opens beside the list. */
const BESIDE: TypeName[] = [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];

/** The list to which a chart, a link or a notification leads. */
export default class DocumentListViewer extends View<PortalListOptions, never, Collection<Document>> {
  className() {
    return 'document-list-viewer';
  }

  regions() {
    return { list: '.doclist-viewer-content' };
  }

  template() {
    return html`<div class="doclist-viewer-content"></div>`;
  }

  onRender() {
    if (this.isDestroyed()) return;
    // The view can be destroyed while its page loads, and then there is no frame left to fill.
    void this.returnToPage().then(() => this.isDestroyed() || this.showList());
  }

  /** A reload and "back" lead to the page that was shown, also beside an open document. */
  private async returnToPage(): Promise<void> {
    const { collection } = this;
    if (!(collection instanceof PageableCollection)) return;
    const { docListParams, docList } = collection.options as { docListParams?: string; docList?: Id[] };
    // The parameters come first, then the ids: a docList of 4 and 7 without parameters gives
    // "documents 4,7".
    const name = `documents ${docListParams ?? docList?.join() ?? ''}`;
    const page = readLook<number>(name) ?? 1;
    // The first one is there, if the other can't be had.
    if (page > 1) await whileLoading(Promise.allSettled([collection.getPage(page)]));
    // Defined and attached after the jump above, so that the jump itself isn't noted.
    const note = () => noteLook(name, collection.state.currentPage);
    this.listenTo(collection, 'pageable:state:change', note);
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, (result?: NavigationResult) => {
      if (result && BESIDE.includes(result.type)) note();
    });
  }

  private showList(): void {
    // The fixed options follow the spread, so they win over the same ones from the caller.
    this.showChildView(
      'list',
      new DocumentListView({
        ...this.options,
        collection: this.collection,
        useContext: false,
        displayPaginationButtons: true,
        selectFirstDocOnLoad: true,
      }),
    );
  }
}
