/*
 * Drives the rules, the rules of a scenario and the automatic hashtags through a real browser,
 * finding things by the labels and classes that the pages show. Except for the scenario test, the
 * tests start with `open`, which signs in, loads the rules and waits for the full list. They
 * really write to the server: rules are made, run, moved and deleted, and later steps read back
 * what earlier ones saved. The counts and names they expect are fixed, so the data behind the
 * pages has to agree with them.
 */
import { readFile } from 'node:fs/promises';
import { expect, mainButton, test, type Page } from './fixtures';
import { openAutoHashtags } from './screens';

const RULES = '/index.php?mod=diff&section=filter';

/**
 * Without `exact`, Playwright takes a name as part of a longer one, and “Save” would also find
 * “Save and collect”.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * A locator is looked up anew at each use, so this one counts what is listed after a filter, a
 * move or a deletion.
 */
const names = (page: Page) => page.locator('.js-list .ruleItem_name');
const entry = (page: Page, id: number) => page.locator(`#tree_rub_menu [data-tree-id="${id}"]`);

async function open(page: Page, as = 'editor') {
  // Requests made through the page share its cookies, so this signs the page in too. No redirect
  // is followed, as only the session is wanted.
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto(RULES);
  // Reading names or positions before the list is complete would make the later steps depend on
  // timing.
  await expect(names(page)).toHaveCount(18);
}

test('a rule is written for a section, tried on a document, run, found in the log, exported and deleted', async ({
  page,
  fail,
}) => {
  await open(page);
  await entry(page, 1).click();
  await expect(names(page)).toHaveCount(1);
  await button(page, 'New rule').click();
  // The new rule takes over the section that was chosen in the tree.
  await expect(page.locator('.field-rubriques')).toContainText('Energy');
  // The tags in the name must show up as plain characters. The checks below look for them as text
  // and would fail if they became markup.
  await page.getByLabel('Name').fill('Wind <b>tenders</b>');
  await page.locator('.field-conditions').getByLabel('Value').fill('tender*wind');
  await page.locator('.field-conditions').getByRole('button', { name: 'Add' }).click();
  // From here there are two conditions, so `last()` is needed to reach the one just added.
  await page.getByLabel('What is looked at').last().selectOption('Date of collection');
  await page.getByLabel('Comparison').last().selectOption('is after');
  await page.locator('.field-conditions').getByLabel('Value').last().fill('02/01/2001');
  await page.getByLabel('What is done').selectOption('Also file in the sections');
  await page.locator('.field-actions').getByRole('button', { name: 'Sections' }).click();
  // This stands for whichever dialog is open at the time: the section picker here, then the error,
  // the run and the deletion.
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('treeitem', { name: 'Finance' }).getByText('Finance').click();
  await mainButton(page).click();
  // Set before the click, so that the first save meets the error. The second one has to get
  // through.
  await fail({ path: '/rules$', method: 'POST', status: 500 });
  await button(page, 'Save').click();
  await expect(dialog).toContainText('That didn’t work');
  await page.keyboard.press('Escape');
  // Nothing is filled in again: the form must have kept its content through the failed save.
  await page.getByLabel('Name').press('Enter');
  await expect(page.locator('.ruleItem_sentence').first()).toHaveText(
    /If all conditions are met – Title contains tender\*wind · Date of collection is after 02\/01\/2001\s+Also file in the sections Finance/,
  );
  // One rule was listed for the section before, and the saved one makes two.
  await expect(entry(page, 1)).toHaveText('Energy(2)');

  await button(page, 'Check a document').click();
  await page.getByLabel('Words or number of a document').fill('tender offshore wind');
  await page.locator('.rules-checker__candidate', { hasText: 'tender for offshore wind' }).first().click();
  await expect(page.locator('.rules-checker .ruleItem').first()).toContainText(
    /Applies\s+Wind <b>tenders<\/b>/,
  );
  // Trying a rule must not file the document. Finance appears here only after the run below.
  await expect(page.locator('.rules-checker__document')).not.toContainText('Finance');
  await button(page, 'Back to the rules').click();

  await names(page).first().click();
  await button(page, 'Run').click();
  await button(page, 'Continue').click();
  await expect(dialog).toContainText('“Wind <b>tenders</b>” on the documents of the section Energy?');
  await fail({ path: '/execute$', status: 500 });
  await dialog.getByRole('button', { name: 'Run' }).click();
  // The error may lie above the dialog of the run, hence `last()`. Escape then closes the error
  // alone, and Run is pressed again in the dialog below it.
  await expect(dialog.last()).toContainText('The rule hasn’t run');
  await page.keyboard.press('Escape');
  await dialog.getByRole('button', { name: 'Run' }).click();
  await expect(dialog).toContainText(/Documents changed: [1-9]/);
  await page.keyboard.press('Escape');
  await button(page, 'Check a document').click();
  await expect(page.locator('.rules-checker__document')).toContainText('Finance');
  await button(page, 'Logs').click();
  await expect(page.locator('.rule-logs tbody tr').first()).toContainText('1 - Wind <b>tenders</b>');

  // Waiting starts before the click, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Export').click();
  expect(await readFile(await (await download).path(), 'utf8')).toContain(
    '"Also file in the sections Finance"',
  );

  await button(page, 'Delete').click();
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect(entry(page, 1)).toHaveText('Energy(1)');
  // The page comes back on the section that was chosen last.
  await page.reload();
  // One name instead of 18 shows both that the filter is back and that the test's own rule is
  // gone.
  await expect(names(page)).toHaveText(['Offshore wind has a section of its own']);
});

