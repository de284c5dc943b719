/**
 * Builds the phone app into `dist/phone`, which a web-view shell packs as it is, and beside it the device that the
 * stand-in simulates. The package's settings are `www/params.json`; PHONE_SERVER_URL and PHONE_API_KEY replace two
 * of them, and PHONE_MODE=login builds the app that signs in with a password.
 */
import { cpSync, writeFileSync } from 'node:fs';
import { build, type InlineConfig } from 'vite';
import type { MobileParams } from '../www/m/lib/mobile-services/mobile-helper-service';
import { sansLicense, writeLicenses } from './licenses';
import { read, root } from './sources';

const OUT = `${root}dist/phone/`;

/** What the front-end shows when it can't reach the platform. */
const CARRIED = ['m/corvex/assets/img/undraw_Outer_space_drqu.svg'];

const shared: InlineConfig = {
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  resolve: { alias: [{ find: /^@\//, replacement: `${root}www/m/` }] },
};

async function buildPackage(): Promise<void> {
  await build({
    ...shared,
    root: `${root}www`,
    base: './',
    build: {
      outDir: OUT,
      emptyOutDir: true,
      license: { fileName: 'licenses.json' },
      target: 'es2022',
      modulePreload: { polyfill: false },
      rolldownOptions: {
        input: [`${root}www/index.html`, `${root}www/launcher/index.html`],
        // A busy machine is no news.
        checks: { bundlerTimings: false },
      },
    },
  });
  const { PHONE_SERVER_URL: serverUrl, PHONE_API_KEY: apiKey, PHONE_MODE: mode } = process.env;
  const params = JSON.parse(read('www/params.json')) as MobileParams;
  const given = { ...(serverUrl && { serverUrl }), ...(apiKey && { apiKey }) };
  writeFileSync(`${OUT}params.json`, JSON.stringify({ ...params, ...given }, null, 2));
  cpSync(`${root}www/${mode === 'login' ? 'login/' : ''}js/options.js`, `${OUT}js/options.js`);
  for (const file of CARRIED) cpSync(`${root}www/${file}`, OUT + file);
  writeLicenses('dist/phone', [sansLicense]);
}

async function buildSimulatedDevice(): Promise<void> {
  await build({
    ...shared,
    root,
    build: {
      outDir: `${root}dist/phone-device`,
      emptyOutDir: true,
      lib: {
        entry: `${root}platform/phone/device/main.ts`,
        formats: ['iife'],
        name: 'device',
        fileName: () => 'cordova.js',
      },
    },
  });
}

export async function buildPhone(): Promise<void> {
  await buildPackage();
  await buildSimulatedDevice();
}
