/*
 * Drives the portal's search in a browser, from the bar and the home page through results,
 * filters, saved searches and captures to the tables of analyses and the phone layout. Each test
 * opens the portal with `openPortal` in a role, acts on the page, and then reads the outcome back
 * from the address, the count of results or the chips. Where the `fail` fixture is taken, a
 * failure or delay is ordered before the action whose request should meet it. Many steps depend on
 * the history and on what the steps before them left there, so their order matters.
 */
import { devices } from '@playwright/test';
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';

/** The bar looks everywhere at first; a search for documents alone has a page of its own. */
async function searchDocuments(page: Page, text = ''): Promise<void> {
  // The scope is set before Enter sends the search. An empty `text` is sent as well: the test
  // about Back uses that to get more than one page of results.
  const bar = page.getByRole('search');
  await bar.getByRole('button', { name: 'Everywhere' }).click();
  await bar.getByText('Documents', { exact: true }).click();
  await bar.getByRole('combobox').fill(text);
  await bar.getByRole('combobox').press('Enter');
}

test('a reader searches from the bar, narrows the results, opens one and comes back', async ({ page }) => {
  const complaints = await openPortal(page, 'reader', '#groups/1');
  await searchDocuments(page, 'solar');
  // The `&` right behind the word makes sure that it is the only one: `solar%2Cpark&` wouldn't
  // match.
  await expect(page).toHaveURL(/#search\?filters\[query\]=solar&/);
  const count = page.locator('.results strong');
  // This waits until the number is there, because `textContent` below reads just once. From "128
  // results" `parseInt` takes 128 and stops at the space.
  await expect(count).toHaveText(/^\d+ results$/);
  const all = Number.parseInt((await count.textContent())!, 10);

  await page.getByRole('button', { name: 'Filters', exact: true }).click();
  await page.getByText('All filters').click();
  await page.getByRole('combobox', { name: 'Source' }).click();
  const source = page.getByRole('option').first();
  // The number beside the option promises how many results it leaves; it is read before the click
  // and compared with the count afterwards.
  const expected = Number((await source.locator('.q-item__section--side').textContent())!);
  await source.click();
  await expect(page).toHaveURL(/filters\[source\]=\d+/);
  // The anchors keep an expected 12 from matching "112 results", and `s?` allows for a single
  // result.
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  // Without this, a filter that changed nothing could pass: the count before and after would be
  // the same.
  expect(expected).toBeLessThan(all);

  // The reload drops what the page held in memory, so the filter has to be built up again for the
  // same count to show.
  await page.reload();
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  const title = page.locator('.doclist-item__title a').first();
  const name = (await title.textContent())!.trim();
  // The wait starts before the click and is awaited after it; started later, it could miss the
  // tab. The click with Control, or Meta on a Mac, must leave the results standing in the first
  // tab.
  const tab = page.context().waitForEvent('page');
  await title.click({ modifiers: ['ControlOrMeta'] });
  await expect((await tab).getByRole('heading', { name }).first()).toBeVisible();
  await expect(title).toBeVisible();
  await title.click();
  await expect(page).toHaveURL(/#capitalized-documents\/\d+/);
  await expect(page.getByRole('heading', { name }).first()).toBeVisible();
  await page.goBack();
  await expect(count).toHaveText(new RegExp(`^${expected} results?$`));
  expect(complaints).toEqual([]);
});

test('the first results of all kinds show below the bar, and open from there', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/1');
  const bar = page.getByRole('search');
  // The scope isn't touched here, so the search runs everywhere and its results come in groups
  // below the bar.
  await bar.getByRole('combobox').fill('solar');
  await bar.getByRole('combobox').press('Enter');
  const topics = bar.locator('.quick-search-group', { hasText: 'Topics' });
  await topics.getByText('Solar power').click();
  await expect(page).toHaveURL(/#dashboards\/\d+/);
  await expect(topics).toBeHidden();
});

test('the home page shows the words and results again after Back, unless they were closed; entering a box selects its words', async ({
  page,
}) => {
  await openPortal(page, 'reader');
  // The box is looked up inside the home page's own block, so a count of zero below means that the
  // home page has been left.
  const box = page.locator('.onboard_metaSearch').getByRole('combobox');
  const results = page.locator('.onboard_metaSearch .search-result');
  await box.fill('solar');
  await box.press('Enter');
  // Two ways lead out, a result and "See all", and Back must restore words and results after both.
  // Locators are looked up anew at each use, so the second round works on the restored page.
  for (const way of [results, page.getByRole('button', { name: 'See all' })]) {
    await way.first().click();
    await expect(box).toHaveCount(0);
    await page.goBack();
    await expect(results.first()).toBeVisible();
    await expect(box).toHaveValue('solar');
  }

  // Bare typing shows that the click selected the old word: "wind" replaces "solar" instead of
  // being added to it. `fill` would prove nothing, as it replaces the text by itself.
  await box.click();
  await page.keyboard.type('wind');
  await expect(box).toHaveValue('wind');
  // Escape closes the results, and that counts as giving the search up: after leaving and coming
  // Back the box is empty, although "wind" stood in it.
  await page.keyboard.press('Escape');
  await page.locator('.explorer-card').first().click();
  await expect(box).toHaveCount(0);
  await page.goBack();
  await expect(box).toHaveValue('');
  await expect(results).toHaveCount(0);
});

const found = (page: Page) => page.locator('.results strong');
const words = (page: Page) => page.locator('.query-advanced__input').last();
/**
 * `hasText` looks for a part of the whole entry, so a saved search can be found by its name or by
 * its filters written out in words.
 */
const savedSearch = (page: Page, text: string) => page.locator('.user-request', { hasText: text });

/**
 * Adds to the words already searched for: "park" after "solar" makes "solar park".
 */
async function addWord(page: Page, word: string): Promise<void> {
  await words(page).fill(word);
  await words(page).press('Enter');
}

test('a search is saved as it was made, reads in words anywhere, runs again and can be deleted', async ({
  page,
}) => {
  // This address names its parameters in another form than the page writes them; `query[0]=solar`
  // has to turn into `filters[query]=solar`.
  const complaints = await openPortal(
    page,
    'editor',
    '#search?type=CapitalizedDocument&status=all&query[0]=solar',
  );
  await expect(page).toHaveURL(/filters\[query\]=solar&/);
  await addWord(page, 'park');
  await expect(page.locator('.search-summary__name')).toHaveText('solar park');
  // Kept as text, to be compared when the same search is run again from the list.
  const count = (await found(page).textContent())!;
  await page.goto('/m/#search?filters[author]=2&filters[language]=en&filters[section]=2');
  // The name is made of the section and the author, with their ids turned into words. The language
  // is left out of it and shows among the filters only.
  await expect(page.locator('.search-summary__name')).toHaveText('Mobility, Hugo Lambrecht');

  await page.goto('/m/#groups/1');
  // Going to an address that differs only behind the `#` doesn't load the page again. The reload
  // does, so the list can't live on what the page remembered.
  await page.reload();
  await page.getByRole('button', { name: 'My searches' }).click();
  // "Last year" was not in the address, so the period that applies by itself is written out too.
  // No step above pressed a button to save: running the search was enough.
  await expect(savedSearch(page, 'Mobility, Hugo Lambrecht').locator('.user-request__filters')).toHaveText(
    'Mobility AND Hugo Lambrecht AND English AND Last year',
  );
  // Found by its filters rather than its name, which reads "solar park".
  await savedSearch(page, '(solar AND park)').click();
  await expect(found(page)).toHaveText(count);

  await page.getByRole('button', { name: 'My searches' }).click();
  await savedSearch(page, 'Mobility, Hugo Lambrecht').locator('.js-actions button').click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(savedSearch(page, 'Mobility, Hugo Lambrecht')).toBeHidden();
  // `exact` passes over "solar park", and the address must then hold the one word again.
  await page.getByRole('button', { name: 'solar', exact: true }).last().click();
  await expect(page).toHaveURL(/filters\[query\]=solar&/);
  expect(complaints).toEqual([]);
});

test('a saved search stays the same one when it shows all its documents', async ({ page }) => {
  await openPortal(page, 'editor', '#groups/1');
  await page.getByRole('button', { name: 'My searches' }).click();
  const first = page.locator('.user-request__name button').first();
  const name = (await first.textContent())!;
  await first.click();
  const onlyNew = page.getByRole('switch', { name: 'Only new documents' });
  await expect(onlyNew).toBeChecked();
  // The pattern takes only a request for documents without `only_new` behind the question mark. It
  // is awaited before the name is checked, because until the answer is there the old name would
  // still stand and the check would prove nothing.
  const answer = page.waitForResponse(/capitalized-documents\?(?!.*only_new)/);
  await onlyNew.click();
  await answer;
  await expect(onlyNew).not.toBeChecked();
  await expect(page.locator('.search-summary__name')).toHaveText(name);
});

test('who chooses for a saved search by the keyboard goes on at its button, also on a slow server', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#groups/1');
  await page.getByRole('button', { name: 'My searches' }).click();
  const state = page.getByRole('button', { name: 'Pin, or send new results' }).first();
  await state.press('Enter');
  // The second of delay keeps the button busy long enough to be seen. Only PATCH is slowed down,
  // the request that carries the choice.
  await fail({ path: 'search/requests', method: 'PATCH', delay: 1000 });
  await expect(page.getByRole('menuitem').first()).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(state).toHaveAttribute('aria-busy', 'true');
  // Focus is checked after the busy state has come and gone, so it must have outlasted the answer,
  // not just the closing of the menu.
  await expect(state).not.toHaveAttribute('aria-busy');
  await expect(state).toBeFocused();
});

test('Back leads to the page of results that was left, and a search that was left stays behind', async ({
  page,
}) => {
  // The clock has to be in place before the page loads, so that the page's timers run on it and
  // `runFor` can move them on at the end.
  await page.clock.install();
  await openPortal(page, 'reader', '#groups/1');
  await searchDocuments(page);
  await page.getByRole('button', { name: /next/i }).first().click();
  // With 25 results to a page, the second one shows 26 to 50.
  const range = page
    .locator('.results')
    .getByText(/^26-50 of/)
    .first();
  await expect(range).toBeVisible();
  await page.locator('.js-article-title').first().click();
  await expect(page).toHaveURL(/#capitalized-documents/);
  await page.goBack();
  await expect(range).toBeVisible();
  await page.reload();
  await expect(range).toBeVisible();
  // One step back from the second page leaves the search altogether, so turning a page must not
  // add an entry to the history. Forward then has to bring back the second page, not the first.
  await page.goBack();
  await expect(page.locator('.meta-search-page')).toBeHidden();
  await page.goForward();
  await expect(range).toBeVisible();
  const mySearches = page.getByRole('button', { name: 'My searches' });
  // Opened by the keyboard, the dialog must give the focus back to its button when Escape closes
  // it.
  await mySearches.press('Enter');
  await expect(page.getByRole('dialog', { name: 'My searches' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(mySearches).toBeFocused();
  await mySearches.click();
  await page.locator('.user-request__name button').first().click();
  // The saved search takes the place of the results; Back must lead to the second page of those
  // before it.
  await expect(range).toBeHidden();
  await page.goBack();
  await expect(range).toBeVisible();

  // Back follows at once on the new word. Running the clock on by three seconds lets any timer due
  // by then go off, and none may pull the address back from the group to the search.
  await addWord(page, 'wind');
  await page.goBack();
  await expect(page.locator('.meta-search-page')).toBeHidden();
  await page.clock.runFor(3000);
  await expect(page).toHaveURL(/#groups\/1$/);
});

test('my contributions are a place of their own', async ({ page }) => {
  await openPortal(page, 'editor', '#groups/1');
  await page.goto('/m/#mycontributions');
  await expect(found(page)).toBeVisible();
  // The `$` demands that no filters are added to the address, unlike with a search.
  await expect(page).toHaveURL(/#mycontributions$/);
  await expect(page).toHaveTitle(/My contributions/);
  await expect(page.locator('.search-summary__name')).toBeHidden();
  await page.goBack();
  await expect(page).toHaveURL(/#groups\/1$/);
});

test('who has proposed a document corrects its texts where he reads it', async ({ page }) => {
  await openPortal(page, 'reader', '#groups/1');
  // The document is sent with a misspelt title, which is corrected below, and a summary that must
  // arrive in the editor as it was. `page.request` shares its cookies with the page, so the
  // sending belongs to the reader's session and has to come after `openPortal`.
  const metadata = { fromContribute: true };
  const texts = { summary: '<p>In short</p>', body: '<p>The <b>moon</b> works for us</p>' };
  const data = { title: 'A note on tidel power', ...texts, rubriques: ['1'], metadata };
  const sent = await page.request.post('/rest/capitalized-documents', { data });
  await page.goto(`/m/#${((await sent.json()) as { '@id': string })['@id'].replace('/rest/', '')}`);
  const actions = page.locator('.document-toolbar').getByRole('button');
  // `and` keeps only a button that is both in the toolbar and named "Edit", so one of the same
  // name elsewhere isn't pressed.
  await actions.and(page.getByRole('button', { name: 'Edit' })).click();
  await page.getByRole('textbox', { name: 'Title' }).fill('A note on tidal power');
  await expect(page.locator('.field-summary .jodit-wysiwyg')).toHaveText('In short');
  // The text was sent with `b` and stands in the editor as `strong`. The double click selects the
  // word "moon", so that typing "tide" replaces it.
  await page.locator('.field-body .jodit-wysiwyg strong').dblclick();
  await page.keyboard.type('tide');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('heading', { name: 'A note on tidal power' }).first()).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('The tide works for us')).toBeVisible();
  // Correcting is allowed to the one who proposed the document; deleting it isn't offered.
  await expect(actions.and(page.getByRole('button', { name: 'Delete' }))).toBeHidden();
});

test('documents of a colleague who has left are found by what is left of his name', async ({ page }) => {
  await openPortal(page, 'admin', '#groups/1');
  // The account goes before the search is opened. The filter still carries its id 4, for which the
  // chip must find words.
  await page.request.post('/ajax.php?mod=users&action=delete_user&id_user=4');
  await page.goto('/m/#search?filters[author]=4&filters[type]=CapitalizedDocument');
  await expect(page.locator('.selected-filter').last()).toHaveText('Former colleague');
});

test('what fails is told once and in its place; a filter that is gone keeps its chip', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#groups/1');
  // The path is a pattern: `^` and the question mark confine the failure to the list, so that a
  // single document or entity can still be fetched.
  await fail({ path: '^/rest/capitalized-documents\\?', status: 500 });
  await fail({ path: '^/rest/entities\\?', status: 500 });
  await page.goto('/m/#search?filters[query]=solar&filters[section]=999');
  // A click throws when its locator matches two elements, so this also proves that the failure is
  // told in one place only. Section 999 keeps a chip although there is no name for it.
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.locator('.selected-filter').last()).toHaveText('Unavailable section');
  await page.getByRole('tab', { name: 'Related entities' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The entity opens beside the search rather than at an address of its own, as the last line
  // checks.
  await page.locator('.entity-item__title').first().click();
  await expect(page.locator('.entity-viewer')).toBeVisible();
  await expect(page).toHaveURL(/#search/);
});

test('that one search has found nothing isn’t said of the next one while it runs; its last word is offered alone', async ({
  page,
  fail,
}) => {
  // Both words have to be found, and the second one isn't, so nothing results.
  await openPortal(page, 'reader', '#search?filters[query]=solar,unheard-of');
  const nothing = page.getByText('No result', { exact: true });
  await expect(nothing).toBeVisible();
  // The delay holds the next search open long enough to see the skeleton, and meanwhile the old
  // "No result" must be gone.
  await fail({ path: '^/rest/capitalized-documents\\?', delay: 500 });
  await page.getByRole('button', { name: 'Remove: unheard-of' }).click();
  await expect(page.locator('.results-skeleton')).toBeVisible();
  await expect(nothing).toHaveCount(0);
  await expect(page.locator('.doclist-item').first()).toBeVisible();

  // The same words the other way round: "solar" is now the last, and that is the one offered
  // alone.
  await page.goto('/m/#search?filters[query]=unheard-of,solar');
  await page.getByRole('button', { name: 'Search for “solar” alone' }).click();
  await expect(page.locator('.doclist-item').first()).toBeVisible();
  await expect(page).toHaveURL(/filters\[query\]=solar&/);
});

test('the order that is named is the one shown: after a failure, and after Back', async ({ page, fail }) => {
  await openPortal(page, 'editor', '#search?filters[query]=solar');
  const order = page.locator('.pagination-toolbar .q-select');
  const chooseOldest = async () => {
    await order.click();
    await page.getByRole('option', { name: 'Oldest first' }).click();
  };
  await expect(order).toContainText('Newest first');
  await fail({ path: '^/rest/capitalized-documents\\?', status: 500 });
  await chooseOldest();
  // The failure is told in a dialog that has to be closed before the order can be chosen again. By
  // then the field must have gone back to the order of the documents still shown.
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(order).toContainText('Newest first');

  const titles = page.locator('.js-article-title');
  // Kept as a string, since the locator would follow the new order. Once turned round, the newest
  // title stands last, which holds as long as all the results fit on one page.
  const newest = (await titles.first().textContent())!;
  await chooseOldest();
  await expect(titles.first()).not.toHaveText(newest);
  await titles.first().click();
  await expect(page).toHaveURL(/#capitalized-documents/);
  await page.goBack();
  await expect(order).toContainText('Oldest first');
  await expect(titles.last()).toHaveText(newest);
});

test('periods are tried in their open menu, words are typed beside the open filters, Enter and Tab take whoever is typed there, also after a failure, and the whole field of the sections opens their tree', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#search?filters[query]=solar');
  await page.getByRole('button', { name: 'Filters', exact: true }).click();
  await page.getByRole('button', { name: 'Last year', exact: true }).first().click();
  // Each press moves the slider one step on from "Last year", first to `sixMonth` and then to
  // `custom`. The address follows while the menu stays open.
  for (const period of ['sixMonth', 'custom']) {
    await page.locator('.archive').getByRole('slider').press('ArrowLeft');
    await expect(page).toHaveURL(new RegExp(period));
  }
  await page.keyboard.press('Escape');
  await page.getByText('All filters').click();
  await expect(page.locator('.filter-banks')).toBeFocused();
  await page.locator('.query-advanced__input').click();
  await page.keyboard.type('park');
  await expect(page.locator('.query-advanced__input')).toHaveValue('park');
  await page.getByText('All filters').click();
  const people = page.getByRole('combobox', { name: 'In the care of' });
  await people.click();
  const [first, second] = await page.getByRole('option').locator('.q-item__label').allInnerTexts();
  // One person is taken with Enter and the other with Tab, each after a failed request of their
  // own, so the failure is ordered anew in each round.
  for (const [name, key] of [
    [first!, 'Enter'],
    [second!, 'Tab'],
  ] as const) {
    await fail({ path: '^/rest/users.*q=', status: 500 });
    // All but the last letter is typed, say "Ann" of "Anna", and that request fails. The last
    // letter then goes to whatever has the focus, so the field must have kept it, and sets off a
    // new request.
    await people.pressSequentially(name.slice(0, -1));
    await expect(page.getByRole('status').filter({ hasText: 'Type again' })).toBeVisible();
    await page.keyboard.type(name.at(-1)!);
    // A list with one pattern asks for exactly one option. Without this wait the key could take
    // somebody from an earlier list.
    await expect(page.getByRole('option')).toHaveText([new RegExp(name)]);
    await page.keyboard.press(key);
    await expect(page.locator('.selected-filter', { hasText: name })).toBeVisible();
  }
  await page.locator('.filter-bank__sections').click();
  await expect(page.locator('.tree__row').first()).toBeVisible();
});

test('documents of an outside index are captured; one that fails stays picked', async ({ page, fail }) => {
  await openPortal(page, 'editor', '#search?filters[idx]=web&filters[query]=solar');
  const count = Number.parseInt((await found(page).textContent())!, 10);
  const boxes = page.locator('.doclist-item-checkbox input');
  await boxes.nth(0).check();
  await boxes.nth(1).check();
  const bar = page.locator('.capture-bar');
  // Two buttons are called "Capture", one in the bar and one in the dialog, so each is looked for
  // in its own place.
  const open = () => bar.getByRole('button', { name: 'Capture' }).click();
  const confirm = () => page.getByRole('dialog').getByRole('button', { name: 'Capture' }).click();
  const section = page.getByRole('dialog').locator('.tree__row', { hasText: 'Health' });
  // One failure is ordered for two picked documents: one is captured, the other stays in the bar
  // with its section still ticked.
  await fail({ path: 'from-indexed-document', status: 500 });
  await open();
  await section.click();
  await confirm();
  await expect(bar).toContainText('1 document couldn’t be captured');
  await open();
  await expect(section.locator('input')).toBeChecked();
  await confirm();
  // The second round sends only the document that was left. Both are then gone from the results:
  // 40 becomes 38.
  await expect(found(page)).toHaveText(`${count - 2} results`);
});

test('what is picked until the next page shows stays picked', async ({ page, fail }) => {
  await openPortal(page, 'editor', '#search?filters[type]=IndexedDocument&filters[idx]=press');
  const boxes = page.locator('.doclist-item-checkbox input');
  // Gives the places of the ticked boxes, so that the second and third ticked make `[1, 2]`. It
  // reads just once, hence the polling below.
  const picked = () =>
    boxes.evaluateAll((all) =>
      all.flatMap((box, place) => ((box as HTMLInputElement).checked ? [place] : [])),
    );
  await boxes.nth(0).check();
  await boxes.nth(1).check();
  // For two seconds the first page stays up after "Next page" is pressed. The picks made meanwhile
  // turn 0 and 1 into 1 and 2, and these must be kept when the new page, where nothing is ticked,
  // replaces it.
  await fail({ path: '^/rest/indexed-documents', delay: 2000 });
  await page.getByRole('button', { name: 'Next page' }).first().click();
  await boxes.nth(0).uncheck();
  await boxes.nth(2).check();
  await expect.poll(picked).toEqual([]);
  await expect(page.locator('.capture-bar')).toContainText('2 documents');
  // Leaving the search altogether must not lose the picks either.
  await page.goto('/m/#groups/1');
  await expect(boxes).toHaveCount(0);
  await page.goBack();
  await expect(page.locator('.capture-bar')).toContainText('2 documents');
  await page.getByRole('button', { name: 'Previous page' }).first().click();
  await expect.poll(picked).toEqual([1, 2]);
});

test('a table of the analyses stays in its set, and names its values', async ({ page }) => {
  await openPortal(page, 'editor', '#search?filters[query]=solar&page=analyze');
  const tables = page.locator('.analytics-view');
  await expect(tables).toHaveCount(2);
  // Adds a third table to the two of the set; `nth` counts from zero, so `nth(2)` is the new one.
  await page.locator('.analytics__bar button').click();
  await tables.nth(2).getByRole('combobox', { name: 'Rows' }).click();
  await page.getByRole('option', { name: 'Status' }).click();
  // The table must show the word for a status, not the value behind it, which in the address of a
  // search is `publie`.
  await expect(tables.nth(2)).toContainText('Published');
  await page.reload();
  await expect(tables.nth(2)).toContainText('Published');
  await tables.nth(2).getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(tables).toHaveCount(2);
  await page.getByRole('combobox', { name: 'Set of tables' }).click();
  await page.getByRole('option', { name: 'Month by month' }).click();
  await expect(tables).toHaveCount(1);
});

test('a followed entity that can’t be opened is asked for once', async ({ page, fail }) => {
  await page.setViewportSize({ width: 1600, height: 900 });
  await openPortal(page, 'editor', '#groups/1');
  // Only the request for a single entity fails; the list still loads. Were the entity asked for
  // again and refused, a second notice would stand in the way of "OK" or follow it.
  await fail({ path: '^/rest/entities/\\d+', status: 500 });
  await page.goto('/m/#myentities');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('.entity-item').first()).toBeVisible();
  await expect(page.locator('.entity-viewer')).toBeHidden();
});

test.describe('on a phone', () => {
  // Only these four are taken from the device: the whole of it carries a `defaultBrowserType`,
  // which Playwright refuses inside a `describe`.
  const { userAgent, viewport, hasTouch, isMobile } = devices['Pixel 7'];
  test.use({ userAgent, viewport, hasTouch, isMobile });

  test('the home page’s field leads to the search, whose sheet takes words and filters', async ({ page }) => {
    await openPortal(page, 'reader', '');
    // The tap goes to a point, the middle of the field: one at 20 and 300 wide is touched at 170.
    // Unlike the locator's own `tap`, it hits whatever lies on top there.
    const field = (await page.locator('.meta-search__field').filter({ visible: true }).boundingBox())!;
    await page.touchscreen.tap(field.x + field.width / 2, field.y + field.height / 2);
    await expect(found(page)).toBeVisible();
    await page.getByRole('button', { name: 'Filters', exact: true }).tap();
    const sheet = page.locator('.filters-sheet');
    await sheet.locator('.query-advanced__input').tap();
    await page.keyboard.type('solar');
    await page.keyboard.press('Enter');
    await sheet.getByRole('combobox', { name: 'Status' }).tap();
    await page.getByRole('option', { name: 'Published' }).tap();
    await expect(page).toHaveURL(/filters\[query\]=solar&filters\[status\]=publie/);
    await expect(sheet).toBeVisible();
    // The list of a filter is still open: Back closes it alone.
    const options = page.getByRole('option');
    await expect(options.first()).toBeVisible();
    await page.goBack();
    await expect(options).toHaveCount(0);
    await expect(sheet).toBeVisible();
    // The period counts at once: nobody is asked about it.
    await sheet.getByText('Last year').tap();
    await page.getByRole('slider').press('ArrowLeft');
    await expect(page).toHaveURL(/sixMonth/);
    await page.goBack();
    await expect(page.getByRole('slider')).toHaveCount(0);
    // So do dates that stand typed there when something else is searched for.
    await sheet.getByText('Last 6 months').tap();
    await page.getByText('Own dates').tap();
    await page.getByLabel('From', { exact: true }).tap();
    // The date is typed but not confirmed. Searching for another word must take it along, as a
    // number under `from`, with both words joined by an encoded comma.
    await page.keyboard.type('01/02/2026');
    await sheet.locator('.query-advanced__input').tap();
    await page.keyboard.type('power');
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL(/solar%2Cpower.*=advanced&archiveConf\[from\]=\d+/);
    await page.goBack();
    await expect(sheet).toBeHidden();
    await expect(found(page)).toBeVisible();
  });

  test('new words take the place of those that were typed and not sent', async ({ page }) => {
    await openPortal(page, 'reader', '');
    // `words` is the text to type here, not the helper of the same name above.
    for (const words of ['wind', 'solar']) {
      await page.locator('.meta-search__field').filter({ visible: true }).click();
      await expect(page.locator('.query-advanced__input')).toBeFocused();
      await page.keyboard.type(words);
      await expect(page.locator('.query-advanced__input')).toHaveValue(words);
      // The word was never sent. In the second round the field must hold "solar" alone, not
      // "windsolar".
      await page.goBack();
    }
  });

  test('whoever deletes what he has found is back at the results, which count without it', async ({
    page,
    fail,
  }) => {
    await openPortal(page, 'editor', '#search?filters[query]=energy&filters[type]=Entity');
    const names = page.locator('.entity-item__title');
    // `count` doesn't wait, so the list has to be there first.
    await expect(names).not.toHaveCount(0);
    const count = await names.count();
    await names.first().tap();
    const remove = async () => {
      await page
        .getByRole('button', { name: /actions/i })
        .first()
        .tap();
      await page.getByRole('menuitem', { name: 'Delete' }).tap();
      await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).tap();
    };
    await remove();
    await expect(names).toHaveCount(count - 1);

    // A document is in the trash only after he has gone back.
    await page.goto('/m/#search?filters[query]=solar');
    const results = page.getByText(/^\d+ results$/);
    const before = Number.parseInt((await results.textContent())!, 10);
    await page.locator('.document-list a').first().tap();
    // The delay lets Back happen before the document is in the trash, so the results may first be
    // counted with it. They must still come down by one, from 12 to 11 for instance.
    await fail({ path: 'trash$', delay: 1500 });
    await remove();
    await page.goBack();
    await expect(results).toHaveText(`${before - 1} results`);
  });
});

test('a table of the search shows the values that were applied, and none that were given up', async ({
  page,
  fail,
}) => {
  await openPortal(page, 'editor', '#search?filters[query]=solar&page=analyze');
  const table = page.locator('.analytics-view').first();
  await expect(table).toContainText('Market Lantern');
  const dialog = page.getByRole('dialog', { name: 'Values to show' });
  const value = (name: string) =>
    dialog.locator('.q-tree__node-header', { hasText: name }).locator('.q-checkbox');
  const open = () => table.getByRole('button', { name: 'Values to show' }).click();
  await open();
  // This pick is cancelled and must be forgotten. If it lived on, "Market Lantern" would be
  // applied together with "Energy Notes" and still show in the table at the end.
  await value('Market Lantern').click();
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await open();
  await value('Energy Notes').click();
  await fail({ path: 'analytic-views', method: 'PATCH', status: 422 });
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await expect(dialog.getByRole('alert')).toHaveText('This failure was ordered.');
  // After the refusal the dialog stays open with its pick, so pressing again is enough to send the
  // same values.
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await expect(dialog).toBeHidden();
  await expect(table).not.toContainText('Market Lantern');
  await expect(table).toContainText('Energy Notes');
});
