/*
 * Drives suggestion lists through DOM events on a bare input and reads from its ariaExpanded
 * whether the list is open. A search starts only after a typing pause and answers later, so the
 * tests wait for it or run fake timers to place a key, a press or a blur between question and
 * answer. Picks are collected in mocks, sets or arrays. At its end each test destroys its list,
 * which also listens on the document, and gives back the real timers if it replaced them.
 */
import { expect, it, vi } from 'vitest';
import { returnFocusTo } from './returning-focus';
import { takeTyped } from './typed-parts';
import Suggestions from './suggestions';

it('ends its list when the focus goes elsewhere, and opens none when a refusal leads back to its field', async () => {
  document.body.innerHTML = '<input><button></button>';
  const [input, button] = [document.querySelector('input')!, document.querySelector('button')!];
  const list = new Suggestions(input, {
    search: async () => ['Solar power'],
    labelOf: String,
    pick() {},
    opensOnFocus: true,
  });
  const isOpen = () => input.ariaExpanded === 'true';
  input.focus();
  await vi.waitUntil(isOpen);
  // A blur that names no next element doesn't count as leaving, so the list stays open; moving on
  // to the button does count.
  input.blur();
  expect(isOpen()).toBe(true);
  input.focus();
  button.focus();
  expect(isOpen()).toBe(false);
  vi.useFakeTimers();
  returnFocusTo(input);
  // Gives a search that the returning focus had started the time to open its list.
  await vi.runAllTimersAsync();
  expect([document.activeElement, isOpen()]).toEqual([input, false]);
  // Told to choose from the list, he presses the field for it.
  input.click();
  await vi.runAllTimersAsync();
  expect(isOpen()).toBe(true);
  list.close();
  // A dialog that opens late takes the focus for a moment.
  input.dispatchEvent(new Event('input'));
  // This marks the input as left, which would discard the answer; the focus that comes back lifts
  // the mark.
  button.focus();
  input.focus();
  await vi.runAllTimersAsync();
  expect(isOpen()).toBe(true);
  vi.useRealTimers();
  list.destroy();
});

it('brings no late answer to what was given up or entered meanwhile', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const input = document.querySelector('input')!;
  // The search starts after the pause of 200 ms and answers at 3200. What happens meanwhile comes
  // at 1000, with the answer still on its way.
  const search = () => new Promise<string[]>((resolve) => setTimeout(resolve, 3000, ['Solar power']));
  const list = new Suggestions(input, { search, labelOf: String, pick() {} });
  input.focus();
  const press = (key: string) => input.dispatchEvent(new KeyboardEvent('keydown', { key }));
  // The entry that does nothing stands last, because the step after the loop needs its open list.
  const meanwhile = {
    Escape: () => press('Escape'),
    Enter: () => press('Enter'),
    'a press on an empty spot': () => document.body.dispatchEvent(new Event('pointerdown')),
    nothing: () => {},
  };
  for (const [name, act] of Object.entries(meanwhile)) {
    input.dispatchEvent(new Event('input'));
    await vi.advanceTimersByTimeAsync(1000);
    act();
    await vi.runAllTimersAsync();
    expect(input.ariaExpanded, name).toBe(String(name === 'nothing'));
  }
  // The list is open while the next answer is on its way.
  input.dispatchEvent(new Event('input'));
  await vi.advanceTimersByTimeAsync(1000);
  // Closing forgets which search counts, so the answer is dropped although the text is still the
  // same.
  list.close();
  await vi.runAllTimersAsync();
  expect(input.ariaExpanded).toBe('false');
  vi.useRealTimers();
  list.destroy();
});

it('takes what was typed in full, picked or not', async () => {
  document.body.innerHTML = '<input><button></button>';
  const [input, button] = [document.querySelector('input')!, document.querySelector('button')!];
  const pick = vi.fn();
  const search = async (text: string) =>
    text === 'solar' ? ['Solar', 'Solar parks'] : ['Digital', 'Digital twins'];
  const list = new Suggestions(input, { search, labelOf: String, pick, takesLabels: true });
  // "digi" is only a part of a label and picks nothing. Its search has left Digital among the
  // found items, so the next two texts, trimmed and folded, pick it right on blur.
  for (const text of ['digi', ' digital', 'digital']) {
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
    button.focus();
    // A timeout of zero lets the lookup begun by the blur finish, long before the typing pause is
    // over.
    await new Promise((resolve) => setTimeout(resolve));
    if (text === 'digi') expect(pick).not.toHaveBeenCalled();
  }
  // The Enter key comes before the list, and the focus stays.
  input.focus();
  input.value = 'solar';
  input.dispatchEvent(new Event('input'));
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  // Enter has begun a lookup of its own, and this begins a second one. Solar is still picked once,
  // since the first pick resets what marks the text as typed.
  await list.settle();
  expect(pick.mock.calls).toEqual([['Digital'], ['Digital'], ['Solar']]);
  list.destroy();
});

