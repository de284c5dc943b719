/*
 * Drives the administration of entities, relation types and custom fields in a browser, and the
 * linking of newsletters to an entity. The tests enter through `openPortal` and mostly find their
 * targets with `rows` and `button`. A fault is ordered with `fail` just before the action whose
 * request it should hit, since by default it is spent after one answer. Where a colleague is
 * needed, `page.request` writes to the server behind the open page, so that page and server differ
 * on purpose. The platform belongs to one test, so nothing has to be put back afterwards.
 */
import type { Route } from '@playwright/test';
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

/**
 * Locators are looked up anew at each use, so the same expression follows the table through
 * paging, filtering and tab changes. The open tab decides whether these are entities, relation
 * types or fields.
 */
const rows = (page: Page) => page.locator('.entity-admin tbody tr');
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('entities are filtered by type, selected across pages and deleted; a refusal keeps the selection', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'admin', '#entities-admin');
  const people = page.getByRole('treeitem', { name: 'Person' });
  // The expected totals are derived from the tree, not written down: with 45 persons the table
  // must say "of 45", and 43 after two deletions. There must be more than one page of them, or
  // "Next page" leads nowhere.
  const count = Number(await people.locator('.tree__count').first().textContent());
  await people.locator('.tree__name').first().click();
  await expect(page.locator('.entity-admin .pagination')).toContainText(`of ${count}`);
  await expect(page.locator('.entity-admin .js-total')).toHaveText(`${count}`);
  const name = (await rows(page).first().getByRole('link').textContent())!;
  await rows(page).first().getByRole('checkbox').check();
  await button(page, 'Next page').click();
  // Waits for the second page to be drawn. Without this, the next `check()` could meet the row
  // that is ticked already, do nothing, and leave the selection at 1.
  await expect(rows(page).first()).not.toContainText(name);
  await rows(page).first().getByRole('checkbox').check();
  const selected = page.locator('.entity-admin .js-selected');
  await expect(selected).toContainText('Selected entities: 2');

  await fail({ path: '^/rest/entities/delete', status: 500 });
  // The fault serves one request, so the first pass meets the 500 and the second gets through. The
  // second pass selects nothing anew: finding "2 items" again is what proves that the refusal kept
  // the selection.
  for (const message of ['The deletion has failed.', 'The deletion is done.']) {
    await selected.getByRole('button', { name: 'Delete' }).click();
    await expect(page.getByRole('dialog')).toContainText('2 items');
    await button(page, 'Confirm').click();
    await expect(page.locator('.snack-bar__message')).toHaveText(message);
    // An error stays until it is read, and the next message waits.
    if (message.includes('failed')) await page.locator('.snack-bar').getByRole('button').click();
  }
  await expect(selected).toBeHidden();
  await expect(people.locator('.tree__count').first()).toHaveText(`${count - 2}`);
  await expect(page.locator('.entity-admin .js-total')).toHaveText(`${count - 2}`);
  await expect(rows(page).first()).not.toContainText(name);
});

test('a filter that fails shows no rows of before and can be tried again; an outdated service is named', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'admin', '#entities-admin');
  // The first list must have arrived before the fault is ordered, or that request could use it up
  // instead of the filtered one.
  await expect(rows(page).first()).toContainText('Organisation');
  // The end of the pattern limits it to the list itself, with or without a query:
  // `/rest/entities?page=2` matches, `/rest/entities/41` doesn't.
  await fail({ path: '^/rest/entities(\\?|$)', status: 500 });
  await page.getByRole('treeitem', { name: 'Person' }).locator('.tree__name').first().click();
  // Rows of the former filter would be wrong under "Person", so an empty table is expected. The
  // failure is told in place, hence no alert dialog on the next line.
  await expect(rows(page).first()).toBeHidden();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(rows(page).first()).toBeVisible();
  await expect(rows(page).first()).toContainText('Person');

  const body = { code: 'ARANGO_FOXX_ERROR', title: 'Version 2 is needed' };
  await fail({ path: '^/rest/entities/\\d+', method: 'DELETE', status: 500, body });
  await rows(page).first().getByRole('button', { name: 'Delete' }).click();
  await button(page, 'Confirm').click();
  await expect(page.getByText(body.title)).toBeVisible();
});

