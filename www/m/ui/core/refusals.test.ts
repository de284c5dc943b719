/*
 * Checks in which words a refusal is told, and which presses are dropped when something has
 * opened, gone or changed under the user's finger. The tests press with made-up events around
 * `dropSecondTap` and `holdFor`, and compare what still arrives.
 */
import { expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import InputGuard from './input-guard';
import { holdFor } from './hold';
import { dropSecondTap, notePlace, offerPlace } from './refusals';

it('says that input is lost only to whoever has left while that was being saved', async () => {
  await i18next.init({ lng: 'en' });
  const messages: string[] = [];
  // `push` answers the new length, so this is true: the text counts as shown, and no separate
  // message is opened.
  offerPlace({ element: document.body, refuse: (message) => messages.push(message) > 0 });
  // Saved and removed, saved and hidden, removed without a save: only the first two are expected
  // to be called lost.
  for (const [isSaved, isKept] of [[true], [true, true], [false]]) {
    const editor = document.body.appendChild(document.createElement('form'));
    const guard = new InputGuard(editor);
    guard.noteInput();
    const tell = notePlace(document.body);
    // It never settles, so the save is still under way when the refusal comes.
    if (isSaved) void guard.send(new Promise(() => {}));
    await Promise.resolve();
    // The page may keep the former document, hidden behind the open one.
    if (isKept) editor.checkVisibility = () => false;
    else editor.remove();
    tell({ status: 422, responseJSON: { 'hydra:description': 'Not today.' } });
    guard.destroy();
  }
  const lost = 'main:unsaved-input.failed\nNot today.';
  expect(messages).toEqual([lost, lost, 'Not today.']);
});

it('keeps the second of two taps on one spot from what has opened between them, and no other press', () => {
  vi.useFakeTimers();
  const heard: string[] = [];
  document.body.addEventListener('click', (event) => void heard.push(`${event.clientX} ${event.detail}`));
  const press = (clientX: number, detail = 1) =>
    document.body.dispatchEvent(new MouseEvent('click', { clientX, detail, bubbles: true }));
  const touch = (pointerType: string) =>
    window.dispatchEvent(Object.assign(new MouseEvent('pointerdown', { clientX: 50 }), { pointerType }));

  touch('mouse');
  dropSecondTap();
  press(50);
  // The second click of a double click has `detail` 2. The taps below have 1, and there 55 is
  // dropped for lying near 50, while 200 is not.
  press(50, 2);
  const second = new MouseEvent('mousedown', { clientX: 50, detail: 2, bubbles: true, cancelable: true });
  expect(document.body.dispatchEvent(second), 'it takes the focus').toBe(false);
  touch('touch');
  dropSecondTap();
  press(55);
  press(200);
  press(54);
  // `detail` 0 is a click without a pointer, as from the keyboard: it isn't dropped.
  press(50, 0);
  vi.runAllTimers();
  press(55);
  const close = dropSecondTap();
  press(56);
  // Ends the dropping at once, without waiting for a timer.
  close();
  press(57);
  expect(heard).toEqual(['50 1', '200 1', '54 1', '50 0', '55 1', '57 1']);
  vi.useRealTimers();
});

it('keeps the second press of a double click from the row that follows a deleted one', async () => {
  const heard: string[] = [];
  const rows = ['first', 'next'].map((name) => {
    const button = document.body.appendChild(document.createElement('button'));
    button.addEventListener('click', ({ detail }) => void heard.push(`${name} ${detail}`));
    return button;
  });
  const press = (row: HTMLElement, detail: number) => {
    row.dispatchEvent(
      Object.assign(new MouseEvent('pointerdown', { bubbles: true }), { pointerType: 'mouse' }),
    );
    row.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  };
  press(rows[0]!, 1);
  await holdFor(Promise.resolve(), [rows[0]!]);
  // The first row is still there, so second clicks get through on both rows. Further down, where
  // it has been removed, the one with `detail` 2 is dropped.
  press(rows[0]!, 2);
  press(rows[1]!, 2);
  press(rows[0]!, 1);
  await holdFor(Promise.resolve(), [rows[0]!]);
  rows[0]!.remove();
  press(rows[1]!, 2);
  press(rows[1]!, 1);
  expect(heard).toEqual(['first 1', 'first 2', 'next 2', 'first 1', 'next 1']);

  // Whoever presses on while the server is at work doesn't mean what comes next, until he pauses.
  vi.useFakeTimers();
  const held = document.body.appendChild(document.createElement('button'));
  press(held, 1);
  const request = holdFor(Promise.resolve(), [held]);
  press(held, 1);
  await request;
  held.remove();
  heard.length = 0;
  // Presses at 0, 1000, 2000 and 3400 ms: the first three are dropped, as none follows a long
  // enough pause. Only the last, after 1400 ms, is heard.
  for (const pause of [1000, 1000, 1400, 0]) {
    press(rows[1]!, 1);
    await vi.advanceTimersByTimeAsync(pause);
  }
  expect(heard).toEqual(['next 1']);

  // Nor does he mean to take back what he has switched. What was refused can be tried again.
  const toggle = document.body.appendChild(document.createElement('button'));
  toggle.textContent = 'Follow';
  const pressed = vi.fn();
  toggle.addEventListener('click', pressed);
  // With 'Follow' the label stays, as after a refusal, so the first and the last press count. With
  // 'Unfollow' it changes, and the last is dropped: 2 + 1 = 3.
  for (const outcome of ['Follow', 'Unfollow']) {
    press(toggle, 1);
    const following = holdFor(Promise.resolve(), [toggle]);
    press(toggle, 1);
    await following;
    toggle.textContent = outcome;
    press(toggle, 1);
    await vi.runAllTimersAsync();
  }
  vi.useRealTimers();
  expect(pressed).toHaveBeenCalledTimes(3);
});
