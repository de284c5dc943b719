/*
 * Tests the page of an entity and, for the larger part, the sheet in which its tables are typed.
 * The entity tests go through add, which picks something from the list of things to add; openSheet
 * builds on it and leaves the keyboard in cell A1. From there the sheet tests type without naming
 * a field, so a lost focus or a swallowed key shows as a wrong text in a row. Their expected texts
 * follow from the exact order of keys, and a key added or left out moves all that comes after it.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

test('a reader looks at the score and the pages of an entity, and follows it', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', '#entities/41');
  await expect(page.locator('.entity-header')).toContainText('Helvarion Energy');
  await page.getByRole('button', { name: /^Score/ }).click();
  await expect(page.locator('.entity-completeness-dialog')).toContainText('reaches level');
  await page.keyboard.press('Escape');

  // Names are matched in part and without regard to case, so "Follow" would also find "Unfollow"
  // if it weren't exact.
  await page.getByRole('button', { name: 'Follow', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Unfollow' })).toBeVisible();
  // Its own site opens beside the page.
  const site = page.waitForEvent('popup');
  // The popup is already being waited for, so it is caught even if it opens at once.
  await page.locator('.entity-home__summary a[href^="https"]').first().click();
  await (await site).close();
  await page.getByRole('tab', { name: 'News' }).click();
  await expect(page.locator('.entity-viewer__side')).toBeHidden();
  await expect(page.getByRole('heading', { name: 'Latest documents' })).toBeVisible();
  expect(complaints).toEqual([]);
});

/**
 * Presses an item in the list of things to add, and opens that list first where needed. isVisible
 * answers at once without waiting, so a list that is still opening counts as closed.
 */
const add = async (page: Page, what: string) => {
  const item = page.locator('.add-informations').getByRole('button', { name: what, exact: true });
  if (!(await item.isVisible())) await page.getByRole('button', { name: 'Add', exact: true }).click();
  await item.click();
};

