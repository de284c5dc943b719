/*
 * Lists scenarios by their ids or by a search text; the options `ids` and `query` travel as `id`
 * and `q`.
 */
import App from '@/app';
import Scenario from '@/corvex/models/scenario.model';
import { Collection, type Id } from '@/lib/mvc';

export interface ScenariosOptions {
  ids: readonly Id[];
  query: string;
}

export default class Scenarios extends Collection<Scenario, ScenariosOptions> {
  static model = Scenario;
  static path = '/scenarios';

  query() {
    return { id: this.options.ids, q: this.options.query };
  }
}

App.setCollections({ Scenarios });
