/*
 * Checks the menus of the top bar with the pointer and with the keyboard: the user's space and the
 * notifications. `open` signs a person in, waits for the home page and hands back a list that
 * keeps growing while the test runs, so a test compares it at its end.
 */
import { expect, test, type Page } from './fixtures';

/** Opens the portal as one of its people. What the console complains about is in the answer. */
async function open(page: Page, person: 'reader' | 'editor' | 'admin'): Promise<string[]> {
  // The listeners are attached before the first address is opened, so that errors during the start
  // are caught too.
  const complaints: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });
  page.on('pageerror', (error) => complaints.push(String(error)));
  await page.goto(`/sign-in/${person}`);
  await page.goto('/m/');
  await expect(page.getByRole('heading', { name: 'Energy' })).toBeVisible({ timeout: 20_000 });
  return complaints;
}

test('the pointer opens the user’s space, and a click leads to a group that he follows', async ({ page }) => {
  const complaints = await open(page, 'editor');
  const mySpace = page.getByRole('button', { name: 'My space' });
  await mySpace.hover();
  const group = page.locator('.my-space-section__group').first();
  const name = await group.locator('span').innerText();
  await group.click();
  await expect(page).toHaveURL(/groups\/\d+$/);
  await expect(page.locator('.explorer-navbar__label')).toHaveText(name);
  // The panel had opened under the pointer; it must close although the pointer hasn't been moved
  // away on purpose.
  await expect(page.locator('.my-space-panel')).toBeHidden();
  await mySpace.click();
  await expect(page).toHaveURL(/followed-topics$/);
  await expect(mySpace).toHaveClass(/navbar-dropdown-menu-selected/);
  await page.getByRole('button', { name: 'Brightfold' }).click();
  await expect(page.getByRole('heading', { name: 'Energy' })).toBeVisible();
  expect(complaints).toEqual([]);
});

test('the keyboard does the same', async ({ page }) => {
  await open(page, 'editor');
  const mySpace = page.getByRole('button', { name: 'My space' });
  await mySpace.focus();
  await page.keyboard.press('ArrowDown');
  const first = page.getByRole('button', { name: 'Followed topics' });
  await expect(first).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(first).toBeHidden();
  // Escape has to give the focus back to the button, because the next ArrowDown is sent to
  // whatever has it.
  await expect(mySpace).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await expect(first).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/followed-topics$/);
});

test('notifications are counted until they are seen, also when they come at the second try', async ({
  page,
}) => {
  await open(page, 'reader');
  // Matches the start only, since the name changes from “Notifications: 5 new” to “Notifications”
  // during the test.
  const button = page.getByRole('button', { name: /^Notifications/ });
  await expect(button).toHaveAccessibleName('Notifications: 5 new');
  // Fails a single request: the first click meets the error, and “Try again” gets the list.
  const fault = { path: '/notifications/get-list', status: 500, times: 1 };
  await page.request.post('/test/faults', { data: fault });
  await button.click();
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Notifications' })).toBeVisible();
  await expect(page.locator('.notification-item')).toHaveCount(14);
  await expect(page.getByRole('img', { name: 'New' })).toHaveCount(5);
  // The items still carry their five marks, while the count on the button is gone as soon as the
  // list has been shown.
  await expect(button).toHaveAccessibleName('Notifications');
  await page.keyboard.press('Escape');
  await expect(page.locator('.notifications')).toBeHidden();
  await expect(button).toBeFocused();
});
