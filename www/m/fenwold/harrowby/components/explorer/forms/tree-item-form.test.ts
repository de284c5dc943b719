/*
 * Submits the group and section forms against a test platform started for an admin, with the store
 * modules imported for their side effects. Both tests share the platform and the alert spy, whose
 * calls add up over the file, so their order matters.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../../platform/testing';
import Groups from '@/corvex/collections/groups.coll';
import Group from '@/corvex/models/group.model';
import '@/corvex/stores/group.store';
import '@/corvex/stores/section.store';
import { mainChannel } from '@/message-channels';
import GroupFormView from './group-edit-form.view';
import SectionEditFormView from './section-edit-form.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
const alert = vi.fn();
beforeAll(async () => {
  platform = await startPlatform('admin');
  mainChannel.on('controller:handleHTTPGlobalErrors', alert);
});
afterAll(() => platform.close());

it('a group is refused where the fault is, keeps what was typed and then joins its section', async () => {
  const sections = await mainChannel.request('store:section:getCollection');
  const section = sections.first()!;
  const model = new Group({ section });
  // A collection apart from the section's own, though with the same models; hence the later check
  // that the new group is in both.
  const groups = new Groups(section.get('groups').models);
  model.collection = groups;
  const form = new GroupFormView({ model, sectionId: section.id }).render();
  const close = vi.fn();
  Object.assign(form, { parentDialog: { close } });
  document.body.append(form.el);
  form.el.querySelector('input')!.click();

  expect(await form.onSubmit()).toBe(false);
  // One character over the limit of 100 in card-fields. The maxlength attribute restrains typing,
  // not values set by script.
  form.setValue({ name: 'Tides', summary: 'x'.repeat(101) });
  expect(await form.onSubmit()).toBe(false);
  expect(form.el.querySelector('.field-summary')!.className).toContain('has-error');
  expect(form.getValue('name')).toBe('Tides');
  // A refusal shown at its field raises no global error and leaves the dialog open.
  expect([alert.mock.calls, close.mock.calls]).toEqual([[], []]);

  form.setValue({ summary: 'Power from the moon' });
  expect(await form.onSubmit()).toBe(true);
  expect(close).toHaveBeenCalledOnce();
  const created = groups.last()!;
  expect(created.get('name')).toBe('Tides');
  expect(section.get('groups').includes(created)).toBe(true);
  // Three submits but two POSTs: one of the refused ones never left the form.
  expect(platform.sent.filter(({ method }) => method === 'POST')).toHaveLength(2);
});

it('a section takes its new name once the platform has', async () => {
  const sections = await mainChannel.request('store:section:getCollection');
  const model = sections.first()!;
  const onSuccess = vi.fn();
  const form = new SectionEditFormView({ model, onSuccess }).render();
  form.setValue({ name: 'Power' });
  // Only the next PATCH fails, so the same form succeeds at its second submit.
  await platform.fail({ path: '/sections/', method: 'PATCH', status: 500 });
  expect(await form.onSubmit()).toBe(false);
  // The model keeps its old name after the failure. The single alert belongs to this test, since
  // the first one raised none.
  expect([model.get('name'), alert.mock.calls.length, onSuccess.mock.calls]).toEqual(['Energy', 1, []]);
  expect(await form.onSubmit()).toBe(true);
  expect([model.get('name'), onSuccess.mock.calls]).toEqual(['Power', [[model.id]]]);
});
