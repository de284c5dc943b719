/*
 * Drives dialogs in a DOM with fake timers: focus and scroll lock, the ways to close, the standard
 * buttons, the memory of a floating window, and the `dialog` popup. `show` adds and opens a `Form`
 * and records the actions with which it closes; `press` sends keys, by default to the focused
 * element. Closing takes effect in two steps, so tests can look at `isOpen` right away but advance
 * the clock by `CLOSING` before they look at the closed event or at what is left in the page.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import DialogManager from './mdc-dialog.manager';
import MDCDialog, { type DialogClosing, type MDCDialogOptions } from './mdc-dialog.view';
import dialog from '@/ui/popups/dialog';

/**
 * Shared by the forms and not cleared here between tests, so the exact list of calls expected
 * below holds as long as one test alone presses these buttons.
 */
const pressed = vi.fn<(button: string) => void>();

class Form extends MDCDialog {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<h2 class="mdc-dialog__title">Title</h2>
      <div class="mdc-dialog__content"><input /></div>`;
  }

  accept() {
    pressed('accept');
  }

  back() {
    pressed('back');
  }
}

/**
 * 30 ms longer than the dialog's own 220, so that its last event and its destruction have
 * happened.
 */
const CLOSING = 250;
const all = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector));
/**
 * Returns what `dispatchEvent` does: false once a listener has prevented the key's default, true
 * when nobody did.
 */
const press = (key: string, target: Element = document.activeElement!) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));

function show(options?: MDCDialogOptions) {
  const view = new Form(options);
  const closed: (string | undefined)[] = [];
  view.on(view.strings.CLOSED_EVENT, ({ detail }: DialogClosing) => closed.push(detail.action));
  DialogManager().addDialog(view);
  // The second call has to change nothing: another wrapper or scroll lock would stay behind and
  // fail the checks that the page is as before.
  DialogManager().addDialog(view);
  view.open();
  return { view, closed, scrim: view.el.querySelector<HTMLElement>('.mdc-dialog__scrim') };
}

beforeEach(async () => {
  await i18next.init({ lng: 'en' });
  vi.useFakeTimers();
  document.body.innerHTML = '<button id="opener"></button>';
  document.getElementById('opener')!.focus();
});
afterEach(() => vi.useRealTimers());

it('takes the focus, keeps the page still, and leaves nothing behind, however it goes', () => {
  const lower = show();
  const upper = show();
  expect(document.activeElement).toBe(upper.view.el);
  expect(document.body.className).toBe('zelk-body--force-scrollbar zelk-body--prevent-scroll');
  press('Escape');
  expect([lower.view.isOpen(), upper.view.isOpen()]).toEqual([true, false]);
  vi.advanceTimersByTime(CLOSING);
  expect(upper.closed).toEqual(['close']);
  // The lower dialog still holds its own lock, so the page stays still until that one goes too.
  expect(document.body.className).not.toBe('');
  expect(document.activeElement).toBe(lower.view.el);

  // Taking it away skips `close`, so the closed event never comes, yet focus and scroll lock must
  // be given back all the same.
  DialogManager().removeDialog(lower.view);
  expect(lower.closed).toEqual([]);
  expect(document.activeElement).toBe(document.getElementById('opener'));
  expect(document.body.className).toBe('');
  expect(all('body > *')).toHaveLength(1);
  expect(press('Escape')).toBe(true);
});

it.each<[MDCDialogOptions, boolean, boolean]>([
  [{}, true, true],
  [{ persistent: true }, false, false],
  [{ noEscDismiss: true }, false, true],
  [{ noBackdropDismiss: true }, true, false],
])('with %o closes by Escape: %s, by the backdrop: %s, and shakes otherwise', (options, escape, backdrop) => {
  for (const [refuse, closes] of [
    [() => press('Escape'), escape],
    [(scrim: HTMLElement) => scrim.click(), backdrop],
  ] as const) {
    const { view, scrim } = show(options);
    refuse(scrim!);
    expect(view.isOpen()).toBe(!closes);
    expect(view.getContainerElement().hasClass('q-animate--scale')).toBe(!closes);
    vi.advanceTimersByTime(CLOSING);
    expect(view.getContainerElement().hasClass('q-animate--scale')).toBe(false);
    DialogManager().removeDialog(view);
  }
});

it('makes the standard buttons and the close icon once, and Enter presses the main one', () => {
  const { view, closed } = show({
    createAcceptCancelActions: true,
    customActionButton: { label: 'Back', callback: 'back' },
    closeIconClickAction: '',
  });
  // Rendering again must not double what the dialog adds: one container, surface, scrim and close
  // icon make the four matches below.
  view.render();
  const buttons = all('.mdc-dialog__actions button');
  expect(buttons.map((button) => button.textContent.trim())).toEqual([
    'Back',
    'main:dialog.cancel',
    'main:dialog.confirm',
  ]);
  const parts = '.mdc-dialog__container, .mdc-dialog__surface, .mdc-dialog__scrim, .mdc-dialog__close-icon';
  expect(all(parts)).toHaveLength(4);
  buttons[0]!.click();
  // Enter in the field reaches the default button, whose `accept` is recorded; neither this nor
  // `Back` closes the dialog.
  press('Enter', view.el.querySelector('input')!);
  expect(pressed.mock.calls).toEqual([['back'], ['accept']]);
  all('.mdc-dialog__close-icon')[0]!.click();
  expect(view.isOpen()).toBe(true);
  buttons[1]!.click();
  vi.advanceTimersByTime(CLOSING);
  expect(closed).toEqual(['close']);
});

it('puts a floating window back to where it was dragged, at its size, and survives a broken memory', () => {
  HTMLElement.prototype.setPointerCapture = vi.fn();
  const drag = (element: HTMLElement, x: number, y: number) => {
    for (const [type, clientX, clientY] of [['pointerdown', 0, 0] as const, ['pointermove', x, y] as const]) {
      element.dispatchEvent(new MouseEvent(type, { clientX, clientY, bubbles: true, cancelable: true }));
    }
    element.dispatchEvent(new MouseEvent('pointerup'));
  };
  const options = { floatingWindow: true, storeWindowPosition: 'list' };
  // Text that `JSON.parse` rejects: the window has to open as if nothing were stored.
  localStorage.setItem('list.position', '{oops');
  const first = show(options).view;
  const container = first.getContainerElement()[0]!;
  container.getBoundingClientRect = () =>
    ({ left: parseFloat(container.style.left), top: parseFloat(container.style.top) }) as DOMRect;
  drag(first.el.querySelector('.mdc-dialog__title')!, 40, 30);
  drag(first.el.querySelector('.resize-handle--corner')!, 400, 10);
  first.close();
  vi.advanceTimersByTime(CLOSING);

  const { style, firstElementChild } = show(options).view.getContainerElement()[0]!;
  expect([style.left, style.top]).toEqual(['40px', '30px']);
  // The drag by 400 and 10 gives a width of 400, while the height of 10 is raised to the smallest
  // allowed, 300.
  expect((firstElementChild as HTMLElement).style.cssText).toBe('width: 400px; height: 300px;');
});

it('asks and reports the answer, and shows markup without what could run', () => {
  const answers: string[] = [];
  const callbacks = {
    onOk: () => answers.push('ok'),
    onCancel: () => answers.push('cancel'),
    onDismiss: () => answers.push('dismiss'),
  };
  dialog({ title: '<b>', message: '<i>', messageHtml: '<u onclick="x">a</u>', cancel: true, ...callbacks });
  expect(all('.mdc-dialog__content').map((content) => content.innerHTML)).toEqual(['&lt;i&gt;', '<u>a</u>']);
  all('[data-mdc-dialog-action=ok]')[0]!.click();
  vi.advanceTimersByTime(CLOSING);
  dialog({ title: 'Report', ...callbacks });
  expect(all('.mdc-dialog__actions button')).toHaveLength(1);
  press('Escape');
  vi.advanceTimersByTime(CLOSING);
  // Both dialogs report an answer and then the dismissal: the button gives ok and dismiss, Escape
  // gives cancel and dismiss.
  expect(answers).toEqual(['ok', 'dismiss', 'cancel', 'dismiss']);
});
