/*
 * Keeps the rules that act on documents, with their order, their checks, their export and the
 * vocabularies of their form. A rule is checked for complete conditions and actions on saving and
 * again before it is executed, and saving or removing one renumbers its neighbours. Simulation
 * tries the rules of one scenario, or those without any, on a single document and reports which
 * conditions were met.
 */
import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { flag, listOf, many, number, one, text, type Field } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { badRequest } from '../core/refusal';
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
import { exportRules } from '../rules/export';
import { DELAY, execute, tryRules } from '../rules/runs';
import { inOrder, optionsOf, typeOf } from '../rules/conditions';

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

/** Counts the rules beside one anew; the rule itself keeps the place that it was given. */
function renumber({ scenario }: Rule, { table }: Call, moved?: Rule): void {
  // Places are counted separately for each scenario, and the rules without one form a group of
  // their own. The moved rule is taken out first and put back at its wanted place. With A, B, C
  // and C saved at 1, the others are A and B, and the result is C 1, A 2, B 3. A place beyond the
  // end puts the rule last.
  const others = inOrder(table('rules').filter((rule) => rule.scenario === scenario && rule !== moved));
  if (moved) others.splice(Math.max(0, moved.orderIndex - 1), 0, moved);
  others.forEach((rule, index) => (rule.orderIndex = index + 1));
}

/**
 * Parts have no ids of their own, so one is made from the rule and the position: the second
 * condition of rule 7 is "7-2". It shifts when an earlier part is removed.
 */
const nested = (type: string, { id }: Rule, parts: object[]) =>
  parts.map((values, index) => ({
    '@id': `/rest/rules/${id}/${type === 'RuleCondition' ? 'conditions' : 'actions'}/${id}-${index + 1}`,
    '@type': type,
    ruleId: id,
    ...values,
  }));

function faultOfConditions({ operator, conditions }: Rule): Words | false {
  // With operator 1 the rule applies always, so its conditions need not be complete.
  if (operator === 1) return false;
  if (conditions.length === 0)
    return words(
      'Add a condition, or let the rule apply always.',
      'Ajoutez une condition, ou appliquez la règle toujours.',
    );
  // findIndex gives -1 when nothing is wrong, which makes the place 0 and the result false; a
  // fault in the third condition gives 3. A condition is at fault if its target or operator is
  // unknown, or if its value is blank, except for operators ending in PRESENT, which need none.
  const place =
    1 +
    conditions.findIndex(
      (condition) =>
        !conditionTargets[condition.target]?.operators?.[condition.operator] ||
        (!condition.operator.endsWith('PRESENT') && !condition.value.trim()),
    );
  return (
    place > 0 && words(`Condition ${place} lacks its value.`, `Il manque sa valeur à la condition ${place}.`)
  );
}

function faultOfActions({ actions }: Rule): Words | false {
  if (actions.length === 0) return words('Choose an action.', 'Choisissez une action.');
  const place =
    1 +
    actions.findIndex(({ action, parameter }) => {
      // The kind of action decides what is complete: a date needs a parameter that fits DELAY, a
      // hidden one needs none, and the others need some text. An unknown action is at fault.
      const type = actionKinds[action]?.type;
      return !type || (type === 'date' ? !DELAY.test(parameter) : type !== 'hidden' && !parameter);
    });
  return place > 0 && words(`Action ${place} is incomplete.`, `L’action ${place} est incomplète.`);
}

