/*
 * Follows a reader and an editor through the side menu, an issue of a newsletter and a saved
 * search. The tests begin with `openPortal`, signing in beforehand where data must be asked for
 * first. The list of complaints that it returns is compared with an empty one at the end, after
 * the page has done its work.
 */
import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

test('a reader moves his pages to the side menu, and goes by it', async ({ page }) => {
  const complaints = await openPortal(page, 'reader');
  await page.getByRole('button', { name: 'My space' }).hover();
  await page.locator('.my-space-mode-toggle-sidebar').click();
  const menu = page.getByRole('navigation', { name: 'Menu', exact: true });
  await expect(menu.getByRole('button', { name: 'Home' })).toBeVisible();
  // Closes the menu, so that the steps below open it again from its own button, by keyboard alone.
  await page.keyboard.press('Escape');
  await expect(menu).toBeHidden();

  await page.getByRole('button', { name: 'Menu', exact: true }).focus();
  await page.keyboard.press('Enter');
  await menu.getByRole('button', { name: 'Followed newsletters' }).click();
  await expect(page).toHaveURL(/followed-newsletters$/);
  await expect(menu).toBeHidden();
  expect(complaints).toEqual([]);
});

test('an address opens a newsletter at one of its issues', async ({ page }) => {
  await page.goto('/sign-in/editor');
  // Which issues there are depends on the day.
  const answer = await page.request.get('/rest/newsletters/2?with_history=true');
  const { history } = (await answer.json()) as { history: { '@id': string }[] };
  // The last part of the id goes into the address: an id ending in `/57` gives “57”. Index 2 is
  // the third issue, the one expected to be current below.
  const third = history[2]!['@id'].split('/').pop();
  const complaints = await openPortal(page, 'editor', `#newsletters/2/newsletter-history/${third}`);
  const issues = page.locator('.newsletter-sending__name');
  await expect(issues.nth(2)).toHaveAttribute('aria-current', 'true');
  await expect(page.locator('.newsletter-viewer__documents article')).not.toHaveCount(0);
  await issues.first().click();
  await expect(issues.first()).toHaveAttribute('aria-current', 'true');
  expect(complaints).toEqual([]);
});

test('a saved search runs again from the list of all searches', async ({ page }) => {
  const complaints = await openPortal(page, 'editor', '#groups/1');
  await page.getByRole('button', { name: 'My searches' }).click();
  const search = page.locator('.user-request').nth(1);
  // Read before the click, as the list is hidden once the search runs.
  const name = (await search.locator('h3 button').textContent())!.trim();
  await search.locator('h3 button').click();
  await expect(page).toHaveURL(/#search/);
  await expect(page.locator('.search-summary__name')).toHaveText(name);
  await expect(search).toBeHidden();
  expect(complaints).toEqual([]);
});
