/*
 * Answers channel requests about companies; a search text is turned into one of the list's filters
 * before the shared store code asks for them.
 */
import Companies from '@/corvex/collections/companies.coll';
import Company from '@/corvex/models/company.model';
import Store, { type ListRequest, type StoreAnswers, type StorePromise } from './store';

export class CompanyStore extends Store<Company, Companies> {
  static model = Company;
  static collection = Companies;

  getCollection({ query, ...request }: ListRequest<Companies> = {}): StorePromise<Companies> {
    const { forceFetch = false, withDashboards = false } = request;
    // `query` is spread in last, so it replaces a `query` already among the filters; the number 75
    // goes out as '75'.
    const filters = query === undefined ? request.filters : { ...request.filters, query: String(query) };
    return super.getCollection({ ...request, filters, forceFetch, withDashboards });
  }
}

const operations = ['getCollection', 'getItem', 'update'] as const;

export default new CompanyStore().answer('company', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'company', CompanyStore, typeof operations> {}
}
