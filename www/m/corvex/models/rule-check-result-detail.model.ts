import App from '@/app';
import { Consts } from '@/consts';
import { one, RelationalModel } from '@/lib/mvc';
import Rule from './rule.model';

/** What a rule would do with the document that the rules were tried on. */
export default class RuleCheckResultDetail extends RelationalModel<{ ruleChecked: Rule | null }> {
  static type = Consts.TYPE_RULE_CHECK_RESULT_DETAIL;

  static relations() {
    return { ruleChecked: one(Rule) };
  }
}

App.setModels({ RuleCheckResultDetail });
