import type { FailedResponse } from './server';
import { mainChannel } from '@/message-channels';

/** For requests whose failure is told where their answer would stand. A session that has ended still needs its alert. */
export const QUIETLY = {
  error(_target: unknown, { status }: FailedResponse, event: Event) {
    if (status !== 401) event.preventDefault();
  },
};

/**
 * For whoever shows the failure of a change himself: only the general alert leads back into an ended session. Answers whether
 * it was that.
 */
export function tellSignedOut(failure: unknown): boolean {
  const response = failure as FailedResponse | undefined;
  if (response?.status !== 401) return false;
  mainChannel.trigger('controller:handleHTTPGlobalErrors', response);
  return true;
}
