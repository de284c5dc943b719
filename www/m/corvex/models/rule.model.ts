import App from '@/app';
import { Consts } from '@/consts';
import { many, one, RelationalModel, restUrl, type Collection, type Id } from '@/lib/mvc';
import RuleAction from './rule-action.model';
import RuleCondition from './rule-condition.model';
import Scenario from './scenario.model';

export interface RuleAttributes {
  id: Id;
  name: string;
  comment: string;
  enabled: boolean;
  /** How the conditions combine; 1: there are none. */
  operator: number;
  /** Its place among the rules, from 1. */
  orderIndex: number;
  /** One of the constants `RULES_TYPE_…`. */
  ruleType: string;
  /** Its owner. */
  userId: Id;
  /** What starts it; anything that isn't empty counts as yes. */
  eventCreatedOrCollected: boolean | string;
  eventStatusChanged: boolean | string;
  eventHashtagChanged: boolean | string;
  eventSectionChanged: boolean | string;
  conditions: Collection<RuleCondition>;
  actions: Collection<RuleAction>;
  /** The sections that it is for; none: the whole platform. */
  rubriques: Collection;
  scenario: Scenario | null;
  /** Whether it would act on the document that the rules were tried on. */
  match?: boolean;
  /** These two are the screen's own, and never sent. */
  isSelected?: boolean;
  editMode?: boolean;
}

/** What happens by itself to the documents that meet its conditions. */
export default class Rule extends RelationalModel<RuleAttributes> {
  static type = Consts.TYPE_RULE;
  static path = '/rules';

  static relations() {
    return {
      conditions: many(RuleCondition, { reverse: 'rule' }),
      actions: many(RuleAction, { reverse: 'rule' }),
      rubriques: many('Rubrique', { json: 'id' }),
      scenario: one(Scenario, { json: 'id' }),
    };
  }

  static computed() {
    return { comment: { get: (_rule: Rule, stored?: string) => stored ?? '', transient: true } };
  }

  defaults() {
    // A rule that the server names without its parts has others than these.
    if (this.options.id) return super.defaults();
    return {
      ...super.defaults(),
      name: '',
      eventCreatedOrCollected: 'yes',
      operator: 2,
      conditions: [{ target: 'article_title', operator: 'EQUALS' }],
      actions: [{ action: 'change_status' }],
    };
  }

  url(options: { export?: boolean } = {}) {
    return restUrl(this.path() + (options.export ? '/export' : ''));
  }
}

App.setModels({ Rule });
