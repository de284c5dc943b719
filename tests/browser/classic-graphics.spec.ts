/*
 * Drives the charts, networks, timelines and maps of the statistics and analysis pages as a user
 * would, with mouse and keyboard. The tests sign in as admin before they load a page, either
 * through the shared opening helper or by the same request written out. A recurring pattern is to
 * read a count from the graphic, activate it, and compare that count with the one in the heading
 * of the dialog that opens. Expectations that follow a redraw or an armed failure wait and retry,
 * because the graphics change some time after the input.
 */
import { expect, test, type Page } from './fixtures';

async function open(page: Page, section: string) {
  // The request shares its cookies with the page, so the session it starts holds for the
  // navigation below. The redirect isn't followed, as its target isn't needed.
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(`/index.php?mod=stats&section=${section}`);
}

const card = (page: Page, id: string) => page.locator('.classic-card', { has: page.locator(`#${id}`) });

/**
 * Trims the count because it comes from element text: " 12" has to match "Documents (12)". It also
 * closes the dialog and waits until it is gone, so that the caller's next step meets the bare
 * page.
 */
async function expectDocuments(page: Page, count: string) {
  await expect(page.getByRole('dialog')).toContainText(`Documents (${count.trim()})`);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

async function savedPicture(page: Page, id: string): Promise<number> {
  // The wait for the download starts before the click; a download that began sooner would be
  // missed.
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    card(page, id).getByLabel('Save as PNG').click(),
  ]);
  return Buffer.concat(await (await file.createReadStream()).toArray()).length;
}

test('a chart leads to its documents, outlives a failure, follows its box, prints and exports', async ({
  page,
  fail,
}) => {
  await page.addInitScript(() => {
    window.print = () =>
      void (top!.document.body.dataset.printed = `${document.querySelectorAll('canvas').length}`);
  });
  await open(page, 'charts');
  const chart = page.locator('#sector_chart');
  const canvas = chart.locator('canvas');
  await expect(page.locator('#language_chart')).toContainText('60%');
  await expect(canvas).toBeVisible();

  const figure = chart.locator('.chart-table button').first();
  await chart.locator('.chart-table').press('ArrowDown');
  await page.keyboard.press('Enter');
  await expectDocuments(page, (await figure.textContent())!);

  await expect(page.locator('#language_chart canvas')).toBeVisible({ timeout: 15_000 });
  await fail({ path: '^/mod', status: 500 });
  await page.getByLabel('Kind of chart').selectOption('Pie');
  await chart.getByRole('button', { name: 'Try again' }).click();
  // The first slice begins at twelve o'clock.
  await expect(async () => {
    // The box is measured anew on each attempt, since the chart may still be changing. With a
    // canvas of 400 by 300 the click lands at 212, 90: about 11 degrees clockwise from the top,
    // inside the first slice if that is wider. The short timeout leaves time for further attempts.
    const { width, height } = (await canvas.boundingBox())!;
    await canvas.click({ position: { x: width / 2 + 12, y: height / 2 - 60 } });
    await expect(page.getByRole('dialog')).toBeVisible({ timeout: 1000 });
  }).toPass();
  await expectDocuments(page, (await figure.textContent())!);

  await page.setViewportSize({ width: 900, height: 800 });
  await expect.poll(async () => (await canvas.boundingBox())!.width).toBeLessThan(600);
  await fail({ path: '^/mod', method: 'GET', status: 500 });
  await page.getByLabel('Print').click();
  await expect(page.getByRole('alertdialog')).toContainText('The request failed');
  await page.keyboard.press('Escape');
  await page.getByLabel('Print').click();
  await expect(page.locator('body')).toHaveAttribute('data-printed', '1', { timeout: 15_000 });
  // Listens on the context rather than the page, so the response counts whichever tab or frame
  // receives it.
  const [exported] = await Promise.all([
    page.context().waitForEvent('response', (response) => response.url().includes('word=1')),
    page.getByLabel('Export to Word').click(),
  ]);
  expect(exported.headers()['content-type']).toBe('application/msword');
});

