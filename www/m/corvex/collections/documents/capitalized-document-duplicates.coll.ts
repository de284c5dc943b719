/*
 * Asks the server for the duplicates of one capitalized document, which is named by its id in the
 * filters.
 */
import App from '@/app';
import CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import { Collection, type Id } from '@/lib/mvc';

export interface CapitalizedDocumentDuplicatesOptions {
  /** The document whose duplicates are asked for. */
  filters: { id?: Id };
}

export default class CapitalizedDocumentDuplicates extends Collection<
  CapitalizedDocumentDuplicate,
  CapitalizedDocumentDuplicatesOptions
> {
  static model = CapitalizedDocumentDuplicate;
  static path = '/capitalized-documents-duplicates';

  query() {
    // The filters may be missing altogether; the id is then undefined instead of the read throwing
    // an error.
    return { id: this.options.filters?.id };
  }
}

App.setCollections({ CapitalizedDocumentDuplicates });
