import type { FastifyInstance } from 'fastify';
import { allowPhoneOrigin } from '../core/phone-origin';
import type { Sessions } from '../core/sessions';
import type { User } from '../data/types';
import { addPhonePackage } from './package';
import { addPhoneSignIn } from './sign-in';

/** All that the phone app needs of the stand-in: its own files with a simulated device, and a way in. */
export function addPhone(app: FastifyInstance, sessions: Sessions, users: () => User[], dev: boolean): void {
  allowPhoneOrigin(app);
  addPhonePackage(app, dev);
  addPhoneSignIn(app, sessions, users);
}
