import { setDateLocale } from '@/lib/dates';
import { currentLanguage, i18next } from '@/lib/i18n';
import { completeLanguage, isComplete } from '@/lib/languages';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { readJson } from './read-json';

type Texts = Record<string, unknown>;

const asked = new Map<string, Promise<Texts>>();

/** Asks once for a file of texts; what failed is asked for again the next time. */
function askForFile(language: string, name: string): Promise<Texts> {
  const url = getProxyRestUrl(`/i18n/${name}/${language}`, useCacheVersion());
  let answer = asked.get(url);
  if (!answer) {
    answer = readJson(url);
    answer.catch(() => asked.delete(url));
    asked.set(url, answer);
  }
  return answer;
}

/** All namespaces come in one file, since browsers fetch six at a time. A platform may lack it. */
const askForAll = (language: string) => askForFile(language, 'front-end').catch((): Texts => ({}));

async function fetchTexts(language: string, namespace: string): Promise<Texts> {
  const all = await askForAll(language);
  return (all[namespace] as Texts | undefined) ?? askForFile(language, namespace);
}

/** The language of the browser, if it is one of ours. */
const browserLanguage = () => completeLanguage(navigator.language.split('-')[0]!);

/** The language of the address, or of the last visit: the one that most users will get once they are known. */
export function detectLanguage(): string {
  const asked = new URLSearchParams(window.location.search).get('lang');
  const remembered = /(?:^|; )i18next=([^;]+)/.exec(document.cookie)?.[1];
  return /^[a-z]{2,3}/.exec(asked ?? remembered ?? '')?.[0] ?? browserLanguage();
}

/** The namespaces of an application; classic words show in most of them. */
function getNamespaces(appName: string): string[] {
  const shared = ['diff', 'korvane', 'kdbm', 'onto'];
  const added: Record<string, string[]> = {
    cairnel: ['sources', 'korvane'],
    docs: ['korvane'],
    orbelle: ['harrowby', ...shared],
  };
  return [appName, ...(added[appName] ?? shared)];
}

/** Asks for the texts before the user is known. The page that was made for him names his language. */
export function askForTexts(): void {
  void askForAll(document.documentElement.lang || detectLanguage());
}

/** Fails when there are no texts of a namespace in any language that would do. */
function needTexts(namespace: string): Promise<Texts> {
  return Promise.any(i18next.languages.map((language) => fetchTexts(language, namespace)));
}

/** Makes `t` answer in the user's language. */
export async function startTexts(userLanguage: string | undefined): Promise<void> {
  const lng = userLanguage?.split('-')[0] || detectLanguage();
  await i18next.use({ type: 'backend' as const, read: fetchTexts }).init({
    lng,
    ns: ['main'],
    defaultNS: 'main',
    fallbackLng: userLanguage && !isComplete(lng) ? 'en' : false,
    interpolation: { escapeValue: false },
  });
  await needTexts('main');
  document.cookie = `i18next=${lng}; path=/; max-age=31536000; samesite=lax`;
  document.documentElement.lang = lng;
  await setDateLocale(currentLanguage()).catch(console.warn);
}

/** Loads the texts of an application, which can do without the words of others, but not without its own. */
export async function loadApplicationTexts(appName: string): Promise<void> {
  await Promise.all([needTexts(appName), i18next.loadNamespaces(getNamespaces(appName))]);
}
