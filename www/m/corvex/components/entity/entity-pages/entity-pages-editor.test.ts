/*
 * Checks the pages editor against a stubbed store and in a real document. The first test changes
 * the editor's copies and the entity's own pages separately, then looks at which requests `accept`
 * sends. The second empties a name and follows the problem message until a new name is typed.
 */
import { expect, it, vi } from 'vitest';
import Entity from '@/corvex/models/entity.model';
import { i18next } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import DialogLife from '@/ui/core/dialog-life';
import { takeTyped } from '@/ui/core/typed-parts';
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
  // The editor copies the pages and notes their names here, so the colleagues' changes below come
  // after its snapshot.
  const editor = new EntityPagesEditor({ model });
  const [update, remove] = [vi.fn(() => Promise.resolve({})), vi.fn(() => Promise.resolve(true))];
  mainChannel.reply({ 'store:dashboard:update': update, 'store:dashboard:delete': remove } as never);
  editor.collection.get(1)!.set({ name: 'Latest news' });
  editor.collection.remove(editor.collection.get(3)!);

  model.get('dashboards').get(2)!.set({ name: 'Plans until 2030' });
  model.get('dashboards').add({ id: 4, name: 'Added by a colleague' } as never);
  expect(await editor.accept()).toBe(true);
  // Page 2 still has the name 'Plans' in the editor, as when it opened, so nothing is sent for it.
  // Page 4 isn't in the snapshot and is skipped, too.
  expect(update.mock.calls).toMatchObject([[{ model: { id: 1 }, data: { name: 'Latest news' } }]]);
  expect(remove.mock.calls).toEqual([[{ id: 3 }]]);
});

it('tells whoever empties a name that it is needed, until he types one', async () => {
  await i18next.init({ lng: 'en' });
  const model = Entity.findOrCreate({ id: 42, dashboards: [{ id: 5, name: 'News' }] });
  const editor = new EntityPagesEditor({ model });
  document.body.append(editor.render().el);
  const life = new DialogLife(editor.el, () => true);
  const part = <E extends HTMLElement>(selector: string) => editor.el.querySelector<E>(selector)!;
  const input = part<HTMLInputElement>('.js-input');
  part('.js-name').click();
  // A lone space counts as empty.
  input.value = ' ';
  input.blur();
  expect([await takeTyped(editor.el), input.hidden]).toEqual([false, false]);
  expect(part('.dialog-problem').previousElementSibling).toBe(input);

  input.value = 'Latest';
  input.dispatchEvent(new Event('input'));
  input.focus();
  input.blur();
  // With a name typed, the message is gone, nothing is left to wait for and the input hides again.
  expect([part('.dialog-problem'), takeTyped(editor.el), input.hidden]).toEqual([null, undefined, true]);
  life.end();
});
