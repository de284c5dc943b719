import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel } from '@/lib/mvc';

/** A value of a tag definition, which is only read in lists. */
export default class TagValue extends RelationalModel {
  static type = Consts.TYPE_TAG_VALUE;
}

App.setModels({ TagValue });
