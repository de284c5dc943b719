/*
 * Checks the search page at /m/?orb, once in a wide window, where a document opens beside the
 * results, and twice on a touch phone, where it has an address of its own. The tests read titles,
 * counts and addresses from the page first and compare them after steps through the history and
 * reloads, so they don't depend on particular results.
 */
import { expect, test } from './fixtures';
import { touchPhone } from './phone';

test('media search: results of a source, and a document beside them that another one replaces', async ({
  page,
}) => {
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(String(error.stack)));
  const asked: string[] = [];
  // Keeps the path without the query, so that a search term can't match the pattern tested at the
  // end.
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  await page.setViewportSize({ width: 1600, height: 900 });
  await page.goto('/m/?orb');

  const titles = page.locator('.results .js-article-title');
  await page.getByRole('combobox', { name: 'What to search' }).click();
  await page.getByRole('option', { name: 'Press' }).click();
  await expect(page).toHaveURL(/filters\[idx\]=press/);
  for (const index of [0, 1]) {
    const title = (await titles.nth(index).textContent())!.trim();
    await titles.nth(index).click();
    await expect(page.locator('.document-viewer h1')).toHaveText(title);
    await expect(titles.first()).toBeVisible();
  }
  // Two documents were opened, yet one step back must close the viewer: the second has to replace
  // the first in the history, not follow it.
  await page.goBack();
  await expect(page.locator('.document-viewer h1')).toBeHidden();
  await expect(titles.first()).toBeVisible();
  expect(asked.filter((path) => /\/(indexed|capitalized)-documents|\/sections/.test(path))).toEqual([]);
  expect(complaints).toEqual([]);
});

test.describe('on a phone', () => {
  test.use(touchPhone);

  test('a document has an address of its own, for a reload, Back and Forward', async ({ page }) => {
    await page.goto('/m/?orb#search?filters[query]=solar');
    const titles = page.locator('.results .js-article-title');
    const title = (await titles.first().textContent())!.trim();
    await titles.first().tap();
    await expect(page).toHaveURL(/#indexed-documents\/[\w-]+$/);
    // The first turn reloads the document and goes back to the list; from there, the second turn
    // goes forward to the same document.
    for (const act of ['reload', 'goForward'] as const) {
      await page[act]();
      await expect(page.locator('.document-viewer h1')).toHaveText(title);
      await page.goBack();
      await expect(titles.first()).toHaveText(title);
      await expect(page).toHaveURL(/filters\[query\]=solar/);
    }
  });

  test('a chosen company counts after Back has closed the filters, and after a reload', async ({ page }) => {
    await page.goto('/m/?orb');
    const count = page.locator('.results strong');
    await expect(count).toHaveText(/^\d+ results$/);
    await page.getByRole('button', { name: 'Filters', exact: true }).tap();
    await page.getByRole('combobox', { name: 'Companies' }).tap();
    const company = page.getByRole('option').first();
    const name = (await company.locator('.q-item__label').first().textContent())!.trim();
    const all = (await count.textContent())!;
    // The count and the address are noted before the choice, because both have to differ
    // afterwards.
    const address = page.url();
    await company.tap();
    // The search begins a while after the last choice.
    await page.goBack();
    await page.waitForTimeout(2000);
    await page.goBack();
    await expect(page.locator('.filters-sheet')).toBeHidden();
    await expect(count).not.toHaveText(all);
    const found = (await count.textContent())!;
    // It follows a moment later.
    await expect(page).not.toHaveURL(address);
    await page.reload();
    // The filtered count must return, which shows that the reload restores the choice and not just
    // the page.
    await expect(count).toHaveText(found);
    await page.getByRole('button', { name: 'Filters', exact: true }).tap();
    await expect(page.locator('.filters-sheet .q-chip', { hasText: name })).toBeVisible();
  });
});
