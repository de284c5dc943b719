/*
 * Models a news item of a company, with an address below that company's own. The company's id
 * comes from the list or from the item itself.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';
import Company from './company.model';

export interface CompanyMarketNewsAttributes {
  id: Id;
  title?: string;
  url?: string;
  /** In seconds. */
  date?: number;
  /** The company of an item that isn't in a list yet. */
  companyId?: Id;
}

export default class CompanyMarketNews extends RelationalModel<CompanyMarketNewsAttributes> {
  static type = Consts.TYPE_COMPANY_NEWS;

  path() {
    const list = this.collection as { options?: { companyId?: Id } } | undefined;
    const newsOf = (company: Id = '') => `${Company.path}/${encodeURIComponent(company)}/news`;
    // Item 7 in the list of company 12 ends in `/12/news/7`. A new item uses its own `companyId`,
    // even in a list.
    return list && !this.isNew()
      ? `${newsOf(list.options?.companyId)}/${encodeURIComponent(this.id!)}`
      : newsOf(this.get('companyId'));
  }
}

App.setModels({ CompanyMarketNews });
