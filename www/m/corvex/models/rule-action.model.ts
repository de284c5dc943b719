import App from '@/app';
import { Consts } from '@/consts';
import RulePart, { type RulePartAttributes } from './rule-part';

export interface RuleActionAttributes extends RulePartAttributes {
  /** Its key in the vocabulary: "change_status". */
  action: string;
  /** A text or a key; for dates a key, ":" and a value; for sections their ids, joined by commas. */
  parameter?: string | null;
  /** The sections that the parameter names. */
  rubriques?: { id: number | string; name: string }[];
}

export default class RuleAction extends RulePart<RuleActionAttributes> {
  static type = Consts.TYPE_RULE_ACTION;
  static list = 'actions' as const;
}

App.setModels({ RuleAction });
