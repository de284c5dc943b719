/*
 * Drives the sources screen in a browser: the list and tree in the page, the catalogue and its
 * forms in an iframe. Most tests begin with openExplorer, which signs in, waits for the catalogue
 * and hands back locators; openServer goes on from there to a server with a known number of
 * sources. The locators are looked up anew at each use, so one made at the start still fits after
 * the list was redrawn. Failures and delays are ordered just ahead of the step that is to meet
 * them, and many tests act in the frame and then check the page, or the other way round.
 */
import { expect, mainButton, test, type Page } from './fixtures';

async function openExplorer(page: Page, as = 'editor') {
  // Requests made through page.request share their cookies with the page, so the goto below is
  // already signed in. With no redirects followed, the request ends at the answer that sets the
  // session.
  await page.request.get(`/sign-in/${as}`, { maxRedirects: 0 });
  await page.goto('/index.php?mod=sources');
  const frame = page.locator('.cairnel-menu:not(.hidden) iframe');
  const catalogue = frame.contentFrame();
  // Nothing is returned before the first card shows, so a test doesn't press into a frame that is
  // still loading.
  await expect(catalogue.locator('.source-card').first()).toBeVisible();
  // Rows with the class "empty" are left out, so an empty list counts as 0 rows.
  const rows = page.locator('.source-list tbody tr:not(.empty)');
  return {
    frame,
    catalogue,
    rows,
    // The text is matched as a part of the row and without regard to case, so a name must be
    // distinctive enough to fit a single row.
    row: (name: string) => rows.filter({ hasText: name }),
    // The exact name is sought in an element inside the node, so the count that stands beside it,
    // such as "(4)", doesn't spoil the match, and a longer name that contains this one isn't taken
    // for it.
    node: (name: string) =>
      page.locator('.source_node').filter({ has: page.getByText(name, { exact: true }) }),
    chosen: page.locator('.tree_selection'),
  };
}

/**
 * The same name can occur several times in the page, and a locator that fits more than one button
 * can't be clicked. The last in document order is taken.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();

/** As a proxy does, whose session has ended. */
const answerWithPage = (page: Page, address: RegExp) =>
  page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: '<p>Sign in' }), {
    times: 1,
  });

test('a catalogue that can’t start says so, and nothing turns over its message', async ({ page, fail }) => {
  // Ordered before the page is opened, because the catalogue asks for its types while it loads.
  await fail({ path: '/sources/types', status: 500 });
  await page.goto('/index.php?mod=sources');
  const catalogue = page.locator('.cairnel-menu:not(.hidden)');
  await expect(
    catalogue.locator('iframe').contentFrame().getByRole('link', { name: 'Try again' }),
  ).toBeVisible();
  // The waiting sign has to be gone from the document; otherwise it could go on turning above the
  // message that was just found.
  await expect(catalogue.locator('.cairnel-menu__waiting')).toHaveCount(0);
});

test('whoever leaves feeds while they are being added stays when some are refused, and reads which', async ({
  page,
  fail,
}) => {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto('/index.php?mod=sources&section=mass_save');
  // One line is an address that can be added and one is not, so the answer is a partial refusal:
  // the first has to leave the field and the second has to stay.
  await page.getByLabel('Feeds').fill('https://example.org/feed.xml\nnonsense');
  // No status is given, only a delay. The 1.5 seconds leave time to press the other tab while the
  // request is still under way.
  await fail({ path: '^/ajax', method: 'POST', delay: 1500 });
  await button(page, 'Add them').click();
  await page.getByRole('tab', { name: 'Dissemination' }).click();
  await expect(page.getByText('Enter an address that begins with')).toBeVisible();
  // Only the refused line is left, so pressing the button again would not add the good feed twice.
  await expect(page.getByLabel('Feeds')).toHaveValue('nonsense');
});

