/**
 * Types two untyped plugins as extensions that `cytoscape.use` accepts.
 */
declare module 'cytoscape-fcose' {
  const extension: import('cytoscape').Ext;
  export default extension;
}
declare module 'cytoscape-cxtmenu' {
  const extension: import('cytoscape').Ext;
  export default extension;
}
