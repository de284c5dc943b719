/*
 * Renders a small subclass of the card list viewer under different user rights and reads the
 * result from the DOM. Each call of draw writes the space rights to App.qivConfig first, because
 * the view checks them while it renders. Shelf plays an owner that can be edited and deleted, and
 * its edit method reports to a shared mock.
 */
import { expect, it, vi } from 'vitest';
import App from '@/app';
import { html } from '@/lib/html';
import { Collection, Model, View } from '@/lib/mvc';
import CardListViewerView from './card-list-viewer.view';

// Vitest hoists this above the imports, so the views get a t that returns its key, and the tests
// compare keys.
vi.mock('@/lib/i18n', () => ({ t: (key: string) => key }));

const edit = vi.fn();

class Shelf extends Model<{ name: string }> {
  onClickEdit() {
    edit(this.get('name'));
  }

  /**
   * Empty, but needed for the trash icon: a command is offered only when the model has its method.
   */
  onClickDelete() {}
}

class CardView extends View<object, Model<{ name: string }>> {
  template() {
    return html`${this.model.get('name')}`;
  }
}

class ShelfView extends CardListViewerView {
  static cardView = CardView;
  static displayAddButton = true;
}

const draw = (rights: Record<string, boolean>, model?: Shelf) => {
  App.qivConfig = { rights: { userRights: { space: rights } } };
  return new ShelfView({ model, collection: new Collection([{ id: 3, name: 'One' }]) }).render().el;
};

// Edit and delete without admin give no icons, since the commands ask for admin first. Add alone
// is enough for the add button, and admin alone brings everything.
it.each([
  [{ edit: true, delete: true }, [], false],
  [{ add: true }, [], true],
  [{ admin: true }, ['pencil', 'trash'], true],
])('offers with the rights %o the commands %o', (rights, icons, canAdd) => {
  const el = draw(rights, new Shelf({ name: 'Books' }));
  const commands = [...el.querySelectorAll('.card-list-viewer--actions i')];
  expect(commands.map(({ className }) => className)).toEqual(icons.map((icon) => `icon icon-${icon}`));
  expect(el.querySelector('.add-item-button') !== null).toBe(canAdd);
});

it('shows its cards under its name, and says when there are none', () => {
  const model = new Shelf({ name: 'Books' });
  const el = draw({ admin: true }, model);
  const item = el.querySelector<HTMLElement>('.card-list_item')!;
  expect([item.dataset.id, item.textContent]).toEqual(['3', 'One']);
  el.querySelector<HTMLElement>('.card-list-viewer--actions button')!.click();
  expect(edit).toHaveBeenCalledWith('Books');
  // No render follows: the title changes through the change:name event.
  model.set({ name: 'Papers' });
  expect(el.querySelector('h2')!.textContent).toBe('Papers');

  // Without a model the title falls back to the general text.
  const empty = new ShelfView({ collection: new Collection() }).render().el;
  expect(empty.querySelector('h2')!.textContent).toBe('harrowby:navbar.my-topics');
  expect(empty.querySelector('.explorer-empty')!.textContent).toBe('harrowby:explorer.empty-list');
});
