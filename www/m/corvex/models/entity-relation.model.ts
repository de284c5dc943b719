import App from '@/app';
import { RelationalModel, type Actions, type Id } from '@/lib/mvc';

export interface EntityRelationAttributes {
  id: Id;
  /** The server's name of a saved relation. */
  key?: string;
  sourceEntity: Id;
  linkedEntity: Id;
  /** The title of its type. */
  label: string;
  /** Which of the two the label is said of. */
  direction: 'to' | 'from' | 'both' | null;
}

export default class EntityRelation extends RelationalModel<EntityRelationAttributes> {
  static path = '/entity-relations';

  defaults() {
    return { sourceEntity: '', linkedEntity: '', label: '', direction: 'both' as const };
  }

  actions(): Actions {
    const path = `${EntityRelation.path}/${encodeURIComponent(this.get('key') ?? '')}`;
    return { 'update-relation': { path, method: 'patch' } };
  }
}

App.setModels({ EntityRelation });
