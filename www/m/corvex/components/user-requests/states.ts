import type UserRequest from '@/corvex/models/user-request.model';

/** What a saved search is to its user: one of many, kept at hand, or one whose new results he gets. */
export const STATES = ['unpin', 'pin', 'alert'] as const;

export type RequestState = (typeof STATES)[number];

export const isState = (value: unknown): boolean => (STATES as readonly unknown[]).includes(value);

export function stateOf(request: UserRequest): RequestState {
  if (request.get('isAlert')) return 'alert';
  return request.get('isFavorite') ? 'pin' : 'unpin';
}
