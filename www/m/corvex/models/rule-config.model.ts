import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel } from '@/lib/mvc';

/** What a rule can do or look at, and what can be chosen for it; the labels stand under their keys. */
export interface RuleConfigItem {
  name: string;
  /** How a target can be compared; an action has none. */
  operators?: Record<string, string>;
  parameters: { type: string; options?: Record<string, string> };
}

export interface RuleConfigAttributes {
  id: 'actions' | 'conditions';
  items: Record<string, RuleConfigItem>;
  selected: boolean;
}

/** The vocabulary that rules are written in. */
export default class RuleConfig extends RelationalModel<RuleConfigAttributes> {
  static type = Consts.TYPE_RULE_CONFIG;
  static path = '/rule-config';

  defaults() {
    return { ...super.defaults(), selected: false };
  }
}

App.setModels({ RuleConfig });
