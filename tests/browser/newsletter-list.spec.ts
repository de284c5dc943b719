/*
 * Works through the classic list of newsletters and what hangs on it: the row menus, the
 * statistics, the template dialog, a group that loses its newsletters and the basket menu of a
 * document. Most steps go through the page as an administrator, while REST or form requests
 * prepare data or play a second user. Later steps act on what earlier ones left, such as the copy
 * that is renamed, edited and deleted. Reloads are put in where a result has to come from the
 * server or the address and not from the open page.
 */
import { expect, test, type Page } from './fixtures';

const LIST = '/index.php?mod=diff&section=newsletters';

/**
 * Signs in before loading: the request shares its cookies with the page, which therefore opens as
 * the administrator from the start.
 */
async function open(page: Page, address: string) {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(address);
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('an administrator stops, copies, edits and deletes newsletters, and reads their statistics', async ({
  page,
  fail,
}) => {
  await open(page, LIST);
  // A row counts only if one of its cells bears exactly this name, so "Food safety weekly" doesn't
  // also find "Copy of Food safety weekly". The locator is evaluated at each use and thus still
  // works after a reload.
  const row = (name: string) =>
    page.getByRole('row').filter({ has: page.getByRole('cell', { name, exact: true }) });
  const choose = async (name: string, entry: string) => {
    await button(page, `More for “${name}”`).click();
    await page.getByRole('menuitem', { name: entry }).click();
  };

  const toggle = row('Food safety weekly').getByRole('switch');
  await fail({ path: '/rest/newsletters/', status: 500 });
  await toggle.click();
  await page.getByRole('dialog').getByRole('button').last().click();
  // The switch has to return to its old position after the refusal, or the list would show a state
  // that the server doesn't have.
  await expect(toggle).toBeChecked();
  // The wait starts together with the click, so a quick answer isn't missed. Without it the page
  // load that follows could cut the request off before it is stored.
  await Promise.all([page.waitForResponse(/rest\/newsletters\/\d+/), toggle.click()]);
  await page.goto(LIST);
  await expect(toggle).not.toBeChecked();

  await choose('Food safety weekly', 'Duplicate');
  const name = page.getByLabel('Name of the copy');
  await expect(name).toHaveValue('Copy of Food safety weekly');
  await name.fill('');
  await button(page, 'Confirm').click();
  await expect(page.getByText('Give it a name.')).toBeVisible();
  // The name looks like markup on purpose. The rows and buttons below are found by these very
  // characters, which works only if the name is shown as text and not as bold type.
  await name.fill('<b>Recalls</b>');
  await button(page, 'Confirm').click();
  // The original was switched off above, and its copy is switched off too.
  await expect(row('<b>Recalls</b>').getByRole('switch')).not.toBeChecked();

  await button(page, 'Edit “<b>Recalls</b>”').click();
  const editor = page.locator('.bridged-cover .newsletter-editor');
  await expect(editor.locator('iframe')).toBeVisible();
  await editor.locator('[name="name"]').fill('Half written');
  // A click in the menu beside the editor would leave it, so it must raise the question first, as
  // the name has been changed.
  await page.locator('#modulesQIVVIEW').getByText('Sources').click();
  await button(page, 'Keep editing').click();
  await expect(editor).toBeVisible();
  // The browser's "back" leaves the editor, not the list below it.
  await page.goBack();
  // Answers the question that going back has raised. The row menu used next shows that the list is
  // still there underneath.
  await button(page, 'Leave').click();
  await expect(editor).toHaveCount(0);

  await choose('<b>Recalls</b>', 'Delete');
  await expect(page.getByRole('dialog')).toContainText('<b>Recalls</b> is deleted');
  await button(page, 'Delete').click();
  await expect(row('<b>Recalls</b>')).toHaveCount(0);

  await button(page, 'Statistics').click();
  await expect(page.locator('#newsletter_list')).toBeHidden();
  await page.getByRole('searchbox').fill('food saf');
  // An array makes toHaveText check the number of rows as well: exactly one may remain. The s flag
  // lets the pattern reach over line breaks between the cells.
  await expect(page.locator('.newsletter-stats tbody tr')).toHaveText([/Food safety weekly.*\d+ %/s]);
  // No newsletter has statistics up to so early a date, so the check box below leaves just the
  // empty row.
  await page.locator('#filter-date-picker-end').fill('2001-01-01');
  await page.getByLabel('Only those with statistics').check();
  await expect(page.locator('.newsletter-stats tbody tr.empty')).toBeVisible();

  // The view, the search text and the filters have to survive a reload, so they can't live in the
  // memory of the page alone.
  await page.reload();
  await expect(page.locator('#newsletter_list')).toBeHidden();
  await expect(page.getByRole('searchbox')).toHaveValue('food saf');
  await expect(page.locator('.newsletter-stats tbody tr.empty')).toBeVisible();

  await button(page, 'Administration').click();
  await choose('Food safety weekly', 'What it has sent');
  await expect(page.locator('.newsletter-sendings li').first()).toBeVisible();
});

test('who deletes a group learns which newsletters lose it, and they say that nobody gets them', async ({
  page,
}) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  // Returns the last part of the address in the answer: "/rest/addressbook-groups/7" gives "7".
  const create = async (path: string, data: object) => {
    const answer = await page.request.post(path, { data });
    return ((await answer.json()) as { '@id': string })['@id'].split('/').pop()!;
  };
  const group = await create('/rest/addressbook-groups', { name: 'Tea club' });
  const contact = { name: 'Ann', mail: 'ann@example.org', groups: [group] };
  await create('/rest/addressbook-contacts', contact);
  // The recipient entry carries the id of the group, so the group has to be created first. With id
  // 7 it reads "AddressbookGroup:7:Tea club:1".
  const programmation = { dest_ext: [`AddressbookGroup:${group}:Tea club:1`] };
  const schedule = { frequency: 5, frequencyHour: 8, isActivated: true };
  const id = await create('/rest/newsletters', { name: 'Tea news', ...schedule, programmation });

  await page.goto('/m/?krv#addressBook');
  await page.locator('.sideToolbar .listItem', { hasText: 'Tea club' }).click();
  await button(page, 'Delete the group').click();
  await expect(page.getByRole('dialog')).toContainText('“Tea news” will no longer go to it');
  await button(page, 'Delete').click();
  await expect(page.getByRole('heading', { name: 'All contacts' })).toBeVisible();
  await page.goto(LIST);
  await expect(page.getByRole('row', { name: 'Tea news' })).toContainText('No recipients');
  // Both steps of the wizard are opened directly, since either may be the one where somebody
  // notices that the group is gone.
  for (const step of ['schedule', 'addresses']) {
    await page.goto(`/m/?krv#wizard/0?newsletterId=${id}&startFrom=${step}`);
    await expect(page.getByText('Nobody would get it')).toBeVisible();
  }
});

