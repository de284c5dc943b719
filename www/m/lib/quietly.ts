import type { FailedResponse } from './server';

/** For requests whose failure is told where their answer would stand. A session that has ended still needs its alert. */
export const QUIETLY = {
  error(_target: unknown, { status }: FailedResponse, event: Event) {
    if (status !== 401) event.preventDefault();
  },
};
