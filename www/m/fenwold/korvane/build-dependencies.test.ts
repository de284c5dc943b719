/*
 * Checks the catalogue from two sides. One test loads each id through loadModule; the other reads
 * the callers' sources as plain text, collects the names they pass as options, and expects each to
 * be the ending of some id. No caller is executed, so only names written as literals are seen.
 */
import { expect, it } from 'vitest';
import { loadModule } from '@/lib/modules';
import { catalogue } from './build-dependencies';

const ids = Object.keys(catalogue);

const callers = import.meta.glob<string>(
  ['../../../scripts/**/*.ts', '../../../../platform/classic/**/*.ts', '!**/*.test.ts'],
  { query: '?raw', import: 'default', eager: true },
);

it('loads all that it lists', async () => {
  // The id is passed as the assertion message too, because an undefined module alone would not
  // tell which entry failed.
  for (const id of ids) expect(await loadModule(id), id).toBeDefined();
}, 180_000);

// The second item turns a name found in the sources into the ending that an id must have. For
// componentName the leading slash makes the match cover the whole last segment: 'EntityViewer'
// becomes '/EntityViewer', which fits '.../entity-viewer/EntityViewer' but would not fit an id
// that ends in 'MyEntityViewer'.
it.each([
  ['viewPath', (name: string) => name],
  ['componentPath', (name: string) => name],
  ['import', (name: string) => name],
  ['componentName', (name: string) => `/${name}`],
  ['view', (name: string) => `/views/${name}.view`],
])('lists each %s that classic code and the server’s pages give to a bridge', (option, endOf) => {
  // A source without a create…View( or create…Component( call is dropped whole. In the others each
  // single-quoted value of the option counts, whichever call it stands in; names in double quotes
  // or built at run time are not matched.
  const named = Object.values(callers)
    .filter((source) => /\bcreate(View|Component)\w*\(/.test(source))
    .flatMap((source) => [...source.matchAll(new RegExp(`\\b${option}: '([^']+)'`, 'g'))])
    .map(([, name]) => endOf(name!));
  // Comparing with an empty list rather than counting makes a failure print the very names that no
  // id ends with.
  expect(named.filter((end) => !ids.some((id) => id.endsWith(end)))).toEqual([]);
});
