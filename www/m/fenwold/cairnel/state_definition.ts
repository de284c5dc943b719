/*
 * Describes the catalogue's screens as a graph of states: the address segment of a state, the
 * store request that yields its data, the module that shows it and the states below it. Children
 * refer to other entries by name, so the form is described once although the root, a category and
 * a type all lead to it.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { RoutingDefinitionGraph } from '@/lib/navigation/definitions';
import routes from './constants/routes';

const {
  TYPE_SOURCE_CATEGORIES: CATEGORIES,
  TYPE_SOURCE_CATEGORY: CATEGORY,
  TYPE_SOURCE_TYPE: TYPE,
  TYPE_SOURCE_FORM: FORM,
} = Consts;

/**
 * CATEGORIES and CATEGORY share one segment, and the key that follows tells them apart. For a new
 * source with the sourceTypeKey "book" the form's address ends in "/book"; with an id nothing is
 * added.
 */
const graph: RoutingDefinitionGraph = {
  [Consts.TYPE_ROOT]: {
    type: Consts.TYPE_ROOT,
    // The first one is the home page.
    children: [{ name: CATEGORIES }, { name: CATEGORY }, { name: TYPE }, { name: FORM }],
  },
  [CATEGORIES]: {
    type: CATEGORIES,
    route: routes.SOURCE_CATEGORY,
    dataType: 'collection',
    storeUrl: 'store:source-category:getCollection',
    module: 'source-categories-state--module',
    breadcrumbIcon: 'icon-home',
    breadcrumbLabel: 'cairnel:home',
    children: [{ name: CATEGORY }],
  },
  [CATEGORY]: {
    type: CATEGORY,
    route: routes.SOURCE_CATEGORY,
    dataType: 'model',
    storeUrl: 'store:source-category:getItem',
    module: 'source-category-state--module',
    breadcrumbLabelFromModelI18n: 'title',
    children: [{ name: TYPE }, { name: FORM }],
  },
  [TYPE]: {
    type: TYPE,
    route: routes.SOURCE_TYPE,
    dataType: 'model',
    storeUrl: 'store:source-type:getItem',
    module: 'source-type-state--module',
    breadcrumbLabelFromModelI18n: 'title',
    children: [{ name: FORM }],
  },
  [FORM]: {
    type: FORM,
    route: routes.SOURCE_FORM,
    dataType: 'model',
    storeUrl: 'store:source:getForm',
    module: 'source-form-state--module',
    // A new source has no id, and no title either.
    addressEnd: ({ id, sourceTypeKey }) => (id || !sourceTypeKey ? '' : `/${sourceTypeKey}`),
    breadcrumbLabelFromCallback: ({ id }) => t(id ? 'cairnel:source' : 'cairnel:new-source'),
  },
};

export default graph;