test('whoever goes on before the code of a dialog has come doesn’t get it over the next page', async ({
  page,
}) => {
  await openPortal(page, 'editor', '#entities/43');
  // An empty function stands here until the promise below is made. Its body runs at once, so goOn
  // already settles the promise when the next line is reached.
  let goOn = () => {};
  const hasGoneOn = new Promise<void>((resolve) => (goOn = resolve));
  // Holds back the code of the dialog until goOn is called. Only the first request is held; a
  // later one passes.
  await page.route('**/entity-helper*.js', (route) => hasGoneOn.then(() => route.continue()), { times: 1 });
  const asked = page.waitForRequest('**/entity-helper*.js');
  await add(page, 'Page');
  // The page is left only once the code has been asked for. Left earlier, there might be nothing
  // that could come late.
  await asked;
  await page.getByRole('button', { name: 'Brightfold' }).click();
  // Makes sure that the first page has gone before its code is let through.
  await expect(page.locator('.add-informations')).toBeHidden();
  goOn();
  // A dialog that isn't there yet would pass the check below at once. Waiting for a quiet network
  // gives the late code its chance to open one.
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('an editor gives an entity a page, a name and a comment, and all of the screen follows', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#entities/43');
  const dialog = page.getByRole('dialog');
  await add(page, 'Page');
  await dialog.getByRole('button', { name: 'Add a page' }).click();
  await page.keyboard.type('Patents');
  await page.keyboard.press('Enter');
  // The last button of a dialog's actions is the one that confirms, here and further down.
  await dialog.locator('.mdc-dialog__actions button').last().click();
  await page.getByRole('tab', { name: 'Patents' }).click();
  await page.getByRole('button', { name: 'Add a widget' }).click();
  await expect(page.getByRole('heading', { name: 'Add a widget' })).toBeVisible();
  await add(page, 'Text');
  await expect(page.locator('.widget')).toHaveCount(1);

  await add(page, 'Other name');
  // What was chosen in the list decides where the keyboard starts: in the field for other names,
  // not in the first of the form.
  await expect(dialog.locator('.field-alias :focus')).toBeVisible();
  await dialog.locator('.field-title input').fill('Nordwind Power');
  // The first attempt to save fails. OK closes the message, and the second attempt is made without
  // typing again, so the dialog has to have kept the name.
  await fail({ path: '^/rest/entities/43', method: 'PATCH', status: 500 });
  await dialog.locator('.mdc-dialog__actions button').last().click();
  await page.getByRole('button', { name: 'OK' }).click();
  await dialog.locator('.mdc-dialog__actions button').last().click();
  await expect(page.locator('.entity-header')).toContainText('Nordwind Power');
  await expect(page).toHaveTitle(/Nordwind Power/);
  // The new name must not throw the reader back to the first tab.
  await expect(page.getByRole('tab', { name: 'Patents' })).toHaveAttribute('aria-selected', 'true');

  await page.locator('.add-informations').getByRole('button', { name: 'Comments' }).click();
  await page.locator('.comments__write').getByRole('textbox').fill('They have a new name.');
  await page.getByRole('button', { name: 'Publish' }).click();
  // The count includes the comment just written, so the entity is expected to have one beforehand.
  await expect(page.getByRole('button', { name: 'Comments 2' })).toBeVisible();
});

test('where the comments lie over the page, the keyboard goes on in them', async ({ page }) => {
  // At this width the comments cover the page instead of standing beside it.
  await page.setViewportSize({ width: 700, height: 800 });
  await openPortal(page, 'editor', '#entities/43');
  const comments = page.getByRole('button', { name: /^Comments \d/ });
  // Opened by key, so that the button has the focus beforehand and Escape has a place to return it
  // to.
  await comments.press('Enter');
  await expect(page.locator('.zelk-layout-drawer')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(comments).toBeFocused();
});

test('the card of a company stays while its chip is pressed', async ({ page }) => {
  await openPortal(page, 'reader', '#capitalized-documents/1382');
  const chip = page.locator('.entity-chip').first();
  const card = page.locator('.entity-popup-viewer');
  await chip.hover();
  await expect(card).toBeVisible();
  await chip.click();
  await expect(card).toBeVisible();
  // The card goes when the pointer moves away from the chip; the press alone must not remove it.
  await page.locator('.article-content').hover();
  await expect(card).toHaveCount(0);
});

test('relations load when they come into sight, show a new one at once, and lead on by keyboard', async ({
  page,
  fail,
}) => {
  // In a low window the relations lie below the visible part, so they aren't asked for until the
  // test scrolls to them.
  await page.setViewportSize({ width: 1280, height: 600 });
  // Set before the page opens, although the request is sent only after scrolling.
  await fail({ path: 'with_graphEntities', status: 500 });
  await openPortal(page, 'editor', '#entities/41');
  const widget = page.locator('.relationships-widget');
  await widget.scrollIntoViewIfNeeded();
  await widget.getByRole('button', { name: 'Try again' }).click();
  const entities = widget.getByRole('combobox', { name: 'Choose an entity' });
  await expect(entities).toContainText('Oslo');

  await add(page, 'Relation');
  await page.getByPlaceholder('Type a name').fill('Amir Whit');
  await page.getByRole('option', { name: /Amir Whitlock/ }).click();
  await page.getByPlaceholder('Choose a relation').click();
  await page.getByRole('option', { name: 'works for' }).click();
  // The preview reads as a sentence: the chosen person, the relation, then the entity whose page
  // this is. White space between them may vary.
  await expect(page.locator('.entity-add-relation__preview')).toHaveText(
    /Amir Whitlock\s+works for\s+Helvarion/,
  );
  await page.locator('.entity-add-relation__actions button').last().click();
  // The new name can be chosen without a reload, so the widget has to have taken in the relation
  // by itself.
  await entities.selectOption('Amir Whitlock');
  await widget.getByRole('button', { name: 'Open' }).press('Enter');
  await expect(page.locator('.entity-header')).toContainText('Amir Whitlock');
});

/** Opens a new table of an entity, with the keyboard in its first cell. */
async function openSheet(page: Page) {
  const complaints = await openPortal(page, 'editor', '#entities/41');
  await add(page, 'Table');
  await page.locator('.empty-widget').getByRole('button').click();
  await page.locator('.tabulator-cell[tabulator-field="A"]').first().click();
  // The row is looked up anew each time it is used, so it still finds the first one after the
  // sheet has been redrawn.
  return { complaints, keyboard: page.keyboard, row: page.locator('.tabulator-row').first() };
}

/** Types each word into the next cell. */
async function typeWords(page: Page, ...words: string[]): Promise<void> {
  // The Tab after the last word counts, too: four words begun in A leave the keyboard in E.
  for (const word of words) {
    await page.keyboard.type(word);
    await page.keyboard.press('Tab');
  }
}

test('figures that are typed and pasted into a new table reach its pivot table', async ({
  page,
  context,
}) => {
  // The page itself writes to the clipboard further down, which the browser allows only with these
  // permissions.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const { complaints, keyboard } = await openSheet(page);
  const cells = (column: string) => page.locator(`.tabulator-cell[tabulator-field="${column}"]`);
  // Fills A1 to C3, a word a cell. The tag before Norway has to come out as text, and 27,600 has
  // to be read as a number although it has a comma.
  for (const line of ['Country Year Sales', '<b>Norway 2025 27,600', 'Spain 2026 =sum(']) {
    for (const [column, text] of line.split(' ').entries()) {
      await keyboard.type(text);
      if (text === '=sum(') {
        // A formula takes the cells that are pressed, drawn over or reached by arrow keys.
        await cells('B').first().hover();
        await page.mouse.down();
        await cells('C').first().hover();
        await page.locator('.tabulator-col[tabulator-field="C"]').hover();
        await page.mouse.up();
        await keyboard.type(')+');
        // The second cell of column C is C2, which holds 27,600.
        await cells('C').nth(1).click();
        // An arrow pressed after a sign starts from the formula's own cell, C3. So both presses
        // give B3, and the second doesn't go on to A3.
        for (const signs of ['*2+', '-']) {
          await keyboard.type(signs);
          await keyboard.press('ArrowLeft');
        }
        // The sum finds only the words Year and Sales and comes to 0, B3-B3 is 0 as well, and C2*2
        // is left: 27,600 * 2 = 55200.
        await expect(page.getByLabel('C3', { exact: true })).toHaveValue('=sum(B1:C1)+C2*2+B3-B3');
      }
      // Tab leads to B and C. Enter after the third word leads back to column A, one row down, so
      // the table ends with the keyboard in A4.
      await keyboard.press(column < 2 ? 'Tab' : 'Enter');
    }
  }
  // More than the sheet has rows for.
  await page.evaluate(() => navigator.clipboard.writeText('Chile\t2026\t1,000\n'.repeat(40)));
  // The first of its cells is open, which is how a table is pasted by touch.
  for (const key of ['F2', 'Control+v', 'Control+z', 'Control+y']) await keyboard.press(key);
  // The paste was taken back and then repeated, so what is seen here is the work of the redo.
  await expect(page.locator('.tabulator-cell', { hasText: '1,000' }).first()).toBeVisible();
  await page.getByRole('button', { name: 'Save' }).click();

  const pivot = page.locator('.pivot');
  await expect(pivot.getByRole('row', { name: '<b>Norway' })).toContainText('27,600');
  // The same line forty times can't be set against itself.
  await expect(pivot.getByRole('cell').last()).toHaveText('1,000');
  await pivot.getByRole('button', { name: 'Arrange' }).click();
  await pivot.getByRole('button', { name: 'Filter the values of Country' }).click();
  await pivot.getByLabel('Chile').uncheck();
  // With Chile filtered out, Spain is last, with the 55200 that its formula gave. A grand total
  // would be 82800.
  await expect(pivot.getByRole('cell').last()).toHaveText('55200');
  await pivot.getByLabel('Show as').selectOption('Areas');
  // Areas are drawn on a canvas and not in a table, so its presence shows that the chart has
  // replaced the cells.
  await expect(pivot.locator('canvas')).toBeVisible();
  // Whoever takes his choices back has the table as it was.
  await pivot.getByLabel('Show as').selectOption('Table');
  // Country has to be back in its old place after three presses, made one after the other.
  for (let press = 0; press < 3; press += 1) await pivot.locator('[data-name="Country"] .js-move').click();
  // The filter has outlasted the chart and the moves: with Chile shown, the last cell would be
  // 1,000.
  await expect(pivot.getByRole('cell').last()).toHaveText('55200');
  expect(complaints).toEqual([]);
});

test('words that are typed without a pause stand in their cells, also while the sheet grows', async ({
  page,
}) => {
  const { keyboard, row } = await openSheet(page);
  // Gives word0 to word23, each different, so that a lost, doubled or misplaced one can be told.
  const words = Array.from({ length: 24 }, (_, place) => `word${place}`);
  await typeWords(page, ...words);
  // The 1 in front is the number of the row. Both ends are fixed, so nothing but these words in
  // this order may stand in it.
  await expect(row).toHaveText(new RegExp(`^\\s*1\\s*${words.join('\\s*')}\\s*$`));
  // Enter leads below the first of them. Nobody presses it within 10 ms of a Tab, which the sheet would take for one key.
  await page.waitForTimeout(20);
  await keyboard.press('Enter');
  await keyboard.type('below');
  await keyboard.press('Enter');
  await expect(page.locator('.tabulator-row').nth(1)).toHaveText(/^\s*2\s*below\s*$/);
});

test('accents and signs that take a key of their own begin a cell, too', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  // An accent key reports itself as "Dead" and not as a letter. insertText then sends the text
  // without any key press, so it is this event that has to open the cell.
  await page.locator('.tabulator-tableholder').dispatchEvent('keydown', { key: 'Dead' });
  await keyboard.insertText('Île');
  await keyboard.press('Tab');
  await expect(row).toContainText('Île');
  // A French keyboard writes these without Shift.
  for (const word of ['(one)', "'two'", '$3', '&']) {
    // Each word goes into the next cell, and its first sign has to open that cell as well as stand
    // in it.
    await keyboard.type(word);
    await keyboard.press('Tab');
    await expect(row).toContainText(word);
  }
});

test('whoever looks something up in another window, or further down, goes on with his word', async ({
  page,
}) => {
  const { keyboard, row } = await openSheet(page);
  await keyboard.type('look');
  // Only the event of losing the focus is sent, as when another window comes to the front. The
  // focus itself stays, and "ed" has to join "look" instead of beginning the cell anew.
  await page.evaluate(() => document.activeElement!.dispatchEvent(new FocusEvent('blur')));
  await keyboard.type('ed');
  // Scrolls the cell being written out of sight. The rest of the word still has to reach it, which
  // the first row shows at the end.
  await page
    .locator('.tabulator-tableholder')
    .evaluate((sheet) => sheet.scrollTo({ top: sheet.scrollHeight }));
  await keyboard.type(' up');
  await keyboard.press('Tab');
  await expect(row).toContainText('looked up');
});

test('what is typed after a press on a field stands there, and the cell keeps its own', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  await keyboard.type('last');
  const name = page.locator('[name="item_name"]');
  await name.click();
  await keyboard.type(' of words');
  // The field had a name already, and the new words are added to it. Had the sheet kept the
  // keyboard, they would stand in the cell.
  await expect(name).toHaveValue(/.+ of words$/);
  await expect(row).toContainText('last');
});

