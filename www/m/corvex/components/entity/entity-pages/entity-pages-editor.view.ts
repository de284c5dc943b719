import Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, Model, Opening, View, type Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { noteInput } from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import EntityPagesCardsListView from './entity-pages-cards-list.view';
import type { EntityPage } from './page-card.view';

/** The pages of an entity in a dialog, which saves what was changed when it is accepted. */
export default class EntityPagesEditor extends View<object, Entity, Collection<EntityPage>> {
  /** As the user has found or saved them: others may work on the pages, too. */
  declare private names: Map<Id, string>;
  /** The new pages, each the same one for all tries: the answer to the last one may have been lost. */
  declare private drafts: WeakMap<EntityPage, Dashboard>;
  /** Also by a try that failed later on. */
  declare private hasSaved?: boolean;

  behaviors() {
    return { AutoInstanciateUi };
  }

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
    this.listenTo(this.collection, 'add remove', () => noteInput(this.el));
    this.drafts = new WeakMap();
    this.names = new Map(this.pages().map((page) => [page.id!, page.get('name')]));
  }

  template() {
    return html`<p class="text-caption">${t('main:entity.pages.help')}</p>
      <div class="js-cards"></div>
      <button
        zelk-btn
        flat
        icon="plus"
        class="entity-pages__add"
        label="${t('main:entity.pages.add')}"
        on-click="addPage"
      ></button>`;
  }

  onRender() {
    const { collection } = this;
    this.showChildView('cards', new EntityPagesCardsListView({ collection, canEditTitle: true }));
  }

  addPage(): void {
    const page = new Model<EntityPage['attributes']>({ name: t('main:entity.pages.new') });
    this.collection.add(page);
    (this.getChildView('cards') as EntityPagesCardsListView).children.findByModel(page)?.onClickName();
  }

  /** What was saved before a failure shows at once, and isn't sent again by the next try. */
  async accept(): Promise<boolean> {
    try {
      // Nothing has been deleted yet when a new one is refused.
      await this.createPages();
      await this.saveChanges();
    } catch {
      // The store has told the user, who may try again.
      return false;
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
      ventChannel.trigger(Events.ENTITY_REFRESH_ENTITY_DASHBOARDS, { model: this.model });
    }
    this.triggerMethod(Events.VIEW_SUCCESS);
    const text = 'main:entity.configuration-dialog.flash.success';
    if (this.hasSaved) SnackBarModule().success(t(text, { title: this.model.get('title') }));
    return true;
  }

  private async saveChanges(): Promise<void> {
    for (const page of this.pages().slice()) {
      const id = page.id!;
      const opened = this.names.get(id);
      if (opened === undefined) continue;
      const name = this.collection.get(id)?.get('name').trim();
      if (name === undefined) await mainChannel.request('store:dashboard:delete', { id });
      else if (name !== opened) {
        const opening = new Opening({ name: opened });
        await mainChannel.request('store:dashboard:update', { model: page, data: { name }, opening });
        this.names.set(id, name);
      } else continue;
      this.hasSaved = true;
    }
  }

  private async createPages(): Promise<void> {
    const pages = this.pages();
    for (const copy of this.collection.filter((page) => page.isNew())) {
      const data = {
        name: copy.get('name').trim(),
        identifier: 'page_entity',
        parentId: this.model.id,
        position: Math.max(-1, ...pages.map((page) => page.get('position'))) + 1,
      };
      const model = this.drafts.get(copy) ?? new Dashboard();
      this.drafts.set(copy, model);
      const page = await mainChannel.request('store:dashboard:update', { model, data });
      pages.add(page);
      copy.set({ id: page.id });
      this.names.set(page.id!, data.name);
      this.hasSaved = true;
    }
  }

  private pages(): Collection<Dashboard> {
    return this.model.get('dashboards');
  }
}
