/*
 * Declares the model of one tag value, which carries the name of its definition, and registers it
 * with the application.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface TagAttributes {
  id: Id;
  /** The definition that this value belongs to. */
  tag: { name: string };
  value: string;
}

export default class Tag extends RelationalModel<TagAttributes> {
  static type = Consts.TYPE_TAGS;
  static path = '/tags';
}

App.setModels({ Tag });
