/*
 * Extends the common widget form with the number of entities to list.
 */
import type { Schema } from '@/ui/form/form.view';
import WidgetConfigView, { NAME_FIELD } from '@/corvex/components/widget/widget-config.view';

/**
 * Read by both the input's attributes and the range validator, so their bounds can't drift apart.
 */
const LIMITS = { min: 1, max: 10 };

export default class RecentEntitiesWidgetConfigView extends WidgetConfigView {
  schema(): Schema {
    return {
      ...NAME_FIELD,
      nb_display: {
        type: 'Number',
        title: 'korvane:widget.recentEntitiesWidget.nbDisplayed',
        editorAttrs: LIMITS,
        validators: [{ type: 'range', ...LIMITS }],
      },
    };
  }
}
