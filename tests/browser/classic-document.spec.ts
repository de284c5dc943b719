/*
 * Exercises the classic document viewer, both in a document's own window and at the desk, where a
 * list of lines stands beside the open document. A test loads one of the two and waits for the
 * toolbar, changes something as a user would, and compares the screen with what is expected or
 * with what saved reads from the server. To check refusals and conflicts, catchOnce answers or
 * holds back a single chosen action, or a second session or a direct request changes the document
 * meanwhile. The order counts: a catch is set before the press it should meet, and a colleague's
 * change comes after the page was loaded.
 */
import type { Route } from '@playwright/test';
import { expect, test, type Page } from './fixtures';
import { touchPhone } from './phone';

/**
 * Exact tells apart names that contain one another: "Edit" is also the beginning of "Edit the
 * summary" and a part of "Keep editing".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The rich text lives in the body of an iframe, which plain locators of the page don't reach into.
 * More than one open editor would make this ambiguous, so the test with parallel views searches
 * within its view.
 */
const editorBody = (page: Page) => page.frameLocator('.rich-editor iframe').locator('body');
/**
 * Reads what the server holds at this moment. A save that is still under way isn't in it yet,
 * hence the callers that poll.
 */
const saved = async (page: Page, id: number | string) =>
  (await page.request.get(`/rest/capitalized-documents/${id}?with_tags=true&with_rubriques=true`)).json();

/** Classic actions travel in the body, and the viewer sends some of its own accord. */
function catchOnce(page: Page, action: string, answer: (route: Route) => Promise<void>) {
  // The flag belongs to one registration, which answers a single request. Later requests fall back
  // to the handler registered before it and at last to the network, so two registrations refuse
  // two requests in a row.
  let isCaught = false;
  return page.route(/ajax\.php/, (route) => {
    // The action is searched as plain text in the body: a request without a body passes, and a
    // name that begins another one would catch that as well.
    if (isCaught || !route.request().postData()?.includes(`action=${action}`)) return route.fallback();
    // Set before the answer runs, since an answer may be held for a while: a repeated request must
    // pass in the meantime.
    isCaught = true;
    return answer(route);
  });
}

const refuse = (route: Route) => route.fulfill({ status: 500 });
/** Where nothing is typed, it leads to the platform's first page. */
const forbid = (route: Route) => route.fulfill({ status: 403 });

async function openWindow(page: Page, id: number): Promise<void> {
  await page.goto(`/mod.php?pid=${id}&edit=1`);
  await page.locator('.document-toolbar').waitFor();
}

/**
 * evaluateAll takes what is there without waiting, so the wait for the toolbar must come first.
 * The ids of the checkboxes are those of the documents, in the order of the lines.
 */
async function openDesk(page: Page): Promise<string[]> {
  await page.goto('/index.php?mod=diff&section=validate');
  await page.locator('#tab_content .document-toolbar').waitFor();
  return page.locator('[name="f_doc[]"]').evaluateAll((boxes) => boxes.map(({ id }) => id));
}

/** The first document of the desk, which is open, and the next one. */
async function openTwo(page: Page) {
  const [first = '', second = ''] = await openDesk(page);
  return {
    first,
    second,
    line: page.locator(`#tr${first}`),
    shown: page.locator(`#content_${first}`),
    read: (id: string) => page.locator(`#tr${id} .desk-line__title`).click(),
  };
}

// The session lands in the context of the test's page, and so holds for its popups too; a context
// from browser.newContext has its own cookies and signs in by itself.
test.beforeEach(({ page }) => page.request.get('/sign-in/editor', { maxRedirects: 0 }));

test('a title is corrected where it stands, and a refusal loses nothing', async ({ page }) => {
  await openWindow(page, 1499);
  await catchOnce(page, 'editTitle', forbid);
  await page.locator('#title_1499').press('Enter');
  await page.getByLabel('Title').fill('Films, <b>compost</b> & more');
  await page.keyboard.press('Enter');
  // Nothing is typed or focused between the two presses of Enter, so the field must have stayed
  // open after the refusal, with its text and the focus.
  await expect(page.locator('.inplace-editor__problem')).not.toBeEmpty();
  await page.keyboard.press('Enter');
  await expect(page.locator('#title_1499')).toHaveText('Films, <b>compost</b> & more');
  await expect(page.locator('#title_1499')).toBeFocused();
});

