import type ActivityLogs from '@/corvex/collections/activity-logs.coll';
import type { ActivityEntry } from '@/corvex/models/activity-log.model';
import type User from '@/corvex/models/user.model';
import { formatSqlDateTime } from '@/lib/helpers/helpers-templates';

/** Tells which of the names in a log lead somewhere. */
export interface ActivityCallbacks {
  isValidElement?(tokenName: string, tokenId: unknown): boolean;
}

interface ActivityLine {
  /** Hours and minutes. */
  time: string;
  message: { user: User | null; time: string; callbacks?: ActivityCallbacks; log: ActivityEntry };
}

export interface ActivityDay {
  dayDate: string;
  logs: ActivityLine[];
}

/** The logs by days, one line for each thing that was done. */
export function groupByDay(collection: ActivityLogs, callbacks?: ActivityCallbacks): ActivityDay[] {
  const days = new Map<string, ActivityLine[]>();
  for (const entry of collection) {
    const { time, user, data } = entry.attributes;
    const day = formatSqlDateTime('capitalize', time);
    const lines = data.flat().map((log) => ({
      time: formatSqlDateTime('timeNoSeconds', time),
      message: { user, time, callbacks, log },
    }));
    days.set(day, [...(days.get(day) ?? []), ...lines]);
  }
  return [...days].map(([dayDate, logs]) => ({ dayDate, logs }));
}
