/*
 * Exercises the frame around the classic pages: tabs and menus, dialogs, history, reloads,
 * failures and signing out. Tests open a page under a chosen user, move about through the menus,
 * and judge where they are by the title or subtitle of the active context. Several arm a failure
 * or a delay just before the action that should meet it, so the order of those two steps matters.
 * Others replace the server's answer altogether to control what a page receives.
 */
import { expect, mainButton, test, type Page } from './fixtures';

const USERS = '/index.php?mod=users';

/**
 * Signs in through a request that shares the page's cookies, then loads the address. Without
 * further arguments it opens the list of users as admin.
 */
async function open(page: Page, address = USERS, as = 'admin') {
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto(address);
}

const title = (page: Page) => page.locator('.active_context .big-title');
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const item = (page: Page, name: string) => page.getByRole('menuitem', { name });

/**
 * Walks down nested menus: all items but the last are hovered to unfold the next level, and the
 * last is clicked. With 'Set-up' and 'Updates' it hovers the tab, hovers Set-up and clicks
 * Updates. At least one item must be given.
 */
async function choose(page: Page, module: string, ...items: string[]) {
  await tab(page, module).hover();
  for (const name of items.slice(0, -1)) await item(page, name).hover();
  await item(page, items.at(-1)!).click();
}

