/*
 * Drives the list of documents at `index.php?mod=diff` through a browser, as an analyst uses it:
 * searching, reading, writing, filing, and working in several views or tabs. Most tests start with
 * `open`, which waits for list, tree and document and returns the ids of the lines in order. The
 * helpers return locators, which look at the page anew at each use; `ids`, `saved` and `innerText`
 * give the state of one moment, taken before a step to compare with after it. Where the order of
 * events matters, `fail` or `page.route` slows, breaks or holds back an answer, so that the next
 * step surely comes first.
 */
import { expect, mainButton, test, type Page } from './fixtures';

/**
 * Takes the first match, because the same name can stand on several buttons and Playwright refuses
 * to act on more than one. `exact` has no effect when the name is a pattern.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first();
/**
 * Only chips in sight count, so those of a view that is hidden don't disturb the comparison.
 */
const chips = (page: Page) => page.locator('.filter-refine-chip:visible');
const lines = (page: Page) => page.locator('#list_article tr');
const titleIn = (page: Page, index: number) => lines(page).nth(index).locator('[data-summary]');
const range = (page: Page) => page.locator('.active_context .desk__range');
/**
 * The document in the visible tab of the active view. Tabs and views in the background keep theirs
 * in the page, so a plain `.classic-document` could find several.
 */
const shown = (page: Page) => page.locator('.active_context #tab_content > :visible > .classic-document');
/**
 * A section is found by its label, as its text also holds the count: `Energy(57)`.
 */
const section = (page: Page, name: string) =>
  page.locator(`.active_context #diff_tree_selector_trees_section [data-label="${name}"]`);
/**
 * Cuts `tr` off the id of each row: `tr1471` gives `1471`. It doesn't wait, so the list has to
 * have arrived before.
 */
const ids = (page: Page) => lines(page).evaluateAll((rows) => rows.map(({ id }) => id.slice(2)));
/**
 * Asks the server and not the page, with the page's cookies, to tell what is really stored from
 * what is only shown.
 */
const saved = async (page: Page, id: string) =>
  (await page.request.get(`/rest/capitalized-documents/${id}?with_rubriques=1&with_tags=1`)).json();

/**
 * The bracket belongs to the count in the tree, which can come later than the list. Only when it
 * and the document are there are the ids read.
 */
async function open(page: Page): Promise<string[]> {
  await page.goto('/index.php?mod=diff');
  await expect(section(page, 'Energy')).toContainText('(');
  await expect(shown(page)).toBeVisible();
  return ids(page);
}

/**
 * The entries show only while the pointer is on the tab, so it hovers first and then clicks.
 */
async function fromMenu(page: Page, name: RegExp): Promise<void> {
  await page.getByRole('tab', { name: 'Dissemination' }).hover();
  await page.getByRole('menuitem', { name }).click();
}

test('an analyst narrows the list, finds the same search after a reload, and widens it again', async ({
  page,
}) => {
  await open(page);
  // Kept as the measure for the end of the test: when the last chip is gone, the range has to be
  // the same again.
  const everything = await range(page).innerText();
  /** The tree counts what the list holds. */
  const expectSearch = async (...labels: string[]) => {
    // Both sides are sorted, because the order in which the chips stand is not what is tested.
    await expect.poll(async () => (await chips(page).allInnerTexts()).toSorted()).toEqual(labels.toSorted());
    // List and tree get their numbers separately, so both are read again until they agree. The
    // short timeout within matters: with a total that is already out of date, a longer one would
    // only wait for a text that never comes.
    await expect(async () => {
      const total = (await range(page).innerText()).split('of ')[1];
      await expect(section(page, 'Energy')).toHaveText(`Energy(${total})`, { timeout: 500 });
    }).toPass();
  };
  await section(page, 'Energy').click();
  await expectSearch('Energy');
  await button(page, 'Next page').click();
  // A page holds twenty lines, so the second one starts at 21.
  await expect(range(page)).toContainText('21-40');

  await page.locator('.js-diff-input-search').fill('power');
  await page.keyboard.press('Enter');
  // New words lead back to the first page; the place 21-40 belonged to the former search.
  await expect(range(page)).toContainText(/^1-/);
  await button(page, 'Status and type').click();
  for (const name of ['Proposed', 'Published'])
    await page.getByRole('checkbox', { name, exact: true }).click();
  await button(page, 'Apply').click();
  await expectSearch('Energy', 'power', 'Proposed', 'Published');
  await button(page, 'Hashtags').click();
  await page.locator('.hashtag-autocomplete-popup :focus').fill('#solar OR #wind');
  await button(page, 'Save').click();
  // The whole expression with OR makes a single chip: four from before and this one.
  await expect(chips(page)).toHaveCount(5);
  await button(page, 'More filters').click();
  await page.getByLabel('Language').selectOption('en');
  await page.getByRole('dialog').getByRole('tab', { name: 'Bouquets' }).click();
  await page.getByLabel('English press').check();
  await mainButton(page).click();
  // Seven chips by now. The language was picked by its value `en`, but its chip shows the name.
  const all = ['Energy', 'power', 'Proposed', 'Published', '#solar OR #wind', 'English', 'English press'];
  await expectSearch(...all);

  const found = await ids(page);
  await page.reload();
  await expectSearch(...all);
  // Compares the ids in their order, so a reload that loses the sorting fails here, even if it
  // finds the same documents.
  expect(await ids(page)).toEqual(found);

  // A click on the chip itself opens its text for editing in place, while the icon at its end
  // removes it.
  await chips(page).filter({ hasText: 'power' }).click();
  await page.locator('.small-edit').locator(':focus').fill('xyzzy');
  await page.keyboard.press('Enter');
  await expect(page.getByText('No document matches')).toBeVisible();
  // On a chip, the key removes the chip and no document.
  await chips(page).filter({ hasText: 'Proposed' }).press('Delete');
  // One of the seven went with the key, so this runs from 6 down to 1. Waiting for the count
  // before each click keeps it from hitting a chip that is already on its way out.
  for (let left = all.length - 1; left > 0; left--) {
    await expect(chips(page)).toHaveCount(left);
    await chips(page).first().locator('.mdc-chip__icon--trailing').click();
  }
  await expect(range(page)).toHaveText(everything);

  await page.getByRole('tab', { name: 'Sources' }).last().click();
  await page.locator('#diff_tree_selector_trees_source').getByRole('searchbox').fill('Energy Notes');
  await page.locator('[data-label="Energy Notes"]').click();
  await expect(chips(page)).toHaveText(['Energy Notes']);
  // The last line is looked at, since the first one alone could match by chance.
  await expect(lines(page).last()).toContainText('Energy Notes');
});

