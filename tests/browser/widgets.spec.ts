import { expect, test } from './fixtures';
import { openPortal } from './open-portal';

test('an editor fills in a small table, and a reader looks at it from another side', async ({ page }) => {
  const complaints = await openPortal(page, 'admin', '#dashboards/10');
  const widget = page.locator('.widget', { has: page.locator('.pivot') });
  await widget.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menu').getByText('Configure').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').fill('Sales by country');
  await dialog.locator('.tabulator-cell[tabulator-field="A"]').first().click();
  const cells =
    'Country\tYear\tSales\nSpain\t2025\t3 €\nSpain\t2026\t4 €\nFrance\t2026\t5\nItaly\t2026\tnone';
  await page.evaluate((text) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(paste);
  }, cells);
  await dialog.getByRole('button', { name: 'Save' }).click();

  await expect(widget.locator('.widget-title')).toHaveText('Sales by country');
  const table = widget.locator('.pivot__result');
  await expect(table.getByRole('row', { name: 'Spain' })).toContainText('4');
  await widget.getByRole('button', { name: 'Arrange' }).click();
  await widget.getByRole('button', { name: 'Year', exact: true }).click();
  await expect(table.getByRole('row', { name: 'Spain' })).toContainText('7 €');
  await expect(widget).toContainText('Not counted, since it isn’t a number: none');
  await widget.getByLabel('Show as').selectOption('Columns');
  await expect(table.locator('canvas')).toBeVisible();
  expect(complaints).toEqual([]);
});

test('a chart can be saved as a file', async ({ page }) => {
  await openPortal(page, 'reader', '#dashboards/3');
  const widget = page.locator('.widget', { hasText: 'Most cited companies' });
  await expect(widget.locator('canvas')).toBeVisible();
  await widget.getByRole('button', { name: 'Actions' }).click();
  const download = page.waitForEvent('download');
  await page.getByRole('menu').getByText('Save as PDF').click();
  expect((await download).suggestedFilename()).toBe('Most_cited_companies.pdf');
});
