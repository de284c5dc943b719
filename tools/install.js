/** Installs what is missing: on a fresh checkout the other commands call it before they load anything else. */
import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Runs a command in the project's folder and ends this process when it fails. */
export function run(command, args, env = {}) {
  const result = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    env: { ...process.env, ...env },
  });
  if (result.status !== 0) process.exit(result.status ?? 1);
}

export function installPackages() {
  const lock = `${root}package-lock.json`;
  const installed = `${root}node_modules/.installed-lock.json`;
  if (existsSync(installed) && readFileSync(installed).equals(readFileSync(lock))) return;
  console.log('Installing the packages …');
  run('npm', ['ci', '--loglevel=error']);
  copyFileSync(lock, installed);
}

/** Leaves all that is to be deployed in `dist`. */
export const build = () => run(process.execPath, ['--import', 'tsx', 'tools/build.js']);
