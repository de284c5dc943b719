import { Qiv } from './controller';
import { ask } from '@classic/shell/io/ask';
import { FRONT_MODE, pageState } from '@classic/shell/page-state';
import { publish } from '@classic/shell/publish';
import { getModuleRight, settings, type ClassicSettings, type ClassicUser } from '@classic/shell/settings';

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** Its files bring the labels, its script the configuration. */
    'main.getconfig': { payload: { user?: ClassicUser | string } };
  }
}

/** What the front-end's configuration holds for classic code. */
export interface PublishedConfig {
  main?: Partial<ClassicSettings>;
  user?: Partial<ClassicUser>;
}

/** The front-end shows the widgets of my space, but lets nobody change them. */
function makeSpaceReadOnly(): void {
  const { perms } = settings;
  const space = perms?.modules?.space;
  // Copies: the front-end reads the same records.
  if (space)
    settings.perms = {
      ...perms,
      modules: { ...perms.modules, space: { ...space, _add: 0, _admin: 0, _delete: 0, _edit: 0 } },
    };
}

/** Starts the shell as a guest of the single-page front-end. It rejects when the platform doesn't give its part. */
export async function startFrontMode({ main = {}, user = {} }: PublishedConfig) {
  pageState.mode = FRONT_MODE;
  Qiv.init();
  Qiv.updateConfig(main);
  Qiv.setCurrentUserConfig(user);
  makeSpaceReadOnly();
  const { YUIParam } = await ask('main.getconfig', {}).catch((error: unknown) => {
    console.warn('Failed to get QIV configuration params.');
    throw error;
  });
  const userCanAdmin = getModuleRight('space', 'admin') || getModuleRight('users', 'admin');
  makeSpaceReadOnly();
  const loggedUser: ClassicUser | undefined =
    typeof YUIParam.user === 'string' ? JSON.parse(YUIParam.user) : YUIParam.user;
  publish({ loggedUser, userCanAdmin });
  return Qiv;
}
