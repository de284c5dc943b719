import type { Owner } from '@classic/shell/owner';

const AT_ONCE = 200;
/** The first markers of a map are elements, which take longer: slices begin small, and grow. */
const [SMALLEST, LARGEST] = [30, 800];

/** Goes through the points of a map: a few at once, thousands in short tasks, so that the page stays answerable. */
export function inSlices<Point>(points: readonly Point[], owner: Owner, take: (point: Point) => void): void {
  const run = (from: number, to: number) => {
    for (const point of points.slice(from, to)) take(point);
    if (to < points.length) owner.later(0, () => run(to, to + Math.min(LARGEST, Math.max(SMALLEST, to))));
  };
  run(0, points.length > AT_ONCE ? 0 : AT_ONCE);
}
