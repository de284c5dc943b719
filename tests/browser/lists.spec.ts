/*
 * Checks that long lists arrive complete and that their counts agree with what is shown. The first
 * test goes through a table of places, listens to the REST answers behind each page and compares
 * the number of entries sent with the total the server states. The other two look at names that
 * stand for ids, and at paging through companies. They depend on lists that are longer than a page
 * of 25, for a short one would pass even if it were cut off.
 */
import { expect, test, type Page } from './fixtures';
import { openAutoHashtags } from './screens';

// Names the lists that are to be long. The analyses are not among them because they belong to a
// user, so their place in the table fills them itself with 30, which is more than the 25 asked for
// below.
test.use({
  crowded: ['newsletters', 'dashboards', 'hashtags', 'companies', 'kdb/lists'],
});

interface Place {
  address: string;
  as: 'reader' | 'editor';
  /** The list's path below the REST root, and what shows its entries where all of them are drawn. */
  list: string;
  entries?: string;
  open?: (page: Page) => Promise<void>;
  fill?: (page: Page) => Promise<void>;
}

const PLACES: Place[] = [
  { address: '/m/#followed-newsletters', as: 'reader', list: 'newsletters', entries: '.explorer-card' },
  { address: '/m/#mytopics', as: 'editor', list: 'dashboards', entries: '.dashboard-card' },
  {
    address: '/m/#edit/dashboards/3',
    as: 'editor',
    list: 'newsletters',
    entries: '.wizard-form-selector-container:not(:empty) > *',
    open: (page) => page.locator('.topic-wizard').getByText('Newsletters', { exact: true }).first().click(),
  },
  {
    address: '/m/#capitalized-documents/1471',
    as: 'editor',
    list: 'hashtags',
    entries: '[role=option]',
    open: (page) => page.locator('.hashtag-autocomplete button').first().click(),
  },
  {
    address: '/m/#search?filters[query]=solar&page=analyze',
    as: 'editor',
    list: 'search/analytics',
    // Everybody has his own there.
    async fill({ request }) {
      for (let count = 0; count < 30; count += 1)
        await request.post('/rest/search/analytics', { data: { name: `Set ${count}` } });
    },
  },
  { address: '/m/?qlt', as: 'editor', list: 'dashboards' },
];

test('a list without a pager comes whole, however long it is', async ({ page }) => {
  const answers = new Map<string, { shown: number; total: number }>();
  page.on('response', async (response) => {
    // Takes the path between /rest/ and the question mark: /rest/search/analytics?page=1 gives
    // search/analytics. An address without a query is passed over, and a later answer for the same
    // list replaces the earlier one.
    const list = /\/rest\/([\w/-]+)\?/.exec(response.url())?.[1];
    if (!list || !response.ok()) return;
    // The page may have been left before it had this answer.
    const answer = (await response.json().catch(() => ({}))) as {
      'hydra:member': unknown[];
      'hydra:totalItems'?: number;
    };
    const { 'hydra:member': members, 'hydra:totalItems': total } = answer;
    if (total) answers.set(list, { shown: members.length, total });
  });
  for (const { address, as, list, entries, open, fill } of PLACES) {
    answers.clear();
    // Many addresses differ in their fragment alone, and going from one to the next would not load
    // the page again. The blank page between them forces a fresh start for the user who signs in
    // next.
    await page.goto('about:blank');
    await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
    await fill?.(page);
    await page.goto(address);
    await open?.(page);
    await expect.poll(() => answers.get(list)?.shown, address).toBeGreaterThan(25);
    const { shown, total } = answers.get(list)!;
    expect(shown, address).toBe(total);
    if (entries) await expect(page.locator(entries), address).toHaveCount(total);
  }
});

test('what a search names by its ids has all its names, on the desk and among the searches', async ({
  page,
}) => {
  const sources = Array.from({ length: 22 }, (_, index) => String(index + 1));
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto(`/m/#search?filters[source]=${sources.join()}`);
  await expect(page.locator('.results strong')).toHaveText(/result/);
  await page.getByRole('button', { name: 'My searches' }).click();
  const names = page.locator('.user-request', { hasText: ' OR ' }).locator('.search-filter-static-string');
  // There are 22 sources and one more string in the entry. A text of digits alone would be an id
  // whose name was not found, so the next check wants none.
  await expect(names).toHaveCount(22 + 1);
  expect((await names.allInnerTexts()).filter((name) => /^\s*\d+$/.test(name))).toEqual([]);

  const value = JSON.stringify({ source: sources });
  await page.request.post('/rest/users/set-preference', {
    data: [{ category: 'diff', name: 'diff_search_filters', value }],
  });
  await page.goto('/index.php?mod=diff');
  await expect(page.locator('.filter-refine-chip:visible')).toHaveCount(22);
});

test('companies of the outside provider can be reached on all pages, and a count is that of the list', async ({
  page,
}) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/m/#search?filters[type]=Company');
  const range = page
    .locator('.results')
    .getByText(/^\d+-\d+ of \d+$/)
    .first();
  await expect(range).toHaveText(/^1-25 of 2\d\d$/);
  // The last word of the range is the total: 1-25 of 240 gives 240. The second page must state the
  // same one.
  const total = (await range.innerText()).split(' ').at(-1);
  await page.getByRole('button', { name: /next/i }).first().click();
  await expect(range).toHaveText(`26-50 of ${total}`);
  await page.goto('/index.php?mod=diff&section=filter');
  await openAutoHashtags(page);
  await expect(page.locator('.auto-hashtags .pageHeader_title')).toHaveText(/\([2-9]\d\d\)$/);
});
