/*
 * Describes the portal's states as data: which module builds a state, which request loads its
 * data, how its address and titles are made, which actions its menu offers and which states can
 * open below it. Small helpers build the parts that recur, one long list holds the states, and the
 * last step turns that list into a graph keyed by type. Children are given by name, so whoever
 * walks the graph looks each one up in it again. Conditions are functions, so they are asked when
 * needed and not while this module loads.
 */
import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import type EntityViewer from '@/corvex/components/entity/entity-viewer/entity-viewer.view';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import type Group from '@/corvex/models/group.model';
import type {
  ChildLink,
  IconOf,
  MenuOf,
  RoutingDefinitionGraph,
  StateDefinition,
} from '@/lib/navigation/definitions';
import { mainChannel } from '@/message-channels';
import type DashboardViewer from './components/dashboard-viewer/dashboard-viewer.view';
import routes from './constants/routes';

/**
 * `children('Group')` gives `[{ name: 'Group' }]`. The links are objects rather than bare names so
 * that display settings can be added to one, as `besideList` does. The order of the names is kept,
 * which the root relies on for its home page.
 */
const children = (...names: TypeName[]) => names.map((name) => ({ name }));

/** A state with a name of its own, in the title, the bar and the breadcrumb. */
const named = (key: string) => ({ pageTitle: key, navbarLabel: key, breadcrumbLabel: key });

/** A state that is named after what it shows. */
const namedAfter = (attribute: string) => ({
  pageTitleFromModel: attribute,
  navbarLabelFromModel: attribute,
  breadcrumbLabelFromModel: attribute,
});

/**
 * Needed to edit or delete a group and to take a topic out of one. The entries share this one
 * object, so a change to it reaches all three actions.
 */
const administration = { module: Consts.MODULE_SPACE, type: Consts.RIGHT_ADMIN };

/**
 * Needed for the actions that change an entity: adding information, editing it or its pages, and
 * deleting it. Printing changes nothing and goes without.
 */
const ontology = { module: Consts.MODULE_ONTO, type: Consts.RIGHT_EDIT };

/** What is done to a topic's content is offered on its own page alone, not on its cards. */
const onOwnPage = {
  // Asked anew each time, because the same menu serves the topic's page and its cards. With no
  // current context the comparison is with undefined and the action stays hidden. The object is
  // spread into an entry, so it would replace a `condition` written before it; an entry that needs
  // both has to combine them in one function.
  condition: () => mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_DASHBOARD,
};

/**
 * Shared by topics and entities, so both need a `toggleFollow` method and an `isFollowed`
 * attribute. These are given as text, so renaming either one in the models has to be repeated
 * here. `MyFollowedTopicsState` reads the same attribute to find out whether its list is empty.
 */
const follow: IconOf<Dashboard | Entity> = {
  icon: 'eye',
  callback: 'toggleFollow',
  modelStyle: 'isFollowed',
  label: 'main:follow.actions.follow',
};

/**
 * Plain links to both kinds of document, for the document list. They are not changed when
 * `besideList` is mapped over them: it copies each link and adds the position and the breakpoint,
 * so `{ name }` becomes `{ name, displayPosition, replaceBreakpoint: 'md' }`. The inbox builds its
 * own link, as it holds capitalized documents only.
 */
const documents = children(Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT);

/** A document shows beside its list where there is room for both. */
const besideList = (link: ChildLink): ChildLink => ({
  ...link,
  displayPosition: Consts.STATES_LAYOUT_PARENT,
  replaceBreakpoint: 'md',
});

/**
 * A new state needs an entry here and its name among the children of every state it can open from,
 * the root included if it can stand alone. `module` is the file name in `state-modules` with
 * `--module` behind it, so `group-state--module` belongs to `group-state.ts`; renaming the file
 * means changing the text. A state that shows and one that edits may share a module, whose class
 * then looks at the type. States with the data type `model` carry an id in their address, those
 * with `collection` do not.
 */
