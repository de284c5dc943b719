/** A cast to `never`, to `object` or through `unknown` makes the compiler agree with anything. */
const BLIND = new Set(['TSNeverKeyword', 'TSObjectKeyword']);

export default {
  create: (context) => ({
    TSAsExpression(node) {
      const isThroughUnknown =
        node.expression.type === 'TSAsExpression' &&
        node.expression.typeAnnotation.type === 'TSUnknownKeyword';
      if (!isThroughUnknown && !BLIND.has(node.typeAnnotation.type)) return;
      context.report({
        node,
        message:
          'This cast switches the compiler off. Mend the type that disagrees, or narrow the value by a test.',
      });
    },
  }),
};
