const relevanceLevels = [3, 2, 1, -1] as const;

/** Names that the whole system shares, and those that it shares with the platform. */
export const Consts = {
  // Applications: the name that a page runs under
  APP_KORVANE: 'korvane',
  APP_BRIGHTFOLD: 'harrowby',
  APP_LANTERNEL: 'quillet',
  APP_ORBELLE: 'orbelle',
  APP_CAIRNEL: 'cairnel',
  APP_CONTRIBUTE: 'contribute',
  APP_DOCS: 'docs',
  /** The portal in the list of application icons. */
  APP_BRIGHTFOLD_KEY: 'harrowby',

  // Applications: the code that opens their page ("/m/?qlt"), and under which their main module loads
  APP_KORVANE_URL: 'krv',
  APP_BRIGHTFOLD_URL: 'brf',
  APP_LANTERNEL_URL: 'qlt',
  APP_ORBELLE_URL: 'orb',
  APP_CAIRNEL_URL: 'crn',
  APP_CONTRIBUTE_URL: 'ctr',
  APP_DOCS_URL: 'doc',

  // Resources: the platform's "@type", which also names the model class and, where it has one, the navigation state
  TYPE_ACTIVITY_LOG: 'ActivityLog',
  TYPE_ADDRESS_BOOK_CONTACT: 'AddressBookContact',
  TYPE_ADDRESS_BOOK_GROUP: 'AddressBookGroup',
  TYPE_ATTACHMENT: 'Attachment',
  TYPE_BASKET: 'Basket',
  TYPE_BASKET_ARTICLE: 'BasketArticle',
  TYPE_BOUQUET: 'Bouquet',
  TYPE_CAPITALIZED_DOCUMENT: 'CapitalizedDocument',
  TYPE_CAPITALIZED_DUPLICATE: 'CapitalizedDocumentDuplicate',
  TYPE_COMMENT: 'Comment',
  TYPE_COMPANY: 'Company',
  TYPE_COMPANY_NEWS: 'CompanyMarketNews',
  TYPE_COMPANY_STATISTICS: 'CompanyStatistics',
  TYPE_CONTEXT: 'Context',
  TYPE_DASHBOARD: 'Dashboard',
  TYPE_DOCUMENT_RELEVANCE_VOTE: 'DocumentRelevanceVote',
  TYPE_ENTITY: 'Entity',
  TYPE_GROUP: 'Group',
  TYPE_HASHTAG: 'Hashtag',
  TYPE_HASHTAG_GROUP: 'HashtagGroup',
  TYPE_HELP: 'Help',
  TYPE_INBOX: 'Inbox',
  TYPE_INDEXED_DOCUMENT: 'IndexedDocument',
  TYPE_KDB_ALIAS: 'KDBAlias',
  TYPE_KDB_LIST: 'KDBList',
  TYPE_METAWIDGET: 'MetaWidget',
  TYPE_MODULE_PERMISSION: 'ModulePermission',
  TYPE_NEWSLETTER: 'Newsletter',
  TYPE_NEWSLETTER_HISTORY: 'NewsletterHistory',
  TYPE_NEWSLETTER_SKIN: 'NewsletterSkin',
  TYPE_NEWSLETTER_TEMPLATE: 'NewsletterTemplate',
  TYPE_NOTIFICATION: 'Notification',
  TYPE_PUBLISHED_TOPIC: 'PublishedTopic',
  TYPE_ROI_SOURCE: 'RoiSource',
  TYPE_RUBRIQUE: 'Rubrique',
  TYPE_RULE: 'Rule',
  TYPE_RULE_ACTION: 'RuleAction',
  TYPE_RULE_CHECK_RESULT: 'RuleCheckResult',
  TYPE_RULE_CHECK_RESULT_DETAIL: 'RuleCheckResultDetail',
  TYPE_RULE_CONDITION: 'RuleCondition',
  TYPE_RULE_CONFIG: 'RuleConfig',
  TYPE_RULE_LOG: 'RuleLog',
  TYPE_SCENARIO: 'Scenario',
  TYPE_SEARCH_ANALYTICS: 'SearchAnalytics',
  TYPE_SECTION: 'Section',
  TYPE_SOURCE: 'Source',
  TYPE_TAGS: 'Tag',
  TYPE_TAG_VALUE: 'TagValue',
  TYPE_USER: 'User',
  TYPE_USER_REQUEST: 'UserRequest',
  TYPE_WIDGET: 'Widget',
  TYPE_WIDGET_DEFINITION: 'WidgetDefinition',

  // Navigation states that show no resource of their own
  TYPE_ROOT: 'Root',
  TYPE_SECTIONS_ALL: 'SectionsAll',
  TYPE_META_SEARCH: 'MetaSearch',
  TYPE_DOC_LIST: 'DocList',
  TYPE_DASHBOARD_EDIT: 'DashboardEdit',
  TYPE_COMPANY_EDIT: 'CompanyEdit',
  TYPE_NEWSLETTER_EDIT: 'NewsletterEdit',
  TYPE_ENTITY_ADMIN: 'EntityAdmin',
  TYPE_BATTLECARDS_DASH: 'BattlecardsDashboard',
  TYPE_MY_BASKETS: 'MyBaskets',
  TYPE_MY_CONTRIBUTIONS: 'MyContributions',
  TYPE_MY_ENTITIES: 'MyEntities',
  TYPE_MY_FOLLOWED_NEWSLETTERS: 'MyFollowedNewsletters',
  TYPE_MY_FOLLOWED_TOPICS: 'MyFollowedTopics',
  TYPE_MY_TOPICS: 'MyTopics',
  TYPE_USER_TOPICS: 'UserTopics',
  /** The way back to the classic page that hosts the front-end. */
  TYPE_GO_BACK: 'GoBack',

  // States of the source catalogue; classic pages steer its frame by these names
  TYPE_SOURCE_CATEGORIES: 'source-categories',
  TYPE_SOURCE_CATEGORY: 'source-category',
  TYPE_SOURCE_TYPE: 'source-type',
  TYPE_SOURCE_FORM: 'source-form',

  // Kinds of document (`docType`)
  TYPE_SYNTHESIS: 'synthesis',
  TYPE_TWEET: 'tweet',

  // Where a state's views go
  STATES_LAYOUT_MAIN: 'main',
  STATES_LAYOUT_PARENT: 'parent',

  // Rights, and the modules that they are given on
  RIGHT_ADD: 'add',
  RIGHT_ADMIN: 'admin',
  RIGHT_DELETE: 'delete',
  RIGHT_EDIT: 'edit',
  RIGHT_VIEW: 'view',
  MODULE_ADDRESSBOOK: 'addressbook',
  MODULE_COLL: 'coll',
  MODULE_DIFF: 'diff',
  MODULE_HASHTAG: 'hashtag',
  MODULE_KDBM: 'kdbm',
  MODULE_ONTO: 'onto',
  MODULE_SPACE: 'space',
  MODULE_SRCH: 'srch',

  // Dashboard widgets: the platform's "@type", which is the name of the model class
  WIDGET_TYPE_COMMUNITY: 'CommunityWidget',
  WIDGET_TYPE_CONTACT_INFORMATION: 'ContactInformationWidget',
  WIDGET_TYPE_ENTITY_CUSTOMFIELDS: 'EntityCustomfieldsWidget',
  WIDGET_TYPE_ENTITY_RELATIONSHIPS: 'EntityRelationshipsWidget',
  WIDGET_TYPE_FREETEXT: 'FreeTextWidget',
  WIDGET_TYPE_GRAPH: 'GraphWidget',
  WIDGET_TYPE_HTML: 'HtmlWidget',
  WIDGET_TYPE_IMAGE: 'ImageWidget',
  WIDGET_TYPE_META: 'MetaWidget',
  WIDGET_TYPE_MY_NLYZ: 'MyNlyzWidget',
  WIDGET_TYPE_RECENT_DOCUMENTS: 'RecentDocumentsWidget',
  WIDGET_TYPE_RECENT_ENTITIES: 'RecentEntitiesWidget',
  WIDGET_TYPE_SOURCES_READER: 'SourcesReaderWidget',
  WIDGET_TYPE_SPREADSHEET: 'SpreadsheetWidget',
  WIDGET_TYPE_TAG_CLOUD: 'TagCloudWidget',
  WIDGET_TYPE_TIMELINE: 'TimelineWidget',
  WIDGET_CATEGORY_ACTIVITY: 'activity',
  WIDGET_CATEGORY_DOCS: 'docs',
  WIDGET_CATEGORY_ENTITIES: 'entities',
  WIDGET_CATEGORY_MEDIA: 'media',
  WIDGET_CATEGORY_RUBS: 'rubs',
  WIDGET_CATEGORY_SOCIAL: 'social',
  WIDGET_CATEGORY_STATS: 'stats',
  SIZE_XL: 'xl',

  // The generic modal: what its body and its buttons hold
  MODAL_CONFIRM: 'confirm',
  MODAL_MESSAGE: 'message',
  MODAL_VIEW: 'view',

  // Actions of a document's toolbar; the platform's configuration places them by these names
  DOC_TOOLBAR_ACTIVITY: 'activity',
  DOC_TOOLBAR_ADD_TO_BASKET: 'add-to-basket',
  DOC_TOOLBAR_ATTACH: 'attach',
  DOC_TOOLBAR_COMMENTS: 'comments',
  DOC_TOOLBAR_DELETE: 'delete',
  DOC_TOOLBAR_EDIT: 'edit',
  DOC_TOOLBAR_EXPERT: 'expert',
  DOC_TOOLBAR_EXPORT: 'export',
  DOC_TOOLBAR_GEOLOC: 'geoloc',
  DOC_TOOLBAR_HIGHLIGHT: 'highlight',
  DOC_TOOLBAR_ORIGINAL: 'original',
  DOC_TOOLBAR_PRINT: 'print',
  DOC_TOOLBAR_READ: 'read',
  DOC_TOOLBAR_RECOMMEND: 'recommend',
  DOC_TOOLBAR_SOURCE_REPORT: 'source-report',
  DOC_TOOLBAR_SYNTHESIS: 'synthesis',
  DOC_TOOLBAR_TRANSLATE: 'translate',
  /** What an exported PDF can show, in the order in which the export dialog offers it. */
  DOC_TOOLBAR_EXPORT_PDF_OPTIONS: [
    'display_author',
    'display_date_article',
    'display_date_publish',
    'display_date_capitalize',
    'display_source',
    'display_domain',
    'display_extern_url',
    'display_link_to_qiv',
    'display_joinedFilesLinks',
    'display_attachedDocsLinks',
    'display_section',
    'display_images',
    'display_hashtags',
    'display_relevance',
    'display_truth',
    'display_qivrank',
    'display_mood',
    'header_title',
    'header_logo',
    'recommendation_message',
  ],
  DUPLICATE_TYPE_PURE: 'pure',
  DUPLICATE_TYPE_MIRROR: 'mirror',
  DUPLICATE_TYPE_URL: 'url',

  // Search: what filters offer, in display order; -1 stands for none
  ENTITY_TYPES: ['Concept', 'Event', 'Place', 'Organization', 'Person', 'Product'],
  ARRAY_FILTER_FILETYPE: ['html', 'pdf', 'doc', 'xls', 'ppt', 'txt', 'image', 'audio', 'video'],
  ARRAY_FILTER_PERTINENCE: relevanceLevels,
  ARRAY_FILTER_PERTINENCE_VOTE: relevanceLevels,
  ARRAY_FILTER_TRUTH: [1, 2, 3, 4],
  META_SEARCH_DROPDOWN_LIMIT: 5,
  META_SEARCH_MIN_CHARACTERS: 3,
  SEARCH_CONTEXT_ALL: 'all',
  SEARCH_CONTEXT_CURRENT: 'current',

  // Messages on the channel "metasearch"
  MS_CLEAR_CURRENT_SEARCH_FILTERS: 'search:filters:clear',
  MS_CLOSED: 'search:closed',
  MS_FILTERSTIMER_CLEAR: 'search:filters-timer:clear',
  MS_GET_CURRENT_QUERY_SIMPLE: 'search:query-simple:get',
  MS_GET_CURRENT_SEARCH_FILTERS: 'search:filters:get',
  MS_IS_ONLY_NEW_DOCS: 'search:only-new-docs:is',
  MS_TOGGLE_CAPITALIZE: 'search:capitalize:toggle',
  MS_TOGGLE_RESULT_LIST: 'search:result-list:toggle',
  MS_TRIGGER_SEARCH_MOBILE: 'search:mobile:trigger',

  // Messages of the filter chips on the channel "diff"
  MS_FILTER_EDIT: 'filter:edit',
  MS_FILTER_INTERACTION: 'filter:interaction',
  MS_FILTER_REMOVE: 'filter:remove',

  // Baskets (`basketType`) and newsletters
  BASKET_TYPE_NEWSLETTER: 1,
  BASKET_TYPE_INBOX: 2,
  NEWSLETTER_MODE_BASKET: 'basket',
  NEWSLETTER_MODE_INSTANT: 'instant',
  NEWSLETTER_MODE_DIGEST: 'digest',
  NEWSLETTER_MODE_ADVANCED_RECOMMENDATION: 'advancedRecommendation',
  NEWSLETTER_MODE_PDF_TEMPLATE: 'pdfTemplate',
  NEWSLETTER_SCHEDULE_MANUAL: 101,
  NEWSLETTER_SCHEDULE_DIGEST: 102,
  NEWSLETTER_SCHEDULE_ADVANCED_RECOMMENDATION: 103,
  NEWSLETTER_SCHEDULE_PDF_TEMPLATE: 104,
  NEWSLETTER_STEP_SCHEDULE: 'schedule',

  // Classification rules (`ruleType`); "all" is the filter of the rules screens
  RULES_TYPE_ALL: -1,
  RULES_TYPE_PLATFORM: 'platform',
  RULES_TYPE_RUBRIQUE: 'rubrique',
  RULES_TYPE_SCENARIO: 'scenario',

  // Contributions: the tabs
  CONTRIBUTE_TYPE_NOTE: 'note',
  CONTRIBUTE_TYPE_FILE: 'file',
  CONTRIBUTE_TYPE_URL: 'url',

  // News feed: what a reader made of a document. A state's name in capitals finds its icon
  ARTICLE_UNPROCESSED: 'unprocessed',
  ARTICLE_VALIDATED: 'validated',
  ARTICLE_DISCARDED: 'discarded',
  ARTICLE_UNPROCESSED_ICON: 'icon-newspaper',
  ARTICLE_VALIDATED_ICON: 'icon-check-1',
  ARTICLE_DISCARDED_ICON: 'icon-cancel-1',
  BASKET_ARTICLE_UNPROCESSED: 'basket_article_unprocessed',
  BASKET_ARTICLE_SAVED: 'basket_article_saved',
  BASKET_ARTICLE_UNPROCESSED_ICON: 'icon-newspaper',
  BASKET_ARTICLE_SAVED_ICON: 'icon-bookmark',
  /** The status shown for a document that has none yet. */
  ARTICLE_UNPROCESSED_INDEX: 'collect',
  ARTICLE_MAX_CHAR_SUMMARY: 250,
  /** Stands where a list is named by its dashboard's id. */
  INBOX: 'inbox',

  // Portal
  MY_SPACE_MODE_TOP: 'top',
  MY_SPACE_MODE_SIDEBAR: 'sidebar',
  SYNOPSIS_MAX_LENGTH: 100,
  PROFILE_EDIT_SIDEBAR_OPENED: 'profile-edit-sidebar-opened',
} as const;

type Member<Prefix extends string> = (typeof Consts)[Extract<keyof typeof Consts, `${Prefix}_${string}`>];

/** A resource or a navigation state. */
export type TypeName = Member<'TYPE'>;
export type RightName = Member<'RIGHT'>;
export type RightModule = Member<'MODULE'>;

export default Consts;
