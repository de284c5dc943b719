import { Consts } from '@/consts';
import type { EntityFilters } from '@/corvex/collections/entities.coll';
import CheckAvatarCell from '@/corvex/components/grid-generic/cells/check-avatar-cell.view';
import HeaderCheckCell from '@/corvex/components/grid-generic/cells/header-check-cell.view';
import InlineActionCell from '@/corvex/components/grid-generic/cells/inline-action-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import { bringTicksBack } from '@/corvex/helpers/classic-place';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type { EntityType } from '@/corvex/models/entity.model';
import type { StorePromise } from '@/corvex/stores/store';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { htmlText } from '@/lib/html';
import { t, type TextValues } from '@/lib/i18n';
import { Collection, MnObject, type Id, type PageableCollection, type PageState } from '@/lib/mvc';
import { gridListChannel, mainChannel, ventChannel } from '@/message-channels';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import confirmed from '@/ui/Dialog/confirmed';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { holdFor } from '@/ui/core/hold';
import AdminToolbar, { type Command } from './admin-toolbar.view';
import type EntityAdminPage from './entity-admin-page.view';
import type RecordDialog from './record-dialog.view';
import type { StoredRecord } from './record-dialog.view';
import TypesMenuView, { type ObjectType } from './types-menu.view';
import { notePlace } from '@/ui/core/refusals';

type Filters = Pick<EntityFilters, 'entityType' | 'entityCategory'> & { query?: string };
type Right = Parameters<typeof checkUserRight>[1];

export const PAGE_SIZE = 20;

/** What the lists of all tabs begin with. */
export const firstOptions = () => ({
  mode: 'server' as const,
  state: { pageSize: PAGE_SIZE },
  filters: { query: '' },
});

export const may = (right: Right) => checkUserRight(Consts.MODULE_ONTO, right);

export const typeName = (type: EntityType | '') => type && t(`main:entity.entity-types.${type}`);

