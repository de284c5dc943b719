/*
 * Drives the picker through its DOM and its controller against a fake server, and checks which
 * hashtags or query text end up in the value and which events tell of it. Each test opens a picker
 * with open(), which starts a new record in heard; most then wait for the first search before they
 * press keys or click. POST requests are answered by check, so a test that creates a hashtag or
 * validates a query has to set it first, while other requests search a fixed list.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import Hashtags from '@/corvex/collections/hashtags.coll';
import Hashtag from '@/corvex/models/hashtag.model';
import * as rights from '@/lib/helpers/helpers-rights';
import { fakeServer } from '@/lib/mvc/fake-server';
import { Region } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type { HashtagPickerProps } from './hashtag-autocomplete.controller';
import HashtagAutocomplete from './hashtag-autocomplete.view';

vi.mock('@/lib/i18n', async (original) => ({ ...(await original<object>()), t: (key: string) => key }));

const HASHTAGS = ['grid', 'solar', 'wind'].map((value, index) => ({
  '@id': `/rest/hashtags/${index + 1}`,
  value,
}));
/**
 * The ids repeat the numbers in the paths above, so these models stand for the hashtags that the
 * fake server returns. The controller compares hashtags by identity.
 */
const [grid, solar, wind] = HASHTAGS.map(({ value }, index) =>
  Hashtag.findOrCreate({ id: index + 1, value }),
);

let picker: HashtagAutocomplete;
let heard: [name: string, value: unknown][];
let check: () => unknown;

function open(props: Partial<HashtagPickerProps>): HTMLElement {
  picker = new HashtagAutocomplete({ canAdd: true, canRemove: true, ...props });
  heard = [];
  // The controller hands out its live collection, so the names are taken at the moment of the
  // event; later changes would otherwise show up in earlier entries.
  const values = (value: unknown) => (value instanceof Hashtags ? value.pluck('value') : value);
  for (const name of ['input', 'validation-success', 'popup-hide']) {
    picker.on(name, (value: unknown) => heard.push([name, values(value)]));
  }
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(picker);
  picker.controller.showPopup();
  return document.querySelector<HTMLElement>('.hashtag-popup')!;
}

const press = (element: Element, key: string, ctrlKey = false) =>
  element.dispatchEvent(new KeyboardEvent('keydown', { key, ctrlKey, bubbles: true, cancelable: true }));
/**
 * An empty search matches all three hashtags, so three options mean that the first answer has
 * arrived.
 */
const results = (popup: Element) =>
  vi.waitFor(() => expect(popup.querySelectorAll('.zelk-manual-focusable')).toHaveLength(3));
const marked = (popup: Element) => popup.querySelector('.q-manual-focusable--focused')?.textContent.trim();

beforeEach(() => {
  vi.spyOn(App, 'isMobileSize').mockReturnValue(false);
  fakeServer(({ method, url }) => {
    if (method === 'POST') return check();
    const query = new URL(url, location.href).searchParams.get('q')?.toLowerCase() ?? '';
    const found = HASHTAGS.filter(({ value }) => value.includes(query));
    return { '@type': 'hydra:Collection', 'hydra:member': found };
  });
});
afterEach(() => {
  picker.destroy();
  document.body.replaceChildren();
});

it('hashtags are chosen by keyboard, and count once they are saved', async () => {
  const value = new Hashtags([grid!]);
  const popup = open({ value });
  await results(popup);
  const input = popup.querySelector('input')!;
  expect([document.activeElement, marked(popup)]).toEqual([input, '#grid']);
  // Up from the first option goes round to the last, and the ArrowDown further below goes back to
  // the first. Enter thus adds wind and then takes grid away, in the temporary choice only.
  press(input, 'ArrowUp');
  expect(marked(popup)).toBe('#wind');
  press(input, 'Enter');
  press(input, 'ArrowDown');
  press(input, 'Enter');
  expect([value.pluck('value'), heard]).toEqual([['grid'], []]);
  // Without a save function and a typed text, validate() commits at once, so the events can be
  // checked without waiting.
  press(input, 'Enter', true);
  // The marked hashtag stays out of it.
  expect(heard).toEqual([
    ['input', ['wind']],
    ['validation-success', ['wind']],
    ['popup-hide', undefined],
  ]);
});

it('what is cancelled is dropped, and a button with the focus is pressed instead of a hashtag', async () => {
  const value = new Hashtags([grid!]);
  const popup = open({ value });
  await results(popup);
  picker.controller.add(solar!);
  press(popup.querySelector('.js-validate')!, 'Enter');
  popup.querySelector<HTMLElement>('.js-cancel')!.click();
  expect([value.pluck('value'), heard]).toEqual([['grid'], [['popup-hide', undefined]]]);
  // Opening sets the temporary choice back to the value, which drops solar.
  picker.controller.showPopup();
  expect((picker.controller.getTempValue() as Hashtags).pluck('value')).toEqual(['grid']);
});

