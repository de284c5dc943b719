/*
 * Drives the classic pages of boxes, and the portal pages that show classic widgets, in a real
 * browser. A test signs in, loads an address, acts through the menus of boxes or widgets, and then
 * compares what the page shows with what the server keeps, often after a reload. Where a step
 * depends on a post, the wait for its answer begins before the click, as an answer that came
 * earlier would be missed. Failures and delays are ordered with `fail` just ahead of the step that
 * has to meet them.
 */
import { expect, mainButton, test, type Page } from './fixtures';

async function open(page: Page, address: string, as = 'editor') {
  // This request shares its cookies with the page, so the page opened next is signed in. The
  // redirect isn't followed, as the cookie is all that is needed.
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto(address);
}

const BOXES = '/index.php?mod=share&my=7';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Unlike `button`, this takes a part of the name, in either case, so a command must not be
 * contained in the name of another entry of the same menu.
 */
const item = (page: Page, name: string) => page.getByRole('menuitem', { name });
const boxes = (page: Page, title: string) => page.locator('.MySpaceBox', { hasText: title });
const titles = (page: Page) => page.locator('.MySpace_title').allTextContents();
/**
 * A request without a body has null for its post data; `?? false` makes its response no match
 * instead of an undefined result.
 */
const answered = (page: Page, action: string) =>
  page.waitForResponse((response) => response.request().postData()?.includes(`action=${action}`) ?? false);

async function choose(page: Page, title: string, command: string) {
  // Once a box is duplicated, its title finds two boxes, and a click on a locator with two matches
  // throws. `first()` takes the first in page order.
  await boxes(page, title).first().locator('.MySpace_menu').click();
  await item(page, command).click();
}

test('my space shows the portal’s topics, and gives the panes back to other modules', async ({ page }) => {
  await open(page, '/index.php', 'admin');
  await expect(page.getByRole('heading', { name: 'My topics' })).toBeVisible();
  // The band that shows the new name comes, though the module begins anew.
  await button(page, 'Clara Whitlock').click();
  await page.getByLabel('Name', { exact: true }).fill('Clara');
  await mainButton(page).click();
  // The name has to match exactly, so the old 'Clara Whitlock' doesn't satisfy this.
  await expect(button(page, 'Clara')).toBeVisible();
  await page.getByRole('tab', { name: 'My space' }).hover();
  await item(page, 'Published topics').click();
  await expect(page.locator('.explorer-card').first()).toBeVisible();

  await page.getByRole('tab', { name: 'Search' }).click();
  await page.locator('#req').fill('#hydrog');
  await page.getByRole('option', { name: '#hydrogen' }).click();
  await page.keyboard.press('Enter');
  // This waits until '1,' is gone from the line: a count such as 1,204 would keep it waiting,
  // while 87 passes.
  await expect(page.locator('.sub-title')).not.toContainText('1,');
  await expect(page.locator('#req')).toHaveValue('#hydrogen ');
  await expect(page.locator('#sub-app')).toHaveCount(0);
});

test('boxes are copied, moved, folded and deleted, and a reload finds them so', async ({ page, fail }) => {
  await open(page, BOXES);
  await choose(page, 'Press review', 'Duplicate');
  await expect(boxes(page, 'Press review').locator('.space-list')).toHaveCount(2);
  // The answer is awaited because the page is reloaded further down, and a reload that overtook
  // the save would show the old places.
  await Promise.all([answered(page, 'saveBoxesPosition'), choose(page, 'Press review', 'Move to the right')]);

  await choose(page, 'Latest documents', 'Delete');
  // Ordered after the menu and before the confirmation, so that the delete request is the one that
  // fails. The box stays and so does the question: the second click on 'Delete' needs no new way
  // through the menu.
  await fail({ path: '^/ajax', status: 500 });
  await button(page, 'Delete').click();
  await expect(page.getByText('The request failed')).toBeVisible();
  await expect(boxes(page, 'Latest documents')).toHaveCount(1);
  await Promise.all([answered(page, 'saveBoxesPosition'), button(page, 'Delete').click()]);

  // A locator is looked up anew at each use, so this one also finds the box in the reloaded page.
  const folded = boxes(page, 'Kinds of news');
  await Promise.all([answered(page, 'onMinimizeBox'), folded.getByLabel('Fold or unfold').press('Enter')]);
  const before = await titles(page);
  expect(before).not.toContain('Latest documents');
  await page.reload();
  // `allTextContents` doesn't wait and gives an empty list while the page is still loading, hence
  // the poll.
  await expect.poll(() => titles(page)).toEqual(before);
  await expect(folded.locator('.MySpaceBox_content')).toBeHidden();

  // What a platform's own page of boxes may call.
  const setUp = () => page.evaluate('new SpaceSetup(7).build()');
  // The code is a string because these globals exist in the page alone. `evaluate` waits for the
  // promise, so the bar is in place when the next line runs.
  await page.evaluate(`QivClassic.use('qivSpaceTopicSetup', 'qivSpaceConfigBar').then(() =>
    Qiv.one('#myarea7').before(new SpaceConfigBar().createConfigBar()))`);
  await expect(page.locator('.space-navbar')).toHaveText('My space');
  await setUp();
  await expect(button(page, 'OK')).toBeVisible();
  await expect(folded).toBeHidden();
  // The same call made twice works as a switch: the first brings the button and hides the box, the
  // second undoes both.
  await setUp();
  await expect(button(page, 'OK')).toHaveCount(0);
  await expect(folded).toBeVisible();
});

