/** The segments of the contribution application's addresses: one for each kind of contribution. */
const routes = {
  CONTRIBUTE_NOTE: 'note',
  CONTRIBUTE_FILE: 'file',
  CONTRIBUTE_URL: 'url',
  CONTRIBUTE_ENTITY: 'entity',
};

export default routes;
