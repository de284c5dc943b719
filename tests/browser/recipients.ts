import type { Page } from './fixtures';

/** Chooses somebody who gets a newsletter, where its addresses are entered. */
export async function addRecipient(page: Page): Promise<void> {
  await page.getByText('Add recipients').click();
  await page.getByPlaceholder('Search').last().fill('adele.takeda');
  await page.locator('[role="option"]', { hasText: '(adele.takeda' }).click();
  await page.locator('.chip', { hasText: /takeda/i }).waitFor();
}
