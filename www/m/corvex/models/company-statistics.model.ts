import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface CompanyStatisticsAttributes {
  id: Id;
  year: number;
  employees?: number;
  /** In millions of euros. */
  revenue?: number;
}

/** The figures of a company for one year. */
export default class CompanyStatistics extends RelationalModel<CompanyStatisticsAttributes> {
  static type = Consts.TYPE_COMPANY_STATISTICS;
}

App.setModels({ CompanyStatistics });