test('whoever opens a document while another list is coming stays in it', async ({ page }) => {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  // The last line of the narrowed list is chosen because the full list is expected to have it on a
  // later page, where it has no line to hold on to.
  const last = (await ids(page)).at(-1)!;
  await chips(page).locator('.mdc-chip__icon--trailing').click();
  // The former list stays in place and can be clicked while the form is busy. The click has to
  // fall into this time, or the test proves nothing.
  await expect(page.locator('form[aria-busy="true"] #list_article')).toBeVisible();
  await page.locator(`#tr${last} [data-summary]`).click();
  await expect(shown(page)).toHaveId(`content_${last}`);
  // It stands on a later page now.
  await expect(page.locator(`#tr${last}`)).toHaveCount(0);
  // Checked a second time on purpose: the arrival of the new list is the moment at which the
  // document could be replaced by the first one.
  await expect(shown(page)).toHaveId(`content_${last}`);
  // The open document has no line here, so the key has nowhere to go on from and begins with the
  // first line.
  await page.keyboard.press('ArrowDown');
  await expect(shown(page)).toHaveId(`content_${(await ids(page))[0]}`);
});

test('a search in several bouquets shows its next page, and outlives a reload', async ({ page }) => {
  await open(page);
  await button(page, 'More filters').click();
  await page.getByRole('dialog').getByRole('tab', { name: 'Bouquets' }).click();
  for (const name of ['French press', 'English press']) await page.getByLabel(name).check();
  await mainButton(page).click();
  await expect(chips(page)).toHaveCount(2);
  // Takes what follows `of ` in a text such as `1-20 of 57`, to make sure that the next page still
  // counts both bouquets together.
  const total = (await range(page).innerText()).split('of ')[1]!;
  await button(page, 'Next page').click();
  await expect(range(page)).toHaveText(`21-40 of ${total}`);
  await page.reload();
  // The reload has to bring back the page as well as the search, so the range starts at 21 and not
  // at 1.
  await expect(range(page)).toHaveText(`21-40 of ${total}`);
});

/** Begins a comment in a document that a search has found. */
async function beginComment(page: Page): Promise<void> {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  // The last editable field of the document is the one for a new comment. The text stays unsent,
  // so that whatever leaves the search has to ask first.
  await shown(page).locator('[contenteditable="true"]').last().click();
  await page.keyboard.type('Not sent yet');
}

test('who keeps his comment keeps the search too, with all that shows it', async ({ page }) => {
  await beginComment(page);
  const found = await ids(page);
  const order = page.locator('.desk__paging').getByLabel('Order');
  const subsections = page.getByLabel('With sub-sections');
  // Five ways to leave a search: another section, the box for sub-sections, the order, a basket,
  // and removing the chip. They are functions so that each runs only when its turn comes.
  const changes = [
    () => section(page, 'Health').click(),
    // As in a browser that gives no focus to what is pressed.
    () => subsections.evaluate((box) => (box as HTMLInputElement).click()),
    () => order.press('ArrowDown'),
    () => page.getByRole('button', { name: 'Energy briefing' }).click(),
    () => chips(page).locator('.mdc-chip__icon--trailing').click(),
  ];
  // A control such as the box or the order changes in the browser before the question is asked.
  // After “Keep editing” it has to be set back, or it would show a search that the list doesn't
  // hold. All controls are checked after each change.
  for (const change of changes) {
    await change();
    await button(page, 'Keep editing').click();
    await expect(chips(page)).toHaveText(['Energy']);
    // The mark may sit on any element around the label, hence the search through its ancestors.
    await expect(
      section(page, 'Energy').locator('xpath=ancestor::*[contains(@class, "selected")]').first(),
    ).toBeVisible();
    await expect(subsections).toBeChecked();
    await expect(order).toHaveValue('date_article desc');
  }
  await expect(page.getByText('Not sent yet')).toBeVisible();

  // The same step as the first of the changes, now answered with “Leave”: the search goes through,
  // and the former one stays reachable in the history.
  await section(page, 'Health').click();
  await button(page, 'Leave').click();
  await expect(chips(page)).toHaveText(['Health']);
  await page.goBack();
  await expect(chips(page)).toHaveText(['Energy']);
  expect(await ids(page)).toEqual(found);
});

test('what is written for the next search waits while a comment is kept', async ({ page }) => {
  await beginComment(page);
  const words = page.locator('.js-diff-input-search');
  await words.fill('wind');
  await words.press('Enter');
  await button(page, 'Keep editing').click();
  // Unlike the chips, the words aren't set back: they were typed for the next search and would be
  // lost.
  await expect(words).toHaveValue('wind');
  // Emptied so that the forms below are tested on their own, without words still waiting.
  await words.fill('');
  const forms = [
    { name: 'More filters', field: page.getByLabel('Web domain'), text: 'example.org' },
    { name: 'Hashtags', field: page.locator('.hashtag-autocomplete-popup input').first(), text: '#solar' },
  ];
  // Each form is sent, the question is answered with “Keep editing”, and the form is opened again:
  // what was entered must still be in it.
  for (const { name, field, text } of forms) {
    await button(page, name).click();
    await field.fill(text);
    await (name === 'Hashtags' ? button(page, 'Save') : mainButton(page)).click();
    await button(page, 'Keep editing').click();
    await button(page, name).click();
    await expect(field).toHaveValue(text);
    // Closes the form, as it would otherwise lie over the button of the next round.
    await page.keyboard.press('Escape');
  }
});

