/*
 * Checks `contentOf` for a chart and a picture, with small worlds that hold only the fields these
 * two read, hence the casts. The chart is judged by its weekly counts, the picture by its caption.
 */
import { expect, it } from 'vitest';
import { pictureAddress } from '../core/picture';
import type { Dashboard } from './portal';
import { contentOf } from './widget-contents';
import type { Widget } from './widgets';
import type { World } from './world';

it('a chart shows the time of its own dates, however long ago that was', () => {
  const at = (day: string) => Date.parse(day) / 1000;
  const documents = ['2024-03-05', '2026-05-05'].map((day) => ({ title: '', summary: '', date: at(day) }));
  const world = { documents, rubriques: [], now: at('2026-05-20') } as unknown as World;
  const page = { name: 'Wind', rubriques: [] } as unknown as Dashboard;
  // Only the settings differ between calls, so a changed count comes from the period alone.
  const weeks = (settings: object) => {
    const widget = { identifier: 'nlyz.volume', settings } as unknown as Widget;
    const { data } = contentOf(widget, page, world, 'en') as { data: { series: { data: number[] }[] } };
    return data.series[0]!.data;
  };
  const count = (settings: object) => weeks(settings).reduce((sum, value) => sum + value, 0);
  expect(count({})).toBe(1);
  expect(count({ from: '01/03/2024', to: '31/03/2024' })).toBe(1);
  // An end after `now` must not move the weeks on: the last 26 before 2031 would miss May 2026.
  expect(count({ to: '31/12/2030' })).toBe(1);
  // Before its first day it would tell of no documents.
  expect(weeks({ from: '04/05/2026' })).toEqual([1, 0, 0]);
});

it('a picture has the title of its own document below it', () => {
  // With equal dates the stable sort keeps "New" first, so it is the one found without a `src`.
  const documents = ['New', 'Old'].map((title) => ({ title, picture: title, date: 0 }));
  const world = { documents, rubriques: [], now: 0 } as unknown as World;
  const page = { rubriques: [] } as unknown as Dashboard;
  const captionOf = (settings: object) =>
    contentOf({ identifier: 'space.image', settings } as unknown as Widget, page, world, 'en');
  expect(captionOf({})).toMatchObject({ comment: '<p>New</p>' });
  expect(captionOf({ src: pictureAddress('Old') })).toMatchObject({ comment: '<p>Old</p>' });
});
