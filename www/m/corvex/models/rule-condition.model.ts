import App from '@/app';
import { Consts } from '@/consts';
import RulePart, { type RulePartAttributes } from './rule-part';

export interface RuleConditionAttributes extends RulePartAttributes {
  /** What is looked at, by its key in the vocabulary: "article_title". */
  target: string;
  /** How it is compared: "EQUALS", "PRESENT" … */
  operator: string;
  /** A text, the key of an option or, for dates, seconds. */
  value?: string | number;
  /** Whether it holds for the document that the rules were tried on. */
  match?: boolean;
}

export default class RuleCondition extends RulePart<RuleConditionAttributes> {
  static type = Consts.TYPE_RULE_CONDITION;
  static list = 'conditions' as const;
}

App.setModels({ RuleCondition });