test('who validates page by page is shown every document', async ({ page }) => {
  await open(page);
  // Waits until another document stands in the first line, because the old lines remain until the
  // new page comes and would otherwise be read again.
  const turnTo = async (name: string) => {
    const [first] = await ids(page);
    await button(page, name).click();
    await expect(lines(page).first()).not.toHaveAttribute('id', `tr${first}`);
    return ids(page);
  };
  await button(page, 'Status and type').click();
  await page.getByRole('checkbox', { name: 'Collected', exact: true }).click();
  // Here the key deletes no document.
  await page.keyboard.press('Delete');
  await button(page, 'Apply').click();
  await expect(chips(page)).toHaveText(['Collected']);
  await expect(range(page)).toContainText(/^1-20 /);
  // Goes forward and back once, to know the ids of the second page before anything changes, and to
  // stand on the first page again.
  const following = await turnTo('Next page');
  const read = await turnTo('Previous page');
  // Done past the page, so that it can't know of it. The three leave the search for “Collected”;
  // counting on by twenties would then begin at the former 24th document, and the 21st to 23rd
  // would never be shown.
  for (const id of read.slice(0, 3))
    await page.request.patch(`/rest/capitalized-documents/${id}`, { data: { status: 'validated' } });
  // The rest of the page is still there, and the later ones have moved up to it.
  expect(await turnTo('Next page')).toEqual([...read.slice(3), ...following.slice(0, 3)]);
  // Three of the former second page were already shown on the one before, so this page begins with
  // the other 17 and ends with three that are new.
  expect((await turnTo('Next page')).slice(0, 17)).toEqual(following.slice(3));

  // What he decides on keeps its line, but counts neither in the trees nor below the list.
  const total = async () => Number((await range(page).innerText()).replace(/.* of |,/g, ''));
  // The number is taken without its thousands separator: `1-20 of 1,204` gives 1204.
  const [count, decided] = [await total(), await lines(page).first().getAttribute('id')];
  await page.locator('[id^="status_"]:visible').first().click();
  await page.getByRole('menuitemradio', { name: 'Refused' }).click();
  // One less in the count although the line is still there: the document no longer fits the
  // search, but he should be able to see what he has just decided.
  await expect.poll(total).toBe(count - 1);
  await expect(lines(page).first()).toHaveId(decided!);
});

test('tree and list follow a new synthesis at once, and whoever is writing is asked nothing for it', async ({
  page,
}) => {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  const total = Number((await range(page).innerText()).split('of ')[1]);
  // The first two ids are skipped; the third is ticked for the synthesis, and the fourth is
  // deleted at the end.
  const [, , third, fourth] = await ids(page);
  // Makes a new synthesis of what is chosen. The last line also proves that no question about an
  // unsent comment has opened, as that would be a dialog, too.
  const attach = async (title: string) => {
    await page.getByLabel('Actions…').selectOption('ag_attach');
    await page.getByLabel('Title of a new one').fill(title);
    await mainButton(page).click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  };
  await page.locator(`[name="f_doc[]"][id="${third}"]`).check();
  await attach('Energy this week');
  await expect(range(page)).toContainText(`of ${total + 1}`);
  await expect(section(page, 'Energy')).toHaveText(`Energy(${total + 1})`);

  // From here on a comment is half written, so the second synthesis has to reach list and tree
  // without replacing the document.
  await shown(page).locator('[contenteditable="true"]').last().click();
  await page.keyboard.type('Not sent yet');
  await attach('Energy next week');
  await expect(section(page, 'Energy')).toHaveText(`Energy(${total + 2})`);
  await expect(lines(page).filter({ hasText: 'Energy next week' })).toBeVisible();
  // The new line is added to the twenty that are there, hence 1-21; the page isn't cut back to
  // twenty while he is writing.
  await expect(range(page)).toHaveText(`1-21 of ${total + 2}`);
  await expect(shown(page).locator('.synthesis-view')).toContainText('Energy next week');
  // Runs in the page and clears the ticks, so that only the fourth document is chosen for
  // deleting.
  await page.evaluate('mailerView.selectAll(false)');
  await page.locator(`[name="f_doc[]"][id="${fourth}"]`).check();
  await button(page, 'Delete').click();
  await mainButton(page).click();
  await expect(page.locator(`#tr${fourth}`)).toHaveCount(0);
  // Two syntheses came and one document went: `total + 2 - 1`.
  await expect(section(page, 'Energy')).toHaveText(`Energy(${total + 1})`);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByText('Not sent yet')).toBeVisible();
});

test('a change of several documents names them, and leaves the list where it was', async ({ page }) => {
  const list = await open(page);
  const scroller = page.locator('.desk__lines');
  const top = () => scroller.evaluate(({ scrollTop }) => scrollTop);
  // These lines lie far enough down for the list to scroll, which the check of `place` makes sure
  // of. At 0, a list that jumps to the top would go unnoticed.
  for (const index of [11, 12]) await page.locator(`[name="f_doc[]"][id="${list[index]}"]`).check();
  const place = await top();
  expect(place).toBeGreaterThan(0);
  // The open document takes part, too, though it is out of sight.
  const titles = await Promise.all([0, 11, 12].map((index) => titleIn(page, index).innerText()));
  // The same locator serves for both dialogs, which have to name the same three documents in the
  // order of the list.
  const named = page.getByRole('dialog').locator('.document-titles').getByRole('listitem');
  await page.getByLabel('Actions…').selectOption('ag_advanced_recommendation');
  await expect(named).toHaveText(titles);
  await button(page, 'Cancel').click();
  await button(page, 'Change the status').click();
  await expect(named).toHaveText(titles);
  await page.getByRole('radio', { name: 'Refused' }).check();
  await mainButton(page).click();
  await expect(page.locator(`#tr${list[12]}`)).toContainText('Refused');
  // The change of status brings new contents for the lines; the list mustn't jump back to its
  // start with them.
  expect(await top()).toBe(place);

  await button(page, 'Delete').click();
  await mainButton(page).click();
  await expect(page.locator(`#tr${list[12]}`)).toHaveCount(0);
  // The open document, at index 0, is deleted as well. The next to open is the one after the last
  // that was deleted, at index 13, which is in sight without scrolling.
  await expect(shown(page)).toHaveId(`content_${list[13]}`);
  await expect(page.locator(`#tr${list[13]}`)).toBeInViewport();
  expect(await top()).toBe(place);
});

