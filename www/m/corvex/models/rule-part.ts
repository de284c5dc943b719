import { one, RelationalModel, type Id } from '@/lib/mvc';
import type Rule from './rule.model';

export interface RulePartAttributes {
  id: Id;
  ruleId?: Id;
  rule: Rule | null;
}

/** The base of what a rule is made of: its address lies below that of the rule. */
export default abstract class RulePart<A extends RulePartAttributes> extends RelationalModel<A> {
  /** The name of its list, in the rule and in the address. */
  static list: 'conditions' | 'actions';

  static relations() {
    return { rule: one('Rule', { reverse: this.list, json: false }) };
  }

  path() {
    const { list } = this.constructor as typeof RulePart;
    const path = `/rules/${encodeURIComponent(this.get('ruleId') ?? '')}/${list}`;
    return this.isNew() ? path : `${path}/${encodeURIComponent(this.id!)}`;
  }
}
