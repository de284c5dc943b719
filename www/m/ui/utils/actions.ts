interface Action {
  /** The action's key. */
  value?: string | null;
  /** The key of the action that it follows. */
  after?: string | number | null;
}

/** The first list, with the actions of the second put after the ones that they name; the rest comes last. @public */
export function mergeActions<A extends Action>(originalActions: A[], actions2?: A[] | null): A[] {
  if (!actions2) return originalActions;
  // An object and not a map: whole numbers come first among the groups that are left.
  const groups: Record<string, A[]> = {};
  for (const action of actions2) (groups[action.after ?? ''] ??= []).push(action);
  const merged: A[] = [];
  for (const action of originalActions) {
    merged.push(action);
    if (!action.value || !groups[action.value]) continue;
    merged.push(...groups[action.value]!);
    delete groups[action.value];
  }
  return merged.concat(...Object.values(groups));
}

/** @public */
export function filterActions<A extends Action>(actions: A[], keysToFilter: readonly string[]): A[] {
  return actions.filter((action) => action.value == null || !keysToFilter.includes(action.value));
}
