/*
 * Adapts the linked document list to search results: it sets defaults before the base list
 * initializes, refetches the page after a deletion, and selects the first document once the list
 * is attached. Whether documents can be picked is worked out from the search's filters and the
 * user's rights, and passed to each row.
 */
import { Consts } from '@/consts';
import type { LinkedArticleOptions } from '@/corvex/components/generic-list/document-list/linked-article.view';
import type { DocumentListOptions } from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import LinkedDocumentList from '@/corvex/components/generic-list/document-list/linked-document-list.view';
import { getConfig } from '@/lib/helpers/helpers';
import type { AnyModel } from '@/lib/mvc';
import { refillAfterDeletion } from './refill';

/** The documents that a search found. The first one opens by itself where there is room beside the list. */
export default class ResultByTypeDocumentView extends LinkedDocumentList {
  preinitialize(options: DocumentListOptions) {
    super.preinitialize(options);
    // Only a missing option becomes true; an explicit false from the caller is kept.
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  initialize() {
    super.initialize();
    refillAfterDeletion(this);
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }

  /** Documents of an outside index can be picked, to be taken into the platform. */
  isSelectableCollection(): boolean {
    // A list without filters has no type to match, so its documents can't be picked.
    const filters = this.options.cfg?.filters as { type?: string } | undefined;
    return (
      filters?.type === Consts.TYPE_INDEXED_DOCUMENT &&
      getConfig('rights.canCapitalize') &&
      getConfig('rights.hasAtLeastOneRubEditRight')
    );
  }

  childViewOptions(model: AnyModel, index: number): LinkedArticleOptions {
    // Spread first, so that the answer of this list replaces any selectableItems of the base
    // class.
    return { ...super.childViewOptions(model, index), selectableItems: this.isSelectableCollection() };
  }

  onAttach() {
    super.onAttach();
    this.selectFirstElementOnList();
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'rights.canCapitalize': boolean;
    'rights.hasAtLeastOneRubEditRight': boolean;
  }
}
