/*
 * Drives the address book in a browser through three stories: editing groups and contacts,
 * importing and exporting a CSV file, and saving a recipient met in the newsletter wizard. Each
 * test starts signed in as an administrator. Faults are ordered through `fail` just ahead of the
 * action that meets them, and the test then goes on from the state the failure left. Within a test
 * the steps build on each other: names, counts and open dialogs come from earlier ones, so they
 * can't be reordered freely.
 */
import { readFile } from 'node:fs/promises';
import { readCsv } from '../../platform/core/csv';
import { expect, test, type Page } from './fixtures';

/**
 * Without `exact`, "Add" would also match "Add a group" and "Add contacts".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const sideItem = (page: Page, name: string) => page.locator('.sideToolbar .listItem', { hasText: name });
const rows = (page: Page) => page.locator('.address-book tbody tr');

// `page.request` shares its cookies with the page, so this signs the browser in too; the answer's
// redirect needn't be followed for that.
test.beforeEach(({ page }) => page.request.get('/sign-in/admin', { maxRedirects: 0 }));

test('an administrator keeps contacts and groups, and a refusal loses nothing', async ({ page, fail }) => {
  await page.goto('/index.php?mod=setup');
  // Ordered before the address book opens, so that its first loading of the groups fails and
  // offers "Try again".
  await fail({ path: '^/rest/addressbook-groups', status: 500 });
  await page.getByRole('tab', { name: 'Administration' }).click();
  await page.getByRole('menuitem', { name: 'Address book' }).click();
  await button(page, 'Try again').click();
  await expect(rows(page)).toHaveCount(12);
  await expect(button(page, 'Rename the group')).toBeHidden();

  await button(page, 'Add a group').click();
  // The group "Board" exists already, so the refusal shows that names are compared without regard
  // to case.
  await page.getByLabel('Name of the group').fill('board');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Another group has this name.')).toBeVisible();
  await page.getByLabel('Name of the group').fill('Auditors');
  await page.keyboard.press('Enter');
  await expect(page.getByText('The group was saved.')).toBeVisible();
  await sideItem(page, 'Auditors (0)').click();
  await expect(page.getByText('No contact to show here.')).toBeVisible();
  await expect(page.locator('.address-book .pagination')).toHaveCount(0);

  const modal = page.getByRole('dialog');
  await button(page, 'Add contacts').click();
  // Markup in a name has to appear as plain text, which the row and the label of its edit button
  // confirm below.
  await modal.getByLabel('Name').fill('Ann <b>Lee</b>');
  // This address belongs to a contact already, so the first "Add" is refused while the text in the
  // other tab is kept.
  await modal.getByLabel('E-mail address').fill('agnes.mbaye@korvane.example');
  await button(page, 'Many at once').click();
  await modal.getByRole('textbox').fill('Una,una@example.org');
  await button(page, 'One contact').click();
  await button(page, 'Add').click();
  await expect(modal).toContainText('There is a contact with this address already.');
  await modal.getByLabel('E-mail address').fill('ann@example.org');
  await button(page, 'Add').click();
  // What the other tab holds is still to be added.
  await expect(modal.getByRole('textbox')).toHaveValue('Una,una@example.org');
  await modal.getByRole('textbox').fill('');
  await button(page, 'Cancel').click();
  // Given as a list, the pattern demands exactly one row, so Una was not added. The `s` flag lets
  // the dots run across line breaks between cells.
  await expect(rows(page)).toHaveText([/Ann <b>Lee<\/b>.*ann@example.org.*Auditors/s]);
  await expect(sideItem(page, 'Auditors')).toContainText('(1)');
  // 84 contacts before, and Ann.
  await expect(sideItem(page, 'All contacts')).toContainText('(85)');

  await button(page, 'Edit Ann <b>Lee</b>').click();
  await modal.getByLabel('Board').check();
  // The wait starts before the click, or the request could be gone before anyone listens.
  const saving = page.waitForRequest((sent) => sent.method() === 'PATCH' && sent.url().includes('contacts'));
  await button(page, 'Save').click();
  // Others may have changed the rest meanwhile.
  expect(Object.keys((await saving).postDataJSON() as Record<string, unknown>)).toEqual(['groups']);
  await expect(rows(page)).toContainText('Auditors, Board');
  // Closing the dialog has to hand the focus back to the button that opened it.
  await expect(button(page, 'Edit Ann <b>Lee</b>')).toBeFocused();
  await button(page, 'Rename the group').click();
  // A name from the end of the alphabet shows that the side list and the groups within a row are
  // sorted anew: "Auditors, Board" becomes "Board, Zealots".
  await page.getByLabel('Name of the group').fill('Zealots');
  await button(page, 'Save').click();
  await expect(page.getByRole('heading', { name: 'Zealots' })).toBeVisible();
  await expect(page.locator('.sideToolbar .listItem').last()).toContainText('Zealots');
  await expect(rows(page)).toContainText('Board, Zealots');

  // The contacts of the next group fail to load; once the message is closed, the former group must
  // still be the current one.
  await fail({ path: '^/rest/addressbook-contacts', status: 500 });
  await sideItem(page, 'Press').click();
  await expect(modal).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(sideItem(page, 'Zealots')).toHaveAttribute('aria-current', 'true');

  await button(page, 'Delete the group').click();
  // Ann goes with the group although she is in "Board" as well: 85 − 1 = 84.
  await modal.getByLabel('Delete its contacts too').check();
  await button(page, 'Delete').click();
  await expect(page.getByRole('heading', { name: 'All contacts' })).toBeVisible();
  await expect(sideItem(page, 'All contacts')).toContainText('(84)');
  await expect(sideItem(page, 'Zealots')).toHaveCount(0);

  await page.getByRole('searchbox').fill('Takeda');
  // Waits until the search has narrowed the rows, before one of them is deleted.
  await expect(rows(page).filter({ hasNotText: 'Takeda' })).toHaveCount(0);
  await button(page, 'Delete Adèle Takeda').click();
  await button(page, 'Delete').click();
  await expect(sideItem(page, 'All contacts')).toContainText('(83)');
  await expect(page.getByRole('searchbox')).toHaveValue('');
  await expect(button(page, 'Delete Agnes Mbaye (agnes.mbaye)')).toHaveCount(0);
});

test('a file with bad lines is corrected in its cells, saved, and exported as it was', async ({
  page,
  fail,
}) => {
  await page.goto('/m/?krv#addressBook');
  await sideItem(page, 'Press').click();
  await expect(page.getByRole('heading', { name: 'Press' })).toBeVisible();
  // Each chosen group is a step in the browser's history, so back and forward switch between
  // groups.
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'All contacts' })).toBeVisible();
  await page.goForward();
  await expect(page.getByRole('heading', { name: 'Press' })).toBeVisible();
  await button(page, 'Add contacts').click();
  await button(page, 'Many at once').click();
  // The file starts with a byte order mark and has eleven lines of data. Zoé's tests a comma,
  // doubled quotes and a line break within cells; Bo's has a wrong address and the next one no
  // name, which makes the two that can't be added. Eight plain ones fill up a second page.
  const lines = [
    '\uFEFFName,Mail,Groups,Comment',
    '"Dupré, Zoé",zoe@example.org,Sales|Board,"Says ""no""\nat first"',
    'Bo Ek,bo.example.org',
    ',nobody@example.org',
    ...Array.from({ length: 8 }, (_, index) => `Person ${index},p${index}@example.org`),
  ];
  const file = { name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(lines.join('\r\n')) };
  const modal = page.getByRole('dialog');
  // What is typed beside a file outlasts it.
  await modal.getByRole('textbox').fill('Una,una@example.org');
  await page.locator('input[type=file]').setInputFiles(file);
  await expect(modal).toContainText('2 can’t be added.');
  await page.keyboard.press('Escape');
  await expect(modal.getByRole('textbox')).toHaveValue('Una,una@example.org');
  // With nothing typed beside it, the file's own lines are left in the text box after cancelling.
  // Bo's line named no group and has gained "Press", the group that was open.
  await modal.getByRole('textbox').fill('');
  await page.locator('input[type=file]').setInputFiles(file);
  await expect(modal).toContainText('2 can’t be added.');
  await button(page, 'Cancel').click();
  await expect(modal.getByRole('textbox')).toHaveValue(/^Bo Ek,bo.example.org,Press$/m);
  await button(page, 'Check').click();
  await expect(modal).toContainText('2 can’t be added.');
  await page.keyboard.press('Escape');
  await expect(modal.getByRole('textbox')).toHaveValue(/^Bo Ek,bo.example.org,Press$/m);
  await button(page, 'Check').click();
  await expect(modal).toContainText('2 can’t be added.');
  await modal.getByRole('textbox', { name: 'Comment' }).first().pressSequentially('Met in Rome');
  // Going back leaves the table as Escape does, and what was typed in its cells has to be carried
  // over into the text.
  await page.goBack();
  await expect(modal.getByRole('textbox')).toHaveValue(/,Met in Rome$/m);
  await button(page, 'Check').click();
  await expect(modal).toContainText('2 can’t be added.');
  await expect(button(page, 'Import')).toBeDisabled();
  await expect(modal.locator('.pagination')).toBeVisible();
  // Eleven lines become ten, which fit on one page.
  await button(page, 'Leave this line out').first().click();
  await expect(modal.locator('.pagination')).toHaveCount(0);

  // Checking the lines uses the import path too, so this fault hits the check that Enter starts,
  // and the next one hits the saving.
  await fail({ path: '/import', status: 500 });
  await modal.getByRole('textbox', { name: 'E-mail' }).first().fill('bo@example.org');
  await page.keyboard.press('Enter');
  await button(page, 'Try again').click();
  await expect(modal).toContainText('10 are valid');

  await fail({ path: '/import', status: 500 });
  await button(page, 'Import').click();
  await expect(modal).toContainText('The contacts couldn’t be saved.');
  await button(page, 'Import').click();
  await expect(page.getByText('10 contacts were imported.')).toBeVisible();
  // Zoé isn't among them, since her line names groups of its own.
  await expect(sideItem(page, 'Press')).toContainText('(25)');

  const download = page.waitForEvent('download');
  await button(page, 'Export all').click();
  const exported = readCsv(await readFile(await (await download).path(), 'utf8'));
  // Quotes, comma and line break have to survive the way in and out again; Bo appears with the
  // corrected address.
  expect(exported).toContainEqual(['Dupré, Zoé', 'zoe@example.org', 'Sales|Board', 'Says "no"\nat first']);
  expect(exported).toContainEqual(['Bo Ek', 'bo@example.org', 'Press', '']);
});

test('a recipient whom the address book lacks can be added to it, until the user wants no more offers', async ({
  page,
  fail,
}) => {
  await page.goto('/m/?krv#wizard/32?startFrom=addresses');
  const step = page.locator('.newsletterWizard_addressesBlock');
  const dialog = page.getByRole('dialog');
  // Waiting for the chip makes sure that an address has been taken before the next one overwrites
  // the field.
  const write = async (address: string) => {
    const field = step.getByPlaceholder('Search');
    await field.fill(address);
    await field.press('Enter');
    await expect(step.locator('.chip', { hasText: address })).toBeVisible();
  };
  await step.getByText('Add recipients').click();
  await write('ann@example.org');
  await write('bo@example.org');
  // Whoever writes the next address isn't interrupted.
  await expect(step.getByPlaceholder('Search')).toBeFocused();
  await expect(dialog).toHaveCount(0);
  // Leaving the field is what brings up the offer, for the first of the two unknown addresses.
  await step.getByPlaceholder('Search').blur();
  await expect(dialog).toContainText('The address book doesn’t hold this address yet.');
  await expect(dialog.getByLabel('E-mail address')).not.toBeEditable();
  await dialog.getByLabel('Name').fill('Ann Lee');
  // Limited to POST, so that reading the contacts still works and only the saving fails.
  await fail({ path: '^/rest/addressbook-contacts', method: 'POST', status: 500 });
  await page.keyboard.press('Enter');
  await expect(page.getByText('That didn’t work')).toBeVisible();
  // Closes the message alone: the dialog beneath keeps the name, which isn't typed again.
  await page.keyboard.press('Escape');
  await dialog.getByLabel('Board').check();
  await dialog.getByRole('button', { name: 'Add' }).click();
  await expect(page.getByText('The contact was saved.')).toBeVisible();

  // The dialog is still there because the second address is now on offer.
  await dialog.getByLabel("Don't ask again").check();
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await write('cy@example.org');
  await write('di@example.org');
  await expect(dialog).toHaveCount(0);
  const saved = await page.request.get('/rest/addressbook-contacts?q=@example.org');
  // The list has to match in length too, so Ann is the only one saved; the cancelled address is
  // not.
  expect(await saved.json()).toMatchObject({
    'hydra:member': [{ name: 'Ann Lee', groups: [{ name: 'Board' }] }],
  });
});
