/** The main application's router writes its addresses out: it adds no segment. */
const routes = {};

export default routes;
