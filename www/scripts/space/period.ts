import { showFieldProblem } from '@classic/dialogs/messages';
import { htmlLabel } from '@classic/shell/labels';
import { isReversed, isValidDate } from '@classic/shell/tools';

type Field = HTMLInputElement | null | undefined;

/**
 * Whether a period can be sent: two dates and an age in days, each of which may be empty. If not, the user is led to the
 * field that is wrong.
 */
export function acceptPeriod(from: Field, to: Field, age: Field): boolean {
  const wrong =
    [from, to].find((field) => field && !isValidDate(field.value)) ??
    (/^\d*$/.test(age?.value ?? '') ? undefined : age);
  if (wrong) showFieldProblem(htmlLabel('space_error_invalid_date'), wrong);
  else if (to && isReversed(from?.value ?? '', to.value))
    showFieldProblem(htmlLabel('space_error_reversed_period'), to);
  else return true;
  return false;
}
