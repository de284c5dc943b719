/*
 * Checks when saving a whole text asks the user first, and what his answer gives, by pressing the
 * buttons of the real dialog. The version last agreed to lives in the module and outlasts a test,
 * so tests that expect a question must not repeat a pair that was agreed to before.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { askToReplace, mayReplace } from './may-replace';

beforeAll(async () => {
  await i18next.init({ lng: 'en' });
  document.body.append(document.createElement('main'));
});

const question = () =>
  [...document.querySelectorAll('.dialog')].find((dialog) =>
    dialog.textContent.includes('main:unsaved-input.title-outdated'),
  );

async function press(label: string): Promise<void> {
  // The dialog's code is loaded at its first use, so the question comes later than the call; a
  // failure in here only makes `waitFor` try again.
  const dialog = await vi.waitFor(() => question() ?? expect.fail('no question'));
  const buttons = [...dialog.querySelectorAll<HTMLElement>('.dialog_footer button')];
  buttons.find(({ textContent }) => textContent.includes(`main:unsaved-input.${label}`))!.click();
}

it.each([
  ['is as it was', { text: 'A' }],
  ['has changed elsewhere', { text: 'A', other: 'B' }],
  ['holds already what is sent', { text: 'Mine' }],
  ['isn’t told', {}],
])('asks nobody when the server’s text %s', async (_case, present) => {
  // Only names that are sent count: `other` may be 'B' on the server, but this save leaves it
  // alone.
  await expect(mayReplace({ text: 'A', other: 'A' }, { text: 'Mine' }, async () => present)).resolves.toBe(
    true,
  );
  expect(question()).toBeUndefined();
});

it('asks nobody when the server doesn’t answer', async () => {
  const read = () => Promise.reject(new Error('No connection'));
  await expect(mayReplace({ text: 'A' }, { text: 'Mine' }, read)).resolves.toBe(true);
});

it.each([
  ['stay', false],
  ['replace', true],
])('lets the user decide about a text that was saved meanwhile: %s', async (label, expected) => {
  // 'stay' has to run first: it isn't remembered, while after 'replace' the same pair would be
  // answered without a dialog.
  const answer = mayReplace({ text: 'A' }, { text: 'Mine' }, async () => ({ text: 'Theirs' }));
  await press(label);
  await expect(answer).resolves.toBe(expected);
});

it('asks once about the same newer version, even if the save is refused then', async () => {
  const save = () => mayReplace({ text: 'B' }, { text: 'Mine' }, async () => ({ text: 'Newer' }));
  const first = save();
  await press('replace');
  await expect(first).resolves.toBe(true);
  // Nobody presses here: a second dialog would leave this waiting until the test times out.
  await expect(save()).resolves.toBe(true);
});

it('asks again when a colleague puts back what the user has replaced', async () => {
  const newer = { name: 'Theirs' };
  const first = askToReplace([new Opening({ name: 'D' }), newer]);
  await press('replace');
  await expect(first).resolves.toBe(true);
  // `newer` is the same, but the pair is compared as a whole, and its first half went from 'D' to
  // 'Mine'.
  const second = askToReplace([new Opening({ name: 'Mine' }), newer]);
  await press('stay');
  await expect(second).resolves.toBe(false);
});

it('offers no way back to an editor that has gone', async () => {
  // Never put into the page, so `isConnected` is false and the cancel button reads 'keep-newer'
  // instead of 'stay'.
  const gone = document.createElement('form');
  const answer = mayReplace({ text: 'C' }, { text: 'Mine' }, async () => ({ text: 'Newer' }), gone);
  await press('keep-newer');
  await expect(answer).resolves.toBe(false);
});
