import { t } from '@/lib/i18n';
import type { FailedResponse } from '@/lib/server';

/**
 * What to tell of a mail whose answer never came: it may have gone out all the same, and the next try would send it
 * again. Empty when it is certain that nothing was sent.
 */
export function maybeSent(failure: unknown): string {
  const status = (failure as Partial<FailedResponse> | undefined)?.status;
  // 504: somebody on the way has given up waiting, as for a mail to many.
  const isLost = status === 504 || (status === 0 && navigator.onLine);
  return isLost ? t('main:alertGeneric.maybe-sent') : '';
}
