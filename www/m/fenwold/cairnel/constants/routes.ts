/** The segments of the source catalogue's addresses. */
const routes = {
  SOURCE_TYPE: 'sourcetype',
  SOURCE_CATEGORY: 'sourcecat',
  SOURCE_FORM: 'sourceform',
};

export default routes;