test('what is sent is the title that its editor sees', async ({ page }) => {
  await openWindow(page, 1499);
  const recommend = async () => {
    await button(page, 'Recommend').click();
    await page.getByText('By e-mail from the platform').click();
  };
  // Two catches refuse two saves, whichever presses send them. In the first round no dialog may
  // open, since it would name a title that isn't saved; the second round must get through with the
  // new one.
  for (let press = 0; press < 2; press += 1) await catchOnce(page, 'editTitle', refuse);
  await page.locator('#title_1499').press('Enter');
  await page.getByLabel('Title').fill('Films and compost');
  await recommend();
  await expect(page.locator('.inplace-editor__problem')).not.toBeEmpty();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await recommend();
  await expect(page.getByLabel('Subject')).toHaveValue(/Films and compost/);
});

test('a note is written beside a document, and its dates are changed where they stand', async ({ page }) => {
  await openWindow(page, 1499);
  await button(page, 'Details').click();
  await page.locator('#comment_1499').click();
  await page.keyboard.type('Ask Paul.\nThen decide on the next step');
  // In this field Enter begins a new line and Control+Enter saves. Escape asks first, as something
  // was changed, and "Keep editing" must give the focus back, or the keys that follow would miss
  // the field.
  await page.keyboard.press('Escape');
  await button(page, 'Keep editing').click();
  await page.keyboard.press('Control+Enter');
  await expect
    .poll(async () => (await saved(page, 1499)).authorComment)
    .toBe('Ask Paul.\nThen decide on the next step');

  const date = page.locator('#creationdate_1499');
  // Kept from before the refused change: once the message is closed, the date must read so again,
  // not as the 15th that was picked.
  const shown = await date.innerText();
  await date.click();
  await catchOnce(page, 'saveCreationDate', refuse);
  await page.locator('.qivCalendar').getByText('15', { exact: true }).click();
  await button(page, 'Close').last().click();
  await expect(date).toHaveText(shown);
  await date.click();
  await page.locator('.qivCalendar').getByText('16', { exact: true }).click();
  await expect(date).toContainText('16 ');

  const expires = page.locator('#expiredate_1499');
  await expires.click();
  await page.locator('.qivCalendar').getByText('15', { exact: true }).click();
  await expect(expires).toContainText('15 ');
  await expires.click();
  await button(page, 'Remove the date').click();
  await expect(expires).toHaveText('No date');
});

test('a text is saved without the marks that it shows, and a refusal loses nothing', async ({ page }) => {
  await openWindow(page, 1499);
  const before = await saved(page, 1499);
  await expect(page.locator('#text_1499 .term-mark').first()).toBeVisible();
  await page.keyboard.press('e');
  await editorBody(page).pressSequentially('First, this. ');
  await catchOnce(page, 'edit_text', forbid);
  await page.keyboard.press('Control+s');
  await button(page, 'Close').last().click();
  await expect(editorBody(page)).toContainText('First, this.');
  await button(page, 'Save').click();
  await expect(page.locator('#text_1499')).toContainText('First, this.');
  await expect(page.locator('#text_1499 .term-mark').first()).toBeVisible();
  await expect(button(page, 'Text')).toHaveAttribute('aria-pressed', 'true');
  const { body } = await saved(page, 1499);
  // The editor writes its own form of a blank that doesn't break.
  const plain = (text: string) => text.replaceAll('\n', '').replace(/&nbsp;|\u00A0/g, ' ');
  // Take the added words away and the body must equal the earlier one. A mark that was shown in
  // the text and saved along with it would be left over here.
  expect(plain(body).replace('First, this. ', '')).toBe(plain(before.body));
});

test('a translation is changed apart, and the choice of it outlives a document that has none', async ({
  page,
}) => {
  await openWindow(page, 1499);
  const before = await saved(page, 1499);
  await page.locator('.viewer_toolbar_langSelector').getByText('English').click();
  await button(page, 'Edit the summary').click();
  await editorBody(page).fill('In short, a pause.');
  await expect(page.locator('.viewer_toolbar_langSelector button').first()).toBeDisabled();
  await button(page, 'Save').click();
  await expect(page.locator('#summary_en_1499')).toHaveText('In short, a pause.');
  expect(await saved(page, 1499)).toMatchObject({
    summary: before.summary,
    translations: { en: { summary: 'In short, a pause.' } },
  });
  await openWindow(page, 1471);
  await openWindow(page, 1499);
  await expect(page.locator('#summary_en_1499')).toBeVisible();
});

