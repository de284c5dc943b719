/*
 * Drives the tree of sections and the settings beside it: by keyboard and mouse, on a phone, in
 * parallel views, and through the dialogs that pick sections and bouquets; the last test turns to
 * the terms of use. Each test signs in as the administrator and mostly reaches sections by their
 * names in the tree. Tests with parallel views look things up inside `.active_context`, so one
 * locator means whichever view is showing at that moment. Delays are ordered there so that an
 * answer arrives after the view that asked for it has been left.
 */
import { expect, mainButton, test, type Page } from './fixtures';

async function open(page: Page, address = '/index.php?mod=plan') {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(address);
}

const entry = (page: Page, name: string, tree = '#tree_plan') =>
  page.locator(tree).getByRole('treeitem', { name, exact: true });
/**
 * A tree item contains its children, so a click on the item itself could land on one of them. The
 * child combinator takes its own line alone.
 */
const row = (page: Page, name: string, tree?: string) => entry(page, name, tree).locator('> .tree__row');
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('the keyboard opens, chooses and pins a section, and a reload finds branch and pin', async ({
  page,
  fail,
}) => {
  // One failure is ordered, for the first load of the tree; 'Try again' then gets the real answer.
  await fail({ path: 'get_json_tree', status: 500 });
  await open(page);
  await button(page, 'Try again').click();
  await entry(page, 'Energy').focus();
  // The right arrow opens Energy, the down arrow goes to its first child, and Enter chooses that
  // child.
  for (const key of ['ArrowRight', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect(page.getByRole('heading', { name: 'Offshore wind' })).toBeVisible();
  // Encoded, this is the key `pinnedR` followed by a list that begins with an object. A save with
  // an empty list doesn't match, so the wait ends with the pin and not with an earlier save.
  const saved = page.waitForResponse((answer) =>
    /pinnedR%22%3A%5B%7B/.test(answer.request().postData() ?? ''),
  );
  for (const key of ['Tab', 'Enter']) await page.keyboard.press(key);
  await saved;

  await page.reload();
  // Nothing opens Energy after the reload, so finding this row at all shows that the open branch
  // was remembered.
  await expect(row(page, 'Offshore wind').getByRole('button', { name: 'Pin' })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
  await button(page, 'Most documents').click();
  await page.locator('#tree_plan_list').getByRole('button', { name: 'Mobility', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Mobility' })).toBeVisible();
  await button(page, 'Pinned and recent').click();
  // A list of patterns checks number and order too: the pinned section comes first, then the one
  // just visited.
  await expect(page.locator('#tree_plan_quickAccess .quickAccessItem')).toHaveText([
    /Offshore wind/,
    /Mobility/,
  ]);
});

test('on a phone, the settings of a section show below the tree, also after a reload', async ({ page }) => {
  // Set before the page loads, so the narrow layout is there from the start.
  await page.setViewportSize({ width: 390, height: 844 });
  await open(page);
  await row(page, 'Regulation and trade').click();
  const title = page.getByRole('heading', { name: 'Regulation and trade' });
  // Being visible wouldn't be enough here: an element far below the edge of the screen counts as
  // visible, but not as in the viewport.
  await expect(title).toBeInViewport();
  await page.reload();
  await expect(title).toBeInViewport();
  await expect(row(page, 'Regulation and trade')).toBeInViewport();
});

test('one pin too many is refused', async ({ page }) => {
  await open(page);
  const rows = page.locator('#tree_plan .tree__row');
  // Rows 1 to 11 make eleven attempts, with row 0 left out. Ten pins are kept and the eleventh
  // brings the message.
  for (let index = 1; index <= 11; index++) {
    await rows.nth(index).hover();
    await rows.nth(index).locator('.toPin').click();
  }
  await expect(page.getByText('No more can be pinned')).toBeVisible();
  await expect(page.locator('.toPinSelected')).toHaveCount(10);
});

test('a section is added, renamed and deleted; a refused name stays to be mended', async ({ page }) => {
  await open(page);
  await row(page, 'Energy').click();
  await button(page, 'Add a sub-section').click();
  const name = page.getByLabel('Name of the new section');
  await name.fill('Solar power');
  await name.press('Enter');
  await expect(page.getByText('There is a section of that name')).toBeVisible();
  await expect(name).toHaveValue('Solar power');
  // The brackets have to come out as text. If they were read as markup, the exact name wouldn't be
  // found in the tree.
  await name.fill('Tides <b>');
  await name.press('Enter');
  // The new entry takes the focus, and the Enter that follows relies on it to choose the section
  // without a click.
  await expect(entry(page, 'Tides <b>')).toBeFocused();
  await page.keyboard.press('Enter');
  await button(page, 'Rename the section').click();
  // `type` sends its keys to whatever has the focus, and the line break presses Enter, so the
  // field for the new name must take the focus by itself.
  await page.keyboard.type('Waves\n');
  await expect(page.getByRole('heading', { name: 'Waves' })).toBeVisible();
  await button(page, 'Delete the section').click();
  // The exact name tells the button that confirms from 'Delete the section', which asks.
  await button(page, 'Delete').click();
  await expect(entry(page, 'Waves')).toHaveCount(0);
  await expect(page.getByText('Choose a section in the tree')).toBeVisible();
});

test('a section that is renamed in one parallel view leaves the other its own settings', async ({ page }) => {
  await open(page, '/index.php?mod=plan&id_rubrique=1');
  const view = page.locator('.active_context');
  await expect(entry(page, 'Energy')).toBeVisible();
  await button(page, 'Open another view').click();
  await view.getByRole('button', { name: 'Rename the section' }).click();
  await page.keyboard.type('Power\n');
  await expect(view.getByRole('heading', { name: 'Power' })).toBeVisible();
  await page.getByRole('tab', { name: 'Main view' }).click();
  // The section was renamed in the second view, yet the settings in the main view must carry the
  // new name as well. Choosing Health there then shows that this view still answers to its own
  // tree.
  await expect(view.getByRole('heading', { name: 'Power' })).toBeVisible();
  await view.getByRole('treeitem', { name: 'Health', exact: true }).locator('> .tree__row').click();
  await expect(view.getByRole('heading', { name: 'Health' })).toBeVisible();
});

test('settings that come while another view shows are whole; a save shows what another view has taken out', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=plan&id_rubrique=1');
  const view = page.locator('.active_context');
  const chosen = view.locator('.bouquet_selection');
  const save = async () => {
    await view.getByRole('button', { name: 'Save', exact: true }).click();
    await expect(view.getByText('The settings are saved.')).toBeVisible();
  };
  await view.getByText('English press').click();
  await expect(chosen).toContainText('English press');
  await save();
  await button(page, 'Open another view').click();
  await expect(chosen).toContainText('English press');
  // The bouquet is taken out and saved in the second view while the main view keeps its older
  // form. Saving that form unchanged must not bring the bouquet back; it has to show the removal
  // instead.
  await chosen.getByRole('button').click();
  await expect(chosen).not.toContainText('English press');
  await save();
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(chosen).toContainText('English press');
  await save();
  await expect(chosen).not.toContainText('English press');

  // One second leaves time to change to the other view before the settings of Health arrive.
  await fail({ path: 'ajax.php', delay: 1000 });
  const asked = page.waitForRequest(/ajax\.php/);
  await view.getByRole('treeitem', { name: 'Health', exact: true }).locator('> .tree__row').click();
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(view.locator('.bouquet_selection')).toHaveCount(1);
  // That view leaves the module, which ends only what it has asked for itself.
  await page.locator('#modulesrch').click();
  // The answer is awaited in full before the checks, so it has come while the second view shows
  // the search. It must neither disturb that view nor be missing from the main one.
  await (await asked).response();
  await expect(view.getByRole('heading', { name: 'Search' })).toBeVisible();
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(chosen).toBeVisible();
});

test('a tree that comes while another view shows its like is there on the way back', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=diff');
  await button(page, 'Open another view').click();
  await page.getByRole('tab', { name: 'Main view' }).click();
  // The delay is for one request, the main view's. The second view asks later and is answered
  // first, so a like tree is already in the page when the late one comes.
  await fail({ path: '^/mod.php', delay: 1500 });
  const openPlan = () => page.evaluate("Qiv.getView().requestContent('mod=plan')");
  const asked = page.waitForRequest(/mod\.php/);
  await openPlan();
  await page.getByRole('tab', { name: 'View 2' }).click();
  await openPlan();
  const section = page.locator('.active_context').getByRole('treeitem', { name: 'Energy', exact: true });
  await expect(section).toBeVisible();
  await (await asked).response();
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(section).toBeVisible();
});

test('a form takes sections from the dialog and bouquets from the picker', async ({ page }) => {
  await open(page);
  await row(page, 'Energy').click();
  await button(page, 'Choose sections').click();
  // A section that is added in the dialog is in the tree behind it too.
  await page.getByRole('dialog').getByRole('button', { name: 'Add a sub-section' }).last().click();
  await page.keyboard.type('Tides\n');
  // The same section can stand in two trees at once, that of the dialog and that of the page,
  // which is why `entry` takes the tree as an argument.
  await expect(entry(page, 'Tides', '#tree_rub_select')).toBeFocused();
  await expect(entry(page, 'Tides')).toHaveCount(1);
  await page.getByRole('dialog').getByLabel('Search').fill('cyber');
  await row(page, 'Cybersecurity', '#tree_rub_select').click();
  await mainButton(page).click();
  await expect(page.locator('#see_also_selected')).toHaveText('Cybersecurity');

  // Choosing another section with unsaved changes brings a question. 'Keep editing' must leave
  // both the mark in the tree and the form as they were.
  await row(page, 'Mobility').click();
  await button(page, 'Keep editing').click();
  await expect(row(page, 'Energy').locator('.selected')).toBeVisible();
  await expect(page.locator('#see_also_selected')).toHaveText('Cybersecurity');

  await button(page, 'French press').click();
  await page.getByLabel('Search bouquets and sources').fill('ledger');
  // The search ignores case and narrows the list to one button, 'The Northern Ledger'.
  await expect(page.locator('.bouquet_list button')).toHaveCount(1);
  await button(page, 'The Northern Ledger').click();
  await expect(page.locator('.bouquets-input__chip')).toHaveCount(2);
  await button(page, 'Add a source').click();
  // The ampersand and the comma would cut or split the name if it were sent unencoded or joined
  // into a list. After the reload it must still be one chip.
  await page.getByLabel('Name of the source').fill('R&D, weekly');
  await page.getByLabel('Address of its feed').fill('https://example.org/feed');
  await button(page, 'Create').click();
  await expect(page.getByText('is created and chosen')).toBeVisible();
  await button(page, 'Save').click();
  await expect(page.getByText('The settings are saved')).toBeVisible();

  await page.reload();
  await row(page, 'Energy').click();
  await expect(page.locator('.bouquets-input__chip')).toHaveText([
    'French press',
    'The Northern Ledger',
    'R&D, weekly',
  ]);
  await button(page, 'Choose sections').click();
  await expect(entry(page, 'Cybersecurity', '#tree_rub_select')).toHaveAttribute('aria-checked', 'true');
});

test('the terms of use come until the server knows they are accepted; then the preferences follow', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=setup&section=config');
  await page.getByRole('button', { name: /^Ask everybody/ }).click();
  // The first acceptance doesn't reach the server, so the reload has to ask again; the second one
  // gets through.
  await fail({ path: '^/ajax', status: 500 });
  await button(page, 'I accept').click();
  await expect(page.getByRole('dialog')).toContainText('The request failed');
  await page.reload();
  await button(page, 'I accept').click();
  const preferences = page.getByRole('dialog', { name: 'Preferences' });
  // The preferences offer no way round: confirming them is what makes the dialog go.
  await expect(preferences.getByRole('button', { name: /Close|Cancel/ })).toHaveCount(0);
  await preferences.getByRole('button', { name: 'Confirm' }).click();
  await expect(preferences).toHaveCount(0);

  await page.getByRole('button', { name: /^Ask everybody/ }).click();
  await button(page, 'I refuse').click();
  await expect(page.getByText('Sign in again')).toBeVisible();
});
