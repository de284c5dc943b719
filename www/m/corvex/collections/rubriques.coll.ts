import App from '@/app';
import Rubrique from '@/corvex/models/rubrique.model';
import { ALL_ITEMS, Collection, type Id } from '@/lib/mvc';

export interface RubriquesOptions {
  /** The section whose children are asked for; without it, the top sections are. */
  parentId: Id;
  ids: readonly Id[];
  /** `null` asks for all on one page. */
  perPage: number | null;
}

export default class Rubriques extends Collection<Rubrique, RubriquesOptions> {
  static model = Rubrique;
  static path = '/rubriques';

  query() {
    const { parentId, ids, perPage } = this.options;
    return {
      with_has_children: true,
      parent_id: parentId,
      id: ids,
      perPage: perPage === null ? ALL_ITEMS : perPage,
    };
  }
}

App.setCollections({ Rubriques });
