import type { StoreRequest } from '@/corvex/stores/store';
import { t } from '@/lib/i18n';
import { reasonOf, violationsOf, type Violation } from '@/lib/server';
import { TAKEN_BACK } from '@/ui/core/refusals';

/**
 * A request's `error` that hands over what the server objects to, in place of the general alert. What the user has taken back
 * himself it hands over as nothing.
 */
export const onRefusal =
  (show: (violations: Violation[]) => void): NonNullable<StoreRequest['error']> =>
  (_object, response, event) => {
    // Only the general alert leads back into an ended session.
    if (response.status !== 401) event.preventDefault();
    if (response === TAKEN_BACK) return show([]);
    const violations = violationsOf(response);
    const message = reasonOf(response) || t('korvane:groupedList.no-answer');
    show(violations.length > 0 ? violations : [{ message }]);
  };

const MOST_NAMED = 10;

/** Names for a short message: the first of them, when there are many. */
export const someNames = (names: readonly string[]): string =>
  [...names.slice(0, MOST_NAMED), ...(names.length > MOST_NAMED ? ['…'] : [])].join(', ');
