/*
 * Makes up work items for a timeline and sorts items into lanes where none overlap. `RandomData`
 * builds one chain of items per name, each starting after the one before has ended, and sends them
 * through `packIntoLanes`, which also takes items from elsewhere.
 */
import type { TimelineData } from '@classic/widget/graphic/data';

interface WorkItem {
  id: number;
  /** Its name. */
  lane: string;
  start: Date;
  end: Date;
  desc: string;
}

/** Items of one name that overlap get lanes below each other. */
export function packIntoLanes(items: WorkItem[]): TimelineData<Date> {
  const byName = new Map<string, WorkItem[][]>();
  for (const item of items) {
    const lanes = byName.get(item.lane) ?? [];
    // The first lane with room wins. Both comparisons are strict, so items that merely touch share
    // a lane: 9 to 11, 10 to 12 and 11 to 13 need two lanes, and the third goes back into the
    // first.
    const free = lanes.find((lane) => !lane.some(({ start, end }) => item.start < end && start < item.end));
    if (free) free.push(item);
    else byName.set(item.lane, [...lanes, [item]]);
  }
  // Only the first lane of a name is labelled; an empty label marks a lane that belongs to the one
  // above.
  const lanes = [...byName].flatMap(([name, own]) =>
    own.map((held, index) => ({ label: index === 0 ? name : '', held })),
  );
  const now = new Date();
  return {
    lanes: lanes.map(({ label }, id) => ({ id, label })),
    items: lanes.flatMap(({ held }, lane) =>
      held.map((item) => ({
        ...item,
        lane,
        class: item.end > now ? ('future' as const) : ('past' as const),
      })),
    ),
  };
}

/**
 * `beyond` itself is left out: 5 and 7 give 5 or 6.
 */
const between = (least: number, beyond: number) => least + Math.floor(Math.random() * (beyond - least));

const later = (date: Date, days: number, hour: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, hour);

/** Work items to try a timeline with. */
export function RandomData(): TimelineData<Date> {
  const [laneCount, itemCount, first] = [between(5, 7), between(20, 30), new Date(2012, 0, between(1, 28))];
  const items: WorkItem[] = [];
  for (let id = 0; id < laneCount * itemCount; id++) {
    // The first item of a name starts from `first`, the others from the end of the item before.
    const start = later(id % itemCount === 0 ? first : items.at(-1)!.end, between(1, 5), between(8, 16));
    const days = between(0, 7);
    // An item that ends on its own day lasts two hours or more. The latest start is at 15, which
    // leaves 17 as the one possible end.
    const end = later(start, days, between(days === 0 ? start.getHours() + 2 : 8, 18));
    items.push({
      id,
      lane: `lane ${Math.floor(id / itemCount)}`,
      start,
      end,
      desc: 'This is a description.',
    });
  }
  return packIntoLanes(items);
}
