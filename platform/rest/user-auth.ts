/*
 * Handles the key and token of a person's phone, and the list of their push tokens. The phone's
 * state sits in `user.phone`: generating a key replaces it, revoking deletes it, and `status`
 * derives `token`, `key` or `none` from it.
 */
import { randomInt } from 'node:crypto';
import type { Call } from '../core/call';
import { forbidden } from '../core/refusal';
import { routes } from '../core/resource';
import type { User } from '../data/types';

const KEY_SECONDS = 300;
/** Without those that are easily taken for another. */
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

const now = () => Math.floor(Date.now() / 1000);

/** Whose phone it is about: the person's own, or for administrators anybody's. */
function userOf(call: Call): User {
  const id = call.query.text('userId');
  if (!id || id === call.user.id) return call.user;
  if (!call.may('admin')) throw forbidden();
  return call.find('users', id);
}

function status({ phone }: User): object {
  // With a `device` the answer is `token` even when the time has run out and `tokenSeconds` is
  // zero or less. A key without a device counts while seconds are left.
  const left = phone ? phone.expires - now() : 0;
  if (phone?.device) return { status: 'token', tokenSeconds: left, device: phone.device };
  return left > 0 ? { status: 'key', keySeconds: left } : { status: 'none' };
}

export default routes({
  'GET /user_auth/status': (call) => status(userOf(call)),
  'GET /user_auth/activation_key/generate'(call) {
    const key = Array.from({ length: 8 }, () => LETTERS[randomInt(LETTERS.length)]).join('');
    // Replaces the whole phone, so a device known until now is dropped and the status goes back to
    // `key`.
    userOf(call).phone = { key, expires: now() + KEY_SECONDS };
    return { key, keySeconds: KEY_SECONDS };
  },
  'POST /user_auth/token/revoke'(call) {
    const user = userOf(call);
    delete user.phone;
    return status(user);
  },
  'POST /admin/user/one-signal-id'({ user, query }) {
    // A missing list starts out empty, and a token sent twice is kept once.
    user.pushTokens = [...new Set(user.pushTokens).add(query.text('one_signal_id'))];
  },
  'DELETE /admin/user/one-signal-id'({ user, query }) {
    user.pushTokens = user.pushTokens?.filter((token) => token !== query.text('one_signal_id'));
  },
});
