/*
 * Walks through the monitoring pages as an administrator, in three long journeys: incidents on
 * sources, indexing runs and servers, and consumption with cost and yield. Each journey signs in
 * through the shared opener and then builds on what its earlier steps left on the server and on
 * the screen, so the steps can't be reordered freely. Failures are ordered just before the request
 * they are meant for, and the journey then goes on by repeating the action.
 */
import { readFile } from 'node:fs/promises';
import { expect, mainButton, test, type Page } from './fixtures';

async function open(page: Page, query: string) {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(`/index.php?${query}`);
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('an analyst finds a failing source, reports it and follows the incident', async ({ page, fail }) => {
  await open(page, 'mod=sources&section=monitoring');
  // A locator is looked up anew at each use. After the sort by state this is another row than
  // before, and on the incidents page further down it is the first incident.
  const first = page.locator('.data-table tbody tr').first();
  await expect(first.locator('.menu_source_name')).toBeVisible();
  await press(page, 'State');
  await expect(first).toContainText(/Error\s+since \d\d\/\d\d\/\d{4}/);
  // The wait for the download starts before the click. Awaited one after the other, a quick
  // download could be over before anybody listened.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Export as CSV')]);
  expect(await readFile(await download.path(), 'utf8')).toContain(
    await first.locator('.menu_source_name').innerText(),
  );

  await first.locator('.menu_on_monitoring_item').click();
  const [graph] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('menuitem', { name: 'Graph of the day' }).click(),
  ]);
  await expect(graph.locator('canvas')).toBeVisible();
  await graph.close();

  await page.locator('button.nbdom_link').first().click();
  await expect(page.getByRole('heading', { level: 1 })).toContainText('Domains of');
  await press(page, 'Back to all sources');
  const sound = page.locator('tr:has(.monit_bulleOK)').first();
  const name = await sound.locator('.menu_source_name').innerText();
  await sound.locator('.menu_on_monitoring_item').click();
  await page.getByRole('menuitem', { name: 'Report an incident' }).click();
  await expect(page.locator('#header_incidents')).toContainText(name);
  // The markup has to come back as plain text in the notes further down, tags included.
  await page.getByLabel('Your note').pressSequentially('<b>No dates</b>\nSince Monday');
  await press(page, 'Send');
  // Ordered only now, so that it hits the sending and not the requests that built the form. The
  // first confirmation fails and leaves the dialog open with a message; the second one goes
  // through from the same dialog.
  await fail({ path: '^/ajax', status: 500 });
  const confirm = page.getByRole('alertdialog').locator('.mdc-dialog__button--default');
  await confirm.click();
  await expect(page.getByRole('alertdialog').getByRole('alert')).not.toBeEmpty();
  await confirm.click();

  await expect(page.getByRole('heading', { level: 1 })).toContainText('Incidents');
  await expect(first).toContainText(name);
  await press(page, name);
  await expect(page.locator('.monitoring-notes')).toContainText('<b>No dates</b>');
  await press(page, 'Cancel');
  // A note on a resolved incident opens it again, which the last cell confirms.
  await page.locator('.monitoring-row-resolved .menu_source_name').first().click();
  await expect(page.locator('.monitoring-row-private')).toBeVisible();
  await page.getByLabel('Your note').fill('It fails again');
  await press(page, 'Send');
  await confirm.click();
  await expect(page.getByRole('cell', { name: 'Reopened' })).toBeVisible();
});

test('he goes through the runs day by day, and through the pages of several servers', async ({
  page,
  fail,
}) => {
  await open(page, 'mod=sources&section=monitoring&sub_section=sub_indexation_time');
  await expect(page.locator('.caption')).not.toBeEmpty();
  await fail({ path: '^/ajax', status: 500 });
  await press(page, 'Previous day');
  await press(page, 'Try again');
  await expect(page.locator('.caption')).toContainText('From ');
  const title = await page.locator('.caption_title').innerText();
  const graph = page.locator('#monitoringTodayGraph');
  const { width } = (await graph.boundingBox())!;
  // A click may come before the graph answers to it, so click and check are repeated together. The
  // short timeout inside ends a vain attempt after half a second instead of using up the whole
  // allowance.
  await expect(async () => {
    // The point is reckoned from the width, as the graph follows the window: at a width of 1040 it
    // is 64 + 960 / 12 = 144 pixels from the left.
    await graph.click({ position: { x: 64 + (width - 80) / 12, y: 200 } });
    await expect(page.locator('.caption_title')).not.toHaveText(title, { timeout: 500 });
  }).toPass();

  await press(page, 'Diagnosis of the index');
  await expect(page.locator('.classic-table')).toBeVisible();
  await page.getByLabel('Server', { exact: true }).selectOption('Search connectors');
  await page.getByRole('button', { name: 'Actions, News search' }).click();
  await page.getByRole('menuitem', { name: 'Delete the source' }).click();
  await press(page, 'Delete');
  // The name must match exactly, or the button “Actions, News search” would count as well.
  await expect(page.getByRole('button', { name: 'News search', exact: true })).toHaveCount(0);
  await press(page, 'Summary');
  await expect(page.locator('#dayStatsScript')).toContainText('Sources: 3');
});

