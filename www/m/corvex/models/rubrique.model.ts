/*
 * Holds a section's name and its dashboards, and registers the model so that others can relate to
 * it by the text 'Rubrique'.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import type Dashboard from './dashboard.model';

export interface RubriqueAttributes {
  id: Id;
  name: string;
  hasChildren?: boolean;
  dashboards: Collection<Dashboard>;
}

/** A section of the tree that documents are filed in. */
export default class Rubrique extends RelationalModel<RubriqueAttributes> {
  static type = Consts.TYPE_RUBRIQUE;
  static path = '/rubriques';

  static relations() {
    // Named by text, since the type-only import above leaves no class at run time.
    return { dashboards: many('Dashboard', { json: false }) };
  }
}

App.setModels({ Rubrique });
