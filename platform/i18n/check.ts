/*
 * Finds where the texts of the languages disagree, and text keys in the code that no file defines.
 * Runs with the unit tests; `npx tsx platform/i18n/check.ts` prints all of it, with the texts that two languages share.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, sep } from 'node:path';
import { fileURLToPath } from 'node:url';

/** A file with its path below the folder it was read from, written with "/". */
export interface Source {
  path: string;
  content: string;
}

interface Findings {
  errors: string[];
  warnings: string[];
}

type Texts = Map<string, string>;

/** The languages that have a file, each with its texts by their full keys. */
type TextFiles = Map<string, Map<string, Texts>>;

const PLACEHOLDER = /__[a-zA-Z]+(?:_[a-zA-Z]+)*__|%\w+%|%[sd]\b|\[\[\w+\]\]/g;

/** The namespaces that the applications load, some of which may hold no text yet. */
const NAMESPACES = 'main|korvane|harrowby|quillet|orbelle|cairnel|contribute|docs|diff|kdbm|onto|sources';

/** Compares the text files, whose paths begin with their language. */
export function checkTexts(sources: Source[]): Findings {
  const languages = [...new Set(sources.map(({ path }) => path.split('/')[0]!))];
  const files: TextFiles = new Map();
  const findings: Findings = { errors: [], warnings: [] };
  for (const { path, content } of sources) {
    const [language, ...rest] = path.split('/');
    const file = rest.join('/');
    const texts: Texts = new Map();
    try {
      collect(JSON.parse(content), [], texts);
      for (const key of repeatedKeys(content)) findings.errors.push(`${path} : ${key} is defined twice`);
    } catch (error) {
      findings.errors.push(`${path} can't be read: ${(error as Error).message}`);
    }
    files.set(file, (files.get(file) ?? new Map<string, Texts>()).set(language!, texts));
  }
  for (const [file, byLanguage] of files) compareLanguages(file, byLanguage, languages, findings);
  findings.errors.push(...findClashes(files));
  return findings;
}

function collect(value: unknown, path: string[], texts: Texts): void {
  if (typeof value === 'string') texts.set(path.join('.'), value);
  else if (value === null || typeof value !== 'object') throw new Error(`${path.join('.')} is no text`);
  else for (const [key, member] of Object.entries(value)) collect(member, [...path, key], texts);
}

/** The parser silently takes the last of two equal keys. */
function repeatedKeys(json: string): string[] {
  const open: Set<string>[] = [];
  const repeated: string[] = [];
  for (const [token, key] of json.matchAll(/"((?:[^"\\]|\\.)*)"\s*:|"(?:[^"\\]|\\.)*"|[{}]/g)) {
    if (token === '{') open.push(new Set());
    else if (token === '}') open.pop();
    else if (key !== undefined) {
      if (open.at(-1)!.has(key)) repeated.push(key);
      open.at(-1)!.add(key);
    }
  }
  return repeated;
}

function compareLanguages(
  file: string,
  byLanguage: Map<string, Texts>,
  languages: string[],
  { errors, warnings }: Findings,
): void {
  for (const language of languages) {
    if (!byLanguage.has(language)) errors.push(`File ${file} is not localized in '${language}'`);
  }
  for (const key of new Set([...byLanguage.values()].flatMap((texts) => [...texts.keys()]))) {
    const firstWith = new Map<string, string>();
    const placeholders = new Map<string, Set<string>>();
    const present: string[] = [];
    for (const language of languages) {
      const text = byLanguage.get(language)?.get(key);
      if (text === undefined) {
        errors.push(`${file} : ${key} is missing in '${language}'`);
        continue;
      }
      present.push(language);
      if (text.includes('{{')) errors.push(`${file} : ${key} in '${language}': write {{name}} as __name__`);
      const first = firstWith.get(text);
      if (first) warnings.push(`${file} : ${key} is same in '${language}' and in '${first}' [${text}]`);
      else firstWith.set(text, language);
      for (const [placeholder] of text.matchAll(PLACEHOLDER)) {
        placeholders.set(placeholder, (placeholders.get(placeholder) ?? new Set()).add(language));
      }
    }
    for (const [placeholder, having] of placeholders) {
      const lacking = present.filter((language) => !having.has(language));
      if (lacking.length === 0) continue;
      const texts = present.map((language) => byLanguage.get(language)!.get(key)).join('/');
      errors.push(`${file} : ${key} missing var '${placeholder}' in '${lacking.join(',')}' [${texts}]`);
    }
  }
}

