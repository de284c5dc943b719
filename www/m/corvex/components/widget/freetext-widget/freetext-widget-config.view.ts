/*
 * Builds the settings form of a free text widget: the shared name field, then a rich text stored
 * as `item_content`.
 */
import '@/ui/form/editors/rich-text.editor';
import type { Schema } from '@/ui/form/form.view';
import WidgetConfigView, { NAME_FIELD } from '@/corvex/components/widget/widget-config.view';

export default class FreeTextWidgetConfigView extends WidgetConfigView {
  schema(): Schema {
    return {
      ...NAME_FIELD,
      item_content: { type: 'RichText', title: 'korvane:widget.content', addLinkButtons: true },
    };
  }
}
