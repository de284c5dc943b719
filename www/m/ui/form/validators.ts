/*
 * Checks a value against a list of validators and returns the first error, or undefined when there
 * is none. `findError` takes them in the order given, and `check` brings the named and the object
 * forms to one shape before it applies the rule. Apart from "required", the built-in rules pass an
 * empty value, so an optional field may stay blank.
 */
import type { FieldError, Validator, Values } from './schema';

const EMAIL = /^[^\s@<>(),;:"]+@[^\s@<>(),;:".]+(\.[^\s@<>(),;:".]+)+$/;

/** Users leave the protocol out. */
function isWebAddress(text: string): boolean {
  const address = text.includes('://') ? text : `https://${text}`;
  // The URL parser drops or encodes some white space instead of failing, so it is ruled out
  // separately.
  if (/\s/.test(text) || !URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  return /^https?:$/.test(protocol) && /\w\.\w/.test(hostname);
}

export const isEmail = (text: string): boolean => EMAIL.test(text);

export function isEmpty(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() === '';
  // The number 0 counts as a value; false counts as empty, so "required" rejects it.
  return value == null || value === false || (Array.isArray(value) && value.length === 0);
}

const error = (type: string, message = `main:formErrorGeneric.error-${type}`): FieldError => ({
  type,
  message,
});

/** What was typed where something has to be chosen. */
export const UNCHOSEN = error('unchosen');

function check(validator: Validator, value: unknown, values: Values): FieldError | null | undefined {
  if (typeof validator === 'function') return validator(value, values);
  const rule = typeof validator === 'string' ? { type: validator } : validator;
  if (rule.type === 'required') return isEmpty(value) ? error(rule.type, rule.message) : undefined;
  if (isEmpty(value)) return undefined;
  const text = String(value as string | number).trim();
  const isRight = {
    email: () => isEmail(text),
    url: () => isWebAddress(text),
    // The copy has no flags: with `g` or `y`, a shared expression would remember its last position
    // between tests. An `i` is lost as well.
    regexp: () => 'regexp' in rule && new RegExp(rule.regexp, '').test(text),
    range: () => {
      // A text that isn't a number becomes NaN and fails both comparisons, even without bounds.
      const { min = -Infinity, max = Infinity } = rule as { min?: number; max?: number };
      return Number(text) >= min && Number(text) <= max;
    },
  }[rule.type]();
  return isRight ? undefined : error(rule.type, rule.message);
}

/** The first thing that is wrong with a value. */
export function findError(
  validators: readonly Validator[] = [],
  value: unknown,
  values: Values = {},
): FieldError | undefined {
  for (const validator of validators) {
    const found = check(validator, value, values);
    if (found) return found;
  }
  return undefined;
}

export const isRequirement = (validator: Validator): boolean =>
  validator === 'required' || (typeof validator === 'object' && validator.type === 'required');
