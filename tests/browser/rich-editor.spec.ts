/*
 * Tests the rich text editor on document 1471: formatting, search, source, pictures, pasting and
 * translation. Each test starts with edit, which signs in, overwrites the stored text and opens
 * the editor. textIn then reaches into the editor's frame, #text_1471 is the text as the page
 * shows it, and savedText asks the server what was stored. As all tests write the same document,
 * they would disturb each other if they ran at once against one server.
 */
import { expect, test, type Page } from './fixtures';

/**
 * Compared letter by letter with the saved text, so the order and quoting of the attributes
 * matter.
 */
const PLAYER = '<iframe src="https://player.example/1" width="400" height="100"></iframe>';
/**
 * Serves both as the answer for outside addresses and as the file that is uploaded. The picture
 * tests count on its width of 1.
 */
const DOT = Buffer.from('R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==', 'base64');

/**
 * Exact, because names overlap here: "Save" would otherwise also find "Save and go on" and "Save
 * and clean".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const textIn = (page: Page) => page.frameLocator('#edit_text_1471_ifr').locator('body');
/**
 * Reads once and doesn't wait, so a test must first see a sign that saving has finished.
 */
const savedText = async (page: Page): Promise<string> =>
  (await (await page.request.get('/rest/capitalized-documents/1471')).json()).body;

async function openEditor(page: Page): Promise<void> {
  await page.goto('/mod.php?pid=1471&edit=1');
  await page.locator('.document-toolbar').waitFor();
  await button(page, 'Edit').click();
  await page.locator('.editor_toolbar_toggle_button').waitFor();
}

/**
 * The order is fixed: writing the text needs the sign-in, and the editor loads the text as it
 * stands when the page opens.
 */
async function edit(page: Page, body: string): Promise<void> {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.request.patch('/rest/capitalized-documents/1471', { data: { body } });
  await page.route('https://*.example/**', (route) => route.fulfill({ body: DOT, contentType: 'image/gif' }));
  await openEditor(page);
  // Begins to listen before the click, since a quick answer could otherwise be missed. Requests
  // without a body count as an empty text.
  const remembering = page.waitForResponse((answer) =>
    /setPreference/.test(answer.request().postData() ?? ''),
  );
  await page.locator('[data-ui-name="on"]').click();
  // The choice must be stored before a test opens the page again, as the first one does without
  // switching the editor on anew.
  await remembering;
}

test('a text is formatted, searched and changed in its source, and keeps its player', async ({ page }) => {
  // Forty paragraphs push the last needle out of sight, so that the search has to scroll to it.
  const filling = '<p>More of it.</p>'.repeat(40);
  await edit(page, `<p>Head</p><p>A needle.</p>${PLAYER}${filling}<p>The last needle.</p>`);
  await openEditor(page);
  const text = textIn(page);
  // Three clicks select the paragraph. The position aims at its beginning, since the short word
  // fills only a small part of the line.
  await text.getByText('Head').click({ clickCount: 3, position: { x: 5, y: 8 } });
  await button(page, 'Italic').click();
  await button(page, 'Align Center').click();
  await expect(text.locator('p[style*="center"] em')).toHaveText('Head');

  // Enter goes from one place to the next, and never into the text.
  await text.getByText('More of it.').first().click();
  await page.keyboard.press('Control+h');
  const search = page.locator('.jodit-ui-search');
  await search.getByPlaceholder('Search for').fill('needle');
  for (const place of ['1/2', '2/2']) {
    await page.keyboard.press('Enter');
    await expect(search.locator('.jodit-ui-search__counts')).toContainText(place);
  }
  await expect(text.getByText('The last needle.')).toBeInViewport();
  // Scrolling to the find mustn't carry the search field out of sight.
  await expect(search.getByPlaceholder('Search for')).toBeInViewport();
  await search.getByPlaceholder('Replace with').fill('pin');
  // Enter in this field replaces the current find, which is the second. The first needle stays,
  // and the saved text is expected to hold it.
  await page.keyboard.press('Enter');
  await expect(text).toContainText('The last pin.');
  // What the new word holds of the old one isn't replaced again.
  await search.getByPlaceholder('Search for').fill('pin');
  await search.getByPlaceholder('Replace with').fill('pins');
  // "pins" contains "pin", so a second Enter could find its own result and make "pinss". The full
  // stop in the expectation would then no longer match.
  for (let time = 0; time < 2; time += 1) {
    await page.keyboard.press('Enter');
    await expect(text).toContainText('The last pins.');
  }
  await search.locator('[data-ref="cancel"]').click();

  await button(page, 'Full screen').click();
  await expect(page.locator('.editor_toolbar_toggle_button')).toBeHidden();
  await button(page, 'Cancel').click();
  // Escape answers the question about leaving with no, so the unsaved changes must still be there.
  await page.getByRole('alertdialog').press('Escape');
  await expect(text).toContainText('The last pins.');

  await button(page, 'Source code').click();
  const source = page.locator('.jodit-source textarea');
  const attack = '<meta http-equiv="refresh" content="0;url=/"><iframe srcdoc="x"></iframe>';
  // Puts new markup before and after the text. The heading at the end tells when the editor has
  // taken the source over, so the absence of the first two elements is checked after that.
  await source.fill(`${attack}${await source.inputValue()}<h3>Typed</h3>`);
  await button(page, 'Source code').click();
  await expect(text.locator('h3')).toHaveText('Typed');
  // The player may stay, but while it is edited its frame must carry a sandbox attribute.
  await expect(text.locator('meta, iframe:not([sandbox]), [srcdoc]')).toHaveCount(0);
  await button(page, 'Source code').click();
  await source.press('Control+End');
  // Goes in without key presses and is saved straight from the source view, so saving must take
  // what stands in the source and not the last formatted state.
  await page.keyboard.insertText('<p>At the last moment</p>');
  await page.keyboard.press('Control+s');
  await expect(page.locator('#text_1471')).toContainText('At the last moment');
  // Here the player has to be as it was given, without the sandbox attribute it has during
  // editing. The first needle is untouched.
  expect(await savedText(page)).toContain(`<em>Head</em></p><p>A needle.</p>${PLAYER}`);
});

