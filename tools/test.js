/** `npm test`: everything that has to hold before a change lands. Steps run side by side where they can. */
import { spawn } from 'node:child_process';
import { installPackages, root } from './install.js';

/** Runs one step and prints what it said, in one piece. Answers whether it passed. */
function step(name, command) {
  const start = Date.now();
  const child = spawn(`npx --no-install ${command}`, {
    cwd: root,
    shell: true,
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const said = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => said.push(chunk));
  return new Promise((resolve) => {
    child.on('close', (status) => {
      const seconds = ((Date.now() - start) / 1000).toFixed(0);
      console.log(`\n${name}: ${status === 0 ? 'passed' : 'FAILED'} in ${seconds} s`);
      process.stdout.write(Buffer.concat(said));
      resolve(status === 0);
    });
  });
}

installPackages();
console.log('Checking, building and testing …');
const checks = [
  step('Formatting', 'prettier --check --log-level=warn .'),
  step('Lint', 'oxlint --type-aware --deny-warnings'),
  step('Types', 'vue-tsc --noEmit'),
  step('Build', 'tsx tools/build.js'),
];
if ((await Promise.all(checks)).includes(false)) process.exit(1);

// A browser test waits much of its time, which the unit tests use.
const tests = [
  step('Unit tests', 'vitest run --maxWorkers=30% --reporter=dot --silent=passed-only'),
  step('Browser tests', 'playwright test --reporter=dot'),
];
if ((await Promise.all(tests)).includes(false)) process.exit(1);
