/** The component kit is published as one file; from its sources, a screen loads only the parts that it shows. */
import type { Plugin, Rolldown } from 'vite';
import { read } from './sources.ts';

const KIT = 'node_modules/quasar';

export function kitModules(): Plugin {
  const files = JSON.parse(read(`${KIT}/dist/transforms/import-map.json`)) as Record<string, string>;
  const { version } = JSON.parse(read(`${KIT}/package.json`)) as { version: string };
  const importOf = (part: string) => {
    const [name, local = name] = part.split(' as ');
    return `import ${local} from 'quasar/${files[name!]}';`;
  };
  return {
    name: 'kit-modules',
    apply: 'build',
    // Once the types are gone.
    enforce: 'post',
    config: () => ({
      define: { __QUASAR_VERSION__: JSON.stringify(version), __QUASAR_SSR_SERVER__: 'false' },
    }),
    transform: {
      // What is loaded as a text is shown as it is written.
      filter: { id: { exclude: /[?&](raw|code)\b/ }, code: /from ['"]quasar['"]/ },
      handler: (code) => ({
        code: code.replaceAll(/import \{([^}]*)\} from ['"]quasar['"];?/g, (_import, names: string) =>
          (names.match(/\w+( as \w+)?/g) ?? []).map(importOf).join(''),
        ),
        map: null,
      }),
    },
  };
}

/** What is mostly wanted together, with all that it imports. Rarer parts come with the screens that show them. */
const SHARED =
  'avatar badge btn btn-dropdown card checkbox chip dialog field icon input item menu radio select separator skeleton space spinner toggle toolbar tooltip';

export const kitChunk = (): Rolldown.CodeSplittingGroup => ({
  name: 'kit',
  test: new RegExp(`/quasar/src/(components/(${SHARED.replaceAll(' ', '|')})/|vue-plugin)`),
  priority: -1,
});
