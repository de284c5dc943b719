/*
 * Drives the analyses of the platform in a browser with Playwright, from making one out of a
 * search to sharing, recomputing, exporting, printing and deleting it. `workbench` bundles
 * locators and small actions around `#nlyz_content`, and `openAnalysis` adds the way from the list
 * to one analysis. Where a refusal is tested, `fail` is set up just before the step that has to go
 * wrong, and the same step is then repeated to show that the user can recover. Counts read from
 * the first tab serve as the expected values for the lists, popups and exports that are opened
 * from it.
 */
import { readFile } from 'node:fs/promises';
import { expect, mainButton, test, type Page } from './fixtures';

const LIST = '/index.php?mod=nlyz&section=navigate';
/**
 * Accepts either kind of drawing. The spinner is an SVG too, so without the exclusion a chart that
 * is still loading would pass for a drawn one.
 */
const DRAWN = '.graphic :is(canvas, svg:not(.zelk-spinner))';
const COMPUTED = { timeout: 30_000 };

/**
 * Nothing is looked up at this point: Playwright resolves a locator at each use, so a bench can be
 * made before `goto` and stays valid when tabs change or the page is reloaded.
 */
function workbench(page: Page) {
  const front = page.locator('#nlyz_content');
  // Rows of later table bodies are left out, so that `nth(0)` and `nth(1)` are the first two rows
  // of the first body.
  const rows = front.locator('.table_meta tbody:first-of-type tr');
  return {
    front,
    rows,
    view: front.getByRole('tabpanel'),
    // Searches the whole page and not just `front`, because the same helper also presses buttons
    // in dialogs.
    press: (name: string) => page.getByRole('button', { name, exact: true }).click(),
    // The cell must hold a bare number. `Number` turns "12" into 12, but a text such as "12
    // documents" into NaN.
    countIn: async (row: number) => Number(await rows.nth(row).locator('.align-right').textContent()),
    // Hidden tabs may keep a count of their own, hence `:visible`. `parseInt` stops at the first
    // character that is no digit, so "25 documents" would give 25.
    listed: async () => Number.parseInt((await front.locator('.nlyz-count:visible b').textContent())!, 10),
    goHome: () => front.getByRole('tab').first().click(),
    async choose(item: string) {
      await page.locator('.selected .tab-ss-menu').click();
      await page.getByRole('menuitem', { name: item }).click();
    },
  };
}

async function openAnalysis(page: Page) {
  const bench = workbench(page);
  await page.goto(LIST);
  await page.getByRole('button', { name: 'Mobility over a year', exact: true }).click();
  // `countIn` reads a cell once and doesn't retry on its value, so callers get the bench after the
  // first row is there.
  await expect(bench.rows.first()).toBeVisible();
  return bench;
}

