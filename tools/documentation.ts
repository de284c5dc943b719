/** What the documentation site needs from the build: its pages as components, and the code of its examples. */
import { readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { parseSync, type Plugin } from 'vite';
import { compileTemplate } from 'vue/compiler-sfc';
import type { ExampleCode } from '../www/m/fenwold/docs/assets/widgets';
import md from '../www/m/fenwold/docs/build/md.ts';
import outdent from '../www/m/fenwold/docs/build/outdent.ts';
import { partsIn } from './kit-styles.ts';
import { root } from './sources.ts';

/** A Markdown page as a component. The parts of the component kit in it need no import. */
function pageModule(text: string, filename: string): string {
  const source = `<div>${md.render(text)}</div>`;
  const { code, errors } = compileTemplate({
    source,
    filename,
    id: filename,
    transformAssetUrls: false,
    compilerOptions: { whitespace: 'preserve' },
  });
  if (errors.length > 0) throw new Error(`${filename}: ${errors.map(String).join('\n')}`);
  const names = partsIn(source).join(', ');
  return `import { ${names} } from 'quasar';\n${code}\nexport default { inheritAttrs: false, render, components: { ${names} } };`;
}

interface Part {
  type: string;
  start: number;
  end: number;
  body?: Part;
  elements?: Part[];
  properties?: { key: { name: string }; value: Part }[];
}

/** Cuts the code out of a widget's page, with imports that hold anywhere. */
function exampleCode(file: string, text: string): ExampleCode {
  const page = parseSync(file, text).program.body.find(({ type }) => type === 'ExportDefaultDeclaration')!;
  // The parser types every kind of node; a page is known to be `{…} satisfies WidgetDoc`.
  const exported: object = page;
  const { declaration } = exported as { declaration: { expression: Part } };
  const find = ({ properties }: Part, name: string) =>
    properties?.find(({ key }) => key.name === name)?.value;
  const views = find(declaration.expression, 'examples')!.elements!.map((example) => {
    // A helper may make the whole example.
    const view = example.properties ? find(example, 'view') : example;
    if (!view) return '';
    const { type, start, end } = view.body ?? view;
    return outdent(type === 'BlockStatement' ? text.slice(start + 1, end - 1) : `${text.slice(start, end)};`);
  });
  const folder = relative(`${root}www/m`, dirname(file)).replaceAll('\\', '/');
  const shared = text
    .slice(0, page.start)
    .replace(/^import .*widget-doc';\n/m, '')
    .replace(/(?<= from ')\.[^']+/g, (path) => `@/${join(folder, path).replaceAll('\\', '/')}`);
  return { shared: views.some(Boolean) ? shared.trim() : '', views };
}

export function documentation(): Plugin {
  return {
    name: 'documentation',
    enforce: 'pre',
    load: {
      filter: { id: /\.doc\.ts\?code$/ },
      handler(id) {
        const file = id.replace('?code', '');
        return `export default ${JSON.stringify(exampleCode(file, readFileSync(file, 'utf8')))}`;
      },
    },
    transform: {
      filter: { id: /\.md$/ },
      handler: (text, id) => ({ code: pageModule(text, id), map: null }),
    },
  };
}