test('a source is added through the catalogue, found, and changed from the list', async ({ page, fail }) => {
  const { frame, catalogue, row, rows, node, chosen } = await openExplorer(page);
  // Gathers request addresses and console messages from here on. It has to start before the first
  // password is typed, since the check at the end of this part looks for traces of it.
  const told: string[] = [];
  page.on('request', (request) => told.push(request.url()));
  page.on('console', (message) => told.push(message.text()));
  // The height of the frame less that of its content: positive when there is empty room below,
  // negative when the content is cut off.
  const spareRoom = async () =>
    (await frame.boundingBox())!.height - (await catalogue.locator('.sourcestore').boundingBox())!.height;
  // The frame gets its height after its content is drawn, hence the poll. Either sign counts, and
  // a fraction of a pixel is allowed: a frame of 801.5 around a content of 800 passes, one of 803
  // doesn't.
  await expect.poll(async () => Math.abs(await spareRoom())).toBeLessThan(2);

  await catalogue.getByRole('button', { name: /^Press and blogs/ }).click();
  await expect(chosen).toContainText('Press and blogs');
  await catalogue.getByRole('button', { name: /^Newspaper/ }).click();
  // The list makes way as long as the form is open.
  await expect(rows.first()).toBeHidden();
  // The tags are part of the name. Were it put into the page as markup, they would vanish from the
  // visible text, and the checks for the full name would fail.
  const name = 'Tide <b>Times</b>';
  await catalogue.getByLabel('Name', { exact: true }).fill(name);
  // Every way out of the form asks, those of the page and those of the frame.
  for (const way of [
    node('Patents'),
    page.getByRole('tab', { name: 'Hashtags' }),
    catalogue.locator('.js-back'),
  ]) {
    // The name typed above is what is at stake. "Keep editing" must leave both the form and the
    // chosen node as they were, or the next way out would start from another place.
    await way.click();
    await button(page, 'Keep editing').click();
    await expect(chosen).toContainText('Press and blogs');
  }
  await catalogue.getByLabel('Address').fill('https://tide.example/?a=1&b=2');
  await catalogue.getByLabel('Subscriber’s login').fill('reader');
  const save = catalogue.getByRole('button', { name: 'Save' });
  // A login without a password is stopped in the form, which names the missing field.
  await save.click();
  await expect(catalogue.getByText('Enter the password of this login.')).toBeVisible();
  await catalogue.getByLabel('Password').fill('s3cret-word');
  await catalogue.getByRole('button', { name: 'Preview the documents' }).click();
  await expect(page.locator('.my_srcread_res').first()).toContainText('tide.example');
  await button(page, 'Close').click();
  // Saving takes more than one step. Here the source reaches its own server, and the step after
  // that fails, so the message must say which half is done.
  await fail({ path: 'sync', status: 500 });
  await save.click();
  await expect(catalogue.getByRole('alert')).toContainText('The source is saved on its server');
  // The form stays filled in, so that the second press on Save can finish the job.
  await expect(catalogue.getByLabel('Name', { exact: true })).toHaveValue(name);
  await save.click();
  await expect(chosen).toContainText('(21)');
  await expect(rows.first()).toContainText(name);
  // Lower case and half a tag: the search has to ignore case and take "<b>" as plain characters.
  await page.getByRole('searchbox', { name: 'Search' }).fill('tide <b>');
  await page.keyboard.press('Enter');
  // One row also shows that saving twice, after the failure in between, has not made two sources.
  await expect(rows).toHaveCount(1);

  await row(name).getByRole('button', { name }).click();
  await expect(catalogue.getByLabel('Subscriber’s login')).toHaveValue('reader');
  // The login comes back into the form but the password doesn't, so an empty field here doesn't
  // mean that none is stored.
  await expect(catalogue.getByLabel('Password')).toHaveValue('');
  await catalogue.getByText('Advanced configuration').click();
  await expect(catalogue.getByLabel('How often it is read')).toBeDisabled();
  await catalogue.getByLabel('Name', { exact: true }).fill('Tide <b>Weekly');
  await catalogue.getByLabel('Password').fill('s3cret-too');
  // The answer is a page of HTML with status 200. A form that looked at the status alone would
  // report success, though nothing was stored. It is given once, so the next press on Save reaches
  // the server.
  await answerWithPage(page, /rest\/sources\/\d/);
  await save.click();
  await expect(catalogue.getByRole('alert')).toContainText('The source is not saved.');
  await save.click();
  await row('Tide <b>Weekly').getByRole('button', { name: 'Tide' }).click();
  // The second password isn't shown on reopening either, although it was typed in this same
  // session.
  await expect(catalogue.getByLabel('Password')).toHaveValue('');
  await catalogue.getByRole('button', { name: 'Cancel' }).click();
  await expect(row('Tide <b>Weekly')).toBeVisible();
  // Cancel leads back to the group that the source was chosen from, not to the top of the
  // catalogue.
  await expect(catalogue.getByRole('button', { name: /^Newspaper/ })).toBeVisible();
  // Spreading turns each storage into a plain object of its entries, which can then be written out
  // as text.
  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
  // Both passwords begin with "s3cret", so one search covers "s3cret-word" and "s3cret-too".
  // Requests are searched by their address only, as the body is where a password has to travel.
  expect([...told, stored].join()).not.toContain('s3cret');

  await page.goto('/index.php?mod=sources&section=monitoring');
  // The search waits for the first state to be drawn, so that it works on a list that is there.
  await page.locator('.monit_bulleOK').first().waitFor();
  await page.locator('.monitoringview [type="search"]').fill('Tide');
  await page.keyboard.press('Enter');
  // The monitoring shows the new name with its tag as text too, as the list does.
  await expect(page.locator('.monitoringview')).toContainText('Tide <b>Weekly');
});

