import { showInformDialog } from '@classic/dialogs/messages';
import { htmlLabel } from '@classic/shell/labels';
import { isValidDate } from '@classic/shell/tools';

/** Whether a period can be sent: two dates and an age in days, each of which may be empty. If not, the user is told. */
export function acceptPeriod(from: string, to: string, age: string): boolean {
  const isValid = isValidDate(from) && isValidDate(to) && /^\d*$/.test(age);
  if (!isValid) showInformDialog(htmlLabel('space_error_invalid_date'));
  return isValid;
}