it('a typed hashtag is saved, and created where that is allowed and nothing like it is offered', async () => {
  // The option canCreateNew counts only together with this right.
  vi.spyOn(rights, 'checkUserRight').mockReturnValue(true);
  const created = vi.fn(() => ({ '@id': '/rest/hashtags/9', value: 'tidal' }));
  check = created;
  const value = new Hashtags([grid!]);
  const save = vi.fn(async () => {});
  /** Types and saves; in between, the user may press something. */
  const type = async (text: string, canCreateNew: boolean, pressed?: string) => {
    picker?.destroy();
    const popup = open({ value, save, canCreateNew });
    await results(popup);
    const input = popup.querySelector<HTMLInputElement>('input[type="search"]')!;
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
    if (pressed) popup.querySelector<HTMLElement>(pressed)!.click();
    popup.querySelector<HTMLElement>('.js-validate')!.click();
    return popup;
  };
  const saved = (values: string[]) => vi.waitFor(() => expect(value.pluck('value')).toEqual(values));

  // Neither text may be saved: 'tidal' isn't found and may not be created, and 'sola' finds solar
  // without being its whole name, which rules out creating it.
  for (const [text, canCreateNew] of [
    ['tidal', false],
    ['sola', true],
  ] as const) {
    const popup = await type(text, canCreateNew);
    await vi.waitFor(() => expect(popup.querySelector('[role="alert"]')).not.toBeNull());
    expect([popup.isConnected, save.mock.calls]).toEqual([true, []]);
  }
  // This names a known hashtag despite the sign and the capital, so it needs no permission to
  // create.
  await type('#Wind', false);
  await saved(['grid', 'wind']);
  // A text by which one was picked, or removed, was a search.
  await type('sol', true, '.zelk-manual-focusable:nth-of-type(2)');
  await saved(['grid', 'wind', 'solar']);
  // Taking the grid chip away clears the typed 'grid' as well; otherwise validating would look it
  // up and add it again.
  await type('grid', true, '.js-selection [role="button"]');
  await saved(['wind', 'solar']);
  expect(created).not.toHaveBeenCalled();
  const popup = await type('tidal', true);
  await saved(['wind', 'solar', 'tidal']);
  // The four saves are for wind, solar, the removal of grid, and tidal; the two refused texts
  // never got that far.
  expect([popup.isConnected, save.mock.calls.length, created.mock.calls.length]).toEqual([false, 4, 1]);
});

it('a hashtag that is taken again is no longer to be removed', () => {
  open({ value: new Hashtags([grid!, wind!]), canRequestRemove: true });
  const { controller } = picker;
  controller.requestRemove(grid!);
  controller.requestRemove(wind!);
  controller.add(grid!);
  expect(controller.getRequestedHashtagsToRemove()).toEqual([wind]);
});

it('a query is kept once the server can read it', async () => {
  const popup = open({ dataType: 'advanced_query', value: '#grid' });
  await results(popup);
  const input = popup.querySelector('input')!;
  const buttons = [...popup.querySelectorAll<HTMLElement>('.js-term')];
  buttons.find(({ textContent }) => textContent.trim() === 'OR')!.click();
  popup.querySelectorAll<HTMLElement>('.zelk-manual-focusable')[2]!.click();
  expect(input.value).toBe('#grid OR #wind');

  const dismiss = vi.fn();
  const told = vi.spyOn(SnackBarModule(), 'error').mockReturnValue({ dismiss } as never);
  // The first is an answer other than 'ok', the second a failed request. Both must leave the
  // popup, its text and the value as they are.
  const refusals: (() => unknown)[] = [
    () => ({ response: 'error' }),
    () => {
      throw { status: 500 };
    },
  ];
  for (const [index, refusal] of refusals.entries()) {
    check = refusal;
    press(input, 'Enter', true);
    await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(index + 1));
    expect([input.isConnected, input.value, heard]).toEqual([true, '#grid OR #wind', []]);
  }
  check = () => ({ response: 'ok' });
  press(input, 'Enter', true);
  await vi.waitFor(() => expect(heard[0]).toEqual(['input', '#grid OR #wind']));
  expect(popup.isConnected).toBe(false);
  // Three checks make two dismissals: the first has no earlier refusal to take away, the second
  // and third each remove the one before.
  expect(dismiss).toHaveBeenCalledTimes(2);
});
