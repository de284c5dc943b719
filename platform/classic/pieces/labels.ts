import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from '../../core/files';
import { scriptJson } from '../../core/web';
import { bindPunctuation, type Language } from '../../core/words';

type Labels = Record<string, Record<string, string>>;

const texts = join(projectFolder, 'platform/i18n');

/** The language of a person's labels: his own where there are texts in it, else English. */
export const labelLanguage = (language = ''): string =>
  /^\w+$/.test(language) && existsSync(join(texts, language)) ? language : 'en';

/** The labels by module: the files "<module>.json" and "<module>.<feature>.json"; "G" holds the global ones. */
function readLabels(language: string): Labels {
  const folder = join(texts, language, 'classic');
  const labels: Labels = {};
  for (const file of readdirSync(folder).toSorted()) {
    const content = bindPunctuation(readFileSync(join(folder, file), 'utf8'), language);
    Object.assign((labels[file.split('.')[0]!] ??= {}), JSON.parse(content));
  }
  return labels;
}

const known = new Map<Language, Record<string, string>>();

/** A label of the client's, for a page that says the same thing. What only the server says is `call.say(words(…))`. */
export function label({ language }: { language: Language }, key: string): string {
  if (!known.has(language)) known.set(language, Object.assign({}, ...Object.values(readLabels(language))));
  return known.get(language)![key] ?? `[${key}]`;
}

export const labelsScript = (language: string) =>
  `window.i18nLabels = ${scriptJson({ [language]: readLabels(language) })};`;