test('a comment that is half written outlasts what is done to its document and to others, and goes only with it', async ({
  page,
}) => {
  const [first, second, third] = await open(page);
  // Written in the first document. What follows changes its status and its author, opens and
  // cancels a dialog, and deletes another document, and none of it may touch this text.
  await shown(page).locator('[contenteditable="true"]').last().click();
  await page.keyboard.type('Not sent yet');
  await page.getByLabel('Actions…').selectOption('ag_status');
  await page.getByRole('dialog').getByText('Refused').click();
  await mainButton(page).click();
  await expect(page.locator(`#status_${first}`)).toHaveText('Refused');
  await page.getByLabel('Actions…').selectOption('ag_detail');
  await page.getByRole('dialog').getByLabel('Author').fill('Zoe');
  await mainButton(page).click();
  await expect(page.locator(`#author_${first}`)).toHaveText('Zoe');
  // Opened only to be cancelled: a dialog that comes to nothing mustn't cost the comment either.
  await fromMenu(page, /empty document/);
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();

  await titleIn(page, 1).click();
  await expect(shown(page)).toHaveId(`content_${second}`);
  await button(page, 'Delete').click();
  await mainButton(page).click();
  // Deleting the second document brings up the third with no question, since the comment belongs
  // to the first and isn't in danger.
  await expect(shown(page)).toHaveId(`content_${third}`);
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await titleIn(page, 0).click();
  await expect(page.getByText('Not sent yet')).toBeVisible();
  // Now the document with the comment itself. The first dialog confirms the deletion, and only
  // then comes the question about the text.
  await button(page, 'Delete').click();
  await mainButton(page).click();
  await button(page, 'Keep editing').click();
  // After “Keep editing” the focus has to be back within the dialog, or the keyboard would be left
  // with nothing to act on.
  await expect(page.getByRole('dialog').locator(':focus')).toHaveCount(1);
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  // Asks the server, because a line that is still there doesn't prove that nothing was deleted.
  expect((await saved(page, first!)).status).not.toBe('trash');
  await expect(page.getByText('Not sent yet')).toBeVisible();
});

test('what is being written in place outlasts a change of several documents that ends meanwhile', async ({
  page,
  fail,
}) => {
  const [first] = await open(page);
  await page.getByLabel('Actions…').selectOption('ag_status');
  await page.getByRole('dialog').getByText('Refused').click();
  // Holds the change back for a second and a half, which leaves time to close the dialog and begin
  // to write before the list is renewed.
  await fail({ path: '^/mod', method: 'POST', delay: 1500 });
  await mainButton(page).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await shown(page).getByRole('button', { name: 'Details' }).click();
  await page.locator(`#comment_${first}`).click();
  await page.keyboard.type('Written while ');
  // The change arrives here, between the two halves of the sentence. If the field were drawn anew,
  // the second half would go nowhere or the first would be lost.
  await expect(page.locator(`#tr${first}`)).toContainText('Refused');
  await page.keyboard.type('the list changes');
  // Going to another document is what saves the field; no button is pressed for it.
  await titleIn(page, 1).click();
  await expect
    .poll(async () => (await saved(page, first!)).authorComment)
    .toBe('Written while the list changes');
});

test('whoever goes on at once finds his comment counted and the hashtags saved that he had picked', async ({
  page,
  fail,
}) => {
  const [first, second] = await open(page);
  // The comment is still on its way when the next document opens, so its answer comes when its own
  // document is no longer shown.
  await fail({ path: '/comments', method: 'POST', delay: 800 });
  await shown(page).getByRole('button', { name: 'Comments', exact: true }).click();
  await page.keyboard.type('Well done');
  await shown(page).getByRole('button', { name: 'Publish', exact: true }).click();
  await titleIn(page, 1).click();
  await expect(shown(page)).toHaveId(`content_${second}`);
  // The count stands in the line of the first document; the answer mustn't be put down to the
  // second, which is open by then.
  await expect(page.locator(`#nb_comment_${first}`)).toHaveText('1');

  await shown(page).getByRole('button', { name: 'Add hashtags' }).click();
  const popup = page.locator('.hashtag-popup');
  // Picked but not saved: leaving the document has to do that, and for the document in which it
  // was picked.
  await popup.getByText('#benchmark', { exact: true }).click();
  await expect(popup.locator('.js-selection')).toContainText('#benchmark');
  await titleIn(page, 0).click();
  await expect(shown(page)).toHaveId(`content_${first}`);
  await expect(popup.locator('.js-selection')).not.toContainText('#benchmark');
  // Turned into text, so that the check needs only the name and not the form in which hashtags are
  // stored.
  const tagsOf = async (id: string) => JSON.stringify((await saved(page, id)).hashtags);
  await expect.poll(() => tagsOf(second!)).toContain('benchmark');
  // The window stays open across the change of document, so a late save could hit the wrong one.
  // Hence the look at both.
  expect(await tagsOf(first!)).not.toContain('benchmark');

  // Now the saving fails after the document has been left. “Try again” still has to mean the first
  // document, though the second is shown.
  await fail({ path: '^/rest/capitalized-documents', method: 'PATCH', status: 500 });
  await popup.getByText('#benchmark', { exact: true }).click();
  await titleIn(page, 1).click();
  await expect(page.getByText('couldn’t be saved')).toBeVisible();
  await button(page, 'Try again').click();
  await expect.poll(() => tagsOf(first!)).toContain('benchmark');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();

  // The only comment leaves the keyboard in the discussion.
  await titleIn(page, 0).click();
  await shown(page).locator('.comment__menu button').click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await mainButton(page).click();
  await expect(shown(page).locator('.comment-container')).toHaveCount(0);
  // The button that had the focus vanishes with the comment; without a new place for the focus,
  // the keyboard would start again at the top of the page.
  await expect(shown(page).locator('.comments :focus')).toBeVisible();
});

