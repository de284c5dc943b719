/** `npm start`: installs what is missing, builds, and serves the portal; `--dev` reloads on change instead. */
import { spawn } from 'node:child_process';
import { installPackages, root, run } from './install.js';

const dev = process.argv.includes('--dev');
installPackages();
if (!dev) run(process.execPath, ['--import', 'tsx', 'tools/build.js']);

const server = spawn(process.execPath, ['--import', 'tsx', 'platform/server.ts', ...(dev ? ['--dev'] : [])], {
  cwd: root,
  stdio: 'inherit',
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal));
server.on('exit', (code, signal) => process.exit(signal ? 0 : (code ?? 0)));
