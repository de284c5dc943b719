import { Consts, type TypeName } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';

/** Where a query can look. */
export type QueryScope = 'all' | 'title' | 'summary' | 'header' | 'hashtag' | 'alias' | 'list';

export interface SearchTypeConfig {
  queryAllowedFields: readonly QueryScope[];
}

/** An index of documents outside of the platform. */
export interface DataSource {
  label: string;
  type?: string;
}

export interface SearchTypeOption {
  label: string;
  value: string;
}

const ownTypes: readonly string[] = [
  Consts.TYPE_CAPITALIZED_DOCUMENT,
  Consts.TYPE_ENTITY,
  Consts.TYPE_DASHBOARD,
  Consts.TYPE_WIDGET,
  Consts.TYPE_NEWSLETTER,
  Consts.TYPE_COMPANY,
  Consts.TYPE_CAPITALIZED_DUPLICATE,
  Consts.TYPE_ROI_SOURCE,
];

export const metaSearchTypesConfig: Partial<Record<string, SearchTypeConfig>> = {
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: {
    queryAllowedFields: ['all', 'title', 'summary', 'header', 'hashtag', 'alias', 'list'],
  },
  [Consts.TYPE_INDEXED_DOCUMENT]: {
    queryAllowedFields: ['all', 'title', 'summary', 'header', 'alias', 'list'],
  },
  [Consts.TYPE_ENTITY]: { queryAllowedFields: ['all', 'title', 'hashtag'] },
};

/** The indexes that the platform searches besides its own content, by their keys. The media search has its own. */
export const getDataSources = () =>
  getConfig(APP_NAME === Consts.APP_ORBELLE ? 'orbelle.datasources' : 'metasearch.datasources', {});

/** What kind of things a search of that type finds: all data sources hold indexed documents. */
export function modelTypeOf(
  searchType: string,
  dataSources: Record<string, DataSource>,
): TypeName | undefined {
  if (ownTypes.includes(searchType)) return searchType as TypeName;
  const isIndexed = searchType === Consts.TYPE_INDEXED_DOCUMENT || Object.hasOwn(dataSources, searchType);
  return isIndexed ? Consts.TYPE_INDEXED_DOCUMENT : undefined;
}

/** Whether the platform offers a type, an index or a scope of the quick search. */
export function isTypeVisible(key: string, allowed = getConfig('metasearch.allowedSearchType', {})): boolean {
  return allowed[key] ?? allowed._default ?? true;
}

/** The platform's own types that this user can search, as far as the application shows what is found. */
export function getOfferedTypes(): TypeName[] {
  const screens = mainChannel.request('states:getRoutingDefinitionGraph');
  const types: TypeName[] = [
    Consts.TYPE_CAPITALIZED_DOCUMENT,
    ...(checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_VIEW) ? [Consts.TYPE_ENTITY] : []),
    Consts.TYPE_DASHBOARD,
    Consts.TYPE_WIDGET,
    ...(getConfig('rights.featureCompanies') ? [Consts.TYPE_COMPANY] : []),
    Consts.TYPE_NEWSLETTER,
  ];
  return types.filter((type) => (type === Consts.TYPE_WIDGET ? Consts.TYPE_DASHBOARD : type) in screens);
}

export function getTypeOptions(
  allowed: Record<string, boolean>,
  dataSources: Record<string, DataSource>,
): SearchTypeOption[] {
  return [
    ...getOfferedTypes().map((value) => ({ value, label: t(`harrowby:search-types.${value}`) })),
    ...Object.entries(dataSources).map(([value, { label }]) => ({ value, label })),
  ].filter(({ value }) => isTypeVisible(value, allowed));
}

/** The scopes of a type's queries, without those that the platform has switched off for it. */
export function getScopes(searchType: string, modelType = ''): SearchTypeConfig {
  const scopes = metaSearchTypesConfig[modelType]?.queryAllowedFields ?? [];
  const isEnabled = (scope: QueryScope) => getConfig(`metasearch.queryScopes.${searchType}.${scope}`, true);
  const others = scopes.filter((scope) => scope !== 'all' && isEnabled(scope));
  return { queryAllowedFields: others.length > 0 ? ['all', ...others] : [] };
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'orbelle.datasources': Record<string, DataSource>;
    'metasearch.datasources': Record<string, DataSource>;
    [type: `metasearch.datasources.${string}.type`]: string;
    /** Which types can be searched; "_default" speaks for those that aren't named. */
    'metasearch.allowedSearchType': Record<string, boolean>;
    [scope: `metasearch.queryScopes.${string}.${string}`]: boolean;
  }
}
