/*
 * Drives the archive panel as a user would, with keys, clicks and typed dates, and checks the
 * events and values that come out of it under a fixed clock. The helpers put a rendered view into
 * the page and find or fill its fields. The last test goes through the Vue chip around the panel
 * instead of the view alone.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import { createComponent } from '@/lib/vue';
import DateRangeSelector from './DateRangeSelector.vue';
import ArchiveView, { type ArchiveOptions } from './views/archive.view';

/**
 * Months count from 0, so this is noon on 31 May 2026, and seconds(2026, 4, 1, 0) is midnight on 1
 * May.
 */
const NOW = new Date(2026, 4, 31, 12);
const seconds = (...date: [number, number, number, number]) => new Date(...date).getTime() / 1000;

// No translations are given, so t returns the keys, and the tests look for texts such as
// "archive.all".
beforeAll(() => i18next.init({ lng: 'en' }));
beforeEach(() => {
  // Faking the date fixes what "today" means, and faking the timeouts lets a test step through the
  // delay before a preset is applied.
  vi.useFakeTimers({ now: NOW, toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  document.body.replaceChildren();
});
afterEach(() => void vi.useRealTimers());

function show(options: ArchiveOptions): ArchiveView {
  const view = new ArchiveView(options);
  document.body.append(view.render().el);
  return view;
}

const field = (view: ArchiveView, name: string) =>
  view.el.querySelector<HTMLInputElement>(`[name="${name}"]`)!;
const apply = (view: ArchiveView) => view.el.querySelector<HTMLButtonElement>('#archiveValidate')!;

/**
 * Setting a value from code fires no event, so the input event is sent by hand. It has to bubble,
 * since the view listens for it at its root.
 */
function type(view: ArchiveView, name: string, text: string): void {
  field(view, name).value = text;
  field(view, name).dispatchEvent(new Event('input', { bubbles: true }));
}

function slide(view: ArchiveView, key: string): void {
  view.el
    .querySelector('[role="slider"]')!
    .dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
}

it('offers the periods from the shortest to the longest, and applies one a moment after the last move', () => {
  const view = show({
    customChoices: ['oneYear', 'custom', 'all', 'advanced', 'oneDay'],
    initialValue: 'oneYear',
    componentMode: true,
  });
  const applied = vi.fn();
  view.on('archiveValidate', applied);
  const moves: string[] = [];
  view.on('sliderValuesChanged', ({ sliderValue }: { sliderValue: string }) => moves.push(sliderValue));
  // Without a customValue the period "custom" is dropped, which leaves four stops at the positions
  // 0 to 3.
  view.el.querySelector('[role="slider"]')!.ariaValueMax = '3';
  for (const key of ['Home', 'ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowLeft']) slide(view, key);
  expect(moves).toEqual(['oneDay', 'oneYear', 'all', 'advanced', 'all']);
  // Each move clears the timer of the one before, and "advanced" starts none. So the 500 ms count
  // from the final move to "all": nothing at 499, one call at 500.
  vi.advanceTimersByTime(499);
  expect(applied).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  const none = { dateFrom: null, dateTo: null, dateSince: null };
  expect(applied.mock.calls).toEqual([[{ sliderValue: 'all', ...none }]]);
});

it('a number of days fills the dates, and a date of its own takes its place', () => {
  const view = show({ customChoices: ['all', 'advanced'], initialValue: 'advanced' });
  // No bound is set yet, so the button is visible but can't be used.
  expect([apply(view).disabled, apply(view).hidden]).toEqual([true, false]);
  type(view, 'date_since', '10');
  expect([field(view, 'date_from').value, field(view, 'date_to').value]).toEqual([
    '21/05/2026',
    '31/05/2026',
  ]);
  expect(apply(view).disabled).toBe(false);
  type(view, 'date_from', '01/05/2026');
  // The typed start counts from midnight, while the end is still the moment that the number of
  // days had set, noon on 31 May. A typed date also clears that number, hence the null.
  expect(view.getCurrentValues()).toEqual({
    sliderValue: 'advanced',
    dateFrom: seconds(2026, 4, 1, 0),
    dateTo: NOW.getTime() / 1000,
    dateSince: null,
  });
  // The query carries milliseconds where getCurrentValues gives seconds.
  expect(view.queryWithArchive()).toMatchObject({
    simplequery: 1,
    archiveFromValue: seconds(2026, 4, 1, 0) * 1000,
  });
  // This view was never rendered, so there is no period to send.
  expect(new ArchiveView({ customChoices: ['all'] }).queryWithArchive()).toBe(false);
});

it('a day that is none is refused, and not left out of the period', () => {
  const view = show({ customChoices: ['all', 'advanced'], initialValue: 'advanced' });
  const applied = vi.fn();
  view.on('archiveValidate', applied);
  type(view, 'date_from', '31/02/2026');
  // The button stays usable for a text that is no date, because the attempt to apply it is what
  // shows the error.
  expect(apply(view).disabled).toBe(false);
  // This end would make a period by itself, so the click shows that the wrong start blocks it and
  // isn't silently dropped.
  type(view, 'date_to', '1/3/2026');
  apply(view).click();
  expect([applied.mock.calls.length, field(view, 'date_from').ariaInvalid]).toEqual([0, 'true']);
  type(view, 'date_from', '28/02/2026');
  field(view, 'date_from').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  expect(applied).toHaveBeenCalledOnce();

  // Another search finds nothing to apply, and leaves it in sight.
  type(view, 'date_from', '31/02/2026');
  // With false the panel counts as staying open, so the wrong text is marked in place and not set
  // aside.
  view.finish(false);
  expect([field(view, 'date_from').value, field(view, 'date_from').ariaInvalid]).toEqual([
    '31/02/2026',
    'true',
  ]);
});

it('dates count for whoever closes the panel, and wait there to be mended when they are none', () => {
  const view = show({ customChoices: ['all', 'advanced'], initialValue: 'all' });
  const applied = vi.fn();
  view.on('archiveValidate', applied);
  const header = view.el.querySelector<HTMLElement>('.js-archive-item')!;
  const write = (...dates: string[]) => {
    view.el.querySelector<HTMLElement>('.form-slider__stops > :last-child')!.click();
    expect(view.getCurrentValues().sliderValue).toBe('advanced');
    dates.forEach((date, index) => type(view, ['date_from', 'date_to'][index]!, date));
  };
  const dates = () => [field(view, 'date_from').value, field(view, 'date_to').value];
  // Nothing at all, an end before the start, and a day that doesn't exist. The last case needs its
  // empty second text, because the end from the case before is still in the field when the panel
  // opens again.
  for (const wrong of [[], ['20/05/2026', '10/05/2026'], ['31/02/2026', '']]) {
    header.click();
    write(...wrong);
    // Dates that can't be applied leave the last searched period in force, both while the panel is
    // open and after it closes.
    expect(view.queryWithArchive()).toMatchObject({ sliderValue: 'all' });
    header.click();
    expect(view.queryWithArchive()).toMatchObject({ sliderValue: 'all' });
    expect(header.textContent).toContain('archive.all');
    header.click();
    expect(dates()).toEqual(wrong.length > 0 ? wrong : ['', '']);
    expect(view.el.querySelectorAll('.has-error')).toHaveLength(wrong.length > 0 ? 1 : 0);
    header.click();
  }
  expect(applied).not.toHaveBeenCalled();
  header.click();
  write('10/05/2026', '20/05/2026');
  header.click();
  // Closing the panel applies valid dates without a click on the button.
  expect(applied).toHaveBeenCalledOnce();
  expect(view.queryWithArchive()).toMatchObject({ sliderValue: 'advanced' });
  header.click();
  header.click();
  // Nothing was changed between opening and closing, so there is nothing to apply a second time.
  expect(applied).toHaveBeenCalledOnce();
});

it('the chip hands over the range of a period in seconds', async () => {
  const [ranges, moves] = [vi.fn(), vi.fn()];
  const place = document.createElement('div');
  document.body.append(place);
  createComponent(DateRangeSelector, {
    values: { sliderValue: 'all' },
    oneYearRange: true,
    onOnDateRangeValidate: ranges,
    onOnSliderValuesChanged: moves,
  }).mount(place);
  place.querySelector<HTMLElement>('.q-chip')!.click();
  // The async form also lets promises settle between timers, which Vue needs to render the menu.
  await vi.advanceTimersByTimeAsync(50);
  const slider = document.querySelector('.archive [role="slider"]')!;
  slider.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }));
  await vi.advanceTimersByTimeAsync(600);
  const range = ranges.mock.calls[0]![0] as { from: number; to: number; sliderValue: string };
  // A month before 31 May is 30 April, as April has no 31st. The precision -1 accepts a difference
  // below 5 seconds, since the clock has been moved on in the meantime.
  expect([range.from, range.to - NOW.getTime() / 1000 < 2, range.sliderValue]).toEqual([
    expect.closeTo(seconds(2026, 3, 30, 12), -1),
    true,
    'oneMonth',
  ]);

  // Dates of one's own stand on the chip once they are applied, which the end of the menu does.
  const chip = place.querySelector('.q-chip')!;
  const press = (key: string) => slider.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  press('End');
  expect(moves).toHaveBeenLastCalledWith(expect.objectContaining({ sliderValue: 'advanced' }));
  const from = document.querySelector<HTMLInputElement>('.archive [name="date_from"]')!;
  from.value = '10/05/2026';
  from.dispatchEvent(new Event('input', { bubbles: true }));
  // Longer than the delay of a preset, to show that dates of one's own don't get applied by
  // waiting: the chip still names the old period.
  await vi.advanceTimersByTimeAsync(600);
  expect(chip.textContent).toContain('archive.oneMonth');
  press('Escape');
  await vi.advanceTimersByTimeAsync(600);
  expect(chip.textContent).toContain('archive.advanced-from');
  // One range came from the preset and one from leaving the menu; typing the date added none.
  expect(ranges).toHaveBeenCalledTimes(2);
});
