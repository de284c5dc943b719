/*
 * Checks the helpers through the configuration they share, App.qivConfig, which is emptied before
 * each test, while stubbed globals and fake timers are undone after it. The preference tests put a
 * spy in place of $.ajax that answers with a Deferred, so each test decides if and when the server
 * replies. The later groups call helpers and formats with plain values and compare what comes
 * back.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import App from '@/app';
import { uiChannel } from '@/message-channels';
import { $ } from '@/lib/mvc';
import * as formats from './formats';
import * as helpers from './helpers';

beforeEach(() => {
  // Saving a preference adds sections to the object held here, so a leftover one would carry
  // values into the next test.
  App.qivConfig = {};
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a setting falls back to the default of the caller, then to its own', () => {
  expect(helpers.getConfig('global.emailLimit')).toBe(1000);
  expect(helpers.getConfig('global.emailLimit', 500)).toBe(500);
  expect(helpers.getConfig('tags.hasHashtags')).toBe(false);
  // An undefined that is passed on purpose counts as a default, because getConfig looks at how
  // many arguments it got and not at their values.
  expect(helpers.getConfig('tags.hasHashtags', undefined)).toBeUndefined();
  // Only undefined makes getConfig fall back, so a stored 0 or null is an answer. Below a null
  // section the walk goes on to undefined, and "homepage" gets "x".
  App.qivConfig = { global: { emailLimit: 0 }, tags: { hasHashtags: null }, metasearch: { global: null } };
  expect(helpers.getConfig('global.emailLimit')).toBe(0);
  expect(helpers.getConfig('tags.hasHashtags', true)).toBeNull();
  expect(helpers.getConfig('metasearch.global.homepage', 'x')).toBe('x');
});

describe('preferences', () => {
  const request = () => {
    // Stays pending until a test settles it, so whatever the configuration holds before then was
    // written without waiting for the server.
    const answer = $.Deferred();
    const ajax = vi.spyOn($, 'ajax').mockReturnValue(answer as unknown as JQuery.jqXHR);
    return { answer, sent: () => ajax.mock.calls.map(([options]) => options) };
  };

  test('count at once and are sent as they are', () => {
    const { sent } = request();
    const preferences = [
      { category: 'diff', name: 'sort', value: 'date', module: 'diff' },
      { name: 'lang', value: 'fr' },
    ];
    helpers.saveUserPrefs(preferences, false);
    // The second preference names no category and lands in "global", yet the list goes out without
    // one, just as it was given.
    expect(App.qivConfig).toEqual({ diff: { sort: 'date' }, global: { lang: 'fr' } });
    expect(sent()).toMatchObject([
      { url: '/rest/users/set-preference', method: 'POST', async: false, data: JSON.stringify(preferences) },
    ]);
  });

  test('that the server refuses are taken back, and the user is told', async () => {
    const error = vi.fn();
    uiChannel.once('notice:error', error);
    App.qivConfig = { global: { lang: 'en', theme: 'light' } };
    const { answer } = request();
    helpers.saveUserPrefs([
      { name: 'lang', value: 'fr' },
      { name: 'theme', value: 'dark' },
    ]);
    // Changed while the request is still under way. The undo compares first: "later" is no longer
    // the "dark" that was saved, so it stays, while "lang" still holds "fr" and returns to "en".
    (App.qivConfig.global as Record<string, string>).theme = 'later';
    answer.reject();
    expect(App.qivConfig).toEqual({ global: { lang: 'en', theme: 'later' } });
    await vi.waitFor(() => expect(error).toHaveBeenCalledOnce());
  });

  test('remember the current application where it can be opened again', () => {
    const { sent } = request();
    helpers.setCurrentAppInPrefs();
    expect(App.qivConfig).toEqual({ global: { current_app: helpers.getAppCode() } });
    vi.stubGlobal('APP_NAME', 'docs');
    helpers.setCurrentAppInPrefs();
    vi.stubGlobal('APP_NAME', 'harrowby');
    vi.stubGlobal('cordova', {});
    helpers.setCurrentAppInPrefs();
    // The one request is from the first call; the other two return before they write or send
    // anything.
    expect(sent()).toHaveLength(1);
  });
});

test('a debounced function runs once for a burst of calls', () => {
  vi.useFakeTimers();
  const run = vi.fn((value: number) => value * 2);
  const late = helpers.cancelableDebounce(run, 500);
  // Calls at 0, 100 and 200 ms and leaves the clock at 300. With a wait of 500 counted from the
  // last call, the timer is due at 700, which is why 399 ms more isn't enough and 400 is.
  const burst = (call: (value: number) => unknown) => {
    for (const value of [1, 2, 3]) {
      call(value);
      vi.advanceTimersByTime(100);
    }
  };
  burst(late);
  vi.advanceTimersByTime(399);
  expect(run).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(run.mock.calls).toEqual([[3]]);
  // The call only starts a new timer, and answers the result of the last run: 3 * 2. That timer is
  // what the first cancel() drops; the second finds none.
  expect(late(4)).toBe(6);
  expect([late.cancel(), late.cancel()]).toEqual([true, false]);
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledTimes(1);

  // With `immediate` the first call runs at once with 1, and 2 and 3 only prolong the burst. After
  // a quiet 500 ms the next call opens a new burst, so early(5) answers its own result, 10.
  const early = helpers.cancelableDebounce(run, 500, true);
  burst(early);
  vi.advanceTimersByTime(500);
  expect(run.mock.calls.slice(1)).toEqual([[1]]);
  expect(early(5)).toBe(10);
});

// Each pair is compared both ways round. Members that are undefined still count by name, an array
// never equals an object with the same keys, and dates are compared by their time because they
// have no members of their own to differ in.
test.each([
  [{ a: [1, { b: null }], '@context': 1 }, { a: [1, { b: null }] }, true],
  [{ a: 1 }, { a: 1, b: 2 }, false],
  [{ a: undefined }, { b: undefined }, false],
  [['x'], { 0: 'x' }, false],
  [null, {}, false],
  [new Date(1), new Date(2), false],
])('%j and %j are equal: %s', (first, second, expected) => {
  expect(helpers.equals(first, second)).toBe(expected);
  expect(helpers.equals(second, first)).toBe(expected);
});

test('a filter value is added, then taken out again', () => {
  // A single text is treated as a list of one. Taking out the last value removes the key itself,
  // so no empty list stays behind.
  const filters: Record<string, string | string[]> = { source: 'a' };
  helpers.toggleStringFilter(filters, 'lang', 'fr');
  helpers.toggleStringFilter(filters, 'lang', 'en');
  helpers.toggleStringFilter(filters, 'lang', 'fr');
  helpers.toggleStringFilter(filters, 'source', 'a');
  expect(filters).toEqual({ lang: ['en'] });
});

test('numbers are written for readers', () => {
  const number = (value: formats.FormatValue, shortVersion = false, nbDecimals?: number) =>
    formats.formatStandardNumber({ value, separator: ' ', shortVersion, nbDecimals });
  expect(number(1234567)).toBe('1 234 567 ');
  expect(number('1234.56789')).toBe('1 234.56789 ');
  expect(number(1234567, true, 1)).toBe('1.2 M');
  expect(number(2000, true, 1)).toBe('2 K');
  // Millions are the largest unit, so billions are written as thousands of them.
  expect(number(5_400_000_000, true)).toBe('5 400 M');
  // Below a thousand the number itself comes back, not a text.
  expect(number(999)).toBe(999);
  expect([number(-1500), number(-250_000_000, true)]).toEqual(['-1 500 ', '-250 M']);
  expect(number('n/a')).toBe('n/a');
  expect(formats.formatCurrency(1500, ' ', true)).toBe('1.5 K$');
  // A value in the options takes precedence over the number on which the method is called.
  expect((7).formatPercentage({ value: 12.001, nbDecimals: 2 })).toBe('12%');
  expect((12.34).formatPercentage({ nbDecimals: 1 })).toBe('12.3%');
  // 3725 seconds are 3600 + 2 * 60 + 5.
  expect((3725).toHHMMSS()).toBe('01:02:05');
});

test('names are cut and folded', () => {
  // The length counts the letters that are kept, 15 here; the dots come on top.
  expect(formats.formatCategoryName({ value: 'Renewable energies', length: 15 })).toBe('Renewable energ...');
  expect(formats.formatFileName('Été à Nîmes', 'pdf')).toBe('ete_a_Nimes.pdf');
  expect('énergie'.capitalize()).toBe('Énergie');
});

test('a query text gives its decoded parameters', () => {
  // The text is split at "&" and at the first "=" before it is decoded, so encoded ones stay
  // inside the value. A stray "%" that can't be decoded is kept.
  expect(helpers.getQueryParams('?lang=fr&q=R%26D%3D&q2=100%&print')).toEqual({
    lang: 'fr',
    q: 'R&D=',
    q2: '100%',
    print: '',
  });
  expect(helpers.getQueryParams('?')).toBe(false);
});

test('an id always gets the same colour and picture, and ids differ', () => {
  // Positive ids walk through the list of colours, so 1 and 13 share the first one; 0 takes the
  // hashed way instead.
  const colors = Array.from({ length: 40 }, (_, id) => helpers.getRandomColorById(id));
  expect(colors.every((color) => /^[\da-f]{6}$/.test(color))).toBe(true);
  expect(new Set(colors).size).toBeGreaterThan(6);
  // The id is hashed as a text, so "12" and 12 give the same picture.
  expect(helpers.getRandomImageById('12')).toBe(helpers.getRandomImageById(12));
});