test('another server has a catalogue of its own, and a type that needs a login', async ({ page }) => {
  const { catalogue, row, node } = await openExplorer(page);
  const save = catalogue.getByRole('button', { name: 'Save' });
  await node('Partner library').click();
  await catalogue.getByRole('button', { name: /^Social networks/ }).click();
  // "Social network Follows" runs on into the description of the type. The group "Social networks"
  // doesn't fit this pattern, because an "s" stands where the space is expected.
  await catalogue.getByRole('button', { name: /^Social network Follows/ }).click();
  await catalogue.getByLabel('Name', { exact: true }).fill('Tide <b>Talk');
  await catalogue.getByLabel('Address').fill('https://social.example/tide');
  // Name and address are filled in, so the field that is still required is the login to the
  // network, which comes from "Sign in" and not from typing.
  await save.click();
  await expect(catalogue.getByText('This field is required.')).toBeVisible();
  await catalogue.getByRole('button', { name: 'Sign in' }).click();
  await expect(catalogue.getByText('Signed in @editor')).toBeVisible();
  await save.click();
  await expect(row('Tide <b>Talk')).toContainText('Social network');
});

test('a server that takes no new sources says so', async ({ page }) => {
  const { catalogue, node } = await openExplorer(page);
  await node('Cairnel Europe').click();
  await catalogue.getByRole('button', { name: /^Patents/ }).click();
  // The types are still offered on such a server. The refusal shows once one of them is chosen.
  await catalogue.getByRole('button', { name: /^Patents Follows/ }).click();
  await expect(catalogue.getByText('Error : you cant create a source.')).toBeVisible();
});

test('the monitoring keeps a catalogue out of sight, for the sources of that service', async ({ page }) => {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/index.php?mod=sources&section=monitoring');
  // The service is chosen before a source is opened, since the form belongs to the sources of that
  // service.
  await page.locator('#databases_select').selectOption({ label: 'Partner library' });
  const frame = page.locator('#SourcesStores iframe');
  const form = frame.contentFrame();
  const name = form.getByLabel('Name', { exact: true });
  // Matches the beginning of the name only, so the same locator still finds the source after
  // "Digital Weekly" has become "Digital Daily".
  const monitored = page
    .locator('.monitoringview')
    .getByRole('button', { name: /^Digital/ })
    .first();
  await monitored.click();
  await name.fill('Dropped');
  await button(page, 'Back to all sources').click();
  await button(page, 'Leave').click();
  // The same source is opened again. The frame may have been kept out of sight meanwhile, so it
  // has to show the stored name and not the "Dropped" that was given up.
  await monitored.click();
  await expect(name).toHaveValue('Digital Weekly');
  await name.fill('Digital Daily');
  await form.getByRole('button', { name: 'Save' }).click();
  await expect(monitored).toContainText('Daily');
  // After saving, the frame goes out of sight again without a press on the way back.
  await expect(frame).toBeHidden();
});

