/*
 * Checks the parts that dialogs are built from: the formatted text editor, the return of the
 * focus, the period filter and the field for a moment. The editor tests begin with editText, which
 * leaves an emptied text with the focus in it, and two of them end with save, which hands back
 * what was sent, so that they judge the stored markup and not just the screen. Much of the rest is
 * about who receives a key: a pop-up above the text has to take Escape, Enter or Back before the
 * dialog below it does. Requests to example.org are answered by routes set before the editor
 * opens.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

/**
 * Opens the settings of the widget found by its text and empties the editor through the keyboard.
 * The focus is still in the text afterwards, so callers may type at once. Nothing is stored until
 * the dialog is saved.
 */
async function editText(page: Page) {
  await openPortal(page, 'admin', '#dashboards/3');
  const widget = page.locator('.widget', { hasText: 'corrections are welcome' });
  await widget.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menu').getByText('Configure').click();
  const dialog = page.getByRole('dialog');
  const text = dialog.locator('.jodit-wysiwyg');
  await text.click();
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Delete');
  return { dialog, text };
}

async function save(page: Page): Promise<string> {
  // The wait starts before the click and is awaited after it, since a request sent at once could
  // otherwise be missed. The first PATCH counts, whatever its address, so no other one may be on
  // its way.
  const sent = page.waitForRequest((request) => request.method() === 'PATCH');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Save|Confirm|Edit)$/ })
    .click();
  return (await sent).postData()!;
}