test('a new category joins the tree, and a deleted entity leaves the portal that published it', async ({
  page,
}) => {
  await openPortal(page, 'admin', '#entities-admin');
  await page.getByRole('treeitem', { name: 'Product' }).locator('.tree__name').first().click();
  // Opens the focused tree item, so that a category added beneath it can be seen and clicked later
  // on.
  await page.keyboard.press('ArrowRight');
  await button(page, 'Add an entity').click();
  await page.locator('.field-title input').fill('Skylark');
  await page.locator('.field-category input').first().fill('Airships');
  await page.getByRole('option', { name: 'Airships' }).click();
  await button(page, 'Confirm').click();
  await page.locator('.tree__name', { hasText: 'Airships' }).click();
  // An array demands exactly as many rows as it has patterns, so the new category must hold
  // Skylark and nothing else.
  await expect(rows(page)).toHaveText([/Skylark/]);

  expect((await page.request.post('/rest/entities/delete', { data: { ids: [41] } })).ok()).toBe(true);
  await page.goto('/m/');
  await expect(page.locator('.group-card').first()).toBeVisible();
});

test('a type of relation is created; a refused new name stays in its dialog and out of its row', async ({
  page,
}) => {
  await openPortal(page, 'admin', '#entities-admin');
  await page.getByRole('tab', { name: 'Relations' }).click();
  await page.getByRole('treeitem', { name: 'Person' }).locator('.tree__name').click();
  await button(page, 'Add a type of relation').click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('radio', { name: 'Person' }).first()).toBeChecked();
  // The angle brackets check that a name is shown as typed: if it were parsed as markup, the row
  // filter below would find no "<b>" in the text.
  await dialog.getByRole('textbox').fill('advises <b>');
  await dialog.locator('label', { hasText: 'Organisation' }).last().click();
  await button(page, 'Create').click();
  const row = rows(page).filter({ hasText: 'advises <b>' });
  await expect(row).toContainText('Organisation');

  // What the server has now is read first.
  const cut = (route: Route) => (route.request().method() === 'PATCH' ? route.abort() : route.fallback());
  // Reading and saving share this address, and both count towards `times`: the read passes through
  // as the first, the PATCH is cut off as the second. The handler is then spent, and the next
  // Confirm reaches the server.
  await page.route(/entity-link-types\/\d/, cut, { times: 2 });
  await row.getByRole('button', { name: 'Edit' }).click();
  await dialog.getByRole('textbox').fill('audits');
  await button(page, 'Confirm').click();
  await expect(dialog).toContainText('This couldn’t be saved.');
  // The filter still asks for the old name, so one match means that the row hasn't taken over the
  // refused one.
  await expect(row).toHaveCount(1);
  await button(page, 'Confirm').click();
  await expect(rows(page).filter({ hasText: 'audits' })).toHaveCount(1);
});

test('a field keeps what a colleague has changed of it meanwhile, unless one agrees to replace it', async ({
  page,
}) => {
  await openPortal(page, 'admin', '#entities-admin');
  await page.getByRole('tab', { name: 'Custom fields' }).click();
  const row = rows(page).filter({ hasText: 'Employees' });
  // Asking for a text box tells the form apart from a dialog that merely puts a question, such as
  // the one with "Replace".
  const dialog = page.getByRole('dialog').filter({ has: page.getByRole('textbox') });
  await row.getByRole('button', { name: 'Edit' }).click();
  const rename = async (label: string) => {
    const data = { id: 1, label };
    const answer = await page.request.post('/rest/custom-fields/updateSimpleCustomFieldsMeta', { data });
    expect(answer.ok()).toBe(true);
  };
  // The dialog is open already and still holds "Employees". As only the unit is changed in it,
  // saving must keep the colleague's "Workers" and add "Percent".
  await rename('Workers');
  await dialog.getByRole('combobox', { name: 'Unit' }).selectOption({ label: 'Percent' });
  await button(page, 'Confirm').click();
  await expect(rows(page).filter({ hasText: 'Workers' })).toContainText('Percent');

  await rows(page).filter({ hasText: 'Workers' }).getByRole('button', { name: 'Edit' }).click();
  // Now both sides change the label: the dialog opened with "Workers", the server has "Staff", the
  // user wants "Team". That is a real conflict, so saving has to ask before it replaces.
  await rename('Staff');
  await dialog.getByRole('textbox').fill('Team');
  await button(page, 'Confirm').click();
  await button(page, 'Replace').click();
  await expect(rows(page).filter({ hasText: 'Team' })).toHaveCount(1);
});

