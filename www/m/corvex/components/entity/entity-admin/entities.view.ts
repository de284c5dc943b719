/*
 * Lists the entities in an administration tab, with adding, editing, deletion and, for
 * administrators, maintenance of the index. Adding and editing share the wizard, which is given
 * the whole entity from the store. Its success comes back as an event on the vent channel, which
 * refreshes the page and announces the change. Deletion asks first, sends the request and then
 * brings the list and the selection up to date.
 */
import { Consts } from '@/consts';
import Entities from '@/corvex/collections/entities.coll';
import type { GridColumn } from '@/corvex/components/grid-generic/column';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import type { Command } from './admin-toolbar.view';
import { AvatarCell, CheckOrAvatarCell, hashtagsText, ScoreCellView, titleLink } from './entity-cells';
import EntityPageBase, { firstOptions, may, typeName } from './entity-page-base';
import { indexStatus, reindexEntities, updateArangoServices } from './maintenance';

/**
 * The helper is loaded with the first wizard, not with the tab.
 */
const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));

/** The tab of the entities themselves. */
export default class EntitiesView extends EntityPageBase<Entity> {
  get selectLabel() {
    return 'adminEntities';
  }

  get objectType() {
    return 'entities' as const;
  }

  get selectedText() {
    return 'main:entity.admin.text.selected-entities';
  }

  get canAdd() {
    return may([Consts.RIGHT_ADD, Consts.RIGHT_ADMIN]);
  }

  get canDelete() {
    return may([Consts.RIGHT_DELETE, Consts.RIGHT_ADMIN]);
  }

  protected createCollection() {
    return new Entities([], {
      ...firstOptions(),
      use_graphDatabase: true,
      includes: { with_detailled_list: true },
    });
  }

  /**
   * The avatar shares the cell of the check box, which is why columns adds an avatar column only
   * when there are no check boxes.
   */
  protected checkCell() {
    return CheckOrAvatarCell;
  }

  protected columns(): GridColumn<Entity>[] {
    const label = (name: string) => t(`main:entity.admin.properties.${name}`);
    return [
      ...(this.showCheckBox ? [] : [{ name: 'avatar', cell: AvatarCell }]),
      { name: 'title', label: label('title'), expand: '34%', formatter: titleLink },
      // Else the columns would move with each page.
      {
        name: 'entityType',
        label: label('type'),
        expand: '16%',
        formatter: (entity) => typeName(entity.get('entityType')),
      },
      { name: 'hashtags', label: label('hashtags'), expand: '34%', sortable: false, formatter: hashtagsText },
      { name: 'completionRate', label: label('score'), cell: ScoreCellView },
    ];
  }

  protected commands(): Command[] {
    const action = (name: string) => `main:entity.admin.actions.${name}`;
    // An empty type filter becomes undefined, so the new entity has no type instead of an empty
    // one.
    const add = () =>
      this.displayWizard(new Entity({ entityType: this.controller._currentEntityTypeFilter || undefined }));
    const menu = [
      { label: t(action('reindexer')), fn: reindexEntities },
      { label: t(action('index-status')), fn: indexStatus },
      { label: t(action('update-arango')), fn: updateArangoServices },
    ];
    // The two rights are checked separately, so a user may see both buttons, one or none.
    return [
      ...(this.canAdd ? [{ label: action('add'), icon: 'plus', run: add }] : []),
      ...(this.canAdmin ? [{ label: action('indexer'), icon: 'settings', menu }] : []),
    ];
  }

  protected editRow(model: Entity) {
    this.displayWizard(model);
  }

  protected deleteRow(model: Entity) {
    this.deleteEntity(model);
  }

  protected deleteSelection() {
    this.deleteSelectedEntities();
  }

  initialize() {
    // The base class has its own setup, which an override without this call would skip.
    super.initialize();
    // Its dialog closes with success only once an entity's settings are saved, too: a new one is there before.
    this.listenTo(ventChannel, Events.ENTITY_REFRESH_ENTITY_GRAPH, this._onEditSuccess);
  }

  displayWizard(model: Entity): void {
    // A row holds a part of its entity, and the wizard would save the rest as empty.
    const whole = model.isNew() ? model : mainChannel.request('store:entity:getItem', { id: model.id! });
    openLate(Promise.all([loadHelper(), whole]), ([helper, entity]) =>
      helper.displayEditWizard(entity),
    ).catch(console.warn);
  }

  _onEditSuccess(): void {
    // A tab that is already destroyed has no page to refresh.
    if (this.isDestroyed()) return;
    this.refreshPage();
    this.notifyListChange();
  }

  deleteEntity(model: Entity): void {
    // The title fills the name in the question, so the user sees which entity is meant.
    const values = { name: model.get('title') };
    void this.confirm('main:entity.actions.deleteTitle', 'main:entity.actions.deleteMessage', values, () =>
      this.confirmDeleteEntity(model),
    );
  }

  /**
   * By default the controller fetches the collection again after the deletion. With keepPage the
   * current page is refreshed instead and told that a record has gone.
   */
  confirmDeleteEntity(model: Entity, { keepPage = false } = {}): void {
    const answer = mainChannel.request('store:entity:delete', {
      id: model.id!,
      // Preventing the default holds back the general alert, as for a status 500. A 401 or the
      // code ARANGO_FOXX_ERROR lets it through. A response without JSON has no code, hence the
      // optional access.
      error: (_entity, { status, responseJSON }, event) => {
        // Only the general alert tells what to do about an ended session or an outdated graph service.
        if (status !== 401 && responseJSON?.code !== 'ARANGO_FOXX_ERROR') event.preventDefault();
      },
    });
    this.followDeletion(answer, 'delete-entity', () => {
      ventChannel.trigger(Events.HIDE_LOADER);
      // The deleted entity is taken out of the selection before the list is loaded again;
      // otherwise it would still count as selected and its id could go into the next group
      // deletion.
      this.fullCollection.selection(this.selectLabel).deselect(model);
      if (keepPage) this.refreshPage({ afterDeletion: true });
      else this.controller.fetchCollection();
    });
  }

  deleteSelectedEntities(): void {
    this.confirmSelection(() => this.confirmDeleteSelectedEntities());
  }

  confirmDeleteSelectedEntities(): void {
    // The whole selection goes to the store in one request, with the ids read after the
    // confirmation.
    this.followSelectionDeletion(
      mainChannel.request('store:entity:delete-multiple', { ids: this.getSelectedEntitiesIds() }),
    );
  }
}
