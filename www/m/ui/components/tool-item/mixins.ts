/*
 * Answers what a tool bar needs to know about a record: whether it shows, whether it can be
 * pressed, its icon and its button settings. The helpers that take a single record accept a
 * missing one, which counts as hidden and disabled.
 */
import type { QBtnProps, QTooltipProps } from 'quasar';

/** One button of a tool bar. */
export interface ToolItemRecord {
  name?: string;
  label?: string;
  tooltip?: string;
  /** Markup; it wins over `tooltip`. */
  tooltipHtml?: string;
  tooltipProps?: QTooltipProps;
  visible?: unknown;
  disabled?: unknown;
  icon?: string;
  handler?(): void;
  btnProps?: ToolButtonProps;
}

export type ToolButtonProps = QBtnProps;

/** @public */
export class ToolItem implements ToolItemRecord {
  name?: string;
  label?: string;
  tooltip?: string;
  visible?: unknown;
  icon?: string;
  disabled?: unknown;

  /**
   * What the record leaves out is assigned as undefined, so an item without `visible` still counts
   * as shown.
   */
  constructor({ name, label, tooltip, visible, icon, disabled }: ToolItemRecord) {
    Object.assign(this, { name, label, tooltip, visible, icon, disabled });
  }
}

export function isToolItemVisible(item?: ToolItemRecord): boolean {
  return Boolean(item && (item.visible === undefined || item.visible));
}

export function isToolItemDisabled(item?: ToolItemRecord): boolean {
  return Boolean(!item || item.disabled);
}

export function getToolItemIcon(item?: ToolItemRecord): string | undefined {
  return item?.icon;
}

/** @public */
export function getToolItemByName<T extends ToolItemRecord>(
  items: readonly T[],
  name: string,
): T | undefined {
  return items.find((item) => item.name === name);
}

/** How the item's button looks: flat with round corners, unless the item or its tool bar says something else. */
export function getToolItemBtnProps(item?: ToolItemRecord, btnProps?: ToolButtonProps): ToolButtonProps {
  // The tool bar's settings are spread last and win: `size: 'sm'` on the item and `lg` on the bar
  // give `lg`. Working on a copy leaves the record unchanged.
  const props = { ...item?.btnProps, ...btnProps };
  const { flat, outline, push, round, rounded, unelevated } = props;
  if (!outline && !push && !unelevated && flat !== false) props.flat = true;
  if (!round && rounded !== false) props.rounded = true;
  return props;
}
