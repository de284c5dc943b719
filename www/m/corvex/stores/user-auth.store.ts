import { restUrl, type AnyModel, type Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

/** Whether a phone is paired with the user's account. */
export interface Pairing {
  /** "key": a key waits for a phone; "token": a phone is paired. */
  status: 'none' | 'key' | 'token';
  key?: string;
  keySeconds?: number;
  tokenSeconds?: number;
  device?: string;
}

/** Without `userId` it is about the signed-in user's own phone. */
type PairingRequest<T = Pairing> = StoreRequest<T> & { userId?: Id };

export class UserAuthStore extends Store<AnyModel> {
  getStatus(request: PairingRequest): StorePromise<Pairing> {
    return this.askFor('/status/', request);
  }

  /** Makes the key that the user types on his phone. */
  generateKey(
    request: PairingRequest<Pick<Pairing, 'key' | 'keySeconds'>>,
  ): StorePromise<Pick<Pairing, 'key' | 'keySeconds'>> {
    return this.askFor('/activation_key/generate/', request);
  }

  /** Signs the paired phone out. */
  revokeToken(request: PairingRequest): StorePromise<Pairing> {
    return this.askFor('/token/revoke/', request, 'POST');
  }

  private askFor<T>(
    path: string,
    request: PairingRequest<T>,
    method: 'GET' | 'POST' = 'GET',
  ): StorePromise<T> {
    const url = restUrl(`/user_auth${path}`, { userId: request.userId });
    return this.sendQuietly(request, { url, method });
  }
}

const operations = ['getStatus', 'generateKey', 'revokeToken'] as const;

export default new UserAuthStore().answer('userAuth', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'userAuth', UserAuthStore, typeof operations> {}
}
