/*
 * Checks that the axis label options for a hidden chart, of width 0, are fully undone when those
 * for a width of 400 are merged over them.
 */
import { expect, it } from 'vitest';
import { toKit } from './kit-options';

it('gives lying bars their names back when a chart that was drawn hidden gets its width', () => {
  const labelsAt = (width: number) =>
    Reflect.get(toKit({ isLying: true, categoryAxis: { data: ['Oslo'] } }, width).yAxis ?? {}, 'axisLabel');
  expect(labelsAt(0)).toMatchObject({ width: 0, overflow: 'truncate' });
  expect({ ...labelsAt(0), ...labelsAt(400) }).toEqual({ rotate: 0 });
});