test('an editor goes from the portal to the analysts’ page and back, and has no administration', async ({
  page,
}) => {
  await open(page, '/m/', 'editor');
  await page.getByRole('button', { name: /Hugo Lambrecht/ }).click();
  await page.getByText('Analysts’ page').click();
  await expect(tab(page, 'Tools')).toBeVisible();
  // Checked after the Tools tab has appeared; on a page still loading, the absence of a tab would
  // prove nothing.
  await expect(tab(page, 'Administration')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await page.locator('#modulesrch').click();
  await expect(title(page)).toHaveText('Search');
  await page.getByRole('button', { name: 'Portal', exact: true }).click();
  await expect(page).toHaveURL(/\/m\//);
  await page.goBack();
  await expect(title(page)).toHaveText('Search');
});

test('the keyboard opens a section and sizes the left pane, and a reload comes back to both', async ({
  page,
}) => {
  await open(page);
  await page.getByRole('button', { name: /^Editors/ }).press('Enter');
  await expect(page.locator('.sub-title')).toHaveText('Editors');
  await expect(page.getByRole('button', { name: /^Editors/ })).toBeFocused();
  await page.getByRole('separator').press('ArrowRight');
  await page.reload();
  await expect(page.locator('.sub-title')).toHaveText('Editors');
  // The value follows from a single press of the arrow key, so a reload that fell back to the
  // initial width would be noticed.
  await expect(page.getByRole('separator')).toHaveAttribute('aria-valuenow', '316');
});

test('the keyboard opens a page from the menu of a module, and a reload comes back to it', async ({
  page,
}) => {
  await open(page);
  await tab(page, 'Administration').press('ArrowDown');
  await item(page, 'Statistics').press('ArrowRight');
  // These keys go to whatever has the focus, so the submenu must have taken it when ArrowRight
  // opened it.
  for (const key of ['ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect(page.locator('.task').first()).toBeVisible();
  await expect(tab(page, 'Administration')).toBeFocused();
  await page.reload();
  await expect(title(page)).toHaveText('Task log');
  await expect(page.getByRole('separator')).toBeHidden();
});

test('a page that is chosen with A held down opens in a second context', async ({ page }) => {
  await open(page);
  await expect(title(page)).toHaveText('People');
  // The key stays down through the whole walk, because it has to be held at the moment of the
  // final click.
  await page.keyboard.down('a');
  await choose(page, 'Administration', 'Set-up', 'Updates');
  await page.keyboard.up('a');
  await expect(title(page)).toHaveText('Updates');
  await expect(tab(page, 'View 2')).toHaveAttribute('aria-selected', 'true');
  await tab(page, 'Main view').click();
  await expect(title(page)).toHaveText('People');
  await expect(page.getByRole('separator')).toBeVisible();
});

test('the site map takes the place of the tabs for whoever prefers it', async ({ page }) => {
  await open(page);
  await choose(page, 'Tools', 'Preferences');
  await tab(page, 'Display').click();
  await page.getByLabel('Way to the modules').selectOption('map');
  await mainButton(page).click();
  await page.getByRole('button', { name: 'Site map' }).click();
  await expect(page.locator('.sitemapCurrent')).toHaveText('Administration');
  // The difference is the width that overflows sideways; zero means the map fits without
  // horizontal scrolling.
  const hidden = page.locator('#qivSitemap').evaluate((map) => map.scrollWidth - map.clientWidth);
  expect(await hidden).toBe(0);
  await page.getByRole('link', { name: 'Task log' }).click();
  await expect(page.locator('.task').first()).toBeVisible();
  await expect(page.locator('#qivSitemap')).toBeHidden();

  // The links of the map open in other tabs, too.
  await page.goto('/index.php?mod=stats&section=tasklog');
  await expect(page.locator('.task').first()).toBeVisible();
});

test('a person is added, changed and deleted; a refusal leaves what was typed', async ({ page, fail }) => {
  // The markup and the apostrophe must come back as plain text in labels, rows and the question
  // before deletion.
  const name = `Ann <b>O'Neil</b>`;
  await open(page);
  await page.getByRole('button', { name: 'Add a person' }).click();
  await page.getByLabel('Name', { exact: true }).fill(name);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('valid e-mail');
  await page.getByLabel('E-mail address').fill('ann@korvane.example');
  await page.keyboard.press('Enter');

  await page.getByRole('button', { name: `Edit: ${name}` }).click();
  await page.getByLabel('Job').fill('Buyer');
  await fail({ path: '^/ajax', status: 500 });
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('The request failed');
  // Sends the same form again without retyping. That "Buyer" then shows in the row proves the
  // failed attempt kept the input.
  await page.keyboard.press('Enter');
  await expect(page.getByRole('row', { name })).toContainText('Buyer');

  await page.getByRole('button', { name: `Delete: ${name}` }).click();
  await expect(page.getByRole('alertdialog')).toContainText(name);
  // An exact match is needed, as the buttons in the rows also have names that begin with "Delete".
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  // Another row is awaited first, so that the missing one isn't just a list that hasn't been
  // drawn.
  await expect(page.getByRole('row', { name: /Hugo Lambrecht/ })).toBeVisible();
  await expect(page.getByRole('row', { name })).toHaveCount(0);
});

test('a page that fails says so and can be tried again', async ({ page }) => {
  await open(page);
  const readers = page.getByRole('button', { name: /^Readers/ });
  await expect(readers).toBeVisible();
  // Covers an answer that isn't JSON, JSON without an object, an error reported by the server,
  // and, for undefined, a connection that breaks. Each replacement serves one request, so trying
  // again reaches the real server.
  for (const answer of ['<h1>Maintenance</h1>', 'null', '{"respType":"error"}', undefined]) {
    await page.route('**/mod.php*', (route) => (answer ? route.fulfill({ body: answer }) : route.abort()), {
      times: 1,
    });
    await readers.click();
    await expect(page.locator('.error_io')).toBeVisible();
    await expect(page.locator('.waiting')).toHaveCount(0);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.locator('.sub-title')).toHaveText('Readers');
  }
});

test('a page that is late is overtaken by the next one', async ({ page, fail }) => {
  await open(page);
  const readers = page.getByRole('button', { name: /^Readers/ });
  await expect(readers).toBeVisible();
  await fail({ path: '^/mod', delay: 20_000 });
  // The listener is set before the click and awaited after the next page is chosen: the late
  // request must be cancelled, not merely ignored when it arrives.
  const aborted = page.waitForEvent('requestfailed');
  await readers.click();
  await choose(page, 'Administration', 'Statistics', 'Task log');
  await aborted;
  await expect(title(page)).toHaveText('Task log');
});

test('a form that is late doesn’t open over the next page, and whoever comes back asks for it again', async ({
  page,
  fail,
}) => {
  await open(page);
  await fail({ path: '^/ajax', delay: 20_000 });
  const edit = page.getByRole('button', { name: /^Edit: / }).first();
  await edit.click();
  const dropped = page.waitForEvent('requestfailed');
  await choose(page, 'Administration', 'Statistics', 'Task log');
  await dropped;
  await page.goBack();
  // The first request was dropped, so this click has to send a new one; a form still marked as
  // pending would never open.
  await edit.click();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a page that was pressed before a form, and comes after it was asked for, leaves it open', async ({
  page,
  fail,
}) => {
  await open(page);
  await choose(page, 'Administration', 'Address book');
  // The delays fix the order of arrival. The page is requested first and comes after 800 ms; the
  // form, requested while the page is under way, takes 1600 ms and comes last. Neither may cancel
  // the other.
  await fail({ path: '^/rest/', delay: 800 });
  await fail({ path: '^/ajax', delay: 1600 });
  await page.locator('.active_context').getByText('Press', { exact: true }).first().click();
  await choose(page, 'Tools', 'Preferences...');
  await expect(page.getByRole('heading', { name: 'Press' })).toBeVisible();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a fragment’s files, scripts and handlers run in their order, and nothing from outside does', async ({
  page,
}) => {
  const breaches: string[] = [];
  page.on('console', (message) => message.type() === 'error' && breaches.push(message.text()));
  let fetched = 0;
  await open(page);
  await expect(title(page)).toHaveText('People');
  // The body numbers its own fetches and creates the array anew. If the file ran again on the
  // reload, the list would start with "file 2" and lose what came before.
  await page.route('**/own.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: `var ran = ['file ${++fetched}'];` }),
  );
  // Inside a form, an inline handler can reach a field by its name, which is how "field" gets into
  // the list. The block marked as text repeats the script, the handler and the link, and none of
  // these may run.
  const right = `<form><input name="word" value="field"><button onclick="ran.push(word.value); return false">Press</button></form>
    <a href="javascript:ran.push('link')">Follow</a><script>ran.push('inner')</script>
    <div data-content-type="text"><script>ran.push('outside')</script>
      <p onclick="ran.push('outside')"><a href="javascript:ran.push('outside')">Quoted</a></p></div>`;
  await page.route('**/mod.php*', (route) =>
    route.fulfill({ json: { right, left: '', js: "ran.push('js')", jsFiles: ['own.js'] } }),
  );
  await page.getByRole('button', { name: /^Readers/ }).click();
  for (const text of ['Press', 'Follow', 'Quoted']) await page.getByText(text, { exact: true }).click();
  await page.evaluate('Qiv.getView().reload()');
  // Loading gives the file, js and inner; the clicks on Press and Follow add field and link, while
  // Quoted adds nothing. The reload then adds js and inner again, which makes seven entries.
  await expect
    .poll(() => page.evaluate('ran'))
    .toEqual(['file 1', 'js', 'inner', 'field', 'link', 'js', 'inner']);
  expect(breaches).toEqual([]);

  // A handler inserted later must stay dead: had it run, it would have emptied the array, and the
  // length would no longer be seven.
  await page.evaluate(`Qiv.one('form').innerHTML = '<b onclick="ran.length = 0">Smuggled</b>'`);
  await page.getByText('Smuggled').click();
  expect(await page.evaluate('ran.length')).toBe(7);
});

test('Escape, Enter and the focus belong to the topmost dialog', async ({ page }) => {
  await open(page);
  await choose(page, 'Tools', 'Preferences');
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused();
  await page.getByRole('button', { name: 'More fields' }).click();
  // The text is typed at the focus, so each new field must receive it by itself. Two equal skills
  // are what makes saving fail below.
  for (const _twice of [1, 2]) {
    await page.getByRole('button', { name: 'Add a skill' }).click();
    await page.keyboard.type('Patents');
  }
  // Enter submits the form and raises the warning, then the key of the round dismisses it. Either
  // key may close just the warning, and the focus must return to the last skill, from where the
  // next round starts.
  for (const key of ['Enter', 'Escape']) {
    await page.keyboard.press('Enter');
    await expect(page.getByRole('alertdialog')).toContainText('twice');
    await page.keyboard.press(key);
    await expect(page.getByRole('alertdialog')).toBeHidden();
    await expect(page.locator('.f_skills_item input').last()).toBeFocused();
  }
  // With the warning gone, Escape reaches the form itself, which asks first because there are
  // unsaved changes.
  await page.keyboard.press('Escape');
  await page
    .getByRole('dialog', { name: 'Leave without saving?' })
    .getByRole('button', { name: 'Leave' })
    .click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(tab(page, 'Tools')).toBeFocused();
});

test('the portal configures a classic widget in the server’s form', async ({ page }) => {
  await open(page, '/m/#dashboards/7');
  await page
    .locator('.widget', { hasText: 'Press review' })
    .getByRole('button', { name: 'Actions' })
    .press('Enter');
  await page.getByRole('menu').getByText('Configure').click();
  const form = page.locator('.dialogQIV').getByRole('dialog');
  await form.locator('[name="_CF_item_name"]').fill('Morning papers');
  await form.locator('[name="_CF_item_name"]').press('Enter');
  await expect(page.locator('.widget-title', { hasText: 'Morning papers' })).toBeVisible();
  await expect(form).toBeHidden();
});

test('signing out ends the session', async ({ page }) => {
  await open(page);
  await page.getByRole('button', { name: 'Sign out' }).click();
  await expect(page.getByRole('link', { name: 'Sign in again' })).toBeVisible();
  // Polls because the session may end slightly after the click. The request carries the page's
  // cookies, so the 401 concerns this very session.
  await expect.poll(async () => (await page.request.get('/rest/config')).status()).toBe(401);
});

test('a reload shows what the tab itself showed, not another one', async ({ page, context }) => {
  await open(page);
  await page.getByRole('button', { name: /^Editors/ }).click();
  await expect(page.locator('.sub-title')).toHaveText('Editors');
  // A second tab of the same context shares the cookies, hence the user. Its visit to another page
  // must not affect what the first one reloads.
  const other = await context.newPage();
  await other.goto('/index.php?mod=conso&section=group');
  await expect(title(other)).toBeVisible();
  await page.reload();
  await expect(page.locator('.sub-title')).toHaveText('Editors');
  // A new tab begins where the user was last.
  await other.goto('/m/');
  await other.goto('/index.php');
  await expect(other.locator('.sub-title')).toHaveText('Editors');
});

test('a reload shows a page of the dissemination, which opens on its list of documents', async ({ page }) => {
  await open(page);
  await choose(page, 'Dissemination', 'Newsletters');
  await expect(title(page)).toHaveText('Newsletters');
  await page.reload();
  await expect(title(page)).toHaveText('Newsletters');
});

test('whoever deletes somebody far down a list goes on from there', async ({ page }) => {
  await open(page);
  const bins = page.getByRole('button', { name: /^Delete: / });
  await expect(bins.last()).toBeVisible();
  // Reads the label of the last row but one before the deletion, as that row becomes the last one
  // afterwards: of ten rows, index 8. The list needs at least two rows, and the wait above keeps
  // it from being counted while empty.
  const next = await bins.nth((await bins.count()) - 2).getAttribute('aria-label');
  await bins.last().click();
  await mainButton(page).click();
  await expect(bins.last()).toHaveAccessibleName(next!);
  // The new last row has to be on screen without any scrolling by the test, so the list must have
  // kept its place.
  await expect(bins.last()).toBeInViewport();
});