test("Back leads from a source's form through the catalogue", async ({ page }) => {
  const { catalogue, chosen } = await openExplorer(page);
  const name = catalogue.getByLabel('Name', { exact: true });
  await catalogue.getByRole('button', { name: /^Press and blogs/ }).click();
  await expect(chosen).toContainText('Press and blogs');
  await catalogue.getByRole('button', { name: /^Newspaper/ }).click();
  // Types key by key, so the form gets the key events that a person would cause; fill would set
  // the text in one go.
  await name.pressSequentially('Tide');
  // history.back() returns at once, so the next line can answer the question that holds up the
  // step back.
  await page.evaluate('history.back()');
  await button(page, 'Leave').click();
  await expect(name).toBeHidden();
  await expect(chosen).toContainText('Press and blogs');
  // The first step back went from the form to its group. This one goes from the group to the
  // start, and nothing is asked because no form is open.
  await page.evaluate('history.back()');
  await expect(chosen).toContainText('All sources');
});

test("a source's form that is left while it is being saved stays when that is refused, and is asked about once", async ({
  page,
  fail,
}) => {
  const { catalogue, rows, node } = await openExplorer(page);
  await node('Partner library').click();
  await rows.first().locator('.source-list__name button').click();
  // The letter is added to the name that is there, which is enough to make the form differ from
  // what is stored.
  await catalogue.locator('input[name="name"]').first().pressSequentially('X');
  // The refusal comes two seconds late, so that the press on another node falls into the time of
  // saving.
  await fail({ path: 'rest/sources/', method: 'PATCH', status: 422, delay: 2000 });
  await catalogue.getByRole('button', { name: 'Save' }).click();
  // Leaving is held until the answer is there. As that is a refusal, the form stays and shows the
  // reason.
  await node('Patents').click();
  await expect(catalogue.getByText('This failure was ordered.')).toBeVisible();
  await node('Partner library').click();
  // This time the user leaves knowingly. One answer has to do: the question must not come back for
  // the earlier attempt, which the last line of this test checks.
  await button(page, 'Leave').click();
  await expect(catalogue.locator('.source-card').first()).toBeVisible();
  await expect(button(page, 'Leave')).toHaveCount(0);
});

/** Opens a server with six sources, which are all on. */
async function openServer(page: Page) {
  // Takes over what openExplorer returns and adds to it, so tests that start here have both sets
  // of locators.
  const explorer = await openExplorer(page);
  const { rows, node } = explorer;
  await node('Head office index').click();
  // Waits for the new list. Otherwise the first row could still be one of all sources, and a test
  // would act on the wrong one.
  await expect(rows).toHaveCount(6);
  return {
    ...explorer,
    first: rows.first().getByRole('switch'),
    toolbar: page.locator('.source-list__toolbar'),
    // Rows are picked by position, so the two are the same only as long as the order hasn't
    // changed. A box that is already in the wanted state is left alone, so calling this twice does
    // no harm.
    async selectTwo(isSelected = true) {
      for (const index of [0, 1]) await rows.nth(index).getByRole('checkbox').setChecked(isSelected);
    },
  };
}

test('a source is switched, and the list shows what the server has made of it', async ({ page, fail }) => {
  const { rows, node, first } = await openServer(page);
  // A page of HTML in place of the expected answer must not count as a success: the switch goes
  // back to on.
  await answerWithPage(page, /toggle/);
  await first.click();
  await expect(page.getByText('Nothing was switched.')).toBeVisible();
  await expect(first).toBeChecked();
  await page.keyboard.press('Escape');
  // The list is read again before the server has switched it off.
  await fail({ path: 'sources/toggle', delay: 2000 });
  // The answer takes two seconds. Meanwhile the list is left and read again, and it may still say
  // "on". Once the switching is done, the row has to follow.
  await first.click();
  await node('Partner library').click();
  // Without this check, the 6 rows expected below could be those from before the change of node,
  // and the test would pass without a second reading.
  await expect(rows).not.toHaveCount(6);
  await node('Head office index').click();
  await expect(rows).toHaveCount(6);
  await expect(first).not.toBeChecked();
  await first.click();
  await expect(first).toBeChecked();
});