test('a picture goes in by its address or as a file, and shows in the portal', async ({ page, fail }) => {
  await edit(page, '<p>End</p>');
  const text = textIn(page);
  const dialog = page.getByRole('dialog');
  await text.getByText('End').click();
  await button(page, 'Insert a picture').click();
  await dialog.getByLabel('Ready pictures').selectOption('Energy');
  await expect(dialog.getByLabel('Address of the picture')).toHaveValue(/^data\.php\?qiv_id=/);
  await expect(dialog.getByLabel('Width')).toHaveValue('640');
  await dialog.getByLabel('Address of the picture').fill('https://press.example/a.gif');
  await dialog.getByLabel('Description').fill('Plant');
  // The width is measured anew for the new address. Waiting for 1 keeps that measurement from
  // overwriting the 120 entered next.
  await expect(dialog.getByLabel('Width')).toHaveValue('1');
  await dialog.getByLabel('Width').fill('120');
  // The first attempt to store the picture fails: the dialog stays open with its entries and
  // nothing goes into the text. The same button then succeeds.
  await fail({ path: '/data.php', method: 'POST', status: 500 });
  await button(page, 'Insert').click();
  await expect(dialog).toContainText("couldn't be stored");
  await expect(text.locator('img')).toHaveCount(0);
  await button(page, 'Insert').click();
  // The outside address is gone: the text points to a copy stored by the platform.
  await expect(text.getByAltText('Plant')).toHaveAttribute('src', /^data\.php\?qiv_id=/);

  // With the picture selected, the same dialog changes it, so its button reads "Update". The
  // description isn't entered again and must survive to the end.
  await text.getByAltText('Plant').click();
  await button(page, 'Insert a picture').click();
  await dialog.getByLabel('From a file').check();
  await dialog.locator('[type="file"]').setInputFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: DOT });
  await dialog.getByLabel('Alignment').selectOption('right');
  await button(page, 'Update').click();
  await expect(text.locator('img')).toHaveAttribute('src', /qiv_id=upload/);
  await expect(text.locator('img')).toHaveCSS('float', 'right');
  await button(page, 'Save').click();
  await expect(page.locator('#text_1471 img')).toHaveAttribute('alt', 'Plant');

  // The portal stands elsewhere, and finds the picture all the same. The text flows around it.
  await page.goto('/m/#capitalized-documents/1471');
  const picture = page.locator('.article-content').getByAltText('Plant');
  // The natural width is 0 until a picture has loaded and stays 0 if its address leads nowhere, so
  // 1 proves that the relative address was resolved from the portal as well.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1);
  await expect(page.locator('.picture-with-actions', { has: page.getByAltText('Plant') })).toHaveCSS(
    'float',
    'right',
  );
});

