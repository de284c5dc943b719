/*
 * Turns a shown field with several values into a view: dates become events on a timeline, other
 * kinds become one series of columns with the captions as categories.
 */
import ChartColumn from '@/corvex/components/charts/views/chart-column.view';
import { GraphConsts } from '@/corvex/constants/graph';
import Widget from '@/corvex/models/widget/widget.model';
import { Model, type AnyView } from '@/lib/mvc';
import TimelineWidgetView, {
  type DateType,
  type TimelineAttributes,
} from '@/corvex/components/widget/timeline-widget/timeline-widget.view';
import { amount, parseDate, type FieldValue, type ShownField } from './custom-fields';

/** As fine as the finest of the dates. */
function dateTypeOf(values: readonly FieldValue[]): DateType {
  // A value without a format counts as an empty one and matches nothing. "YYYY" beside "MM/YYYY"
  // gives "month".
  const has = (...formats: string[]) => values.some(({ format = '' }) => formats.includes(format));
  if (has('DD/MM/YYYY', 'YYYY/MM/DD')) return 'day';
  return has('MM/YYYY', 'YYYY/MM') ? 'month' : 'year';
}

/** Several values as columns, or along a line of time. */
export function createObservation({ kind, values, unit }: ShownField): AnyView {
  if (kind === 'date') {
    // Each event keeps the precision of its own date, while the timeline takes the finest of them
    // all.
    const events = values.map((value) => ({
      date: parseDate(value).unix(),
      dateType: dateTypeOf([value]),
      message: value.desc ?? '',
    }));
    return new TimelineWidgetView({
      model: new Widget<TimelineAttributes>({ dateType: dateTypeOf(values), events }),
    });
  }
  // Magnitudes are multiplied out, so 2.5 with "Million" becomes a column of 2500000 and can stand
  // beside plain numbers.
  const data = {
    categories: values.map(({ desc = '' }) => desc),
    series: [{ name: '', key: '', index: '', percent: [], data: values.map(amount) }],
  };
  return new ChartColumn({
    data: new Model({ data }),
    graphType: GraphConsts.GRAPH_TYPE_COLUMN,
    templateName: 'material',
    unit,
  });
}
