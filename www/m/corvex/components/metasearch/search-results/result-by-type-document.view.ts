import type DocumentListGeneric from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import type { DocumentListOptions } from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import { loadModule } from '@/lib/modules';

type ListClass = new (options: DocumentListOptions) => DocumentListGeneric;

// Applications that search documents show them as the portal does.
const PortalList = await loadModule<ListClass>('harrowby/components/document-list/views/document-list.view');

/** The documents that a search found. The first one opens by itself where there is room beside the list. */
export default class ResultByTypeDocumentView extends PortalList {
  preinitialize(options: DocumentListOptions) {
    super.preinitialize(options);
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }
}
