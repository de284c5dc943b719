/*
 * Checks that addresses, the browser's history and the scroll position agree: opening a page,
 * going back and forward, reloading, and addresses that are wrong, slow or refused. Pages are
 * changed by clicks, by `goto` or by setting the hash, and the outcome is read from headings, the
 * URL and `window.scrollY`. Faulty answers are made with `page.route`, which has to be in place
 * before the page asks.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

const title = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const historyLength = (page: Page) => page.evaluate(() => window.history.length);

test('a group opens from its card, and the way back leads to the same place', async ({ page }) => {
  const complaints = await openPortal(page, 'reader');
  const card = page.getByRole('link', { name: 'Computing power' });
  await page.locator('.group-card').first().waitFor();
  await page.mouse.wheel(0, 800);
  await expect.poll(() => page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
  // The wheel's movement may still be under way: the place that counts is the one where the page is left.
  await page.evaluate(() =>
    document.addEventListener('click', () => (document.body.dataset.place = String(window.scrollY)), {
      capture: true,
      once: true,
    }),
  );
  const before = await historyLength(page);

  await card.click();
  const place = Number(await page.locator('body').getAttribute('data-place'));
  await expect(title(page, 'Computing power')).toBeVisible();
  await expect(page).toHaveTitle('Brightfold : Computing power');
  expect(await page.evaluate(() => window.scrollY)).toBe(0);
  await page.goBack();
  await expect(title(page, 'Energy')).toBeAttached();
  // Polled, because the position can be restored only when the page is tall enough again.
  await expect.poll(() => page.evaluate(() => window.scrollY)).toBe(place);
  await page.goForward();
  await expect(title(page, 'Computing power')).toBeVisible();
  // Back and forward only move within the history. The click on the card is the one step that
  // added an entry.
  expect(await historyLength(page)).toBe(before + 1);

  await page.reload();
  await page.getByRole('navigation', { name: 'You are here' }).getByText('Digital').click();
  await expect(title(page, 'Digital')).toBeInViewport();
  expect(complaints).toEqual([]);
});

test('a document of a long list opens again right after the way back', async ({ page }) => {
  await openPortal(page, 'reader');
  await page.goto('/m/#newsletters/1');
  const document = page.locator('.doclist-item').nth(3);
  await document.waitFor();
  await page.mouse.move(600, 500);
  await page.mouse.wheel(0, 300);
  await expect.poll(() => page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
  // The second round clicks directly after the way back, when the list has just been put together
  // again.
  for (let time = 0; time < 2; time++) {
    await document.click();
    await expect(page).toHaveURL(/capitalized-documents/);
    await page.goBack();
    await expect.poll(() => page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
  }
});

test('"back" leads to the same place far down in a topic, whose widgets load as one nears them', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await openPortal(page, 'reader');
  await page.goto('/m/#dashboards/40');
  const entity = page.getByRole('link', { name: 'Skylarne' });
  const scrolled = () => page.evaluate(() => [window.scrollY, document.body.scrollHeight]);
  // Each widget that comes into sight grows.
  let before: number[] = [];
  // Repeats until two readings 400 ms apart are equal. The first try compares with an empty list
  // and fails; if it read 5200 and 9000, the second passes only with the same two numbers. A place
  // noted earlier would be wrong as soon as another widget grew.
  await expect(async () => {
    await entity.scrollIntoViewIfNeeded();
    const now = await scrolled();
    const isStill = String(now) === String(before);
    before = now;
    expect(isStill).toBe(true);
  }).toPass({ intervals: [400] });
  await entity.click();
  await expect(page).toHaveURL(/entities/);
  await page.goBack();
  await expect.poll(scrolled).toEqual(before);
});

for (const [place, address] of [
  ['on a topic', 'dashboards/3'],
  ['beside a document', 'inbox'],
])
  test(`a page scrolls with the pointer over a list ${place} that has nothing to scroll itself`, async ({
    page,
  }) => {
    await page.goto(`/m/#${address}`);
    await page.locator('.doclist-item').first().hover();
    // The wheel doesn't wait for the page to scroll, and the page may not be tall enough yet, so
    // it is turned again until something moves.
    await expect(async () => {
      await page.mouse.wheel(0, 300);
      expect(await page.evaluate(() => window.scrollY)).toBeGreaterThan(0);
    }).toPass();
  });

test('the keyboard passes the menus, and goes up by the line above the page', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/1');
  // The first stop of the Tab key is the link or button that jumps over the menus to the main
  // part.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('main')).toBeFocused();
  await page.getByRole('navigation', { name: 'You are here' }).getByRole('button', { name: 'Home' }).focus();
  await page.keyboard.press('Enter');
  await expect(title(page, 'Energy')).toBeVisible();
  await expect(page.getByRole('main')).toBeFocused();
});

test('an address that leads nowhere says so and leaves the page as it is', async ({ page }) => {
  await openPortal(page, 'reader');
  await page.getByRole('link', { name: 'Renewables' }).click();
  await expect(title(page, 'Renewables')).toBeVisible();
  // An unknown page, a group that doesn't exist, and a percent sign that can't be decoded. After
  // each one the address has to be that of the page still shown.
  for (const address of ['#nowhere', '#groups/999', '#groups/1%']) {
    await page.evaluate((hash) => (window.location.hash = hash), address);
    await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
    await expect(title(page, 'Renewables')).toBeVisible();
    await expect(page).toHaveURL(/#groups\/1$/);
  }
  await page.evaluate(() => (window.location.hash = '#groups/2'));
  await expect(title(page, 'Grids and baseload')).toBeVisible();
  await page.getByRole('button', { name: /^Notifications/ }).click();
  await expect(page.getByRole('dialog')).toContainText('Notifications');
  // The open notifications count as a step of their own: the first Back closes them, the second
  // leaves the group.
  await page.goBack();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.goBack();
  await expect(title(page, 'Renewables')).toBeVisible();
  // What the wrong addresses have left shows nothing new.
  await page.goBack();
  await expect(page).not.toHaveURL(/#groups/);
  // As the first one it leads home.
  await page.goto('about:blank');
  await page.goto('/m/#nowhere');
  await expect(title(page, 'Energy')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.goto('about:blank');
  await page.goto('/m/#groups/999');
  await expect(title(page, 'Energy')).toBeVisible();
  await expect(page.locator('.snack-bar')).toContainText('moved or deleted');
});

test('a portal without its sections offers to try again', async ({ page }) => {
  // The route reads this at each request, so switching it off lets the next try through to the
  // server.
  let isDown = true;
  await page.route('**/rest/sections*', (route) =>
    isDown ? route.fulfill({ status: 500, json: {} }) : route.continue(),
  );
  await openPortal(page, 'reader');
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  isDown = false;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(title(page, 'Energy')).toBeVisible();
});

