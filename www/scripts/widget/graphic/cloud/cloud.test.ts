/*
 * Checks the tag clouds by what stands in the document, and the layout of words by its numbers
 * alone. The clouds draw into `#place`, which is made anew before each test, and their tags are
 * then read back through `links` and `sizes`. `rescaleLevels` and `placeWords` are called
 * directly, without a cloud.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { CloudTag } from '@classic/widget/graphic/data';
import { TagCloud } from './tag-cloud';
import { rescaleLevels } from './tags';
import { TagCloudTemporal } from './temporal-cloud';
import { placeWords } from './word-layout';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = '<div id="place"></div>';
});

/**
 * Queries the document on each call, since a change of the cloud may replace the elements.
 */
const links = () => [...document.querySelectorAll<HTMLElement>('.tagItem')];
const sizes = () => links().map(({ style }) => style.fontSize);
const cloudOf = (tagCData: CloudTag[], jsfunc?: string) =>
  new TagCloud({ anchor: '#place', data: { tagCData, jsfunc } });

it('sizes and marks its tags, and weighs them anew in another mode', () => {
  const cloud = cloudOf([
    { id: 1, concept: 'a', level: 0, levelByMode: { x: 0, y: 8 }, title: 'A', progr: '0' },
    { concept: 'b', level: 4, title: 'B', progr: -5, isnew: '1' },
    { concept: 'c', progr: 'n/a' },
  ]);
  expect(sizes()).toEqual(['50%', '150%', '40%']);
  // A `progr` of "0" given as text still counts as no change, `isnew` wins over the -5 beside it,
  // and a `progr` that is no number gives no mark.
  expect(links().map((link) => [link.title, link.querySelector('i')?.classList[1]])).toEqual([
    ['A (+0%)', 'concept-evol-equal'],
    ['B ([concept_new])', 'concept-evol-new'],
    ['', undefined],
  ]);
  // Setting a value from a script fires no event, so the change is dispatched by hand. In mode `y`
  // the first tag has level 8 and grows from 50% to 250%.
  Object.assign(document.querySelector('select')!, { value: 'y' }).dispatchEvent(new Event('change'));
  expect([sizes(), document.querySelector('select')!.value]).toEqual([['250%', '150%', '40%'], 'y']);
  // The tag has the id of the first one and takes its place: there are still three.
  cloud.addTag({ id: 1, concept: 'a', level: 0 });
  expect(sizes()).toEqual(['20%', '150%', '40%']);
});

it('hands the words of documents over as values, never as script or markup', () => {
  const list = vi.fn<(...values: unknown[]) => void>();
  vi.stubGlobal('list', list);
  cloudOf([{ concept: `<img src=x>"\\');alert(1)//`, tLink: "mod.php?q=l'eau", winlevel: ',2' }], 'list');
  links()[0]!.click();
  // The apostrophe in the concept arrives as a space, the rest of the text unchanged, and ",2" as
  // the number 2.
  expect(list).toHaveBeenCalledWith(
    expect.any(Event),
    "mod.php?q=l'eau",
    500,
    650,
    2,
    '<img src=x>"\\ );alert(1)//',
  );
  expect(document.querySelector('img')).toBeNull();
});

it('keeps the tags of earlier days, with one separator between two, and takes differences', () => {
  // The position of a level is the tag's id, so both days share the ids 0 and 1, and only the
  // second day has 2.
  const day = (...levels: number[]) => ({
    tagCData: levels.map((level, id) => ({ id, concept: `t${id}`, level })),
  });
  const cloud = new TagCloudTemporal({
    anchor: '#place',
    data: { assocDayToIndex: ['mon', 'tue'], mon: day(1, 8), tue: day(8, 1, 8) },
  });
  cloud.showDay(1);
  expect([sizes(), document.querySelectorAll('.tag-cloud__separator').length]).toEqual([
    ['150%', '100%', '150%'],
    2,
  ]);
  // Removal goes by id and takes away `t1`; the new tag is added at the end.
  cloud.applyDiff({ addNodes: [{ id: 7, concept: 'new' }], removeNodes: [{ id: 1 }] });
  expect(links().map(({ textContent }) => textContent)).toEqual(['t0', 't2', 'new']);

  const { tagCData } = day(0, 1, 3, 100);
  // Changes the levels in place. The one far outlier gets 4, and the small levels fall together at
  // 0.
  rescaleLevels(tagCData);
  expect(tagCData.map(({ level }) => level)).toEqual([0, 0, 0, 4]);
});

it('places every word clear of the others', () => {
  // The remainders vary the sizes but give the same words on each run: widths from 30 to 119,
  // heights from 10 to 29.
  const words = Array.from({ length: 60 }, (_, index) => ({
    width: 30 + ((index * 37) % 90),
    height: 10 + (index % 20),
    angle: 0,
  }));
  const placed = [...placeWords(words, 5 / 3)];
  // `x` and `y` are centres, so two words overlap when twice their distance is below the sum of
  // their sizes on both axes. Widths of 30 and 67 need centres 48.5 apart; touching edges are
  // allowed.
  const covered = placed.filter((one) =>
    placed.some(
      (other) =>
        other !== one &&
        2 * Math.abs(one.x - other.x) < one.width + other.width &&
        2 * Math.abs(one.y - other.y) < one.height + other.height,
    ),
  );
  // The count matters as well: a layout that left words out would have no overlaps either.
  expect([placed.length, covered]).toEqual([60, []]);
});
