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

async function stage(title, steps) {
  console.log(`\n${title} …`);
  const passed = await Promise.all(Object.entries(steps).map(([name, command]) => step(name, command)));
  if (passed.includes(false)) process.exit(1);
}

installPackages();
await stage('Checking and building', {
  Formatting: 'prettier --check --log-level=warn .',
  Lint: 'oxlint --type-aware --deny-warnings',
  Types: 'vue-tsc --noEmit',
  Build: 'tsx tools/build.js',
});
// Each of these takes all the cores.
await stage('Running the unit tests', { 'Unit tests': 'vitest run --reporter=dot --silent=passed-only' });
await stage('Running the browser tests', { 'Browser tests': 'playwright test --reporter=dot' });
