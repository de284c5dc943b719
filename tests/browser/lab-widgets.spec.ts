/*
 * Works through the analysis widgets, first on a classic page and then in the portal. The same
 * helpers serve both: a box is found by its title, configured through its menu, and its concepts
 * are picked in a second dialog above the first. Several waits are there because one dialog or
 * answer has to be done with before the next step can find its button. Faults are set in the
 * middle of a journey, to show that a widget recovers from a failed request.
 */
import { expect, mainButton, test, type Page } from './fixtures';

async function open(page: Page, address: string) {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto(address);
}

/**
 * Either class will do, so the helpers find a box on both kinds of page. The name must occur in a
 * single box, or actions on it would be refused as ambiguous.
 */
const boxOf = (page: Page, name: string) => page.locator('.MySpaceBox, .widget', { hasText: name });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function configure(page: Page, name: string) {
  await boxOf(page, name).getByRole('button', { name: 'Actions' }).press('Enter');
  await page.getByRole('menu').getByText('Configure').click();
  await expect(page.getByRole('menu')).toHaveCount(0);
}

async function pickConcept(page: Page) {
  // Waits for the choices to be loaded before the picker opens. Attached is asked for and not
  // visible, since the groups of a closed select are not drawn.
  await expect(page.locator('#crit_n_crit optgroup').first()).toBeAttached();
  await page.locator('#n_crit_selected').click();
  const picker = page.getByRole('dialog', { name: 'Choose concepts' });
  await picker.getByRole('checkbox').last().check();
  await picker.getByRole('button').last().click();
  await expect(page.locator('#n_crit_ids')).toHaveText('Values chosen: 1');
}

test('an analyst configures a viewer and has it recomputed, then compares buzzes', async ({ page, fail }) => {
  await open(page, '/index.php?mod=share&my=16');
  const viewer = boxOf(page, 'An analysis');
  await expect(viewer.locator('.tagItem').first()).toBeVisible();
  await configure(page, 'An analysis');
  await pickConcept(page);
  await page.getByLabel('Analysis', { exact: true }).selectOption({ label: 'The news of the quarter' });
  // Another analysis has other values, so the concept picked just before must be gone. That is why
  // the save further down is refused until new ones are chosen.
  await expect(page.locator('#n_crit_ids')).toBeEmpty();
  await page.getByLabel('What it counts by').selectOption('source');
  await page.getByLabel('Projected on').selectOption('date_article,week');
  await expect(page.getByLabel('Kind of chart')).toHaveValue('Bar');
  await mainButton(page).click();
  await expect(page.getByRole('alert')).toContainText('Choose the values to project.');
  await page.locator('#n_crit_selected').click();
  for (const row of [0, 1]) await page.locator('.checkBoxMeta').nth(row).check();
  // This press confirms the picker, and the count of 2 shows that its values have arrived. The
  // next press of the main button, after the kind of chart is set, saves the widget.
  await mainButton(page).click();
  await expect(page.locator('#n_crit_ids')).toHaveText('Values chosen: 2');
  await page.getByLabel('Kind of chart').selectOption('colormap');
  await mainButton(page).click();
  await expect(viewer).toContainText('The news of the quarter');
  await expect(viewer.locator('table.graphic-picture')).toBeVisible();

  await viewer.getByRole('button', { name: 'Recompute the analysis' }).press('Enter');
  await mainButton(page).click();
  await expect(viewer).toContainText('Reading the documents');
  // Set only once the widget says that it is reading, so the fault meets a request made during the
  // computation and not the one that starts it. The widget has to get over it and show its table
  // within 20 seconds.
  await fail({ path: '^/mod\\.php', status: 500 });
  await expect(viewer).not.toContainText('Reading the documents', { timeout: 20_000 });
  await expect(viewer.locator('table.graphic-picture')).toBeVisible();

  const buzz = boxOf(page, 'What is buzzing');
  await configure(page, 'What is buzzing');
  await page.getByLabel('Show their spread').check();
  await mainButton(page).click();
  await expect(buzz.getByRole('tab', { name: 'Spread' })).toBeVisible();
  await expect(buzz.getByRole('tab', { name: 'Statistics' })).toHaveAttribute('aria-selected', 'true');
  await buzz.getByRole('tab', { name: 'Buzzes' }).click();
  const names = await buzz.locator('.tagItem').allTextContents();
  // The first buzz is chosen from the start, so pressing the third adds to it: the title joins
  // names 0 and 2 and leaves out name 1.
  await buzz.locator('.tagItem').nth(2).click();
  await expect(buzz.locator('.MyCustomDataTitle')).toHaveText(`${names[0]}, ${names[2]}`);
  await buzz.getByRole('tab', { name: 'Spread' }).click();
  // The event is sent straight to the dot, because a real pointer would hit whichever dot lies on
  // top. Hovering shows the documents in a tooltip, while a click puts them into the detail.
  await buzz.locator('.dot').first().dispatchEvent('mouseover');
  await expect(buzz.locator('.graphic-tooltip .lab-document').first()).toBeVisible();
  await buzz.locator('.dot').first().dispatchEvent('click');
  await expect(buzz.locator('.lab-detail .lab-document').first()).toBeVisible();
  await buzz.getByRole('tab', { name: 'Buzzes' }).click();
  await buzz.locator('.tag-cloud__information').nth(1).click();
  await expect(buzz.locator('.buzz-alignment')).toContainText(names[1]!);
});