test('each of the parallel views keeps its search, its document and what is being written', async ({
  page,
  fail,
}) => {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  // Kept to see at the end that paging in this view goes on from its own search.
  const own = await range(page).innerText();
  const comment = shown(page).locator('.comment-write__text');
  await comment.click();
  await page.keyboard.type('Half written');
  // A new view starts with the search of the one from which it was opened; from then on they go
  // separate ways.
  await button(page, 'Open another view').click();
  await expect(chips(page)).toHaveText(['Energy']);
  // Its list arrives while the other view shows.
  await fail({ path: '^/(ajax|mod)', delay: 1000 });
  await section(page, 'Health').click();
  // The wait may begin after the click here, as the answer is held back for a second.
  const arrival = page.waitForResponse(/mod\.php/);
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(comment).toHaveText('Half written');
  // Health arrives while the main view shows, and that one must keep its own chips.
  await arrival;
  await expect(chips(page)).toHaveText(['Energy']);
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(chips(page)).toHaveText(['Health']);
  const other = await range(page).innerText();
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(comment).toHaveText('Half written');
  // Without the text, the next page can be asked for with no question.
  await comment.clear();
  await button(page, 'Next page').click();
  await expect(range(page)).toHaveText(own.replace('1-20', '21-40'));
  await expect(chips(page)).toHaveText(['Energy']);
  await page.getByRole('tab', { name: 'View 2' }).click();
  // Paging in the main view hasn't moved the other one.
  await expect(range(page)).toHaveText(other);
});

test('a view that is opened while the first one loads takes neither its document nor its trees', async ({
  page,
}) => {
  // What is late: the document, or the scripts of the list.
  for (const late of [/ajax\.php/, /qivDocumentList/]) {
    // Starts in another module, so that the click on “Dissemination” loads the list for the first
    // time, scripts included.
    await page.goto('/index.php?mod=bouquets');
    await expect(button(page, 'Open another view')).toBeVisible();
    // A placeholder until the promise hands over its `resolve`, which it does at once. Requests
    // for what is late wait for that promise; those that come after its release pass without
    // delay.
    let goOn = () => {};
    const held = new Promise<void>((resolve) => (goOn = resolve));
    await page.route(late, (route) => held.then(() => route.continue()));
    const asked = page.waitForRequest(late);
    await page.getByRole('tab', { name: 'Dissemination' }).click();
    await expect(lines(page)).not.toHaveCount(0);
    // Makes sure that the request is really under way and held before the second view opens;
    // otherwise nothing would be late.
    await asked;
    await button(page, 'Open another view').click();
    await expect(page.getByRole('tab', { name: 'View 2' })).toHaveAttribute('aria-selected', 'true');
    goOn();
    // Goes to and fro, because a document or tree that has landed in the wrong view shows only
    // when each is visited after the release.
    for (const view of ['View 2', 'Main view', 'View 2']) {
      await page.getByRole('tab', { name: view }).click();
      await expect(shown(page)).toBeVisible();
      await expect(section(page, 'Energy')).toContainText('(');
    }
  }
});

test('each of two tabs goes on with its own search', async ({ page, context }) => {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  const own = await range(page).innerText();
  // A second tab of the same browser shares the session, so a search kept only there by the server
  // would be overwritten by the other tab.
  const other = await context.newPage();
  await open(other);
  await section(other, 'Health').click();
  await expect(chips(other)).toHaveText(['Health']);

  await button(page, 'Next page').click();
  // The second page of Energy, with its own total, although the other tab has searched for Health
  // since.
  await expect(range(page)).toHaveText(own.replace('1-20', '21-40'));
  await other.keyboard.press('Shift');
  await other.reload();
  await expect(chips(other)).toHaveText(['Health']);
  // This one has been elsewhere: it shows what the list holds.
  await page.getByRole('tab', { name: 'Search', exact: true }).click();
  await section(other, 'Finance').click();
  await expect(chips(other)).toHaveText(['Finance']);
  // He comes back after the other tab has searched once more. What the list shows has to be his
  // own search, at the page where he left it.
  await page.getByRole('tab', { name: 'Dissemination' }).click();
  await expect(chips(page)).toHaveText(['Energy']);
  await expect(range(page)).toHaveText(own.replace('1-20', '21-40'));
});

