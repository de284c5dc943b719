/*
 * Lists the link types in a grid and offers to add, edit and delete them, by filling in the hooks
 * of EntityPageBase. The base gets the collection, the columns and the commands from here, and the
 * row hooks pass on to public methods of their own. Adding and editing open a dialog. Deleting
 * takes two steps: a question first, whose callback then sends the request on mainChannel and
 * hands its result to a follow method of the base.
 */
import EntityLinkTypes from '@/corvex/collections/entity-link-types.coll';
import type { GridColumn } from '@/corvex/components/grid-generic/column';
import type EntityLinkType from '@/corvex/models/entity-link-type.model';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import EntityPageBase, { firstOptions, typeName } from './entity-page-base';
import { EntityLinkTypeCreationDialog, EntityLinkTypeEditionDialog } from './link-type-dialogs';

/** The tab of the relations that the knowledge base allows between types of entities. */
export default class RelationsView extends EntityPageBase<EntityLinkType> {
  get selectLabel() {
    return 'adminRelationTypes';
  }

  get objectType() {
    return 'entity-link-types' as const;
  }

  get selectedText() {
    return 'main:entity.admin.relations.text.selected-RelationType';
  }

  protected createCollection() {
    // The includes come after the spread, so they replace any that firstOptions might bring. They
    // ask for linksCount, which the last column shows.
    return new EntityLinkTypes([], { ...firstOptions(), includes: { linksCount: true } });
  }

  protected columns(): GridColumn<EntityLinkType>[] {
    const label = (name: string) => t(`main:entity.admin.properties.${name}`);
    return [
      { name: 'title', label: label('linkTypeName'), expand: '30%' },
      {
        name: 'fromType',
        label: label('sourceEntity'),
        expand: '20%',
        // The row holds the stored value of the type, so it goes through typeName before it is
        // shown.
        formatter: (row) => typeName(row.get('fromType')),
      },
      {
        name: 'toType',
        label: label('destinationEntity'),
        expand: '20%',
        formatter: (row) => typeName(row.get('toType')),
      },
      { name: 'linksCount', label: label('linksCount'), numeric: true },
    ];
  }

  protected commands() {
    const add = {
      label: 'main:entity.admin.actions.add-relation-type',
      icon: 'plus',
      run: () => this.addRelationType(),
    };
    // Without canAdd the list is empty rather than holding a disabled command.
    return this.canAdd ? [add] : [];
  }

  protected editRow(model: EntityLinkType) {
    this.editRelationType(model);
  }

  protected deleteRow(model: EntityLinkType) {
    this.deleteRelationType(model);
  }

  protected deleteSelection() {
    this.deleteSelectedRelations();
  }

  addRelationType(): void {
    // The type filter is read at the moment the dialog opens, so a later change of the filter
    // doesn't reach a dialog that is already open.
    this.openDialog(
      new EntityLinkTypeCreationDialog({ entityType: this.controller._currentEntityTypeFilter }),
    );
  }

  editRelationType(model: EntityLinkType): void {
    this.openDialog(new EntityLinkTypeEditionDialog({ model }));
  }

  deleteRelationType(model: EntityLinkType): void {
    // Nothing is requested here: the deletion itself sits in the callback, and the title tells the
    // user which relation is meant.
    this.ask('delete-relation-type', { name: model.get('title') }, () =>
      this.confirmDeleteRelationType(model),
    );
  }

  confirmDeleteRelationType(model: EntityLinkType): void {
    this.followDeletion(
      mainChannel.request('store:entityLinkType:delete', { model }),
      'delete-entity-link-type',
      () => {
        // It would go with the next deletion of the selection, which the server would refuse as a whole.
        this.fullCollection.selection(this.selectLabel).deselect(model);
        this.refreshPage({ afterDeletion: true });
      },
    );
  }

  deleteSelectedRelations(): void {
    this.confirmSelection(() => this.confirmDeleteSelectedRelations());
  }

  confirmDeleteSelectedRelations(): void {
    // The ids are read when this runs, after the confirmation, and not when the question was
    // asked.
    this.followSelectionDeletion(
      mainChannel.request('store:entityLinkTypes:delete', { ids: this.getSelectedEntitiesIds() }),
    );
  }
}
