/*
 * Checks where the focus ends up after something has opened over the page or beside it and closed
 * again. The tests build their own markup, place the focus, then activate a trap or borrow the
 * focus, and often change something before it is given back. That order matters: the place to
 * return to is noted at the start, and what asks for the focus meanwhile can replace it.
 */
import { expect, it, vi } from 'vitest';
import { borrowFocus, trapFocus } from './focus';
import { isFocusReturning } from './returning-focus';

const element = (id: string) => document.getElementById(id)!;

/**
 * A menu entry takes the focus first if there is one. Otherwise the body has it, and only the id
 * of the menu's element tells that a menu is leaving.
 */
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
  // Stands for the menu's late return of the focus: the form fetches it back, and notes this
  // button as the place for `giveBack`.
  element('opener').focus();
  expect(document.activeElement).toBe(element('field'));
  giveBack();
  expect(document.activeElement).toBe(element('opener'));
});

it('lets the user leave by the Tab key', () => {
  openForm(MENU);
  // Tab ends the watch for the menu, so the focus that follows is left where it goes.
  element('field').dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  element('opener').focus();
  expect(document.activeElement).toBe(element('opener'));
});

it('a dialog that tells why a held form failed gives the focus back to what was pressed there', async () => {
  document.body.innerHTML = '<button><i></i></button><div tabindex="-1"></div>';
  const [button, dialog] = [document.querySelector('button')!, document.querySelector('div')!];
  button.focus();
  // The press lands on the icon, and the trap climbs from there to the button, as the body has the
  // focus by then.
  button.firstElementChild!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  // As the browser does with what becomes inert.
  button.blur();
  const trap = trapFocus(dialog, () => dialog);
  trap.activate();
  expect(document.activeElement).toBe(dialog);
  trap.deactivate();
  expect(document.activeElement).toBe(button);
});

it('a dialog gives the focus to the button of the menu that opened it, also when that was slow to close', () => {
  document.body.innerHTML = '<button id="opener"></button><div id="dialog" tabindex="-1"></div>';
  const trap = trapFocus(element('dialog'), () => element('dialog')).activate();
  // The trap notes this button before it fetches the focus back. The body, which had the focus at
  // first, contains it, so the later place wins.
  element('opener').focus();
  expect(document.activeElement).toBe(element('dialog'));
  trap.deactivate();
  expect(document.activeElement).toBe(element('opener'));
});

it('an alert that comes before the form below it is free again gives the focus to its field', () => {
  document.body.innerHTML =
    '<div id="form" tabindex="-1"><input id="field"></div><div id="alert" tabindex="-1"></div>';
  element('form').focus();
  const trap = trapFocus(element('alert'), () => element('alert')).activate();
  // The field lies within the form that had the focus before, so it replaces the form as the place
  // to return to.
  element('field').focus();
  trap.deactivate();
  expect(document.activeElement).toBe(element('field'));
});

it('a question about what is being sent gives the focus to no other button than the one that is held', () => {
  document.body.innerHTML = `<button id="cancel"></button><span data-held><button id="save"></button></span>
    <div id="dialog" tabindex="-1"></div>`;
  element('save').focus();
  element('save').blur();
  element('save').dispatchEvent(new MouseEvent('click', { bubbles: true }));
  // For a disabled button, an enabled one is sought only in the same parent. The held span has no
  // other, and `cancel` is outside it.
  element('save').setAttribute('disabled', '');
  const trap = trapFocus(element('dialog'), () => element('dialog')).activate();
  trap.deactivate();
  expect(document.activeElement?.id).not.toBe('cancel');
});

it('a dialog whose button has nothing left to do gives the focus to one beside it', () => {
  document.body.innerHTML = `<div><button disabled></button><button id="add"></button><button id="delete"></button></div>
    <div id="dialog" tabindex="-1"></div>`;
  element('delete').focus();
  const trap = trapFocus(element('dialog'), () => element('dialog')).activate();
  element('delete').setAttribute('disabled', '');
  trap.deactivate();
  expect(document.activeElement).toBe(element('add'));
});

it('a dialog gives the focus back to the field of a frame, and not to the top of what that shows', () => {
  document.body.innerHTML = '<iframe></iframe><div id="dialog" tabindex="-1"></div>';
  const frame = document.querySelector('iframe')!;
  const inner = frame.contentDocument!;
  inner.body.innerHTML = '<input>';
  const field = inner.querySelector('input')!;
  field.focus();
  frame.focus();
  // The outer document names the frame as its active element whatever has the focus inside, so
  // only a call on the field itself proves the return.
  const focused = vi.spyOn(field, 'focus');
  trapFocus(element('dialog'), () => element('dialog'))
    .activate()
    .deactivate();
  expect(focused).toHaveBeenCalled();
});

it('a dialog gives the focus back to the text of an editor, whose body is the field', () => {
  document.body.innerHTML = '<iframe></iframe><div id="dialog" tabindex="-1"></div>';
  const frame = document.querySelector('iframe')!;
  const text = frame.contentDocument!.body;
  Object.defineProperty(text, 'isContentEditable', { value: true });
  frame.focus();
  const focused = vi.spyOn(text, 'focus');
  trapFocus(element('dialog'), () => element('dialog'))
    .activate()
    .deactivate();
  expect(focused).toHaveBeenCalled();
});

it('a field that gets the focus back offers no list, and has nothing selected for the next letter to replace', () => {
  document.body.innerHTML = '<input value="Typed"><div id="dialog" tabindex="-1"></div>';
  const field = document.querySelector('input')!;
  field.focus();
  // The caret stands after the five letters; a field selected as a whole would give 0 and 5
  // instead.
  field.setSelectionRange(5, 5);
  const isOffering = vi.fn(() => !isFocusReturning());
  // Added after the first focus, so it records only the return.
  field.addEventListener('focus', isOffering);
  trapFocus(element('dialog'), () => element('dialog'))
    .activate()
    .deactivate();
  expect([document.activeElement, field.selectionStart, field.selectionEnd]).toEqual([field, 5, 5]);
  expect(isOffering).toHaveReturnedWith(false);
});