test('a network is searched, leads to its documents, and plays its years', async ({ page }) => {
  await open(page, 'subjects');
  const network = page.locator('#network_graphic');
  await network.getByLabel('Search').fill('terrav');
  await page.keyboard.press('Enter');
  await expect(network.locator('#infoBox')).toHaveText('1 match(s) found!');
  await expect(network.locator('.f_label_sel')).toHaveText('Terravelle');
  await network.locator('.graphic-holder > svg').hover({ position: { x: 300, y: 200 } });
  const count = (await network.locator('#tooltip_content', { hasText: 'Documents' }).textContent())!;
  await network.getByRole('link', { name: 'Terravelle' }).click();
  // The tooltip reads like "Documents: 12"; the part after the colon is the count.
  await expectDocuments(page, count.split(':')[1]!);
  // Home moves the slider to its minimum, where some nodes must be hidden. Playing has to bring
  // them all back.
  await network.getByRole('slider').press('Home');
  await expect(network.locator('.node.f_hide')).not.toHaveCount(0);
  await network.getByRole('button', { name: 'Play' }).click();
  await expect(network.locator('.node.f_hide')).toHaveCount(0, { timeout: 15_000 });
});

test('a cell leads to its documents, and a press on the timeline divides it', async ({ page }) => {
  await open(page, 'subjects');
  const cell = page.locator('#colors_graphic .cldata button').last();
  await cell.click();
  await expectDocuments(page, (await cell.textContent())!);

  const timeline = page.locator('#timeline_graphic');
  await timeline.locator('.overlay').click({ position: { x: 100, y: 10 } });
  await expect(timeline.locator('.mainItem.future')).toHaveCount(0);
  await expect(timeline.locator('.mainItem.past')).not.toHaveCount(0);
});

test('graphics are saved as pictures', async ({ page }) => {
  await open(page, 'subjects');
  // An empty picture of that size weighs less.
  for (const id of ['network', 'cloud', 'concepts'])
    expect(await savedPicture(page, `${id}_graphic`)).toBeGreaterThan(60_000);
});

test('on paper each graphic shrinks whole, and the page is as long as it needs', async ({ page }) => {
  await open(page, 'subjects');
  await expect(page.locator('.tree-map')).toBeVisible();
  // Emulating print media changes the styles but fires no print event, so the event is dispatched
  // by hand, before the styles and the width change.
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await page.emulateMedia({ media: 'print' });
  await page.setViewportSize({ width: 680, height: 800 });
  await expect(page.getByRole('banner')).toBeHidden();
  const { x, width } = (await page.locator('.tree-map').boundingBox())!;
  expect(x + width).toBeLessThan(680);
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(3000);
});

test('in an analysis the concept graph leads to the documents of what is selected', async ({ page }) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/index.php?mod=nlyz');
  await page.getByLabel('Kind of chart').selectOption('flare');
  const concepts = page.locator('.concept-graph');
  await concepts.getByRole('button', { name: 'Union' }).click();
  await expect(page.getByText('Select at least 1 concept.')).toBeVisible();
  await page.keyboard.press('Escape');
  await concepts.getByLabel('Layout').selectOption('radial');
  await concepts.locator('.chart-table').press('ArrowDown');
  await page.keyboard.press('Enter');
  // Reading the text fails if several entries match, so this also requires that a single concept
  // is pressed.
  const documents = await concepts.locator('.chart-table [aria-pressed="true"]').textContent();
  const [list] = await Promise.all([
    page.waitForEvent('popup'),
    concepts.getByRole('button', { name: 'Documents' }).click(),
  ]);
  await expect(list.getByText(`of ${documents}`).first()).toBeVisible({ timeout: 15_000 });
});
