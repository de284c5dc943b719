/** The documentation has one address only. */
const routes = {};

export default routes;
