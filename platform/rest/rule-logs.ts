/*
 * Provides a log of which rule changed which document, readable by editors. The starting rows are
 * derived rather than recorded: sample documents are compared with the enabled rules outside
 * scenarios, and each fitting pair becomes a log dated to the document's capitalization.
 */
import { resource } from '../core/resource';
import { createCapturedDocuments } from '../data/captured';
import { createRules } from '../data/rules';
import type { World } from '../data/world';
import { isMet, typeOf } from '../rules/conditions';

/** A rule has changed a document. */
interface RuleLog {
  id: string;
  /** In milliseconds. */
  date: number;
  ruleId: string;
  /** These two outlive the rule. */
  ruleName: string;
  ruleType: string;
  documentId: string;
  documentTitle: string;
}

declare module '../core/resource' {
  interface Resources {
    'rule-logs': RuleLog;
  }
}

/** The past: where a sample document has the hashtag or the section that a rule would give it, the rule gave it. */
function createLogs(world: World): RuleLog[] {
  const rules = createRules(world).filter(({ enabled, scenario }) => enabled && !scenario);
  return createCapturedDocuments(world)
    .flatMap((document) => {
      // Only these two actions can be recognised from a document. A rule with any other action
      // finds no list here and gets no log, even if its other actions fit.
      const held: Record<string, string[]> = {
        hashtag_add: document.hashtags,
        section_add: document.rubriques,
      };
      return rules
        .filter(({ actions }) => actions.every(({ action, parameter }) => held[action]?.includes(parameter)))
        .filter(({ conditions }) => conditions.every((condition) => isMet(condition, document)))
        .map((rule) => ({
          date: document.datetimeCapitalize * 1000,
          ruleId: rule.id,
          ruleName: rule.name,
          ruleType: typeOf(rule),
          documentId: document.id,
          documentTitle: document.title,
        }));
    })
    .map((log, index) => ({ ...log, id: String(index + 1) }));
}

export default resource('rule-logs', {
  type: 'RuleLog',
  rows: createLogs,
  read: (_log, call) => call.may('editor'),
  // The rule is shown as it is now; if it is gone, the stored name and type replace it. The flat
  // members are then blanked, as the nested rule covers them.
  show: ({ ruleId, ruleName, ruleType }, call) => ({
    rule: call.nested('rules', ruleId) ?? { name: ruleName, ruleType },
    ruleId: undefined,
    ruleName: undefined,
    ruleType: undefined,
  }),
  filters: {
    // "1700000000000" is taken as milliseconds; "2024-05-01" is not a number and is parsed as a
    // date. Unreadable text gives NaN, and then no log passes.
    dateFrom: ({ date }, [from = '']) => date >= new Date(Number(from) || from).getTime(),
    filterIds: ({ ruleId }, ids) => ids.includes(ruleId),
  },
});