test('the tree filters the rules of its own parallel view, and leaves the rule that is written in another', async ({
  page,
}) => {
  await open(page);
  // Follows the active view: after a change of tab the same locator means the other view.
  const view = page.locator('.active_context');
  await button(page, 'Open another view').click();
  await view.locator('.ruleItem_name').first().dblclick();
  const name = view.getByLabel('Name');
  await name.fill('Still being written');
  await page.getByRole('tab', { name: 'Main view' }).click();
  await view.locator('[data-tree-id="1"]').click();
  await expect(view.locator('.ruleItem_name')).toHaveCount(1);
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(name).toHaveValue('Still being written');
});

test('a search above a new rule asks before that goes', async ({ page }) => {
  await open(page);
  await button(page, 'New rule').click();
  const name = page.getByLabel('Name');
  await name.pressSequentially('Half a rule');
  const search = page.locator('.rules__filters input');
  await search.click();
  // The keys go to whatever has the focus, as a person's would, even when the dialog comes up
  // midway.
  await page.keyboard.type('sales');
  await expect(page.getByRole('dialog')).toContainText('Leave without saving?');
  await button(page, 'Keep editing').click();
  await expect(name).toHaveValue('Half a rule');

  await button(page, 'Logs').click();
  await button(page, 'New rule').click();
  await button(page, 'Keep editing').click();
  await expect(name).toBeFocused();
});

