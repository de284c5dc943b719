/*
 * Checks how FilterInput narrows a collection and that file inputs keep their attributes apart. A
 * helper renders a filter over three people and simulates typing by setting the value and sending
 * a keyup; the tests then read the names left in the collection.
 */
import { describe, expect, it, vi } from 'vitest';
import { Collection, type Model } from '@/lib/mvc';
import FileInput from './FileInput.view';
import FilterInput from './FilterInput.view';

type Person = Model<{ name: string; nicknames: string[] }>;

describe('the filter', () => {
  const people = () =>
    new Collection<Person>([
      { name: 'Anna', nicknames: ['ANNIE'] },
      { name: 'Hannah', nicknames: [] },
      { name: '', nicknames: [] },
    ]);
  const make = (instant: boolean) => {
    const collection = people();
    const filter = new FilterInput<Person>({
      collection,
      instant,
      // The nameless person yields an empty list of texts, and an empty search brings back only
      // Anna and Hannah.
      checkWith: (person) => [person.get('name'), ...person.get('nicknames')].filter(Boolean),
    }).render();
    const press = (value: string, key: string) => {
      (filter.el as HTMLInputElement).value = value;
      filter.el.dispatchEvent(new KeyboardEvent('keyup', { key }));
    };
    return { filter, press, names: () => collection.pluck('name') };
  };

  // The text nni is in neither name; it is found in ANNIE, so Anna alone stays.
  it('waits for Enter, and finds texts whatever their case', () => {
    const { press, names } = make(false);
    press('nni', 'i');
    expect(names()).toHaveLength(3);
    press('nni', 'Enter');
    expect(names()).toEqual(['Anna']);
    press('', 'Enter');
    expect(names()).toEqual(['Anna', 'Hannah']);
  });

  it('follows the typing when it is asked to, once for a burst', () => {
    vi.useFakeTimers();
    const { filter, press, names } = make(true);
    const searched = vi.fn();
    filter.on('search', searched);
    press('h', 'h');
    press('ha', 'a');
    vi.runAllTimers();
    expect([names(), searched.mock.calls.length]).toEqual([['Hannah'], 1]);
    // This search is still waiting when the filter is destroyed. If it ran, no name would match x
    // and the list would be empty.
    press('x', 'x');
    filter.destroy();
    vi.runAllTimers();
    expect(names()).toEqual(['Hannah']);
    vi.useRealTimers();
  });
});

it('file inputs don’t share their attributes', () => {
  const [many, one] = [new FileInput({ multiple: true }).render(), new FileInput({ name: 'logo' }).render()];
  expect(many.el.outerHTML).toBe('<input type="file" multiple="multiple">');
  expect(one.el.outerHTML).toBe('<input type="file" name="logo">');
});