const rules = resource('rules', {
  type: 'Rule',
  rows: createRules,
  relations: { scenario: 'scenarios', rubriques: 'rubriques' },
  // For actions of the treeview type the parameter holds section ids separated by commas. They are
  // resolved to sections for showing, and ids that are no longer found are skipped; the parameter
  // itself stays as stored.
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
    // A rule without a scenario never passes this filter, whatever ids are asked for.
    scenario_id: ({ scenario }, ids) => scenario !== null && ids.includes(scenario),
    // Only the value "true" narrows the list, to rules without a scenario; any other lets all
    // pass.
    only_documents: ({ scenario }, [wanted]) => wanted !== 'true' || scenario === null,
  },
  write: 'editor',
  accepts: {
    name: text({ required: true }),
    comment: text({ max: 5000 }),
    enabled: flag(),
    operator: number({ min: 1, max: 3 }),
    orderIndex: number({ min: 1 }),
    // A rule's user is a text and not null, so no user is kept as an empty text.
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
  // A new rule belongs to the person who creates it, unless another user is sent.
  blank: ({ user }) => ({ ...blankRule(), userId: user.id }),
  check: (rule) => ({ conditions: faultOfConditions(rule), actions: faultOfActions(rule) }),
  // The saved rule is passed as the moved one, so that it keeps its wanted place while the others
  // make room.
  saved: (rule, call) => renumber(rule, call, rule),
  // Nothing is moved here; the remaining rules close the gap.
  removed: (rule, call) => renumber(rule, call),
  actions: {
    'GET /export': (call) =>
      exportRules(
        call.table('rules').filter(({ scenario }) => !scenario),
        call,
      ),
    'GET /:id/export': (call) => exportRules([call.find('rules')], call),
    /** Runs a rule on the documents of some sections, and of those below them. */
    'POST /:id/execute'(call) {
      call.need('editor');
      const rule = call.find('rules');
      // What it named may have been deleted. Without its conditions it would act on all documents.
      const fault = faultOfConditions(rule) || faultOfActions(rule);
      if (fault) throw badRequest(fault);
      const sections = many('rubriques')(call.body.sections, call.data);
      if (sections.length === 0) throw badRequest(words('Choose a section.', 'Choisissez une rubrique.'));
      const { seen, matched, changed } = execute(rule, sections, call);
      const lines = [
        words(`Documents looked at: ${seen}`, `Documents examinés : ${seen}`),
        words(
          `Documents that meet the conditions: ${matched}`,
          `Documents qui remplissent les conditions : ${matched}`,
        ),
        words(`Documents changed: ${changed}`, `Documents modifiés : ${changed}`),
      ];
      return { messages: lines.map((line) => call.say(line)) };
    },
  },
});

/** A vocabulary in the person's language, with the options that he can choose from. */
const vocabulary = (name: string, entries: Record<string, Entry>) => (call: Call) => {
  // Options come either from choices, worked out for this call, or from a fixed table in the
  // entry; with neither they are empty. Operators appear only where an entry has them, which is
  // the case for a condition's target.
  const items = Object.entries(entries).map(([key, { name: label, operators, type, choices, options }]) => [
    key,
    {
      name: call.say(label),
      ...(operators && { operators: call.sayAll(operators) }),
      parameters: { type, options: choices ? optionsOf(choices, call) : call.sayAll(options ?? {}) },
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
  // An empty scenario becomes null, which is how rules outside scenarios are stored.
  const scenario = call.query.text('scenarioId') || null;
  const rules = call.table('rules').filter((rule) => rule.scenario === scenario);
  const results = tryRules(rules, document, call).map(({ rule, match, met }) => {
    const checked = call.item('rules', rule) as { conditions: object[] };
    // met is matched to the conditions by index, so call.item has to show them in the order in
    // which the rule stores them.
    const conditions = checked.conditions.map((condition, index) => ({ ...condition, match: met[index] }));
    return {
      '@id': `/rest/rulechecks/${document.id}-${rule.id}`,
      '@type': 'RuleCheckResultDetail',
      ruleChecked: { ...checked, conditions, match },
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

const trigger = (en: string, fr: string, value = false) => ({
  type: 'Checkbox',
  title: words(en, fr),
  value,
});

/**
 * As the routes of the resource are spread first, the ones below win where keys are equal; the
 * list of rules is given here in the order of their places.
 */
const endpoint: Endpoint = {
  ...rules,
  routes: {
    ...rules.routes,
    'GET /rules': (call) => call.list('rules', inOrder(call.table('rules').all())),
    'GET /rule-config/actions': vocabulary('actions', actionKinds),
    'GET /rule-config/conditions': vocabulary('conditions', conditionTargets),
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
      eventSectionChanged: trigger('When its sections change', 'Au changement de rubriques'),
    }),
  },
};

export default endpoint;
