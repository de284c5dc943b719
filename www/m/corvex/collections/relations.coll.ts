/*
 * Registers a pageable list of entity relations, which sets a model but no path.
 */
import App from '@/app';
import EntityRelation from '@/corvex/models/entity-relation.model';
import { PageableCollection } from '@/lib/mvc';

/** @public */
export default class Relations extends PageableCollection<EntityRelation> {
  static model = EntityRelation;
}

App.setCollections({ Relations });