/** The files of a namespace reach the client as one: a key stands in one of them, as a text or as a group. */
function findClashes(files: TextFiles): string[] {
  const errors: string[] = [];
  const definedIn = new Map<string, string>();
  const keys = [...files].flatMap(([file, byLanguage]) =>
    [...new Set([...byLanguage.values()].flatMap((texts) => [...texts.keys()]))].map((key) => ({
      file,
      key,
    })),
  );
  for (const { file, key } of keys) {
    const name = `${namespaceOf(file)}:${key}`;
    const other = definedIn.get(name);
    if (other) errors.push(`${file} : ${key} is defined in ${other} too`);
    definedIn.set(name, file);
  }
  for (const { file, key } of keys) {
    for (let end = key.lastIndexOf('.'); end > 0; end = key.lastIndexOf('.', end - 1)) {
      const group = key.slice(0, end);
      const other = definedIn.get(`${namespaceOf(file)}:${group}`);
      if (other) errors.push(`${file} : ${key} can't be reached, since ${group} is a text in ${other}`);
    }
  }
  return errors;
}

const namespaceOf = (file: string) => file.split('/')[0]!;

/** The text keys written out in the code that no text answers; of a composed key, its fixed beginning is looked at. */
export function findUnknownKeys(texts: Source[], code: Source[]): string[] {
  const known = new Set<string>();
  for (const { path, content } of texts) {
    const table: Texts = new Map();
    try {
      collect(JSON.parse(content), [], table);
    } catch {
      continue; // checkTexts tells of it.
    }
    const namespace = path.split('/')[1];
    // Classic labels have no plural forms.
    for (const key of table.keys())
      known.add(`${namespace}:${namespace === 'classic' ? key : key.replace(/_(one|many|other)$/, '')}`);
  }
  const beginnings = [...known];
  const isKnown = (key: string, composed: boolean) =>
    known.has(key) || (composed && beginnings.some((name) => name.startsWith(key)));

  const errors: string[] = [];
  for (const { path, content } of code) {
    for (const { key, composed, index } of usedKeys(content)) {
      if (isKnown(key, composed)) continue;
      const line = content.slice(0, index).split('\n').length;
      errors.push(`${path}:${line} uses ${key}${composed ? '…' : ''}, which no text file defines`);
    }
  }
  return errors;
}

const COMMENT = /\/\*[\s\S]*?\*\/|^\s*\/\/.*$|<!--[\s\S]*?-->/gm;
const NAMED_KEY = new RegExp(`(['"\`])((?:${NAMESPACES}):[\\w.:-]+)(\\1\\s*\\+|\\1|\\$\\{)`, 'g');
/** The start page of the phone app has texts of its own. */
const MAIN_KEY = /(?<!I18nService\.)\b(?:t|htmlText|textExists)\(\s*(['"`])([\w.-]+)(\1\s*\+|\1|\$\{)/g;

const LABEL = /(?<!this\.)\b(?:T|TF|htmlLabel)\(\s*(['"`])(\w+)(\1\s*\+|\1|\$\{)/g;

function usedKeys(code: string) {
  const bare = code.replace(COMMENT, (comment) => comment.replace(/[^\n]/g, ' '));
  const found = (pattern: RegExp, prefix: string) =>
    [...bare.matchAll(pattern)].map((match) => {
      const [namespace, ...rest] = `${prefix}${match[2]}`.split(':');
      return { key: `${namespace}:${rest.join('.')}`, composed: match[3] !== match[1], index: match.index };
    });
  return [...found(NAMED_KEY, ''), ...found(MAIN_KEY, 'main:'), ...found(LABEL, 'classic:')];
}

/** The files below a folder whose names match. */
export function readSources(folder: string, names: RegExp): Source[] {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((path) => path.split(sep).join('/'))
    .filter((path) => names.test(path))
    .sort()
    .map((path) => ({ path, content: readFileSync(join(folder, path), 'utf8') }));
}

const thisFile = fileURLToPath(import.meta.url);
const here = dirname(thisFile);

export const textSources = () => readSources(here, /^[^/]+\/.+\.json$/);
export const codeSources = () => readSources(join(here, '../../www'), /(?<!\.test|\.d)\.(ts|vue)$/);

if (process.argv[1] === thisFile) {
  console.log('Starting');
  console.log(`Working in  ${here}`);
  const texts = textSources();
  for (const { path } of texts) console.log(`Reading:${path}`);
  const { errors, warnings } = checkTexts(texts);
  for (const error of [...errors, ...findUnknownKeys(texts, codeSources())]) console.log(`*** ${error}`);
  for (const warning of warnings) console.log(`* warn * ${warning}`);
}
