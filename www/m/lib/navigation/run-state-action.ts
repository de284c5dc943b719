import type { AnyView, View } from '@/lib/mvc';
import type { StateActionRequest } from './requests';

type Operations = Record<string, unknown> | undefined;

/**
 * Runs a state's action on the model or, when the model has no such operation, on the state's view. The location
 * names the regions that lead from the main view to the one that is meant.
 */
export function runStateAction(
  { type, callback, location, model }: StateActionRequest,
  views: Partial<Record<string, AnyView>>,
): void {
  let view = views[type];
  for (const region of location?.split('/') ?? []) view = (view as View | undefined)?.getChildView(region);
  const target = [model ?? view?.model, view].find(
    (owner) => typeof (owner as Operations)?.[callback] === 'function',
  );
  (target as Record<string, () => unknown> | undefined)?.[callback]!();
}