test('an analyst makes an analysis of a search, and every figure leads to the documents that it counted', async ({
  page,
}) => {
  // Triples the time limit of this test, which goes through many drawings in one run.
  test.slow();
  const { front, rows, view, press, countIn, listed, goHome } = workbench(page);
  await page.goto('/index.php?mod=srch');
  await page.locator('#req').fill('energy');
  await press('Analyse');
  await expect(page.getByLabel('Documents that hold')).toHaveValue('energy');
  await mainButton(page).click();
  await expect(page.getByText('The analysis needs a name.')).toBeVisible();
  // The ampersand and the tags have to come back literally in the title. Had the name been
  // inserted as HTML, `<i>` would be gone from the text and the assertion would fail.
  await page.getByLabel('Name of the analysis').fill('R&D <i>energy</i>');
  await mainButton(page).click();
  await expect(front.locator('.nlyz_title').first()).toContainText('R&D <i>energy</i>');
  await expect(view.locator(DRAWN).first()).toBeVisible(COMPUTED);

  // Read while the first tab is in front, since the rows are left behind as soon as a link is
  // followed.
  const [one, other] = [await countIn(0), await countIn(1)];
  await rows.first().locator('[data-link]').click();
  expect(await listed()).toBe(one);
  // The table shows at most 25 documents at a time: a count of 40 expects 25 links, a count of 12
  // expects 12.
  await expect(view.locator('.data-table a')).toHaveCount(Math.min(one, 25));
  await goHome();
  // The boxes are checked once and serve both operations, so the selection has to survive the trip
  // to the intersection and back.
  for (const row of [0, 1]) await rows.nth(row).getByRole('checkbox').check();
  await press('Intersection');
  const both = await listed();
  await goHome();
  await press('Union');
  // Documents in both rows are counted once in the union. With 12 and 9 documents of which 4 are
  // shared, 12 + 9 - 4 gives 17.
  expect(await listed()).toBe(one + other - both);

  await goHome();
  await press('Project…');
  await page.locator('#projectionSelector').selectOption('source');
  // The values of the chosen criterion have to be in the dialog before it is confirmed.
  await expect(page.locator('#projectionDialog [name^="source,"]').first()).toBeVisible();
  await mainButton(page).click();
  await view.getByLabel('Kind of chart').selectOption('colormap');
  // Skips cells without a digit, whose text would give no volume to compare with the list.
  const cell = view.locator('.cldata').filter({ hasText: /\d/ }).first();
  const volume = Number(await cell.textContent());
  await cell.click();
  expect(await listed()).toBe(volume);

  await goHome();
  await press('Make a cluster');
  await expect(front.locator('.nlyz-cluster')).toHaveCount(1);
  await press('Cartography…');
  await press('Draw');
  await expect(view.locator(DRAWN).first()).toBeVisible();
  await goHome();
  await press('Network');
  await expect(view.locator(DRAWN).first()).toBeVisible();

  await goHome();
  const name = (await rows.first().locator('[data-link]').textContent())!.trim();
  await view.getByLabel('Cloud', { exact: true }).selectOption('documents');
  // The wait begins before the click, as a popup that opens in between would be missed.
  const opening = page.waitForEvent('popup');
  await view.locator('.tagItem').filter({ hasText: name }).first().click();
  await expect((await opening).getByText(`of ${one}`).first()).toBeVisible();

  await front.getByLabel('Criterion').selectOption('gis');
  await expect(view.locator('.leaflet-container')).toBeVisible();
  await press('Options');
  await view.getByLabel('Heat map').check();
  // The overlay goes away with the bar chart and returns with the map although the box isn't
  // checked again, so the option has to be remembered.
  const heat = view.locator('.gis-map__overlay');
  await expect(heat).toBeAttached();
  await view.getByLabel('Kind of chart').selectOption('Bar');
  await expect(heat).toHaveCount(0);
  await view.getByLabel('Kind of chart').selectOption('Gis');
  await expect(heat).toBeAttached();
  const tabs = await front.getByRole('tab').allTextContents();
  await page.reload();
  // An array compares number, order and text, so a tab that is lost or moved by the reload fails
  // here.
  await expect(front.getByRole('tab')).toHaveText(tabs);
});

test('he shares an analysis, also after a failure', async ({ page, fail }) => {
  await page.goto(LIST);
  const line = page.getByRole('row', { name: 'Mobility over a year' });
  await line.getByRole('button', { name: 'Share the analysis' }).click();
  await page.getByRole('combobox').fill('sandoval');
  await page.getByRole('option', { name: 'Nora Sandoval' }).click();
  // Set up after the colleague was found, so that it meets the sharing itself. The second press
  // then works with the same choice, which shows that the dialog stayed open and kept it.
  await fail({ path: '^/rest/analyze', status: 500 });
  await mainButton(page).click();
  await expect(page.getByText('The analysis couldn’t be shared.')).toBeVisible();
  await mainButton(page).click();
  await expect(line).toContainText('Nora Sandoval');
});

test('he recomputes an analysis', async ({ page }) => {
  const { front, choose } = await openAnalysis(page);
  // A busy machine shows it for a moment only.
  const progress = front.locator('.workProgressNLYZ').waitFor();
  await choose('Recompute');
  await progress;
  await expect(front.locator('#innerTabsNlyz4')).toBeVisible(COMPUTED);
});

