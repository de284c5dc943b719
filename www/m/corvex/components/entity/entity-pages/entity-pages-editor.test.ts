import { expect, it, vi } from 'vitest';
import Entity from '@/corvex/models/entity.model';
import { mainChannel } from '@/message-channels';
import EntityPagesEditor from './entity-pages-editor.view';

it('leaves alone what colleagues have renamed or added since the dialog opened', async () => {
  const model = Entity.findOrCreate({
    id: 41,
    dashboards: [
      { id: 1, name: 'News' },
      { id: 2, name: 'Plans' },
      { id: 3, name: 'Old' },
    ],
  });
  const editor = new EntityPagesEditor({ model });
  const [update, remove] = [vi.fn(() => Promise.resolve({})), vi.fn(() => Promise.resolve(true))];
  mainChannel.reply({ 'store:dashboard:update': update, 'store:dashboard:delete': remove } as never);
  editor.collection.get(1)!.set({ name: 'Latest news' });
  editor.collection.remove(editor.collection.get(3)!);

  model.get('dashboards').get(2)!.set({ name: 'Plans until 2030' });
  model.get('dashboards').add({ id: 4, name: 'Added by a colleague' } as never);
  expect(await editor.accept()).toBe(true);
  expect(update.mock.calls).toMatchObject([[{ model: { id: 1 }, data: { name: 'Latest news' } }]]);
  expect(remove.mock.calls).toEqual([[{ id: 3 }]]);
});
