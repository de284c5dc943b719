/*
 * Turns rules into a semicolon-separated file for download, one line per rule in running order.
 * Stored keys are replaced by labels: each condition or action is looked up in its catalogue
 * entry, and that entry tells how to word the value. Several conditions or actions share one cell,
 * separated by line breaks.
 */
import type { Call } from '../core/call';
import { harmless, writeCsv } from '../core/csv';
import { isoDate } from '../core/dates';
import { words } from '../core/words';
import { actionKinds, conditionTargets, OPERATORS, type Entry, type Rule } from '../data/rules';
import { inOrder, optionsOf } from './conditions';

const HEAD = words(
  'Position;Name;Active;Sections;When;Conditions;Actions;Comment',
  'Position;Nom;Active;Rubriques;Quand;Conditions;Actions;Commentaire',
);

/** The rules as a table for people to read. */
export function exportRules(rules: Rule[], call: Call): Response {
  // Ids whose section no longer exists are left out of the list.
  const sections = (ids: string[]) =>
    ids.flatMap((id) => call.table('rubriques').get(id)?.name ?? []).join(', ');
  // The first form that fits wins: section names, a date, a fixed option, then a label from the
  // tables. A key without a label is shown as it is.
  const labelOf = ({ type, choices, options }: Entry, value: string) => {
    if (type === 'treeview') return sections(value.split(','));
    if (type === 'date' && Number(value)) return isoDate(Number(value));
    if (options && Object.hasOwn(options, value)) return call.say(options[value]!);
    return (choices && optionsOf(choices, call)[value]) ?? value;
  };
  // A kind missing from the catalogue gives an empty text, and filter(Boolean) avoids stray spaces
  // where there is no operator or label.
  const phrase = (entry: Entry | undefined, value: string, operator = '') => {
    const comparison = entry?.operators?.[operator];
    return entry
      ? [call.say(entry.name), comparison && call.say(comparison), labelOf(entry, value)]
          .filter(Boolean)
          .join(' ')
      : '';
  };
  const lines = inOrder(rules).map((rule) =>
    [
      String(rule.orderIndex),
      rule.name,
      rule.enabled ? '1' : '0',
      sections(rule.rubriques),
      call.say(OPERATORS[rule.operator as keyof typeof OPERATORS]),
      rule.operator === 1
        ? ''
        : rule.conditions
            .map(({ target, operator, value }) => phrase(conditionTargets[target], value, operator))
            .join('\n'),
      rule.actions.map(({ action, parameter }) => phrase(actionKinds[action], parameter)).join('\n'),
      rule.comment,
    ].map(harmless),
  );
  return new Response(writeCsv([call.say(HEAD).split(';'), ...lines], ';'), {
    headers: {
      'content-type': 'text/csv; charset=utf-8',
      'content-disposition': 'attachment; filename="rules.csv"',
    },
  });
}
