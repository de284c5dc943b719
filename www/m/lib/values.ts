/** Whether a value counts as missing: 0 and false are values, an empty text is none. */
export function isVariableEmpty(value: unknown): value is null | undefined | '' {
  return value === undefined || value === null || value === '';
}