it('keeps what Enter has taken by its name where several can be chosen', async () => {
  document.body.innerHTML = '<input>';
  const input = document.querySelector('input')!;
  const chosen = new Set<string>();
  const list = new Suggestions(input, {
    search: async () => ['Solar', 'Solar parks'],
    labelOf: String,
    takesLabels: true,
    isChosen: (item) => chosen.has(item),
    // A toggle: delete answers false for an item that isn't in the set, which is then added. If
    // one Enter picked twice, the set would be empty again.
    pick: (item) => chosen.delete(item) || chosen.add(item),
    refuse: (text) => expect.unreachable(text),
  });
  input.value = 'solar';
  input.dispatchEvent(new Event('input'));
  await vi.waitFor(() => expect(input.ariaExpanded).toBe('true'));
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect([...chosen]).toEqual(['Solar']);
  // Its name, typed once more, stands in the way of nothing.
  input.value = 'solar';
  input.dispatchEvent(new Event('input'));
  // The name belongs to a chosen item, so the input is emptied without a pick. With no text left,
  // nothing is refused and the answer is true.
  expect(await takeTyped(document.body)).toBe(true);
  expect([[...chosen], input.value]).toEqual([['Solar'], '']);
  list.destroy();
});

it('offers again what suits a text that was left without a choice', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const input = document.querySelector('input')!;
  const list = new Suggestions(input, { search: async () => ['Hugo'], labelOf: String, pick() {} });
  const isOpenAfter = async (act: () => void) => {
    act();
    await vi.runAllTimersAsync();
    return input.ariaExpanded === 'true';
  };
  input.value = 'Hug';
  expect(await isOpenAfter(() => input.dispatchEvent(new Event('input')))).toBe(true);
  for (const back of [new Event('click'), new KeyboardEvent('keydown', { key: 'ArrowDown' })]) {
    list.close();
    // A refusal has led back to the field.
    input.blur();
    // The blur before this is needed, as an input that already has the focus would hear no focus
    // event.
    expect(await isOpenAfter(() => returnFocusTo(input))).toBe(false);
    expect(await isOpenAfter(() => input.dispatchEvent(back))).toBe(true);
  }
  document.querySelector<HTMLElement>('[role="option"]')!.click();
  // The text is still "Hug", but after a pick it no longer counts as typed, so the click offers
  // nothing.
  expect(await isOpenAfter(() => input.click())).toBe(false);
  vi.useRealTimers();
  list.destroy();
});

it('says of a name that it is chosen already, and holds a form back that is sent with an unknown one', async () => {
  document.body.innerHTML = '<form><input></form>';
  const input = document.querySelector('input')!;
  const chosen = ['Hugo'];
  const refuse = vi.fn();
  const list = new Suggestions(input, {
    search: async (text) => ['Hugo', 'Humaira'].filter((name) => name.startsWith(text)),
    labelOf: String,
    pick: (name) => chosen.push(name),
    takesLabels: true,
    taken: { includes: (name) => chosen.includes(name), note: 'Already there' },
    refuse,
  });
  const type = (text: string) => {
    input.value = text;
    input.dispatchEvent(new Event('input'));
  };
  type('Hug');
  // Hugo is the only match and is taken, so the list, which stands right behind the input, shows
  // just the note.
  await vi.waitFor(() => expect(input.nextElementSibling!.textContent).toContain('Already there'));
  for (const [text, isTaken] of [
    ['Hug', false],
    ['Hugo', true],
    ['Humaira', true],
  ] as const) {
    // "Hug" is no whole name and is refused as unknown, "Hugo" is cleared away without a second
    // pick, and "Humaira" is looked up and picked before the answer comes.
    type(text);
    expect(await takeTyped(document.body), text).toBe(isTaken);
  }
  expect([chosen, refuse.mock.calls]).toEqual([['Hugo', 'Humaira'], [['Hug', true]]]);
  list.destroy();
});

it('Enter and Tab take no item of an earlier text that doesn’t suit the present one', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const input = document.querySelector('input')!;
  const all = ['Bordeaux', 'Boston', 'Oslo'];
  const search = (text: string) =>
    new Promise<string[]>((resolve) =>
      setTimeout(
        resolve,
        600,
        all.filter((name) => name.startsWith(text)),
      ),
    );
  const pick = vi.fn();
  const list = new Suggestions(input, { search, labelOf: String, pick, takesFirst: true });
  const type = (value: string) => {
    input.value = value;
    input.dispatchEvent(new Event('input'));
  };
  // Answers false when the list has taken the key, because it then prevents the default.
  const press = (key: string, shiftKey = false) =>
    input.dispatchEvent(new KeyboardEvent('keydown', { key, shiftKey, cancelable: true }));
  input.focus();
  // Each round begins with the list for "Bo", which holds Bordeaux and Boston. Typing "Boston"
  // makes the second active and "Bo" the first, while "Oslo" suits neither, so Enter only hides
  // the old list.
  for (const typed of ['Boston', 'Oslo', 'Bo']) {
    type('Bo');
    await vi.runAllTimersAsync();
    type(typed);
    // What nothing is known of yet is for whoever else hears the key.
    expect(press('Enter')).toBe(typed === 'Oslo');
    // There it still has to be chosen.
    await vi.runAllTimersAsync();
    // A pick cancels the search that is still due; after the Enter that took nothing, the one for
    // Oslo goes on and opens its list.
    expect(input.ariaExpanded).toBe(String(typed === 'Oslo'));
  }
  type('Os');
  await vi.runAllTimersAsync();
  // Going backwards takes nothing but closes the list, so the text is entered again before the
  // next key.
  expect(press('Tab', true)).toBe(true);
  type('Os');
  await vi.runAllTimersAsync();
  // Whoever takes it so goes on typing where he is.
  expect(press('Tab')).toBe(false);
  expect(pick.mock.calls.flat()).toEqual(['Boston', 'Bordeaux', 'Oslo']);
  vi.useRealTimers();
  list.destroy();
});
