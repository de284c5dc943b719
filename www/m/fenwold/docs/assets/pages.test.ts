/*
 * Checks how the page list becomes files and addresses, first with a small made-up list, then with
 * the site's real one. The second test compares that list with the files on disk and with the
 * links in the rendered pages.
 */
import { expect, it } from 'vitest';
import md from '@/fenwold/docs/build/md';
import { pageRoutes } from '@/fenwold/docs/router/routes';
import toc, { buildToc, type TocItem } from './pages';

const pages = import.meta.glob<string>('../pages/**/*.md', { query: '?raw', import: 'default', eager: true });
const flat = (items: TocItem[]): TocItem[] => items.flatMap((item) => [item, ...flat(item.children ?? [])]);

it('lists pages with their addresses and files', () => {
  const items = buildToc([
    {
      name: 'Guides',
      path: 'guides',
      filePath: 'all',
      children: [
        { name: 'Intro', path: 'intro', filePath: 'index' },
        { name: 'Old', path: 'old', disabled: true },
      ],
    },
    { name: 'Old', path: 'old', disabled: true, children: [{ name: 'Older', path: 'older' }] },
    { name: 'Empty' },
  ]);
  // Sub-entries take their folder from the parent's `path`, not its `filePath`: Intro lies in
  // "guides/" although Guides itself is the file "all". "Older" goes with its disabled parent.
  expect(flat(items).map(({ absoluteFilePath }) => absoluteFilePath)).toEqual([
    'all',
    'guides/index',
    undefined,
  ]);
  // Children come before their parent, and "Empty", having no path, keeps the empty base.
  expect(pageRoutes(items).map(({ path }) => path)).toEqual(['/guides/intro', '/guides', '']);
});

it('has a file for each page, one address for each, and no link into the void', () => {
  const files = flat(toc).filter(({ type }) => type !== 'widget');
  const ids = new Set(
    Object.keys(import.meta.glob('../pages/**/*.{md,vue}')).map((file) => file.replace(/\.\w+$/, '')),
  );
  const missing = files.filter(({ absoluteFilePath }) => !ids.has(`../pages/${absoluteFilePath}`));
  expect(missing).toEqual([]);

  const addresses = pageRoutes(toc).map(({ path }) => path);
  // An address stays in this list when it occurred earlier, so each repetition is named in the
  // failure.
  expect(addresses.filter((path, index) => addresses.indexOf(path) !== index)).toEqual([]);

  const known = new Set([...addresses, '/layout-builder', '/rubrique-test']);
  // The pattern takes only targets that begin with a slash, which leaves links to other sites
  // unchecked.
  const links = Object.values(pages).flatMap((text) => [...md.render(text).matchAll(/ to="(\/[^"]*)"/g)]);
  expect(links.map(([, to]) => to).filter((to) => !known.has(to!))).toEqual([]);
});
