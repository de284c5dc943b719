import App from '@/app';
import { Consts } from '@/consts';
import { many, onlySet, RelationalModel, type Actions, type Collection, type Id } from '@/lib/mvc';
import { getCropPathFromImage, getQivRestUrl } from '@/lib/helpers-urls';
import ModulePermission from './module-permission.model';

export interface UserAttributes {
  id: Id;
  name: string;
  login: string;
  email?: string;
  /** The name, or the login of somebody whose name is empty. */
  presentationName: string;
  /** A stored picture. */
  avatar: string;
  /** The address of its cropped form. */
  avatarCropPath: string;
  /** The code of the language that he reads in. */
  lang: string;
  /** Newsletters can only be sent to somebody with an address. */
  hasValidEmail: boolean;
  /** Counted on here between two answers of the server. */
  nbFollowedItems: number;
  modulePermissions: Collection<ModulePermission>;
  /** The kinds of terms that he wants highlighted in documents. */
  highlightedTerms?: Record<string, unknown>;
  /** Saved as `true`, it ends the session. */
  logout?: boolean;
}

/** What an answer holds beside the user himself. A flag stays set for all later requests of the user. */
export interface UserOptions {
  withPermissions: boolean;
  withHighlightedTerms: boolean;
}

/** Somebody who uses the platform; without an id, whoever is signed in. */
export default class User extends RelationalModel<UserAttributes, UserOptions> {
  static type = Consts.TYPE_USER;
  static path = '/users';

  /** Whoever is signed in. An application asks for him before it shows anything. */
  static current?: User;

  static relations() {
    return { modulePermissions: many(ModulePermission) };
  }

  static computed() {
    return {
      presentationName: {
        transient: true,
        get: (user: User) => (user.get('name') === '' ? user.get('login') : user.get('name')),
      },
      avatarCropPath: {
        transient: true,
        get: (user: User, stored?: string) => stored || getCropPathFromImage(user.get('avatar')),
      },
    };
  }

  getUrlRoot(): string {
    return getQivRestUrl(User.path);
  }

  path() {
    return `${User.path}/${encodeURIComponent(this.id || 'profile')}`;
  }

  query() {
    const { withPermissions, withHighlightedTerms } = this.options;
    return onlySet({
      with_permissions: withPermissions,
      with_highlighted_terms: withHighlightedTerms,
    });
  }

  actions(): Actions {
    return { updateHighlight: `${User.path}/update-highlight` };
  }

  /** Takes the address of the picture anew; `force` makes browsers load a picture again that was cropped anew. */
  updateImageCropPath(force = false): void {
    this.set('avatarCropPath', getCropPathFromImage(this.get('avatar'), { force }));
  }
}

App.setModels({ User });
