/** `npm test`: everything that has to hold before a change lands. It stops at the first step that fails. */
import { chromium } from './chromium.js';
import { installPackages, run } from './install.js';

installPackages();
const steps = [
  ['Formatting', 'prettier', ['--check', '--log-level=warn', '.']],
  ['Lint', 'oxlint', ['--type-aware', '--deny-warnings']],
  ['Types', 'vue-tsc', ['--noEmit']],
  ['Unit tests', 'vitest', ['run', '--reporter=dot']],
  ['Build', 'tsx', ['tools/build.js']],
  ['Browser tests', 'playwright', ['test'], () => ({ CHROMIUM: chromium() })],
];
for (const [name, command, args, env] of steps) {
  const start = Date.now();
  console.log(`\n${name}`);
  run('npx', ['--no-install', command, ...args], env?.());
  console.log(`${name}: ${((Date.now() - start) / 1000).toFixed(1)} s`);
}
