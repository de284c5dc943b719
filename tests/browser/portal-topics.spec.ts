/*
 * Drives dashboards in a real browser: opening a topic, retrying a widget, leaving an editor,
 * laying out, copying and publishing, and confirming by keyboard. Each test calls openPortal
 * before it touches the page, with a role and often an address to start at. Some tests keep what
 * it returns and expect an empty array at the end. The locators are evaluated anew at each use, so
 * they follow widgets that move between columns, whereas drag works with positions measured once.
 */
import { expect, test, type Locator, type Page } from './fixtures';
import { openPortal } from './open-portal';

const columnOf = (page: Page, index: number) => page.locator(`#dashboard-sortable-col-${index}`);
const titlesOf = (column: Locator) => column.locator('.widget-title');
/**
 * The exact name keeps a longer heading from matching. Several widgets can still share one
 * heading, so a caller that may meet copies has to add first().
 */
const widgetOf = (page: Page, name: string) =>
  page.locator('.widget', { has: page.getByRole('heading', { name, exact: true }) });

/** Drags by the mouse, as slowly as a hand. */
async function drag(page: Page, from: Locator, to: Locator, key?: string): Promise<void> {
  // boundingBox gives null for an element that isn't visible, so both ends must be showing before
  // the call. Both are measured before the button goes down: a target that shifts during the drag
  // isn't followed.
  const [start, end] = [(await from.boundingBox())!, (await to.boundingBox())!];
  await page.mouse.move(start.x + 60, start.y + 14);
  await page.mouse.down();
  // A short move with the button held comes before the long one. For a box at (100, 200) the press
  // lands at (160, 214) and this move ends at (140, 230).
  await page.mouse.move(start.x + 40, start.y + 30, { steps: 5 });
  // Ends 12 pixels below the target's upper edge, which is why a widget dropped on a column is
  // expected to come first in it.
  await page.mouse.move(end.x + 60, end.y + 12, { steps: 15 });
  await page.waitForTimeout(200);
  // The key goes down only over the target and stays down through the release, so the drop itself
  // carries the modifier.
  if (key) await page.keyboard.down(key);
  await page.mouse.up();
  if (key) await page.keyboard.up(key);
}

async function choose(page: Page, action: string): Promise<void> {
  // Limited to the dashboard's own actions, because widgets have a button named "Actions" as well.
  await page.locator('.dashboard-viewer__actions').getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menu').getByText(action).click();
}

