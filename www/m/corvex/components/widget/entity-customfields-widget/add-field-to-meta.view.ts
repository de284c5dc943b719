/*
 * Asks for the label, kind and unit of a new custom field and stores it with the type of an
 * entity. On submit the entity is found through the dashboard of the widget, its type receives the
 * definition, and the answer supplies the new metadata. The widget model is updated first, then
 * the event is sent and the dialog closed; a failure leaves the form open and is reported there.
 */
import type Entity from '@/corvex/models/entity.model';
import type { EntityType } from '@/corvex/models/entity.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { sendFrom } from '@/ui/core/dialog-life';
import { notePlace } from '@/ui/core/refusals';
import Form, { type Schema } from '@/ui/form/form.view';
import { FIELD_KINDS, type CustomFieldsAttributes } from './custom-fields';

/** The kinds that have a unit, with the ones to choose from. */
const UNITS: Record<string, string[]> = { number: ['integer', 'percent'], currency: ['euros', 'dollars'] };

const label = (name: string) => `main:entity.customfields.form.${name}`;

/** Adds a field to all entities of the type of the one whose page holds the widget. */
export default class AddFieldToMeta extends Form<object, Widget<CustomFieldsAttributes>> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  schema(): Schema {
    const choice = (names: readonly string[], texts: string) =>
      Object.fromEntries(names.map((name) => [name, t(`main:entity.customfields.${texts}.${name}`)]));
    // The select bears the name of its kind, which lets onSubmit look up the unit by the chosen
    // kind. Its first option is the default.
    const unit = (kind: string): Schema => ({
      [kind]: {
        type: 'Select',
        title: label('unit'),
        options: choice(UNITS[kind]!, 'unitsLabel'),
        defaultValue: UNITS[kind]![0],
      },
    });
    return {
      label: { title: label('label'), validators: ['required'] },
      customFieldType: {
        type: 'Select',
        title: label('kind'),
        options: choice(FIELD_KINDS, 'customFieldType'),
        defaultValue: FIELD_KINDS[0],
      },
      ...unit('number'),
      ...unit('currency'),
    };
  }

  template() {
    return html`<div class="customfields-config__new" data-fieldsets></div>
      <footer class="mdc-dialog__actions">
        <button type="button" zelk-btn flat label="${t('main:dialog.cancel')}" on-click="onCancel"></button>
        <button type="submit" zelk-btn color="primary" label="${t('main:common.add')}"></button>
      </footer>`;
  }

  onRender() {
    // Fits the unit fields to the kind chosen at the start, customText, which has no unit.
    this.onChange();
  }

  onChange() {
    for (const kind of Object.keys(UNITS)) this.toggleField(kind, this.getValue('customFieldType') === kind);
  }

  onCancel(): void {
    this.triggerMethod('dialog:close');
  }

  onSubmit(): void {
    // A truthy result means that something is wrong with the input, and nothing is sent.
    if (this.validate()) return;
    const { model } = this;
    const { label: name, customFieldType, ...units } = this.getValue();
    // The values of both unit selects are in the rest object, including the one not wanted. For
    // "currency" this takes "euros" or "dollars"; for "date" it is undefined, and the request then
    // has no unit at all.
    const unit = units[String(customFieldType)];
    const tell = notePlace(this.el);
    // Only the type of the fetched entity is used, since the definition belongs to the type and
    // not to that entity.
    const add = ({ attributes }: Entity) =>
      mainChannel.request('store:entity:updateCustomFieldsMeta', {
        replace: false,
        data: { label: name, customFieldType, ...(unit ? { unit } : {}) },
        id: attributes.entityType as EntityType,
      });
    const adding = mainChannel
      .request('store:entity:getItem', { id: model.get('dashboard')!.get('parentId')! })
      .then(add);
    void sendFrom(adding, this.el).then(
      (answer) => {
        const metadata = answer['hydra:member'][0]?.customType ?? {};
        // The metadata is replaced as a whole, while values and display settings are kept. This
        // has to come before the event, whose listeners read the definitions from this model.
        model.set('data', { ...model.get('data'), metadata });
        ventChannel.trigger(Events.ENTITY_NEW_CUSTOMFIELD_CREATED, model);
        this.triggerMethod('dialog:close');
      },
      (response) => tell(response, t('main:entity.admin.flash.save-error')),
    );
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** There is a new field for the entities of a type; the widget holds all definitions of that type. */
    [Events.ENTITY_NEW_CUSTOMFIELD_CREATED](widget: Widget<CustomFieldsAttributes>): void;
  }
}
