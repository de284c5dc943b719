import { expect, type Page } from '@playwright/test';

/** Opens a page of the portal as one of its people. What the console complains about is in the answer. */
export async function openPortal(
  page: Page,
  person: 'reader' | 'editor' | 'admin',
  address = '',
): Promise<string[]> {
  const complaints: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });
  page.on('pageerror', (error) => complaints.push(String(error)));
  await page.goto(`/sign-in/${person}`);
  await page.goto(`/m/${address}`);
  await expect(page.locator('.inner-layout__main > *')).toBeVisible({ timeout: 20_000 });
  return complaints;
}
