/*
 * Drives the classic consultation, sharing and dashboard screens in a real browser, as one of the
 * named sign-ins. Each test signs in through open, then acts by role and accessible name and lets
 * waiting assertions pace it. The steps build on one another: what one publishes, files or moves
 * is what the next opens, deletes or looks for, so their order matters. Refusals and delays are
 * armed through fail just before the action that should meet them.
 */
import { expect, mainButton, test, type Page } from './fixtures';

/**
 * The sign-in shares its cookies with the page, so the goto after it is already signed in. With
 * maxRedirects at 0 the request ends at the first answer, which has to bring the session.
 */
async function open(page: Page, address: string, as = 'editor') {
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto(address);
}

/**
 * Exact matters: by default Playwright matches any part of a name in either case, so "Follow"
 * would also find "Stop following".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const REFUSAL = { path: '^/ajax', status: 500 };

test('a reader follows a group, reads its history, asks a question and answers it', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=conso&section=group', 'reader');
  const group = page.locator('.conso-group', { hasText: 'Trade fairs' });
  await group.getByRole('button', { name: 'Follow' }).click();
  await expect(group.getByRole('button', { name: 'Stop following' })).toBeFocused();
  await expect(page.locator('#h_fieldset_perso')).toContainText('Trade fairs');
  await expect(page.locator('.conso-group', { hasText: 'Executive' }).getByRole('button')).toHaveCount(0);

  await page.getByRole('tab', { name: 'Consultation' }).hover();
  await page.getByRole('menuitem', { name: 'History and conversations' }).click();
  await expect(page.locator('.notification')).toHaveCount(20);
  await page.locator('.notification').last().scrollIntoViewIfNeeded();
  await page.locator('.paginator__foot').scrollIntoViewIfNeeded();
  // The index counts from 0, so this is the 21st notification, which exists only once scrolling to
  // the foot has added to the first 20.
  await expect(page.locator('.notification').nth(20)).toBeAttached();
  await button(page, 'Trade fairs').click();
  await expect(page.locator('.notification')).toHaveCount(5);
  await page.getByRole('link', { name: 'Trade fairs' }).first().click();

  await button(page, 'Ask a question').click();
  const question = page.getByRole('textbox', { name: 'What would you like to know?' });
  // The link further down is looked up by these same characters, so the tags and the ampersand
  // must come back as plain text, neither interpreted nor escaped twice.
  await question.fill('Who goes to <b>Hanover</b>, & when?');
  // Armed only now, so that publishing meets it. The second press sends the question without its
  // being typed again: the refusal must leave the text in the field.
  await fail(REFUSAL);
  await button(page, 'Publish').click();
  await expect(page.getByText('Your text wasn’t published.')).toBeVisible();
  await button(page, 'Publish').click();
  await page.getByRole('link', { name: 'Who goes to <b>Hanover</b>, & when?' }).click();

  await button(page, 'Reply').click();
  await page.getByLabel('Your contribution').fill('I do, R&D too.');
  await mainButton(page).click();
  await button(page, 'Edit the contribution').click();
  await expect(page.getByLabel('Your contribution')).toHaveValue('I do, R&D too.');
  await page.getByLabel('Your contribution').fill('Nobody does.');
  await mainButton(page).click();
  await expect(page.locator('.conso-contribution')).toContainText('Nobody does.');
  await button(page, 'Stop following').click();
  await expect(button(page, 'Follow')).toBeFocused();
  await page.reload();
  await expect(page.locator('.conso-contribution')).toContainText('Nobody does.');
  await expect(button(page, 'Follow')).toBeVisible();
});

test('in the portal, widgets publish, follow each other and take a knowledge document', async ({
  page,
  fail,
}) => {
  // The classic controller may have come in one file with another screen, and knows nothing yet.
  await page.addInitScript(() => Object.assign(window, { Qiv: {} }));
  await open(page, '/m/#dashboards/11', 'reader');
  await page.getByRole('textbox', { name: 'What would you like to know?' }).fill('Is anybody there?');
  await page.getByRole('combobox', { name: 'Choose a group' }).selectOption('Watch methods');
  await button(page, 'Publish').click();
  await expect(page.locator('.notification').first()).toContainText('Is anybody there?');
  await page.getByRole('checkbox', { name: 'Without an answer' }).check();
  // The filter isn't touched again: once one of these four is answered, 4 - 1 = 3 must remain.
  await expect(page.locator('.conv')).toHaveCount(4);
  await button(page, 'Reply').first().click();
  const overview = page.locator('#qivOverview');
  await expect(overview.getByRole('textbox')).toBeFocused();
  await page.keyboard.type('Yes.');
  await overview.getByRole('button', { name: 'Publish' }).click();
  await expect(overview).toContainText('Contributions (1)');
  await expect(page.locator('.conv')).toHaveCount(3);
  await overview.locator('.list').hover();
  await button(page, 'Delete').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect(overview).toContainText('Contributions (0)');
  // The deleted contribution takes its button away. The focus must land on something that stays
  // within the overview, from where Escape then closes it.
  await expect(overview.locator('.paginator')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(overview).toHaveCount(0);

  // One that is on its way doesn't open over the next page.
  await fail({ path: '^/ajax', delay: 20_000 });
  // Only the hash of the address changes below, so the browser doesn't drop the request by itself:
  // it fails only if the page's own code aborts it. The listener has to exist before that happens.
  const dropped = page.waitForEvent('requestfailed');
  await button(page, 'Reply').first().click();
  await page.goto('/m/#dashboards/40');
  await dropped;
  await button(page, 'Share an experience').click();
  const form = page.locator('#kmdocuploader_dialog');
  // Each value ends in its field's name, so later checks can tell which field they see; the search
  // for "roofs, res" finds the one that ends in "results".
  for (const name of ['title', 'abstract', 'results', 'learning'])
    await form.locator(`[name="${name}"]`).fill(`Cool roofs, ${name}`);
  for (const select of await form.locator('select').all()) await select.selectOption({ index: 1 });
  await form.getByLabel('The project is still running').check();
  await form.getByLabel('From').press('Enter');
  // getDate() gives 5, not 05, and a string in toHaveText must match the whole text, so the 15th
  // doesn't pass for the 5th.
  await expect(page.locator('.qivCalendar :focus')).toHaveText(String(new Date().getDate()));
  await page.keyboard.press('Enter');
  await expect(form.getByLabel('From')).toBeFocused();
  // Name and type say PDF both times and only the bytes differ, so the first refusal has to come
  // from reading the content. A PDF begins with "%PDF-".
  const attach = (text: string) =>
    form
      .locator('[type="file"]')
      .setInputFiles({ name: 'a.pdf', mimeType: 'application/pdf', buffer: Buffer.from(text) });
  await attach('No such thing');
  await mainButton(page).click();
  await expect(page.getByRole('alertdialog')).toContainText('Only PDF files');
  await page.keyboard.press('Escape');
  await attach('%PDF-1.4');
  await mainButton(page).click();
  await mainButton(page).click();
  await expect(overview).toContainText('Cool roofs, learning');
  const file = await page.request.get((await overview.getByRole('link').getAttribute('href'))!);
  expect(await file.text()).toBe('%PDF-1.4');
  await page.keyboard.press('Escape');
  await expect(page.locator('.conv').first()).toContainText('Cool roofs, title');
  await page.getByRole('textbox', { name: 'Find an experience' }).fill('roofs, res');
  await page.keyboard.press('Enter');
  await expect(page.locator('.space-list > li')).toHaveCount(1);
});

for (const [where, address] of [
  ['a box', '/index.php?mod=share&my=14'],
  ['the portal', '/m/#dashboards/14'],
] as const) {
  test(`in ${where}, documents are paged, filed and exported, and a watched page shows its changes`, async ({
    page,
  }) => {
    await open(page, address);
    const list = page.locator('.section-documents__list');
    const titles = list.locator('.document_title');
    const section = (name: string) => page.locator('.work_view .qiv-tree__cell', { hasText: name });
    // A document opens beside the portal's page, and else in a window of its own.
    const [reader] = await Promise.all([
      where === 'a box' ? page.waitForEvent('popup') : page,
      titles.first().getByRole('link').click(),
    ]);
    await expect(reader.locator('.document-viewer h1').first()).toBeVisible();
    if (reader === page) await page.locator('.side-popup__close').click();
    else await reader.close();
    await list.getByRole('button', { name: 'Next page' }).click();
    // Six documents make a page, so the second one is 7-12. Choosing a section must lead back to
    // 1-6.
    await expect(list).toContainText('7-12 of');
    await button(page, 'Filing').click();
    await section('Vaccines').click();
    await expect(list).toContainText('1-6 of');

    // Leaves out documents with two section links in a row, that is, in more than one section.
    // With a single one, the move leaves "Gene therapy" as the whole text of the sections.
    const single = list.locator('.document_block:not(:has(.section_link + .section_link))');
    const moved = await single.first().locator('.document_title').innerText();
    await titles.filter({ hasText: moved }).first().dragTo(section('Gene therapy'));
    await expect(page.getByText('The document has been moved.')).toBeVisible();
    await section('Gene therapy').click();
    const block = list.locator('.document_block', { hasText: moved }).first();
    await expect(block.locator('.sections')).toHaveText('Gene therapy');
    await block.getByRole('button').press('Enter');
    await expect(page.getByRole('treeitem', { name: 'Gene therapy' })).toBeFocused();
    // Filing it under the last section takes the document, and the button that opened the tree,
    // out of this list, so the list itself must get the focus.
    await page.keyboard.press('End');
    await page.keyboard.press('Enter');
    await expect(block).toHaveCount(0);
    await expect(list).toBeFocused();

    await button(page, 'Export the documents').click();
    await Promise.all([page.waitForEvent('download'), mainButton(page).click()]);

    await page.getByText('Watched pages').scrollIntoViewIfNeeded();
    await button(page, 'Prices and terms').click();
    await page.getByRole('tab', { name: 'Change of' }).last().click();
    await expect(page.getByRole('tabpanel').locator('ins')).toHaveText('Delivery takes eight weeks.');
    await page.getByRole('dialog').getByRole('button', { name: 'Next page' }).click();
    await expect(page.locator('.pagediff_title')).toHaveText('Open positions');
  });
}

test('a question that is being written stays when its widget is moved or configured', async ({ page }) => {
  await open(page, '/m/#dashboards/11', 'admin');
  const question = page.getByRole('textbox', { name: 'What would you like to know?' });
  await question.click();
  await page.keyboard.type('Is anybody there?');
  await page.getByRole('button', { name: /Move .+: Ask or tell/ }).press('ArrowRight');
  // Found by column and by the question inside it, so it matches only once the widget has arrived
  // in column 1, and goes on matching when its title changes.
  const moved = page.locator('#dashboard-sortable-col-1 .widget', { has: question });
  await expect(moved).toHaveCount(1);
  await moved.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Configure' }).click();
  await page.getByRole('textbox', { name: 'Title' }).fill('Ask us');
  await mainButton(page).click();
  await expect(moved.getByRole('heading', { name: 'Ask us' })).toBeVisible();
  await expect(moved.getByRole('button', { name: /Move .+: Ask us/ })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Typed text isn't part of a field's markup: a widget that was built anew from HTML after the
  // move or the new title would show an empty field.
  await expect(question).toHaveValue('Is anybody there?');
});
