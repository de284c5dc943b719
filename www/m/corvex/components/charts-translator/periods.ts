import { GraphConsts, type TimeUnit } from '@/corvex/constants/graph';
import { format, newDateFromUnixTimestamp } from '@/lib/helpers/helpers-dates';

/** What the moments of one period have in common; those of a week share its Monday. */
const PATTERNS: Record<TimeUnit, string> = {
  [GraphConsts.TYPE_YEARS]: 'YYYY',
  [GraphConsts.TYPE_MONTHS]: 'YYYYMM',
  [GraphConsts.TYPE_WEEKS]: 'YYYYMMDD',
  [GraphConsts.TYPE_DAYS]: 'YYYYMMDD',
  [GraphConsts.TYPE_HOURS]: 'YYYYMMDDHH',
  [GraphConsts.TYPE_MINUTES]: 'YYYYMMDDHHmm',
  [GraphConsts.TYPE_SECONDS]: 'YYYYMMDDHHmmss',
};

/** More than this would take longer to draw than anyone wants to wait, and no screen is as wide. */
const MOST = 1000;

export const startOfWeek = (timestamp: number) => newDateFromUnixTimestamp(timestamp).startOf('isoWeek');

/** The key of the period that a moment belongs to. */
export function periodOf(timestamp: number, unit: TimeUnit): string {
  const date = unit === 'weeks' ? startOfWeek(timestamp) : newDateFromUnixTimestamp(timestamp);
  return String(format(date, PATTERNS[unit]));
}

/** The moments in their order, with one for each period between them that has none. */
export function fillPeriods(timestamps: number[], unit: TimeUnit): number[] {
  const known = new Map(
    timestamps.toSorted((a, b) => a - b).map((moment) => [periodOf(moment, unit), moment]),
  );
  const [first, last] = [Math.min(...timestamps), Math.max(...timestamps)];
  const start = newDateFromUnixTimestamp(first);
  const filled = new Map<string, number>();
  for (let count = 0; count <= MOST; count++) {
    const moment = start.add(count, unit).unix();
    const period = periodOf(moment, unit);
    filled.set(period, known.get(period) ?? moment);
    if (period === periodOf(last, unit)) return [...filled.values()];
  }
  return [...known.values()];
}