const states: StateDefinition[] = [
  {
    type: Consts.TYPE_ROOT,
    // The first one is the portal's home
    children: children(
      Consts.TYPE_SECTIONS_ALL,
      Consts.TYPE_SECTION,
      Consts.TYPE_GROUP,
      Consts.TYPE_DASHBOARD,
      Consts.TYPE_DASHBOARD_EDIT,
      Consts.TYPE_BATTLECARDS_DASH,
      Consts.TYPE_COMPANY,
      Consts.TYPE_COMPANY_EDIT,
      Consts.TYPE_ENTITY,
      Consts.TYPE_NEWSLETTER,
      Consts.TYPE_NEWSLETTER_EDIT,
      Consts.TYPE_CAPITALIZED_DOCUMENT,
      Consts.TYPE_INDEXED_DOCUMENT,
      Consts.TYPE_DOC_LIST,
      Consts.TYPE_INBOX,
      Consts.TYPE_META_SEARCH,
      Consts.TYPE_MY_TOPICS,
      Consts.TYPE_USER_TOPICS,
      Consts.TYPE_MY_FOLLOWED_TOPICS,
      Consts.TYPE_MY_FOLLOWED_NEWSLETTERS,
      Consts.TYPE_MY_ENTITIES,
      Consts.TYPE_MY_CONTRIBUTIONS,
      Consts.TYPE_MY_BASKETS,
      Consts.TYPE_ENTITY_ADMIN,
      Consts.TYPE_HELP,
    ),
  },

  // The sections and their topics
  {
    type: Consts.TYPE_SECTIONS_ALL,
    module: 'sections-state--module',
    dataType: 'collection',
    storeUrl: 'store:section:getCollection',
    navbarLabel: 'harrowby:navbar.home',
    breadcrumbLabel: 'harrowby:navbar.home',
    breadcrumbIcon: 'icon-home',
    hasEditMode: true,
    children: children(Consts.TYPE_GROUP),
  },
  // Search results lead here; a section shows on the home page.
  { type: Consts.TYPE_SECTION },
  {
    type: Consts.TYPE_GROUP,
    module: 'group-state--module',
    dataType: 'model',
    storeUrl: 'store:group:getItem',
    route: routes.GROUP,
    ...namedAfter('name'),
    hasEditMode: true,
    menuActions: [
      { label: 'main:common.edit', callback: 'onClickEdit', rights: administration },
      { separator: true },
      { label: 'main:common.delete', callback: 'onClickDelete', rights: administration },
    ] satisfies MenuOf<Group>,
    children: children(Consts.TYPE_DASHBOARD, Consts.TYPE_DASHBOARD_EDIT, Consts.TYPE_ENTITY),
  },
  {
    type: Consts.TYPE_DASHBOARD,
    module: 'dashboard-state--module',
    dataType: 'model',
    storeUrl: 'store:dashboard:getItem',
    route: routes.DASHBOARD,
    storeOptions: { withWidgets: true },
    ...namedAfter('name'),
    breadcrumbIcon: 'icon-view-dashboard',
    hasEditMode: true,
    iconAction: follow,
    menuActions: [
      {
        label: 'harrowby:dashboard.add-widget',
        callback: 'showWidgetAddMenu',
        rights: { module: Consts.MODULE_SPACE, type: Consts.RIGHT_ADD },
        hiddenOnScreenSize: 'xs',
        ...onOwnPage,
      },
      {
        label: 'harrowby:dashboard.layout',
        callback: 'showLayoutSelect',
        modelCondition: 'mayBeChanged',
        hiddenOnScreenSize: 'xs',
        ...onOwnPage,
      },
      { label: 'main:common.edit', callback: 'onClickEdit', modelCondition: 'mayBeChanged' },
      { label: 'harrowby:dashboard.share', callback: 'onClickShare', modelCondition: 'mayBeChanged' },
      {
        label: 'harrowby:dashboard.duplicate',
        callback: 'onClickDuplicate',
        rights: { module: Consts.MODULE_SPACE, type: Consts.RIGHT_ADD },
      },
      {
        label: 'harrowby:dashboard.remove-from-group',
        callback: 'OnClickRemove',
        rights: administration,
        // The same topic can be reached in several ways: `groups/3/dashboards/4` has a group above
        // it, while `dashboards/4` has none that it could be removed from. The condition comes on
        // top of the administration right, and is a function because the context changes as the
        // user moves about.
        condition: () => mainChannel.request('states:isInContextOf', Consts.TYPE_GROUP),
      },
      { separator: true },
      { label: 'harrowby:dashboard.print', callback: 'print', hiddenOnScreenSize: 'xs', ...onOwnPage },
      { label: 'harrowby:dashboard.word-export', callback: 'exportToWord', ...onOwnPage },
      { separator: true },
      { label: 'main:common.delete', callback: 'onClickDelete', modelCondition: 'mayBeChanged' },
    ] satisfies MenuOf<Dashboard, DashboardViewer>,
    children: children(Consts.TYPE_DASHBOARD_EDIT, Consts.TYPE_COMPANY, Consts.TYPE_NEWSLETTER),
  },
  {
    type: Consts.TYPE_DASHBOARD_EDIT,
    module: 'dashboard-state--module',
    dataType: 'model',
    storeUrl: 'store:dashboard:getItem',
    route: `${routes.EDIT}/${routes.DASHBOARD}`,
    ...named('korvane:topic-wizard.title'),
    breadcrumbIcon: 'icon-pencil',
    // Otherwise the next new topic would be the last one again.
    alwaysCreateNewInstance: true,
  },
  {
    type: Consts.TYPE_BATTLECARDS_DASH,
    module: 'battlecard-state--module',
    dataType: 'model',
    storeUrl: 'store:dashboard:getItem',
    storeOptions: { withWidgets: true },
    route: routes.BATTLECARDS,
    addressOptions: ['cards'],
    ...named('harrowby:battlecards.title'),
    breadcrumbIcon: 'icon-select-compare',
  },

  // Companies and entities
  {
    type: Consts.TYPE_COMPANY,
    module: 'company-state--module',
    dataType: 'model',
    storeUrl: 'store:company:getItem',
    route: routes.COMPANY,
    ...namedAfter('name'),
    breadcrumbIcon: 'icon-building',
    children: children(Consts.TYPE_COMPANY_EDIT, Consts.TYPE_INDEXED_DOCUMENT),
  },
  {
    type: Consts.TYPE_COMPANY_EDIT,
    module: 'company-state--module',
    dataType: 'model',
    storeUrl: 'store:company:getItem',
    route: `${routes.EDIT}/${routes.COMPANY}`,
    ...named('harrowby:company-edit.title'),
    breadcrumbIcon: 'icon-pencil',
  },
  {
    type: Consts.TYPE_ENTITY,
    module: 'entity-state--module',
    dataType: 'model',
    storeUrl: 'store:entity:getItem',
    route: routes.ENTITY,
    ...namedAfter('title'),
    breadcrumbIcon: 'icon-account-box',
    iconAction: follow,
    menuActions: [
      {
        label: 'main:entity.actions.add',
        callback: 'triggerToggleAddInformationsView',
        rights: ontology,
        // Wider screens have it in the entity's header.
        condition: () => App.isMobileSize(),
      },
      { label: 'main:common.edit', callback: 'onClickEdit', rights: ontology },
      { label: 'main:entity.pages.title', callback: 'onClickEditPages', rights: ontology },
      {
        label: 'harrowby:dashboard.print',
        callback: 'print',
        hiddenOnScreenSize: 'xs',
        // A classic page can show an entity without its state.
        condition: () => mainChannel.request('states:getCurrentContext')?.type === Consts.TYPE_ENTITY,
      },
      { separator: true },
      { label: 'main:common.delete', callback: 'onClickDelete', rights: ontology },
    ] satisfies MenuOf<Entity, EntityViewer>,
  },

  // Newsletters and documents
  {
    type: Consts.TYPE_NEWSLETTER,
    module: 'newsletter-state--module',
    dataType: 'model',
    storeUrl: 'store:newsletter:getItem',
    storeOptions: { withHistory: true, withOwners: true },
    route: routes.NEWSLETTER,
    ...namedAfter('name'),
    // Writes what follows the newsletter's own id in the address when something from its history
    // is shown. It gets the state's options and the type of the state below, if there is one. The
    // result has to fit the router's patterns, `newsletters/:id/newsletter-history/:id` and the
    // longer one with a document behind it; a change to either side breaks reopening the address.
    addressEnd({ newsletterHistoryId, shownHistoryId }, below) {
      // With a shown id of 9 and a newsletter history id of 4, a capitalized document below gives
      // 9, and anything else gives 4. If a document is below but no shown id is set, the
      // expression falls through to 4 as well. The brackets matter for reading only, since `&&`
      // binds more tightly than `||`.
      const id = (below === Consts.TYPE_CAPITALIZED_DOCUMENT && shownHistoryId) || newsletterHistoryId;
      // For newsletter 6 and history id 9 this makes `newsletters/6/newsletter-history/9`. The
      // slash comes first because the text goes directly behind the newsletter's id. Without an id
      // the empty text leaves the address at `newsletters/6`.
      return id ? `/${routes.NEWSLETTER_HISTORY}/${id}` : '';
    },
    breadcrumbIcon: 'icon-newspaper',
    children: children(Consts.TYPE_NEWSLETTER_EDIT, Consts.TYPE_CAPITALIZED_DOCUMENT),
  },
  {
    type: Consts.TYPE_NEWSLETTER_EDIT,
    module: 'newsletter-state--module',
    dataType: 'model',
    storeUrl: 'store:newsletter:getItem',
    storeOptions: { withOwners: true },
    route: `${routes.EDIT}/${routes.NEWSLETTER}`,
    ...named('korvane:newsletter-wizard.admin.title'),
    breadcrumbIcon: 'icon-pencil',
    alwaysCreateNewInstance: true,
  },
  {
    type: Consts.TYPE_CAPITALIZED_DOCUMENT,
    module: 'document-state--module',
    dataType: 'model',
    storeUrl: 'store:capitalized-document:getItem',
    storeOptions: {
      with_tags: true,
      with_nbComments: true,
      withRubrique: true,
      withRelevance: true,
      withDupScore: true,
    },
    route: routes.CAPITALIZED_DOCUMENT,
    ...namedAfter('title'),
    breadcrumbIcon: 'icon-file-document-box',
    isRelativeState: true,
  },
  {
    type: Consts.TYPE_INDEXED_DOCUMENT,
    module: 'document-state--module',
    dataType: 'model',
    storeUrl: 'store:indexed-document:getItem',
    route: routes.INDEXED_DOCUMENT,
    ...namedAfter('title'),
    breadcrumbIcon: 'icon-file-document-box',
    isRelativeState: true,
  },
  {
    type: Consts.TYPE_DOC_LIST,
    module: 'doclist-state--module',
    dataType: 'collection',
    storeUrl: 'store:capitalized-document:getDocList',
    route: routes.DOC_LIST,
    addressOptions: ['docListIds', 'docListParams'],
    ...named('harrowby:doclist-viewer.title'),
    breadcrumbIcon: 'icon-file-document-box',
    alwaysCreateNewInstance: true,
    children: documents.map(besideList),
  },
  {
    type: Consts.TYPE_INBOX,
    module: 'inbox-state--module',
    dataType: 'collection',
    storeUrl: 'store:inbox:getDocList',
    route: routes.INBOX,
    ...named('harrowby:breadcrumb.inbox'),
    breadcrumbIcon: 'icon-mail',
    children: children(Consts.TYPE_CAPITALIZED_DOCUMENT).map(besideList),
  },
  {
    type: Consts.TYPE_META_SEARCH,
    module: 'metasearch-state--module',
    dataType: 'collection',
    route: routes.METASEARCH,
    ...named('harrowby:breadcrumb.search'),
    breadcrumbIcon: 'icon-search',
    alwaysCreateNewInstance: true,
    displayQuickSearch: false,
  },

  // My space
  {
    type: Consts.TYPE_MY_TOPICS,
    module: 'my-topics-state--module',
    dataType: 'collection',
    storeUrl: 'store:dashboard:getCollection',
    route: routes.MY_TOPICS,
    ...named('harrowby:navbar.my-topics'),
    breadcrumbIcon: 'icon-view-dashboard',
    children: children(Consts.TYPE_DASHBOARD, Consts.TYPE_DASHBOARD_EDIT),
  },
  {
    type: Consts.TYPE_USER_TOPICS,
    module: 'user-topics-state--module',
    dataType: 'model',
    storeUrl: 'store:user:getItem',
    route: routes.USER_TOPICS,
    ...namedAfter('presentationName'),
    breadcrumbIcon: 'icon-user',
    hasEditMode: true,
    children: children(Consts.TYPE_DASHBOARD, Consts.TYPE_DASHBOARD_EDIT),
  },
  {
    type: Consts.TYPE_MY_FOLLOWED_TOPICS,
    module: 'my-followed-topics-state--module',
    dataType: 'collection',
    storeUrl: 'store:published-topic:getCollection',
    route: routes.MY_FOLLOWED_TOPICS,
    ...named('harrowby:navbar.my-followed-topics'),
    breadcrumbIcon: 'icon-eye',
    children: children(Consts.TYPE_DASHBOARD, Consts.TYPE_DASHBOARD_EDIT),
  },
  {
    type: Consts.TYPE_MY_FOLLOWED_NEWSLETTERS,
    module: 'my-followed-newsletters-state--module',
    dataType: 'collection',
    storeUrl: 'store:newsletter:getCollection',
    storeOptions: { all: true, filters: { onlysubscribe: true } },
    route: routes.MY_FOLLOWED_NEWSLETTERS,
    ...named('harrowby:navbar.my-followed-newsletters'),
    breadcrumbIcon: 'icon-newspaper',
    children: children(Consts.TYPE_NEWSLETTER),
  },
  {
    type: Consts.TYPE_MY_ENTITIES,
    module: 'my-entity-state--module',
    dataType: 'collection',
    storeUrl: 'store:entity:getCollection',
    storeOptions: { filters: { filter_myEntities: true } },
    route: routes.MY_ENTITIES,
    ...named('harrowby:navbar.my-entities'),
    breadcrumbIcon: 'icon-account-box',
    children: [
      {
        name: Consts.TYPE_ENTITY,
        displayPosition: Consts.STATES_LAYOUT_PARENT,
        replaceBreakpoint: 'lg',
      },
    ],
  },
  {
    type: Consts.TYPE_MY_CONTRIBUTIONS,
    module: 'my-contributions.state--module',
    dataType: 'collection',
    route: routes.MY_CONTRIBUTIONS,
    ...named('harrowby:navbar.my-contributions'),
    breadcrumbIcon: 'icon-add-contribution',
  },
  {
    type: Consts.TYPE_MY_BASKETS,
    module: 'my-baskets-state--module',
    dataType: 'collection',
    storeUrl: 'store:basket:getCollection',
    route: routes.MY_BASKETS,
    ...named('harrowby:navbar.my-baskets'),
    breadcrumbIcon: 'icon-basket',
    children: children(Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_NEWSLETTER),
  },

  {
    type: Consts.TYPE_ENTITY_ADMIN,
    module: 'entity-admin-state--module',
    dataType: 'collection',
    route: routes.ENTITY_ADMIN,
    ...named('harrowby:breadcrumb.entity-admin'),
    breadcrumbIcon: 'icon-account-box',
  },
  {
    type: Consts.TYPE_HELP,
    module: 'help-state--module',
    dataType: 'collection',
    storeUrl: 'store:help:getToC',
    route: routes.HELP,
    ...named('harrowby:breadcrumb.help'),
    breadcrumbIcon: 'icon-help-circled',
  },
];

/**
 * Keyed by type, so a state is found without searching the list. If two entries had the same type,
 * the later one would silently replace the earlier, so each type may stand in the list only once.
 * A type without an entry gives undefined, which readers of the graph have to expect. The values
 * are the very objects of the list, not copies, so changing one changes the definition for
 * everybody.
 */
const graph: RoutingDefinitionGraph = Object.fromEntries(states.map((state) => [state.type, state]));

export default graph;