test('an administrator sees consumption against the contract, and cost and yield by source', async ({
  page,
  fail,
}) => {
  await open(page, 'mod=monitoring&section=consumption');
  await expect(page.locator('.monitoring-subtitle')).toContainText('DPU a month');
  await fail({ path: '^/ajax', status: 500 });
  await press(page, 'Previous month');
  await press(page, 'Try again');
  await press(page, 'Details');
  await expect(page.locator('.detail_date').first()).toContainText('DPU');
  await expect(page.locator('.consumption .estimation')).toHaveCount(0);

  // Ordered before the visit, because the page asks for these figures while it loads.
  await fail({ path: 'traversal/criteria', status: 500 });
  await page.goto('/index.php?mod=monitoring');
  await press(page, 'Try again');
  const rows = page.locator('.roi-source__table tbody tr');
  await expect(rows).toHaveCount(10);
  await page.getByLabel('Measure').selectOption('Kept per 100 DPU');
  await page.getByLabel('Entries').selectOption('5');
  await expect(rows).toHaveCount(5);
  const yields = (await page.locator('.roi-source__ranked').allInnerTexts()).map(Number);
  // The sort works on a copy, so the order on the screen is compared with the right one: 12, 7, 7
  // passes and 7, 12 doesn't. Without the conversion to numbers “9” would come before “12”.
  expect(yields).toEqual(yields.toSorted((one, other) => other - one));
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Export')]);
  expect(download.suggestedFilename()).toBe('Export.xlsx');

  const setting = (name: string) => page.getByRole('checkbox', { name });
  await page.getByLabel('Chart').selectOption('criteria-projection');
  await expect(setting('Stacked')).toBeChecked();
  await setting('Logarithmic scale').click();
  await page.getByLabel('Measure').selectOption('Documents kept');
  // The new heading shows that the measure has changed; only then do the boxes tell anything. The
  // logarithmic scale outlives the change and stacking doesn't. After the reload the number of
  // entries, the chart and the scale must still be as chosen.
  await expect(page.getByRole('heading', { name: 'Documents kept' })).toBeVisible();
  await expect(setting('Logarithmic scale')).toBeChecked();
  await expect(setting('Stacked')).not.toBeChecked();
  await page.reload();
  await expect(rows).toHaveCount(5);
  await expect(page.getByLabel('Chart')).toHaveValue('criteria-projection');
  await expect(setting('Logarithmic scale')).toBeChecked();

  // Acts on whichever row is first at the time. The steps below therefore rely on the source
  // keeping its place when it is renamed.
  const choose = async (action: string) => {
    await rows.first().getByRole('button').click();
    await page.getByRole('menuitem', { name: action }).click();
  };
  // The tag must appear literally wherever the name is shown: in the table, the incident form and
  // the profile.
  const name = 'Renamed <b>';
  await choose('Edit');
  await page.locator('#frmBookmark').getByLabel('Name').fill(name);
  await mainButton(page).click();
  await expect(page.getByText('The source is saved.')).toBeVisible();
  await expect(rows.first()).toContainText(name);
  await choose('Where it is used');
  await expect(page.locator('.source_usemap_container')).toContainText('Scenario');
  await page.keyboard.press('Escape');
  await choose('Report an incident');
  await expect(page.locator('#header_incidents')).toContainText(name);
  await press(page, 'Cancel');
  await choose('Show its profile');
  await expect(page.locator('.source_profile_container')).toContainText(name);
  await page.keyboard.press('Escape');
  await choose('Delete');
  await press(page, 'Delete');
  // A deleted source keeps its row, since its figures still count, and is marked in front of its
  // name.
  await expect(rows.filter({ hasText: `(deleted) ${name}` })).toBeVisible();
  await press(page, 'Upkeep');
  await page.getByRole('menuitem', { name: 'Import the figures again' }).click();
  await press(page, 'Start');
  await expect(page.getByText('The monitoring data is being imported again.')).toBeVisible();
});
