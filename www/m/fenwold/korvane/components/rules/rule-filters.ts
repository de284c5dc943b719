/*
 * Narrows a list of rules by section, type and text. Each filter is first turned into a predicate,
 * so that work such as building the set of ids is done once per run, and filterRules keeps the
 * rules that pass all three in their given order.
 */
import { Consts } from '@/consts';
import type Rule from '@/corvex/models/rule.model';
import type { Id } from '@/lib/mvc';

/** The id of the whole classification. */
export const ROOT = '0';

export interface RuleFilters {
  /** A section with all below it. */
  rubIds: readonly Id[];
  name: string;
  /** One of the constants `RULES_TYPE_…`. */
  type: string | number;
  scenarioId: Id | null;
}

export const beginsAtRoot = (rubIds: readonly Id[]) => String(rubIds[0]) === ROOT;

export function filterByRubriqueIdPredicate({ rubIds }: RuleFilters): (rule: Rule) => boolean {
  if (beginsAtRoot(rubIds)) return () => true;
  // One common section is enough. The tree isn't walked here, so rubIds must already list the
  // sections below the chosen one; an empty list lets no rule pass.
  const wanted = new Set(rubIds.map(String));
  return (rule) => rule.get('rubriques').some(({ id }) => wanted.has(String(id)));
}

const textsOf = (rule: Rule): unknown[] => [
  rule.get('name'),
  ...rule.get('conditions').pluck('value'),
  rule.get('comment'),
  ...rule
    .get('actions')
    .map((action) => [action.get('parameter'), ...(action.get('rubriques') ?? []).map(({ name }) => name)])
    .flat(),
  ...rule.get('rubriques').pluck('name'),
];

export function filterByNamePredicate({ name }: RuleFilters): (rule: Rule) => boolean {
  const wanted = name.toUpperCase();
  // Empty texts are skipped first, or a search for "null" would find rules that merely lack a
  // comment.
  const holdsIt = (text: unknown) => Boolean(text) && String(text).toUpperCase().includes(wanted);
  return (rule) => !wanted || textsOf(rule).some(holdsIt);
}

export function filterByTypePredicate({ type }: RuleFilters): (rule: Rule) => boolean {
  if (type === Consts.RULES_TYPE_PLATFORM) return (rule) => rule.get('rubriques').isEmpty();
  if (type === Consts.RULES_TYPE_RUBRIQUE) return (rule) => !rule.get('rubriques').isEmpty();
  return () => true;
}

export function filterRules(rules: readonly Rule[], filters: RuleFilters): Rule[] {
  const tests = [filterByRubriqueIdPredicate, filterByTypePredicate, filterByNamePredicate].map((make) =>
    make(filters),
  );
  return rules.filter((rule) => tests.every((passes) => passes(rule)));
}
