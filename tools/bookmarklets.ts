import { basename } from 'node:path';
import { build } from 'vite';
import { filesIn, root } from './sources';

/** Each bookmarklet becomes one plain script in `dist/scripts`, which the platform serves under "/scripts/". */
export async function buildBookmarklets(): Promise<void> {
  for (const entry of filesIn('www/scripts/capture/entries', /\.ts$/)) {
    const name = basename(entry, '.ts');
    await build({
      configFile: false,
      logLevel: 'warn',
      publicDir: false,
      build: {
        outDir: `${root}dist/scripts`,
        emptyOutDir: false,
        target: 'es2022',
        lib: { entry: root + entry, name, formats: ['iife'], fileName: () => `${name}.js` },
      },
    });
  }
}