test('several sources get hashtags at once, and a refusal leaves them as they were', async ({
  page,
  fail,
}) => {
  const { rows, toolbar, selectTwo } = await openServer(page);
  await selectTwo();
  await toolbar.getByRole('button', { name: 'Add hashtags' }).click();
  // Types into whatever has the focus, so the hashtag field must have it already.
  const createHashtag = async (value: string) => {
    await page.keyboard.type(value);
    await page.getByRole('button', { name: `Create #${value}` }).click();
  };
  const dialog = page.locator('.source-hashtag-dialog');
  await expect(dialog.getByRole('searchbox')).toBeFocused();
  // What is typed counts, also without a press on "Create".
  await page.keyboard.type('doubtful');
  await mainButton(page).click();
  // The second of the two chosen rows is read, since a change that reached only the first would go
  // unnoticed there.
  await expect(rows.nth(1).locator('.chip')).toHaveCount(2);
  await rows.last().locator('.tableCell-tags__edit').click();
  await fail({ path: 'update-hashtags', status: 500 });
  await rows.last().getByRole('button', { name: 'Add hashtags' }).click();
  await createHashtag('refused');
  // Waits until the new hashtag is among the chosen ones; saving by keyboard any sooner could send
  // the selection without it.
  await expect(page.locator('.hashtag-popup__selection')).toContainText('refused');
  await page.keyboard.press('Control+Enter');
  await expect(page.getByText('The hashtags were not saved.')).toBeVisible();
  // The hashtag was refused, so the row must not go on showing what was only hoped for.
  await expect(rows.last()).not.toContainText('refused');
});

test('several sources are switched off, exported, reset and deleted at once', async ({ page, fail }) => {
  const { rows, row, node, first, toolbar, selectTwo } = await openServer(page);
  await selectTwo();
  await toolbar.getByRole('switch').click();
  await expect(first).not.toBeChecked();
  // The selection is cleared before filtering, so that the export below covers the filtered list
  // and not two chosen rows.
  await selectTwo(false);
  await toolbar.getByLabel('State').selectOption('disabled');
  // Waits for the filter to take effect. The count in the next line is read once and doesn't wait.
  await expect(rows.getByRole('switch', { checked: true })).toHaveCount(0);
  const count = await rows.count();
  // Listening starts before the press, and is awaited only later, or the request could be over
  // before anyone looks. It is the context that listens, so a request from another tab counts as
  // well.
  const download = page.context().waitForEvent('request', (request) => request.url().endsWith('/export'));
  await toolbar.getByRole('button', { name: 'Export' }).click();
  // The body of the form is taken apart into names and values and sent again, because the text of
  // the file can be read from that second answer.
  const form = Object.fromEntries(new URLSearchParams((await download).postData()!));
  const file = await (await page.request.post('/rest/sources/export', { form })).text();
  // One heading line and one line for each source: two rows give three lines. Trimming removes the
  // line break at the end, which would count as one more.
  expect(file.trim().split('\n')).toHaveLength(count + 1);

  await selectTwo();
  // The status says success, but the empty body confirms no source. The message has to go by the
  // body.
  await fail({ path: 'reset', status: 200, body: {} });
  await toolbar.getByRole('button', { name: 'Reset' }).click();
  await button(page, 'Reset').click();
  await expect(page.getByText('Nothing was reset.')).toBeVisible();
  await page.keyboard.press('Escape');
  // Read before the deletion, as the row is gone afterwards.
  const name = await rows.first().locator('.source-list__name').innerText();
  await toolbar.getByRole('button', { name: 'Delete' }).click();
  await page
    .getByRole('alertdialog')
    .or(page.getByRole('dialog'))
    .getByRole('button', { name: 'Delete' })
    .click();
  // Six sources less the two selected leave four. The tree has to follow as well as the list.
  await expect(node('Head office index')).toContainText('(4)');
  await expect(row(name)).toHaveCount(0);

  await toolbar.getByLabel('State').selectOption('all');
  // With the filter lifted, the four that remain are shown, so the deletion touched no others.
  await expect(rows).toHaveCount(4);
});

