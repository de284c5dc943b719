/** Installs what is missing: on a fresh checkout the other commands call it before they load anything else. */
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync, writeFileSync } from 'node:fs';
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
  const stamp = `${root}node_modules/.installed`;
  const lock = `${root}package-lock.json`;
  const current = existsSync(stamp) && readFileSync(stamp, 'utf8') === String(statSync(lock).mtimeMs);
  if (current) return;
  run('npm', ['ci', '--loglevel=error']);
  writeFileSync(stamp, String(statSync(lock).mtimeMs));
}
