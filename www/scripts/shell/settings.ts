import type { NlyzTab } from '@classic/mod/nlyz/tab-bar';

/** The server writes 0 and 1 as numbers or as texts. */
export type Flag = boolean | number | string;

export type Right = 'access' | 'view' | 'add' | 'edit' | 'delete' | 'admin';

/** The configuration that the server gives. Whoever reads a key that isn't here declares it beside that code. */
export interface ClassicSettings {
  /** The platform's web path; it ends with "/". */
  QIV_WEB_HTTP_PATH?: string;
  QIV_MAIN_TITLE?: string;
  /** Markup that stands above the page. */
  QIV_INFOS?: string;
  QIV_FEATURE_OFFICE_EXPORT?: Flag;
  /** The path of the front-end's page. */
  velquor_path?: string;
  lang?: string;
  /** Nothing may be saved. */
  isDemo?: Flag;
  /** The edition, where it isn't the usual one. */
  edition?: 'cairnel' | 'sp' | 'cloud';
  /** Documents show what they cost. */
  showDPU?: Flag;
  user_id?: string;
  /** `doc_prop` names what a document shows: the basic properties, "|", the advanced ones. */
  docPref?: { doc_prop?: string; summary_open?: Flag; details_open?: Flag };
  perms?: {
    modules?: Record<string, Partial<Record<`_${Right}`, Flag>>>;
    features?: Record<string, Flag>;
    groups?: Record<string, Flag>;
  };
  mod?: { main?: { preferences?: { toggle_non_mandatory_fields?: Flag } } };
  /** Addresses of pictures, by name. */
  imgs: Record<string, string>;
  /** The tabs of the analysis workbench. */
  nlyzTab: NlyzTab | null;
  /** The user's last navigation request, as JSON. */
  last_path?: string;
  /** The key of the module in view, and of the module whose tab shows it. */
  CURRENT_MODULE?: string;
  publicCurrentModule?: string;
}

export const settings: ClassicSettings = {
  // Paths that the page around names as well: a platform may leave them out here.
  QIV_WEB_HTTP_PATH: globalThis.config?.korvaneBaseUrl,
  velquor_path: globalThis.config?.baseUrl,
  imgs: {},
  nlyzTab: null,
};

export const isOn = (flag: Flag | null | undefined) => Boolean(flag) && flag !== '0' && flag !== 'false';

export interface ClassicUser {
  id: string;
  name: string;
  login: string;
  email: string;
  avatar: string;
}

export const currentUser: ClassicUser = { id: '', name: '', login: '', email: '', avatar: '' };

export function getModuleRight(module: string, right: Right): boolean {
  const rights = settings.perms?.modules?.[module] ?? {};
  // A platform that doesn't say who may enter lets in whoever may look.
  return isOn(right === 'access' ? (rights._access ?? rights._view) : rights[`_${right}`]);
}

export const getFeatureRight = (name: string) => isOn(settings.perms?.features?.[name]);

export const getGroupRight = (group: string) => isOn(settings.perms?.groups?.[group]);

/** Whether the user wants to see a property of documents, in their basic or their advanced display. */
export function isArticlePropertyVisible(name: string, asAdvanced = false): boolean {
  const names = settings.docPref?.doc_prop?.split('|')[asAdvanced ? 1 : 0];
  return names?.split(',').includes(name) ?? false;
}