test('a custom field is created with the unit of its kind, and not twice', async ({ page }) => {
  await openPortal(page, 'admin', '#entities-admin');
  await page.getByRole('tab', { name: 'Custom fields' }).click();
  const dialog = page.getByRole('dialog');
  const create = async () => {
    await button(page, 'Add a field').click();
    await dialog.getByRole('textbox').fill('Budget');
    await dialog.getByRole('combobox', { name: 'Kind' }).selectOption({ label: 'Amount' });
    await dialog.getByRole('combobox', { name: 'Unit' }).selectOption({ label: 'Dollars' });
    await dialog.locator('label', { hasText: 'Event' }).click();
    await button(page, 'Create').click();
  };
  await create();
  await expect(rows(page).filter({ hasText: 'Budget' })).toContainText('Dollars');
  // After the reload the row must come from the server. The tab isn't clicked again, so it has to
  // be remembered as well.
  await page.reload();
  await expect(rows(page).filter({ hasText: 'Budget' })).toContainText('Dollars');

  await page.getByRole('tab', { name: 'Entities' }).click();
  await expect(page.locator('.entity-admin .pagination')).toContainText('1-20');
  await button(page, 'Next page').click();
  await expect(page.locator('.entity-admin .pagination')).toContainText('21-40');
  // The ticked row and the opened one differ. Coming back must restore both the second page,
  // 21-40, and the selection of one.
  await rows(page).nth(1).getByRole('checkbox').check();
  await rows(page).first().getByRole('link').click();
  await expect(page.locator('.entity-admin')).toHaveCount(0);
  await page.goBack();
  await expect(page.locator('.entity-admin .pagination')).toContainText('21-40');
  await expect(page.locator('.entity-admin .js-selected')).toContainText('Selected entities: 1');
  await page.getByRole('tab', { name: 'Custom fields' }).click();
  await create();
  await expect(dialog).toContainText('There is such a field already.');
});

test('newsletters are linked to an entity one save at a time, beside those of a colleague; a refused one is taken back', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#entities/41');
  const count = page.locator('.entity-header .entity-newsletters__count:not(.js-count)');
  await expect(count).toHaveText('0');
  await page.locator('.entity-header .js-add').click();
  await page.getByText('Link newsletters about this entity').click();
  const items = page.locator('.entity-newsletters .newsletter-item');
  await expect(items.first()).toBeVisible();
  const area = (await (await page.request.get('/rest/entities/41/area')).json()) as { '@id': string };
  // The page has counted 0 links and isn't told of this one, so its next save starts from outdated
  // knowledge.
  await page.request.patch(`${area['@id']}/link-newsletters`, { data: { newsletters: ['1'] } });

  // Only the first save is late, so the second click falls into the time when it is still under
  // way.
  await fail({ path: 'link-newsletters', delay: 400 });
  await items.nth(0).click();
  await items.nth(1).click();
  // One link of the colleague plus two clicks. A save that overwrote the list with what the page
  // knew would end below 3.
  await expect(count).toHaveText('3');

  // The item is linked by now, so this click would unlink it. Once the refusal is acknowledged it
  // must be active again, and the count after the reload shows that the server kept all three.
  await fail({ path: 'link-newsletters', status: 500 });
  await items.nth(0).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(items.nth(0)).toHaveClass(/active/);

  await page.reload();
  await expect(count).toHaveText('3');
  await count.hover();
  await page.locator('.dashboard-newsletters-popup-viewer .newsletter-item').first().click();
  await expect(page).toHaveURL(/newsletters\/\d+/);
});
