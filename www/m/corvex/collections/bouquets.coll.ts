/*
 * Loads the bouquets whose ids are given in the options and registers the list with the app.
 */
import App from '@/app';
import Bouquet from '@/corvex/models/bouquet.model';
import { Collection, type Id } from '@/lib/mvc';

export default class Bouquets extends Collection<Bouquet, { ids: readonly Id[] }> {
  static model = Bouquet;
  static path = '/bouquets';

  query() {
    return { id: this.options.ids };
  }
}

App.setCollections({ Bouquets });