test('a reader opens a topic from its card, and the documents behind a figure', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', '#groups/1');
  await page.getByRole('link', { name: 'Green hydrogen' }).click();
  await expect(page).toHaveURL(/#groups\/1\/dashboards\/3$/);
  await expect(widgetOf(page, 'About this page')).toContainText('questions and corrections are welcome');
  const chart = widgetOf(page, 'Most cited companies');
  await expect(chart.locator('canvas')).toBeVisible();
  // Checked after the canvas shows, so that the absence of grips is that of a drawn topic and not
  // of an empty page.
  await expect(page.locator('.widget__grip')).toHaveCount(0);
  await chart.locator('.chart-table').focus();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/#doc-list/);
  await page.goBack();
  await expect(page).toHaveURL(/#groups\/1\/dashboards\/3$/);
  await expect(widgetOf(page, 'Key dates')).toBeVisible();
  expect(complaints).toEqual([]);
});

test('a widget whose content can’t be computed says so, and the others show theirs', async ({ page }) => {
  await openPortal(page, 'reader');
  // The first widget's address is read from the server, so that the fault strikes exactly one
  // widget of this dashboard. It has to be ordered before the dashboard is opened.
  const answer = await page.request.get('/rest/dashboards/7?with_widgets=true');
  const { widgets } = (await answer.json()) as { widgets: { '@id': string }[] };
  // With times at 1 only the first request fails, and the one that "Try again" sends can succeed,
  // as the last expectations need.
  const fault = { method: 'GET', path: `${widgets[0]!['@id']}\\?`, status: 500, times: 1 };
  await page.request.post('/test/faults', { data: fault });
  await page.goto('/m/#dashboards/7');
  const failed = page.locator('.widget', { hasText: 'This content couldn’t be loaded.' });
  await expect(failed).toHaveCount(1);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await failed.getByRole('button', { name: 'Try again' }).click();
  await expect(failed).toHaveCount(0);
  await expect(page.locator('.widget[aria-busy="true"]')).toHaveCount(0);
});

test('back passes over an editor that is done with', async ({ page }) => {
  await openPortal(page, 'admin', '#groups/1');
  await page.getByRole('link', { name: 'Green hydrogen' }).click();
  // Both rounds start from the topic and return to it. The single step back after the loop must
  // then reach the group, so neither round may leave its editor in the history.
  for (const button of ['Cancel', 'Save']) {
    await choose(page, 'Edit');
    await expect(page).toHaveURL(/\/edit\//);
    // Drops whatever the page held in memory, so the way back after saving has to outlast a
    // reload.
    if (button === 'Save') await page.reload();
    await page.getByRole('button', { name: button, exact: true }).click();
    await expect(page).toHaveURL(/#groups\/1\/dashboards\/3$/);
  }
  await page.goBack();
  await expect(page).toHaveURL(/#groups\/1$/);

  await page.goto('/m/?#mybaskets/newsletters/1');
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await page.getByRole('button', { name: 'Cancel', exact: true }).click();
  await expect(page).toHaveURL(/#mybaskets\/newsletters\/1$/);

  // Who has come from nowhere sees what he has edited.
  await page.goto('/m/?#edit/companies/41');
  await page.getByRole('button', { name: 'Cancel', exact: true }).click();
  await expect(page).toHaveURL(/#companies\/41$/);
});

test('an editor lays out his topic by mouse and keyboard, and finds it so again', async ({ page }) => {
  test.slow();
  const complaints = await openPortal(page, 'admin', '#dashboards/8');
  const [left, right] = [columnOf(page, 0), columnOf(page, 1)];
  // Widgets that are still loading could change their height and move the places that drag
  // measures only once.
  await expect(page.locator('.widget[aria-busy="true"]')).toHaveCount(0);
  await choose(page, 'Add a widget');
  const entry = page.locator('.widget-definition', { hasText: 'Latest documents' });
  await drag(page, entry, right);
  await expect(titlesOf(right).first()).toHaveText('Latest documents');
  await page.getByRole('button', { name: 'Close' }).click();

  const grip = right.getByRole('button', { name: /Move .+: Latest documents/ });
  await grip.press('ArrowLeft');
  await expect(titlesOf(left).first()).toHaveText('Latest documents');
  // Sent to the page and not to the grip: that locator looks in the right column, which the widget
  // has just left. The key works only if the focus has travelled along with the widget.
  await page.keyboard.press('ArrowDown');
  await expect(titlesOf(left).nth(1)).toHaveText('Latest documents');
  // "Latest documents" now stands second on the left, so this takes the widget above it and leaves
  // "Latest documents" at the top, as the check of the layout expects.
  await drag(page, left.locator('.widget__header').first(), right);
  const moved = await titlesOf(right).first().textContent();
  const layout = [await titlesOf(left).allTextContents(), await titlesOf(right).allTextContents()];
  expect(layout[0]![0]).toBe('Latest documents');
  await page.reload();
  // allTextContents doesn't wait, so this expectation holds the comparison back until the reloaded
  // column is filled.
  await expect(titlesOf(right).first()).toHaveText(moved!);
  expect([await titlesOf(left).allTextContents(), await titlesOf(right).allTextContents()]).toEqual(layout);

  await choose(page, 'Change the layout');
  await page.getByRole('button', { name: '1 column' }).click();
  await expect(right).toHaveCount(0);
  // No widget may be lost with its column: titles of 3 on the left and 2 on the right must make 5
  // in the one that remains.
  await expect(titlesOf(left)).toHaveCount(layout.flat().length);
  expect(complaints).toEqual([]);
});

test('an administrator copies a widget to another topic, and publishes a topic in a group', async ({
  page,
}) => {
  test.slow();
  const complaints = await openPortal(page, 'admin', '#dashboards/9');
  await page.getByTitle('Configure the portal').click();
  const sidebar = page.locator('.explorer-sidebar');
  await sidebar.getByRole('searchbox').fill('Sports equipment');
  await sidebar.locator('.mdc-select').click();
  await page.getByRole('menu').getByText('All', { exact: true }).click();
  const topic = sidebar.locator('.dashboard-sidebar-item', { hasText: 'Sports equipment' }).first();
  const widget = page.locator('.widget').first();
  const name = (await widget.locator('.widget-title').textContent())!;
  // Taken before the drag, because holding Control must copy the widget and leave this topic as it
  // was.
  const before = await page.locator('.widget-title').allTextContents();
  await drag(page, widget.locator('.widget__header'), topic, 'Control');
  await expect(page.getByText('The widget was copied to “Sports equipment”.')).toBeVisible();
  expect(await page.locator('.widget-title').allTextContents()).toEqual(before);
  await topic.click();
  await expect(page).toHaveURL(/#dashboards\/\d+$/);
  await expect(widgetOf(page, name).first()).toBeVisible();

  await page.goto('/m/#groups/2');
  const group = page.locator('.explorer-group');
  await expect(group).toBeVisible();
  await drag(page, topic, group);
  await expect(group.getByRole('link', { name: 'Sports equipment' })).toBeVisible();
  expect(complaints).toEqual([]);
});

test('Enter confirms what a menu has asked about, and doesn’t open the menu again', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#dashboards/3');
  const menu = widgetOf(page, 'Key dates').getByRole('button', { name: 'Actions' });
  await menu.press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
  // Ordered just before the confirmation. A refused deletion leaves the widget in place, so its
  // button is still there to take the focus back.
  await fail({ path: '/rest/widgets', method: 'DELETE', status: 422 });
  // One press is a key going down and up. If the dialog closes in between, the focus is on the
  // menu's button again, and the rest of the same press could open the menu.
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(page.getByRole('alert')).toHaveText('This failure was ordered.');
  await expect(menu).toBeFocused();
  await expect(page.getByRole('menuitem')).toHaveCount(0);
});
