import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Model, View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import EntityPagesCardsListView from './entity-pages-cards-list.view';
import type { EntityPage } from './page-card.view';

/** The pages of an entity in a dialog, which saves what was changed when it is accepted. */
export default class EntityPagesEditor extends View<object, Entity, Collection<EntityPage>> {
  regions() {
    return { cards: '.js-cards' };
  }

  initialize() {
    const copies = this.pages().map((page) => {
      const { name, widgets, entityType } = page.attributes as Dashboard['attributes'] & {
        entityType?: string;
      };
      return new Model({ id: page.id, name, widgets, entityType });
    });
    this.collection = new Collection(copies as EntityPage[]);
  }

  template() {
    return html`<p class="text-caption">${t('main:entity.pages.help')}</p>
      <div class="js-cards"></div>`;
  }

  onRender() {
    const { collection } = this;
    this.showChildView('cards', new EntityPagesCardsListView({ collection, canEditTitle: true }));
  }

  async accept(): Promise<void> {
    for (const page of this.pages().slice()) {
      const copy = this.collection.get(page.id!);
      const name = copy?.get('name').trim();
      if (!copy) await mainChannel.request('store:dashboard:delete', { id: page.id! });
      else if (name && name !== page.get('name')) {
        await mainChannel.request('store:dashboard:update', { model: page, data: { name } });
      }
    }
    ventChannel.trigger(Events.HIDE_LOADER);
    ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_DASHBOARDS, { model: this.model });
    this.triggerMethod(Events.VIEW_SUCCESS);
  }

  private pages(): Collection<Dashboard> {
    return this.model.get('dashboards');
  }
}
