import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

/** What a user may do in one module, right by right. */
export interface ModulePermissionAttributes {
  id: Id;
  module: string;
  [right: string]: unknown;
}

export default class ModulePermission extends RelationalModel<ModulePermissionAttributes> {
  static type = Consts.TYPE_MODULE_PERMISSION;
  static path = '/module-permissions';
}

App.setModels({ ModulePermission });