test('in the portal a viewer leads to its documents, and posts, topics and sources are explored', async ({
  page,
  fail,
}) => {
  await open(page, '/m/#dashboards/16');
  const viewer = boxOf(page, 'An analysis');
  await expect(viewer.locator('.tagItem').first()).toBeVisible();
  await configure(page, 'An analysis');
  await pickConcept(page);
  await page.getByLabel('Kind of chart').selectOption('list');
  await mainButton(page).click();
  await expect(viewer.locator('.nlyz-viewer__list li')).toHaveCount(1);
  // The wait has to start before the click, or a quick answer would be missed.
  const listed = page.waitForResponse(/doclist/);
  await viewer.locator('.nlyz-viewer__list a').click();
  expect((await listed).ok()).toBe(true);
  await expect(page).toHaveURL(/doc-list/);
  await expect(page.locator('#sub-app')).toHaveCount(0);

  await page.goto('/m/#dashboards/17');
  const geo = boxOf(page, 'Posts on the map');
  await geo.getByRole('button', { name: 'Next page' }).press('Enter');
  // With five posts to a page, the second one shows 6 to 10. The button must keep the focus when
  // the list is drawn anew, so that someone using the keyboard can go on.
  await expect(geo.locator('.lab-list__header')).toContainText('results 6-10');
  await expect(geo.getByRole('button', { name: 'Next page' })).toBeFocused();
  await geo.getByRole('slider').press('Home');
  await expect(geo.locator('.lab-document.filtered')).toHaveCount(5);
  await geo.getByLabel('Search for').fill('Oslo');
  // Set before Enter, so that the search itself fails. Try again must repeat it with the word that
  // was typed, as the description then names Oslo.
  await fail({ path: '^/ajax', status: 500 });
  await page.keyboard.press('Enter');
  await geo.getByRole('button', { name: 'Try again' }).click();
  await expect(geo.locator('.geotw_desc')).toContainText('Search for: Oslo');
  await expect(geo.locator('.leaflet-container')).toBeVisible();
  await button(page, 'Oslo').first().click();
  await expect(geo.locator('.geotw-map .lab-document').first()).toContainText('Oslo');

  const posts = boxOf(page, 'Who posts what');
  await posts.scrollIntoViewIfNeeded();
  await expect(posts.locator('.force-graph')).toBeVisible();
  await posts.getByRole('tab', { name: 'Posts' }).click();
  await button(page, 'Show in the network').first().click();
  await expect(posts.locator('.f_label_sel')).toContainText('@');

  await page.goto('/m/#dashboards/24');
  const topics = boxOf(page, 'Topics of the news');
  await topics.getByRole('button', { name: /^Fraud detection/ }).click();
  await topics.locator('[id^="subtopic_"]').first().click();
  await expect(topics.getByText('Fraud detection ›')).toBeVisible();
  const sources = boxOf(page, 'Who leads, who follows');
  await sources.scrollIntoViewIfNeeded();
  await expect(sources.locator('.force-graph')).toBeVisible();
  await sources.getByRole('tab', { name: 'Press' }).click();
  await button(page, 'Show in the network').first().click();
  await expect(sources.locator('.force-graph')).toBeVisible();
});
