/*
 * Runs the real start of the texts against a stubbed `fetch` that answers from a small table, and
 * checks what `t` then says. The tests share i18next and the files already asked for, so each
 * starts with what the ones before it have loaded; the cookie alone is cleared in between.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { i18next, t } from '@/lib/i18n';
import { loadApplicationTexts, startTexts } from './texts';

/** The platform's texts, by language and namespace; what is missing here can't be read. */
const texts: Record<string, object> = {
  'en/main': { greeting: 'Hello __name__', only: 'Only in English' },
  'fr/main': { greeting: 'Bonjour __name__' },
  'nl/main': { greeting: 'Hallo __name__' },
  'en/harrowby': { title: 'Portal' },
  'fr/harrowby': { title: 'Portail' },
  'es/front-end': { main: { greeting: 'Hola __name__' }, harrowby: { title: 'Portal común' } },
};

vi.stubGlobal('fetch', (url: string) => {
  // Takes `harrowby` and `fr` from an address that ends in `i18n/harrowby/fr?cv=1`. An address of
  // another shape matches nothing, and the destructuring throws.
  const [, namespace, language] = /i18n\/([\w-]+)\/(\w+)\?cv=1$/.exec(url)!;
  const found = texts[`${language}/${namespace}`];
  return Promise.resolve(new Response(JSON.stringify(found), { status: found ? 200 : 500 }));
});

afterEach(() => {
  document.cookie = 'i18next=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/';
});

it("speaks the user's language, else that of the last visit", async () => {
  const greet = () => [i18next.language, t('greeting', { name: 'Ada' }), t('main:only')];
  await startTexts('nl');
  expect(greet()).toEqual(['nl', 'Hallo Ada', 'Only in English']);
  await startTexts('fr');
  // French gets no fallback language, so a key that it lacks comes back as it was asked for.
  expect(greet()).toEqual(['fr', 'Bonjour Ada', 'main:only']);
  // The cookie that the French start has just written decides here.
  await startTexts(undefined);
  expect(greet()[0]).toBe('fr');
});

it('takes what comes in the common file from there', async () => {
  await startTexts('es');
  await loadApplicationTexts('harrowby');
  expect([t('greeting', { name: 'Ada' }), t('harrowby:title')]).toEqual(['Hola Ada', 'Portal común']);
});

it('does without the texts of others, but not without its own', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await startTexts('fr');
  await loadApplicationTexts('harrowby');
  expect(t('harrowby:title')).toBe('Portail');
  // No language has a file for this one: each request ends in a 500, and with the last of them
  // `Promise.any` rejects.
  await expect(loadApplicationTexts('quillet')).rejects.toThrow();
  await startTexts('de');
  expect(t('main:only')).toBe('Only in English');
});
