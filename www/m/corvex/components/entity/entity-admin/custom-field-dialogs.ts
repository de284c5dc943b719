/*
 * Provides the dialogs that create and edit a custom field. Each gives its parent class the texts,
 * the form's schema and a save that asks the store over the main channel. The table of units
 * shapes both: the creation dialog shows the unit field that fits the chosen kind, while the
 * edition dialog takes the kind from the model and lets only the label and unit change.
 */
import CustomField, { type CustomFieldAttributes } from '@/corvex/models/custom-field.model';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import type { Schema, Values } from '@/ui/form/form.view';
import RecordDialog, { textField, typeField } from './record-dialog.view';

type Kind = CustomFieldAttributes['customFieldType'];

const KINDS: Kind[] = ['customText', 'number', 'currency', 'date'];
/**
 * The keys are also the names of the unit fields in the creation form, and the first unit of a
 * list is its default. Kinds that are missing here have no unit.
 */
const UNITS: Partial<Record<Kind, string[]>> = {
  number: ['integer', 'percent'],
  currency: ['euros', 'dollars'],
};

const labelField = () => textField('main:entity.admin.form.label.title');

/**
 * For 'currency' this offers euros and dollars, with euros chosen. A kind without units would get
 * an empty list and no default.
 */
const unitField = (kind: Kind): Schema[string] => ({
  type: 'Select',
  title: t('main:entity.customfields.unit'),
  options: (UNITS[kind] ?? []).map((val) => ({ val, label: t(`main:entity.customfields.${val}`) })),
  defaultValue: UNITS[kind]?.[0],
});

export class EntityCustomFieldCreationDialog extends RecordDialog<CustomField> {
  protected texts() {
    return {
      title: 'main:entity.admin.text.create-entity-customField-title',
      success: 'main:entity.admin.flash.create-customField-success',
    };
  }

  protected firstValues() {
    // The list's type filter preselects the entity type; without one it is an empty string.
    return { customFieldType: 'customText', entityType: this.options.entityType ?? '' };
  }

  /** Each kind that has units has a field for them, under its own name. */
  protected schema(): Schema {
    return {
      label: labelField(),
      customFieldType: {
        type: 'Select',
        title: t('main:entity.admin.custom-fields.properties.customFieldType'),
        options: KINDS.map((val) => ({ val, label: t(`main:entity.customfields.customFieldType.${val}`) })),
      },
      number: unitField('number'),
      currency: unitField('currency'),
      entityType: typeField('main:entity.admin.custom-fields.properties.entityType'),
    };
  }

  onUiReady() {
    super.onUiReady();
    const showUnits = () => {
      // With 'number' chosen, the number field shows and the currency field hides; with 'date'
      // both hide.
      for (const kind of Object.keys(UNITS))
        this.form.toggleField(kind, kind === this.form.getValue('customFieldType'));
    };
    this.listenTo(this.form, 'customFieldType:change', showUnits);
    // The change event tells only of later choices, so the fields are also set once for the kind
    // the form opens with.
    showUnits();
  }

  protected save({ label, customFieldType, entityType, ...units }: Values) {
    // Both unit fields may hold a value, and only the one named like the kind counts. With number
    // 'integer', currency 'dollars' and the kind 'currency', the unit is 'dollars'; for 'date'
    // there is no such field and it becomes an empty string.
    const values: Values = { label, customFieldType, entityType, unit: units[String(customFieldType)] ?? '' };
    const model = new CustomField(values);
    return mainChannel.request('store:entity:createCustomFieldsMeta', { model });
  }
}

export class EntityCustomFieldEditionDialog extends RecordDialog<CustomField> {
  protected texts() {
    return {
      title: 'main:entity.admin.text.update-entity-customField-title',
      success: 'main:entity.admin.flash.update-entity-link-type-success',
    };
  }

  protected schema(): Schema {
    const kind = this.model!.get('customFieldType');
    // A field whose kind has no units gets a form with the label alone, so the saved data holds no
    // unit.
    return { label: labelField(), ...(UNITS[kind] && { unit: unitField(kind) }) };
  }

  protected save(data: Values) {
    return mainChannel.request('store:entity:updateSimpleCustomFieldsMeta', { model: this.model!, data });
  }
}
