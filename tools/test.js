/** `npm test`: everything that has to hold before a change lands. Steps run side by side where they can. */
import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { installPackages, root } from './install.js';

/** Runs one step and answers whether it passed. Only a failure is printed whole, in one piece. */
function step(name, command) {
  const start = Date.now();
  const child = spawn(`npx --no-install ${command}`, {
    cwd: root,
    shell: true,
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...process.env, NO_COLOR: '1' },
  });
  const said = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => said.push(chunk));
  // The browser tests take most of the time. They print how many they are, and a dot for each that has passed.
  const telling = setInterval(() => {
    const output = Buffer.concat(said).toString();
    const total = /^Running (\d+) tests/m.exec(output)?.[1];
    if (total) console.log(`${name}: ${output.split('·').length - 1} of ${total} passed so far`);
  }, 60_000);
  return new Promise((resolve) => {
    child.on('close', (status) => {
      clearInterval(telling);
      const seconds = ((Date.now() - start) / 1000).toFixed(0);
      const output = Buffer.concat(said).toString();
      const isPassed = status === 0;
      const tests = /(?:Tests +|^ +)(\d+) passed/m.exec(output);
      const passed = tests ? `${tests[1]} passed` : 'passed';
      console.log(`${name}: ${isPassed ? passed : 'FAILED'} in ${seconds} s`);
      if (!isPassed) console.log(output);
      resolve(isPassed);
    });
  });
}

// One alone would run all files in one page.
const unitWorkers = Math.max(2, Math.floor(availableParallelism() * 0.3));

installPackages();
console.log('Checking, building and testing …');
const steps = [
  step('Formatting', 'prettier --check --log-level=warn .'),
  step('Lint', 'oxlint --type-aware --deny-warnings'),
  step('Types', 'vue-tsc --noEmit'),
];
if (await step('Build', 'tsx tools/build.js')) {
  steps.push(
    // A browser test waits much of its time, which the unit tests use.
    step('Unit tests', `vitest run --maxWorkers=${unitWorkers} --reporter=dot --silent=passed-only`),
    step('Browser tests', 'playwright test --reporter=dot'),
  );
} else process.exitCode = 1;
if ((await Promise.all(steps)).includes(false)) process.exitCode = 1;
