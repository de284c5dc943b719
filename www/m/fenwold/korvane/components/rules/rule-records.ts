import type Rules from '@/corvex/collections/rules.coll';
import Rule from '@/corvex/models/rule.model';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import type { FormContext } from '@/ui/form/context';
import type { Vocabulary } from './rule-texts';

/** What a screen hands to its list, and the list to each item. */
export interface RulesSetting {
  /** All the screen's rules in their order, whatever the filters leave of them. */
  shadowCollection: Rules;
  configActions: Vocabulary;
  configConditions: Vocabulary;
  /** The server's description of a rule's form. */
  context: FormContext;
  /** None for the rules of documents. */
  scenarioId?: Id | null;
}

/** So many items are built in one turn: there may be more than a thousand. */
export const BATCH = 10;

/** What starts a rule for documents. */
export const TRIGGERS = [
  'eventCreatedOrCollected',
  'eventStatusChanged',
  'eventHashtagChanged',
  'eventSectionChanged',
] as const;

/** A rule like this one that isn't saved yet. Conditions and actions belong to one rule only, so it gets its own. */
export function copyOf(rule: Rule): Rule {
  return new Rule({
    name: `${rule.get('name')} - ${t('korvane:rules.duplicate-suffix')}`,
    comment: rule.get('comment'),
    enabled: rule.get('enabled'),
    operator: rule.get('operator'),
    userId: rule.get('userId'),
    ...Object.fromEntries(TRIGGERS.map((name) => [name, rule.get(name)])),
    rubriques: rule.get('rubriques').models,
    scenario: rule.get('scenario'),
    conditions: rule
      .get('conditions')
      .map(({ attributes: { target, operator, value } }) => ({ target, operator, value })),
    actions: rule
      .get('actions')
      .map(({ attributes: { action, parameter, rubriques } }) => ({ action, parameter, rubriques })),
  });
}

/** After an insertion or a deletion, as the server has done with its own. */
export function renumber(rules: Rules): void {
  rules.each((rule, index) => rule.set('orderIndex', index + 1));
}
