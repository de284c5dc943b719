/*
 * Drives the rating bars through a document: a test displays a bar with id 7 in a fresh container,
 * and most then fire events at its areas or faces. The hidden field and the picture's source are
 * read back together, which tells a preview from a pick: hovering redraws the picture alone, while
 * a pick also writes the field. Only the refused pick has to be waited for, since a promise
 * callback takes it back.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { qivMoodRateBar, qivRelevanceRateBar } from './kinds';
import { qivRateBar, type RateBarOptions } from './rate-bar';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  document.body.innerHTML = '<div id="place"></div>';
});

function show(options: Partial<RateBarOptions> = {}, Kind = qivRateBar) {
  const bar = new Kind({ idContainer: 'place', id: 7, imagesPrefix: 'r_', ...options });
  // The second call must add nothing: claimContainer finds the field h_7 in the container and
  // answers undefined.
  bar.display();
  bar.display();
  return bar;
}

const picture = () => document.querySelector<HTMLImageElement>('#img_7')!;
const state = () => [document.querySelector('input')!.value, picture().getAttribute('src')];
/**
 * These events don't bubble, so the selector has to name the very element that carries the
 * listener.
 */
const fire = (selector: string, type: string, clientX = 0) =>
  document.querySelector(selector)!.dispatchEvent(new MouseEvent(type, { clientX }));

// A value of 0 gives way to a least value of 1, but -1 stays beside a least value of 0, because a
// least value of 0 sets no bound.
it.each<[Partial<RateBarOptions>, string[]]>([
  [{ value: 0 }, ['0', 'r_0.gif']],
  [{ value: 0, minValue: 1 }, ['1', 'r_1.gif']],
  [{ value: -1, minValue: 0 }, ['-1', 'r_n.gif']],
  [{ value: '2' }, ['2', 'r_2.gif']],
  [{}, ['-1', 'r_n.gif']],
])('starts from %j', (options, expected) => {
  show(options, qivRelevanceRateBar);
  expect([state(), document.querySelectorAll('img').length]).toEqual([expected, 1]);
});

it('splits its picture into states, shows the one under the mouse, and keeps the one that is pressed', () => {
  show({ value: -1, capitalized: false });
  const spans = [...document.querySelectorAll('area')].map(({ coords }) => coords);
  // A width of 50 over 4 states gives steps of 12.5; states 0 and 1 halve the first step at 6.25.
  expect(spans).toEqual(['0,0,6.25,14', '6.25,0,12.5,14', '12.5,0,25,14', '25,0,37.5,14', '37.5,0,50,14']);
  fire('#map_3_7', 'mouseover');
  expect(state()).toEqual(['-1', 'r_3.gif']);
  fire('#map_3_7', 'mouseout');
  expect([...state(), picture().style.opacity]).toEqual(['-1', 'r_n.gif', '0.5']);
  fire('#map_3_7', 'click');
  picture().dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }));
  expect([...state(), picture().style.opacity]).toEqual(['2', 'r_2.gif', '1']);
});

it('goes no lower than its least value, and takes a refused pick back', async () => {
  const bar = show({ value: 4, minValue: 2 });
  bar.onChange = () => Promise.resolve(false);
  fire('#map_1_7', 'click');
  expect(state()).toEqual(['2', 'r_2.gif']);
  await vi.waitFor(() => expect(state()).toEqual(['4', 'r_4.gif']));
});

it('only shows a value that may not be changed', () => {
  show({ value: 2, editable: false, title: 'Truth', displayValue: true, originalValue: 60 });
  expect([document.querySelector('map'), picture().title, document.body.textContent.trim()]).toEqual([
    null,
    'Truth',
    '60/100',
  ]);
});

it('picks a mood among its faces alone', () => {
  const onChange = vi.spyOn(show({ value: 0 }, qivMoodRateBar), 'onChange');
  const countFaces = () => document.querySelectorAll('.mood_div:not([hidden]) img').length;
  fire('#map_3_7', 'mouseover');
  // This press was meant for the picture, over which the faces have just opened.
  fire('[id="7_img_2"]', 'click');
  expect([state()[0], countFaces()]).toEqual(['0', 4]);
  // At 30 the press lies beyond the picture's right edge, so isForPicture lets it through however
  // soon it comes.
  fire('[id="7_img_2"]', 'click', 30);
  expect([state(), onChange.mock.calls.length]).toEqual([['2', 'r_2.gif'], 1]);
  // The pointer still rests there.
  fire('#map_3_7', 'mouseover');
  expect(countFaces()).toBe(0);
  const leaving = Object.assign(new MouseEvent('pointerleave'), { pointerType: 'mouse' });
  document.querySelector('#place')!.dispatchEvent(leaving);
  fire('#map_3_7', 'mouseover');
  expect(countFaces()).toBe(4);
});
