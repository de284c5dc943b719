/*
 * Turns the stored keys of a rule's actions and conditions into texts for display, and supplies
 * the choices and delay parts that the editors need. Both translators look up the vocabulary entry
 * by key and then go by its parameter type: options give a label, plain types show the stored
 * value, and a type they don't know is logged and leaves the value out. Delays such as "30d" are
 * taken apart in one place, splitDelay, which the label and the date fields both use.
 */
import type { RuleActionAttributes } from '@/corvex/models/rule-action.model';
import type { RuleConditionAttributes } from '@/corvex/models/rule-condition.model';
import type { RuleConfigAttributes } from '@/corvex/models/rule-config.model';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { t } from '@/lib/i18n';

/** What rules can do, or look at, by key. All items and editors of a screen share the same two. */
export type Vocabulary = RuleConfigAttributes['items'];

export type ActionValue = Pick<RuleActionAttributes, 'action' | 'parameter' | 'rubriques'>;
export type ConditionValue = Pick<RuleConditionAttributes, 'target' | 'operator' | 'value'>;

export interface ActionText {
  action?: string;
  parameter?: string | null;
  /**
   * Set for dates only: the raw delay after the colon, such as "30d".
   */
  value?: string;
}

export interface ConditionText {
  target?: string;
  operator?: string;
  value?: string | number;
}

/** A rule with this operator has no conditions. */
export const ALWAYS = 1;

/**
 * Types whose stored parameter is shown as it is. A new type has to be added here or get a branch
 * of its own, or it is logged as missing.
 */
const PLAIN_ACTIONS = new Set(['text', 'truth', 'relevance', 'sharepoint_export', 'direct_recommendation']);
const PLAIN_CONDITIONS = new Set(['text', 'mood', 'DM', 'relevance', 'date', 'truth']);
const DATE_TARGETS = new Set([
  'article_date_publi',
  'article_date_collect',
  'article_date_limitval',
  'article_date_expire',
]);

export const isDateTarget = (target: string) => DATE_TARGETS.has(target);

/** Some operators only ask whether there is anything. */
export const needsValue = (operator: string) => operator !== 'PRESENT' && operator !== 'NOT_PRESENT';

export function getTranslatedAction(
  { action, parameter, rubriques }: ActionValue,
  vocabulary: Vocabulary,
): ActionText {
  const entry = vocabulary[action];
  if (!entry) return {};
  const { type, options = {} } = entry.parameters;
  const text = { action: entry.name };
  if (type === 'date') {
    // "k:30d" gives the key "k" and the value "30d"; without a colon the value stays undefined.
    const [key = '', value] = (parameter ?? '').split(':');
    return { ...text, parameter: options[key], value };
  }
  if (type === 'select') return { ...text, parameter: options[parameter ?? ''] };
  // The names come from the sections handed along, not from the ids in the parameter.
  if (type === 'treeview') return { ...text, parameter: rubriques?.map(({ name }) => name).join(', ') };
  if (PLAIN_ACTIONS.has(type)) return { ...text, parameter };
  if (type !== 'hidden') console.error('missing action type', type);
  return text;
}

export function getTranslatedCondition(
  { target, operator, value }: ConditionValue,
  vocabulary: Vocabulary,
): ConditionText {
  const entry = vocabulary[target];
  if (!entry) return {};
  const { type, options = {} } = entry.parameters;
  const text = { target: entry.name, operator: entry.operators?.[operator] };
  if (type !== 'select' && !PLAIN_CONDITIONS.has(type)) {
    console.error('missing condition type', type);
    return text;
  }
  if (!isDateTarget(target)) return { ...text, value: type === 'select' ? options[value ?? ''] : value };
  const seconds = Number.parseInt(String(value), 10);
  // An empty value parses to NaN and gets no date, and neither does an operator that compares with
  // nothing, even if a 0 is stored.
  if (!needsValue(operator) || Number.isNaN(seconds)) return text;
  return { ...text, value: formatUnixTimestamp(seconds, 'DD/MM/YYYY') };
}

/** The first column gets the odd one. */
export function inTwoColumns<T>(items: readonly T[]): [T[], T[]] {
  const half = Math.ceil(items.length / 2);
  return [items.slice(0, half), items.slice(half)];
}

/**
 * An optional minus and digits, then anything but digits: "-5d" gives "-5" and "d", while "30d2"
 * doesn't match and gives two empty strings.
 */
const DELAY = /^(-?\d*)(\D*)$/;

/** The units of a delay, as they follow its number: "30d". */
export const delayUnits = (): Record<string, string> => ({
  d: t('korvane:rules.unit.days'),
  w: t('korvane:rules.unit.weeks'),
  m: t('korvane:rules.unit.months'),
  y: t('korvane:rules.unit.years'),
});

export function splitDelay(delay = ''): { amount: string; unit: string } {
  const [, amount = '', unit = ''] = DELAY.exec(delay) ?? [];
  return { amount, unit };
}

export function delayLabel(delay: string): string {
  const { amount, unit } = splitDelay(delay);
  // "30d" is translated with the count 30; a delay without an amount or with an unknown unit, such
  // as "30x", is returned unchanged.
  return amount && unit in delayUnits() ? t(`korvane:rules.delay.${unit}`, { count: Number(amount) }) : delay;
}

/**
 * The position is the stored value, from 0 for "fake" to 4 for "reliable", so the order must not
 * change.
 */
const TRUTH_LEVELS = ['fake', 'untrustable', 'backdoor', 'imprecise', 'reliable'];

/** The steps of the scales that the vocabulary names by their type alone. */
export function scaleOf(type?: string): Record<string, string> | undefined {
  if (type === 'truth')
    return Object.fromEntries(TRUTH_LEVELS.map((key, level) => [level, t(`main:fake-level.options.${key}`)]));
  if (type === 'relevance') return Object.fromEntries([1, 2, 3].map((stars) => [stars, `${stars} / 3`]));
  // Without a scale or options of its own, a field falls back to free text.
  return undefined;
}
