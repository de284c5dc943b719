/*
 * Decides whether a classification rule applies to a document. The section filter comes first, by
 * climbing the section tree; then the rule's operator says how the results of its conditions
 * combine. A condition reads its values from the document through a table of targets and compares
 * them as text patterns, dates or exact keys. The helpers beside this give the labels of choices,
 * the order in which rules run and the type a rule is listed under.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { TEXT_LANGUAGES } from '../core/words';
import type { CapturedDocument } from '../data/captured';
import type { Choices, Rule, RuleCondition } from '../data/rules';
import { statuses } from '../data/vocabulary';
import { relevanceOf } from '../domain/documents';

/* What the classification rules look at; what they do is in rule-runs.ts. */

/** The options of a choice: their labels by key. */
export function optionsOf(choices: Choices, call: Call): Record<string, string> {
  const { table, user } = call;
  const named = (rows: { id: string; name: string }[]) =>
    Object.fromEntries(rows.map(({ id, name }) => [id, name]));
  // Each choice is a function, so only the table behind the requested one is read.
  const options = {
    languages: () => call.sayAll(TEXT_LANGUAGES),
    statuses: () => call.sayAll(statuses),
    people: () =>
      Object.fromEntries(
        table('users')
          .all()
          .map(({ email, name }) => [email, name]),
      ),
    sources: () => named(table('sources').all()),
    hashtags: () =>
      named(
        table('hashtags')
          .all()
          .map(({ id, value }) => ({ id, name: `#${value}` })),
      ),
    baskets: () => named(table('baskets').filter(({ owners }) => owners.includes(user.id))),
  };
  return options[choices]();
}

/** What a condition looks at in a document: texts and keys, or seconds. */
const attributes: Record<string, (document: CapturedDocument) => (string | number | null)[]> = {
  article_title: ({ title }) => [title],
  article_summary: ({ summary }) => [summary],
  // Tags become spaces rather than nothing, so that "<p>one</p><p>two</p>" doesn't turn into
  // "onetwo".
  article_dm: ({ title, summary, body }) => [title, summary, body.replace(/<[^>]*>/g, ' ')],
  article_author: ({ author, authorName }) => [author, authorName],
  article_status: ({ status }) => [status],
  article_language: ({ lang }) => [lang],
  article_hashtag: ({ hashtags }) => hashtags,
  article_source: ({ source }) => [source],
  // Rounded, so 2.6 meets "3". A result of 0 counts as absent, since isMet drops falsy values.
  article_relevance: (document) => [Math.round(relevanceOf(document) ?? 0)],
  // 0 is a level, and -1 none.
  article_truth: ({ truth }) => (truth < 0 ? [] : [String(truth)]),
  article_mood: ({ mood }) => [mood],
  article_date_publi: ({ datetimePublish }) => [datetimePublish],
  article_date_collect: ({ datetimeCapitalize }) => [datetimeCapitalize],
  article_date_limitval: ({ datetimeValidation }) => [datetimeValidation],
  article_date_expire: ({ datetimeExpire }) => [datetimeExpire],
};

const TEXTS = new Set(['article_title', 'article_summary', 'article_dm', 'article_author']);
const DAY = 86_400;

/** A "*" stands for any characters. */
function holds(text: string, wanted: string): boolean {
  const folded = foldText(text);
  let from = 0;
  // Pieces are sought in order, each from where the last one ended: in "Zeppelins are back",
  // "zepp*back" finds "zepp" at 0 and looks for "back" from 4. Nothing is anchored, so a value
  // without "*" may stand anywhere in the text.
  return foldText(wanted)
    .split('*')
    .every((piece) => {
      const at = folded.indexOf(piece, from);
      from = at + piece.length;
      return at >= 0;
    });
}

/** A date is the first second of the person's day. */
export function isMet({ target, operator, value }: RuleCondition, document: CapturedDocument): boolean {
  // Null, empty texts and dates of 0 fall away here, as does a target that the table doesn't know.
  // Such a document meets NOT_PRESENT and NOT_EQUALS.
  const found = (attributes[target]?.(document) ?? []).filter(Boolean);
  const isDate = target.startsWith('article_date');
  const equals = found.some((item) =>
    TEXTS.has(target)
      ? holds(String(item), value)
      : isDate
        ? Number(item) >= Number(value) && Number(item) < Number(value) + DAY
        : String(item) === value,
  );
  switch (operator) {
    case 'PRESENT':
      return found.length > 0;
    case 'NOT_PRESENT':
      return found.length === 0;
    case 'NOT_EQUALS':
      return !equals;
    case 'BEFORE':
      return found.some((item) => Number(item) < Number(value));
    case 'AFTER':
      // EQUALS covers the whole day from value on, so AFTER begins with the next day and BEFORE
      // ends where the day starts; no date meets two of them.
      return found.some((item) => Number(item) >= Number(value) + DAY);
    default:
      return equals;
  }
}

/** Whether a rule would act on a document. */
export function matches({ operator, conditions, rubriques }: Rule, document: CapturedDocument, call: Call) {
  // A rule without sections applies everywhere.
  if (rubriques.length && !isIn(document, rubriques, call)) return false;
  if (operator === 1) return true;
  const test = (condition: RuleCondition) => isMet(condition, document);
  // Operator 3 needs one condition to hold, others need them all; with an empty list, every() is
  // true and some() is false.
  return operator === 3 ? conditions.some(test) : conditions.every(test);
}

/**
 * Sorts a copy, and rules with the same index keep the order they came in.
 */
export const inOrder = (rules: Rule[]) => rules.toSorted((one, other) => one.orderIndex - other.orderIndex);

export const typeOf = ({ scenario, rubriques }: Rule) =>
  scenario
    ? Consts.RULES_TYPE_SCENARIO
    : rubriques.length
      ? Consts.RULES_TYPE_RUBRIQUE
      : Consts.RULES_TYPE_PLATFORM;

/** Whether a document is filed in one of the sections or below it. */
export function isIn({ rubriques }: CapturedDocument, sections: string[], { table }: Call): boolean {
  return rubriques.some((id) => {
    // Climbs from the document's section through its parents until one is in the list or no parent
    // is found, so a rule on a section also covers its subsections.
    for (let step = table('rubriques').get(id); step; step = table('rubriques').get(step.parentId))
      if (sections.includes(step.id)) return true;
    return false;
  });
}
