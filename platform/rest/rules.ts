import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { flag, listOf, many, number, one, text, type Field } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { resource, type Endpoint } from '../core/resource';
import { words, type Words } from '../core/words';
import {
  actionKinds,
  blankRule,
  conditionTargets,
  createRules,
  OPERATORS,
  type Entry,
  type Rule,
} from '../data/rules';
import { isIn, isMet, matches, optionsOf } from '../rules';

declare module '../core/resource' {
  interface Resources {
    rules: Rule;
  }
}

/** The texts of a part of a rule; what has no text is empty. */
const part =
  <K extends string>(...names: K[]): Field<Record<K, string>> =>
  (value) =>
    Object.fromEntries(names.map((name) => [name, asText(isRecord(value) ? value[name] : '')])) as Record<
      K,
      string
    >;

const inOrder = (rules: Rule[]) => rules.toSorted((one, other) => one.orderIndex - other.orderIndex);

/** Counts the rules beside one anew; the rule itself keeps the place that it was given. */
function renumber({ scenario }: Rule, { table }: Call, moved?: Rule): void {
  const others = inOrder(table('rules').filter((rule) => rule.scenario === scenario && rule !== moved));
  if (moved) others.splice(Math.max(0, moved.orderIndex - 1), 0, moved);
  others.forEach((rule, index) => (rule.orderIndex = index + 1));
}

const nested = (type: string, { id }: Rule, parts: object[]) =>
  parts.map((values, index) => ({
    '@id': `/rest/rules/${id}/${type === 'RuleCondition' ? 'conditions' : 'actions'}/${id}-${index + 1}`,
    '@type': type,
    ruleId: id,
    ...values,
  }));

const typeOf = ({ scenario, rubriques }: Rule) =>
  scenario
    ? Consts.RULES_TYPE_SCENARIO
    : rubriques.length
      ? Consts.RULES_TYPE_RUBRIQUE
      : Consts.RULES_TYPE_PLATFORM;

function exported(rules: Rule[]): Response {
  const lines = inOrder(rules).map(({ orderIndex, name, enabled, comment }) =>
    [orderIndex, name, enabled, comment].map((cell) => JSON.stringify(cell)).join(';'),
  );
  return new Response(lines.join('\n'), { headers: { 'content-type': 'text/csv; charset=utf-8' } });
}

const rules = resource('rules', {
  type: 'Rule',
  rows: createRules,
  relations: { scenario: 'scenarios', rubriques: 'rubriques' },
  show: (rule, call) => ({
    ruleType: typeOf(rule),
    conditions: nested('RuleCondition', rule, rule.conditions),
    actions: nested(
      'RuleAction',
      rule,
      rule.actions.map(({ action, parameter }) => ({
        action,
        parameter,
        rubriques:
          actionKinds[action]?.type === 'treeview'
            ? parameter.split(',').flatMap((id) => call.table('rubriques').get(id) ?? [])
            : [],
      })),
    ),
  }),
  filters: {
    scenario_id: ({ scenario }, ids) => scenario !== null && ids.includes(scenario),
    only_documents: ({ scenario }, [wanted]) => wanted !== 'true' || scenario === null,
  },
  write: 'editor',
  accepts: {
    name: text({ required: true }),
    comment: text({ max: 5000 }),
    enabled: flag(),
    operator: number({ min: 1, max: 3 }),
    orderIndex: number({ min: 1 }),
    userId: (value, data) => one('users')(value, data) ?? '',
    eventCreatedOrCollected: flag(),
    eventStatusChanged: flag(),
    eventHashtagChanged: flag(),
    eventSectionChanged: flag(),
    conditions: listOf(part('target', 'operator', 'value')),
    actions: listOf(part('action', 'parameter')),
    rubriques: many('rubriques'),
    scenario: one('scenarios'),
  },
  blank: ({ user }) => ({ ...blankRule(), userId: user.id }),
  check: ({ actions }) => ({
    actions: actions.length === 0 && words('Choose an action.', 'Choisissez une action.'),
  }),
  saved: (rule, call) => renumber(rule, call, rule),
  removed: (rule, call) => renumber(rule, call),
  actions: {
    'GET /export': (call) => exported(call.table('rules').filter(({ scenario }) => !scenario)),
    'GET /:id/export': (call) => exported([call.find('rules')]),
    /** Runs a rule on the documents of some sections; the answer says how many it would change. */
    'POST /:id/execute'(call) {
      call.need('editor');
      const rule = call.find('rules');
      const sections = many('rubriques')(call.body.sections, call.data);
      const documents = call
        .table('capitalized-documents')
        .filter((document) => isIn(document, sections, call) && matches(rule, document, call));
      const { length } = documents;
      const lines = [
        words(`The rule “${rule.name}” has run.`, `La règle « ${rule.name} » a été exécutée.`),
        words(`It applied to ${length} documents.`, `Elle s’est appliquée à ${length} documents.`),
      ];
      return { messages: lines.map((line) => call.say(line)) };
    },
  },
});