test('a page that fails or comes late leaves the one before, and the next click counts', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/1');
  const loader = page.getByRole('progressbar');
  await page.route('**/rest/help-sections*', async (route) => {
    // Without the delay the progress bar could be gone before it is looked for.
    await new Promise((resolve) => setTimeout(resolve, 700));
    await route.fulfill({ status: 403, json: {} });
  });
  await page.evaluate(() => (window.location.hash = '#help'));
  await expect(loader).toBeVisible();
  const alert = page.getByRole('dialog');
  await expect(alert).toContainText('You don’t have access to this.');
  await expect(loader).toBeHidden();
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(title(page, 'Renewables')).toBeVisible();
  await page.getByRole('button', { name: 'Brightfold' }).click();
  await expect(title(page, 'Energy')).toBeVisible();
});

for (const [mode, address, parts] of [
  ['frame', '#iframe', { bar: false, way: true }],
  ['pop-up', '#popup/groups%2F1', { bar: true, way: false }],
] as const) {
  test(`${mode} pages show what they should and nothing else`, async ({ page }) => {
    await openPortal(page, 'reader', address);
    await expect(page.getByRole('banner')).toBeVisible({ visible: parts.bar });
    // `Number` turns the flag into a count: true expects one breadcrumb, false none.
    await expect(page.locator('.breadcrumb')).toHaveCount(Number(parts.way));
    await expect(page.getByRole('button', { name: /^Notifications/ })).toHaveCount(0);
  });
}

test('speaks French with those who do', async ({ page }) => {
  await page.route('**/rest/users/profile*', async (route) => {
    const answer = await route.fetch();
    // Replaces only the language; the rest of the profile stays what the server sent.
    await route.fulfill({ response: answer, json: { ...(await answer.json()), lang: 'fr' } });
  });
  await openPortal(page, 'reader', '#help');
  await expect(title(page, 'Aide de Brightfold')).toBeVisible();
});

test('what the page asks ahead of its scripts is asked once', async ({ page }) => {
  await openPortal(page, 'reader');
  const asked: string[] = [];
  // Attached after the first opening, so that only the requests of the reload are listed.
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  await page.reload();
  await expect(page.locator('.group-card').first()).toBeVisible();
  // Sorted, because the order of the requests isn't fixed. Comparing the whole list also finds
  // repetitions: a second request for the configuration would make it three entries.
  expect(asked.filter((path) => /^\/rest\/(config|i18n)/.test(path)).toSorted()).toEqual([
    '/rest/config',
    '/rest/i18n/front-end/en',
  ]);
});
