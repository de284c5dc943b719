import { Consts, type RightModule, type RightName } from '@/consts';
import { getConfig } from './helpers';

type Rights = Partial<Record<string, boolean>>;

/** Whether the signed-in user holds a right, or any of several, on a module. */
export function checkUserRight(
  module: RightModule | 'main' | 'sources',
  rights: RightName | 'access' | readonly RightName[],
): boolean {
  const held = getConfig(`rights.userRights.${module}`, {});
  return [rights].flat().some((right) => held[right] === true);
}

export function checkWidgetRight(right: RightName): boolean {
  return checkUserRight(Consts.MODULE_SPACE, right);
}

export function canGoToKorvane(): boolean {
  return checkUserRight('main', 'access');
}

/** Whoever may add documents may contribute. */
export function canGoToContribute(): boolean {
  return checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADD);
}

/** Whether documents can be shown in another language than their own. */
export function isTranslationModeActivated(): boolean {
  const mode = getConfig('documentsI18n', null);
  // The basic mode translates in the browser and keeps nothing.
  return mode !== null && mode.I18nMode !== 'BASIC';
}

/** Where a document's fields are shown: on its own page, or in lists. */
export type DisplayPreference = 1 | 2;

interface Restricted {
  get(name: 'permissions'): unknown;
}

/** Whether a field of a document may be shown; the platform can keep a field to one of the two places. */
export function checkDocViewerFieldRight(
  field: string,
  document?: Restricted | null,
  displayPreference: DisplayPreference = 1,
): boolean {
  const places = getConfig(`documentViewer.fields.${field}`, [1, 2]);
  const permissions = document?.get('permissions') as Partial<Record<string, Rights>> | undefined;
  return places.includes(displayPreference) && permissions?.[field]?.view !== false;
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    [module: `rights.userRights.${string}`]: Rights;
    /** "1" for what the user may do. */
    [feature: `rights.userFeatures.${string}`]: '0' | '1';
    [field: `documentViewer.fields.${string}`]: DisplayPreference[];
  }
}
