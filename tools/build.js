/** Builds what the platform serves: the front-end's scripts and each application's style sheets. */
import { build } from 'vite';
import { root } from './install.js';

export async function buildAll() {
  const { buildStyles } = await import('./styles.ts');
  await Promise.all([build({ configFile: `${root}vite.config.ts`, logLevel: 'warn' }), buildStyles()]);
}

await buildAll();