test('a chart is saved, exported and shared as a picture', async ({ page }) => {
  await open(page, BOXES);
  const save = boxes(page, 'Kinds of news').getByRole('button', { name: 'Save as PNG' });
  const [picture] = await Promise.all([page.waitForEvent('download'), save.click()]);
  // Each dot before the ending stands for one character of whatever kind, so a blank and an
  // underscore both pass.
  expect(picture.suggestedFilename()).toMatch(/^Kinds.of.news\.png$/);

  await button(page, 'Export').click();
  const [file] = await Promise.all([page.waitForEvent('download'), mainButton(page).click()]);
  expect((await (await file.createReadStream()).toArray()).join('')).toContain('data:image/jpeg');

  await choose(page, 'Kinds of news', 'Share the chart');
  await mainButton(page).click();
  await expect(page.getByText('The chart is shared.')).toBeVisible();
  await page.keyboard.press('Escape');
  await button(page, 'Shared charts').click();
  await expect(page.locator('.classic-table').getByRole('img', { name: 'Kinds of news' })).toBeVisible();
});

test('the portal shows a classic widget, and the server’s form configures it and a cloud', async ({
  page,
}) => {
  await open(page, '/m/#dashboards/7');
  const widget = (name: string) => page.locator('.widget', { hasText: name });
  async function configure(name: string) {
    await widget(name).locator('.js-more button').click();
    await item(page, 'Configure').click();
    // The menu has to be gone and the title focused before a test goes on; a focus that moved
    // later could take Enter away from the field just filled.
    await expect(page.getByRole('menu')).toHaveCount(0);
    await expect(page.getByLabel('Title', { exact: true })).toBeFocused();
  }
  // Five entries beforehand make the two that follow a proof that the setting was applied.
  await expect(widget('Press review').getByRole('listitem')).toHaveCount(5);
  await configure('Press review');
  await page.getByLabel('Documents at a time').fill('2');
  await page.keyboard.press('Enter');
  await expect(widget('Press review').getByRole('listitem')).toHaveCount(2);

  await configure('In a few words');
  await page.getByLabel('Number of words').fill('1');
  await page.keyboard.press('Enter');
  await expect(widget('In a few words').getByText(/^\s*#/)).toHaveCount(1);
});

test('a meta widget of the portal searches by sections and dates, and refuses what is no date', async ({
  page,
}) => {
  await open(page, '/m/#dashboards/14');
  const form = page.locator('.widget_form');
  const [from, query] = [
    form.getByLabel('From', { exact: true }),
    form.getByRole('textbox', { name: 'Search' }),
  ];
  await form.locator('.widget_form_section__choice').click();
  // The click goes to the label, as the middle of an open tree item can lie on one of its
  // children.
  await page.getByRole('treeitem', { name: 'Mobility' }).getByText('Mobility').click();
  await mainButton(page).click();
  await expect(form).toContainText('Health, Mobility');

  // This has the right form but names no day: February 2024 ends on the 29th, which is the date
  // accepted below.
  await from.fill('31/02/2024');
  await query.press('Enter');
  await expect(page.getByRole('alertdialog')).toContainText('dd/mm/yyyy');
  await page.keyboard.press('Escape');
  await from.fill('29/02/2024');
  await query.fill('robotaxi');
  const asked = page.waitForRequest((request) => Boolean(request.postData()?.includes('robotaxi')));
  await query.press('Enter');
  // The body is encoded, with %2F for each slash, so it is decoded before the comparison.
  expect(decodeURIComponent((await asked).postData()!)).toContain('29/02/2024');
  await expect(page.locator('.MyCustomDataLeft')).toContainText('Autonomous driving');

  await form.locator('.adv-search-reset-btn').click();
  await expect(query).toHaveValue('');
  await expect(form).not.toContainText('Mobility');
});

test('a page is printed with its classic widget, and without it when that fails', async ({ page, fail }) => {
  // An init script runs ahead of the page's own at each load, so the reload counts afresh. The
  // number is taken at the moment of printing, which shows whether the widget had come by then.
  await page.addInitScript(() => {
    window.print = () =>
      void (document.body.dataset.links = `${document.querySelectorAll('.space-list a').length}`);
  });
  await open(page, '/m/#dashboards/7/print');
  await expect(page.locator('body')).toHaveAttribute('data-links', '5');
  await fail({ path: '^/ajax', status: 500, times: 9 });
  await page.reload();
  // The attribute went with the old page, so '0' proves that printing was called again in spite of
  // the failures.
  await expect(page.locator('body')).toHaveAttribute('data-links', '0');
});

test('boxes that were moved twice, and refused, stand as the server has them', async ({ page, fail }) => {
  await open(page, BOXES);
  await expect(boxes(page, 'Latest documents')).toBeVisible();
  const before = await titles(page);
  const move = async (index: number) => {
    await page.locator('.MySpace_menu').nth(index).click();
    await item(page, 'Move down').click();
  };
  // Both posts are refused after two seconds, which leaves time for the second move while the
  // first is unanswered.
  await fail({ path: String.raw`\.php`, method: 'POST', status: 500, delay: 2000, times: 2 });
  await move(0);
  await move(2);
  // Read at once, without a poll: the new order must show before the refusals arrive.
  expect(await titles(page)).not.toEqual(before);
  await expect.poll(() => titles(page), { timeout: 15_000 }).toEqual(before);
});
