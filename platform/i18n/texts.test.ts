/*
 * Holds the checks of check.ts against the real text and code files, where no error may be left,
 * and against small made-up ones, where the findings are known. The made-up cases compare whole
 * lists, so the wording and order of the messages count as well.
 */
import { expect, it } from 'vitest';
import { checkTexts, codeSources, findUnknownKeys, textSources } from './check';

/**
 * JSON.stringify can write neither a key twice nor broken JSON, so the samples that need these are
 * given as raw strings.
 */
const file = (path: string, texts: object) => ({ path, content: JSON.stringify(texts) });

// Only errors fail here: a text that two languages share is a warning and passes.
it('has every text in all languages, once, with the same placeholders', () => {
  expect(checkTexts(textSources()).errors).toEqual([]);
});

it('has a text for every key in the code', () => {
  expect(findUnknownKeys(textSources(), codeSources())).toEqual([]);
});

it('finds where languages disagree', () => {
  const { errors, warnings } = checkTexts([
    file('en/main/list.json', { list: { ok: 'OK', found: 'Found', open: 'Open' } }),
    file('fr/main/list.json', { list: { ok: 'OK', found: '__count__ trouvés' } }),
    file('fr/main/menu.json', { menu: 'Menu' }),
  ]);
  // A file that one language lacks is told twice: once for the file, then for each of its keys.
  expect(errors).toEqual([
    "main/list.json : list.found missing var '__count__' in 'en' [Found/__count__ trouvés]",
    "main/list.json : list.open is missing in 'fr'",
    "File main/menu.json is not localized in 'en'",
    "main/menu.json : menu is missing in 'en'",
  ]);
  expect(warnings).toEqual(["main/list.json : list.ok is same in 'fr' and in 'en' [OK]"]);
});

it('finds keys that hide each other, and files that nobody could read', () => {
  const { errors } = checkTexts([
    file('en/main/a.json', { list: { title: 'List' }, menu: 'Menu' }),
    file('en/main/b.json', { list: { title: 'Lists' }, menu: { open: 'Open' } }),
    file('en/diff/a.json', { list: { title: 'List' } }),
    { path: 'en/main/c.json', content: '{ "x": { "y": "1" }, "z": { "y": "{\\"y\\": 2}", "y": "3" } }' },
    { path: 'en/main/d.json', content: '{ "x"' },
  ]);
  // Findings from reading come before the clashes between files. The JSON parser words the rest of
  // the second message, so only its beginning is compared. The diff file may repeat list.title,
  // being in another namespace.
  expect(errors).toEqual([
    'en/main/c.json : y is defined twice',
    expect.stringContaining("en/main/d.json can't be read"),
    'main/b.json : list.title is defined in main/a.json too',
    "main/b.json : menu.open can't be reached, since menu is a text in main/a.json",
  ]);
});

it('finds keys in the code that no text answers', () => {
  const texts = [
    file('en/main/list.json', {
      list: { title: 'List', found_one: '1', found_other: '2', kind_a: 'A' },
      close: 'Close',
    }),
  ];
  const code = `
    t('list.title'); t('close'); t('main:list:title'); t(\`main:list.kind_\${kind}\`); t('main:list.found', { count });
    // t('list.old')
    const options = { label: 'main:list.lost', channel: 'list:open' };
    t('main:shelf.' + kind);
    htmlText('gone');`;
  expect(findUnknownKeys(texts, [{ path: 'm/list.view.ts', content: code }])).toEqual([
    'm/list.view.ts:4 uses main:list.lost, which no text file defines',
    'm/list.view.ts:5 uses main:shelf.…, which no text file defines',
    'm/list.view.ts:6 uses main:gone, which no text file defines',
  ]);
});
