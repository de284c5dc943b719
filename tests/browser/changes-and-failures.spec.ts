/*
 * Puts the portal through trouble in a real browser: answers that fail or come empty, a session
 * that has ended, a lost connection, and data changed behind the page's back. Most tests sign in
 * and open an address first, then cause the trouble, then check both what the user is told and
 * that the next attempt works. Failures come from `page.route` or from the `fail` fixture. Nothing
 * here clears a failure set with `fail`, so the tests count on it being over by the next try.
 * Server data is addressed by fixed ids and names, such as topic 3, which has to exist when a test
 * begins.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

/**
 * An alertdialog is a role of its own that a search for "dialog" doesn't find, hence the two. With
 * a form and an alert open at once this matches both, so a count of 0 means that neither is left.
 */
const dialogOf = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'));
/**
 * Only the hash changes, so the document isn't loaded anew and the application keeps its state. It
 * doesn't wait for the new place to show; the caller has to.
 */
const goTo = (page: Page, hash: string) => page.evaluate((address) => (window.location.hash = address), hash);

/**
 * The button is sought inside `within`, but the menu item in the whole page, so it doesn't matter
 * where the menu is drawn. With several matching cards, the first is taken.
 */
async function choose(page: Page, within: string, action: string): Promise<void> {
  await page.locator(within).getByRole('button', { name: 'Actions' }).first().click();
  await page.getByRole('menuitem', { name: action }).click();
}

test('a copy of a topic joins the list at once, and a deleted topic is gone on Back', async ({ page }) => {
  await openPortal(page, 'editor', '#mytopics');
  const cards = page.locator('.dashboard-card');
  await expect(cards.first()).toBeVisible();
  // `count()` doesn't wait, so without the line before it could read 0 while the list is still
  // loading.
  const count = await cards.count();
  // Listening starts before the click and is awaited after it; begun later, it could miss a
  // request that has already gone out.
  const copying = page.waitForRequest('**/rest/dashboards/copy');
  await choose(page, '.dashboard-card', 'Duplicate');
  // Comparing the keys as an array fixes their order in the body too, and fails on an additional
  // one.
  expect(Object.keys((await copying).postDataJSON() as Record<string, unknown>)).toEqual([
    'user_ids',
    'fromDashboard',
    'positions',
  ]);
  await expect(cards).toHaveCount(count + 1);

  await goTo(page, '#dashboards/3');
  await expect(page.locator('.widget').first()).toBeVisible();
  await choose(page, '.inner-layout__main', 'Delete');
  await dialogOf(page).getByRole('button', { name: 'Delete' }).click();
  await expect(page.locator('.group-card').first()).toBeVisible();
  // The deleted page is no place any more: the list before it is.
  await page.goBack();
  // With 5 cards at first, the copy made 6, and without topic 3 there are 5 again. This holds only
  // while topic 3 is in the editor's own list.
  await expect(cards).toHaveCount(count);
  await expect(dialogOf(page)).toHaveCount(0);
});

test('an empty answer is a failure that is not remembered, and its alert waits for more than the next Enter', async ({
  page,
}) => {
  await openPortal(page, 'editor');
  // Both bodies are sent with status 200, so the page can't tell the failure by the status and has
  // to look at the content.
  for (const body of ['', '{}']) {
    await page.route(
      '**/rest/dashboards/3?*',
      (route) => route.fulfill({ body, contentType: 'application/json' }),
      { times: 1 },
    );
    // Assigning the hash that is already there fires no event, so the second round needs the page
    // to have left this address once the alert is closed.
    await goTo(page, '#dashboards/3');
    await expect(dialogOf(page)).toContainText('The platform couldn’t answer');
    // The focus is on the alert itself and not on its button, which is why the Enter below doesn't
    // close it.
    await expect(dialogOf(page)).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(dialogOf(page)).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(dialogOf(page)).toHaveCount(0);
  }
  await goTo(page, '#dashboards/3');
  await expect(page.locator('.widget').first()).toBeVisible();
});

