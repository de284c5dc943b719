import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { isRecord } from '../../platform/core/form';

const folder = join(import.meta.dirname, '../../platform/i18n');

function textsOf(language: string): Map<string, string> {
  const texts = new Map<string, string>();
  const add = (value: unknown, key: string): void => {
    if (typeof value === 'string') texts.set(key, value);
    else if (isRecord(value)) for (const [name, inner] of Object.entries(value)) add(inner, `${key}/${name}`);
  };
  for (const file of readdirSync(join(folder, language), { recursive: true, encoding: 'utf8' })) {
    if (file.endsWith('.json')) add(JSON.parse(readFileSync(join(folder, language, file), 'utf8')), file);
  }
  return texts;
}

/** A count that follows a label is no part of it. */
const withoutCount = (text: string): string => text.replace(/ \(%s\)$/, '');

let french: Map<string, string[]> | undefined;

/** What our texts make of an English one in French: more than one where it depends on the place. */
function inFrench(text: string): string[] {
  if (!french) {
    french = new Map();
    const translations = textsOf('fr');
    for (const [key, english] of textsOf('en')) {
      const translation = translations.get(key);
      if (!translation) continue;
      const label = withoutCount(english);
      french.set(label, [...(french.get(label) ?? []), withoutCount(translation)]);
    }
  }
  return french.get(text) ?? [];
}

/**
 * Finds a label in either language by its English text, whole but for a count or a name that follows it. The few
 * labels that only the platform's own pages know bring their French text along.
 */
export function said(text: string, ...others: string[]): RegExp {
  const texts = new Set([text, ...inFrench(text), ...others]);
  const either = [...texts]
    .map((one) => one.replaceAll(/[\\^$.*+?()[\]{}|]/g, '\\$&').replaceAll(/\s+/g, '\\s+'))
    .join('|');
  return new RegExp(`^\\s*(?:${either})(?!\\s*\\p{L})`, 'u');
}
