import type { Owner } from '@classic/shell/owner';

/** The first markers of a map are elements, which take longer: the first slice is small. */
const [FIRST, FURTHER] = [200, 1200];

/** Goes through the points of a map. Of thousands only the first are taken at once, so that the page stays answerable. */
export function inSlices<Point>(points: readonly Point[], owner: Owner, take: (point: Point) => void): void {
  const run = (from: number, to: number) => {
    for (const point of points.slice(from, to)) take(point);
    if (to < points.length) owner.later(0, () => run(to, to + FURTHER));
  };
  run(0, FIRST);
}
