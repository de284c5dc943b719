/*
 * Edits one condition of a rule as a row of target, operator and value. The target's vocabulary
 * entry supplies the operators and the kind of value field, and the row ends early if the target
 * is unknown or the operator needs no value. When target or operator changes, updateValue first
 * puts the old value aside in a map, then compare sets the new condition with whatever the map
 * holds for it, and the fields after the changed one are rebuilt.
 */
import RuleCondition from '@/corvex/models/rule-condition.model';
import type Editor from '@/ui/form/editor';
import DateEditor from '@/ui/form/editors/date.editor';
import { registerEditor } from '@/ui/form/registry';
import {
  isDateTarget,
  needsValue,
  type ConditionValue,
  type Vocabulary,
} from '@/fenwold/korvane/components/rules/rule-texts';
import RulePartEditor, {
  choiceField,
  choicesOf,
  named,
  namesOf,
  sortOptions,
  valueField,
} from './rule-part.editor';

interface ConditionsSchema {
  configConditions: Vocabulary;
}

const [TARGET, OPERATOR, VALUE] = [0, 1, 2];

/** One condition: what is looked at, how, and what it is compared with. */
export default class RuleConditionsSelect extends RulePartEditor<ConditionValue, ConditionsSchema> {
  declare protected current: ConditionValue;
  /** Texts are entered for any target that takes one, all else for its own. */
  declare private entered: Map<string, ConditionValue['value']>;

  preinitialize() {
    // The base creates subFields here, so this call has to stay.
    super.preinitialize();
    this.entered = new Map();
  }

  protected accept(given: unknown): ConditionValue {
    const record = given instanceof RuleCondition ? given.attributes : (given as ConditionValue | null);
    const { target = 'article_title', operator = 'EQUALS', value = '' } = record ?? {};
    return { target, operator, value };
  }

  protected createField(index: number): Editor | undefined {
    const { target, operator, value } = this.current;
    const entry = this.vocabulary[target];
    if (index === TARGET)
      return choiceField('korvane:rules.field-target', sortOptions(namesOf(this.vocabulary)), target);
    if (!entry) return undefined;
    if (index === OPERATOR)
      return choiceField('korvane:rules.field-operator', entry.operators ?? {}, operator);
    if (index !== VALUE || !needsValue(operator)) return undefined;
    if (!this.takesDate(target)) return valueField(entry.parameters, value);
    // An empty value has to become null, because Number('') is 0 and would show as a real date.
    return new DateEditor({
      schema: named('korvane:rules.field-value'),
      value: value === '' ? null : Number(value),
    });
  }

  protected updateValue(index: number): void {
    const { current } = this;
    const chosen = (this.subFields[index]!.getValue() ?? '') as string;
    if (index === VALUE) return this.change({ ...current, value: chosen });
    // An operator such as PRESENT has set the value to '', so storing it then would wipe the text.
    // Thus "abc" under EQUALS survives a switch to PRESENT and back.
    if (needsValue(current.operator)) this.entered.set(this.kindOf(current.target), current.value);
    if (index === OPERATOR) this.compare(current.target, chosen);
    else if (chosen !== current.target) {
      const operators = Object.keys(this.vocabulary[chosen]?.operators ?? {});
      // The operator is kept if the new target knows it too; otherwise the target's first one is
      // taken.
      this.compare(chosen, operators.includes(current.operator) ? current.operator : (operators[0] ?? ''));
    }
    this.updateRender(index + 1);
  }

  /** Whoever tries another target or operator keeps what he has entered. */
  private compare(target: string, operator: string): void {
    const value = (needsValue(operator) && this.entered.get(this.kindOf(target))) || '';
    this.change({ target, operator, value });
  }

  private kindOf(target: string): string {
    const parameters = this.vocabulary[target]?.parameters;
    // Free texts share the key 'text' and move from one target to the next. A date or a choice
    // would make no sense elsewhere, so it is stored under its own target.
    return !parameters || this.takesDate(target) || choicesOf(parameters) ? target : 'text';
  }

  private takesDate(target: string): boolean {
    return isDateTarget(target) || this.vocabulary[target]?.parameters.type === 'date';
  }

  private get vocabulary(): Vocabulary {
    return this.schema.configConditions ?? {};
  }
}

registerEditor('RuleConditionsSelect', RuleConditionsSelect);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    RuleConditionsSelect: ConditionsSchema;
  }
}