test('a rule is moved by dragging, by the keyboard and by its number', async ({ page }) => {
  await open(page);
  // The rule is followed by its name, since its position is what changes.
  const name = (await names(page).first().textContent())!;
  const number = page.locator('.ruleItem', { hasText: name }).locator('.ruleItem_index').first();
  // Takes the first rule to the third place and leaves the mouse button down, so the caller
  // decides between dropping and cancelling.
  const drag = () =>
    expect(async () => {
      // What takes the rule up may still be on its way: then it is let go, and taken again.
      await page.keyboard.press('Escape');
      // Escape comes before the release, so that a half-done attempt is given up and not dropped
      // somewhere.
      await page.mouse.up();
      const [from, to] = await Promise.all(
        [0, 2].map((index) => page.locator('.ruleItem').nth(index).boundingBox()),
      );
      await page.mouse.move(from!.x + 16, from!.y + 16);
      await page.mouse.down();
      // Several small moves, then a last nudge. For a row at 200 that is 40 high, the pointer goes
      // to 228 and then to 232, still inside the row.
      await page.mouse.move(to!.x + 16, to!.y + to!.height - 12, { steps: 8 });
      await page.mouse.move(to!.x + 18, to!.y + to!.height - 8);
      await expect(names(page).nth(2)).toHaveText(name, { timeout: 2000 });
    }).toPass();
  await drag();
  await page.keyboard.press('Escape');
  await expect(page.locator('.sortable-hint')).toHaveCount(0);
  // Letting go after Escape must not drop the rule: it is first again.
  await page.mouse.up();
  await expect(names(page).first()).toHaveText(name);
  await drag();
  await page.mouse.up();
  await expect(number).toHaveText('3');

  await button(page, name).focus();
  // Three steps down lead from 3 to 6. Each press needs the focus to have moved along with the
  // rule.
  for (let step = 0; step < 3; step++) await page.keyboard.press('Alt+ArrowDown');
  await expect(number).toHaveText('6');
  await expect(button(page, name)).toBeFocused();

  await page.keyboard.press('Enter');
  await button(page, 'Move').click();
  // There are 18 rules, so 19 is the first number too high.
  await page.getByLabel('New position').fill('19');
  await button(page, 'Confirm').click();
  await expect(page.getByRole('dialog')).toContainText('Enter a whole number from 1 to 18.');
  await page.getByLabel('New position').fill('18');
  await page.keyboard.press('Enter');
  await expect(page.getByText(`“${name}” is now number 18.`)).toBeVisible();
  await expect(number).toHaveText('18');
  await page.goto('/m/?krv#rules');
  await expect(names(page).nth(17)).toHaveText(name);
  await page.goto('/m/?krv#rulesScenario/1');
  await expect(names(page)).toHaveCount(2);
});

test('a rule of a scenario acts on what that scenario collects', async ({ page }) => {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/index.php?mod=coll');
  for (const name of ['Markets and competitors', 'Daily press review'])
    await page.locator('.classic-table').getByText(name).click();
  await button(page, 'New rule').click();
  await page.getByLabel('When it applies').selectOption('Always');
  await page.getByLabel('What is done').selectOption('Give the relevance');
  await page.locator('.field-actions').getByLabel('Value').selectOption('3');
  await page.locator('.rule-edit-accept button').click();
  await expect(names(page)).toHaveCount(3);
  // A handle keeps to this very element, where a locator would find its successor. It counts as
  // hidden once the page has replaced it.
  const before = await page.locator('.rules').elementHandle();
  await button(page, 'Save and collect').click();
  await before!.waitForElementState('hidden');
  await button(page, 'Logs').click();
  await expect(page.locator('.rule-logs tbody')).toContainText(/1 - New rule\s*Scenario rule/);
});

test('the hashtags, the detection and the switch of a term list are saved', async ({ page }) => {
  await open(page, 'admin');
  await openAutoHashtags(page);
  const search = page.getByRole('searchbox', { name: 'Search' }).last();
  const row = page.locator('.autoHashtagsTable tbody tr');
  await search.fill('Energy: companies');
  await search.press('Enter');
  await expect(row).toHaveCount(1);
  // Begins to wait for the answer of one kind of saving. It stands first in each `Promise.all`, so
  // that it listens before the change is made.
  const saved = (action: string) => page.waitForResponse(new RegExp(`update-${action}`));
  await Promise.all([saved('detection'), row.getByRole('combobox').selectOption('Title, summary and text')]);
  await Promise.all([saved('active'), row.locator('.toggle-cell input').check({ force: true })]);
  await row.locator('.tableCell-tags__edit').click();
  await row.locator('.tableCell-tags__picker').getByRole('button').first().click();
  await page.keyboard.type('solar');
  await page.getByRole('option', { name: 'solar' }).first().click();
  await button(page, 'Save').click();
  await expect(page.getByText('The hashtags are saved.')).toBeVisible();

  await search.fill('');
  await search.press('Enter');
  await expect(row).toHaveCount(25);
  await expect(row.first().locator('.chip')).toHaveText(['#solar']);
  // The value of the option “Title, summary and text” that was chosen above.
  await expect(row.first().getByRole('combobox')).toHaveValue('2');
  await expect(row.first()).not.toHaveClass(/disabled/);
  await page.getByRole('button', { name: 'Next page' }).click();
  await expect(row).toHaveCount(23);
});
