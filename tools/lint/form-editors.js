/** A form loads only the editors that it uses, so whoever names one in a schema imports its module. */
import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

const ROOT = join(import.meta.dirname, '../../www/m');
const read = (file) => readFileSync(join(ROOT, file), 'utf8');

/** The modules of the editors by their names, without those that come with every form. */
function findEditors() {
  const form = read('ui/form/form.view.ts');
  const modules = readdirSync(ROOT, { recursive: true })
    .filter((file) => file.endsWith('.editor.ts'))
    .map((file) => file.slice(0, -3).replaceAll('\\', '/'))
    .filter((module) => !form.includes(`/${basename(module)}'`));
  return new Map(
    modules.flatMap((module) =>
      Array.from(read(`${module}.ts`).matchAll(/registerEditor\('(\w+)'/g), ([, name]) => [name, module]),
    ),
  );
}

const editors = findEditors();
const textsOf = (node) =>
  node.type === 'ConditionalExpression' ? [node.consequent, node.alternate].flatMap(textsOf) : [node.value];

export default {
  create(context) {
    const imported = new Set([basename(context.filename, '.ts')]);
    return {
      ImportDeclaration({ importKind, source }) {
        if (importKind !== 'type') imported.add(basename(source.value));
      },
      Property(node) {
        if (node.key.name !== 'type' && node.key.name !== 'itemType') return;
        for (const module of textsOf(node.value).map((name) => editors.get(name))) {
          if (!module || imported.has(basename(module))) continue;
          context.report({ node, message: `This editor isn't loaded. Add: import '@/${module}';` });
        }
      },
    };
  },
};
