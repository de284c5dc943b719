/*
 * Describes the states of the media search as a graph: a search and a document, linked by the
 * names in their children. The segments come from the route constants, while the router spells out
 * the same texts in its patterns, so both have to change together.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { RoutingDefinitionGraph, StateConfig } from '@/lib/navigation/definitions';
import routes from './constants/routes';

/** A search is named after its words. */
function nameSearch({ filters = {} }: StateConfig = {}): string {
  const type = t('harrowby:search-types.IndexedDocument');
  // The query may be one text or a list of words, and may be missing.
  const { query = [] } = filters as { query?: string | string[] };
  // Wrapping and flattening treats both forms alike: 'sun' gives "sun", ['sun', 'wind'] gives
  // "sun, wind". A missing or empty query gives an empty label, and the type then stands alone.
  const label = [query].flat().join(', ');
  return label ? t('harrowby:breadcrumb.search-label', { type, label }) : type;
}

/**
 * The document is a child of the root as well as of the search, so it can be opened by its own
 * address or from a result.
 */
const graph: RoutingDefinitionGraph = {
  [Consts.TYPE_ROOT]: {
    type: Consts.TYPE_ROOT,
    // The first one is the home page.
    children: [{ name: Consts.TYPE_META_SEARCH }, { name: Consts.TYPE_INDEXED_DOCUMENT }],
  },
  [Consts.TYPE_META_SEARCH]: {
    type: Consts.TYPE_META_SEARCH,
    module: 'orb-metasearch-state--module',
    dataType: 'collection',
    route: routes.METASEARCH,
    pageTitle: 'harrowby:meta-search.title',
    navbarLabel: 'harrowby:meta-search.title',
    breadcrumbLabelFromCallback: nameSearch,
    breadcrumbIcon: 'icon-search',
    alwaysCreateNewInstance: true,
    displayQuickSearch: false,
    children: [
      {
        name: Consts.TYPE_INDEXED_DOCUMENT,
        displayPosition: Consts.STATES_LAYOUT_PARENT,
        replaceBreakpoint: 'lg',
      },
    ],
  },
  [Consts.TYPE_INDEXED_DOCUMENT]: {
    type: Consts.TYPE_INDEXED_DOCUMENT,
    module: 'orb-document-state--module',
    dataType: 'model',
    storeUrl: 'store:indexed-document:getItem',
    route: routes.INDEXED_DOCUMENT,
    pageTitleFromModel: 'title',
    navbarLabelFromModel: 'title',
    breadcrumbLabelFromModel: 'title',
    breadcrumbIcon: 'icon-file-document-box',
    isRelativeState: true,
  },
};

export default graph;