test('a formatted text takes a link and a player in its dialog, and nothing that could run', async ({
  page,
}) => {
  await page.route('https://example.org/**', (route) => route.fulfill({ body: '' }));
  const { dialog, text } = await editText(page);
  await page.keyboard.press('Control+b');
  await page.keyboard.type('Bold ');

  // Escape and Enter belong to the tool's pop-up.
  const popup = page.locator('.jodit-popup');
  // The pop-up is opened three times: Escape closes it, then Back closes it, then it is used. The
  // dialog must outlive both, because the next step presses a button inside it.
  await dialog.getByRole('button', { name: 'Insert link' }).click();
  await expect(popup.getByRole('textbox').first()).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(popup).toHaveCount(0);
  await dialog.getByRole('button', { name: 'Insert link' }).click();
  await page.goBack();
  await expect(popup).toHaveCount(0);
  await dialog.getByRole('button', { name: 'Insert link' }).click();
  await popup.getByRole('textbox').first().fill('www.example.org/page');
  await page.keyboard.press('Enter');
  await expect(text.locator('a')).toHaveAttribute('href', 'https://www.example.org/page');
  // Whoever has looked at a link writes where he presses next.
  await text.locator('a').click();
  await expect(popup).toBeVisible();
  await dialog.getByLabel('Name').click();
  await expect(dialog.getByLabel('Name')).toBeFocused();
  // So does a press beside it, which takes what was typed.
  await text.locator('a').click();
  await popup.getByRole('button', { name: 'Edit link' }).click();
  await popup.getByRole('textbox').first().fill('www.example.org/news');
  await dialog.getByRole('heading').first().click();
  await expect(text.locator('a')).toHaveAttribute('href', 'https://www.example.org/news');
  await text.click();
  await page.keyboard.press('Control+End');

  // A paste event made by a script inserts nothing by itself, so what appears in the text is the
  // work of the editor's own handler. The event has to bubble to reach listeners further up, and
  // be cancelable so that they can take it over.
  await text.evaluate((area) => {
    const clipboardData = new DataTransfer();
    const markup =
      '<p onclick="alert(1)">Film</p><iframe src="https://example.org/film"></iframe><script>alert(1)</script>';
    clipboardData.setData('text/html', markup);
    area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  await expect(text.locator('iframe')).toBeAttached();
  await page.keyboard.type('end');
  const saved = await save(page);
  // The s flag lets the dot run across line breaks. The order is checked as well: bold words, then
  // the link with its second address, then the player.
  expect(saved).toMatch(/<strong>Bold.*example.org\/news.*<iframe[^>]*example.org\/film/s);
  expect(saved).toContain('end');
  // Both the onclick attribute and the script contain alert, so one word covers the two. The
  // others would be traces of the editor in the stored text.
  expect(saved).not.toMatch(/alert|sandbox|jodit/);
});

test('a picture alone is a text too, and can be described later', async ({ page }) => {
  await page.route('https://example.org/**', (route) =>
    route.fulfill({
      contentType: 'image/svg+xml',
      body: '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40" />',
    }),
  );
  const { dialog, text } = await editText(page);
  const picture = text.locator('img');
  // Ends with a press on the picture, which selects it: the Delete key then removes it the first
  // time, and the second time its pop-up offers Edit. The route above answers with a drawing of 40
  // by 40, which gives the press something to hit.
  const insert = async () => {
    await dialog.getByRole('button', { name: 'Insert Image' }).click();
    await page.locator('.jodit-popup').getByRole('textbox').first().fill('example.org/a.png');
    await page.keyboard.press('Enter');
    await picture.click();
  };
  await insert();
  await page.keyboard.press('Delete');
  await expect(picture).toHaveCount(0);
  await insert();
  const edit = page.locator('.jodit-popup').getByRole('button', { name: 'Edit' });
  const settings = page.getByRole('dialog', { name: 'Image properties' });
  await edit.click();
  // What lies above the text closes alone.
  await page.keyboard.press('Escape');
  await expect(settings).toHaveCount(0);
  await picture.click();
  await edit.click();
  const field = (name: string) =>
    settings.locator('.jodit-form__group', { hasText: name }).getByRole('textbox');
  await field('Alternative').fill('A wind farm');
  await field('Link').first().fill('example.org/page');
  // Both ways out must ask first, because fields were changed. Keep editing has to leave these as
  // they are: Apply follows without filling them again, and the saved text is searched for their
  // values.
  for (const leave of [
    () => page.keyboard.press('Escape'),
    () => settings.getByRole('button', { name: 'Cancel' }).click(),
  ]) {
    await leave();
    await page.getByRole('button', { name: 'Keep editing' }).click();
  }
  await settings.getByRole('button', { name: 'Apply' }).click();
  await expect(settings).toHaveCount(0);
  // What is typed next is meant for the tool, not for the picture's place.
  await picture.click();
  await dialog.getByRole('button', { name: 'Insert link' }).click();
  await expect(page.locator('.jodit-popup').getByRole('textbox').first()).toBeFocused();
  await page.keyboard.press('Escape');
  expect(await save(page)).toMatch(/https:\/\/example.org\/page.*https:\/\/example.org\/a.png.*A wind farm/);
});

test('a tool keeps a description whose address is still missing, and undo leads back to where one wrote', async ({
  page,
}) => {
  await page.route('https://example.org/**', (route) => route.fulfill({ body: '' }));
  const { dialog, text } = await editText(page);
  const openTool = () => dialog.getByRole('button', { name: 'Insert Image' }).click();
  const pressBeside = () => dialog.getByRole('heading').first().click();
  await page.keyboard.type('We met ');
  await openTool();
  // Tab leads from the address to the description. The press beside the tool then finds no
  // address, so no picture can be made yet, but the description has to be there when the tool
  // opens again: the address typed next yields a picture that carries it.
  await page.keyboard.press('Tab');
  await page.keyboard.type('A wind farm');
  await pressBeside();
  await openTool();
  await page.keyboard.type('example.org/a.png');
  await pressBeside();
  await expect(text.getByAltText('A wind farm')).toHaveAttribute('src', 'https://example.org/a.png');
  await dialog.getByRole('button', { name: 'Undo' }).click();
  // Typed without a click, so undo must have put the caret back behind the first words. The final
  // pattern checks the order, and \W+ accepts whatever kind of space stands between the words.
  await page.keyboard.type('at ');
  // The key opens a dialog, which asks nothing when its link was inserted.
  await page.keyboard.press('Control+k');
  await expect(page.locator('.jodit-dialog').getByRole('textbox').first()).toBeFocused();
  await page.keyboard.type('example.org');
  await page.keyboard.press('Enter');
  await expect(page.locator('.jodit-dialog')).toHaveCount(0);
  await page.keyboard.type(' today');
  await expect(text).toHaveText(/^We met\W+at\W+example\.org\W+today\W*$/);
});

test('a dialog that was opened from a menu gives the focus back to its button', async ({ page }) => {
  await openPortal(page, 'editor');
  const button = page.locator('.navbar-menu-username button').first();
  await button.press('Enter');
  await page.locator('.edit-profile').press('Enter');
  // Moves the focus into the dialog first, so that Escape starts from there. The menu entry that
  // opened the dialog sits in a menu, hence the focus is expected on the menu's button.
  await page.getByRole('dialog').getByRole('textbox').first().focus();
  await page.keyboard.press('Escape');
  await expect(button).toBeFocused();
});

test('the period names its stops, refuses an end before its start, and closes by Escape or its chip', async ({
  page,
}) => {
  await openPortal(page, 'editor', '#search?filters[query]=solar');
  await page.getByRole('button', { name: 'Filters', exact: true }).click();
  await page.getByRole('button', { name: 'Last year', exact: true }).first().click();
  const period = page.locator('.archive');
  await expect(period.getByRole('button', { name: 'Apply' })).toBeHidden();
  await period.getByText('Own dates').click();
  await period.getByLabel('From', { exact: true }).fill('20/12/2026');
  await period.getByLabel('To', { exact: true }).fill('01/01/2026');
  await expect(period).toContainText('The end lies before the start.');
  await expect(period.getByRole('button', { name: 'Apply' })).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(period).toHaveCount(0);
  // The dates wait to be mended, and count then for whoever closes the panel.
  const chip = page.locator('.filters-panel .q-chip:has(.icon-calendar)');
  await expect(chip).toHaveText('Last year');
  await chip.click();
  await expect(period).toContainText('The end lies before the start.');
  // The start is still 20/12/2026 from before, so an end on 24/12/2026 mends the period. Closing
  // by the chip then applies it without the Apply button.
  await period.getByLabel('To', { exact: true }).fill('24/12/2026');
  await chip.click();
  await expect(chip).toContainText('24/12/2026');
  await expect(page).toHaveURL(/sliderValue\]=advanced/);
});

test('a moment is chosen by its day and its time, and a typed one must exist', async ({ page }) => {
  await page.goto('/m/?doc#/forms/form-editors');
  const field = page.locator('.field-moment');
  const input = field.getByRole('textbox');
  await field.getByRole('button', { name: 'Choose a date' }).click();
  // The hour is chosen before the day and the minutes after it, so the day must not reset the
  // time: 14, then 12, then 05 give 14:05 on the 12th.
  await field.getByLabel('Hours').selectOption('14');
  await field.getByText('12', { exact: true }).first().click();
  await field.getByLabel('Minutes').selectOption('05');
  await expect(input).toHaveValue('12/12/2025, 14:05');
  await field.getByRole('button', { name: 'Apply' }).click();
  // There is no minute 99, so the first text stays as it was typed and is not turned into another
  // moment. The second exists and is written out on leaving the field: day and month get two
  // digits, 98 becomes 1998, and 9:30 becomes 09:30.
  for (const [typed, shown] of [
    ['03/04/2026, 10:99', '03/04/2026, 10:99'],
    ['1/1/98 9:30', '01/01/1998, 09:30'],
  ]) {
    await input.fill(typed!);
    await input.blur();
    await expect(input).toHaveValue(shown!);
  }
});
