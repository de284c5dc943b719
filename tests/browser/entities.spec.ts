import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

test('a reader looks at the score and the pages of an entity, and follows it', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', '#entities/41');
  await expect(page.locator('.entity-header')).toContainText('Helvarion Energy');
  await page.getByRole('button', { name: /^Score/ }).click();
  await expect(page.locator('.entity-completeness-dialog')).toContainText('reaches level');
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'Follow', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Unfollow' })).toBeVisible();
  await page.getByRole('tab', { name: 'News' }).click();
  await expect(page.locator('.entity-viewer__side')).toBeHidden();
  await expect(page.getByRole('heading', { name: 'Latest documents' })).toBeVisible();
  expect(complaints).toEqual([]);
});
