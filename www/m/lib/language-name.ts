import i18next from 'i18next';
import { capitalize } from './helpers/formats';
import { t, textExists } from './i18n';

/** A language by its code. Documents come in more of them than our texts name, and the browser knows the others. */
export function languageName(code: string): string {
  const key = `main:languages.${code.toLowerCase()}`;
  if (textExists(key)) return t(key);
  try {
    return capitalize(new Intl.DisplayNames(i18next.language, { type: 'language' }).of(code) ?? code);
  } catch {
    return code;
  }
}
