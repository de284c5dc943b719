/*
 * Draws small pages into the body, notes or follows a control, changes the markup around it and
 * checks which element the answered function then finds. The order matters: a spot records
 * positions while its control is still attached, so it is noted before the change and asked
 * afterwards. One test hands the result on to see where the caret lands, and the one for refused
 * fields needs no spot at all.
 */
import { expect, it } from 'vitest';
import { findRefused, followFocus, noteSpot, returnFocusTo } from './returning-focus';

/**
 * The cards are no li or tr, so a spot can't go by rows here and uses the child positions from the
 * button upwards.
 */
const card = (name: string) =>
  `<div class="card"><a href="#">${name}</a><div><button class="more" id="${name}"></button></div></div>`;
const draw = (...names: string[]) => (document.body.innerHTML = `<main>${names.map(card).join('')}</main>`);
const button = (name: string) => document.getElementById(name);

it.each([
  [
    'is drawn anew',
    'two',
    (part: Element) =>
      (part.innerHTML = '<a href="#">2</a><div><button class="more" id="new"></button></div>'),
    'new',
  ],
  ['is deleted', 'two', (part: Element) => part.remove(), 'three'],
  ['is deleted as the last one', 'three', (part: Element) => part.remove(), 'two'],
  [
    'is the last one of a list that is drawn anew without it',
    'three',
    (part: Element) => (part.parentElement!.outerHTML = `<main>${card('one')}${card('two')}</main>`),
    'two',
  ],
  [
    'is deleted before what ends the list',
    'three',
    (part: Element) => part.replaceWith(document.createElement('script')),
    'two',
  ],
  [
    'makes way for another page',
    'two',
    (part: Element) => (part.parentElement!.innerHTML = '<button>x</button>'),
    undefined,
  ],
])('a button whose card %s is followed by what takes its place', (_case, name, change, successor) => {
  draw('one', 'two', 'three');
  const spot = noteSpot(button(name));
  // The second card stood at place 1, where the third one stands once it is deleted. The third
  // stood at place 2, which is empty then, so the last child left counts.
  change(button(name)!.closest('.card')!);
  expect(spot()?.id).toBe(successor);
});

it.each([
  ['as it was', 'wind farm', 4],
  ['with another text', 'wind farms', 10],
])('in a field that is drawn anew %s, the user types on', (_case, value, caret) => {
  const field = () => document.querySelector('input')!;
  document.body.innerHTML = '<form><input value="wind farm" /></form>';
  field().focus();
  field().setSelectionRange(4, 4);
  const spot = noteSpot(field());
  document.querySelector('form')!.innerHTML = `<input value="${value}" />`;
  // Asking the spot links the new input to the old one, whose caret at 4 is kept only for an equal
  // value. Otherwise it goes to the end, which is 10 for "wind farms".
  returnFocusTo(spot());
  expect([document.activeElement, field().selectionStart, field().selectionEnd]).toEqual([
    field(),
    caret,
    caret,
  ]);
});

it('a refused list leads to its first field, not to the button that deletes it', () => {
  // The later input is marked itself, but the first marked place in the document decides.
  document.body.innerHTML = `<div><input id="fine" /></div>
    <div class="has-error"><button></button><select id="list"></select></div>
    <div class="has-error"><input id="later" aria-invalid="true" /></div>`;
  expect(findRefused(document.body)?.id).toBe('list');
});

it('where a table is drawn anew, the focus stays near a deleted row, though the next one has no such button', () => {
  const row = (name: string, count: number) =>
    `<tr><td><b>${name}</b></td><td>${'<button></button>'.repeat(count)}</td></tr>`;
  const table = (...rows: string[]) => `<table><tbody>${rows.join('')}</tbody></table>`;
  document.body.innerHTML = `<main>${table(row('one', 2), row('two', 2), row('three', 1))}</main>`;
  const main = document.querySelector('main')!;
  // The whole table goes, so the way down starts at main: table, body, row 1, cell 1, and there
  // the only button, as there is no second.
  const spot = noteSpot(main.querySelector<HTMLElement>('tr:nth-child(2) button:last-child'));
  main.innerHTML = table(row('one', 2), row('three', 1));
  expect(spot()?.closest('tr')?.textContent).toBe('three');
});

it('a question that is asked during a request takes the focus away from nothing but itself', () => {
  document.body.innerHTML = `<button id="save"></button><input id="next" />
    <div role="dialog"><button id="stay"></button></div>`;
  const find = followFocus(button('save'));
  button('stay')!.focus();
  button('stay')!.parentElement!.remove();
  expect(find()?.id).toBe('save');
  // The first answer has ended its following, so a new one is needed for a focus that moves on
  // outside a dialog.
  const findNext = followFocus(button('save'));
  button('next')!.focus();
  expect(findNext()?.id).toBe('next');
});
