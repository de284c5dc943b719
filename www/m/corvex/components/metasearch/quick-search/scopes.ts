import { Consts } from '@/consts';
import { getDataSources, getOfferedTypes } from '@/corvex/state-modules/meta-search/search-types';
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';

/** What a search of the box covers: everything, the topic that is shown, one kind of things, or one index. */
export type SearchScope = string;

/** The kinds of things that can be searched, with their names. */
export const getTypeSearchAssocArray = (): Map<string, string> =>
  new Map(getOfferedTypes().map((type) => [type, t(`harrowby:search-types.${type}`)]));

/** The scope that the platform begins with. */
export const getDefaultScope = (): SearchScope =>
  getConfig('metasearch.defaultType', '') || Consts.SEARCH_CONTEXT_ALL;

export const isIndex = (scope: SearchScope): boolean => Object.hasOwn(getDataSources(), scope);

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** What the quick search begins with; without it, everything. */
    'metasearch.defaultType': string;
  }
}