test('a source that a colleague has deleted meanwhile leaves the list once it is switched', async ({
  page,
}) => {
  const { rows, row } = await openServer(page);
  const gone = await rows.first().locator('.source-list__name').innerText();
  const found = (await (await page.request.get('/rest/sources/', { params: { q: gone } })).json()) as {
    'hydra:member': [{ '@id': string }];
  };
  // Deletes behind the back of the page, at the address that the search returned. The open list
  // isn't told and still shows the row.
  await page.request.delete(found['hydra:member'][0]['@id']);
  await rows.first().getByRole('switch').click();
  await expect(page.getByText('Nothing was switched.')).toBeVisible();
  // The failed switching makes the list drop the row without a reload.
  await expect(row(gone)).toHaveCount(0);
});

test('the sources of a hashtag are listed, also after a failure', async ({ page, fail }) => {
  const { rows, node } = await openExplorer(page);
  await page.getByRole('tab', { name: 'Hashtags' }).click();
  // The question mark is escaped, so it stands for itself: the reading of a list with parameters
  // fails, and that of a single source doesn't.
  await fail({ path: 'sources/\\?', status: 500 });
  await node('#cosmetics').click();
  await button(page, 'Try again').click();
  // The number is worked out first: it waits for a row and counts once. Only then does the check
  // begin, which repeats until the tree shows that same number.
  await expect(page.locator('.tree_selection')).toContainText(
    `(${await rows
      .first()
      .waitFor()
      .then(() => rows.count())})`,
  );
  await expect(rows.filter({ hasNotText: '#cosmetics' })).toHaveCount(0);
});

test('the menu of a source leads to where it is used and to its documents', async ({ page, fail }) => {
  const { catalogue, rows, node } = await openExplorer(page);
  await page.getByRole('tab', { name: 'Hashtags' }).click();
  await node('#cosmetics').click();
  // Waits until the rows of the former list are gone, so that the first row below belongs to the
  // hashtag.
  await expect(rows.filter({ hasNotText: '#cosmetics' })).toHaveCount(0);
  // The form can't read its source. Closing it must leave a list whose menus still work.
  await fail({ path: 'rest/sources/\\d', status: 500 });
  await rows.locator('.source-list__name button').first().click();
  await catalogue.getByRole('button', { name: 'Close' }).click();
  await rows.first().locator('.tableCell-action button').click();
  await page.getByRole('menuitem', { name: 'Where it is used' }).click();
  await expect(page.locator('.source_usemap_container')).toContainText('Bouquet');
  await page.keyboard.press('Escape');
  // Choosing an entry closed the menu, so it is opened anew for the second one.
  await rows.first().locator('.tableCell-action button').click();
  await page.getByRole('menuitem', { name: 'Explore its documents' }).click();
  await expect(page.locator('.source_profile_container')).toContainText(
    await rows.first().locator('.source-list__name').innerText(),
  );
});

test('a deletion names the scenarios that it pauses, and leaves open what is being chosen in another row', async ({
  page,
  fail,
}) => {
  const { rows, row } = await openExplorer(page, 'admin');
  // "op" is part of "Shop Floor Voices" and of "The Open Laboratory", which gives the two rows
  // that this test needs.
  await page.getByRole('searchbox', { name: 'Search' }).fill('op');
  await page.keyboard.press('Enter');
  await expect(rows).toHaveCount(2);
  await row('Shop Floor Voices').getByRole('button').last().click();
  // The word can stand in the page several times, also hidden. Of the visible ones, the last is
  // taken.
  await page.getByText('Delete', { exact: true }).locator('visible=true').last().click();
  const question = page.getByRole('alertdialog').or(page.getByRole('dialog'));
  await expect(question).toContainText('no other source: What customers say.');
  // Two seconds in which the picker of the other row can be opened and typed in while the deletion
  // is still running.
  await fail({ path: '^/rest/sources/delete', delay: 2000 });
  await question.getByRole('button', { name: 'Delete' }).click();
  await row('The Open Laboratory').locator('.tableCell-tags__edit').click();
  await page.locator('.tableCell-tags__picker').getByRole('button', { name: 'Add hashtags' }).click();
  await page.keyboard.type('abc');
  // The deleted row goes only now, and the list is redrawn around the open picker. The next line
  // checks that the typed text has survived this.
  await expect(rows).toHaveCount(1);
  await expect(page.locator('.hashtag-autocomplete-popup input')).toHaveValue('abc');
});

