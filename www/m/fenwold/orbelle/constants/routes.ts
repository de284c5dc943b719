/** The segments of the media search's addresses. */
const routes = {
  METASEARCH: 'search',
  CAPITALIZED_DOCUMENT: 'capitalized-documents',
  INDEXED_DOCUMENT: 'indexed-documents',
  DOC_LIST: 'doc-list',
};

export default routes;
