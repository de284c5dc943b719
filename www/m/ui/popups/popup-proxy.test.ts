/*
 * Checks popupProxy in both of its forms, a menu at an anchor and a dialog, with one small view as
 * the content. The tests look at what is shown, at who hears of a choice or a press, and at what
 * is left in the body once the popup has gone.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { MenuChoice } from '@/ui/mdc-menu/mdc-menu.view';
import popupProxy from './popup-proxy';

class Content extends View {
  getDialogTitle() {
    return 'Hashtags';
  }
  template() {
    // The name "edit" is the key that the menu's selection event reports.
    return html`<p zelk-menu-focusable data-menu-item-name="edit">Edit</p>`;
  }
}

afterEach(() => document.body.replaceChildren());

const anchor = () => document.body.appendChild(document.createElement('button'));

it('shows a view in a menu, reports the choice and is gone with it', async () => {
  const view = new Content();
  const chosen = vi.fn();
  const menu = popupProxy({
    behavior: 'desktop',
    menu: { anchorElement: anchor(), contentClass: 'mine' },
    view,
  });
  menu.on(menu.strings.SELECTED_EVENT, ({ detail }: MenuChoice) => chosen(detail.key));
  expect([menu.el.className, menu.isAttached()]).toEqual(['mdc-menu mine mdc-menu--open', true]);
  view.el.querySelector('p')!.click();
  // The menu is destroyed in a microtask after the choice, and its view goes with it, so this has
  // to wait.
  await vi.waitFor(() => expect(view.isDestroyed()).toBe(true));
  expect(chosen).toHaveBeenCalledWith('edit');
  // The anchor button alone is left.
  expect(document.body.childElementCount).toBe(1);
});

it('shows it in a dialog on a phone, whose close icon asks the caller', () => {
  const view = new Content();
  // The action destroys only the view; the dialog follows because popupProxy listens to the view's
  // "destroy".
  const closeIconClickAction = vi.fn(() => void view.destroy());
  const dialog = popupProxy({
    behavior: 'mobile',
    menu: { anchorElement: anchor() },
    dialog: { isFullScreen: true, closeIconClickAction },
    view,
  });
  expect(dialog.el.querySelector('h2')!.textContent).toBe('Hashtags');
  dialog.el.querySelector<HTMLElement>('.mdc-dialog__close-icon')!.click();
  expect([closeIconClickAction.mock.calls.length, dialog.isDestroyed()]).toEqual([1, true]);
  expect(document.body.childElementCount).toBe(1);
});

it('leaves the focus where the user types, if it opens by itself', () => {
  const anchorElement = anchor();
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  const menu = popupProxy({
    behavior: 'desktop',
    menu: { anchorElement, keepsFocus: true },
    view: new Content(),
  });
  expect([menu.isOpen(), document.activeElement]).toEqual([true, field]);
  // Escape is pressed in the field, outside the menu, and must still close it without taking the
  // focus away.
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect([menu.isOpen(), document.activeElement]).toEqual([false, field]);
});
