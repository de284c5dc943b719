/*
 * Checks what outlasts a way back, a reload, a second tab or a change of user, and what must not.
 * The tests choose something, leave, return and compare, often with a text that was read
 * beforehand because positions shift in between. Some go through `goBack` and `reload`, which
 * should restore the choice, others open the address afresh, where a widget begins anew. Requests
 * that matter for the timing are awaited with `waitForResponse`, set up before the action that
 * causes them. The last groups of tests repeat such ways with touch on a tablet and a phone.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from './fixtures';

test('whoever signs in next sees nothing of the one before, by Back or in a tab that is open', async ({
  page,
  context,
  fail,
}) => {
  // The context's requests share their cookies with all its tabs. This changes the user behind the
  // open pages without touching any of them.
  const signIn = (person: string) => context.request.get(`/sign-in/${person}`, { maxRedirects: 0 });
  const user = page.locator('.navbar-menu-username');
  await page.goto('/m/#search');
  await expect(user).toHaveText('Hugo Lambrecht');
  await page.goto('about:blank');
  await signIn('reader');
  // The browser may bring the page back as it was, with the former user's name on it.
  await page.goBack();
  await expect(user).toHaveText('Nora Sandoval');

  await signIn('admin');
  const other = await context.newPage();
  await other.goto('/m/');
  // The first tab isn't touched: starting the second one is enough to make it change to the new
  // user.
  await expect(user).toHaveText('Clara Whitlock');

  await page.goto('/m/#edit/dashboards');
  const name = page.locator('[name="name"]');
  // With something half written the tab can't simply change over, so it has to ask instead.
  await name.pressSequentially('Half written');
  await signIn('editor');
  await other.reload();
  const question = page.getByRole('dialog', { name: 'You are signed in as Hugo Lambrecht' });
  await expect(question).toBeVisible();
  // Once the cookie names the tab's own user again, the question has no point and must go by
  // itself.
  await signIn('admin');
  await other.reload();
  await expect(question).toBeHidden();

  // A tab that is slow to start names the one before: it gives way, and nobody is asked.
  await signIn('editor');
  // Holds the start of the second tab after it has learned that the editor is signed in. Meanwhile
  // the administrator signs in, so what that tab knows is out of date when it is ready.
  await fail({ path: '^/rest/config', delay: 3000 });
  const named = other.waitForResponse(/users\/profile/);
  // Not awaited here, because the user has to change while the reload is under way.
  const started = other.reload();
  await named;
  await signIn('admin');
  await started;
  await expect(other.locator('.navbar-menu-username')).toHaveText('Clara Whitlock');
  await expect(question).toBeHidden();
  // Neither the question nor the change of users may have cost the text that was typed.
  await expect(name).toHaveValue('Half written');
});

test('the basket that was left is there again, and one that fails can be tried again', async ({
  page,
  fail,
}) => {
  await page.goto('/m/#mybaskets');
  await expect(page.locator('.doclist-item').first()).toBeVisible();
  // Ordered after the first list has loaded, so that the failure meets the basket that is opened
  // next.
  await fail({ path: '^/rest/baskets/', status: 500 });
  await page.getByRole('button', { name: 'Energy briefing' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page
    .locator('.doclist-item')
    .first()
    .click({ position: { x: 4, y: 4 } });
  await expect(page).toHaveURL(/mybaskets\/capitalized-documents/);
  await page.goBack();
  await expect(page.locator('.basket-list h1')).toHaveText('Energy briefing');
  await page.reload();
  await expect(page.locator('.basket-list h1')).toHaveText('Energy briefing');
  await page.getByRole('button', { name: 'Open its newsletter' }).click();
  await expect(page).toHaveURL(/mybaskets\/newsletters\/1$/);
  await page.reload();
  await expect(page.locator('.newsletter-viewer h1')).toHaveText('Energy briefing');
});

// The same newsletter is reached by two addresses, and both have to keep the issue.
for (const address of ['newsletters/1', 'followed-newsletters/newsletters/1']) {
  test(`the chosen issue of ${address} outlives a document and a reload`, async ({ page }) => {
    await page.goto(`/m/#${address}`);
    const issue = page.locator('.newsletter-sending__name').nth(2);
    await issue.click();
    await page
      .locator('.doclist-item')
      .first()
      .click({ position: { x: 4, y: 4 } });
    await expect(page).toHaveURL(/newsletter-history\/\d+\/capitalized-documents/);
    await page.goBack();
    await expect(issue).toHaveAttribute('aria-current', 'true');
    await page.reload();
    await expect(issue).toHaveAttribute('aria-current', 'true');
  });
}

test('"back" doesn\'t lead to an issue of a newsletter that was deleted', async ({ page, context }) => {
  await context.request.get('/sign-in/admin');
  await page.goto('/m/#newsletters/1');
  const issues = page.locator('.newsletter-sending__name');
  const chosen = page.locator('.newsletter-sending__name[aria-current="true"]');
  // Leaves two choices in the history. Of issues A, B, C first C is chosen and then B; B is
  // deleted, A takes over, and Back must lead to C.
  for (const index of [2, 1]) {
    await issues.nth(index).click();
    await expect(issues.nth(index)).toHaveAttribute('aria-current', 'true');
  }
  // Compared by its text, since the deletion moves this issue from index 2 to index 1.
  const other = await issues.nth(2).textContent();
  await page.locator('.newsletter-sending .q-btn').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(issues.first()).toHaveAttribute('aria-current', 'true');
  await page.goBack();
  await expect(chosen).toHaveText(other!);
});

test('whoever comes back finds the page of an entity, and the condition of a search, that he had chosen', async ({
  page,
}) => {
  const chosen = page.getByRole('tab', { selected: true });
  await page.goto('/m/#entities/41');
  await page.getByRole('tab', { name: 'News' }).click();
  await expect(chosen).toHaveText('News');
  await page.goto('/m/#entities/44');
  // Another entity doesn't take over the tab that was chosen on the one before.
  await expect(chosen).toHaveText('Overview');
  await page.goBack();
  await expect(chosen).toHaveText('News');
  await page.reload();
  await expect(chosen).toHaveText('News');

  // The search hasn't run yet when one of its results is pressed.
  await page.goto('/m/#search?filters[query]=solar');
  await expect(page.locator('.doclist-item').first()).toBeVisible();
  await page.locator('.selected-filter button').first().click();
  await page.locator('.small-edit input').press('End');
  // Adds to the condition without pressing Enter: “solar” becomes “solar unit”, and the way back
  // must bring the longer text.
  await page.keyboard.type(' unit');
  await page.locator('.doclist-item a').first().click();
  await expect(page).toHaveURL(/#capitalized-documents/);
  await page.goBack();
  await expect(page.locator('.selected-filter').first()).toHaveText('solar unit');
});

test('a meta widget is filtered at once, asks once for a date, and keeps that for the way back alone', async ({
  page,
}) => {
  await page.goto('/m/#dashboards/5');
  const widget = page.locator('.meta-widget');
  await expect(widget.locator('.doclist-item').first()).toBeVisible();
  // Collects each request that carries a date, to show that typing it letter by letter doesn't
  // send one per letter.
  const asked: (string | null)[] = [];
  page.on('request', (request) => {
    const query = new URL(request.url()).searchParams;
    if (query.has('from')) asked.push(query.get('from'));
  });
  await widget.locator('[name="from"]').pressSequentially('01/01/2026');
  await page.keyboard.press('Enter');
  await widget.locator('[name="query"]').fill('zzz');
  await page.keyboard.press('Enter');
  await expect(widget.getByText('No document matches')).toBeVisible();
  // The first entry comes from Enter after the date, the second from the search for “zzz”, which
  // still carries the date.
  expect(asked).toEqual(['01/01/2026', '01/01/2026']);

  await page.locator('.explorer-navbar__home').click();
  await expect(page.locator('.explorer-card').first()).toBeVisible();
  await page.goBack();
  await expect(widget.getByText('No document matches')).toBeVisible();
  await expect(widget.locator('[name="query"]')).toHaveValue('zzz');
  await page.goto('/m/#groups/1');
  // Makes sure that the dashboard has been left, as only the hash changes and the old widget could
  // be mistaken for the new one.
  await expect(widget).toHaveCount(0);
  await page.goto('/m/#dashboards/5');
  await expect(widget.locator('.doclist-item').first()).toBeVisible();
  await expect(widget.locator('[name="query"]')).toHaveValue('');
});

test('widgets come back as the reader left them, and with new settings begin anew', async ({ page }) => {
  // Waits for the home page before going back; otherwise the widgets might not have been taken
  // down at all.
  const returnHere = async () => {
    await page.locator('.explorer-navbar__home').click();
    await expect(page.locator('.explorer-card').first()).toBeVisible();
    await page.goBack();
  };
  await page.goto('/m/#dashboards/16');
  const pivot = page.locator('.pivot');
  await pivot.getByRole('button', { name: 'Arrange' }).click();
  await pivot.locator('[data-zone="rows"] .js-filter').click();
  await pivot.locator('.pivot__values input').first().uncheck();
  await pivot.locator('[data-zone="cols"] .js-move').click();
  const rows = pivot.locator('.pivot__result tr');
  await expect(rows).toHaveCount(5);
  // The arranged table is kept as text and compared row by row after each return.
  const arranged = await rows.allTextContents();
  // Both conditions have to hold, a tag cloud and a “Filter” button, as other widgets may meet
  // just one of them.
  const cloud = page
    .locator('.widget', { has: page.locator('.tag-cloud') })
    .filter({ has: page.getByRole('button', { name: 'Filter' }) });
  await cloud.getByRole('button', { name: 'Filter' }).click();
  await cloud.getByRole('button', { name: 'List' }).click();
  await returnHere();
  await expect(rows).toHaveText(arranged);
  await expect(cloud.getByRole('button', { name: 'List' })).toHaveAttribute('aria-pressed', 'true');

  // Saves new settings through the widget's dialog and waits for the title, so that the checks
  // after it see the widget with these settings.
  const rename = async (widget: Locator, name: string) => {
    await widget.getByRole('button', { name: 'Actions' }).click();
    await page.getByRole('menu').getByText('Configure').click();
    await page.getByRole('dialog').getByRole('textbox').first().fill(name);
    await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
    await expect(widget.locator('.widget-title')).toHaveText(name);
  };
  await rename(cloud, 'Words');
  // The new settings have reset the cloud, so the button for its list isn't offered any more.
  await expect(cloud.getByRole('button', { name: 'List' })).toHaveCount(0);
  // A table that still has its columns stays as it was arranged.
  await rename(page.locator('.widget', { has: pivot }), 'Figures');
  await expect(rows).toHaveText(arranged);
});

test('a meta widget that was just added takes filters, on a page of somebody else too', async ({ page }) => {
  await page.goto('/m/#dashboards/3');
  await page.locator('.dashboard-viewer__actions .js-menu button').click();
  await page.getByText('Add a widget').click();
  await page.locator('.widget-add-menu').getByText('Analyses').click();
  const placing = page.waitForResponse(/change-widgets-position/);
  await page.getByRole('button', { name: /Explore the subject/ }).click();
  // The widget shows only part of the story: the server must have accepted its position as well.
  expect((await placing).ok()).toBe(true);
  await page.locator('.meta-widget [name="query"]').fill('zzz');
  await page.keyboard.press('Enter');
  await expect(page.getByText('No document matches')).toBeVisible();
});

test('the bar shows the sections in their new order', async ({ page }) => {
  await page.request.get('/sign-in/admin');
  await page.goto('/m/');
  const titles = page.locator('.explorer-section h2');
  // Read before the move, as this title takes the first place afterwards.
  const second = await titles.nth(1).innerText();
  await page.locator('.explorer-section').first().getByRole('button', { name: /down/i }).click();
  await expect(titles.first()).toHaveText(second);
  await page.locator('.navbar-onboard-dropdown button').hover();
  // One item stands before the sections in this menu, so index 1 is the first section. With A and
  // B swapped it has to be B.
  await expect(page.locator('.navbar-explorer-config-menu-item').nth(1)).toHaveText(second);
});

test('a refused switch goes back, and Tab leads on from one that is being saved; the focus returns to the user’s menu', async ({
  page,
  fail,
}) => {
  await page.goto('/m/');
  const tab = page.locator('.navbar-menu-username button');
  await tab.press('ArrowDown');
  await expect(page.locator('.edit-profile')).toBeFocused();
  await page.locator('.edit-notifications').press('Enter');
  const control = page.getByRole('switch').first();
  // The test doesn't depend on how the switch is set: whatever it was before the click must be
  // there again after the refusal.
  const checked = await control.isChecked();
  await fail({ path: 'set-preference', status: 500 });
  const refusal = page.waitForResponse(/set-preference/);
  await control.click();
  await refusal;
  await expect(control).toBeChecked({ checked });
  // Keeps the saving under way while Tab is pressed, so that a switch which is locked meanwhile
  // would show if it lost the focus.
  await fail({ path: 'set-preference', delay: 500 });
  await control.press('Space');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('switch').nth(1)).toBeFocused();
  await page.locator('.preferences-page .js-close').click();
  await expect(tab).toBeFocused();
});

test.describe('on a touch tablet', () => {
  // `tap` works only in a context with touch.
  test.use({ hasTouch: true, viewport: { width: 1024, height: 768 } });

  test('a tap opens the side menu', async ({ page }) => {
    await page.goto('/m/');
    await page.locator('.navbar-myspace-button button').press('ArrowDown');
    await page.locator('.my-space-mode-toggle-sidebar').tap();
    const menu = page.locator('.portal-menu');
    await expect(menu).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(menu).toBeHidden();
    await page.locator('.sidebar-toggle-button').tap();
    await menu.getByText('My baskets').tap();
    await expect(page.locator('.basket-list')).toBeVisible();
  });
});

test.describe('on a phone', () => {
  test.use({ hasTouch: true, isMobile: true, viewport: { width: 390, height: 844 } });

  test('the way back from a document leads to its place in the issue of a newsletter', async ({ page }) => {
    await page.goto('/m/#newsletters/1');
    const last = page.locator('.doclist-item').last();
    // Tapping scrolls the last entry into sight first, so the place to come back to is far down
    // the page.
    await last.tap();
    await expect(page).toHaveURL(/capitalized-documents/);
    await page.goBack();
    await expect(last).toBeInViewport();
    // The row of its issues has come into its own place by then.
    await expect(page.locator('.newsletter-sending__name').first()).not.toBeInViewport();
  });

  test('the arrow leads from a document to the search that found it, and from a topic up to its group', async ({
    page,
  }) => {
    const arrow = page.locator('.explorer-navbar__back').getByRole('button');
    await page.goto('/m/#search?filters[query]=energy');
    await page.locator('a[href*="capitalized-documents/"]').first().tap();
    await expect(page).toHaveURL(/#capitalized-documents/);
    // Leads to the search with its condition, not to an empty one.
    await arrow.tap();
    await expect(page).toHaveURL(/#search\?.*energy/);

    await page.goto('/m/#groups/1');
    await page.locator('a[href*="dashboards/"]').first().tap();
    await expect(page).toHaveURL(/groups\/1\/dashboards/);
    await arrow.tap();
    await expect(page).toHaveURL(/groups\/1$/);
    // From the topic the arrow goes up to its group, and from there to the home page, one level at
    // a time.
    await arrow.tap();
    await expect(page).toHaveURL(/\/m\/#?$/);
  });

  test('whoever taps the search of the home page can write at once', async ({ page }) => {
    await page.goto('/m/');
    await page.locator('.onboard_metaSearch .meta-search__field').tap();
    // The tap goes to the field on the page, but the focus has to arrive in the input where the
    // query is written.
    await expect(page.locator('.query-advanced__input')).toBeFocused();
  });
});

test('a reload keeps the page of a list of documents, whose first one opens beside it', async ({ page }) => {
  // The ids 1430 to 1469, joined by commas.
  const ids = Array.from({ length: 40 }, (_, index) => 1430 + index).join();
  await page.goto(`/m/#doc-list?docListIds=${ids}`);
  const interval = page.locator('.pagination__interval').last();
  await expect(page).toHaveURL(/capitalized-documents/);
  // Taken once the first document has opened by itself, since that changes the address.
  const before = page.url();
  await page.getByRole('button', { name: 'Next page' }).last().click();
  // The second page starts at 26, so the first holds 25 of the 40 documents.
  await expect(interval).toHaveText(/^26/);
  // The first document of the new page opens too. The reload has to wait for its address, or it
  // would start from the old one.
  await expect(page).not.toHaveURL(before);
  await page.reload();
  await expect(interval).toHaveText(/^26/);
});