test('whose session has ended is told so once, and goes on after signing in', async ({ page, context }) => {
  await open(page);
  // Kept to play the signing in later: putting them back is the same to the server as a session
  // that goes on.
  const cookies = await context.cookies();
  await context.clearCookies();
  await section(page, 'Energy').click();
  // One search sends several requests, and each of them is refused; the message mustn't appear
  // once for each.
  await expect(page.getByText('Your session has ended')).toHaveCount(1);
  await expect(page.getByRole('link', { name: 'Sign in again' })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await context.addCookies(cookies);
  // Repeats the search that was refused, so nothing has to be entered again.
  await button(page, 'Try again').click();
  await expect(chips(page)).toHaveText(['Energy']);
});

test('he reads by the keys and in tabs, and the line follows what he decides', async ({ page, fail }) => {
  const list = await open(page);
  // The first two documents come late, so their answers are still due when the third is asked for.
  // They must not replace it when they arrive.
  await fail({ path: '^/ajax', delay: 800, times: 2 });
  for (let step = 0; step < 3; step++) await page.keyboard.press('ArrowDown');
  await expect(shown(page)).toHaveId(`content_${list[3]}`);
  await expect(page.locator('.row_selected')).toHaveId(`tr${list[3]}`);
  // `unread` contains `read`, so the pattern asks for the start of a class name. The line at index
  // 1 was only passed by, and stays unread.
  await expect(lines(page).nth(3)).toHaveClass(/(^| )read/);
  await expect(lines(page).nth(1)).toHaveClass(/unread/);

  // Chosen in addition, without opening it: the document at index 3 stays open, and two lines are
  // marked.
  await titleIn(page, 6).click({ modifiers: ['ControlOrMeta'] });
  await page.locator(`#status_${list[3]}`).click();
  await page.getByRole('menuitemradio', { name: 'Refused' }).click();
  await expect(lines(page).nth(3)).toContainText('Refused');
  await expect(page.locator('.row_selected')).toHaveCount(2);

  // A double click opens a tab of its own next to the one that follows the list.
  await titleIn(page, 8).dblclick();
  await expect(shown(page)).toHaveId(`content_${list[8]}`);
  await expect(page.locator('.desk-tab.selected')).toContainText(await titleIn(page, 8).innerText());
  await expect(page.locator('.row_selected')).toHaveId(`tr${list[8]}`);
  await button(page, 'From the list').click();
  // The first tab still holds the document at index 3, and the mark in the list goes back to it
  // with the tab.
  await expect(shown(page)).toHaveId(`content_${list[3]}`);
  await expect(page.locator('.row_selected')).toHaveId(`tr${list[3]}`);
  await button(page, 'Documents of the list').click();
  await page.locator('.desk-jump button').nth(10).click();
  await expect(shown(page)).toHaveId(`content_${list[10]}`);
});

test('what changes the document that was read before doesn’t stop the next one on its way', async ({
  page,
  fail,
}) => {
  const list = await open(page);
  await fail({ path: 'translat', delay: 700 });
  await shown(page).getByRole('button', { name: 'Translate' }).click();
  // The translation ends after 700 ms and the next document takes 1500, so the change to the old
  // document falls into the loading of the new one.
  await fail({ path: '^/ajax', delay: 1500, times: 3 });
  await page.keyboard.press('ArrowDown');
  await expect(shown(page)).toHaveId(`content_${list[1]}`);
});

test('the tab of a document outlasts a search', async ({ page }) => {
  const list = await open(page);
  await titleIn(page, 8).dblclick();
  await expect(shown(page)).toHaveId(`content_${list[8]}`);
  await button(page, 'From the list').click();
  await section(page, 'Health').click();
  await expect(chips(page)).toHaveText(['Health']);
  // The second tab; the first one belongs to the list. Its document needn't be in the new list to
  // stay open.
  await page.locator('.desk-tab').nth(1).getByRole('button').click();
  await expect(shown(page)).toHaveId(`content_${list[8]}`);
  await button(page, 'Close the tab').click();
  // With only the tab of the list left, the bar has nothing to choose from and hides.
  await expect(page.locator('#divTabsOuter')).toBeHidden();
  await expect(shown(page)).toHaveId(`content_${(await ids(page))[0]}`);
});

test('a document that can’t be read says so, and can be tried again', async ({ page }) => {
  const list = await open(page);
  // Waits until the first document is complete, so that the route below can't break its loading
  // instead of the next one's.
  await expect(shown(page).locator('.document-toolbar')).toBeVisible();
  // Other requests go to the same address, so only those with `editArticle` in their body are
  // broken off; the rest are passed on.
  await page.route('**/ajax.php', (route) =>
    route.request().postData()?.includes('editArticle') ? route.abort() : route.fallback(),
  );
  await titleIn(page, 5).click();
  await expect(page.locator('#tab_list_body > .error_io')).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Try again').click();
  await expect(shown(page)).toHaveId(`content_${list[5]}`);
});

test('the window for hashtags goes with its user to the next document', async ({ page }) => {
  const list = await open(page);
  await shown(page).getByRole('button', { name: 'Add hashtags' }).click();
  await expect(page.locator('.hashtag-popup')).toBeVisible();
  await titleIn(page, 1).click();
  await expect(shown(page)).toHaveId(`content_${list[1]}`);
  // A hashtag of the second document, to tell whether the window really shows that one and not
  // just stays open.
  const carried = await shown(page).locator('.hashtag-chip').first().innerText();
  await expect(page.locator('.hashtag-popup .js-selection')).toContainText(carried);
});

test('he publishes twenty at once, is warned of duplicates, files, collects and deletes', async ({
  page,
  fail,
}) => {
  await open(page);
  // A second press closes the menu, and a third one opens it again.
  for (const _press of [1, 2, 3]) await button(page, 'Status and type').click();
  await page.getByRole('checkbox', { name: 'Proposed', exact: true }).click();
  await button(page, 'Apply').click();
  await expect(chips(page)).toHaveText(['Proposed']);
  const proposed = await ids(page);
  // Which sample documents repeat each other is left to chance.
  await page.route('**/check-published-duplicates', (route) => route.fulfill({ json: true }));

  // Shift chooses from the open document at index 0 up to index 19, the whole page of twenty.
  await titleIn(page, 19).click({ modifiers: ['Shift'] });
  await expect(page.locator('#selected_docs_count')).toHaveText('20');
  await button(page, 'Change the status').click();
  // Sent without a status at first, which must be refused with a message and leave the dialog
  // open.
  await mainButton(page).click();
  await expect(page.getByText('Choose a status.')).toBeVisible();
  await page.getByRole('radio', { name: 'Published' }).check();
  await mainButton(page).click();
  // Cancelling the warning about duplicates leads back to the dialog with the status still chosen,
  // from which the next steps go on.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  // The request fails after both questions are answered. The dialog has to stay, with its choice,
  // so that he can simply send it again.
  await fail({ path: '^/mod', status: 500 });
  await mainButton(page).click();
  await button(page, 'Publish').click();
  await expect(page.locator('#diag_ag_status')).toContainText('The request failed');
  await expect(page.getByRole('radio', { name: 'Published' })).toBeChecked();
  await mainButton(page).click();
  await button(page, 'Publish').click();
  // Once published, the document no longer fits the search for “Proposed” and leaves the list. The
  // server stores the status as `publie`.
  await expect(page.locator(`#tr${proposed[0]}`)).toHaveCount(0);
  expect((await saved(page, proposed[19]!)).status).toBe('publie');

  await expect(chips(page)).toHaveCount(1);
  const next = await ids(page);
  await titleIn(page, 1).click({ modifiers: ['Shift'] });
  // One of the two chosen lines is dragged, and both are filed.
  await lines(page).nth(1).dragTo(section(page, 'Finance'));
  await expect(lines(page).nth(0)).toContainText('Finance');
  await expect(lines(page).nth(1)).toContainText('Finance');

  await fail({ path: '^/rest/rubriques-for-documents', delay: 1500 });
  await page.getByLabel('Actions…').selectOption('ag_classify');
  // It holds others: only its arrow shows them.
  await page.locator('.rubrique-dialog').getByText('Health', { exact: true }).click();
  // A ticked box is input like any other.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await page.locator('.rubrique-dialog').getByRole('button', { name: 'Save' }).click();
  // The new section is added to the one from the drag and doesn't replace it.
  await expect(lines(page).nth(0)).toContainText('Finance, Health');
  await expect(page.locator('[name="f_doc[]"]:checked')).toHaveCount(2);

  await page.getByLabel('Actions…').selectOption('ag_set_tag');
  await page.locator('#global').getByRole('button', { name: 'Add hashtags' }).click();
  await page.getByRole('option', { name: '#acquisition' }).click();
  await page.locator('.hashtag-popup').getByRole('button', { name: 'Save' }).click();
  await button(page, 'New hashtag').click();
  await page.keyboard.type('two words');
  await mainButton(page).click();
  await expect(page.getByText('A hashtag is one word')).toBeVisible();
  await page.getByRole('textbox', { name: 'New hashtag' }).fill('for-monday');
  await mainButton(page).click();
  await expect(lines(page).nth(0)).toContainText('#for-monday');
  await expect(lines(page).nth(0)).toContainText('#acquisition');

  // The open document has stayed open, whatever was ticked.
  await expect(shown(page)).toHaveId(`content_${next[0]}`);
  // The document at index 0 is open and the one at index 1 is ticked, so the next to open after
  // deleting is the one at index 2.
  await page.locator(`[name="f_doc[]"][id="${next[1]}"]`).check();
  await page.keyboard.press('Delete');
  // The focus on “Delete” is what lets the Enter key confirm.
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Delete' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(shown(page)).toHaveId(`content_${next[2]}`);
  await expect(page.locator(`#tr${next[1]}`)).toHaveCount(0);

  const basket = page.locator('.basket-item', { hasText: 'Energy briefing' });
  // Every later number of the basket is measured against this one, since it isn't empty to begin
  // with.
  const count = Number(await basket.locator('.basket-item__count').innerText());
  await page.locator(`#tr${next[2]}`).dragTo(basket);
  await expect(basket).toContainText(String(count + 1));
  await page.locator('.desk__actions').getByRole('button', { name: 'Add to a basket' }).click();
  await page.getByRole('menuitem', { name: 'Energy briefing' }).click();
  await expect(page.getByText(/already/)).toBeVisible();
  // The basket can't be opened at first. It mustn't be marked as the current one then, because the
  // list still shows the search.
  await fail({ path: '^/rest/baskets/', status: 500 });
  await basket.click();
  await button(page, 'OK').click();
  await expect(basket).toHaveAttribute('aria-current', 'false');
  await basket.click();
  await expect(lines(page)).toHaveCount(count + 1);
  // With `count + 1` lines, index `count` is the last: the document that was added stands at the
  // end.
  await titleIn(page, count).click();
  await expect(shown(page)).toHaveId(`content_${next[2]}`);
  await button(page, 'Remove from the basket').click();
  await mainButton(page).click();
  await expect(lines(page)).toHaveCount(count);
  await button(page, 'Back to the search').click();
  await expect(chips(page)).toHaveText(['Proposed']);
  await expect(basket).toHaveAttribute('aria-current', 'false');

  // A document that is deleted in a window of its own leaves the list.
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate(`openDocInNewWindow('mod=diff&section=view&action=a_edit&id_art=${next[2]}')`),
  ]);
  // The script of the window must have set up its viewer before the next line can call it.
  await expect(popup.locator('.document-toolbar')).toBeVisible();
  await popup.evaluate('documentViewer.deleteCurrentArticle()');
  await popup.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  // The line after it is there first, so that the missing line below means this document has gone,
  // and not that the list is just empty.
  await expect(page.locator(`#tr${next[3]}`)).toBeVisible();
  await expect.poll(async () => (await saved(page, next[2]!)).status).toBe('trash');
  await expect(page.locator(`#tr${next[2]}`)).toHaveCount(0);

  // The key means what has the focus: never a document from a basket, and in its tab one that the list doesn't hold.
  await page.evaluate('tab_manager.displayArticleInNewTab(1499)');
  await expect(page.locator('#content_1499 .document-toolbar')).toBeVisible();
  await basket.press('Delete');
  await page.locator('#content_1499').click({ position: { x: 5, y: 5 } });
  await page.keyboard.press('Delete');
  // Exactly one dialog: the key on the basket opened none, and the one for the document names the
  // document in the tab, not one of the list.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await expect(page.getByRole('dialog')).toContainText((await saved(page, '1499')).title);
});

