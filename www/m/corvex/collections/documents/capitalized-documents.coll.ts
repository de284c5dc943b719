/*
 * Lists capitalized documents, either by the criteria in the options or by those of a newsletter.
 * The inherited query() reads what criteria() returns, so the newsletter is turned into ordinary
 * options there and the base class needs to know nothing of it.
 */
import App from '@/app';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Collection, type AnyModel, type Id } from '@/lib/mvc';
import Documents, { type DocumentsOptions } from './documents.coll';

export interface CapitalizedDocumentsOptions extends DocumentsOptions {
  /** Asks for the documents that this newsletter would send. */
  newsletter: AnyModel & { options?: { status?: string } };
}

/**
 * Takes a collection of models or a plain list of ids; a missing value gives an empty list.
 */
const idsOf = (value: unknown) =>
  (value instanceof Collection ? value.map(({ id }) => id) : (value ?? [])) as Id[];

export default class CapitalizedDocuments extends Documents<
  CapitalizedDocument,
  CapitalizedDocumentsOptions
> {
  static model = CapitalizedDocument;

  /**
   * The method and the analysis each change the path: a POST for an analysis goes to
   * "/get-capitalized-documents-analyse".
   */
  path() {
    const { httpFetchMethod, nlyzModule } = this.options;
    const path = httpFetchMethod === 'POST' ? '/get-capitalized-documents' : CapitalizedDocument.path;
    return nlyzModule ? `${path}-analyse` : path;
  }

  protected criteria(): Partial<DocumentsOptions> {
    const { newsletter, ...options } = this.options;
    const letter = newsletter ? this.criteriaOf(newsletter) : {};
    const status = letter.status ?? options.filters?.status ?? 'all';
    // The order of the spreads matters: the newsletter's criteria replace the options of the same
    // name, even where they are undefined. Query and limit are set again afterwards because there
    // the options win. The status goes into the filters, where query() looks first.
    return {
      ...options,
      ...letter,
      query: options.query ?? letter.query,
      limit: options.limit ?? letter.limit,
      filters: { ...options.filters, status },
    };
  }

  private criteriaOf(newsletter: CapitalizedDocumentsOptions['newsletter']): Partial<DocumentsOptions> {
    // Empty values such as '' or 0 count as not set, so that the fallbacks with ?? can take over.
    const read = <T>(name: string) => (newsletter.get(name) || undefined) as T | undefined;
    const hashtags = idsOf(read('hashtags'));
    // Hashtags replace the tag values as a whole and are not merged with them: hashtags 3 and 7
    // beside tag value 9 give the ids 3 and 7.
    return {
      query: [read<string>('query'), read<string>('hashtagsQuery')].filter((text) => text !== undefined),
      limit: read('limit'),
      type: read('docType'),
      from_newsletter: read('lastSend'),
      status: read('status') ?? newsletter.options?.status,
      rubriqueIds: idsOf(read('rubriques')),
      tagIds: hashtags.length ? hashtags : idsOf(read('tagValues')),
    };
  }
}

App.setCollections({ CapitalizedDocuments });