test('whoever has lost his session signs in beside his page, and goes on there', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/3');
  // This overwrites the session cookie in the whole browser context. The popup shares that
  // context, so signing in there gives the first page a valid session again.
  await page.context().addCookies([{ name: 'PHPSESSID', value: 'ended', url: new URL(page.url()).origin }]);
  await goTo(page, '#entities/41');
  const opening = page.waitForEvent('popup');
  await dialogOf(page).getByRole('button', { name: 'Sign in' }).click();
  const other = await opening;
  await other.getByRole('link', { name: 'reader' }).click();
  await expect(other.locator('.dashboard-card').first()).toBeVisible();
  // Nothing is clicked in the first page after the popup has signed in: its dialog has to close by
  // itself.
  await expect(dialogOf(page)).toHaveCount(0);
  await expect(page).toHaveURL(/#groups\/3$/);
  await goTo(page, '#entities/41');
  await expect(page.locator('.entity-home')).toBeVisible();
});

test('an address leads on when the application couldn’t start, and when its user has signed out', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'reader');
  // Its first script, or the words of the classic page, are lost on the way.
  for (const [address, lost] of [
    ['/index.php', /labels\.php/],
    ['/m/', /\/assets\/main-/],
  ] as const) {
    await page.route(lost, (route) => route.abort());
    await page.goto(address);
    await expect(page.getByRole('heading', { name: 'Korvane couldn’t start' })).toBeVisible();
    // The route must go before the button is pressed, or the second start would lose the same
    // file.
    await page.unrouteAll();
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByRole('heading', { name: 'Korvane couldn’t start' })).toHaveCount(0);
  }
  await expect(page.getByRole('button', { name: /profile and settings/ })).toBeVisible();
  await fail({ path: '^/rest/config', status: 500 });
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Korvane couldn’t start' })).toBeVisible();
  // A new hash alone has to get the page off its error screen; "Try again" isn't pressed here.
  await goTo(page, '#groups/3');
  await expect(page.locator('.dashboard-card').first()).toBeVisible();
  await page.getByRole('button', { name: /profile and settings/ }).click();
  await page.getByText('Sign out').click();
  await expect(page.getByRole('link', { name: 'Sign in again' })).toBeVisible();
  await goTo(page, '#entities/41');
  // "Sign in again" was never clicked: the change of hash has already led to the choice of users,
  // and signing in goes on to that address.
  await page.getByRole('link', { name: 'reader' }).click();
  await expect(page.locator('.entity-home')).toBeVisible();
});