test('a text that a colleague has saved meanwhile is replaced only by whoever says so', async ({
  page,
  browser,
  baseURL,
}) => {
  // A context of its own keeps its own cookies, so signing in the colleague doesn't replace the
  // editor's session in the first page.
  const colleague = await (await browser.newContext({ baseURL })).newPage();
  await colleague.request.get('/sign-in/admin', { maxRedirects: 0 });
  // Both editors are open before either of them saves, so both start from the same version. An
  // editor opened after the colleague's save would begin with the newer text, and nothing would
  // collide.
  for (const desk of [page, colleague]) {
    await openWindow(desk, 1499);
    await button(desk, 'Edit').click();
    await editorBody(desk).waitFor();
  }
  const save = async (desk: Page, text: string) => {
    await editorBody(desk).pressSequentially(text);
    await button(desk, 'Save').click();
  };
  await save(colleague, 'Theirs. ');
  await expect(colleague.locator('#text_1499')).toContainText('Theirs. ');
  await save(page, 'Mine. ');
  await button(page, 'Keep editing').click();
  // "Keep editing" must leave both sides alone: the draft stays in the editor and the colleague's
  // text on the server. Only the next Save, answered with "Replace", overwrites it.
  await expect(editorBody(page)).toContainText('Mine. ');
  expect((await saved(page, 1499)).body).toContain('Theirs. ');
  await button(page, 'Save').click();
  await button(page, 'Replace').click();
  await expect(page.locator('#text_1499')).toContainText('Mine. ');
  // What one has saved oneself is what the next change begins with.
  await button(page, 'Edit').click();
  await save(page, 'Again. ');
  await expect(page.locator('#text_1499')).toContainText('Again. Mine. ');

  // Who gives his own up finds the newer one.
  const title = page.getByLabel('Title', { exact: true });
  // A press: right after the last letters, a key would be taken for one of them.
  await page.locator('#title_1499').click();
  // The title changes on the server while its field is open here with the old one. That makes "My
  // title" collide, and after Escape the page must show the colleague's title rather than the one
  // it had when the field was opened.
  await colleague.request.patch('/rest/capitalized-documents/1499', { data: { title: 'Their title' } });
  await title.fill('My title');
  await title.press('Enter');
  await button(page, 'Keep editing').click();
  await expect(title).toBeFocused();
  await title.press('Escape');
  await expect(page.locator('#title_1499')).toHaveText('Their title');
});

test('the author of a post that a colleague has given it is replaced only by whoever says so', async ({
  page,
}) => {
  await openWindow(page, 1476);
  const author = page.locator('#author_1476');
  const field = author.getByRole('combobox');
  // The page was loaded before this, so what it shows as the author is out of date when the choice
  // below is made.
  await page.request.post('/rest/capitalized-documents/1476/authors', {
    data: { authors: ['The newsroom'] },
  });
  await author.getByRole('button').click();
  await field.pressSequentially('Olivia');
  const name = await page.getByRole('option', { name: 'Olivia' }).innerText();
  await field.pressSequentially(name.slice('Olivia'.length));
  // Whoever goes on means the name that he has typed, also before it is found.
  await page.locator('#title_1476').focus();
  await button(page, 'Keep the newer version').click();
  // Once the user turns to something else, the newer one shows.
  await page.locator('#title_1476').focus();
  await expect(author).toHaveText('The newsroom');
  await author.getByRole('button').click();
  await expect(field).toHaveAttribute('placeholder', 'The newsroom');
});

test('a draft in one parallel view is neither closed by "back" in another nor saved over its newer text', async ({
  page,
}) => {
  await openDesk(page);
  // Locators are looked up anew at each use, so this means whichever parallel view is active at
  // that moment, and edit and save follow it.
  const view = page.locator('.active_context');
  const edit = async (text: string) => {
    await view.getByRole('button', { name: 'Edit the summary' }).click();
    await view.frameLocator('.rich-editor iframe').locator('body').fill(text);
  };
  const save = () => view.locator('.rich-editor').getByRole('button', { name: 'Save' }).click();
  await edit('The older draft.');
  await button(page, 'Open another view').click();
  // The draft is in the other view, where it can't be seen from here; the export from this one
  // must still warn that unsaved text is left out.
  await view.locator('select', { hasText: 'Export as PDF' }).selectOption('Export as PDF');
  await expect(page.getByRole('alertdialog')).toContainText('Only saved text counts here.');
  await button(page, 'Cancel').click();
  await edit('The newer text.');
  await save();
  await expect(view.locator('[data-content-type="summary"]:visible')).toHaveText('The newer text.');

  const module = (name: string) => page.getByRole('tab', { name, exact: true });
  await module('Collection').click();
  await expect(module('Collection')).toHaveAttribute('aria-selected', 'true');
  await expect(view.getByRole('button', { name: 'Edit the summary' })).toHaveCount(0);
  await page.goBack();
  await expect(module('Dissemination')).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(view.frameLocator('.rich-editor iframe').locator('body')).toHaveText('The older draft.');
  // The stored summary is now newer than the one this draft began with, so saving has to ask.
  // "Keep editing" leaves the draft as it is.
  await save();
  await button(page, 'Keep editing').click();
  await expect(view.frameLocator('.rich-editor iframe').locator('body')).toHaveText('The older draft.');
});

