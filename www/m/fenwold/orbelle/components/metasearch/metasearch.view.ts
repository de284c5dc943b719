/*
 * Completes the search parameters it is given with a data source and a document type, and hands
 * them to the Vue component as its "cfg".
 */
import { Consts } from '@/consts';
import MetaSearch from '@/corvex/components/metasearch/MetaSearch.vue';
import type { SearchParams } from '@/corvex/state-modules/meta-search/search-state';
import { getDataSources } from '@/corvex/state-modules/meta-search/search-types';
import ComponentView from '@/lib/component-view';
import { getConfig } from '@/lib/helpers/helpers';

/** The search page, which begins with the data source that the platform is set up for. */
export default class MetasearchView extends ComponentView {
  constructor({ cfg }: { cfg?: SearchParams } = {}) {
    const idx = getConfig('orbelle.defaultSource', Object.keys(getDataSources())[0]);
    // The given filters come last and win: { idx: 'a' } replaces the default source but keeps the
    // type.
    const filters = { idx, type: Consts.TYPE_INDEXED_DOCUMENT, ...cfg?.filters };
    // The merged filters must follow the spread, or the bare ones in cfg would overwrite them.
    super({ component: MetaSearch, props: { cfg: { ...cfg, filters } } });
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'orbelle.defaultSource': string;
  }
}