/** A vocabulary in the person's language, with the options that he can choose from. */
const vocabulary = (name: string, entries: Record<string, Entry>) => (call: Call) => {
  const said = (texts: Record<string, Words> = {}) =>
    Object.fromEntries(Object.entries(texts).map(([key, label]) => [key, call.say(label)]));
  const items = Object.entries(entries).map(([key, { name: label, operators, type, choices, options }]) => [
    key,
    {
      name: call.say(label),
      ...(operators && { operators: said(operators) }),
      parameters: { type, options: choices ? optionsOf(choices, call) : said(options) },
    },
  ]);
  return {
    '@id': `/rest/rule-config/${name}`,
    '@type': 'RuleConfig',
    items: Object.fromEntries(items) as Record<string, unknown>,
  };
};

/** What each rule would do with a document. */
function simulate(call: Call) {
  const document = call.find('capitalized-documents', call.query.text('documentId'));
  const results = inOrder(call.table('rules').filter(({ scenario }) => !scenario)).map((rule) => {
    const checked = call.item('rules', rule) as { conditions: object[] };
    const conditions = checked.conditions.map((condition, index) => ({
      ...condition,
      match: isMet(rule.conditions[index]!, document),
    }));
    return {
      '@id': `/rest/rulechecks/${document.id}-${rule.id}`,
      '@type': 'RuleCheckResultDetail',
      ruleChecked: { ...checked, conditions, match: rule.enabled && matches(rule, document, call) },
    };
  });
  return {
    '@type': 'hydra:Collection',
    'hydra:member': [
      {
        '@id': `/rest/rulechecks/${document.id}`,
        '@type': 'RuleCheckResult',
        results,
        documentSections: document.rubriques.map((id) => call.nested('rubriques', id)),
      },
    ],
  };
}

/** The latest runs: as if the rules had looked at each document when it came in. */
function logs(call: Call) {
  const since = new Date(Number(call.query.text('dateFrom')) || call.query.text('dateFrom') || 0).getTime();
  const ids = call.query.list('filterIds');
  const active = call
    .table('rules')
    .filter(({ id, enabled, scenario }) => enabled && !scenario && (!ids.length || ids.includes(id)));
  const runs = call
    .table('capitalized-documents')
    .filter(({ datetimeCapitalize }) => datetimeCapitalize * 1000 >= since)
    .slice(0, 200)
    .flatMap((document) =>
      active
        .filter((rule) => matches(rule, document, call))
        .map((rule) => ({
          '@id': `/rest/rule-logs/${document.id}-${rule.id}`,
          '@type': 'RuleLog',
          date: document.datetimeCapitalize * 1000,
          rule: call.nested('rules', rule),
          documentId: document.id,
          documentTitle: document.title,
        })),
    );
  return { '@type': 'hydra:Collection', 'hydra:member': runs };
}

const trigger = (en: string, fr: string, value = false) => ({
  type: 'Checkbox',
  title: words(en, fr),
  value,
});

const endpoint: Endpoint = {
  ...rules,
  routes: {
    ...rules.routes,
    'GET /rules': (call) => call.list('rules', inOrder(call.table('rules').all())),
    'GET /rule-config/actions': vocabulary('actions', actionKinds),
    'GET /rule-config/conditions': vocabulary('conditions', conditionTargets),
    'GET /rule-logs': logs,
    'GET /rulechecks/simulate': simulate,
    'GET /contexts/Rule': formContext('Rule', {
      name: { type: 'Text', title: words('Name', 'Nom'), required: true },
      enabled: trigger('The rule is active', 'La règle est active', true),
      operator: {
        type: 'Select',
        title: words('When it applies', 'Quand elle s’applique'),
        choices: OPERATORS,
        value: 2,
      },
      eventCreatedOrCollected: trigger('When a document comes in', 'À l’arrivée d’un document', true),
      eventStatusChanged: trigger('When its status changes', 'Au changement de statut'),
      eventHashtagChanged: trigger('When its hashtags change', 'Au changement de hashtags'),
      eventSectionChanged: trigger('When its sections change', 'Au changement de sections'),
    }),
  },
};

export default endpoint;
