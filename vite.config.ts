import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import vue from '@vitejs/plugin-vue';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { documentation } from './tools/documentation.ts';
import { kitChunk, kitModules } from './tools/kit-modules.ts';
import { screenChunks } from './tools/chunks.ts';

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The platform joins the style sheets and packs the phone app, so the development server doesn't know who shows them. */
const reloadOnOthers: Plugin = {
  name: 'reload-on-others',
  hotUpdate({ file }) {
    if (/\.css$|\/www\/(js|login|launcher)\//.test(file)) this.environment.hot.send({ type: 'full-reload' });
  },
};

export default defineConfig({
  root: at('./www'),
  base: './',
  cacheDir: at('./.cache/vite'),
  publicDir: false,
  plugins: [documentation(), vue(), reloadOnOthers, kitModules()],
  resolve: {
    alias: [
      { find: /^@\//, replacement: `${at('./www/m')}/` },
      { find: /^@classic\//, replacement: `${at('./www/scripts')}/` },
      // The test runner would take the kit's server build, which draws nothing.
      ...(process.env.VITEST ? [{ find: /^quasar$/, replacement: 'quasar/dist/quasar.client.js' }] : []),
    ],
  },
  define: {
    __VUE_OPTIONS_API__: 'true',
    __VUE_PROD_DEVTOOLS__: 'false',
    __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
    __QUASAR_SSR__: 'false',
    __QUASAR_SSR_CLIENT__: 'false',
    __QUASAR_SSR_PWA__: 'false',
  },
  build: {
    outDir: at('./dist/www'),
    emptyOutDir: true,
    manifest: true,
    license: { fileName: 'licenses.json' },
    modulePreload: { polyfill: false },
    target: 'es2022',
    // What a start needs comes in one file.
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      input: { main: at('./www/m/main.ts'), classic: at('./www/scripts/main.ts') },
      preserveEntrySignatures: 'allow-extension',
      // What one screen loads when it opens, another one may show at once; and a busy machine is no news.
      checks: { ineffectiveDynamicImport: false, bundlerTimings: false },
      output: {
        codeSplitting: { groups: [screenChunks(at('./www')), kitChunk()] },
      },
    },
  },
  test: {
    root: at('.'),
    environment: 'jsdom',
    include: ['www/**/*.test.ts', 'platform/**/*.test.ts', 'tools/**/*.test.ts'],
    // A page of its own for each file costs little this way. Its `require` takes no modules of the new form.
    pool: 'vmForks',
    execArgv: ['--no-experimental-require-module'],
    // Pages that are done with aren't quite forgotten.
    vmMemoryLimit: '1GB',
    // A single worker would put all files into one page.
    maxWorkers: Math.max(2, availableParallelism() - 1),
    setupFiles: [at('./tools/test-setup.ts')],
    restoreMocks: true,
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
});
