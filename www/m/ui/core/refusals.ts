import { lazy } from '@/lib/lazy';
import { reasonOf, violationsOf, type FailedResponse, type Violation } from '@/lib/server';
import { tellSignedOut } from '@/lib/quietly';
import { isOutOfSight } from '@/lib/screen';
import InputGuard from './input-guard';
import { lastPressed } from './last-press';

/** A dialog, or a form that knows the fields which the server names. */
export interface RefusalPlace {
  element: Element;
  /** Shows what it has a field for, and answers the rest. */
  showViolations?(violations: Violation[]): Violation[];
  /** Shows what belongs to no field; false where there is no room for it. */
  refuse?(reason: string): boolean;
}

const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

const places = new Set<RefusalPlace>();

/** Lets refusals be shown in a place; answers what ends that. */
export function offerPlace(place: RefusalPlace): () => void {
  places.add(place);
  return () => void places.delete(place);
}

/** The dialog in which the user acts; otherwise the editor, and what can be shown there. */
function findPlaces(from: Element | null) {
  const around = [...places].filter(({ element }) => element.contains(from));
  const [dialog] = around
    .filter(({ refuse }) => refuse)
    .toSorted((one, other) => (one.element.contains(other.element) ? 1 : -1));
  const frame = dialog?.element ?? (from && InputGuard.elementAround(from)) ?? around[0]?.element;
  return { dialog, frame };
}

/** The failure of a change that the user himself has taken back: it isn't told. */
export const TAKEN_BACK: FailedResponse = { status: 0, statusText: 'abort', responseText: '' };

/**
 * Notes where the user is when he asks for a change, and answers what tells him there that it was refused, and why: at
 * the fields that are to blame, else above the buttons of the dialog, else in a message. That answers false when there is
 * nothing to tell: the server gave no reason, and there are no words of one's own.
 * A message names what it is `about`, where the page may show something else of the kind by then.
 */
export function notePlace(
  from = lastPressed(),
): (failure: unknown, ownWords?: string, about?: string) => boolean {
  const { dialog, frame } = findPlaces(from);
  return (failure, ownWords = '', about = '') => {
    if (failure === TAKEN_BACK) return true;
    const response = failure as FailedResponse | undefined;
    const isReason = response !== undefined && hasReason(response);
    if (!isReason && !ownWords) return false;
    if (tellSignedOut(response)) return true;
    let violations = violationsOf(failure);
    if (!isReason || violations.length === 0)
      violations = [{ message: isReason ? reasonOf(failure) : ownWords }];
    if (frame?.isConnected) {
      const forms = [...places].filter(({ element }) => frame.contains(element));
      for (const form of forms) violations = form.showViolations?.(violations) ?? violations;
    }
    const rest = [...new Set(violations.map(({ message }) => message))].join('\n').trim();
    if (!rest) return true;
    const isShown = dialog && places.has(dialog) && !isOutOfSight(dialog.element) && dialog.refuse!(rest);
    if (!isShown) void showMessage(`${about}\n${rest}`.trim()).catch(console.error);
    return true;
  };
}

async function showMessage(text: string): Promise<void> {
  (await loadSnackBars())().error(text);
}

/** A lost session (401) is no reason: it is told with the way to sign in. */
const hasReason = (failure: FailedResponse) =>
  failure.status > 0 && failure.status !== 401 && reasonOf(failure) !== '';
