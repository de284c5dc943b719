/*
 * Gathers the outcome of trying rules on one document: a detail for each result, and the
 * document's sections. The label is worked out from those sections when it is read, so it follows
 * their names.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection } from '@/lib/mvc';
import RuleCheckResultDetail from './rule-check-result-detail.model';

export interface RuleCheckResultAttributes {
  results: Collection<RuleCheckResultDetail>;
  /** The sections of the document. */
  documentSections: Collection;
  documentSectionsLabel: string;
}

/** What the rules would do with a document. */
export default class RuleCheckResult extends RelationalModel<RuleCheckResultAttributes> {
  static type = Consts.TYPE_RULE_CHECK_RESULT;

  static relations() {
    return { results: many(RuleCheckResultDetail), documentSections: many('Rubrique') };
  }

  static computed() {
    return {
      documentSectionsLabel: {
        // Sections "Law" and "Sport" give "Law, Sport"; without sections the text is empty.
        get: (result: RuleCheckResult) => result.get('documentSections').pluck('name').join(', '),
        transient: true,
      },
    };
  }
}

App.setModels({ RuleCheckResult });
