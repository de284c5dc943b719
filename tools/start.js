/** `npm start`: installs what is missing, builds, and serves the portal; `--dev` reloads on change instead. */
import { spawn } from 'node:child_process';
import { freeAddress } from './address.js';
import { build, installPackages, root } from './install.js';

const parent = process.ppid;
const dev = process.argv.includes('--dev');
await freeAddress();
installPackages();
if (!dev) {
  console.log('Building Korvane …');
  build();
}

const server = spawn(process.execPath, ['--import', 'tsx', 'platform/server.ts', ...(dev ? ['--dev'] : [])], {
  cwd: root,
  stdio: 'inherit',
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal));
// npm ends only the shell between it and this process: whoever ends npm wants the server to end too.
setInterval(() => process.ppid !== parent && server.kill('SIGTERM'), 250).unref();
server.on('exit', (code, signal) => process.exit(signal ? 0 : (code ?? 0)));