test('he creates documents of a file, of an address and of nothing, and carries them out and in', async ({
  page,
  fail,
}) => {
  await open(page);
  await section(page, 'Energy').click();
  await expect(chips(page)).toHaveText(['Energy']);
  // The window opens with the click, so the wait for it has to run alongside. The new document
  // must appear in the list exactly once, too.
  const create = async (title: string) => {
    const [popup] = await Promise.all([page.waitForEvent('popup'), mainButton(page).click()]);
    await expect(popup.locator('.classic-document__title')).toHaveText(title);
    await popup.close();
    await expect(lines(page).filter({ hasText: title })).toHaveCount(1);
  };

  await fromMenu(page, /from a file/);
  await mainButton(page).click();
  await expect(page.getByText('Add a file, or enter')).toBeVisible();
  // Both files have the same contents and type, so it is the ending of the name that gets
  // `setup.exe` refused.
  const file = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from('Prices fell.') });
  await page.locator('#form_file input').setInputFiles(file('setup.exe'));
  await expect(page.getByText('Check its type')).toBeVisible();
  await page.locator('#form_file input').setInputFiles(file('market_note.txt'));
  await expect(page.locator('.from-file')).toBeChecked();
  // The title is made from the name of the file: `market_note.txt` gives “Market note”.
  await create('Market note');

  await fromMenu(page, /from a file/);
  await page.locator('.url_value').fill('http://192.168.1.10/secret');
  await mainButton(page).click();
  await expect(page.getByText('internal network')).toBeVisible();
  await page.locator('.url_value').fill('https://www.localnews.example/tidal-power');
  await fail({ path: '^/mod', status: 500 });
  await Promise.all([page.waitForEvent('popup'), mainButton(page).click()]);
  await expect(page.getByText('The request failed')).toBeVisible();
  // The window was opened with the click, before the answer was known. When the request fails it
  // has to close again, which leaves a single page.
  await expect.poll(() => page.context().pages().length).toBe(1);
  // The form is still open and filled in, so sending it again is enough. The title comes from the
  // last part of the address, `tidal-power`.
  await create('Tidal power');

  await fromMenu(page, /empty document/);
  await page.locator('#new_doc_title').fill('Notes, <b>mine</b>');
  await mainButton(page).click();
  // The markup has to appear as text in the title. This document opens in the page itself and not
  // in a window.
  await expect(shown(page).locator('.classic-document__title')).toHaveText('Notes, <b>mine</b>');

  await page.getByLabel('Actions…').selectOption('ag_export');
  await page.getByLabel('With the whole text').uncheck();
  await fail({ path: '^/mod', status: 500 });
  await mainButton(page).click();
  await button(page, 'Close').last().click();
  await page.getByLabel('Actions…').selectOption('ag_export');
  // The choice from the export that failed is still there when the dialog is opened again.
  await expect(page.getByLabel('With the whole text')).not.toBeChecked();
  await page.getByLabel('With the whole text').check();
  const [download] = await Promise.all([page.waitForEvent('download'), mainButton(page).click()]);
  await page.getByLabel('Actions…').selectOption('ag_import');
  await page.locator('#import_file').setInputFiles(await download.path());
  await mainButton(page).click();
  // The original and the copy that came back through the exported file; the title with its markup
  // has survived both ways.
  await expect(lines(page).filter({ hasText: 'Notes, <b>mine</b>' })).toHaveCount(2);

  // One that the list doesn't show can be opened all the same.
  await expect(button(page, 'Open')).toBeHidden();
  // Narrowed by a word that the next title, “Apart”, doesn't contain, so the new document has no
  // line in the list.
  await page.locator('.js-diff-input-search').fill('power');
  await page.keyboard.press('Enter');
  await expect(chips(page)).toHaveCount(2);
  await titleIn(page, 2).click();
  const reading = `content_${(await ids(page))[2]}`;
  await expect(shown(page)).toHaveId(reading);
  await fromMenu(page, /empty document/);
  await page.locator('#new_doc_title').fill('Apart');
  await mainButton(page).click();
  const [apart] = await Promise.all([page.waitForEvent('popup'), button(page, 'Open').click()]);
  await expect(apart.locator('.classic-document__title')).toHaveText('Apart');
  // Opening it in a window leaves what he was reading in its place.
  await expect(shown(page)).toHaveId(reading);
});