test('texts are pasted plain or from a word processor, and cleaning can be undone', async ({ page }) => {
  await edit(page, '<p style="color: red">Red</p>');
  const text = textIn(page);
  const dialog = page.getByRole('dialog');
  await text.getByText('Red').click();
  await button(page, 'Paste as plain text').click();
  // The tags must arrive as visible letters and not as bold type, and the check after cleaning
  // looks for them in the text.
  await dialog.getByLabel('Paste your text here').fill('<b>Plain</b>\n\nTwo');
  await button(page, 'Insert').click();
  await button(page, 'Paste from a word processor').click();
  // Fills the box directly, without the clipboard. Its colour has to be dropped on the way into
  // the text.
  await dialog.getByRole('textbox').evaluate((box) => (box.innerHTML = '<h2 style="color: blue">Word</h2>'));
  await button(page, 'Insert').click();
  await expect(text.locator('h2:not([style])')).toHaveText('Word');

  // What was typed is cleaned, too.
  await button(page, 'Clean the text').click();
  await button(page, 'Save and clean').click();
  await expect(text.locator('[style]')).toHaveCount(0);
  await expect(text).toContainText('<b>Plain</b>');
  await button(page, 'Undo').click();
  // Waits for at least one styled element: undoing has to bring back the look that cleaning
  // removed.
  await expect(text.locator('[style]')).not.toHaveCount(0);
  await button(page, 'Revert to the original document').click();
  await expect(text.locator('[style]')).toHaveCount(0);
  // Reverting is itself a step that can be undone, so the styled text returns once more.
  await button(page, 'Undo').click();
  await expect(text.locator('[style]')).not.toHaveCount(0);
  await button(page, 'Save').click();
  await expect(page.locator('#text_1471 h2')).toHaveText('Word');
  expect(await savedText(page)).toContain('<h2>Word</h2>');
});

test('what is sent is the text that its editor sees', async ({ page }) => {
  await edit(page, '<p>End</p>');
  await textIn(page).getByText('End').click();
  // Left unsaved on purpose, so that the words can reach the server only through "Save and go on".
  await page.keyboard.type(' as seen');
  await page.getByRole('button', { name: 'Recommend' }).click();
  await page.getByText('By e-mail from the platform').click();
  await button(page, 'Save and go on').click();
  // The dialog shows that saving is over, which the single read on the next line depends on.
  await expect(page.getByRole('dialog')).toContainText('Your address');
  expect(await savedText(page)).toContain('End as seen');
});

test('a paragraph that is copied from a page of ours brings what its author chose, not the look of the page', async ({
  page,
}) => {
  await edit(page, '<p>Plain, <strong>bold</strong> and <span style="color: #c00">red</span>.</p>');
  await page.locator('#text_1471').evaluate((text) => {
    const found = Object.assign(document.createElement('mark'), { className: 'term-mark term-mark--yellow' });
    found.textContent = 'Plain';
    // The paragraph's first piece of text, "Plain, ", becomes a marked "Plain" followed by ", ".
    // It reads the same as before but now carries a highlight that belongs to the page.
    text.querySelector('p')!.firstChild!.replaceWith(found, ', ');
    // As in the block that shows the documents of a synthesis.
    const block = text.cloneNode(true) as HTMLElement;
    // The copy needs an id of its own to stay distinct from the original, and must be shown
    // whatever state it was cloned in, since hidden text can't be selected and copied.
    Object.assign(block, { id: 'cited', hidden: false });
    block.style.cssText = 'background: var(--sunken)';
    document.body.append(block);
    window.getSelection()!.selectAllChildren(block.querySelector('p')!);
  });
  await page.keyboard.press('Control+c');
  const text = textIn(page);
  // Everything is selected first, so the pasted paragraph replaces the text and what remains comes
  // from the clipboard alone.
  await text.press('Control+a');
  await text.press('Control+v');
  await expect(text).toHaveText('Plain, bold and red.');
  // The author's #c00 is 204, 0, 0 in decimal numbers. Colour and bold type are his choice and
  // must survive.
  await expect(text.getByText('red', { exact: true })).toHaveCSS('color', 'rgb(204, 0, 0)');
  await expect(text.getByText('bold', { exact: true })).toHaveCSS('font-weight', /^[67]00$/);
  await expect(text.locator('mark')).toHaveCount(0);
  await button(page, 'Save').click();
  await expect(page.locator('.rich-editor')).toHaveCount(0);
  const body = await savedText(page);
  expect(body).toContain('Plain');
  // Browsers write computed styles into what they copy. These are the traces of the page's look
  // that mustn't be stored with the text.
  expect(body).not.toMatch(/background-color: rgb|font-family|font-size|rgb\(23, 37, 42\)/);
});

