import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

test('a reader searches from the bar, narrows the results, opens one and comes back', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', '#groups/1');
  const box = page.getByRole('search').getByRole('combobox');
  await box.fill('solar');
  await box.press('Enter');
  await expect(page).toHaveURL(/#search\?filters\[query\]=solar&/);
  const count = page.locator('.results strong');
  await expect(count).toHaveText(/^\d+ results$/);
  const all = Number.parseInt((await count.textContent())!, 10);

  await page.getByRole('button', { name: 'Filters' }).click();
  await page.getByText('All filters').click();
  await page.getByRole('combobox', { name: 'Source' }).click();
  const source = page.getByRole('option').first();
  const expected = Number((await source.locator('.q-item__section--side').textContent())!);
  await source.click();
  await expect(page).toHaveURL(/filters\[source\]=\d+/);
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  expect(expected).toBeLessThan(all);

  await page.reload();
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  const title = page.locator('.doclist-item__title button').first();
  const name = (await title.textContent())!.trim();
  await title.click();
  await expect(page).toHaveURL(/#capitalized-documents\/\d+/);
  await expect(page.getByRole('heading', { name }).first()).toBeVisible();
  await page.goBack();
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  expect(complaints).toEqual([]);
});

test('the first results of all kinds show below the bar, and open from there', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/1');
  const bar = page.getByRole('search');
  await bar.getByRole('button', { name: 'Documents' }).click();
  await bar.getByText('Everywhere').click();
  await bar.getByRole('combobox').fill('solar');
  await bar.getByRole('combobox').press('Enter');
  const topics = bar.locator('.quick-search-group', { hasText: 'Topics' });
  await topics.getByText('Solar power').click();
  await expect(page).toHaveURL(/#dashboards\/\d+/);
  await expect(topics).toBeHidden();
});
