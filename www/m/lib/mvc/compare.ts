const collator = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Servers send figures as texts, too. */
function numberOf(value: unknown): number {
  if (typeof value === 'string') return value.trim() ? Number(value) : Number.NaN;
  return typeof value === 'number' || value instanceof Date ? Number(value) : Number.NaN;
}

/** The order in which a reader expects two values of a column: figures by size, texts by the alphabet, nothing first. */
export function compareValues(a: unknown, b: unknown): number {
  if (a === b) return 0;
  const first = numberOf(a);
  const difference = Number.isNaN(first) ? first : first - numberOf(b);
  if (!Number.isNaN(difference)) return difference;
  return collator.compare(`${(a as string | null) ?? ''}`, `${(b as string | null) ?? ''}`);
}
