/** Code imports what it knows, so that the compiler checks it and a failed load is tried again and told. */
const BY_ID = new Set(['loadModule', 'preloadModule']);
const ASKING = new Set(['hasModule', 'hasPart']);

const isCallOf = (node, name) => node?.type === 'CallExpression' && node.callee.name === name;

export default {
  create: (context) => ({
    ImportExpression(node) {
      if (node.parent.type === 'ArrowFunctionExpression' && isCallOf(node.parent.parent, 'lazy')) return;
      context.report({ node, message: "Load it through `lazy(() => import('…'))` of @/lib/lazy." });
    },
    CallExpression(node) {
      if (ASKING.has(node.callee.name)) {
        context.report({ node, message: 'Nothing asks whether a module exists: import it.' });
      } else if (BY_ID.has(node.callee.name) && node.arguments[0]?.type === 'Literal') {
        context.report({
          node,
          message:
            "Ids are for callers that have nothing but a text. Import it, or use `lazy(() => import('…'))`.",
        });
      }
    },
  }),
};
