/** The segments of the portal's addresses. */
const routes = {
  ADMIN: 'admin',
  SECTIONS: 'sections',
  GROUP: 'groups',
  DASHBOARD: 'dashboards',
  COMPANY: 'companies',
  ENTITY: 'entities',
  ENTITY_ADMIN: 'entities-admin',
  BATTLECARDS: 'battlecards',
  WIDGET: 'widgets',
  NEWSLETTER: 'newsletters',
  NEWSLETTER_HISTORY: 'newsletter-history',
  CAPITALIZED_DOCUMENT: 'capitalized-documents',
  INDEXED_DOCUMENT: 'indexed-documents',
  DOC_LIST: 'doc-list',
  INBOX: 'inbox',
  METASEARCH: 'search',
  HELP: 'help',

  USER: 'profile',
  ONBOARD: 'onboard',
  MY_BASKETS: 'mybaskets',
  MY_CONTRIBUTIONS: 'mycontributions',
  MY_ENTITIES: 'myentities',
  MY_FOLLOWED_NEWSLETTERS: 'followed-newsletters',
  MY_FOLLOWED_TOPICS: 'followed-topics',
  MY_TOPICS: 'mytopics',
  USER_TOPICS: 'usertopics',

  EDIT: 'edit',
  PRINTMODE: 'print',
  PDF_EXPORT_MODE: 'pdf-export',
  IFRAMEMODE: 'iframe',
  POPUPMODE: 'popup',
};

/**
 * The controller puts NEWSLETTER_HISTORY unescaped into a regular expression and compares
 * INDEXED_DOCUMENT with a segment of the address, so changing a value also changes which existing
 * links are understood. As it stands, "/newsletter-history/42" in an address yields sending 42.
 */
export default routes;
