import App from '@/app';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';

/** What the source server says otherwise than the platform. */
interface DistantConfig {
  global?: { QivCairnelIsReadonly?: boolean };
  rights?: { userRights?: object };
}

let distant: DistantConfig = {};

/** Without an answer the platform's own configuration holds. */
export async function getDistantQivConf(): Promise<void> {
  try {
    distant = (await App.loadDistantQivConfig()) ?? {};
  } catch (error) {
    console.warn(error);
  }
}

/** Lays it over the platform's configuration, which must be there by now. */
export function applyDistantConfig({ global, rights } = distant): void {
  const set = (section: string, values: object) =>
    (App.qivConfig[section] = { ...(App.qivConfig[section] as object | undefined), ...values });
  if (global?.QivCairnelIsReadonly) set('global', { QivCairnelIsReadonly: true });
  if (rights?.userRights) set('rights', { userRights: rights.userRights });
}

export const isReadOnly = () => Boolean(getConfig('global.QivCairnelIsReadonly'));

export const userCanCreate = () => checkUserRight('sources', Consts.RIGHT_ADD) && !isReadOnly();
export const userCanEdit = () => checkUserRight('sources', Consts.RIGHT_EDIT) && !isReadOnly();

declare module '@/lib/server-config' {
  interface ServerConfig {
    'global.QivCairnelIsReadonly': boolean;
  }
}
