import App from '@/app';
import Consts from '@/consts';
import { RelationalModel } from '@/lib/mvc';

export default class CompanyStatistics extends RelationalModel {
  static type = Consts.TYPE_COMPANY_STATISTICS;
}

App.setModels({ CompanyStatistics });