test('a source that is saved late in one parallel view leaves the form in the other alone', async ({
  page,
  fail,
}) => {
  await openExplorer(page);
  // Means whichever view is in front at the moment. The locators built on it change sides with
  // each press on a view's tab.
  const view = page.locator('.active_context');
  const rows = view.locator('.source-list tbody tr:not(.empty)');
  const form = view.locator('.cairnel-menu:not(.hidden) iframe').contentFrame();
  const name = form.getByLabel('Name', { exact: true });
  // The two calls use different rows, so each view has a form for a source of its own.
  const edit = async (index: number, text: string) => {
    await rows.nth(index).locator('.source-list__name button').click();
    await name.fill(text);
  };
  await button(page, 'Open another view').click();
  await edit(0, 'Still being written');
  await page.getByRole('tab', { name: 'Main view' }).click();
  await edit(1, 'A late save');
  // Delays only the saving of a single source, long enough to change to the other view before the
  // answer is there.
  await fail({ path: '/sources/[0-9]+$', method: 'PATCH', delay: 1500 });
  await form.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(page.getByText('The source is saved.')).toBeVisible();
  // The message about the save may appear here, but it must neither ask to leave this form nor
  // replace what is written in it.
  await expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toBeHidden();
  await expect(name).toHaveValue('Still being written');
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(rows.filter({ hasText: 'A late save' })).toBeVisible();
});

/** Chooses what kind of source the server's own form is for. */
async function chooseType(page: Page, name: string): Promise<void> {
  await page.locator('#source_mode_button').click();
  await page.getByRole('menuitem', { name }).click();
}