test('columns are emptied, and chosen cells copied, by the keys of any sheet', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  await typeWords(page, 'word0', 'word1', 'word2', 'word3');
  // A press on the head of a column chooses all of it, so Delete empties B and leaves its
  // neighbours.
  await page.locator('.tabulator-col[tabulator-field="B"]').click();
  await keyboard.press('Delete');
  await expect(row.locator('[tabulator-field="B"]')).toHaveText('');
  // Cells that are chosen by dragging are copied as one that is clicked; F2 goes on with what a cell holds.
  const cell = (column: string) => row.locator(`[tabulator-field="${column}"]`);
  // Chooses C and D by dragging, which hold word2 and word3.
  await cell('C').hover();
  await page.mouse.down();
  await cell('D').hover();
  await page.mouse.up();
  await keyboard.press('Control+c');
  // Over all that there is, a table still stands once.
  await keyboard.press('Control+a');
  await keyboard.press('Control+v');
  // The two copied cells go into A and B of the first row only. Repeated over the whole choice
  // they would also fill row 5, which has to show nothing but its number.
  await expect(page.locator('.tabulator-row').nth(4)).toHaveText(/^\s*5\s*$/);
  await cell('A').click();
  await keyboard.press('F2');
  await keyboard.type('!');
  await keyboard.press('Tab');
  // A and B now hold the pasted word2 and word3, C and D still have their own. F2 opened A at the
  // end of its text, so the sign makes word2!.
  await expect(row).toHaveText(/^\s*1\s*word2!\s*word3\s*word2\s*word3/);
});

