import { Consts } from '@/consts';
import type { RoutingDefinitionGraph } from '@/lib/navigation/definitions';
import routes from './constants/routes';

const definitions: RoutingDefinitionGraph = {
  [Consts.TYPE_ROOT]: {
    type: Consts.TYPE_ROOT,
    children: [{ name: Consts.TYPE_SECTIONS_ALL }, { name: Consts.TYPE_GROUP }, { name: Consts.TYPE_HELP }],
  },
  [Consts.TYPE_SECTIONS_ALL]: {
    type: Consts.TYPE_SECTIONS_ALL,
    module: 'sections-state--module',
    dataType: 'collection',
    storeUrl: 'store:section:getCollection',
    breadcrumbIcon: 'icon-home',
    breadcrumbLabel: 'harrowby:breadcrumb.home',
    children: [{ name: Consts.TYPE_GROUP }],
  },
  [Consts.TYPE_GROUP]: {
    type: Consts.TYPE_GROUP,
    module: 'group-state--module',
    dataType: 'model',
    storeUrl: 'store:group:getItem',
    route: routes.GROUP,
    pageTitleFromModel: 'name',
    navbarLabelFromModel: 'name',
    breadcrumbLabelFromModel: 'name',
  },
};

export default definitions;