test('the server’s own form previews, checks a login, and keeps what it refuses', async ({ page }) => {
  const { row } = await openExplorer(page);
  const form = page.locator('#frmBookmark');
  await page.locator('.source-explorer__add').click();
  await page.getByRole('radio', { name: 'Partner library' }).check();
  await button(page, 'Next').click();
  await page.getByLabel('I accept these terms').check();
  await mainButton(page).click();

  await chooseType(page, 'News search');
  await form.getByLabel('Words').fill('energy');
  await button(page, 'Preview the documents').click();
  await button(page, 'Next').click();
  // Ten to a page: the second one begins at 11 and ends at 20.
  await expect(page.locator('.my_srcread_rescount')).toHaveText('11 - 20 of 30');
  await page.keyboard.press('Escape');

  await chooseType(page, 'Newspaper');
  await form.getByLabel('Name', { exact: true }).fill('Aardvark Post');
  // Login and address are both wrong on purpose. The login is complained of first, and the address
  // only once the password is accepted.
  await form.locator('#bm_url').fill('aardvark');
  await form.getByLabel('Subscriber’s login').fill('reader');
  await form.getByLabel('Password').fill('short');
  await mainButton(page).click();
  await expect(page.getByText('The site has refused this login or password.')).toBeVisible();
  await page.keyboard.press('Escape');
  await form.getByLabel('Password').fill('long enough');
  await mainButton(page).click();
  await expect(page.getByText('Enter an address that begins with')).toBeVisible();
  await form.locator('#bm_url').fill('https://aardvark.example');
  await page.getByRole('tab', { name: 'Pages read' }).click();
  // A new rule takes the focus, so the typing that follows goes into its field.
  await form.getByRole('button', { name: 'Add', exact: true }).first().click();
  await page.keyboard.type('/archive/');
  // There is only one rule at this point, the one for "/archive/". The press changes its kind from
  // "Pages to keep" to "Pages to follow links from".
  await form.getByRole('button', { name: 'Pages to keep' }).click();
  await form.getByRole('button', { name: 'Add', exact: true }).first().click();
  await page.keyboard.type('/first/');
  await form.getByRole('button', { name: 'Move the rule' }).last().press('ArrowUp');
  // The rules aren't stored yet and go by negative numbers, in order of their making: "/archive/"
  // is -1 and "/first/" is -2. Moving the last one up puts -2 before -1.
  await expect(form.locator('[name="filter_order"]')).toHaveValue('-2,-1');
  await form.getByRole('button', { name: 'Add', exact: true }).nth(1).click();
  await page.keyboard.type('https://aardvark.example/archive/1');
  // The address contains "/archive/" but not "/first/", so it falls under the rule whose kind was
  // changed above.
  await expect(form.locator('#test_url_list output')).toHaveText('Pages to follow links from');
  await mainButton(page).click();
  await expect(row('Aardvark Post')).toContainText('Newspaper');

  const id = await row('Aardvark Post').locator('[data-sourcekey]').getAttribute('data-sourcekey');
  await page.evaluate(`editSource(${id})`);
  await form.locator('#bm_url').fill('https://aardvark.example/news');
  await page.getByRole('tab', { name: 'Pages read' }).click();
  // The order has been stored: "/first/" was moved up, so "/archive/" is last.
  await expect(form.locator('#bm_filters [type="text"]').last()).toHaveValue('/archive/');
  await expect(form.getByRole('button', { name: 'Move the rule' })).toHaveCount(2);
  await expect(form.getByRole('button', { name: 'Pages to follow links from' })).toBeVisible();
  // This change is given up with "Leave", so the stored rules stay as they are.
  await form.getByRole('button', { name: 'Delete' }).last().click();
  await page.keyboard.press('Escape');
  await button(page, 'Leave').click();
  await page.evaluate(`editSource(${id})`);
  await form.locator('#bm_url').fill('https://aardvark.example/news');
  const name = form.locator('#bm_name');
  // Sets the field without an event, so the form isn't told of it. Saving has to look at the field
  // itself to find it empty.
  await name.evaluate((field: HTMLInputElement) => (field.value = ''));
  await mainButton(page).click();
  await button(page, 'Close').click();
  // Once the message is closed, the focus is in the field at fault, and the typing below depends
  // on that.
  await expect(name).toBeFocused();
  await page.keyboard.type('Aardvark Post');
  await mainButton(page).click();
  await button(page, 'Yes').click();
  await expect(form).toBeHidden();
});

test('a connector brings its options from the server', async ({ page }) => {
  const { row } = await openExplorer(page);
  const form = page.locator('#frmBookmark');
  await page.locator('.source-explorer__add').click();
  await button(page, 'Next').click();
  await chooseType(page, 'Tenders');
  // The field comes with the options from the server. Filling it in waits until it is there.
  await form.getByLabel('Words added to each search').fill('rail');
  await form.getByLabel('Name', { exact: true }).fill('Aardvark tenders');
  await mainButton(page).click();
  await expect(row('Aardvark tenders').getByRole('switch')).toBeDisabled();
});

test('what is done in another context shows on coming back', async ({ page }) => {
  const { row } = await openExplorer(page);
  await button(page, 'Open another view').click();
  // Looked up at each use: first the new view, and after the change below the main one.
  const other = page.locator('.active_context');
  await other.getByRole('row', { name: 'Alimentation Hebdo' }).getByRole('checkbox').check();
  await other.getByRole('button', { name: 'Delete' }).click();
  await page.locator('.dialog_confirm button').click();
  await expect(other.getByRole('row', { name: 'Alimentation Hebdo' })).toHaveCount(0);
  await page.getByText('Main view').click();
  // The main view was loaded before the deletion, so its count and its rows have to be brought up
  // to date on return.
  await expect(other.locator('.source_node_count').first()).toHaveText('(71)');
  await expect(row('Alimentation Hebdo')).toHaveCount(0);
});
