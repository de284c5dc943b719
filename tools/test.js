/** `npm test`: everything that has to hold before a change lands. It stops at the first step that fails. */
import { installPackages, run } from './install.js';

installPackages();

/** Runs one step, says how long it took, and stops everything when it fails. */
function step(name, command, args, env = {}) {
  const start = Date.now();
  console.log(`\n${name}`);
  run('npx', ['--no-install', command, ...args], env);
  console.log(`${name}: ${((Date.now() - start) / 1000).toFixed(1)} s`);
}

step('Formatting', 'prettier', ['--check', '--log-level=warn', '.']);
step('Lint', 'oxlint', ['--type-aware', '--deny-warnings']);
step('Types', 'vue-tsc', ['--noEmit']);
step('Unit tests', 'vitest', ['run', '--reporter=dot']);
step('Build', 'tsx', ['tools/build.js']);
step('Browser tests', 'playwright', ['test']);
