/**
 * The view framework constructs an object before its class fields are set: a field with a value would overwrite
 * what the hooks have set, and a definition written as a field would never be read.
 */
const FRAMEWORK_CLASS =
  /(View|Behavior|Region|Model|Collection|MnObject|Application|Store|StateModule|Dialog|Component|Widget)$/;

export default {
  create(context) {
    // The classic screens are plain classes, whatever their names.
    if (/[\\/]www[\\/]scripts[\\/]/.test(context.filename)) return {};
    return {
      PropertyDefinition(node) {
        const parent = node.parent.parent.superClass;
        const name = parent?.type === 'Identifier' ? parent.name : parent?.property?.name;
        if (node.static || node.declare || !name || !FRAMEWORK_CLASS.test(name)) return;
        context.report({
          node,
          message: node.value
            ? 'The framework runs the hooks before it sets this field. Write `declare` and set the value in preinitialize(); make a definition a method, and a class or plain value `static`.'
            : 'Without `declare` this field wipes what the framework has set.',
        });
      },
    };
  },
};
