import { loadQivClassic } from '@/lib/classic';
import { t, type TextValues } from '@/lib/i18n';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

export const hashtagText = (name: string, values?: TextValues) => t(`korvane:hashtags.${name}`, values);

/** The action, where there is one, opens the window in which the server's jobs can be followed. */
export function displaySnackbar(
  message: string,
  type: 'success' | 'warning' | 'error',
  action?: string,
): void {
  const onClickAction = () => void loadQivClassic().then((classic) => classic.qWindow(), console.error);
  SnackBarModule().open(message, action, { type, onClickAction });
}
