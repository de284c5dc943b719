import type { DocumentListOptions } from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import LinkedDocumentList from '@/corvex/components/generic-list/document-list/linked-document-list.view';

/** The documents that a search found. The first one opens by itself where there is room beside the list. */
export default class ResultByTypeDocumentView extends LinkedDocumentList {
  preinitialize(options: DocumentListOptions) {
    super.preinitialize(options);
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }

  onAttach() {
    super.onAttach();
    this.selectFirstElementOnList();
  }
}
