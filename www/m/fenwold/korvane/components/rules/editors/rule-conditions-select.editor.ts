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
import RulePartEditor, { choiceField, named, namesOf, sortOptions, valueField } from './rule-part.editor';

interface ConditionsSchema {
  configConditions: Vocabulary;
}

const [TARGET, OPERATOR, VALUE] = [0, 1, 2];

/** One condition: what is looked at, how, and what it is compared with. */
export default class RuleConditionsSelect extends RulePartEditor<ConditionValue, ConditionsSchema> {
  declare protected current: ConditionValue;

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
    if (!isDateTarget(target) && entry.parameters.type !== 'date') return valueField(entry.parameters, value);
    return new DateEditor({
      schema: named('korvane:rules.field-value'),
      value: value === '' ? null : Number(value),
    });
  }

  protected updateValue(index: number): void {
    const { current } = this;
    const chosen = (this.subFields[index]!.getValue() ?? '') as string;
    if (index === VALUE) return this.change({ ...current, value: chosen });
    if (index === OPERATOR) {
      this.change({ ...current, operator: chosen, value: needsValue(chosen) ? current.value : '' });
    } else if (chosen !== current.target) {
      const operators = Object.keys(this.vocabulary[chosen]?.operators ?? {});
      const operator = operators.includes(current.operator) ? current.operator : (operators[0] ?? '');
      this.change({ target: chosen, operator, value: '' });
    }
    this.updateRender(index + 1);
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
