/*
 * Drives hashtags and the classic search through the browser. The first test is one long chain: a
 * group is made, hashtags are moved into it, merged, renamed and deleted, and the steps work on
 * what earlier ones left behind, so none can be moved or dropped alone. The numbers in brackets
 * beside the groups show the state reached. Signing in goes through page.request, whose cookies
 * the browser context shares, so it comes before the first goto. The shorter tests cover history,
 * hashtags chosen in the search form, and a result list that must be fresh after Back.
 */
import { expect, test } from './fixtures';

test('an administrator adds hashtags, selects them across pages, groups, merges and deletes them', async ({
  page,
  fail,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const sideItem = (name: string) => page.locator('.sideToolbar .listItem', { hasText: name });
  const box = (name: string) => page.getByRole('checkbox', { name: `Select #${name}`, exact: true });
  const rows = page.locator('.admin-hashtags tbody tr');
  const dialog = page.getByRole('dialog');
  // One document per page is enough, since the total alone is read. The value must be encoded: a
  // bare # would start the fragment of the address, and the query would lose its hashtag.
  const documentsOf = async (value: string) => {
    const answer = await page.request.get(
      `/rest/capitalized-documents?perPage=1&q=${encodeURIComponent(value)}`,
    );
    return ((await answer.json()) as { 'hydra:totalItems': number })['hydra:totalItems'];
  };
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/index.php?mod=hashtag');

  await button('Add a group').click();
  await dialog.getByLabel('Name').fill('Deals');
  await page.keyboard.press('Enter');
  await expect(sideItem('Deals')).toContainText('(0)');
  await expect(rows.first()).toContainText('acquisition');

  await box('acquisition').check();
  await expect(button('Merge')).toBeDisabled();
  await page.getByRole('button', { name: 'Next page' }).click();
  await expect(box('acquisition')).toHaveCount(0);
  await page.getByRole('searchbox').fill('tender');
  await page.keyboard.press('Enter');
  await box('tender').check();
  await expect(page.locator('.admin-hashtags__chips .chip')).toHaveText(['acquisition', 'tender']);

  // The expectations below fit one failure out of two moves: Deals counts 1, and one chip stays
  // for the hashtag that was refused. Which one that is stays open, so the message is matched for
  // either name. The second try moves the one left over.
  await fail({ path: '^/rest/hashtags/', method: 'PATCH', status: 500 });
  await page.getByLabel('Move to a group').selectOption('Deals');
  await expect(page.getByText(/#(acquisition|tender) couldn’t be moved/)).toBeVisible();
  await expect(sideItem('Deals')).toContainText('(1)');
  await expect(page.locator('.admin-hashtags__chips .chip')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await page.getByLabel('Move to a group').selectOption('Deals');
  // The count is part of the text looked for, so the click waits until the second move has
  // arrived.
  await sideItem('Deals (2)').click();
  await expect(rows).toHaveCount(2);

  await button('Add a hashtag').click();
  for (const [value, message] of [
    ['two words', 'letters, digits'],
    ['Tender', 'exists already'],
  ] as const) {
    await dialog.getByLabel('Hashtag').fill(value);
    await button('Add').click();
    await expect(dialog).toContainText(message);
  }
  await dialog.getByLabel('Hashtag').fill('Échange');
  await button('Add').click();
  await expect(sideItem('Deals')).toContainText('(3)');
  await expect(sideItem('All hashtags')).toContainText('(201)');

  // Counted before the merge, while both names still exist. A document with both hashtags counts
  // once in an OR search, so this total, and not a sum of two counts, is what the kept hashtag
  // must show.
  const tagged = await documentsOf('#acquisition OR #tender');
  await page.getByRole('checkbox', { name: 'Select all rows' }).check();
  await button('Merge').click();
  const merge = dialog.getByRole('button', { name: 'Merge', exact: true });
  await expect(merge).toBeDisabled();
  await dialog.getByText('tender').click();
  await button('Keep #Échange').click();
  await fail({ path: '/merge', status: 500 });
  await merge.click();
  await expect(dialog).toContainText('The hashtags couldn’t be merged.');
  await merge.click();
  await expect(rows).toHaveText([new RegExp(`Échange\\s*Deals\\s*${tagged}`)]);
  expect(await documentsOf('#Échange')).toBe(tagged);

  await button('Rename the group').click();
  await dialog.getByLabel('Name').fill('Takeovers');
  await button('Save').click();
  await expect(page.getByRole('heading', { name: 'Takeovers' })).toBeVisible();
  await rows.getByRole('button').click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await dialog.getByLabel('Hashtag').fill('deal');
  await button('Save').click();
  await expect(rows).toHaveText([/deal\s*Takeovers/]);

  await rows.getByRole('button').click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(dialog).toContainText(/Used in \d+ documents and sources/);
  await button('Delete').click();
  await expect(sideItem('Takeovers')).toContainText('(0)');
  await button('Delete the group').click();
  await button('Delete').click();
  await expect(page.getByRole('heading', { name: 'All hashtags' })).toBeVisible();
  // Of 201 hashtags the merge took two away, which makes 199, and the deletion of the last one
  // leaves 198. Deleting the empty group does not change the count.
  await expect(sideItem('All hashtags')).toContainText('(198)');
  await expect(sideItem('Takeovers')).toHaveCount(0);
});

test('a group of hashtags is a place: Back and a reload lead to it, and Back keeps what is ticked in all groups', async ({
  page,
}) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/index.php?mod=hashtag');
  const title = page.locator('.admin-hashtags .grouped-list__title');
  for (const group of ['Digital', 'Mobility']) {
    await page.locator('.sideToolbar .listItem', { hasText: group }).click();
    // The title is awaited before the tick, or the box could still belong to the list shown
    // before. After the loop the history holds all hashtags, Digital and Mobility, in this order.
    await expect(title).toHaveText(group);
    await page.locator('.admin-hashtags tbody').getByRole('checkbox').first().check();
  }
  await page.goBack();
  await expect(title).toHaveText('Digital');
  await expect(page.locator('.admin-hashtags__chips .chip')).toHaveCount(2);
  await expect(page.locator('.admin-hashtags tbody').getByRole('checkbox', { checked: true })).toHaveCount(1);
  // A reload adds no entry to the history, so the next step back leads from Digital to all
  // hashtags.
  await page.reload();
  await expect(title).toHaveText('Digital');
  await page.goBack();
  await expect(title).toHaveText('All hashtags');
});

test('the classic search finds documents by the hashtags that are chosen in its form', async ({ page }) => {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/index.php?mod=srch');
  // An analysis would hold all documents without it.
  await page.getByRole('combobox', { name: 'Search hashtags' }).fill('agrivoltt');
  await page.getByRole('button', { name: 'Analyse' }).click();
  await expect(page.getByText('There is no hashtag #agrivoltt.')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.getByRole('combobox', { name: 'Search hashtags' }).fill('agrivolt');
  await page.getByRole('option', { name: 'agrivoltaics' }).click();
  await page.locator('#srch_form').getByRole('button', { name: 'Search', exact: true }).click();
  await expect(page.locator('.classic-table tbody tr')).toHaveCount(19);
  await expect(page.locator('.hashtag-multiselect .chip')).toHaveText('agrivoltaics');
});

test('who narrows a classic search types on behind its words, and finds them beside a list that is up to date', async ({
  page,
}) => {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/index.php?mod=srch');
  await page.locator('#req').click();
  await page.keyboard.type('wind');
  await page.keyboard.press('Enter');
  // The selector reads the value attribute, which typing leaves alone, while toHaveValue reads the
  // live value. So this finds the field as the answered page delivered it, and still finds it once
  // it holds more words.
  const field = page.locator('#req[value="wind"]');
  await expect(field).toBeFocused();
  // Typed without a click: this works if the field has the focus and the caret stands behind the
  // word. With the caret at its start, the words would come out in the wrong order.
  await page.keyboard.type(' storage');
  await expect(field).toHaveValue('wind storage');

  const lines = page.locator('.classic-table tbody tr');
  const count = await lines.count();
  const title = await lines.nth(1).getByRole('link').innerText();
  await lines.nth(1).getByRole('link').click();
  const remove = page.getByRole('button', { name: 'Delete', exact: true });
  await remove.click();
  await page.getByRole('alertdialog').or(page.getByRole('dialog')).locator(remove).click();
  await expect(page.getByText('This document is in the trash.')).toBeVisible();
  await page.goBack();
  await expect(lines).toHaveCount(count - 1);
  await expect(lines.filter({ hasText: title })).toHaveCount(0);
  await expect(page.getByText(`The latest ${count - 1} of ${count - 1}`)).toBeVisible();
  await expect(field).toHaveValue('wind storage');
});
