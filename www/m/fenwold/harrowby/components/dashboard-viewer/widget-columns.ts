import type Widget from '@/corvex/models/widget/widget.model';
import type { WidgetPosition } from '@/corvex/stores/dashboard.store';
import { Collection } from '@/lib/mvc';

export type WidgetColumn = Collection<Widget>;

/** A column, and a place in it, both from 0. */
export type WidgetPlace = Pick<WidgetPosition, 'col' | 'vord'>;

export const placeOf = (widget: Widget): WidgetPlace =>
  widget.get('configurationAttributes') ?? { col: 0, vord: 0 };

/** The widgets of a page by column. Those of a column that the page doesn't have stand in the first one. */
export function splitWidgets(widgets: Iterable<Widget>, columnsCount: number): WidgetColumn[] {
  const sorted = [...widgets].toSorted((one, other) => placeOf(one).vord - placeOf(other).vord);
  const columnOf = (widget: Widget) => {
    const { col } = placeOf(widget);
    return col > 0 && col < columnsCount ? col : 0;
  };
  return Array.from(
    { length: columnsCount },
    (_column, index) => new Collection<Widget>(sorted.filter((widget) => columnOf(widget) === index)),
  );
}

/** What the server is to know. */
export const positionsOf = (columns: readonly WidgetColumn[]): WidgetPosition[] =>
  columns.flatMap((column, col) => column.map(({ id }, vord) => ({ widgetId: id!, vord, col })));

/** Writes into the widgets where they stand. */
export function placeWidgets(widgets: Collection<Widget>, positions: readonly WidgetPosition[]): void {
  for (const { widgetId, ...place } of positions) {
    const widget = widgets.get(widgetId);
    const settings = { ...widget?.get('configurationAttributes'), ...place };
    widget?.set({ configurationAttributes: settings }, { silent: true });
  }
}
