import { mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { readTexts } from '../platform/pages/texts';
import { root } from './sources';

/** Joins the texts of each namespace into `dist/i18n/<namespace>/<language>.json`, as the client asks for them. */
export async function buildTexts(): Promise<void> {
  for (const language of ['en', 'fr']) {
    for (const namespace of readdirSync(`${root}platform/i18n/${language}`)) {
      mkdirSync(`${root}dist/i18n/${namespace}`, { recursive: true });
      writeFileSync(
        `${root}dist/i18n/${namespace}/${language}.json`,
        JSON.stringify(await readTexts(namespace, language)),
      );
    }
  }
}