test('a download that is refused is told, and the page stays', async ({ page, fail }) => {
  await openPortal(page, 'editor', '#capitalized-documents/1471');
  await page.getByRole('button', { name: /^Files/ }).click();
  const download = page.getByRole('button', { name: /^Download/ }).first();
  // The path is a pattern, so the question mark is escaped to stand for itself.
  await fail({ path: 'file\\?download', status: 404 });
  await download.click();
  await expect(page.locator('.generic-modal')).toContainText('The file couldn’t be downloaded.');
  await expect(page).toHaveURL(/#capitalized-documents\/1471$/);
});

/** Where a read that fails shows in the place of what it was to bring. */
const READS = [
  ['/m/?qlt#inbox', '/inbox/get-doclist', 'The list could not be loaded.'],
  ['/m/#edit/newsletters', '/rest/newsletter-templates', 'The newsletter couldn’t be loaded.'],
  // The start of the classic shell, for which several widgets wait: each tries again for itself.
  ['/m/#dashboards/11', '/ajax.php', 'The map can’t be loaded.'],
  ['/index.php?mod=diff&section=filter', 'get_rules_tree', 'The request failed'],
] as const;

test('a read that fails is told once, in its place, and the next try works', async ({ page, fail }) => {
  await openPortal(page, 'admin');
  for (const [address, path, text] of READS) {
    // Two of the addresses differ only in their hash, and going from one to the other would load
    // nothing. The blank page forces a full start, and leaves no earlier page open whose requests
    // could meet the failure.
    await page.goto('about:blank');
    await fail({ path, status: 500 });
    await page.goto(address);
    await expect(page.getByText(text).first()).toBeVisible();
    await expect(dialogOf(page)).toHaveCount(0);
    // What stands beside it waits for nothing.
    if (path === 'get_rules_tree') await expect(page.locator('.rules .ruleItem').first()).toBeVisible();
    const retries = page.getByRole('button', { name: 'Try again' });
    // Several places may offer a retry. If 3 do, one click has to leave 2: the place that was
    // retried recovers, and the others stay as they are.
    const count = await retries.count();
    await retries.first().click();
    await expect(retries).toHaveCount(count - 1);
  }
});

test('the next try takes the message of a failed one away, also where it only reads', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#capitalized-documents/1471');
  await page.getByRole('button', { name: 'Syntheses' }).click();
  // The escaped question mark limits the failure to the list with its query; an address such as
  // /rest/capitalized-documents/1471 doesn't match.
  await fail({ path: '^/rest/capitalized-documents\\?', status: 500 });
  const add = page.getByRole('button', { name: 'Add to a synthesis' });
  // Hidden copies of the text are left out, so the count of 0 at the end means that none is
  // visible, whether or not one is still in the document.
  const message = page.getByText('The syntheses can’t be loaded.').filter({ visible: true });
  await add.click();
  await expect(message.first()).toBeVisible();
  await add.click();
  await expect(dialogOf(page)).toBeVisible();
  await expect(message).toHaveCount(0);
});

test('the alert of a failed save goes, and the form below it stays', async ({ page, fail }) => {
  await page.goto('/sign-in/editor');
  await page.goto('/m/?krv#basket');
  await page.getByRole('button', { name: 'New basket' }).click();
  // The alert is a dialog as well, so the form is told apart by its title.
  const form = dialogOf(page).filter({ hasText: 'New basket' });
  await form.getByRole('textbox').fill('Storage');
  // Limited to POST, so that reading the baskets from the same path still works.
  await fail({ path: '^/rest/baskets', method: 'POST', status: 500 });
  await form.getByRole('button', { name: 'Create' }).click();
  await dialogOf(page).getByRole('button', { name: 'OK' }).click();
  await expect(dialogOf(page)).toHaveCount(1);
  // The name isn't filled in again: the basket called "Storage" below proves that the form has
  // kept it.
  await form.getByRole('button', { name: 'Create' }).click();
  await expect(dialogOf(page)).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Storage' })).toBeVisible();
});

test('an old link that leads nowhere says so at home', async ({ page }) => {
  await openPortal(page, 'reader', '#nonsense/address');
  await expect(page.getByText('This page can’t be found.')).toBeVisible();
  await expect(page.locator('.group-card').first()).toBeVisible();
});

