/*
 * Checks when the drop-downs offer to create an entity or a relation, and then the relation form
 * against a test platform that records its requests. The form's tests share one platform and two
 * entities loaded from it. Each goes through `show`, which empties the record, mounts a fresh form
 * and waits until its fields are filled.
 */
import { afterAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import EntityRelationView, { type RelationFormOptions } from './entity-relation-editor.view';
import '@/corvex/stores/entity.store';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { shouldHideEntityCreator } from '@/corvex/components/entity/entity-drop-downs/entities-list-helper';
import { shouldHideRelationCreator } from '@/corvex/components/entity/entity-drop-downs/entities-relations-list-helper';

it.each([
  ['ecole', true],
  ['Eco', false],
  ['HEC', true],
  ['e', true],
])('offers to create %s only when nothing has that name', (text, isHidden) => {
  // Case and accents don't count, and an alias counts as a name. "Eco" is only a part of the
  // title, so it can be created, while the single letter "e" is too short to offer.
  expect(shouldHideEntityCreator(text, [{ title: 'École', alias: ['Hec'] }])).toBe(isHidden);
});

it('offers to add a relation that there isn’t', () => {
  const hides = ['owns', 'Own', 'O'].map((text) => shouldHideRelationCreator(text, [{ label: 'Owns' }]));
  expect(hides).toEqual([true, false, true]);
});

const platform = await startPlatform();
afterAll(() => platform.close());
const source = await mainChannel.request('store:entity:getItem', { id: '41' });
const linkedEntity = await mainChannel.request('store:entity:getItemByName', { title: 'Amir Whitlock' });
const preset = { linkedEntity, label: 'works for', relationType: 'hasFor' } as const;
const saves = () => platform.sent.filter(({ method }) => method === 'POST');

async function show(options: RelationFormOptions, chosen = ['Amir Whitlock', 'works for']) {
  // Emptied in place, because `saves` reads this same array and should count the requests of the
  // current test alone.
  platform.sent.splice(0);
  document.body.innerHTML = '<div></div>';
  const view = new EntityRelationView({ model: source, ...options });
  new Region({ el: document.body.firstElementChild as HTMLElement }).show(view);
  const fields = [...view.el.querySelectorAll<HTMLInputElement>('[role="combobox"]')];
  // The drop-downs fill their fields after the view is shown; submitting earlier would find no
  // chosen entity or relation.
  await vi.waitFor(() => expect(fields.map(({ value }) => value)).toEqual(chosen));
  return { view, fields };
}

it('saves a relation once, as it is read, and is ready for the next', async () => {
  const { view, fields } = await show({ ...preset, edit: true });
  const preview = view.$('.entity-add-relation__preview').text();
  expect(preview).toMatch(/Amir Whitlock[^]*Helvarion Energy/);
  const created = vi.fn();
  ventChannel.on(Events.ENTITY_NEW_RELATION_CREATED, created);
  // The second call comes while the first is under way and has to be dropped.
  await Promise.all([view.submit(), view.submit()]);
  await vi.waitFor(() => expect(created).toHaveBeenCalledWith({ model: source }));
  expect(JSON.parse(saves()[0]!.body)).toMatchObject({
    sourceEntity: source.id,
    linkedEntity: linkedEntity.id,
    label: 'works for',
    direction: 'from',
  });
  expect(fields[0]!.value).toBe('');
  // The entity field is empty now, so this submit must stop at the validation and leave the count
  // at one.
  await view.submit();
  expect(saves()).toHaveLength(1);
});

it('changes the relation whose key it has', async () => {
  await (await show({ ...preset, edit: true, key: '33' })).view.submit();
  expect(saves()[0]!.url).toBe('/entity-relations/33');
});

it('relates no entity to itself', async () => {
  const { fields } = await show({ ...preset, linkedEntity: source }, ['Helvarion Energy', '']);
  // With the source chosen as its own counterpart, the relation field stays locked and empty.
  expect(fields[1]!.disabled).toBe(true);
});
