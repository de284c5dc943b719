import { expect, it } from 'vitest';
import { i18next } from '@/lib/i18n';
import InputGuard from './input-guard';
import { notePlace, offerPlace } from './refusals';

it('says that input is lost only to whoever has left while that was being saved', async () => {
  await i18next.init({ lng: 'en' });
  const messages: string[] = [];
  offerPlace({ element: document.body, refuse: (message) => messages.push(message) > 0 });
  for (const isSaved of [true, false]) {
    const editor = document.body.appendChild(document.createElement('form'));
    const guard = new InputGuard(editor);
    guard.noteInput();
    const tell = notePlace(document.body);
    if (isSaved) void guard.send(new Promise(() => {}));
    await Promise.resolve();
    editor.remove();
    tell({ status: 422, responseJSON: { 'hydra:description': 'Not today.' } });
    guard.destroy();
  }
  expect(messages).toEqual(['main:unsaved-input.failed\nNot today.', 'Not today.']);
});