test('a mail in one’s own program is named after the title as it was just corrected', async ({ page }) => {
  await openWindow(page, 1499);
  await page.locator('#title_1499').press('Enter');
  await page.getByLabel('Title').fill('Compost');
  // The title field is still open here. The press must have the new title taken over before the
  // address of the mail is made.
  await button(page, 'Recommend').click();
  const mail = page.waitForRequest(/^mailto:/);
  await page.getByText('With your mail program').click();
  expect((await mail).url()).toContain('subject=Compost&');
});

test('whoever stays after a press elsewhere finds his text, and writes on in his comment', async ({
  page,
}) => {
  await openDesk(page);
  await button(page, 'Edit').click();
  await editorBody(page).pressSequentially('One. ');
  const leave = () => page.getByRole('tab', { name: 'Collection', exact: true }).click();
  await leave();
  await expect(page.getByText('changed here')).toBeVisible();
  await button(page, 'Keep editing').click();
  await expect(editorBody(page)).toContainText('One. ');
  // Beside it he may have begun a comment since.
  const comment = page.locator('.comment-write__text:visible');
  await comment.pressSequentially('Half');
  await leave();
  await expect(page.getByText('What you have written about “')).toBeVisible();
  await button(page, 'Keep editing').click();
  // Typed without a click: "Keep editing" must give the focus back to the comment with the caret
  // after "Half", else the words come out in another order or elsewhere.
  await page.keyboard.type(' written');
  await expect(comment).toHaveText('Half written');
});

