import type { Markup } from '@classic/shell/markup/fragments';

/** Something to press. Our code gives a closure as `fn`; `args` and `scope` are for the server's scripts. */
export interface Action {
  key: string;
  label: Markup;
  fn?: (...values: never[]) => unknown;
  args?: unknown[];
  scope?: unknown;
}

export function runAction({ fn, args = [], scope }: Action, builder: object): void {
  if (fn) Reflect.apply(fn, scope ?? builder, args);
}
