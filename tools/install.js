/** Installs what is missing: on a fresh checkout the other commands call it before they load anything else. */
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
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

/** Whether every package that the lock file names is there in its version, whoever installed it. */
function isInstalled() {
  const note = `${root}node_modules/.package-lock.json`;
  if (!existsSync(note)) return false;
  const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;
  const installed = packagesOf(note);
  return Object.entries(packagesOf(`${root}package-lock.json`)).every(
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  );
}

export function installPackages() {
  if (isInstalled()) return;
  console.log('Installing the packages …');
  // The tools are packages for development, which npm leaves out where NODE_ENV is "production".
  run('npm', ['ci', '--include=dev', '--loglevel=error']);
}

/** Leaves all that is to be deployed in `dist`. */
export const build = () => run(process.execPath, ['--import', 'tsx', 'tools/build.js']);
