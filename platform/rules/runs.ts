import { giveAutoHashtags } from '../domain/auto-hashtags';
import { throwAway } from '../domain/documents';
import { putIntoInbox } from '../domain/notices';
import type { Call } from '../core/call';
import { blankBasketArticle } from '../data/baskets';
import type { CapturedDocument } from '../data/captured';
import type { Rule } from '../data/rules';
import { DOCUMENT_STATUSES } from '../data/types';
import { inOrder, isIn, isMet, matches, typeOf } from './conditions';

/* What the classification rules do to documents. */

/** The parameter of a date: where to count from, a number, and its unit. */
export const DELAY = /^(collect|publi|run):(\d{1,4})([dwmy])$/;

const now = () => Math.floor(Date.now() / 1000);
const union = (one: string[], other: string[]) => [...new Set([...one, ...other])];

/** Sections may have been deleted since the rule was written. */
const sectionsOf = (parameter: string, { table }: Call) =>
  parameter.split(',').filter((id) => table('rubriques').get(id));

function expiryOf(document: CapturedDocument, parameter: string): number {
  const [, origin, amount, unit] = DELAY.exec(parameter) ?? [];
  const start = { collect: document.datetimeCapitalize, publi: document.datetimePublish, run: now() }[
    origin!
  ];
  if (!start) return document.datetimeExpire;
  const date = new Date(start * 1000);
  if (unit === 'd' || unit === 'w')
    date.setUTCDate(date.getUTCDate() + Number(amount) * (unit === 'w' ? 7 : 1));
  else date.setUTCMonth(date.getUTCMonth() + Number(amount) * (unit === 'y' ? 12 : 1));
  return date.getTime() / 1000;
}

interface Step {
  document: CapturedDocument;
  parameter: string;
  rule: Rule;
  call: Call;
}

/** The actions that change the document itself, as its new values. */
const changes: Record<string, (step: Step) => Partial<CapturedDocument>> = {
  change_status({ document, parameter }) {
    const status = DOCUMENT_STATUSES.find((known) => known === parameter) ?? document.status;
    return { status, datetimePublish: document.datetimePublish || (status === 'publie' ? now() : 0) };
  },
  section_add: ({ document, parameter, call }) => ({
    rubriques: union(document.rubriques, sectionsOf(parameter, call)),
  }),
  section_change({ parameter, call }) {
    const rubriques = sectionsOf(parameter, call);
    return rubriques.length > 0 ? { rubriques } : {};
  },
  hashtag_add: ({ document, parameter, call }) =>
    call.table('hashtags').get(parameter) ? { hashtags: union(document.hashtags, [parameter]) } : {},
  change_relevance: ({ document, parameter, rule }) => ({
    votes: { ...document.votes, [rule.userId]: Number(parameter) },
  }),
  change_truth: ({ parameter }) => ({ truth: Number(parameter) }),
  set_expiry: ({ document, parameter }) => ({ datetimeExpire: expiryOf(document, parameter) }),
  sharepoint_export: ({ document, parameter }) => ({
    exportedTo: union(document.exportedTo ?? [], parameter.split(',')),
  }),
  trash({ document }) {
    throwAway(document);
    return {};
  },
};

function putInto(basket: string | undefined, { document, call: { table } }: Step): boolean {
  const articles = table('basket-articles');
  if (!basket || !table('baskets').get(basket)) return false;
  if (articles.find((entry) => entry.basket === basket && entry.article === document.id)) return false;
  articles.add({ ...blankBasketArticle(), basket, article: document.id });
  return true;
}

/** The actions that reach beyond the document; each answers whether there was anything left to do. */
const effects: Record<string, (step: Step) => boolean> = {
  basket_add: (step) => putInto(step.parameter, step),
  recommend({ document, parameter, rule, call }) {
    const user = call.table('users').find(({ email }) => email === parameter);
    return user !== undefined && putIntoInbox(user.id, document.id, rule.userId, call);
  },
  document_copy({ document, parameter, call }) {
    const documents = call.table('capitalized-documents');
    const twins = documents.filter(
      ({ title, timestamp }) => title === document.title && timestamp === document.timestamp,
    );
    const rubriques = sectionsOf(parameter, call).filter(
      (id) => !twins.some((twin) => twin.rubriques.includes(id)),
    );
    if (rubriques.length > 0) documents.add({ ...structuredClone(document), rubriques });
    return rubriques.length > 0;
  },
};

/** Does a rule's actions, and answers whether they changed anything. A trial stays with the document. */
function act(rule: Rule, document: CapturedDocument, call: Call, isTrial = false): boolean {
  const before = JSON.stringify(document);
  let hasEffect = false;
  for (const { action, parameter } of rule.actions) {
    const step = { document, parameter, rule, call };
    Object.assign(document, changes[action]?.(step));
    if (!isTrial && effects[action]?.(step)) hasEffect = true;
  }
  return hasEffect || before !== JSON.stringify(document);
}

function run(rule: Rule, document: CapturedDocument, call: Call): boolean {
  if (!act(rule, document, call)) return false;
  call.table('rule-logs').add({
    date: Date.now(),
    ruleId: rule.id,
    ruleName: rule.name,
    ruleType: typeOf(rule),
    documentId: document.id,
    documentTitle: document.title,
  });
  return true;
}

/** A run by hand: the chosen sections take the place of the rule's own, and it needn't be switched on. */
export function execute(rule: Rule, sections: string[], call: Call) {
  const seen = call
    .table('capitalized-documents')
    .filter((document) => document.status !== 'trash' && isIn(document, sections, call));
  const matched = seen.filter((document) => matches({ ...rule, rubriques: [] }, document, call));
  const changed = matched.filter((document) => run(rule, document, call));
  return { seen: seen.length, matched: matched.length, changed: changed.length };
}

/** Lets the rules look at a document that has come in (then without `before`) or changed. They start no others. */
export function applyRules(document: CapturedDocument, call: Call, before?: CapturedDocument): void {
  // Rules may ask for these hashtags.
  if (!before) giveAutoHashtags(document, call);
  const differs = (name: 'status' | 'hashtags' | 'rubriques') =>
    before !== undefined && String(before[name]) !== String(document[name]);
  const [status, hashtags, sections] = [differs('status'), differs('hashtags'), differs('rubriques')];
  const isStarted = (rule: Rule) =>
    (!before && rule.eventCreatedOrCollected) ||
    (status && rule.eventStatusChanged) ||
    (hashtags && rule.eventHashtagChanged) ||
    (sections && rule.eventSectionChanged);
  const active = inOrder(call.table('rules').filter(({ enabled }) => enabled));
  // The scenario that brings a document has the first word.
  const ofScenario = active.filter(({ scenario }) => !before && scenario && scenario === document.broughtBy);
  for (const rule of [...ofScenario, ...active.filter((one) => !one.scenario && isStarted(one))]) {
    if (matches(rule, document, call)) run(rule, document, call);
  }
}

/** Each rule meets a copy of the document as those before it have left it. */
export function tryRules(rules: Rule[], original: CapturedDocument, call: Call) {
  const document = structuredClone(original);
  return inOrder(rules).map((rule) => {
    const met = rule.conditions.map((condition) => isMet(condition, document));
    const match = rule.enabled && matches(rule, document, call);
    if (match) act(rule, document, call, true);
    return { rule, match, met };
  });
}