test('an old link that leads nowhere leaves the way to other places as it is', async ({ page }) => {
  await openPortal(page, 'editor', '#mytopics/dashboards/42');
  const heading = page.getByRole('heading', { name: 'Desalination', exact: true, level: 2 });
  await heading.waitFor();
  await page.evaluate(() => (location.hash = '#capitalized-documents/999999'));
  await dialogOf(page).getByRole('button', { name: 'OK' }).click();
  await page
    .getByRole('navigation', { name: 'You are here' })
    .getByRole('button', { name: 'My topics' })
    .click();
  await expect(page.getByRole('button', { name: 'Create a topic' })).toBeVisible();
  await expect(page).toHaveURL(/#mytopics$/);
  // A single step back has to reach the topic, so the address that led nowhere may not remain
  // between the two in the history.
  await page.goBack();
  await expect(heading).toBeVisible();
});

for (const [place, address, name] of [
  ['a card', '/m/#mytopics', 'Actions'],
  ['a document', '/m/#capitalized-documents/1471', 'More actions'],
] as const) {
  test(`the menu of ${place} that couldn’t open without a connection does so once it is there again`, async ({
    page,
    context,
  }) => {
    await page.goto('/sign-in/editor');
    await page.goto(address);
    // Without `exact`, "Actions" would also match "More actions", as names are compared by part
    // and without regard to case.
    const button = page.getByRole('button', { name, exact: true }).first();
    await button.waitFor();
    // The connection is cut before the menu is opened for the first time, as a menu that had
    // opened before might need nothing more from the network.
    await context.setOffline(true);
    await button.click();
    const notice = page.getByText('There is no connection.');
    await expect(notice).toBeVisible();
    await context.setOffline(false);
    // The notice has to go as soon as the connection is back, without another click.
    await expect(notice).toBeHidden();
    await button.click();
    await expect(page.getByRole('menuitem').first()).toBeVisible();
  });
}

test('a topic that a colleague has deleted leaves its group once a command for it is refused', async ({
  page,
}) => {
  await openPortal(page, 'admin', '#groups/1');
  const name = page.locator('.explorer-card__name', { hasText: 'Green hydrogen' });
  const card = page.locator('.dashboard-card', { has: name });
  await card.getByRole('button', { name: 'Actions' }).click();
  // Sent past the page but with its cookies. The menu is already open, so the page still shows a
  // topic that the server no longer has.
  await page.request.delete('/rest/dashboards/3');
  await page.getByRole('menuitem', { name: 'Duplicate' }).click();
  await expect(page.getByText('“Green hydrogen” doesn’t exist any more')).toBeVisible();
  await expect(card).toHaveCount(0);
});

test('the text of a topic that a colleague has saved meanwhile is replaced only by whoever says so', async ({
  page,
}) => {
  const topic = '/rest/dashboards/3';
  // Goes straight to the server with the session of the page, whose form learns nothing of it.
  // This plays the colleague.
  const saveElsewhere = (data: object) => page.request.patch(topic, { data });
  const read = async () => (await (await page.request.get(topic)).json()) as Record<string, string>;
  await openPortal(page, 'editor', '#edit/dashboards/3');
  const [name, summary] = [page.getByLabel('Name'), page.getByLabel('Summary')];
  const save = page.getByRole('button', { name: 'Save', exact: true });
  await summary.fill('Mine');
  await saveElsewhere({ name: 'Hydrogen', summary: 'Theirs' });
  await save.click();
  await dialogOf(page).getByRole('button', { name: 'Keep editing' }).click();
  await expect(dialogOf(page)).toHaveCount(0);
  await expect(summary).toHaveValue('Mine');
  // "Keep editing" must have sent nothing: the server still has the colleague's text while the
  // form holds the user's own.
  expect((await read()).summary).toBe('Theirs');
  await save.click();
  await dialogOf(page).getByRole('button', { name: 'Replace' }).click();
  // The address changes once the save is through; reading the topic earlier could return the old
  // text.
  await expect(page).toHaveURL(/#dashboards\/3$/);
  // What he hasn't changed himself stays as the colleague has saved it.
  expect(await read()).toMatchObject({ name: 'Hydrogen', summary: 'Mine' });

  await goTo(page, '#edit/dashboards/3');
  // Now the two change different fields, he the name and the colleague the summary, so the save
  // has to go through without a question and keep both.
  await name.fill('Green hydrogen');
  await saveElsewhere({ summary: 'Theirs again' });
  await save.click();
  await expect(page).toHaveURL(/#dashboards\/3$/);
  expect(await read()).toMatchObject({ name: 'Green hydrogen', summary: 'Theirs again' });
  // The topic was there before its editor was opened by a link: "back" doesn't show it twice.
  await page.goBack();
  await expect(page).not.toHaveURL(/#dashboards\/3$/);
});
