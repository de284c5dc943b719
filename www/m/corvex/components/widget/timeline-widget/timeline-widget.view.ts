/*
 * Shows the events of a timeline as lists, one for each group. The view hands its two attributes
 * to `groupEvents`, which sorts, groups and formats without touching the page, and then wraps the
 * finished texts in markup. A group whose label is empty gets no heading.
 */
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { format, newDateFromUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';

export type DateType = 'year' | 'month' | 'day';

export interface TimelineEvent {
  /** Unix time in seconds. */
  date: number | string;
  /** How much of the date is known, where that differs from the others. */
  dateType?: DateType;
  message: string;
}

export interface TimelineAttributes extends WidgetAttributes {
  dateType?: DateType;
  events?: TimelineEvent[];
}

interface EventGroup {
  groupLabel: string;
  events: { dateDisplay: string; message: string }[];
}

const PATTERNS: Record<DateType, string> = { year: 'YYYY', month: 'MMMM', day: 'D MMMM' };

/** What happened, the latest first; all but whole years in groups by year. */
export function groupEvents(events: readonly TimelineEvent[] = [], dateType: DateType = 'day'): EventGroup[] {
  const groups: EventGroup[] = [];
  // The sort is stable, so reversing first puts the later entry on top where times are equal: a, b
  // with the same time become b, a. Both steps make new arrays, and the caller's list keeps its
  // order.
  const latestFirst = events
    .toReversed()
    .map(({ date, message, dateType: own = dateType }) => ({
      message,
      pattern: PATTERNS[own],
      time: Number.parseInt(String(date), 10),
    }))
    .toSorted((one, other) => other.time - one.time);
  for (const { time, message, pattern } of latestFirst) {
    const date = newDateFromUnixTimestamp(time);
    // The widget's setting decides on the groups, an event's own `dateType` just on its pattern:
    // with "year" among days it shows 2021 below the heading 2021.
    const groupLabel = dateType === 'year' ? '' : String(format(date, 'YYYY'));
    // Comparing with the last group is enough because the events are sorted: 2021, 2021, 2020 give
    // two groups. For whole years the label is always empty, so that all events share one group.
    if (groups.at(-1)?.groupLabel !== groupLabel) groups.push({ groupLabel, events: [] });
    groups.at(-1)!.events.push({ dateDisplay: String(format(date, pattern)), message });
  }
  return groups;
}

/** Dated events along a line. */
export default class TimelineWidgetView extends WidgetContentView<TimelineAttributes> {
  tagName() {
    return 'span';
  }

  className() {
    return `timeline-widget timeline-widget--${this.options.model!.get('dateType')}`;
  }

  template() {
    const { events, dateType } = this.model.attributes;
    return html`${groupEvents(events, dateType).map(
      (group) =>
        html`${group.groupLabel && html`<h4 class="timeline-widget__group">${group.groupLabel}</h4>`}
          <ol class="timeline-widget__events">
            ${group.events.map(
              ({ dateDisplay, message }) =>
                html`<li>
                  <b class="timeline-widget__date">${dateDisplay}</b>
                  <p>${message}</p>
                </li>`,
            )}
          </ol>`,
    )}`;
  }
}
