/*
 * Defines the settings of the relationships widget: its name, the required entity it is about, and
 * the same display fields that the reader's filter bar offers.
 */
import type { Schema } from '@/ui/form/form.view';
import WidgetConfigView, { NAME_FIELD } from '@/corvex/components/widget/widget-config.view';
import EntityEditor from './entity.editor';
import { displayFields } from './settings';

export default class EntityRelationshipsWidgetConfigView extends WidgetConfigView {
  schema(): Schema {
    return {
      ...NAME_FIELD,
      relatedEntity: {
        type: EntityEditor,
        title: 'korvane:widget.entityRelationshipsWidget.relatedEntity',
        validators: ['required'],
      },
      ...displayFields(),
    };
  }
}
