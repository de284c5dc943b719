/*
 * Describes the form in which a timeline is configured: its name, how exact its dates are, and a
 * foldable list of events that need both a date and a message. It adds nothing but the schema;
 * validating, saving and closing are inherited.
 */
import { t } from '@/lib/i18n';
import '@/ui/form/editors/date.editor';
import '@/ui/form/editors/list.editor';
import '@/ui/form/object.editor';
import type { Schema } from '@/ui/form/form.view';
import WidgetConfigView from '@/corvex/components/widget/widget-config.view';

/**
 * Answers the key, not its translation: titles and the add label go into the schema as keys, while
 * `schema` translates the option labels by `t`.
 */
const text = (name: string) => `korvane:widget.timelineWidget.form.${name}`;

export default class TimelineWidgetConfigView extends WidgetConfigView {
  schema(): Schema {
    return {
      name: { title: 'korvane:widget.name' },
      dateType: {
        type: 'ButtonSelect',
        title: text('dateType'),
        options: { year: t(text('year')), month: t(text('month')), day: t(text('day')) },
        defaultValue: 'day',
      },
      events: {
        type: 'List',
        title: text('events'),
        itemType: 'Object',
        foldItems: true,
        emptyAddLabel: true,
        addLabel: text('addEventAction'),
        subSchema: {
          date: { type: 'Date', title: text('dateLabel'), validators: ['required'] },
          message: { type: 'TextArea', title: text('message'), validators: ['required'] },
        },
      },
    };
  }
}
