import { mkdirSync, writeFileSync } from 'node:fs';
import { read, root } from './sources';

/** Gives each classic unit a fixed address under "/scripts/", for pages that name it in a script element. */
export function buildUnitScripts(): void {
  const manifest = JSON.parse(read('dist/www/.vite/manifest.json')) as Record<string, { file: string }>;
  mkdirSync(`${root}dist/scripts`, { recursive: true });
  for (const [source, { file }] of Object.entries(manifest)) {
    const unit = /^scripts\/units\/(\w+)\.ts$/.exec(source)?.[1];
    if (unit) writeFileSync(`${root}dist/scripts/${unit}.js`, `import('../m/${file}');\n`);
  }
}
