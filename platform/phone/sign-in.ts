/*
 * Lets the phone app in by two routes. The first trades an activation key for a token, which it
 * writes into the user's `phone` record; the second opens a session for such a token, or for a
 * login and password.
 */
import { createHash, randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { asText, isRecord } from '../core/form';
import { Query } from '../core/query';
import { badRequest, forbidden, Refusal } from '../core/refusal';
import type { Sessions } from '../core/sessions';
import { words } from '../core/words';
import type { User } from '../data/types';

/** The key by which the platform knows its phone app. */
export const PHONE_API_KEY = process.env.PHONE_API_KEY ?? 'sample-phone-key';

const VERSION = process.env.PLATFORM_VERSION ?? '9.3.2';
/**
 * 7,776,000 seconds.
 */
const TOKEN_SECONDS = 90 * 86_400;

const now = () => Math.floor(Date.now() / 1000);

/** The two requests by which a phone gets in: nobody is signed in yet. */
export function addPhoneSignIn(app: FastifyInstance, sessions: Sessions, users: () => User[]): void {
  // `expires` counts in whole seconds, and a record is already void in the second it names.
  const withPhone = (member: 'key' | 'token', value: string) =>
    users().find(({ phone }) => phone?.[member] === value && phone.expires > now());

  app.get('/rest/user_auth/activation_key/validate', async (request) => {
    const query = Query.fromUrl(request.url);
    // Typed as `ab12`, a key is looked up as `AB12`, so stored keys need capitals.
    const user = withPhone('key', query.text('key').toUpperCase());
    if (!user) throw badRequest(words('This key is not valid.', 'Cette clé n’est pas valide.'));
    const token = randomBytes(24).toString('hex');
    // Replaces the whole record, so the key is gone after one use.
    user.phone = { token, device: query.text('device') || 'Phone', expires: now() + TOKEN_SECONDS };
    return {
      userId: user.id,
      userName: user.name,
      userHash: createHash('sha256').update(`${request.host} ${user.id}`).digest('hex'),
      token,
      tokenSeconds: TOKEN_SECONDS,
      qivTitle: 'Korvane sample platform',
    };
  });

  app.post('/rest/login', async ({ body }, reply) => {
    // A body that is no record leaves `key` undefined and ends in the refusal below.
    const { api_key: key, login, passwd, token } = isRecord(body) ? body : {};
    if (key !== PHONE_API_KEY) throw forbidden();
    // The password of a sample person is his login.
    const user = token
      ? withPhone('token', asText(token))
      : users().find((one) => one.login === login && passwd === login);
    // A token that is given decides alone: if it is unknown or expired, login and password are not
    // tried.
    if (!user) {
      throw new Refusal(
        401,
        words('Unknown user or wrong password.', 'Utilisateur inconnu ou mot de passe erroné.'),
      );
    }
    return { version: VERSION, korvaneBaseUrl: '/', session_token: sessions.open(reply, user.id) };
  });
}
