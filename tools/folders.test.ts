import { posix } from 'node:path';
import { expect, it } from 'vitest';
import { readSources } from './sources';

/** The application object starts everything, and everything may talk to it. */
const APPLICATION = 'www/m/app.ts';
/** The full-screen layer is a widget of the kit, under the id that screens know it by. */
const LAYER = 'www/m/lib/helpers/state-navigation/';
/** A list and what it lists know each other. */
const TOGETHER: Record<string, string> = { 'www/m/corvex/collections': 'www/m/corvex/models' };

const IMPORTS = /^(?:import|export) (?!type )([^'";]*?)(?: from )?'([^']+)';/gm;
const isTypesOnly = (names: string) => /^\{\s*(type [^,}]+,?\s*)+\}$/.test(names);

function resolve(name: string, file: string): string | undefined {
  if (name.startsWith('.')) return posix.join(posix.dirname(file), name);
  const [, classic, path] = /^@(classic)?\/(.+)/.exec(name) ?? [];
  return path && `www/${classic ? 'scripts' : 'm'}/${path}`;
}

/** Adds an import to those between the two neighbours that hold its ends: files or folders of one folder. */
function note(neighbours: Map<string, Map<string, string>>, from: string, to: string): void {
  const [start, end] = [from.split('/'), to.split('/')];
  const depth = start.findIndex((part, index) => part !== end[index]) + 1;
  const [one, other] = [start, end].map((path) => path.slice(0, depth).join('/'));
  const [own, its] = [TOGETHER[one!] ?? one!, TOGETHER[other!] ?? other!];
  if (own === its) return;
  if (!neighbours.has(own)) neighbours.set(own, new Map());
  neighbours.get(own)!.set(its, `${from} → ${to}`);
}

it('lets the files and folders of a folder import each other in one direction only', () => {
  const sources = new Map(
    [...readSources()].filter(([file]) => /(?<!testing|\.doc)\.(ts|vue)$/.test(file) && file !== APPLICATION),
  );
  const find = (path: string) =>
    ['', '.ts', '.vue', '/index.ts'].map((end) => path + end).find((file) => sources.has(file));
  const neighbours = new Map<string, Map<string, string>>();
  for (const [file, text] of sources) {
    for (const [, names, name] of text.matchAll(IMPORTS)) {
      const path = resolve(name!, file);
      const target = path && !isTypesOnly(names!) && find(path);
      if (target && target !== file && !file.startsWith(LAYER)) note(neighbours, file, target);
    }
  }
  // Whoever imports nobody that is left is in no circle, and neither is whoever nobody imports.
  for (let size = -1; size !== neighbours.size;) {
    size = neighbours.size;
    const imported = new Set([...neighbours.values()].flatMap((others) => [...others.keys()]));
    for (const [own, others] of neighbours) {
      for (const other of others.keys()) if (!neighbours.has(other)) others.delete(other);
      if (others.size === 0 || !imported.has(own)) neighbours.delete(own);
    }
  }
  const circles = [...neighbours.values()].flatMap((others) => [...others.values()]);
  expect(circles, 'Move what both need into a file below them, or load it by `lazy`.').toEqual([]);
});
