import { expect, it } from 'vitest';
import { i18next } from './i18n';
import { languageName } from './language-name';

it('names every language, also one that the texts leave out', async () => {
  const main = { languages: { xx: 'Inconnue' } };
  await i18next.init({ lng: 'fr', ns: ['main'], resources: { fr: { main } } });
  expect(['XX', 'th', '?'].map(languageName)).toEqual(['Inconnue', 'Thaï', '?']);
});
