/*
 * Lists the custom fields in an administration tab and lets users add, edit and delete them. The
 * base class drives the grid and the toolbar and calls the protected methods here, which pass on
 * to public ones. Adding and editing open a dialog. Deleting asks first, and both the single row
 * and the selection then end in the same store request.
 */
import CustomFields from '@/corvex/collections/custom-fields.coll';
import type { GridColumn } from '@/corvex/components/grid-generic/column';
import type CustomField from '@/corvex/models/custom-field.model';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { EntityCustomFieldCreationDialog, EntityCustomFieldEditionDialog } from './custom-field-dialogs';
import EntityPageBase, { firstOptions, typeName } from './entity-page-base';

/**
 * An empty value is returned as it is, so no key without an ending is looked up. For 'unitsLabel'
 * and 'percent' the key is main:entity.customfields.unitsLabel.percent.
 */
const nameOf = (group: string, value: string) => value && t(`main:entity.customfields.${group}.${value}`);

/** The tab of the fields that administrators add to the entities of a type. */
export default class CustomFieldsView extends EntityPageBase<CustomField> {
  get selectLabel() {
    return 'adminCustomFields';
  }

  get objectType() {
    return 'custom-fields' as const;
  }

  get selectedText() {
    return 'main:entity.admin.custom-fields.text.selected-custom-fields';
  }

  get mainColumnName() {
    return 'label';
  }

  protected createCollection() {
    // The count of entities is requested with the list because the last column shows it.
    return new CustomFields([], { ...firstOptions(), includes: { entitiesCount: true } });
  }

  protected columns(): GridColumn<CustomField>[] {
    // One word serves as both the attribute's name and the end of its translation key, so a new
    // column needs a text under that name.
    const named = (name: string) => ({
      name,
      label: t(`main:entity.admin.custom-fields.properties.${name}`),
    });
    return [
      { ...named('label'), expand: '30%' },
      {
        ...named('customFieldType'),
        formatter: (row) => nameOf('customFieldType', row.get('customFieldType')),
      },
      { ...named('unit'), formatter: (row) => nameOf('unitsLabel', row.get('unit')) },
      { ...named('entityType'), formatter: (row) => typeName(row.get('entityType')) },
      { ...named('entitiesCount'), numeric: true },
    ];
  }

  /**
   * Without the right to add, the list is empty and the toolbar holds no command buttons.
   */
  protected commands() {
    const add = {
      label: 'main:entity.admin.custom-fields.actions.add',
      icon: 'plus',
      run: () => this.addCustomField(),
    };
    return this.canAdd ? [add] : [];
  }

  protected editRow(model: CustomField) {
    this.editCustomField(model);
  }

  protected deleteRow(model: CustomField) {
    this.deleteCustomField(model);
  }

  protected deleteSelection() {
    this.deleteSelectedCustomFields();
  }

  addCustomField(): void {
    // The type the list is filtered by goes along, so the new field starts with that type.
    this.openDialog(
      new EntityCustomFieldCreationDialog({ entityType: this.controller._currentEntityTypeFilter }),
    );
  }

  editCustomField(model: CustomField): void {
    this.openDialog(new EntityCustomFieldEditionDialog({ model }));
  }

  deleteCustomField(model: CustomField): void {
    // The label is passed for the question's text, and nothing is deleted until the callback runs.
    this.ask('delete-customField', { name: model.get('label') }, () => this.confirmDeleteCustomField(model));
  }

  confirmDeleteCustomField(model: CustomField): void {
    // A single field goes as a list of one, so the store needs no separate request for it.
    this.deleteFields([model.id!]);
  }

  deleteSelectedCustomFields(): void {
    this.confirmSelection(
      () => this.confirmDeleteSelectedCustomField(),
      'delete-multiple-customField-confirmation',
    );
  }

  confirmDeleteSelectedCustomField(): void {
    // The ids are read in the confirmed step, not when the question is put.
    this.deleteFields(this.getSelectedEntitiesIds());
  }

  private deleteFields(ids: Id[]): void {
    this.followSelectionDeletion(mainChannel.request('store:entity:deleteMultipleCustomFieldsMeta', { ids }));
  }
}
