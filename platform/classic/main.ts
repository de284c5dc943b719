/*
 * Tells the client who is signed in, picking five fields so that the rest of the user stays on the
 * server.
 */
import type { ClassicModule } from '../classic-pages';

const main: ClassicModule = {
  getconfig: ({ user: { id, login, name, email, avatar } }) => ({
    YUIParam: { user: { id, login, name, email, avatar } },
  }),
};

export default main;
