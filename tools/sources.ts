import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export const root = join(import.meta.dirname, '../');

/** The files below a folder whose name matches, in a fixed order; none when the folder doesn't exist. */
export function filesIn(folder: string, name: RegExp): string[] {
  let entries: string[];
  try {
    entries = readdirSync(root + folder, { recursive: true, encoding: 'utf8' });
  } catch {
    return [];
  }
  return entries
    .filter((entry) => name.test(entry))
    .map((entry) => `${folder}/${entry.replaceAll('\\', '/')}`)
    .toSorted();
}

export function read(file: string): string {
  return readFileSync(root + file, 'utf8');
}

/** Everything that can name a class or an icon: the client's code and what the stand-in server sends. */
export function readSources(): Map<string, string> {
  const files = ['www', 'platform'].flatMap((folder) =>
    filesIn(folder, /(?<!\.test|\.d)\.(ts|vue|js|html|json|md)$/),
  );
  return new Map(files.filter((file) => file !== 'www/styles/icons.ts').map((file) => [file, read(file)]));
}