/** One tab of the administration: its list by pages, with the tree, the toolbar and the grid that show it. */
export default abstract class EntityPageBase<M extends StoredRecord> extends MnObject<{
  controller: EntityAdminPage;
  /** The node of the tree that is chosen at first. */
  node?: string;
  /** How the rows are searched and ordered at first. */
  query?: string;
  order?: Partial<PageState>;
}> {
  declare collection: PageableCollection<M, { filters: EntityFilters }>;
  /** Every record that the tab has loaded, so that the selection outlasts pages and filters. */
  declare fullCollection: Collection<M>;
  declare toolbar: AdminToolbar;
  declare typesTreeView: TypesMenuView;
  declare private grid: GenericGrid<M>;

  abstract get selectLabel(): string;
  abstract get objectType(): ObjectType;
  /** The key of the text before the number of selected records. */
  abstract get selectedText(): string;
  protected abstract createCollection(): this['collection'];
  protected abstract columns(): GridColumn<M>[];
  protected abstract commands(): Command[];
  protected abstract editRow(model: M): void;
  protected abstract deleteRow(model: M): void;
  protected abstract deleteSelection(): void;

  get mainColumnName(): string {
    return 'title';
  }

  /** How many records are selected under the tab's label, on all pages. */
  get selectLabelLength(): number {
    return this.fullCollection.selection(this.selectLabel).length;
  }

  get canAdmin(): boolean {
    return may(Consts.RIGHT_ADMIN);
  }

  get canAdd(): boolean {
    return this.canAdmin;
  }

  get canDelete(): boolean {
    return this.canAdmin;
  }

  get showCheckBox(): boolean {
    return this.canDelete;
  }

  get controller(): EntityAdminPage {
    return this.options.controller;
  }

  initialize() {
    const { selectLabel } = this;
    const { query = '', order } = this.options;
    const collection = (this.collection = this.createCollection());
    Object.assign(collection.state, order);
    this.setFilters({ query });
    this.fullCollection = new Collection<M>();
    this.own(bringTicksBack(this.fullCollection, selectLabel));
    this.typesTreeView = new TypesMenuView({ objectType: this.objectType, chosen: this.options.node });
    this.toolbar = new AdminToolbar({
      commands: this.commands(),
      selectedText: this.selectedText,
      canDelete: this.canDelete,
      searched: query,
    });
    this.grid = new GenericGrid({
      collection,
      className: 'dense',
      label: t('main:entity.admin.title'),
      columns: [
        ...this.checkColumn(),
        ...this.columns().map((column) => ({ sortType: 'toggle' as const, ...column })),
        this.actionColumn(),
      ],
    });

    this.listenTo(collection, 'update reset', () => this.fullCollection.add(collection.models));
    this.listenTo(collection, 'sync', () => {
      this.tellCount();
      this.showSelection();
    });
    // Whoever was told that a record is gone doesn't find it in the list again.
    this.listenTo(mainChannel, 'store:missing', () => this.refreshPage());
    const changes = ['all', 'some', 'none'].map((state) => `select:${state}:${selectLabel}`);
    this.listenTo(this.fullCollection, changes.join(' '), this.showSelection);
    this.listenTo(this.toolbar, {
      search: this._onGridSearchChange,
      deselect: this.deselectAll,
      delete: this.deleteSelection,
    });
    this.listenTo(gridListChannel, {
      [`contextMenu:edit:${this.cid}`]: (row: M) => this.editRow(row),
      [`contextMenu:delete:${this.cid}`]: this.deleteRow,
    });
  }

  onBeforeDestroy() {
    // Records live as long as the page, and would keep the list.
    this.collection.reset([], { silent: true });
  }

  getCollection(): this['collection'] {
    return this.collection;
  }

  getFullCollection(): Collection<M> {
    return this.fullCollection;
  }

  getGrid(): GenericGrid<M> {
    this.tellCount();
    return this.grid;
  }

  showToolbarSelected(): void {
    this.toolbar.showSelected(this.selectLabelLength);
  }

  showToolbarUnselected(): void {
    this.toolbar.showSelected(0);
  }

  initDefaultSort(): void {
    const { sortKey, order } = this.collection.state;
    this.grid.markSorted(sortKey ?? this.mainColumnName, order);
  }

  setFilters(changes: Filters): void {
    const { options } = this.collection;
    options.filters = { ...options.filters, ...changes };
  }

  deselectAll(): void {
    this.fullCollection.selection(this.selectLabel).deselectAll();
  }

  getSelectedEntitiesIds(): Id[] {
    return this.fullCollection.selection(this.selectLabel).models.map(({ id }) => id!);
  }

  _onGridSearchChange(text: string): void {
    this.controller.setQuery(text);
    this.controller.fetchCollection();
  }

  /** The cell that holds a row's check box. */
  protected checkCell(): typeof CheckAvatarCell<M> {
    return CheckAvatarCell;
  }

  /** Reads the shown page again; the one before it, when nothing is left of it. */
  protected refreshPage({ afterDeletion = false } = {}): void {
    const { collection } = this;
    const isEmptied = afterDeletion && collection.length <= 1;
    void collection.getPage(collection.state.currentPage - (isEmptied ? 1 : 0));
  }

  /** Tells the tree that its numbers have changed. */
  protected notifyListChange(): void {
    gridListChannel.trigger('list:change', { entityType: this.controller._currentEntityTypeFilter });
  }

  /** The values of the message may hold anything that people typed. */
  protected async confirm(
    title: string,
    message: string,
    values: TextValues,
    onOk: () => void,
  ): Promise<void> {
    if (await confirmed({ title: t(title), message: htmlText(message, values) })) onOk();
  }

  /** Confirms by the title and the message of one of the administration's questions. */
  protected ask(question: string, values: TextValues, onOk: () => void): void {
    const text = (part: string) => `main:entity.admin.text.${question}-${part}`;
    void this.confirm(text('title'), text('message'), values, onOk);
  }

  protected confirmSelection(onOk: () => void, question = 'delete-multiple-confirmation'): void {
    this.ask(question, { count: this.selectLabelLength }, onOk);
  }

  /** Tells how a deletion ended; `flash` is the beginning of the keys of its two messages. */
  protected followDeletion(
    answer: StorePromise<unknown> | undefined,
    flash: string,
    update: () => void,
  ): void {
    if (!answer) return;
    const tell = notePlace();
    whileLoading(holdFor(answer, [this.toolbar.el, this.grid.el])).catch(() => {});
    void answer
      .fail((_object, response) => void tell(response, t(`main:entity.admin.flash.${flash}-error`)))
      .done(() => {
        SnackBarModule().success(t(`main:entity.admin.flash.${flash}-success`));
        if (this.isDestroyed()) return;
        update();
        this.notifyListChange();
      });
  }

  protected followSelectionDeletion(answer: StorePromise<unknown> | undefined): void {
    this.followDeletion(answer, 'delete-entities', () => {
      this.deselectAll();
      this.controller.fetchCollection();
    });
  }

  /** Opens a dialog that creates or changes a record. */
  protected openDialog(view: RecordDialog<M>): void {
    const remove = () => DialogManager().removeDialog(view);
    this.own(remove, 'dialog');
    this.listenTo(view, Events.VIEW_CANCEL, remove);
    this.listenTo(view, 'success', ({ isNew }: { isNew: boolean }) => {
      remove();
      this.refreshPage();
      if (isNew) this.notifyListChange();
    });
    DialogManager().addDialog(view);
    view.open();
  }

  private showSelection(): void {
    const isSelecting = this.selectLabelLength > 0;
    // The table itself knows of the rows of its page only.
    this.grid.el.parentElement?.classList.toggle('table--selecting', isSelecting);
    if (isSelecting) this.showToolbarSelected();
    else this.showToolbarUnselected();
  }

  private tellCount(): void {
    const { totalRecords } = this.collection.state;
    if (totalRecords !== null) ventChannel.trigger('entities:count', totalRecords);
  }

  private checkColumn(): GridColumn<M>[] {
    const { selectLabel } = this;
    if (!this.showCheckBox) return [];
    const CheckCell = this.checkCell();
    const cell = class extends CheckCell {
      static selectLabel = selectLabel;
    };
    const headerCell = class extends HeaderCheckCell {
      static selectLabel = selectLabel;
    };
    return [{ name: 'entity-check', cell, headerCell }];
  }

  private actionColumn(): GridColumn<M> {
    const action = (name: 'edit' | 'delete', iconName: string, right: Right) => ({
      action: `${name}:${this.cid}`,
      label: t(`main:common.${name}`),
      iconName,
      permission: may(right),
    });
    const actions = [
      action('edit', 'pencil', Consts.RIGHT_EDIT),
      action('delete', 'trash', Consts.RIGHT_DELETE),
    ];
    return { name: 'actions', cell: InlineActionCell, showOnHover: true, actions };
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** How many records the shown tab of the administration has, within its filters. */
    'entities:count'(count: number): void;
  }
}

declare module '@/message-channels' {
  interface GridListNotifications {
    /** Something of the knowledge base was created or deleted, while the list showed this type. */
    'list:change'(change: { entityType?: EntityType | '' }): void;
  }
}