test('he exports an analysis as figures and as a text, also after a refusal, and prints it', async ({
  page,
  fail,
}) => {
  const { front, rows, press, countIn } = await openAnalysis(page);
  await front.getByLabel('Criterion').selectOption('source');
  // Without this wait the name and count below could be taken from the rows of the former
  // criterion.
  await expect(rows.first().locator('[name^="source,"]')).toBeVisible();
  const [source, count] = [
    (await rows.first().locator('[data-link]').textContent())!.trim(),
    await countIn(0),
  ];
  await fail({ path: '^/mod.php', method: 'POST', status: 403 });
  await press('Export as CSV');
  await mainButton(page).click();
  const saving = page.waitForEvent('download');
  await press('Export as CSV');
  expect(await readFile(await (await saving).path(), 'utf8')).toContain(`"${source}","${count}"`);

  await expect(front.locator(DRAWN).first()).toBeVisible();
  await fail({ path: 'word=1', status: 403 });
  await press('Export to Word');
  await mainButton(page).click();
  // Listens on the context and not on the page, so the response is also caught when it belongs to
  // another tab.
  const exporting = page.context().waitForEvent('response', (response) => response.url().includes('word=1'));
  await press('Export to Word');
  // Fetches the same address once more to read the text. The `s` flag lets `.*` run across line
  // breaks between the heading and the image.
  expect(await (await page.request.get((await exporting).url())).text()).toMatch(/a year · Sources.*<img/s);
  await press('Print');
  const paper = front.frameLocator('#printFrame');
  await expect(paper.locator('h1')).toHaveText('Mobility over a year · Sources');
  // Content of a print frame need not be visible on screen, so being attached is enough.
  await expect(paper.locator(DRAWN).first()).toBeAttached();
});

test('he puts an analysis on a topic, and deletes it', async ({ page }) => {
  const { front, press, choose } = await openAnalysis(page);
  await press('Put on a topic');
  await mainButton(page).click();
  const opening = page.waitForEvent('popup');
  await page.locator('.labelDialogInform a').click();
  const portal = await opening;
  const widget = portal.locator('[data-id]').filter({ hasText: 'Mobility over a year' }).last();
  await expect(widget.locator('.chart-content :is(canvas, svg)').first()).toBeVisible();
  await portal.close();
  await page.keyboard.press('Escape');

  await choose('Delete');
  // `choose` picked the item of the tab's menu; this is the button that confirms it.
  await press('Delete');
  await expect(page.getByRole('tab', { name: 'Mobility over a year' })).toHaveCount(0);
  await expect(front.getByRole('heading', { level: 1 })).toContainText('Energy');
});

test('the buttons of the list act on the checked analyses', async ({ page, fail }) => {
  const { front, press } = workbench(page);
  const line = (name: string) => page.getByRole('row', { name });
  const act = (key: string) => page.locator(`#menu_item_${key}`).click();
  await page.goto(LIST);
  for (const name of ['Mobility', 'French press']) await line(name).getByRole('checkbox').check();
  // Two analyses are checked, which a refresh turns down with a notice. The boxes stay checked
  // after Escape, and `load` builds on that.
  await act('refresh');
  await expect(page.locator('.labelDialogInform')).toContainText('one');
  await page.keyboard.press('Escape');
  await act('load');
  await expect(page.locator('.tab-ss-menu')).toHaveCount(4);

  await page.goto(LIST);
  await line('quarter').getByRole('checkbox').check();
  await act('refresh');
  await expect(front.getByRole('heading', { level: 1 })).toContainText('quarter');

  await page.goto(LIST);
  for (const name of ['Mobility', 'Energy: who']) await line(name).getByRole('checkbox').check();
  await act('delete');
  await fail({ path: 'saction=delete', status: 500 });
  await press('Delete');
  await expect(page.locator('.dialog-problem')).toBeVisible();
  await press('Delete');
  await expect(page.getByText('3 in all')).toBeVisible();
});

test('values that come while another view shows the same analysis leave each view its chart', async ({
  page,
  fail,
}) => {
  await page.goto('/index.php?mod=nlyz');
  // Bound to `.active_context`, so the same locator means the chart of whichever view is in front.
  const chart = page.locator('.active_context').locator(DRAWN).first();
  await expect(chart).toBeVisible();
  await page.getByRole('button', { name: 'Open another view' }).click();
  await expect(chart).toBeVisible();
  await page.getByRole('tab', { name: 'Main view' }).click();
  // Holds the answer back long enough for View 2 to be in front when the values for the main view
  // arrive.
  await fail({ path: '^/ajax.php', delay: 1500 });
  const changed = page.waitForResponse(/ajax.php/);
  await page.locator('.active_context').getByLabel('Criterion').selectOption('Sections');
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(chart).toBeVisible();
  await changed;
  // A request without a body gives null for `postData`, which the empty string makes fit for the
  // pattern.
  await page.waitForResponse((answer) => /action=home/.test(answer.request().postData() ?? ''));
  // An unchanged chart gives no event to wait for, so the page gets a moment to handle the answer
  // before both views are looked at.
  await page.waitForTimeout(500);
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(chart).toBeVisible();
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(chart).toBeVisible();
});
