/*
 * Turns a logged run of a rule into texts that a list can show. The labels are computed from the
 * date, the related rule and the document's title and id, so they need no storage of their own.
 * Those that read the rule also cope with a log that has none.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { newDate } from '@/lib/helpers/helpers-dates';
import { t } from '@/lib/i18n';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import Rule from './rule.model';

export interface RuleLogAttributes {
  id: Id;
  /** An ISO text or milliseconds. */
  date: string | number;
  rule: Rule | null;
  documentTitle: string;
  documentId: Id;
  dateLabel: string;
  timestamp: number;
  ruleLabel: string;
  ruleTypeLabel: string;
  documentLabel: string;
}

const TYPE_KEYS: Partial<Record<string, string>> = {
  [Consts.RULES_TYPE_PLATFORM]: 'korvane:rules.type-platform',
  [Consts.RULES_TYPE_RUBRIQUE]: 'korvane:rules.type-section',
  [Consts.RULES_TYPE_SCENARIO]: 'korvane:rules.type-scenario',
};

const label = (get: (log: RuleLog) => string) => ({ get, transient: true });

/** One run of a rule on a document. */
export default class RuleLog extends RelationalModel<RuleLogAttributes> {
  static type = Consts.TYPE_RULE_LOG;

  static relations() {
    return { rule: one(Rule) };
  }

  static computed() {
    return {
      dateLabel: label((log) => newDate(log.get('date'), 'L LTS')),
      timestamp: { get: (log: RuleLog) => newDate(log.get('date'), 'x'), transient: true },
      ruleLabel: label((log) => {
        const rule = log.get('rule');
        // A missing rule or a place that isn't a number becomes 0, which drops the prefix: place 3
        // and name "Archive" give "3 - Archive", place 0 just "Archive".
        const position = Number(rule?.get('orderIndex')) || 0;
        return `${position ? `${position} - ` : ''}${rule?.get('name') ?? ''}`;
      }),
      ruleTypeLabel: label((log) => {
        // Without a rule, or with a type that the table lacks, no key is found and the label stays
        // empty.
        const key = TYPE_KEYS[log.get('rule')?.get('ruleType') ?? ''];
        return key ? t(key) : '';
      }),
      documentLabel: label((log) => `${log.get('documentTitle')} (${Number(log.get('documentId'))})`),
    };
  }
}

App.setModels({ RuleLog });
