import { t } from '@/lib/i18n';
import type { FailedResponse } from '@/lib/server';

/**
 * What to tell of a mail whose answer never came: it may have gone out all the same, and the next try would send it
 * again. Empty when it is certain that nothing was sent.
 */
export const maybeSent = (failure: unknown): string =>
  (failure as Partial<FailedResponse> | undefined)?.status === 0 && navigator.onLine
    ? t('main:alertGeneric.maybe-sent')
    : '';
