/*
 * Takes an administrator through the knowledge lists and the ontology window, and then tries the
 * map of a topic on a desktop and on a phone. What is entered is read back after a save, an
 * export, an import or a reload, so that a loss on the way would show. The ontology test works
 * with two windows at once: changes are made in the popup and looked for in the page that opened
 * it. Refused entries are part of the journeys, and the form has to keep its content after a
 * refusal, since the next step corrects it.
 */
import { readFile } from 'node:fs/promises';
import { expect, test, type Page } from './fixtures';

async function open(page: Page, address: string) {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(address);
}

/**
 * Takes the page as an argument so that it serves the popup as well. Several buttons may bear one
 * name, and the first in the document is taken. With a pattern, exact has no effect, so the
 * pattern has to be narrow enough itself.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first();
const dialog = (page: Page) => page.locator('.labelDialogInform');
const row = (page: Page, text: string) => page.locator('#frmlist tr', { hasText: text });

test('a place is picked on the map, refused, saved and deleted; lists are imported and exported', async ({
  page,
}) => {
  await open(page, '/index.php?mod=kdbm&section=gis');
  await button(page, 'Add a place').click();
  await page.getByLabel('Find a place').fill('osl');
  await page.getByRole('option', { name: 'Oslo, Norway' }).click();
  await expect(page.getByLabel('Latitude')).toHaveValue('59.91');
  await page.locator('.gis-map').click({ position: { x: 120, y: 330 } });
  await expect(page.getByLabel('Name', { exact: true })).toHaveValue(/km from/);

  await page.getByLabel('Name', { exact: true }).fill('Oslo');
  await button(page, 'Add a value').click();
  // Holds an ampersand and angle brackets, to see them come back unchanged when the saved entry is
  // opened for editing.
  await page.getByRole('textbox', { name: 'Other names' }).fill('R&D <site>');
  await button(page, 'Save').click();
  await expect(dialog(page)).toHaveText('This entry exists already.');
  await page.keyboard.press('Escape');
  await page.getByLabel('Name', { exact: true }).fill('North Sea rig');
  await button(page, 'Save').click();
  await button(page, 'Edit: North Sea rig').click();
  await expect(page.getByRole('textbox', { name: 'Other names' })).toHaveValue('R&D <site>');
  await expect(page.locator('.gis-map__marker')).toHaveCount(1);
  await button(page, 'Cancel').click();
  await row(page, 'North Sea rig').getByRole('checkbox').check();
  await button(page, 'Delete').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect(button(page, /^Places/)).toContainText('40');

  await button(page, /^Lists/).click();
  await expect(page.locator('.big-title')).toHaveText('Lists');
  await button(page, 'Add a list').click();
  await page.getByLabel('Import a file').check();
  const choose = (text: string) =>
    page
      .locator('#sfile')
      .setInputFiles({ name: 'lists.txt', mimeType: 'text/plain', buffer: Buffer.from(text) });
  await choose('!Good\ta, b\nno list');
  await button(page, 'Save').click();
  await expect(dialog(page)).toContainText('Line 2');
  await page.keyboard.press('Escape');
  await button(page, 'How the file is written').click();
  const example = (await page.getByRole('link', { name: 'Download an example' }).getAttribute('href'))!;
  await page.keyboard.press('Escape');
  await choose(await (await page.request.get(example)).text());
  await button(page, 'Save').click();
  await expect(dialog(page)).toHaveText('Entries imported: 2.');
  await button(page, 'Close').click();
  await row(page, 'Battery metals').getByRole('checkbox').check();
  // The wait for the download starts together with the click, since the event could fire before a
  // later wait was listening.
  const [file] = await Promise.all([page.waitForEvent('download'), button(page, 'Export').click()]);
  expect(await readFile(await file.path(), 'utf8')).toBe('!Battery metals\tlithium, cobalt, nickel\n');

  // An export holds all that an import needs.
  await button(page, /^Synonyms/).click();
  // Keeps the row as it is drawn, to compare it after export, deletion and import. The comparison
  // has to use innerText too, because the plain text content lacks the separators that the browser
  // puts between cells.
  const pair = await row(page, 'factory').innerText();
  await row(page, 'factory').getByRole('checkbox').check();
  const [pairs] = await Promise.all([page.waitForEvent('download'), button(page, 'Export').click()]);
  await button(page, 'Delete').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect(row(page, 'factory')).toHaveCount(0);
  await button(page, 'Add a synonym').click();
  await page.getByLabel('Import a file').check();
  await choose(await readFile(await pairs.path(), 'utf8'));
  await button(page, 'Save').click();
  await expect(row(page, 'factory')).toHaveText(pair, { useInnerText: true });
});

test('an ontology entry is made, renamed and deleted in its window, and the page behind follows', async ({
  page,
}) => {
  await open(page, '/index.php?mod=onto');
  await button(page, 'Ontology').click();
  await button(page, 'Graph: Aerolune').click();
  await page.locator('.onto-back').click();
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('link', { name: 'Aerolune', exact: true }).click(),
  ]);
  await popup.getByRole('tab', { name: 'New entry' }).click();
  await popup.getByRole('menuitem', { name: 'Organisation' }).click();
  const name = popup.getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('Aerolune');
  await button(popup, 'Cancel').click();
  // The form must keep what was typed: the name is not filled in again, and the save below is
  // refused because that very name exists.
  await button(popup, 'Keep editing').click();
  await button(popup, 'Add a value').click();
  await popup.getByRole('textbox', { name: 'Other names' }).fill('A&A');
  const picture = {
    name: 'dot.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>'),
  };
  // "Save" waits for what is on its way.
  await page.request.post('/test/faults', { data: { path: '^/data.php', delay: 500, times: 1 } });
  // Save follows at once, while the delayed upload is still running. The picture is chosen before
  // the refused attempt and not again, so its address in the finished entry shows that it outlived
  // the refusal.
  await popup.locator('[type="file"]').first().setInputFiles(picture);
  await button(popup, 'Save').click();
  await expect(dialog(popup)).toHaveText('An entry of this name exists already.');
  await popup.keyboard.press('Escape');
  await name.fill('Aa & Sons');
  await button(popup, 'Save').click();
  await expect(popup.getByRole('tabpanel')).toContainText('A&A');
  await expect(popup.getByRole('tabpanel').locator('img')).toHaveAttribute('src', /upload-1/);
  await expect(page.getByRole('link', { name: 'Aa & Sons' })).toBeVisible();

  await button(popup, 'Edit').click();
  await name.fill('Aa & Daughters');
  await name.press('Enter');
  await expect(popup.locator('.labelTabOnto')).toHaveText(['Aerolune', 'Aa & Daughters']);
  await popup.reload();
  await expect(popup.locator('.labelTabOnto')).toHaveText(['Aerolune', 'Aa & Daughters']);
  // Opens the menu of the selected tab by its arrow key and deletes the entry. It expects Aerolune
  // to be the one tab left, so it can be used while exactly one other entry is open.
  const removeEntry = async (entry: string) => {
    await popup.getByRole('tab', { name: entry, selected: true }).press('ArrowDown');
    await popup.getByRole('menuitem', { name: 'Delete' }).click();
    await popup.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
    await expect(popup.locator('.labelTabOnto')).toHaveText(['Aerolune']);
  };
  await removeEntry('Aa & Daughters');
  // Those that were related to it know it no longer.
  const competitor = popup.getByRole('link', { name: 'Movenza' });
  await competitor.click();
  await removeEntry('Movenza');
  // Shows that the panel of Aerolune is drawn again. Without this wait, the absence of the link
  // could be met by a panel that is still empty.
  await expect(popup.getByRole('tabpanel')).toContainText('Dublin');
  await expect(competitor).toHaveCount(0);
  await expect(page.locator('.classic-table a').first()).toHaveText('Aciéries de Norvalle');
  await popup.locator('.menuTabOnto').click();
  // The window may be gone before the click has been reported.
  await Promise.all([
    popup.waitForEvent('close'),
    popup
      .getByRole('menuitem', { name: 'Close' })
      .click()
      .catch(() => {}),
  ]);
});

test('the map of a topic leads from a place to its documents', async ({ page }) => {
  await page.goto('/m/#dashboards/1');
  const map = page.locator('.gis-map');
  // Repeats scrolling and waiting as a pair, because the page may still shift or the map may not
  // be there yet. The limits of one second keep a single attempt from using up the time for the
  // others.
  await expect(async () => {
    await page.getByText('Places in the news').scrollIntoViewIfNeeded({ timeout: 1000 });
    await map.waitFor({ timeout: 1000 });
  }).toPass();
  const marker = map.locator('.gis-map__marker').first();
  // Splits the label into place and count: Oslo, 12 documents gives Oslo and 12. The first group
  // is greedy and runs to the last fitting comma, so a place with a comma in its name stays whole.
  // The empty slot skips the full match.
  const [, place, count] = /^(.+), (\d+) document/.exec((await marker.getAttribute('aria-label'))!)!;
  await marker.press('Enter');
  await expect(map.locator('.gis-tooltip__link')).toHaveText(place!);
  // Pressed without focusing anything, so opening the marker by key must have moved the focus to
  // the link in its tooltip.
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/doc-list/);
  await expect(page.getByText(`1-${count} of ${count}`).first()).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

  test('nothing of the map hides the text of a marker, whichever is tapped', async ({ page }) => {
    await page.goto('/m/#dashboards/17');
    const map = page.locator('.geotw-map .gis-map');
    const markers = map.locator('.gis-map__marker');
    await markers.first().waitFor();
    await map.evaluate((element) => element.scrollIntoView({ block: 'center' }));
    for (const place of ['Sydney', 'Boston', 'Helsinki']) {
      // Sent to the marker itself, since the text opened for the place before may lie above it and
      // would catch a real tap.
      await map.locator(`.gis-map__marker[aria-label="${place}"]`).dispatchEvent('click');
      const text = map.locator('.leaflet-popup-content');
      await expect(text).toContainText(place);
      const hidden = await text.evaluate((element) => {
        const { left, right, top, bottom } = element.getBoundingClientRect();
        // The right and bottom edges no longer belong to the box: one that spans 10 to 110 has its
        // last pixel at 109, hence the minus one. A corner counts as hidden if the topmost element
        // there is not part of the text, and also if it lies outside the window, where
        // elementFromPoint gives null.
        const corners = [left, right - 1].flatMap((x) => [top, bottom - 1].map((y) => [x, y] as const));
        return corners.filter(([x, y]) => !element.contains(document.elementFromPoint(x, y)));
      });
      expect(hidden, place).toEqual([]);
    }
  });
});
