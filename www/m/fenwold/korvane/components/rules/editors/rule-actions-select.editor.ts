/*
 * Edits one action of a rule as a row of up to four fields: the action, its parameter and, for a
 * date, the amount and unit of a delay. The inherited updateRender asks createField for one place
 * after another until it gets undefined, so the parameter type of the chosen action decides how
 * long the row is. A change comes back through updateValue, which joins the fields into one
 * EditedAction. Baskets that the vocabulary lacks are requested at the start and added to it in
 * place.
 */
import TreeviewSelect from '@/corvex/components/treeview/treeview-select.editor';
import type Basket from '@/corvex/models/basket.model';
import RuleAction from '@/corvex/models/rule-action.model';
import type Rule from '@/corvex/models/rule.model';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { Chosen } from '@/ui/form/chosen-chips';
import type Editor from '@/ui/form/editor';
import NumberEditor from '@/ui/form/editors/number.editor';
import { registerEditor } from '@/ui/form/registry';
import {
  delayUnits,
  splitDelay,
  type ActionValue,
  type Vocabulary,
} from '@/fenwold/korvane/components/rules/rule-texts';
import RulePartEditor, { choiceField, named, namesOf, sortOptions, valueField } from './rule-part.editor';
import { sectionPicker } from './section-picker';

interface ActionsSchema {
  configActions: Vocabulary;
  /** The rule that is edited. */
  rule: Rule;
}

/**
 * The parameter is null after a change of action, a list of ids for a treeview, and otherwise one
 * string; a date keeps its delay after a colon, as in "k:30d".
 */
export interface EditedAction {
  action: string;
  /** Sections are a list of ids. */
  parameter: string | Id[] | null;
}

/**
 * Places in the row, and so indexes into subFields. The last two are filled for a date only.
 */
const [ACTION, PARAMETER, AMOUNT, UNIT] = [0, 1, 2, 3];
const BASKET_ADD = 'basket_add';

function labelOf(basket: Basket): string {
  const owners = basket.get('owners').pluck('name') as string[];
  return `[${owners[0] ?? ''}${owners.length > 1 ? ', ...' : ''}] ${basket.get('name')}`;
}

/** One action with its parameter. */
export default class RuleActionsSelect extends RulePartEditor<EditedAction, ActionsSchema> {
  declare protected current: EditedAction;
  /** The sections that the action came with, for their names. */
  declare private sections: Chosen[];

  initialize() {
    super.initialize();
    this.addBasketsOfOtherUsers();
  }

  protected accept(given: unknown): EditedAction {
    const record = given instanceof RuleAction ? given.attributes : (given as ActionValue | null);
    const { action = 'change_status', parameter = null, rubriques = [] } = record ?? {};
    this.sections = rubriques;
    // A treeview's ids may come as one string: "3,7" turns into ['3', '7'], and filter(Boolean)
    // makes an empty string an empty list instead of one empty id.
    if (this.typeOf(action) !== 'treeview' || typeof parameter !== 'string') return { action, parameter };
    return { action, parameter: parameter.split(',').filter(Boolean) };
  }

  protected createField(index: number): Editor | undefined {
    const { action, parameter } = this.current;
    if (index === ACTION)
      return choiceField('korvane:rules.field-action', sortOptions(namesOf(this.vocabulary)), action);
    const parameters = this.vocabulary[action]?.parameters;
    if (parameters?.type === 'date') return this.createDateField(index, parameters.options);
    if (index !== PARAMETER || !parameters || parameters.type === 'hidden') return undefined;
    if (parameters.type !== 'treeview') return valueField(parameters, parameter);
    // Ids split from a string are strings while a section may carry a number, so both are compared
    // as strings.
    const withName = (id: Id) => ({
      id,
      name: this.sections.find((section) => String(section.id) === String(id))?.name,
    });
    return new TreeviewSelect({ schema: sectionPicker(), value: [parameter ?? []].flat().map(withName) });
  }

  protected updateValue(index: number): void {
    const [action, parameter, amount, unit] = this.subFields.map((field) => field.getValue()) as [
      string,
      string | Chosen[] | null,
      number?,
      string?,
    ];
    if (index === ACTION) {
      // Choosing the same action again must not clear its parameter.
      if (action === this.current.action) return;
      this.change({ action, parameter: null });
      // The fields are built from the current value, so the old parameter has to be dropped before
      // this call.
      this.updateRender(PARAMETER);
    } else if (Array.isArray(parameter)) {
      this.change({ action, parameter: parameter.map(({ id }) => id) });
    } else {
      // Four fields mean a date: "k", 30 and "d" are joined to "k:30d", and an empty amount leaves
      // "k:d".
      const isDate = this.subFields.length > UNIT;
      this.change({
        action,
        parameter: isDate ? `${parameter ?? ''}:${amount ?? ''}${unit ?? ''}` : parameter,
      });
    }
  }

  /** A date is one of the document's own, and a delay after it. */
  private createDateField(index: number, options: Record<string, string> = {}): Editor | undefined {
    const [key, delay] = String(this.current.parameter ?? '').split(':');
    const { amount, unit } = splitDelay(delay);
    if (index === PARAMETER) return choiceField('korvane:rules.field-value', sortOptions(options), key);
    if (index === AMOUNT)
      return new NumberEditor({ schema: named('korvane:rules.field-delay'), value: amount });
    return index === UNIT
      ? choiceField('korvane:rules.field-unit', delayUnits(), delay ? unit : 'd')
      : undefined;
  }

  /** The vocabulary offers the user's own baskets; a colleague's rule may fill others. */
  private addBasketsOfOtherUsers(): void {
    const { rule } = this.schema;
    const parameters = this.vocabulary[BASKET_ADD]?.parameters;
    if (!parameters || !rule || rule.isNew()) return;
    // This is the vocabulary's own object, so labels added below also reach other editors that use
    // it, and a basket once added is no longer foreign to them.
    const choices = (parameters.options ??= {});
    const isForeign = ({ attributes: { action, parameter } }: RuleAction) =>
      action === BASKET_ADD && Boolean(parameter) && !(parameter! in choices);
    if (!rule.get('actions').some(isForeign)) return;
    void mainChannel.request('store:basket:getCollection', {
      filterByRuleId: rule.id,
      withOwners: true,
      context: this,
      success: (baskets) => {
        for (const basket of baskets.models) choices[basket.id!] ??= labelOf(basket);
        // When the answer arrives, the row may not be rendered or may show another action; then
        // there is no basket field to rebuild.
        if (this.isRendered() && this.current.action === BASKET_ADD) this.updateRender(PARAMETER);
      },
    });
  }

  private get vocabulary(): Vocabulary {
    return this.schema.configActions ?? {};
  }

  private typeOf(action: string): string | undefined {
    return this.vocabulary[action]?.parameters.type;
  }
}

registerEditor('RuleActionsSelect', RuleActionsSelect);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    RuleActionsSelect: ActionsSchema;
  }
}
