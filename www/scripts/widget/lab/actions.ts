import { widgetManager } from '@classic/shell/widget-manager';
import type { LabAction } from './protocol';

type WidgetId = string | number;

/** What the toolkit expects of a widget. */
export interface LabActor {
  processAction(params?: string | LabAction, encoded?: boolean): unknown;
  /** Asks how far its computation is, and shows the answer. */
  pollStatus(): void;
}

const isActor = (widget: object): widget is LabActor => 'pollStatus' in widget;

/** Hands an action to a my-space widget: its JSON text, or with `encoded` false the record itself. */
export function processAction(widgetId: WidgetId, params?: string | LabAction, encoded?: boolean): unknown {
  const widget = widgetManager.getWidgetWithId(widgetId, 'space');
  if (!widget || !isActor(widget)) return undefined;
  return params === 'status' ? widget.pollStatus() : widget.processAction(params, encoded);
}

/** A call of a page global, for markup and data that travel as text. Every argument is written as a literal. */
export const callScript = (name: string, ...values: unknown[]) =>
  `${name}(${values.map((value) => JSON.stringify(value)).join(', ')})`;

export const actionScript = (widgetId: WidgetId, action: LabAction) =>
  callScript('processAction', widgetId, JSON.stringify(action));
