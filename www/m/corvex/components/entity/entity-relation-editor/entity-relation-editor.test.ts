import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import EntityRelationView from '@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view';
import Entity from '@/corvex/models/entity.model';
import entityStore from '@/corvex/stores/entity.store';
import { Events } from '@/events';
import { Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { shouldHideEntityCreator } from '../entity-drop-downs/entities-list-helper';
import { shouldHideRelationCreator } from '../entity-drop-downs/entities-relations-list-helper';

it.each([
  ['ecole', true],
  ['Eco', false],
  ['HEC', true],
  ['e', true],
])('offers to create %s only when nothing has that name', (text, isHidden) => {
  expect(shouldHideEntityCreator(text, [{ title: 'École', alias: ['Hec'] }])).toBe(isHidden);
});

it('offers to add a relation that there isn’t', () => {
  const hides = ['owns', 'Own', 'O'].map((text) => shouldHideRelationCreator(text, [{ label: 'Owns' }]));
  expect(hides).toEqual([true, false, true]);
});

const source = new Entity({ id: '1', title: 'Novalis', entityType: 'Organization' } as never);
const entities = [
  { _key: '1', title: 'Novalis', alias: [], entityType: 'Organization', avatar: '' },
  { _key: '2', title: 'Ada', alias: [], entityType: 'Person', avatar: '' },
];
const types = [
  { _key: '7', label: 'works for', fromType: 'Person', toType: 'Organization', relationType: 'hasFor' },
];

const saved = { done: (answer: () => void) => answer() };
const requests = { create: vi.fn(() => saved), update: vi.fn(() => saved) };
const asked: string[] = [];

beforeEach(() => {
  document.body.innerHTML = '<div></div>';
  asked.length = 0;
  vi.spyOn(entityStore, 'direct').mockImplementation(((_request: object, _type: string, path: string) => {
    asked.push(path);
    const id = new URLSearchParams(path.split('?')[1]).get('id');
    return Promise.resolve(path.startsWith('/entities') ? entities.filter(({ _key }) => _key === id) : types);
  }) as never);
  mainChannel
    .reply('store:entity:getItem', () => ({ done: () => {} }) as never)
    .reply('store:entity-relation:create', requests.create as never)
    .reply('store:entity-relation:update', requests.update as never);
});
afterEach(() => void vi.restoreAllMocks());

const linkedEntity = new Entity({ id: '2', title: 'Ada', entityType: 'Person' } as never);

async function show(options: object): Promise<EntityRelationView> {
  const view = new EntityRelationView({ model: source, ...options });
  new Region({ el: document.body.firstElementChild as HTMLElement }).show(view);
  await vi.waitFor(() => expect(asked.length + view.$('[role="combobox"]').length).toBeGreaterThan(1));
  await new Promise((resolve) => setTimeout(resolve));
  return view;
}

const preset = { linkedEntity, label: 'works for', relationType: 'hasFor' };

it('saves a relation as it is read, and is ready for the next', async () => {
  const view = await show({ ...preset, edit: true });
  const created = vi.fn();
  ventChannel.on(Events.ENTITY_NEW_RELATION_CREATED, created);
  view.submit();
  const [[{ model }]] = requests.create.mock.calls as unknown as [[{ model: Entity }]];
  expect(model.attributes).toMatchObject({
    sourceEntity: '1',
    linkedEntity: '2',
    label: 'works for',
    direction: 'from',
  });
  expect(created).toHaveBeenCalledWith({ model: source });
  await vi.waitFor(() => expect(view.$('[role="combobox"]').val()).toBe(''));
  view.submit();
  expect(requests.create).toHaveBeenCalledOnce();
});

it('changes the relation whose key it has', async () => {
  (await show({ ...preset, edit: true, key: '33' })).submit();
  expect(requests.update).toHaveBeenCalledOnce();
});

it('relates no entity to itself', async () => {
  const view = await show({ ...preset, linkedEntity: source });
  const relation = view.$('.configRelatedLabel [role="combobox"]');
  expect(relation.prop('disabled')).toBe(true);
});