test('what is copied within a text keeps what its author chose, even where pages of ours look like that', async ({
  page,
}) => {
  await edit(page, '<p>Some <span style="font-size: 15px; background-color: #fff">small</span> print</p>');
  const text = textIn(page);
  await text.press('Control+a');
  await text.press('Control+c');
  // Emptied before pasting, so that the styles found afterwards can't be left over from the first
  // text.
  await text.press('Delete');
  await text.press('Control+v');
  await expect(text.getByText('small')).toHaveCSS('font-size', '15px');
  // White as the browser reports it. The author set it himself, so it stays although it may equal
  // the page's background.
  await expect(text.getByText('small')).toHaveCSS('background-color', 'rgb(255, 255, 255)');
});

test('bold that a text from elsewhere has brought can be taken away', async ({ page }) => {
  await edit(page, '<p><b>Old</b> text</p>');
  const text = textIn(page);
  await text.getByText('Old').dblclick();
  await button(page, 'Bold').click();
  await expect(text.locator('p')).toHaveText('Old text');
  // The text came with a b element, not a strong one. Neither may remain once the button has been
  // pressed.
  await expect(text.locator('b, strong')).toHaveCount(0);
});

test('a corrected word opens no gaps in a text from the web, whose translation takes the place of its editor', async ({
  page,
  fail,
}) => {
  // Loose text, a line break and empty paragraphs, as texts from the web have them. The correction
  // is made in the last paragraph only.
  await edit(page, 'Un.<br>Et.<p></p><p><span></span></p><p>Deux.</p>');
  await textIn(page).getByText('Deux.').click();
  await page.keyboard.type('Trois. ');
  await button(page, 'Translate').click();
  await button(page, 'Save and go on').click();
  await expect(page.locator('#text_en_1471')).toContainText('Trois.');
  await expect(page.locator('#text_en_1471')).toBeVisible();
  // Two paragraphs are left: the loose lines have been wrapped into the first, the empty ones are
  // gone, and no tag stands around the corrected words.
  expect(await savedText(page)).toMatch(/^<p>Un\.<br>Et\.<\/p>\s*<p>[^<]*Trois[^<]*<\/p>\s*$/);

  // Who writes on until it comes isn't interrupted, and sees it once he has finished.
  await button(page, 'Edit').click();
  const translation = page.frameLocator('#edit_text_en_1471_ifr').locator('body');
  await translation.getByText('Trois.').click();
  // A second's delay leaves time to be back in the editor before the translation arrives.
  await fail({ path: 'translations/auto', delay: 1000 });
  await button(page, 'Translate').click();
  await button(page, 'Edit').click();
  await translation.getByText('Trois.').click();
  await expect(page.getByText('It will show anew once you have finished')).toBeVisible();
  await page.keyboard.type('Four. ');
  await expect(page.getByRole('alertdialog')).toBeHidden();
  // Typed after the translation was announced. "Four. Five." must stand together in the end, so
  // neither the focus nor the caret may have moved.
  await page.keyboard.type('Five. ');
  await page.keyboard.press('Control+s');
  await expect(page.locator('#text_en_1471')).toBeVisible();
  await expect(page.locator('#text_en_1471')).toContainText('Four. Five.');
});

test('an editor without changes makes room for a translation, not for the choice of its languages', async ({
  page,
}) => {
  // The real configuration is fetched and one setting changed. This has to be in place before edit
  // opens the page that reads it.
  await page.route('**/rest/config*', async (route) => {
    const response = await route.fetch();
    const config = await response.json();
    config.documentsI18n.chooseLanguagesBeforeTranslation = true;
    await route.fulfill({ response, json: config });
  });
  await edit(page, '<p>Un.</p>');
  // Looks in the dialog alone, as the editor behind it has "Cancel" and "Translate" buttons of its
  // own.
  const press = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click();
  await button(page, 'Translate').click();
  await press('Cancel');
  // Works only if the editor is still open, so cancelling the choice of languages mustn't have
  // closed it.
  await textIn(page).click();
  await button(page, 'Translate').click();
  await press('Translate');
  // Nothing was typed, so the editor closes without a question about saving.
  await expect(page.locator('.rich-editor')).toHaveCount(0);
  await expect(page.locator('#text_en_1471')).toContainText('Un.');
});
