import { expect, it } from 'vitest';
import { borrowFocus } from './focus';

const element = (id: string) => document.getElementById(id)!;

function openForm(menu: string) {
  document.body.innerHTML = `<button id="opener"></button>${menu}<div id="form"><input id="field"></div>`;
  document.querySelector<HTMLElement>('[role="menuitem"]')?.focus();
  return borrowFocus(element('form'), element('field'));
}

const MENU = '<div role="menu"><button role="menuitem"></button></div>';

it.each([
  ['that still has the focus', MENU],
  ['whose entries have gone', '<div id="q-portal--menu--1"></div>'],
])('keeps the focus from a menu %s, and gives it to the menu’s button afterwards', (_name, menu) => {
  const giveBack = openForm(menu);
  element('opener').focus();
  expect(document.activeElement).toBe(element('field'));
  giveBack();
  expect(document.activeElement).toBe(element('opener'));
});

it('lets the user leave by the Tab key', () => {
  openForm(MENU);
  element('field').dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  element('opener').focus();
  expect(document.activeElement).toBe(element('opener'));
});
