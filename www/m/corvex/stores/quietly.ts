import type { StoreRequest } from './store-request';

/** For requests whose failure is told where their answer would stand. A session that has ended still needs its alert. */
export const QUIETLY = {
  error(_target, { status }, event) {
    if (status !== 401) event.preventDefault();
  },
} satisfies Pick<StoreRequest, 'error'>;
