/*
 * Writes one JSON file for each pair of language and namespace, turning the nesting around: the
 * sources stand by language, the output by namespace.
 */
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { FRONT_END, readTexts } from '../platform/pages/texts';
import { root } from './sources';

/** Joins the texts of each namespace into `dist/i18n/<namespace>/<language>.json`, as the client asks for them. */
export async function buildTexts(): Promise<void> {
  const languages = readdirSync(`${root}platform/i18n`, { withFileTypes: true }).filter((entry) =>
    entry.isDirectory(),
  );
  for (const { name: language } of languages) {
    for (const namespace of [FRONT_END, ...readdirSync(`${root}platform/i18n/${language}`)]) {
      // Every language comes to the front-end's folder again; `recursive` keeps an existing folder
      // from being an error.
      mkdirSync(`${root}dist/i18n/${namespace}`, { recursive: true });
      writeFileSync(
        `${root}dist/i18n/${namespace}/${language}.json`,
        JSON.stringify(await readTexts(namespace, language)),
      );
    }
  }
}