test('by keys alone, too, one gets out of the sheet and back', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  await typeWords(page, 'word');
  // The word left the keyboard in B1. The first step back leads to A1, the second out of the sheet
  // to the field before it.
  await keyboard.press('Shift+Tab');
  await keyboard.press('Shift+Tab');
  await expect(page.getByLabel('Number format')).toBeFocused();
  await keyboard.press('Tab');
  await keyboard.press('Control+a');
  // Everything is chosen and emptied, which works only if Tab has brought the keyboard back into
  // the sheet.
  await keyboard.press('Delete');
  await expect(row).toHaveText(/^\s*1\s*$/);
});

test('whoever widens the column for what he types goes on typing', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  await keyboard.type('wide');
  await page.locator('.tabulator-col-resize-handle').first().hover();
  // The handle is pressed and let go without being moved. That is enough to take the pointer out
  // of the cell, and "wide" still has to become "wider".
  await page.mouse.down();
  await page.mouse.up();
  await keyboard.type('r');
  await keyboard.press('Tab');
  await expect(row).toHaveText(/^\s*1\s*wider\s*$/);
});

test('whoever has pressed the cross of the dialog by mistake goes on typing', async ({ page }) => {
  const { keyboard, row } = await openSheet(page);
  await keyboard.type('halo');
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  // The cell has to be open as it was left: "halo" loses its last letter and gets an f, which
  // makes "half". If it began anew, only the f would stay.
  await keyboard.press('Backspace');
  await keyboard.type('f');
  await keyboard.press('Tab');
  await expect(row).toHaveText(/^\s*1\s*half\s*$/);
});

