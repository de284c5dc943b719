export type FilterOperator = 'eq' | 'lt' | 'lte' | 'gt' | 'gte';

/** Below 0 when the value comes first; no number when the two can't be compared. */
function compare(value: unknown, bound: unknown): number {
  if (typeof value === 'string' && typeof bound === 'string')
    return Number(value > bound) - Number(value < bound);
  return value == null ? Number.NaN : Number(value) - Number(bound);
}

/** Whether a value passes a filter. */
export function isValueFiltered(value: unknown, operator: FilterOperator, bound: unknown): boolean {
  const order = compare(value, bound);
  const answers = { eq: order === 0, lt: order < 0, lte: order <= 0, gt: order > 0, gte: order >= 0 };
  if (!Object.hasOwn(answers, operator)) throw new Error(`Unknown filter marker operator: '${operator}'`);
  return answers[operator];
}
