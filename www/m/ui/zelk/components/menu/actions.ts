import type { Html } from '@/lib/html';

/** One entry of a menu: a line between others, markup of its own, or something to do. */
export interface ActionDescriptor {
  label?: string;
  /** Runs at a choice, which then is not announced. */
  fn?(): void;
  /** Tells the listeners what was chosen. */
  value?: unknown;
  separator?: boolean;
  itemClass?: string | Record<string, boolean>;
  /** Shown as it is, with nothing to press; a text loses whatever could run. */
  customContent?: string | Html;
}

/** Does what an action says, or answers its value for those who listen. */
export function runAction(
  action: Pick<ActionDescriptor, 'fn' | 'value'> | undefined,
  announce: (value: unknown) => void,
): void {
  if (action?.fn) action.fn();
  else if (action) announce(action.value);
}