test('a press beside the sheet ends a cell, and Enter still leads to the next one', async ({ page }) => {
  const { keyboard } = await openSheet(page);
  await keyboard.type('end');
  // The press ends the cell A1 without a key. Enter has to know where it was and lead to A2, so
  // "next" is looked for in the second row.
  await page.getByRole('dialog').locator('.sheet-editor__notes').click();
  await keyboard.press('Enter');
  await keyboard.type('next');
  await keyboard.press('Enter');
  await expect(page.locator('.tabulator-row').nth(1)).toContainText('next');
});

test('a figure keeps its decimal comma in French, also in an English browser', async ({ page }) => {
  // These requests share their cookies with the page, so this signs it in. The redirect that
  // follows isn't needed.
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  // The language is stored before the page is first loaded, so the page starts in French whatever
  // the browser prefers.
  await page.request.post('/rest/users/profile', { data: { lang: 'fr' } });
  await page.goto('/m/#entities/48');
  const figures = page.locator('.widget', { hasText: 'Key figures' });
  await figures.getByRole('button', { name: 'Actions' }).click();
  // The menu is in French by now, and the entry may have either name.
  await page.getByRole('menuitem', { name: /Modifier|Configurer/ }).click();
  const value = page.getByRole('spinbutton').first();
  // While it fades, the menu takes the focus once more.
  await expect(page.getByRole('menu')).toHaveCount(0);
  // On a busy machine the form may still take the focus once more.
  await expect(async () => {
    // Emptied at the start of each attempt, so that what is left of a broken one doesn't mix with
    // the next.
    await value.fill('');
    // Typed key by key, since the comma has to arrive as someone's key press and not as a finished
    // value.
    await value.pressSequentially('2,5');
    // The field reports its number with a point, whatever sign was typed. The short wait ends a
    // failed attempt soon, and the whole block is tried again.
    await expect(value).toHaveValue('2.5', { timeout: 1000 });
  }).toPass();
});
