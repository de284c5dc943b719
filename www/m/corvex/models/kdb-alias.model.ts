import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface KDBAliasAttributes {
  id: Id;
  value: string;
}

/** One name for several terms of the knowledge base. */
export default class KDBAlias extends RelationalModel<KDBAliasAttributes> {
  static type = Consts.TYPE_KDB_ALIAS;
}

App.setModels({ KDBAlias });
