/*
 * Defines a selection of sources as a plain model with an id and a name, and registers it with the
 * application.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel, type Id } from '@/lib/mvc';

export interface BouquetAttributes {
  id: Id;
  name: string;
}

/** A named selection of sources. */
export default class Bouquet extends RelationalModel<BouquetAttributes> {
  static type = Consts.TYPE_BOUQUET;
  static path = '/bouquets';
}

App.setModels({ Bouquet });
