/*
 * Drives dashboard widgets in a real browser, as an administrator or a reader, and checks what the
 * page then shows. Each test opens the portal at one dashboard, finds its widget by what is inside
 * it, and works through the same menus and dialogs as a person would. Tables get in by a paste
 * event sent to a cell that was clicked before, and are read back from the drawn rows. The save
 * conflict is staged by a request that goes past the open form.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

/** As another spreadsheet copies them. */
const paste = (page: Page, cells: string) =>
  page.evaluate((text) => {
    // Built inside the page, because the clipboard classes belong to the browser; only the text
    // crosses over from the test.
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    // The event goes to whatever has the focus, so a cell of the grid must be clicked before each
    // call.
    document.activeElement!.dispatchEvent(event);
  }, cells);

test('an editor fills in a small table, and a reader looks at it from another side', async ({ page }) => {
  const complaints = await openPortal(page, 'admin', '#dashboards/10');
  const widget = page.locator('.widget', { has: page.locator('.pivot') });
  await widget.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menu').getByText('Configure').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').fill('Sales by country');
  await dialog.locator('.tabulator-cell[tabulator-field="A"]').first().click();
  await paste(
    page,
    'Country\tYear\tSales\nSpain\t2025\t3 €\nSpain\t2026\t4 €\nFrance\t2026\t5\nItaly\t2026\tnone',
  );
  await dialog.getByRole('button', { name: 'Save' }).click();

  await expect(widget.locator('.widget-title')).toHaveText('Sales by country');
  const table = widget.locator('.pivot__result');
  await expect(table.getByRole('row', { name: 'Spain' })).toContainText('4');
  await widget.getByRole('button', { name: 'Arrange' }).click();
  await widget.getByRole('button', { name: 'Year', exact: true }).click();
  // Without Year, both rows of Spain fall together: 3 € of 2025 and 4 € of 2026 make 7 €.
  await expect(table.getByRole('row', { name: 'Spain' })).toContainText('7 €');
  await expect(widget).toContainText('Not counted, since it isn’t a number: none');
  await widget.getByLabel('Show as').selectOption('Columns');
  await expect(table.locator('canvas')).toBeVisible();
  expect(complaints).toEqual([]);
});

test('budgets, key figures and calendars read on the page as they were typed', async ({ page }) => {
  await openPortal(page, 'admin', '#dashboards/10');
  const widget = page.locator('.widget', { has: page.locator('.pivot') });
  const tables = [
    [
      ['Figure', 'Value'],
      ['Sites', '42'],
      ['Power', '1,250 MW'],
      ['Growth', '12.5%'],
    ],
    [
      ['Solar park', '2026', '2027'],
      ['Budget', '1,200 €', '47,500.50 €'],
      ['Staff', '48', '1250'],
    ],
    [
      ['Day', 'What', 'Where'],
      ['3 May 2027', 'Fair', 'Lyon'],
      ['12 Jan 2027', 'Meeting', ''],
    ],
    [
      ['What', 'Planned', 'Spent', 'By'],
      ['Travel', '3,000 €', '2,800 €', 'Ann'],
      ['Adverts', '4,000 €', '', 'Bob'],
      ['Total', '7,000 €', '3,000 €', ''],
    ],
  ];
  const read = async () => {
    const rows = await widget
      .locator('.pivot__result tr')
      .evaluateAll((all) => all.map((row) => Array.from(row.children, (cell) => cell.textContent?.trim())));
    // The page may hold its figures together with no-break spaces. They become plain ones here, so
    // that "1,200 €" compares equal to the typed text. One string for the whole table also checks
    // the order of rows and cells.
    return JSON.stringify(rows).replaceAll('\u{A0}', ' ');
  };
  for (const table of tables) {
    await widget.getByRole('button', { name: 'Actions' }).click();
    await page.getByRole('menu').getByText('Configure').click();
    await page.locator('.tabulator-cell[tabulator-field="A"]').first().click();
    // Clears the table before, since a paste covers only its own cells: the second table has three
    // rows, and the "Growth" row of the first would otherwise stay below it.
    for (const key of ['Control+a', 'Delete']) await page.keyboard.press(key);
    await paste(page, table.map((row) => row.join('\t')).join('\n'));
    await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
    // Asks again until it fits, as the old table may still stand there just after saving.
    await expect.poll(read).toBe(JSON.stringify(table));
  }
  // The page's own total takes the place of the typed one, which is no average.
  const values = widget.getByLabel('Values', { exact: true });
  // Travel and Adverts average (3,000 + 4,000) / 2 = 3,500. Had the typed total been counted as a
  // row, the result would be about 4,667.
  await values.selectOption('Average of Planned');
  await expect(widget.getByRole('row', { name: 'Total' })).toHaveText(/^\s*Total\s*3,500/);
  await values.selectOption('All figures');
  // Below a part of the rows, their total would be wrong.
  await widget.getByRole('button', { name: 'Arrange' }).click();
  await widget.getByRole('button', { name: 'Filter the values of What' }).click();
  await widget.getByLabel('Adverts').uncheck();
  // Only the headings and Travel remain: Adverts is filtered out, and the total goes with it.
  await expect.poll(read).toBe(JSON.stringify(tables.at(-1)!.slice(0, 2)));
});

test('whoever leaves a colleague’s newer version of a widget finds it in the page and in the form', async ({
  page,
}) => {
  await openPortal(page, 'admin', '#dashboards/10');
  const widget = page.locator('.widget', { has: page.locator('.pivot') });
  const configure = async () => {
    await widget.getByRole('button', { name: 'Actions' }).click();
    await page.getByRole('menu').getByText('Configure').click();
  };
  await configure();
  const name = page.getByRole('dialog').getByLabel('Name');
  const id = await widget.getAttribute('data-id');
  // Changes the name on the server while the form is open, so that saving the form meets a newer
  // version. These requests share the page's cookies and therefore its sign-in.
  await page.request.patch(`/rest/widgets/${id}/update-configuration`, { data: { item_name: 'Theirs' } });
  // The form has read the newer version: an answer that the page waits for could come after the next save, and undo it there.
  await page.route(/\/rest\/widgets\/\d+\?.*compute_content/, (route) => route.abort());
  await name.fill('Mine');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(name).toHaveValue('Mine');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(widget.locator('.widget-title')).toHaveText('Theirs');
  await configure();
  await expect(name).toHaveValue('Theirs');
  // The form was opened anew on the newer version, so this save goes through without the question
  // about editing.
  await name.fill('Ours');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(widget.locator('.widget-title')).toHaveText('Ours');
});

test('a chart can be saved as a file', async ({ page }) => {
  await openPortal(page, 'reader', '#dashboards/3');
  const widget = page.locator('.widget', { hasText: 'Most cited companies' });
  await expect(widget.locator('canvas')).toBeVisible();
  await widget.getByRole('button', { name: 'Actions' }).click();
  // Listens before the click and awaits only afterwards; a download that began sooner would be
  // missed.
  const download = page.waitForEvent('download');
  await page.getByRole('menu').getByText('Save as PDF').click();
  expect((await download).suggestedFilename()).toBe('Most_cited_companies.pdf');
});
