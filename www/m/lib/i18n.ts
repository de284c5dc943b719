import i18next, { type TOptions } from 'i18next';
import { mainChannel } from '@/message-channels';

export type TextValues = Record<string, unknown>;

const KEY = /^[\w-]+([.:][\w-]+)*$/;

/** The platform writes the place of a value as "__count__". */
const interpolation = { prefix: '__', suffix: '__', escapeValue: false };

/**
 * The text of a key ("main:alertGeneric.title"; "main" when no namespace is named). Sentences come back as they
 * are, since messages of the server pass through here too. Values are inserted as they are: `html` escapes.
 */
export function t(key: string, values: TextValues = {}): string {
  if (!KEY.test(key)) return key;
  return i18next.t(...lookup(key, { defaultValue: key, interpolation, ...values }));
}

export function textExists(key: string): boolean {
  return KEY.test(key) && i18next.exists(...lookup(key, {}));
}

/**
 * For what shows in classic pages too: they load the texts only with the first thing that they need of the front-end. False
 * when that fails, which the user has been told.
 */
export async function haveTexts(): Promise<boolean> {
  return i18next.isInitialized || (await mainChannel.request('texts:load')) !== false;
}

/** The language of the texts, without its region. */
export function currentLanguage(): string {
  return (i18next.language || 'en').split('-')[0]!;
}

function lookup(key: string, options: TextValues): [string, TOptions] {
  const [first, ...rest] = key.split(':');
  const named = rest.length > 0 && i18next.options.ns?.includes(first!);
  // Some keys hold colons of their own, which the files write as levels.
  const path = (named ? rest : [first, ...rest]).join('.');
  return [path, { ...options, nsSeparator: false, ...(named ? { ns: first } : {}) }];
}

export { i18next };

declare module '@/message-channels' {
  interface MainRequests {
    /** Nobody answers outside of classic pages. */
    'texts:load'(): Promise<boolean> | undefined;
  }
}
