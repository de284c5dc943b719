/*
 * Lists the rules of a scenario, together with their actions, conditions, rubriques and scenario.
 */
import App from '@/app';
import Rule from '@/corvex/models/rule.model';
import { Collection, type Id } from '@/lib/mvc';

export interface RulesOptions {
  scenarioId: Id;
  /** The rules for documents: those of the platform and of its sections. */
  only_documents: boolean;
}

export default class Rules extends Collection<Rule, RulesOptions> {
  static model = Rule;
  static path = '/rules';

  /**
   * An `only_documents` that wasn't given stays undefined and is not turned into false, while 0
   * becomes false and 1 becomes true.
   */
  query() {
    const { scenarioId, only_documents: onlyDocuments } = this.options;
    return {
      with_actions: true,
      with_conditions: true,
      with_rubriques: true,
      with_scenario: true,
      scenario_id: scenarioId,
      only_documents: onlyDocuments === undefined ? undefined : Boolean(onlyDocuments),
    };
  }
}

App.setCollections({ Rules });
