import plugin, { type Duration, type DurationUnitsObjectType } from 'dayjs/plugin/duration';
import { dayjs } from '@/lib/dates';

// Few screens need it, so it doesn't come with the start.
dayjs.extend(plugin);

/** A length of time, from milliseconds or from counts of units. */
export function duration(length: number | DurationUnitsObjectType): Duration {
  return typeof length === 'number' ? dayjs.duration(length) : dayjs.duration(length);
}
