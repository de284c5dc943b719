/** The segments of the news feed's addresses, which also name its panes. */
const routes = {
  DOC_LIST_GROUP: 'group',
  DOC_LIST: 'list',
  DOCUMENT: 'doc',
  DOC_CAPITALIZED: 'cdoc',
  DOC_INDEXED: 'idoc',
  INBOX: 'inbox',
  INBOX_LIST: 'list',
};

export default routes;