test('a template is written from another one, previewed without its scripts, and kept after a refusal', async ({
  page,
  context,
}) => {
  await open(page, `${LIST}&sub_section=templates`);
  await button(page, 'New template').click();
  const editor = page.locator('#tpl_editor_dialog');
  const confirm = editor.getByRole('button', { name: 'Save' });
  // Checks the message and then closes it, as an open alert would stand in the way of the next
  // click in the editor.
  const acknowledge = async (message: string) => {
    const dialog = page.getByRole('alertdialog');
    await expect(dialog).toContainText(message);
    await dialog.getByRole('button', { name: 'Close' }).last().click();
  };
  await editor.getByLabel('Start from').selectOption({ label: 'Board report' });
  // Waits until the chosen source has arrived. Filled in earlier, the test's own text could be
  // overwritten by it.
  await expect(editor.locator('.cm-content')).toContainText('skin_configuration');
  // The script reaches for the window that opened the preview and would rename it; the title of
  // that page is checked below.
  const text = '<h1>Mine</h1><script>top.opener.document.title = "taken"</script>';
  await editor.locator('.cm-content').fill(text);

  // The preview opens as a page of its own, so the wait for it must be running before the click.
  const [preview] = await Promise.all([context.waitForEvent('page'), editor.getByText('Preview').click()]);
  await expect(preview.frameLocator('iframe[sandbox]').getByRole('heading')).toHaveText('Mine');
  await expect(page).not.toHaveTitle('taken');

  // Another starting point would replace the text written so far, so the dialog asks, and "Keep
  // editing" must leave "Mine" in place.
  await editor.getByLabel('Start from').selectOption({ label: 'Weekly letter' });
  await button(page, 'Keep editing').click();
  await expect(editor.locator('.cm-content')).toContainText('Mine');

  // Three refusals follow one another: no name, a name already taken, an empty source. The dialog
  // stays open after each, so one fault at a time can be mended.
  await confirm.click();
  await acknowledge('Give the template a name.');
  await editor.getByLabel('Name').fill('Board report');
  await confirm.click();
  await acknowledge('Another template has this name.');
  await editor.getByLabel('Name').fill('Short note');
  await editor.locator('.cm-content').fill('');
  await confirm.click();
  await acknowledge('The source is empty');
  await editor.locator('.cm-content').fill(text);
  await confirm.click();
  await expect(page.getByLabel('Template', { exact: true }).locator('option:checked')).toHaveText(
    'Short note',
  );
  await button(page, 'Edit').click();
  await expect(editor.locator('.cm-content')).toContainText('<h1>Mine</h1>');

  // Somebody else renames it meanwhile.
  const choice = page.getByLabel('Template', { exact: true });
  const form = { tpl_name: 'Shorter note', tpl_content: text };
  // The option's value is the id of the template. It stays the same under the new name, while this
  // page still shows the old one.
  await page.request.post(`/ajax.php?mod=diff&action=updateTpl&tpl_id=${await choice.inputValue()}`, {
    form,
  });
  // The dialog was opened under the old name. Saving must store the new source without undoing the
  // other user's rename, so after the reload "Shorter note" holds "Ours".
  await editor.locator('.cm-content').fill('<h1>Ours</h1>');
  await confirm.click();
  await expect(editor).toBeHidden();
  await page.reload();
  await choice.selectOption({ label: 'Shorter note' });
  await button(page, 'Edit').click();
  await expect(editor.locator('.cm-content')).toContainText('<h1>Ours</h1>');
});

test('a document goes into a new basket from its bar, once', async ({ page }) => {
  await open(page, '/m/#capitalized-documents/1471');
  await page.getByRole('button', { name: 'Add to a basket' }).click();
  await page.getByRole('menuitem', { name: 'New basket' }).click();
  await page.getByLabel('Name').fill('For Monday');
  await button(page, 'Create').click();
  await expect(page.getByText('The document is in “For Monday”.')).toBeVisible();
  // The same document is offered to the same basket again; the basket must refuse it and say so
  // instead of holding it twice.
  await page.getByRole('button', { name: 'Add to a basket' }).click();
  await page.getByRole('menuitem', { name: 'For Monday' }).click();
  await expect(page.getByText('“For Monday” already holds this document.')).toBeVisible();
});
