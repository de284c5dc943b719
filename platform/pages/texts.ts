import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { projectFolder } from '../core/files';
import { isRecord } from '../core/form';
import { bindPunctuation } from '../core/words';

const folder = join(projectFolder, 'platform/i18n');

/** The namespaces that pages of the front-end start with come together under this name. */
export const FRONT_END = 'front-end';

/** One namespace of texts in one language, joined from the files of its folder; empty when there is none. */
export async function readTexts(namespace: string, language: string): Promise<Record<string, unknown>> {
  if (![namespace, language].every((name) => /^[\w-]+$/.test(name))) return {};
  if (namespace === FRONT_END) return readFrontEndTexts(language);
  const path = join(folder, language, namespace);
  const files = await readdir(path).catch(() => []);
  const texts: Record<string, unknown> = {};
  for (const file of files.filter((name) => name.endsWith('.json')).toSorted()) {
    const content = bindPunctuation(await readFile(join(path, file), 'utf8'), language);
    merge(texts, JSON.parse(content) as Record<string, unknown>);
  }
  return texts;
}

async function readFrontEndTexts(language: string): Promise<Record<string, unknown>> {
  const namespaces = await readdir(join(folder, language)).catch(() => []);
  const own = namespaces.filter((name) => name !== 'classic');
  return Object.fromEntries(
    await Promise.all(own.map(async (name) => [name, await readTexts(name, language)] as const)),
  );
}

function merge(target: Record<string, unknown>, source: Record<string, unknown>): void {
  for (const [key, value] of Object.entries(source)) {
    const known = target[key];
    if (isRecord(known) && isRecord(value)) merge(known, value);
    else target[key] = value;
  }
}
