import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import CapitalizedDocument from './capitalized-document.model';

export interface CapitalizedDocumentDuplicateAttributes {
  id: Id;
  article_master: CapitalizedDocument;
  article_duplicate: CapitalizedDocument;
  /** A `DUPLICATE_TYPE_` value. */
  duplicateType: string;
  /** How alike the two are, in per cent; above 100 for not measured. */
  level: number;
}

/** Two documents that say the same. */
export default class CapitalizedDocumentDuplicate extends RelationalModel<CapitalizedDocumentDuplicateAttributes> {
  static type = Consts.TYPE_CAPITALIZED_DUPLICATE;

  static relations() {
    return {
      article_master: one(CapitalizedDocument, { json: 'id' }),
      article_duplicate: one(CapitalizedDocument, { json: 'id' }),
    };
  }
}

App.setModels({ CapitalizedDocumentDuplicate });
