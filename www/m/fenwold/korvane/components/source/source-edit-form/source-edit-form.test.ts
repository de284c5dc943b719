/*
 * Checks who answers the submit request when several forms exist, and what comes back on success,
 * on errors and once no form is left.
 */
import { expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import SourceEditFormView, { SourceEditForm } from './source-edit-form.view';

const submit = () => ventChannel.request(Events.SOURCE_EDIT_SUBMIT);

it('the form that was made last answers a submit, with its server or with its errors', async () => {
  const [first, last] = [5, 7].map((serverId) => new SourceEditFormView({ serverId }).render());
  expect((await first!.onSubmit()).get('serverId')).toBe('5');
  // Destroying the older form must not take away the newer one's answer.
  first!.destroy();
  expect((await submit()).get('serverId')).toBe('7');

  const errors = { serverId: { type: 'required', message: 'Missing' } };
  vi.spyOn(SourceEditForm.prototype, 'commit').mockReturnValueOnce(errors);
  await expect(submit()).rejects.toBe(errors);
  last!.destroy();
  // Without a form there is no promise, just undefined.
  expect(submit()).toBeUndefined();
});
