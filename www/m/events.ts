/** The names of the notifications on `ventChannel`; some also go to the pages around a frame on `korvaneChannel`. */
export const Events = {
  // Navigation
  STATES_INIT: 'states:init',
  STATES_NAVIGATE: 'states:navigate',
  STATES_REPLACE: 'states:replace',
  STATES_GO_BACK: 'states:go-back',
  STATES_GO_BACK_TO_KORVANE: 'states:go-back-to-korvane',
  STATES_UPDATE_BEFORE_NAVIGATE: 'states:update:before-navigate',
  STATES_UPDATE_AFTER_NAVIGATE: 'states:update:after-navigate',
  STATES_TRIGGER_STATE_ACTION: 'states:action:trigger',
  STATES_AFTER_STATE_ACTION: 'states:action:after',
  GO_HOME: 'states:go-home',
  ROUTE_NOT_FOUND: 'states:route-not-found',

  // Layouts
  APP_START_MAIN_LAYOUT: 'layout:start',
  STATES_DISPLAY_CHILD_VIEW: 'layout:display:child',
  STATES_DISPLAY_INNER_LAYOUT_LEFT_VIEW: 'layout:display:left',
  STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW: 'layout:display:main',
  STATES_DISPLAY_INNER_LAYOUT_RIGHT_VIEW: 'layout:display:right',
  HIDE_INNER_LAYOUT_RIGHT: 'layout:hide:right',
  HEADER_HEIGHT_CHANGED: 'layout:header-height-changed',
  TOGGLE_RIGHT_DRAWER_OVERLAY: 'layout:right-drawer-overlay:toggle',
  IFRAME_RESIZE_HEIGHT: 'iframe:resize-height',

  // Errors and connection
  ON_BEFORE_ERROR: 'error:before',
  ON_AFTER_ERROR: 'error:after',
  ERROR_HTTP_403: 'error:http:403',
  ERROR_HTTP_404: 'error:http:404',
  ERROR_HTTP_CUSTOM: 'error:http:custom',
  ERROR_HTTP_DEFAULT: 'error:http:default',
  ERROR_RESET_STATES: 'error:reset-states',
  MODULE_LOAD_FAILED: 'module:load:failed',
  GO_TO_MOBILE_OFFLINE: 'mobile:offline',
  GO_TO_MOBILE_ONLINE: 'mobile:online',

  // Loader, dialogs and the generic modal
  SHOW_LOADER: 'loader:show',
  HIDE_LOADER: 'loader:hide',
  DIALOG_CLOSE: 'dialog:close',
  DIALOG_CLOSE_ON_SUCCESS: 'dialog:close-on-success',
  DIALOG_TOGGLE_BUTTONS: 'dialog:toggle-buttons',
  SHOW_MODAL: 'modal:show',
  HIDE_MODAL: 'modal:hide',
  BUTTON_CONFIRM_MODAL: 'modal:button:confirm',
  BUTTON_CANCEL_MODAL: 'modal:button:cancel',
  VALIDATE_MODAL: 'modal:validate',
  CANCEL_MODAL: 'modal:cancel',

  // What a view tells its owner; the "rendered" ones are DOM events that rise through the page
  VIEW_SUCCESS: 'view:success',
  VIEW_CANCEL: 'view:cancel',
  VIEW_CLOSE: 'view:close',
  VIEW_IS_FULLY_LOADED: 'view:fully-loaded',
  VIEW_RENDERED: 'view:rendered',
  WIDGET_RENDERED: 'widget:rendered',
  DASHBOARD_RENDERED: 'dashboard:rendered',
  BTN_CLICK: 'btn:click',
  BTN_DELETE_CLICK: 'btn:delete:click',

  // Names of the model methods behind the edit and delete commands
  CALLBACK_EDIT: 'onClickEdit',
  CALLBACK_DELETE: 'onClickDelete',

  // Side menu, profile and help
  SIDEBAR_TOGGLE: 'sidebar:toggle',
  SUBMENU_TOGGLE: 'submenu:toggle',
  EDIT_PROFILE: 'profile:edit',
  EDIT_NOTIFICATIONS: 'profile:edit-notifications',
  SHOW_PROFILE_EDITION: 'profile:edition:show',
  HIDE_PROFILE_EDITION: 'profile:edition:hide',
  SAVE_AVATAR: 'profile:avatar:save',
  DISPLAY_HELP: 'help:display',
  HIDE_HELP: 'help:hide',
  DISPLAY_HELP_SECTION: 'help:section:display',
  TOGGLE_HELP_SEARCH_RESULTS: 'help:search-results:toggle',

  // Portal menus
  STATES_NAVIGATE_SECTIONS: 'portal:navigate:sections',
  STATES_NAVIGATE_VIA_MAIN_MENU: 'portal:navigate:main-menu',
  STATES_GO_TO_ANCHOR: 'portal:anchor:go',
  STATES_GO_TO_FIRST_ANCHOR: 'portal:anchor:go-first',
  TOGGLE_NAVBAR_DROPDOWN: 'portal:navbar-dropdown:toggle',
  TOGGLE_MY_SPACE_MODE: 'portal:my-space-mode:toggle',
  UPDATE_INBOX_NOTIFICATIONS: 'portal:notifications:update',

  // Search
  STATES_NAVIGATE_SEARCH: 'search:navigate',
  SET_CURRENT_SCOPE: 'search:scope:set',
  TOGGLE_SEARCH_HISTORY: 'search:history:toggle',
  SEARCH_DROPDOWN_ALL_RESULTS_FETCHED: 'search:dropdown:all-results-fetched',
  META_SEARCH_AFTER_SEARCH: 'search:after-search',

  // Dashboards and widgets
  DASHBOARD_SHARE_SUCCESS: 'dashboard:share:success',
  TOGGLE_DRAG: 'dashboard:drag:toggle',
  TOGGLE_FOLLOWED: 'followed:toggle',
  CHART_SERIES_CLICKED: 'chart:series:clicked',
  WIDGET_DISPLAY_DOCUMENT_LIST: 'widget:display-document-list',
  WIDGET_REFRESH_START: 'widget:refresh:start',
  WIDGET_REFRESH_DONE: 'widget:refresh:done',
  METAWIDGET_FILTERS_UPDATED: 'metawidget:filters:updated',
  METAWIDGET_RESET: 'metawidget:reset',

  // Entities
  ENTITY_MODIFIED: 'entity:modified',
  ENTITY_IS_RENDERED: 'entity:rendered',
  ENTITY_ADD_INFORMATIONS: 'entity:add-informations',
  ENTITY_ADD_RELATION: 'entity:add-relation',
  ENTITY_GET_COMMENTS_VIEW: 'entity:get:comments-view',
  ENTITY_GET_SELECTED_DASHBOARD: 'entity:get:selected-dashboard',
  ENTITY_GET_SELECTED_ENTITY: 'entity:get:selected-entity',
  ENTITY_HELPER_SELECTED_ENTITY_CHANGED: 'entity:helper:entity-changed',
  ENTITY_HELPER_SELECTED_RELATION_CHANGED: 'entity:helper:relation-changed',
  ENTITY_HELPER_SELECTED_RELATION_HOVER: 'entity:helper:relation-hover',
  ENTITY_NEW_CUSTOMFIELD_CREATED: 'entity:customfield:created',
  ENTITY_NEW_RELATION_CREATED: 'entity:relation:created',
  ENTITY_REFRESH_AREA: 'entity:refresh:area',
  ENTITY_REFRESH_CUSTOMFIELDS: 'entity:refresh:customfields',
  ENTITY_REFRESH_ENTITY_DASHBOARDS: 'entity:refresh:dashboards',
  ENTITY_REFRESH_ENTITY_GRAPH: 'entity:refresh:graph',
  ENTITY_REFRESH_ENTITY_SCORE: 'entity:refresh:score',
  ENTITY_REFRESH_NEWSLETTERS: 'entity:refresh:newsletters',
  ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW: 'entity:toggle:add-informations',
  ENTITY_TOGGLE_ADD_NEWSLETTER_VIEW: 'entity:toggle:add-newsletter',
  ENTITY_TOGGLE_ADD_RELATION_VIEW: 'entity:toggle:add-relation',
  ENTITY_TOGGLE_COMMENTS_VIEW: 'entity:toggle:comments',

  // Documents and their viewer
  DOCUMENT_CLICKED: 'document:clicked',
  DOCUMENT_SELECTED: 'document:selected',
  DOCLIST_SELECT_FIRST: 'document-list:select-first',
  DOCLIST_GRID_REFRESH: 'document-list:grid:refresh',
  GRID_REFRESH: 'grid:refresh',
  DOCUMENT_VIEWER_NEW: 'document-viewer:new',
  DOCUMENT_VIEWER_REFRESH_ATTACHMENTS: 'document-viewer:refresh-attachments',
  DOCUMENT_VIEWER_TOGGLE_I18N: 'document-viewer:language:toggle',
  DOCUMENT_VIEWER_TOGGLE_ACTIVE_I18N: 'document-viewer:language:toggle-active',
  DOCUMENT_CALLBACK_DISPLAY_VIDEO: 'document:video:display',
  DOCUMENT_CALLBACK_DISPLAY_VIDEO_ERROR: 'document:video:display-error',
  ON_DOCUMENT_ATTRIBUTE_CHANGE: 'document:attribute-change',
  /** Classic pages send this one under its plain name. */
  SOURCE_READER_AFTER_CAPITALIZE: 'SOURCE_READER_AFTER_CAPITALIZE',

  // Names of the toolbar methods behind the export entries
  DOCUMENT_CALLBACK_PDF_EXPORT: 'pdfExport',
  DOCUMENT_CALLBACK_WORD_EXPORT: 'wordExport',
  DOCUMENT_CALLBACK_SHAREPOINT_EXPORT: 'exportToSharepoint',

  // Comments
  REMOVE_COMMENTS_HIGHLIGHT: 'comments:highlight:remove',
  TOGGLE_COMMENTS_SEARCH_RESULTS: 'comments:search-results:toggle',

  // Baskets and newsletters
  BASKET_OPEN: 'basket:open',
  BASKET_SHOWN: 'basket:shown',
  BASKET_CLOSE: 'basket:close',
  BASKET_REFRESH: 'basket:refresh',
  UNSELECT_BASKET: 'basket:unselect',
  NEWSLETTER_EDIT: 'newsletter:edit',
  NEWSLETTER_HISTORY_SELECT: 'newsletter:history:select',
  NEWSLETTER_STATS_UPDATE: 'newsletter:stats:update',

  // Contributions
  LAYOUT_SHOW_PREVIEW: 'layout:showPreview',
  LAYOUT_SHOW_NEW_CREATION: 'layout:showNewCreation',
  LAYOUT_SHOW_IN_TAB_CONTENT: 'layout:showInTabContent',

  // News feed
  ARTICLE_LIST_OPEN: 'article-list:open',
  ARTICLE_SELECT: 'article:select',
  ARTICLE_OPEN: 'article:open',
  ARTICLE_CLOSE: 'article:close',
  ARTICLE_HIDE: 'article:hide',
  ARTICLE_VALIDATE: 'article:validate',
  ARTICLE_DISCARD: 'article:discard',
  ARTICLE_UNPROCESS: 'article:unprocess',
  ARTICLE_PROCESS: 'article:process',
  ARTICLE_PROCESSED: 'article:processed',
  ARTICLE_EDIT: 'article:edit',
  ARTICLE_EDITED: 'article:edited',
  ARTICLE_EDITION_CANCELED: 'article:edition:canceled',
  ARTICLE_CLEANED: 'article:cleaned',
  CONTENT_BLOCK_CLICKED: 'article:content-block:clicked',
  BASKET_ARTICLE_SAVE: 'basket-article:save',
  BASKET_ARTICLE_REMOVE: 'basket-article:remove',
  DOCUMENT_PROCESS_ERROR: 'document:process-error',

  // Sources; the source store answers requests under the first three names
  SOURCE_TOGGLE: 'source:toggle',
  SOURCE_RESET: 'source:reset',
  SOURCE_DELETE: 'source:delete',
  SOURCE_EDIT: 'source:edit',
  SOURCE_EDIT_SUBMIT: 'source:edit:submit',
  SOURCE_EDIT_SUCCESS: 'source:edit:success',
  SOURCE_EDIT_CANCEL: 'source:edit:cancel',
  SOURCE_EXPORT: 'source:export',
  SOURCE_LIST_REFRESH: 'source-list:refresh',
  SOURCE_TREE_NAVIGATE: 'source-tree:navigate',
  SOURCE_TREE_REFRESH: 'source-tree:refresh',
  CAIRN_SHOW_SNACKBAR: 'source-catalogue:snackbar',

  // Address book
  ADDRESS_BOOK_CONTACT_ADD: 'address-book:contact:add',
  ADDRESS_BOOK_CONTACT_EDIT: 'address-book:contact:edit',
  ADDRESS_BOOK_CONTACT_DELETE: 'address-book:contact:delete',
  ADDRESS_BOOK_GROUP_ADD: 'address-book:group:add',
  ADDRESS_BOOK_GROUP_EDIT: 'address-book:group:edit',
  ADDRESS_BOOK_GROUP_DELETE: 'address-book:group:delete',
  ADDRESS_BOOK_GROUP_DELETED: 'address-book:group:deleted',
  ADDRESS_BOOK_REFRESH: 'address-book:refresh',
  ADDRESS_BOOK_REFRESH_GROUPS: 'address-book:refresh-groups',
  ADDRESS_BOOK_IMPORT_VALIDATION: 'address-book:import:validation',
  ADDRESSBOOK_DONT_ASK_AGAIN: 'address-book:dont-ask-again',

  // Hashtags
  HASHTAG_GRID_REFRESH: 'hashtag:grid:refresh',
  HASHTAG_GROUP_ADD: 'hashtag:group:add',
} as const;

/**
 * The union of the values, not of the keys: 'states:init' belongs to it, 'STATES_INIT' does not.
 * It rests on the `as const` above, without which each value would widen to `string` and this type
 * would accept any text. The same literal types let an entry such as `Events.SHOW_LOADER` serve as
 * a computed key in `EventPayloads`. A new entry joins the union by itself. Two entries with the
 * same value would collapse into one member and be one and the same notification at run time, so
 * values have to stay distinct. Method names such as 'pdfExport' are members too.
 */
export type EventName = (typeof Events)[keyof typeof Events];

/**
 * What each notification carries. Whoever sends one declares it beside the code that does:
 *
 *   declare module '@/events' {
 *     interface EventPayloads { [Events.SHOW_LOADER](options?: LoaderOptions): void }
 *   }
 */
// oxlint-disable-next-line typescript/no-empty-object-type, typescript/no-empty-interface
export interface EventPayloads {}

/**
 * The same object as the named export, so a notification sent through one import form reaches a
 * listener bound through the other. `as const` binds the type checker alone and does not freeze
 * the object: an assignment that gets past the types would change the name for every importer.
 */
export default Events;