test('a new basket is in sight, wherever its name has put it; one that a colleague has deleted leaves', async ({
  page,
}) => {
  // So low a window that the baskets don't all fit; a new one could be out of sight unless the
  // page scrolls to it.
  await page.setViewportSize({ width: 1280, height: 560 });
  await open(page);
  await button(page, 'New basket').click();
  await page.getByRole('dialog').getByLabel('Name').fill('Bravo basket');
  await page.keyboard.press('Enter');
  await expect(button(page, 'Bravo basket')).toBeFocused();
  await expect(button(page, 'Bravo basket')).toBeInViewport();

  const basket = page.locator('.basket-item', { hasText: 'Energy briefing' });
  // Deleted past the page, as a colleague would do it: the page still shows the basket and learns
  // of it only with the click.
  expect((await page.request.delete('/rest/baskets/25')).ok()).toBe(true);
  await basket.click();
  await expect(page.getByText('“Energy briefing” doesn’t exist any more.')).toBeVisible();
  await expect(basket).toHaveCount(0);
});

test('a basket that is opened while documents are on their way into it shows them once they are there', async ({
  page,
}) => {
  await open(page);
  const basket = page.locator('.basket-item', { hasText: 'Energy briefing' });
  const count = Number(await basket.locator('.basket-item__count').innerText());
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  // Holds the documents back until `arrive` is called, so that the basket surely opens before they
  // are in it.
  await page.route('**/basket-articles/bulk', async (route) => {
    await arrived;
    await route.continue();
  });
  await page.locator('[name="f_doc[]"]').first().check();
  await page.locator('.desk__actions').getByRole('button', { name: 'Add to a basket' }).click();
  await page.getByRole('menuitem', { name: 'Energy briefing' }).click();
  await basket.click();
  await expect(page.locator('.basket-header')).toBeVisible();
  await expect(lines(page)).toHaveCount(count);
  arrive();
  // Nothing is clicked in between: the open basket has to take in the new document by itself.
  await expect(lines(page)).toHaveCount(count + 1);
  // What is done to its documents leads to no other place.
  await titleIn(page, 2).click();
  await button(page, 'Change the status').click();
  await page.getByRole('radio', { name: 'Proposed' }).check();
  await mainButton(page).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // One step back leaves the basket, so the change of status has added no step of its own to the
  // history.
  await page.goBack();
  await expect(page.locator('.basket-header')).toHaveCount(0);
});

test('of two things that come late, only the one that was asked for last opens', async ({ page, fail }) => {
  await open(page);
  await page.locator('[name="f_doc[]"]').first().check();
  const status = button(page, 'Change the status');
  const basket = page.locator('.desk__actions').getByRole('button', { name: 'Add to a basket' });
  const dialog = page.getByRole('dialog', { name: 'Change the status' });
  // Both answers take equally long, so the dialog asked for first would come while the menu is
  // already wanted.
  await fail({ path: '^/(mod|ajax|rest/baskets)', delay: 700, times: 2 });
  await status.click();
  await basket.click();
  await expect(page.getByRole('menuitem', { name: 'New basket' })).toBeVisible();
  // Waits until nothing is under way any more; only then does the missing dialog mean that it was
  // dropped, and not that it is still to come.
  await expect(page.locator('.page-waiting')).toHaveCount(0);
  await expect(dialog).toHaveCount(0);
});

test('a phone shows the list or a document, and “back” leads to the list', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // `open` can't be used here: it waits for a document in sight, and a narrow screen starts with
  // the list alone.
  await page.goto('/index.php?mod=diff');
  await expect(titleIn(page, 1)).toBeVisible();
  await expect(shown(page)).toBeHidden();
  // The browser's own way back and the button of the page have to lead to the same place, so both
  // are tried in turn.
  const back = [() => page.goBack(), () => button(page, 'Documents of the list').click()];
  for (const goBack of back) {
    await titleIn(page, 1).click();
    await expect(shown(page)).toBeVisible();
    await expect(titleIn(page, 1)).toBeHidden();
    await goBack();
    await expect(titleIn(page, 1)).toBeVisible();
  }
  // The phone is turned: it is wide but low, so being on the page isn't enough, and document and
  // line have to be within the visible part.
  await page.setViewportSize({ width: 844, height: 390 });
  await titleIn(page, 1).click();
  await expect(shown(page)).toBeInViewport();
  await page.goBack();
  await expect(titleIn(page, 1)).toBeInViewport();
});