test('whoever goes from an unsaved text to another one loses neither, whatever he answers', async ({
  page,
  fail,
}) => {
  await openWindow(page, 1499);
  const answer = (name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click();
  await button(page, 'Edit').click();
  await editorBody(page).pressSequentially('Of the text. ');
  await button(page, 'Edit the summary').click();
  await answer('Save');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await editorBody(page).pressSequentially('News, in short. ');
  await expect(page.locator('#text_1499')).toContainText('Of the text. ');
  await button(page, 'Edit').click();
  await answer('Discard');
  await editorBody(page).pressSequentially('New: ');
  // Anchored at the start: right after "New: " comes the text that was saved, so the discarded
  // "News, in short. " hasn't got into it.
  await expect(editorBody(page)).toHaveText(/^New: Of the text\. /);
  // After a refusal, Escape leads back to the text.
  await button(page, 'Edit the summary').click();
  await fail({ path: '^/ajax', method: 'POST', status: 500 });
  await answer('Save');
  await expect(page.getByRole('alertdialog')).toContainText('The request failed');
  await page.keyboard.press('Escape');
  await expect(editorBody(page)).toHaveText(/^New: Of the text\. /);
});

test('whoever writes on after "Save" does so in the text', async ({ page, fail }) => {
  await openWindow(page, 1499);
  await button(page, 'Edit').click();
  await editorBody(page).pressSequentially('One. ');
  await fail({ path: '^/ajax', method: 'POST', delay: 1000 });
  // The save is delayed by a second, and "Two. " is typed during it. When the answer comes, the
  // editor must stay open and hold both, though the second part came after the press.
  const answer = page.waitForResponse(/ajax/);
  await button(page, 'Save').click();
  await page.keyboard.type('Two. ');
  await answer;
  await expect(editorBody(page)).toContainText('One. Two. ');
  // Who goes on to read sees what he has written, also before it has been saved.
  let goOn = () => {};
  // The executor runs at once, so goOn is already the function that resolves this promise; until
  // it is called, the save hangs without an answer.
  const held = new Promise<void>((resolve) => (goOn = resolve));
  await catchOnce(page, 'edit_text', (route) => held.then(() => forbid(route)));
  await button(page, 'Save').click();
  await button(page, 'Text').click();
  await expect(page.locator('#text_1499')).toContainText('One. Two. ');
  // Who comes back has it all in one editor when the save is refused.
  await button(page, 'Edit').click();
  await editorBody(page).pressSequentially('Zero. ');
  // The refusal comes only now, after "Zero. " was written in front of the unsaved text. The
  // editor must keep the longer text, not go back to what was sent.
  goOn();
  await expect(page.getByRole('alertdialog')).toContainText('could not be saved');
  await page.keyboard.press('Escape');
  await expect(editorBody(page)).toContainText('Zero. One. Two. ');
  await button(page, 'Save').click();
  await expect(page.locator('.rich-editor')).toHaveCount(0);
  await expect(page.locator('#text_1499')).toContainText('Zero. One. Two. ');
});

test('files are joined, shown, made the main document and taken away', async ({ page }) => {
  await openWindow(page, 1475);
  await expect(button(page, 'Files')).toBeHidden();
  // Builds the paste as an event with a file in its DataTransfer; it bubbles, so listeners on the
  // document hear it too. The inner function runs in the browser and sees nothing of the test's
  // variables, hence the name is passed as an argument.
  const paste = (name: string) =>
    page.evaluate((fileName) => {
      const clipboardData = new DataTransfer();
      clipboardData.items.add(new File(['Notes'], fileName, { type: 'text/plain' }));
      document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
    }, name);
  // Only what is pasted while the attachments show is meant for them.
  await paste('stray.txt');
  await button(page, 'Attachments (0)').click();
  await paste('notes.txt');
  await expect(page.locator('.attachment-line')).toContainText('notes.txt');
  await page.locator('.js-join').click();
  // The pasted notes.txt and the file joined by the last press make 2; had stray.txt been taken,
  // it would be 3.
  await expect(button(page, 'Attachments (2)')).toBeVisible();

  await button(page, 'Files').click();
  await page.locator('.classic-document .select').hover();
  await page.getByRole('menuitemradio', { name: 'document-1475.pdf' }).click();
  await page.getByLabel('Main document').check();
  await expect(button(page, 'Text')).toBeHidden();
  // This takes the main document itself away. The text, which wasn't offered while a file stood in
  // its place, must be offered again and show.
  await page.locator('.attachment-line', { hasText: '1475.pdf' }).getByRole('button').last().click();
  await page.getByRole('dialog').getByRole('button').last().click();
  await expect(page.locator('.attachment_name')).toHaveText('notes.txt');
  await button(page, 'Text').click();
  await expect(page.locator('#text_1475')).toBeVisible();
});

test('an expert opinion opens in a window, ready to be written, and holds its document', async ({ page }) => {
  await openWindow(page, 1471);
  // Each menu opens at its first press, also when the code of menus is there already.
  for (const [name, entry] of Object.entries({ Export: 'Word', Recommend: 'mail program' })) {
    await page.locator('.document-toolbar').getByRole('button', { name }).click();
    await page.getByRole('menuitem', { name: entry }).press('Escape');
    await expect(page.getByRole('menu')).toHaveCount(0);
  }
  const opening = page.waitForEvent('popup');
  await button(page, 'Write an expert opinion').click();
  const opinion = await opening;
  await editorBody(opinion).fill('It matters.');
  await button(opinion, 'Save').click();
  await expect(opinion.locator('.article-content')).toHaveText('It matters.');
  await expect(opinion.locator('.doc_summary > section')).toBeVisible();
  expect((await saved(page, 1471)).annexes).toMatchObject([{ title: expect.stringContaining('Montréal') }]);
});

test('a captured text neither runs nor leaves its box', async ({ page }) => {
  // The closing tags at the start would end the surrounding box if they were kept, and "Wide "
  // repeated 200 times makes a line of 1000 characters to test the width.
  const attack = `</section></div><script>window.hit = 1</script><img src="/favicon.ico" onload="window.hit = 1">
    <p style="position: fixed; inset: 0" class="classic-page">Cover</p><a href="https://elsewhere.example">Link</a>
    <p><span style="padding: 80px; border: 80px solid red">Paint</span></p><pre>${'Wide '.repeat(200)}</pre>`;
  await page.request.patch('/rest/capitalized-documents/1471', { data: { body: attack, summary: attack } });
  await openWindow(page, 1471);
  for (const id of ['#text_1471', '#summary_1471'])
    await expect(page.locator(id).getByText('Cover')).toHaveCSS('position', 'static');
  await expect(page.locator('#text_1471').getByText('Paint')).toHaveCSS('padding-top', '0px');
  // A difference of 0 means that nothing sticks out: the long line must scroll or wrap within its
  // own box.
  expect(await page.locator('#content_1471').evaluate((root) => root.scrollWidth - root.clientWidth)).toBe(0);
  await expect(page.locator('#text_1471 a')).toHaveAttribute('target', '_blank');
  expect(await page.evaluate(() => 'hit' in window)).toBe(false);
});

test('at the desk the line follows each change', async ({ page }) => {
  const { first, line, shown } = await openTwo(page);
  await shown.locator(`#title_${first}`).press('Enter');
  await page.getByLabel('Title', { exact: true }).fill('A better title');
  await page.keyboard.press('Enter');
  await expect(line).toContainText('A better title');
  // A field that closed under the held button would take the next one away from it.
  await shown.locator(`#bookmark_${first}`).click();
  await page.getByLabel('Source', { exact: true }).fill('The Evening Lamp');
  // The mouse button is held for 90 ms, in which the source field loses the focus and may close. A
  // click comes only if press and release hit the same element, so the layout must not shift in
  // between.
  await shown.locator(`#extern_url_${first}`).click({ delay: 90 });
  await expect(page.getByLabel('Address', { exact: true })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(line).toContainText('The Evening Lamp');
  const stars = shown.locator('.relevance-average__button');
  await stars.press('Enter');
  await page.locator('.relevance-overview .zelk-rating > i').nth(1).click();
  await button(page, 'Vote').press('Enter');
  await expect(stars).toHaveClass(/--voted/);
  // Voting mustn't take the focus away: it stays on "Vote", and Escape then gives it back to the
  // stars from which the overview was opened.
  await expect(button(page, 'Vote')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(stars).toBeFocused();
  await shown.locator(`#status_${first}`).click();
  await page.getByRole('menuitemradio', { name: 'Validated' }).click();
  await expect(line).toContainText('Validated');
  // The value follows from where the pointer lands: 66 pixels from the left edge gives the 4
  // polled below. Force skips Playwright's check that nothing covers that point.
  await shown.getByRole('slider', { name: 'Reliability' }).click({ position: { x: 66, y: 12 }, force: true });
  await expect.poll(async () => (await saved(page, first)).truth).toBe(4);

  await shown.getByRole('button', { name: 'Choose sections' }).click();
  await page.getByRole('dialog').getByRole('treeitem', { name: 'Health' }).locator('.q-checkbox').click();
  await page.getByRole('dialog').getByRole('button').last().click();
  await expect(shown.locator('.rubrique-chips')).toContainText('Health');
  await expect(line).toContainText('Health');
});

test('what is refused once its editor has gone on names its document', async ({ page }) => {
  const { first, second, shown, read } = await openTwo(page);
  const { title } = await saved(page, first);
  // The refusal waits until the second document is there, so it comes when its own document has
  // left the screen, and the message has to name that one by its title.
  await catchOnce(page, 'slider_truth', async (route) => {
    await page.locator(`#content_${second}`).waitFor();
    await refuse(route);
  });
  await shown.getByRole('slider', { name: 'Reliability' }).click({ position: { x: 48, y: 12 }, force: true });
  await read(second);
  await expect(page.getByRole('alertdialog')).toContainText(title);
  await button(page, 'Close').last().click();
  await read(first);
  await expect(shown).toBeVisible();
});

test('moving on saves a title, and a refusal is told over the next document', async ({ page }) => {
  const { first, second, line, shown, read } = await openTwo(page);
  await catchOnce(page, 'editTitle', refuse);
  await shown.locator(`#title_${first}`).press('Enter');
  await page.getByLabel('Title', { exact: true }).fill('The best title');
  await read(second);
  await expect(page.getByRole('alertdialog')).toContainText('The best title');
  await button(page, 'Close').last().click();
  await read(first);
  // The refused title is still in an open field, and nobody types it again. The catch is used up,
  // so this time Enter saves it and the line follows.
  await page.getByLabel('Title', { exact: true }).click();
  await page.keyboard.press('Enter');
  await expect(line).toContainText('The best title');
});

test('whoever moves on without saving is asked, and replaces what a colleague has saved only at the second time', async ({
  page,
}) => {
  const { first, second, shown, read } = await openTwo(page);
  await shown.getByRole('button', { name: 'Edit the summary' }).click();
  await editorBody(page).fill('Of the first.');
  await read(second);
  await page.getByRole('alertdialog').press('Escape');
  await expect(shown.frameLocator('.rich-editor iframe').locator('body')).toHaveText('Of the first.');
  await page.request.patch(`/rest/capitalized-documents/${first}`, { data: { summary: 'Theirs.' } });
  // In the first round "Keep editing" leaves the draft and the document in place; in the second
  // "Replace" overwrites the colleague's summary and goes on to the other document. The check at
  // the top of each round shows that the draft is still whole.
  for (const answer of ['Keep editing', 'Replace']) {
    await expect(shown.frameLocator('.rich-editor iframe').locator('body')).toHaveText('Of the first.');
    await read(second);
    await page.getByRole('alertdialog').getByRole('button', { name: 'Save' }).click();
    await button(page, answer).click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
  }
  await expect(page.locator(`#content_${second}`)).toBeVisible();
  expect((await saved(page, first)).summary).toBe('Of the first.');
});

test('a summary that is being saved while its editor moves on stays with its document', async ({ page }) => {
  const { first, second, shown, read } = await openTwo(page);
  const before = await saved(page, first);
  const summary = await page.locator(`#summary_${first}`).innerText();
  await read(second);
  await page.locator(`#content_${second}`).getByRole('button', { name: 'Edit the summary' }).click();
  await editorBody(page).fill('Of the second.');
  let goOn = () => {};
  const held = new Promise<void>((resolve) => (goOn = resolve));
  // Holds the save until the first document shows again, then lets it through to the server. Its
  // answer thus arrives while another document is on screen, and must change only the one it was
  // sent for.
  await catchOnce(page, 'editSummary', (route) => held.then(() => route.continue()));
  await button(page, 'Save').click();
  await read(first);
  await expect(shown).toBeVisible();
  goOn();
  await expect(page.locator(`#summary_${second}`)).toHaveText('Of the second.');
  await expect(page.locator(`#summary_${first}`)).toHaveText(summary);
  await expect.poll(async () => (await saved(page, second)).summary).toBe('Of the second.');
  expect((await saved(page, first)).summary).toBe(before.summary);
});

test('a summary that is refused once its editor has gone on is named, and isn’t lost', async ({ page }) => {
  const { first, second, shown, read } = await openTwo(page);
  const { title } = await saved(page, first);
  await catchOnce(page, 'editSummary', async (route) => {
    await page.locator(`#content_${second}`).waitFor();
    await refuse(route);
  });
  await shown.getByRole('button', { name: 'Edit the summary' }).click();
  await editorBody(page).fill('Of the first again.');
  await button(page, 'Save').click();
  await read(second);
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText(`to the summary of “${title}” could not be saved`);
  await question.getByRole('button', { name: 'Try again' }).click();
  await expect(question).toBeHidden();
  // Read once, without polling: the question may close only when the repeated save is through.
  expect((await saved(page, first)).summary).toBe('Of the first again.');
  await read(first);
  await expect(shown).toBeVisible();
});

test('what is changed in a document’s own window shows at the desk once that is closed', async ({ page }) => {
  const { second } = await openTwo(page);
  const opening = page.waitForEvent('popup');
  await page.evaluate(`tab_manager.displayArticleInPopup('${second}')`);
  const popup = await opening;
  await popup.locator('.document-toolbar').waitFor();
  await popup.locator(`#title_${second}`).press('Enter');
  await popup.getByLabel('Title', { exact: true }).fill('From its window');
  await popup.keyboard.press('Enter');
  // The title standing in place of its field again shows that the editing has ended; closing the
  // window before that could cut the save off.
  await expect(popup.locator(`#title_${second}`)).toBeVisible();
  await popup.evaluate('window.close()');
  await expect(page.locator(`#tr${second}`)).toContainText('From its window');
});

test('the discussion of a document that is shown again counts for that document', async ({ page }) => {
  const { first, second, shown, read } = await openTwo(page);
  await read(second);
  await expect(shown).toBeHidden();
  await read(first);
  // Read before writing, so the check is a difference, as 3 becoming 4, and holds for whatever
  // number of comments there is. The line at the desk must count along.
  const count = Number(await shown.locator('.comments__total').innerText());
  await shown.locator('.comments__write [contenteditable]').fill("Worth April's next letter");
  await shown.locator('.comments__write').getByRole('button', { name: 'Publish' }).click();
  await expect(page.locator(`#nb_comment_${first}`)).toContainText(String(count + 1));
  await shown.getByLabel('Search the comments').first().fill('next letter');
  await page.keyboard.press('Enter');
  const found = shown.locator('.comments-results .listItem');
  await expect(found).toContainText("April's");
  await found.click();
  await expect(shown.locator('.comment-container', { hasText: 'next letter' })).toBeFocused();
});

test('a colleague’s answer joins the comments, and leaves alone what is written meanwhile', async ({
  page,
  browser,
  baseURL,
  fail,
}) => {
  const [first, second] = await openDesk(page);
  const shown = page.locator(`#content_${first}`);
  const comment = shown.locator('.comment-write__text');
  await comment.waitFor();
  await page.locator(`#tr${second} .desk-line__title`).click();
  await expect(shown).toBeHidden();
  const { request: colleague } = await browser.newContext({ baseURL });
  await colleague.get('/sign-in/reader', { maxRedirects: 0 });
  const comments = `/rest/capitalized-documents/${first}/comments`;
  await colleague.post(comments, { data: { content: 'Ask Nora' } });
  await fail({ path: comments, method: 'GET', delay: 1500 });
  // Waiting for this request, whose answer is delayed by 1.5 seconds, lets the comment be begun
  // before the colleague's words arrive.
  const reading = page.waitForRequest((request) => request.url().includes(comments));
  await page.locator(`#tr${first} .desk-line__title`).click();
  await reading;
  await comment.click();
  await page.keyboard.type('Thank');
  await expect(shown.locator('.comment-content', { hasText: 'Ask Nora' })).toBeVisible();
  // Typed on without a click: the colleague's comment that joined the list in between must have
  // left the focus and the caret in place.
  await page.keyboard.type(' you');
  await expect(comment).toHaveText('Thank you');
});

test('who leaves soon after a page has opened in a frame is asked once', async ({ page }) => {
  await openWindow(page, 1471);
  await page.evaluate('openingOriginalFrame = 1');
  // Browsers ask only somebody who has used the page.
  await page.mouse.click(5, 300);
  const leave = () => page.evaluate("location.assign('/m/')");
  const asking = page.waitForEvent('dialog');
  // Not awaited until the question is answered, since leaving is held up for as long as it stands.
  const leaving = leave();
  const question = await asking;
  expect(question.type()).toBe('beforeunload');
  await question.dismiss();
  await leaving;
  await leave();
  await expect(page).toHaveURL(/\/m\//);
});

test('a comment that is written while its document is translated stays, and the translation shows after it', async ({
  page,
  fail,
}) => {
  await openDesk(page);
  await page.getByRole('button', { name: /^Astrovenn rachète/ }).click();
  const title = page.locator('#tab_content [id^="title_"]').filter({ visible: true });
  await expect(title).toHaveText(/^Astrovenn rachète/);
  await title.press('Enter');
  // The field isn't closed after typing, so "Translate" has to have the title saved first: at the
  // end the English title must close with "in June" as well.
  await page.getByLabel('Title').press('Control+End');
  await page.keyboard.type(' in June');
  await fail({ path: '/translations/', delay: 1500 });
  // Set up before the press, as an answer that came earlier would be missed. The comment is typed
  // before it arrives, during the 1.5 seconds that the translation is held back.
  const lineChanged = page.waitForResponse((answer) =>
    Boolean(answer.request().postData()?.includes('updateMailerViewLine')),
  );
  await button(page, 'Translate').click();
  const comment = page.locator('.comments__write [contenteditable]').filter({ visible: true });
  await comment.click();
  await page.keyboard.type('Ask Paul');
  await lineChanged;
  await expect(page.getByText('It will show anew once you have finished writing.')).toBeVisible();
  await expect(comment).toHaveText('Ask Paul');
  await button(page, 'Publish').click();
  await expect(page.locator('.viewer_toolbar_langSelector').first()).toContainText('English');
  await expect(page.locator('.comment-content', { hasText: 'Ask Paul' })).toBeVisible();
  await page.locator('.viewer_toolbar_langSelector').getByText('English').first().click();
  await expect(title).toHaveText(/^Astrovenn buys .* in June\s*$/);
});

test.describe('on a phone', () => {
  test.use(touchPhone);

  test('a translated document stays open, and Back closes its menu first', async ({ page }) => {
    await page.request.get('/sign-in/editor', { maxRedirects: 0 });
    await page.goto('/index.php?mod=diff');
    await page.getByRole('button', { name: /^Astrovenn rachète/ }).tap();
    await button(page, 'More actions').waitFor();
    // The document is requested again after translating. Without this wait the menu might be
    // opened on the old view and vanish with it.
    const shownAnew = page.waitForResponse((answer) =>
      Boolean(answer.request().postData()?.includes('editArticle')),
    );
    await button(page, 'Translate').tap();
    await shownAnew;
    await button(page, 'More actions').tap();
    await expect(page.locator('.q-menu')).toBeVisible();
    // The first Back may close the menu only, so the document's button is still there; the second
    // one leaves the document.
    await page.goBack();
    await expect(page.locator('.q-menu')).toBeHidden();
    await expect(button(page, 'More actions')).toBeVisible();
    await page.goBack();
    await expect(button(page, 'More actions')).toBeHidden();
  });

  test('an author is offered as soon as his name is typed', async ({ page }) => {
    await page.request.get('/sign-in/editor', { maxRedirects: 0 });
    await openWindow(page, 1476);
    const author = page.locator('#author_1476');
    await author.getByRole('button').tap();
    // Letter by letter, so that each one raises its own key and input events; fill would set the
    // value in one go.
    await author.getByRole('combobox').pressSequentially('Olivia');
    await page.getByRole('option', { name: 'Olivia' }).tap();
    await expect(author).toContainText('Olivia');
  });
});
