/*
 * Supplies the dialogs that create and rename a relation type. RecordDialog builds the form from
 * schema(), validates it and calls save(), which hands the values to the store over mainChannel
 * and returns its promise, on which the success message or the error depends.
 */
import EntityLinkType from '@/corvex/models/entity-link-type.model';
import { mainChannel } from '@/message-channels';
import type { Values } from '@/ui/form/form.view';
import RecordDialog, { textField, typeField } from './record-dialog.view';

const nameField = () => textField('main:entity.admin.form.label.relation');

export class EntityLinkTypeCreationDialog extends RecordDialog<EntityLinkType> {
  protected texts() {
    return {
      title: 'main:entity.admin.text.create-entity-link-type-title',
      success: 'main:entity.admin.flash.create-entity-link-type-success',
    };
  }

  protected firstValues() {
    // Preselects the source type passed in the options; without one the field starts empty.
    return { fromType: this.options.entityType ?? '' };
  }

  protected schema() {
    return {
      fromType: typeField('main:entity.admin.form.label.from-type'),
      title: nameField(),
      toType: typeField('main:entity.admin.form.label.to-type'),
    };
  }

  protected save(values: Values) {
    return mainChannel.request('store:entityLinkType:create', { model: new EntityLinkType(values) });
  }
}

export class EntityLinkTypeEditionDialog extends RecordDialog<EntityLinkType> {
  protected texts() {
    return {
      title: 'main:entity.admin.text.update-entity-link-type-title',
      success: 'main:entity.admin.flash.update-entity-link-type-success',
    };
  }

  protected schema() {
    return { title: nameField() };
  }

  /**
   * Needs a model, so the dialog must be opened with one. The data is more than the title field:
   * RecordDialog merges the changes into the record as just read from the server.
   */
  protected save(data: Values) {
    return mainChannel.request('store:entityLinkType:update', { model: this.model!, data });
  }
}
