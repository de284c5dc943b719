import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

export const projectFolder = join(import.meta.dirname, '../..');

/** The default exports of all modules below a folder of `platform/`, by their path without ".ts"; helpers have none. */
export async function loadFolder<T>(folder: string): Promise<Map<string, T>> {
  const root = join(projectFolder, 'platform', folder);
  const files = (await readdir(root, { recursive: true }))
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .toSorted();
  const modules = await Promise.all(
    files.map(async (file) => {
      const module = (await import(pathToFileURL(join(root, file)).href)) as { default?: T };
      return module.default ? ([[file.replace(/\.ts$/, ''), module.default]] as const) : [];
    }),
  );
  return new Map(modules.flat());
}
