import type { Call } from '../core/call';

/** Whether this is meant by a condition or an action, given what that looks at or does, and its value. */
type Named = (key: string, value: string) => boolean;

/**
 * Takes out of the rules what names something deleted. With a condition less a rule would reach further than anybody
 * has asked for, and without actions it does nothing: such a rule is switched off until somebody has seen to it.
 */
export function dropFromRules({ table }: Call, isNamed: Named): void {
  for (const rule of table('rules').all()) {
    const conditions = rule.conditions.filter(({ target, value }) => !isNamed(target, value));
    const actions = rule.actions.filter(({ action, parameter }) => !isNamed(action, parameter));
    if (conditions.length < rule.conditions.length || actions.length === 0) rule.enabled = false;
    Object.assign(rule, { conditions, actions });
  }
}

/** Something goes on under another value. */
export function replaceInRules({ table }: Call, isNamed: Named, value: string): void {
  for (const { conditions, actions } of table('rules').all()) {
    for (const condition of conditions)
      if (isNamed(condition.target, condition.value)) condition.value = value;
    for (const action of actions) if (isNamed(action.action, action.parameter)) action.parameter = value;
  }
}
