/** One way to write where a module stands: `./` within its own folder, `@/` or `@classic/` for everything above. */
import { dirname, join, relative } from 'node:path';

const ROOT = join(import.meta.dirname, '../../www');
const ALIASES = { '@/': 'm/', '@classic/': 'scripts/' };

/** The path as this file should write it. */
function written(source, file) {
  const folder = dirname(file);
  const alias = Object.keys(ALIASES).find((start) => source.startsWith(start));
  if (!alias && !source.startsWith('../')) return source;
  const path = alias ? ALIASES[alias] + source.slice(alias.length) : join(folder, source);
  if (path.startsWith(`${folder}/`)) return `.${path.slice(folder.length)}`;
  const own = Object.entries(ALIASES).find(([, root]) => path.startsWith(root));
  return own ? own[0] + path.slice(own[1].length) : source;
}

export default {
  meta: { fixable: 'code' },
  create(context) {
    const file = relative(ROOT, context.filename).replaceAll('\\', '/');
    // The bookmarklets are built by themselves, without the aliases.
    if (!/^(m|scripts)\//.test(file) || file.startsWith('scripts/capture/')) return {};
    const check = (source) => {
      if (typeof source?.value !== 'string') return;
      const path = written(source.value, file);
      if (path === source.value) return;
      context.report({
        node: source,
        message: `Write '${path}': './' within the own folder, '@/' or '@classic/' above it.`,
        fix: (fixer) => fixer.replaceText(source, `'${path}'`),
      });
    };
    const checkSource = (node) => check(node.source);
    return {
      ImportDeclaration: checkSource,
      ImportExpression: checkSource,
      ExportAllDeclaration: checkSource,
      ExportNamedDeclaration: checkSource,
      TSModuleDeclaration: (node) => check(node.id),
    };
  },
};
