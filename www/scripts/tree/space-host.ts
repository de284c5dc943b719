import { widgetManager } from '@classic/shell/widget-manager';

/** A widget of my space that shows the documents of the section chosen in its tree. */
export interface TreeHost {
  offset: number | string;
  /** The section shown, which isn't among its settings. */
  tempRub?: number | string | false;
  updateDocuments(): unknown;
  /** Lets documents be dropped on an entry's cell. */
  addDrop(cell: HTMLElement): void;
}

const isHost = (widget: object): widget is TreeHost => 'updateDocuments' in widget && 'addDrop' in widget;

/** The id of the widget in whose box an element lies. In the portal, a widget has only its content. */
export const spaceItemIdOf = (element: Element | null) =>
  element?.closest('[id^="Box_"]')?.id.slice('Box_'.length) ??
  element?.closest('.classic-widget')?.id.replace(/_content$/, '');

export function hostOf(element: Element | null): TreeHost | undefined {
  const id = spaceItemIdOf(element);
  const widget: object | false | null | undefined = id
    ? widgetManager.getWidgetWithId(id, 'space')
    : undefined;
  return widget && isHost(widget) ? widget : undefined;
}
