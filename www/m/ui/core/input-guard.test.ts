/*
 * Checks what becomes of unsaved input when the user leaves an editor or signs out, and what a
 * dropped file does to the page. Most tests put a guard on a form, change its state with
 * `noteInput`, `noteSave` or `holdFor`, then try a way out and press the buttons of the real
 * question. Guards stay registered in their module until they are destroyed, so a test that leaves
 * one at stake would make the later sign-out ask about it.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import { holdFor } from './hold';
import InputGuard, { noteInput, sendGuarded } from './input-guard';

const findQuestion = () => document.querySelector('[role="dialog"]');
/**
 * Waits for the question to open and to go again, so that a following round can't find the old
 * one.
 */
const answer = async (button: 'confirm' | 'cancel') => {
  await vi.waitFor(() => expect(findQuestion()).not.toBeNull());
  document.querySelector<HTMLElement>(`.dialog_${button} button`)!.click();
  await vi.waitFor(() => expect(findQuestion()).toBeNull());
};

/** A request whose end the test decides on. */
function waiting() {
  // The empty functions only stand in until the promise's executor, which runs at once, has put
  // the real ones in their place.
  let [agree, refuse] = [() => {}, () => {}];
  const request = new Promise<void>((resolve, reject) => ([agree, refuse] = [resolve, reject]));
  return { request, agree, refuse };
}

beforeEach(async () => {
  document.body.replaceChildren();
  await i18next.init({ lng: 'en' });
});

describe('whoever leaves an editor', () => {
  function edit() {
    const editor = document.body.appendChild(document.createElement('form'));
    const guard = new InputGuard(editor);
    guard.noteInput();
    return { editor, guard };
  }

  it('is asked, and goes on only when he gives his input up', async () => {
    const { editor, guard } = edit();
    const go = vi.fn();
    // "Cancel" has to come first: confirming releases the guard, and a further round would wait
    // for a question that never opens.
    for (const [button, hasLeft] of [
      ['cancel', false],
      ['confirm', true],
    ] as const) {
      const leaving = InputGuard.leave(editor, go);
      await answer(button);
      expect([await leaving, go.mock.calls.length > 0]).toEqual([hasLeft, hasLeft]);
    }
    // The further steps of his way out don't ask again.
    expect(guard.isAtStake()).toBe(false);
    guard.destroy();
  });

  it('isn’t asked while it is being saved, and leaves once the server has agreed', async () => {
    const { editor, guard } = edit();
    const { request, agree } = waiting();
    // Without `noteSave` the guard would still be at stake after the answer, and the question
    // would open.
    void holdFor(request, [editor]).then(() => guard.noteSave());
    const go = vi.fn();
    const leaving = InputGuard.leave(editor, go);
    // Gives a question that opens by mistake the time to show.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect([findQuestion(), go.mock.calls.length]).toEqual([null, 0]);
    agree();
    expect(await leaving).toBe(true);
    expect(go).toHaveBeenCalledOnce();
    guard.destroy();
  });

  it('stays where he reads why the save was refused', async () => {
    const { editor, guard } = edit();
    const { request, refuse } = waiting();
    const saving = holdFor(request, [editor]).catch(() => {});
    const leaving = InputGuard.leave(editor, () => {});
    refuse();
    await saving;
    expect([await leaving, guard.isAtStake(), findQuestion()]).toEqual([false, true, null]);
    guard.destroy();
  });

  it('is asked when he presses again instead of waiting', async () => {
    const { editor, guard } = edit();
    const { request, agree } = waiting();
    void holdFor(request, [editor]);
    const go = vi.fn();
    // The first try waits for the save. The second ends that wait and asks at once, so the first
    // resolves to false even though the request succeeds.
    const first = InputGuard.leave(editor, go);
    const second = InputGuard.leave(editor, go);
    await answer('confirm');
    agree();
    expect(await Promise.all([first, second])).toEqual([false, true]);
    expect(go).toHaveBeenCalledOnce();
    guard.destroy();
  });

  it('is asked for what a form within the editor holds, which has a save of its own', async () => {
    const { editor, guard } = edit();
    guard.noteSave();
    const inner = editor.appendChild(document.createElement('fieldset'));
    const own = new InputGuard(inner);
    const go = vi.fn();
    guard.leave(go);
    expect(go).toHaveBeenCalledOnce();
    // Goes to the inner guard, the nearest one around, yet the outer `leave` finds it too.
    noteInput(inner);
    guard.leave(go);
    await answer('cancel');
    expect(go).toHaveBeenCalledOnce();
    for (const one of [guard, own]) one.destroy();
  });
});

it('a sign-out waits for what stands in no editor, and doesn’t follow its refusal', async () => {
  for (const isTaken of [true, false]) {
    const request = new Promise((resolve, reject) => setTimeout(isTaken ? resolve : reject, 50));
    const sending = sendGuarded(request).catch(() => {});
    // Only "all" includes a guard without an element; "page" would pass it over.
    expect(await mainChannel.request('states:confirmLeaving', 'all')).toBe(isTaken);
    await sending;
  }
});

it('a file that is dropped beside its field doesn’t take the place of the page', () => {
  document.body.innerHTML = '<p></p><input type="file" /><textarea></textarea>';
  // `dispatchEvent` returns false when a listener has prevented the default, so false means that
  // the drop was blocked.
  const drop = (selector: string, ...types: string[]) => {
    const event = new Event('drop', { bubbles: true, cancelable: true });
    Object.assign(event, { dataTransfer: { types } });
    return document.querySelector(selector)!.dispatchEvent(event);
  };
  expect(drop('p', 'Files')).toBe(false);
  expect(drop('input', 'Files')).toBe(true);
  expect(drop('textarea', 'text/plain')).toBe(true);
  // A picture that is moved within a text
  expect(drop('p', 'text/html', 'Files')).toBe(true);
});
