/*
 * Checks how views, components and portal pages of the front-end appear within the classic pages
 * of the server, be it in place, over the panes, in a dialog or in a pane, and how they give the
 * page back. Most tests begin with `open`, then act as a user through `button` and `choose`, or
 * call the bridges directly with `run`. Several locators are bound to `.active_context` and so
 * follow the view in front. Much of the checking is about what must survive a change of page or
 * view: typed text, scroll positions, tables and the history of the browser.
 */
import { expect, mainButton, test, type Page } from './fixtures';

const MOST_READ = '/index.php?mod=stats&section=documents';

/**
 * Signs in anew at each call and loads the page afresh, so a loop can call it again without
 * carrying over views from the round before.
 */
async function open(page: Page, address = MOST_READ) {
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  await page.goto(address);
}

/**
 * A string matches any part of the accessible name, regardless of case. `first()` avoids the error
 * that Playwright raises when an action finds several elements.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first();
const title = (page: Page) => page.locator('.active_context .big-title');
const firstDocument = (page: Page) => page.locator('.active_context .classic-table a').first();

/**
 * Walks the menu as a mouse would: hovering opens the module's menu and each level below it, and
 * the last item is clicked. For `'Set-up', 'Updates'` it hovers over the first and clicks the
 * second. At least one item has to be given.
 */
async function choose(page: Page, module: string, ...items: string[]) {
  await page.getByRole('tab', { name: module }).hover();
  for (const name of items.slice(0, -1)) await page.getByRole('menuitem', { name }).hover();
  await page.getByRole('menuitem', { name: items.at(-1)! }).click();
}

/** Runs what a script of the server would, once the front-end is there. */
async function run(page: Page, script: string) {
  // A relevance average in the document is the sign that the front-end has started, even if it
  // isn't visible. `run` therefore suits pages that contain one, and would time out elsewhere.
  await page.locator('.relevance-average').first().waitFor({ state: 'attached' });
  // The wrapping function lets a script use `await` and `return`. Its result is passed back to the
  // test and so has to be serialisable.
  return page.evaluate(`(async () => { ${script} })()`);
}

test('views and components show in a page of the server and in dialogs, and end with that page', async ({
  page,
}) => {
  await open(page, '/index.php?mod=users');
  await choose(page, 'Administration', 'Statistics', 'Activity');
  await button(page, 'Most read').click();
  await expect(page.locator('.bridged-view .relevance-average')).toHaveCount(8);
  await expect(page.locator('.bridged-component .rubrique-chip').first()).toBeVisible();

  // The first dialog comes again at the end, to show that one that was cancelled can be opened
  // anew after another has been shown.
  for (const [name, heading] of [
    [/^Recommend:/, 'Recommend a document'],
    [/^Export as PDF/, 'Export to PDF'],
    [/^Recommend:/, 'Recommend a document'],
  ] as const) {
    await button(page, name).click();
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await button(page, 'Cancel').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }

  await button(page, 'Activity').click();
  await expect(title(page)).toHaveText('Activity');
  // Leaving the page must empty the cache of views. Among the components just the one of the
  // layout may outlive it.
  expect(await page.evaluate('Object.keys(ViewBridge.cachedViews)')).toEqual([]);
  expect(await page.evaluate('Object.keys(ComponentBridge.cachedComponents)')).toEqual([
    'layout-doc-component',
  ]);
});

test('a view and a component cover the panes until another page is chosen', async ({ page }) => {
  await open(page, '/index.php?mod=stats&section=entities');
  await button(page, /^Full screen/).click();
  await expect(page.locator('.bridged-component-full .entity-viewer')).toBeVisible();
  await expect(title(page)).toBeHidden();
  await button(page, /^Comments/).click();
  await page.locator('.comments__write .js-text').click();
  await page.keyboard.type('Half a comment');
  // With a comment begun, both Escape and Back have to ask first. "Keep editing" stays in the full
  // screen, and "Leave" gives the page back.
  await page.keyboard.press('Escape');
  await button(page, 'Keep editing').click();
  await button(page, 'Back').click();
  await button(page, 'Leave').click();
  await expect(title(page)).toBeVisible();
  // Opened once more, to leave it through the menu this time. Two changes of page later, no place
  // that was made for bridged content may remain.
  await button(page, /^Full screen/).click();
  await choose(page, 'Tools', 'Help');
  await expect(page.getByRole('heading', { name: 'First steps' })).toBeVisible();
  await choose(page, 'Administration', 'Set-up', 'Updates');
  await expect(title(page)).toBeVisible();
  await expect(page.locator('.bridged-place')).toHaveCount(0);
});

test('a page of the portal shows over the panes, in a dialog and in a pane', async ({ page }) => {
  await open(page);
  const text = page.locator('.state-view .article-content');
  await firstDocument(page).click();
  await expect(text).toBeVisible();
  // The classic page is hidden and not replaced, so the breadcrumb can show it again.
  await expect(title(page)).toBeHidden();
  await page.locator('.breadcrumb').getByText('Statistics').click();
  await expect(title(page)).toBeVisible();

  await button(page, /^Preview/).click();
  // Looks for the same article inside the dialog, so a page shown over the panes wouldn't satisfy
  // it.
  await expect(page.locator('.dialogQIV').locator(text)).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.locator('.state-view')).toHaveCount(0);

  await button(page, 'Most cited').click();
  const second = page.locator('.classic-table a').nth(1);
  // The first entity has to be in the pane before the second is chosen, so that the heading below
  // proves a change.
  await expect(page.locator('#cited_entity .entity-viewer')).toBeVisible();
  await second.click();
  await expect(
    page
      .locator('#cited_entity')
      .getByRole('heading', { name: await second.innerText() })
      .first(),
  ).toBeVisible();
  // A page shown in a pane must leave no route of the portal in the address.
  await expect(page).toHaveURL(/index\.php$/);

  const cited = page.locator('#cited_entity');
  await cited.getByRole('button', { name: 'Comments' }).click();
  await cited.locator('[contenteditable="true"], textarea').last().click();
  await page.keyboard.type('Half a comment');
  // Choosing another entity by keyboard would replace the pane, so the comment begun there has to
  // raise the question.
  await page.locator('.classic-table a').first().press('Enter');
  await button(page, 'Keep editing').click();
  await expect(cited.getByText('Half a comment')).toBeVisible();
});

test('a document that a dialog lists takes the place of the dialog', async ({ page }) => {
  await open(page, '/index.php?mod=stats&section=subjects');
  await page.getByText('#funding', { exact: true }).first().click();
  await page.locator('.dialogQIV tbody a').first().click();
  await expect(page.locator('.state-view .article-content')).toBeVisible();
  await expect(page.locator('.dialogQIV')).toHaveCount(0);
  await page.locator('.breadcrumb').getByText('Statistics').click();
  await expect(title(page)).toBeVisible();
});

test('each context keeps its page of the portal, and both ways back find the place', async ({ page }) => {
  await open(page, '/index.php?mod=space');
  const state = page.locator('.state-view');
  // The portal page scrolls in an element of its own, so its `scrollTop` is read and not that of
  // the window.
  const scrolled = () => state.evaluate(({ scrollTop }) => scrollTop);
  const topic = state.locator('h3 a[href*="dashboards/"]').last();
  const name = new RegExp(await topic.innerText());
  // Focusing the last topic scrolls it into view, which gives a position worth restoring.
  await topic.focus();
  const place = await scrolled();
  // Guards the test itself: with a position of 0, the later comparisons would pass even if nothing
  // were restored.
  expect(place).toBeGreaterThan(0);
  await topic.press('Enter');
  await expect(page).toHaveTitle(name);
  // A page that is newly opened begins at the top and doesn't take over the position of the former
  // one.
  await expect.poll(scrolled).toBe(0);
  // The first way back is the link in the page; `goBack` below is the second. Both must restore
  // the same position.
  await state.locator('.navlink').first().click();
  await expect.poll(scrolled).toBe(place);
  await topic.press('Enter');
  await expect(page).toHaveTitle(name);
  await page.goBack();
  await expect.poll(scrolled).toBe(place);
  await page.goForward();
  await expect(page).toHaveTitle(name);

  await button(page, 'Open another view').click();
  await page.locator('#modulesrch').click();
  await expect(title(page)).toHaveText('Search');
  await firstDocument(page).click();
  await expect(state.locator('.article-content')).toBeVisible();
  await button(page, 'Open another view').click();
  // The third view starts with the search but without the document that lies over it in the second
  // view.
  await expect(title(page)).toHaveText('Search');
  await page.getByRole('tab', { name: 'View 2' }).click();
  await expect(state.locator('.article-content')).toBeVisible();
  await page.getByRole('tab', { name: 'View 3' }).click();
  await expect(state).toHaveCount(0);
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(page).toHaveTitle(name);
  await expect(state.locator('.navlink').first()).toContainText('My topics');

  // The history is walked backwards from the main view: the first step shows the search of View 3,
  // the second the document of View 2. The order of the array follows that.
  for (const shown of [title(page).getByText('Search'), state.locator('.article-content')]) {
    await page.goBack();
    await expect(shown).toBeVisible();
  }
});

test('what is typed in one view waits for its user while he goes to another one and back', async ({
  page,
}) => {
  await open(page, '/index.php?mod=kdbm&section=kdbs&context=list');
  // Bound to the view in front, so the field counts as hidden while another view is shown, even if
  // it lives on in the page.
  const field = page.locator('.active_context #lexeme');
  await button(page, 'Add a list').click();
  await field.fill('Half written');
  await button(page, 'Open another view').click();
  await expect(field).toBeHidden();
  // Switching between views through the history must not ask anything, as the half-written form is
  // kept and not ended.
  await page.goBack();
  await expect(field).toHaveValue('Half written');
  await page.goForward();
  await expect(field).toBeHidden();
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect(field).toHaveValue('Half written');
  // This step does end the form, so the question appears and has to be answered.
  await page.goBack();
  await button(page, 'Leave').click();
  await expect(field).toBeHidden();
  await expect(button(page, 'Add a list')).toBeVisible();
});

test('tables and boxes stay in their view when another one shows the same, and when that leaves them', async ({
  page,
}) => {
  // Covers both addresses below: whichever comes first in the view, a row of a table or a canvas.
  const shown = page.locator('.active_context').locator('.data-table tbody tr, canvas').first();
  // Both modules have tables or boxes of their own, which end when the user leaves them.
  for (const [address, other] of [
    ['/index.php?mod=stats&section=collected', 'sources'],
    ['/index.php?mod=share&my=7', 'space'],
  ] as const) {
    await open(page, address);
    await expect(shown).toBeVisible();
    await button(page, 'Open another view').click();
    await expect(shown).toBeVisible();
    await page.getByRole('tab', { name: 'Main view' }).click();
    await expect(shown).toBeVisible();
    await page.locator(`#module${other}`).click();
    // Waits until the main view has really changed its module, so that the tables it had are gone
    // before View 2 is looked at.
    await expect(page.locator(`.active_context.mod_${other}`)).not.toHaveCount(0);
    await page.getByRole('tab', { name: 'View 2' }).click();
    await expect(shown).toBeVisible();
  }
});

test('what comes late for one view leaves another one its table, and is there on the way back', async ({
  page,
  fail,
}) => {
  await open(page, '/index.php?mod=sources&section=monitoring');
  const rows = page.locator('.active_context .data-table tbody tr');
  // Answers whether more than 20 rows are there, which a table that was emptied or rebuilt halfway
  // would not satisfy.
  const count = async () => (await rows.count()) > 20;
  await expect.poll(count).toBe(true);
  await button(page, 'Open another view').click();
  await expect.poll(count).toBe(true);
  await page.getByRole('tab', { name: 'Main view' }).click();
  // Delays two requests by a second, so that their answers arrive when View 2 is already in front.
  await fail({ path: '^/ajax', delay: 1000, times: 2 });
  const asked = page.waitForResponse(/ajax/);
  // `void` drops what the call returns. If that were a promise, `evaluate` would wait for the
  // reload and the test would switch views too late.
  await page.evaluate('void Qiv.getView().reload()');
  await page.getByRole('tab', { name: 'View 2' }).click();
  await asked;
  // `asked` settles with the first answer. The pause is longer than the delay, so a second one has
  // time to arrive as well.
  await page.waitForTimeout(1500);
  // Read once without polling, since a poll would also pass if the rows vanished and came back.
  expect(await count()).toBe(true);
  await page.getByRole('tab', { name: 'Main view' }).click();
  await expect.poll(count).toBe(true);
});

test('another view asks before it ends a page of the portal in which something was typed', async ({
  page,
}) => {
  await open(page, '/index.php?mod=space');
  await page.getByText('Create a topic').first().click();
  const name = page.locator('.state-view [name="name"]');
  // Typed key by key, as a user would, so that the page notices the input.
  await name.pressSequentially('Half written');
  await button(page, 'Open another view').click();
  await button(page, 'Keep editing').click();
  await expect(name).toHaveValue('Half written');
  await button(page, 'Open another view').click();
  await button(page, 'Leave').click();
  await expect(name).toBeHidden();
  // Back leads to the other view, too.
  await page.getByRole('tab', { name: 'Main view' }).click();
  await name.pressSequentially('Once more');
  await page.goBack();
  await button(page, 'Keep editing').click();
  // The exact value also shows that the form began empty after "Leave": leftovers would have given
  // "Half writtenOnce more".
  await expect(name).toHaveValue('Once more');
});

test('a page of the portal lies over what is being written in the panes, and asks only for its own', async ({
  page,
}) => {
  await open(page, '/index.php?mod=diff');
  const name = 'Samuel Conti joins Silicane';
  await page.getByText(name).first().click();
  // The document that was open before has its own.
  const below = page.locator('#tab_content > :visible', { hasText: name }).locator('.comment-write__text');
  await below.click();
  await page.keyboard.type('On the document');
  // Other documents in the desk may hold the same term out of sight, so the search is narrowed to
  // marks that are visible.
  await page.locator('mark', { hasText: 'Quantorelle' }).filter({ visible: true }).last().click();
  await button(page, 'Open the entity').click();
  await expect(page.locator('.state-view .entity-viewer')).toBeVisible();
  // Nothing was typed on the entity's page yet, so going back must not ask, although a comment is
  // waiting in the document below.
  await page.goBack();
  await expect(below).toHaveText('On the document');
  // The keyboard goes on in the document.
  await expect(page.locator('#tab_content :focus')).toBeVisible();

  await page.goForward();
  await page.locator('.state-view').getByRole('button', { name: 'Comments' }).first().click();
  const comment = page.locator('.state-view .comment-write__text').first();
  await comment.click();
  await page.keyboard.type('On the entity');
  // Now the entity's page has a comment of its own. The question concerns that one, and "Leave"
  // gives it up while the text on the document stays.
  await page.locator('.js-classic-breadcrumb').getByText('Dissemination').click();
  await button(page, 'Keep editing').click();
  await expect(comment).toHaveText('On the entity');
  await page.locator('.js-classic-breadcrumb').getByText('Dissemination').click();
  await button(page, 'Leave').click();
  await expect(page.locator('.state-view')).toHaveCount(0);
  await expect(below).toHaveText('On the document');
});

test('a document that is deleted on an entity’s page leaves the list there, and that of the desk below', async ({
  page,
}) => {
  await open(page, '/index.php?mod=diff');
  const name = 'Samuel Conti joins Silicane';
  // The line in the list of the desk, which lies below the entity's page. `listed` further down is
  // the entry for the same document on that page.
  const line = page.locator('#list_article tr', { hasText: name });
  await line.click();
  await page.locator('mark', { hasText: 'Quantorelle' }).filter({ visible: true }).last().click();
  await button(page, 'Open the entity').click();
  const listed = page.locator('.state-view .doclist-item', { hasText: name });
  // Opens the document from the entity's own list, so the deletion happens two levels above the
  // desk.
  await listed.getByText(name).first().click();
  await page.getByRole('button', { name: 'Delete', exact: true }).filter({ visible: true }).click();
  await page.locator('.dialog_confirm').getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByText('This document is in the trash.')).toBeVisible();
  // The list on the entity's page has to drop the document without being loaded again.
  await expect(listed).toHaveCount(0);
  await page.goBack();
  await expect(page.locator('.state-view .entity-viewer')).toBeVisible();
  await page.goBack();
  // Waits for a first row, because an empty list would satisfy the check for the missing line
  // without proving anything.
  await expect(page.locator('#list_article tr').first()).toBeVisible();
  await expect(line).toHaveCount(0);
});

test('the help gives the page back as it was', async ({ page }) => {
  await open(page);
  // The ways out are kept as functions so that they run after the help is open. Calling them in
  // the array would start both at once.
  for (const leave of [() => button(page, 'Back').click(), () => page.keyboard.press('Escape')]) {
    await choose(page, 'Tools', 'Help');
    await expect(page.getByRole('heading', { name: 'First steps' })).toBeVisible();
    await leave();
    await expect(title(page)).toHaveText('Most read');
  }
});

test('a link to the portal opens its page with a way back', async ({ page }) => {
  await open(page);
  await run(page, `ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_MY_TOPICS] })`);
  await expect(page.getByRole('heading', { name: 'My topics' })).toBeVisible();
  // Changes the hash as a plain link would, without going through the bridge. The topic has to
  // replace the page that the event opened.
  await page.evaluate(() => (window.location.hash = '#dashboards/3'));
  await expect(page.locator('.state-view .widget').first()).toBeVisible();
  await expect(page.locator('.home-layout')).toHaveCount(0);
  // The way back leads to the classic page that was there at the start.
  await page.locator('.navlink').first().click();
  await expect(title(page)).toBeVisible();
});

test('the tabs work while the front-end is on its way, and what was left meanwhile never shows', async ({
  page,
}) => {
  // The function passed to `Promise` runs at once, so `release` already is the real resolver when
  // the route is set up.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // Holds the configuration back, and with it the start of the front-end, until `release` is
  // called.
  await page.route('**/rest/config*', (route) => held.then(() => route.continue()));
  await open(page);
  // The document and the help are both chosen and left while the front-end is still waiting. The
  // updates are the page that must remain.
  await firstDocument(page).click();
  await choose(page, 'Tools', 'Help');
  await choose(page, 'Administration', 'Set-up', 'Updates');
  await expect(title(page)).toHaveText('Updates');
  release();
  // Waiting for this dialog gives the released front-end time to start. Without it, the absence
  // below could be judged before anything late had a chance to appear.
  await choose(page, 'Tools', 'My profile');
  await expect(page.getByRole('dialog').getByLabel('Name')).toBeVisible();
  await expect(page.locator('.state-view, .help-page, .page-waiting')).toHaveCount(0);
});

test('after a start that failed, regions and dialogs say so and can be used again', async ({ page }) => {
  // Makes the start of the front-end fail, as it depends on this configuration.
  await page.route('**/rest/config*', (route) => route.fulfill({ status: 500 }));
  await open(page);
  const region = page.locator('[id^="votes_"]').first();
  await expect(region.getByRole('alert')).toBeVisible();
  await choose(page, 'Tools', 'Help');
  await expect(page.getByRole('alertdialog')).toContainText('This can’t be shown right now.');
  await page.keyboard.press('Escape');
  // The placeholder of a page that couldn't be shown must go away with the message, or it would
  // cover the classic page.
  await expect(page.locator('.page-waiting')).toHaveCount(0);

  await page.unrouteAll();
  // The page isn't loaded again: one retry in a region has to repair the start, and the help that
  // failed before must then open too.
  await region.getByRole('button', { name: 'Try again' }).click();
  await expect(region.locator('.relevance-average')).toBeVisible();
  await choose(page, 'Tools', 'Help');
  await expect(page.getByRole('heading', { name: 'First steps' })).toBeVisible();
});

test('failures of the front-end’s requests are told, each once', async ({ page, fail }) => {
  await open(page);
  // The end of the pattern limits the failure to the document itself: `/12` and `/12?x=1` match,
  // `/12/comments` doesn't.
  await fail({ path: '/rest/capitalized-documents/\\d+(\\?|$)', status: 500 });
  await firstDocument(page).click();
  await expect(page.locator('.state-view').getByRole('alert')).toBeVisible();
  // A failure must not leave a waiting sign behind, nor be told a second time in a modal beside
  // the alert.
  await expect(page.locator('.generic-modal, .waiting, .page-waiting')).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(page.locator('.article-content')).toBeVisible();

  await run(page, `mainChannel.request('store:entity:getItem', { id: 987654 })`);
  // The assertion accepts a single match, so a failure that opened two dialogs would break it.
  await expect(page.locator('.generic-modal').getByRole('dialog')).toBeVisible();
});

test('a view follows its rules of closing', async ({ page }) => {
  await open(page);
  // Notes down in one script what callbacks are called and what the bridge returns, so that their
  // order can be compared as a whole. Everything runs within the page, without a round trip to the
  // test between the events.
  const seen = await run(
    page,
    `const seen = [];
    const note = (name) => () => seen.push(name);
    const target = Qiv.one('.classic-card');
    const options = { target, where: 'over', component: 'entities', onSuccess: note('success'), onClose: note('close') };
    const isCovered = () => !target.querySelector('table').checkVisibility();
    const creation = ViewBridge.createView(options);
    seen.push(creation === ViewBridge.createView(options), ViewBridge.createView({ component: 'entities' }));
    const view = await creation;
    const model = view.options.userInfo;
    view.trigger(Events.VIEW_SUCCESS);
    model.customOptions = { testMode: true };
    view.trigger(Events.VIEW_SUCCESS, model);
    seen.push(isCovered());
    delete model.customOptions;
    view.trigger(Events.VIEW_SUCCESS, model);
    return [...seen, isCovered(), view.isDestroyed(), Qiv.one('#entities')];`,
  );
  // Read in order: the same options give the same promise, and a call without a target gives
  // false. A success without a model, or with `testMode`, calls `onSuccess` but leaves the view
  // covering the table. A success with the plain model also closes it, which uncovers the table,
  // destroys the view and removes `#entities`.
  expect(seen).toEqual([true, false, 'success', 'success', true, 'success', 'close', false, true, null]);
});

test('a component’s dialog stays until it is closed, and a full screen ends on the bus', async ({ page }) => {
  await open(page);
  // A piece of an object literal as text, put into both scripts below so that the dialog and the
  // full screen show the same component.
  const authors = `module: 'corvex', component: 'document-viewer-generic', componentName: 'AuthorSelector',
    componentOptions: { propsData: { id: 1471 } }`;
  await run(
    page,
    `ComponentBridge.createComponentDialog({ ${authors}, dialogOptions: { title: 'Authors' } })`,
  );
  const dialog = page.locator('#componentDialogContainer');
  // Neither confirming nor Escape may close this dialog. That the click on "Cancel" still finds
  // its button proves it.
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await page.keyboard.press('Escape');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toHaveCount(0);

  await run(page, `ComponentBridge.createComponentFullScreen({ ${authors}, containerId: 'authors' })`);
  await expect(page.locator('#authors.component-container')).toBeVisible();
  // The event alone has to end the full screen, without a button being pressed. The chips must
  // still be there on the page below.
  await run(page, 'ComponentBridge.emit(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE)');
  await expect(title(page)).toBeVisible();
  await expect(page.locator('.rubrique-chip').first()).toBeVisible();
});

test('the profile that is saved shows in the band', async ({ page }) => {
  await open(page);
  await choose(page, 'Tools', 'My profile');
  await page.getByRole('dialog').getByLabel('Name').fill('Clara Marsh');
  await button(page, 'Save').click();
  await expect(page.locator('.qivBandeau__name')).toHaveText('Clara Marsh');

  await expect(page.getByRole('dialog')).toHaveCount(0);
  await choose(page, 'Tools', 'Preferences');
  // `exact` keeps other labels that merely contain the word from matching.
  await page.getByRole('dialog').getByLabel('Name', { exact: true }).fill('Clara Moor');
  // The name is saved from the preferences this time. The profile must have been read again in
  // full before its dialog is opened, or it could still show the former name.
  const reread = page.waitForResponse(/rest\/users\/profile/);
  await page.keyboard.press('Enter');
  await (await reread).finished();
  await choose(page, 'Tools', 'My profile');
  await expect(page.locator('.user-pref-dialog').getByLabel('Name')).toHaveValue('Clara Moor');
});

test('a refusal by SharePoint keeps the dialog, and a success leads to its task', async ({ page, fail }) => {
  await open(page);
  await run(page, `Qiv.showSharepointFoldersTreeView({ docIds: [1471], onSubmitAction: 'pushFilesAction' })`);
  await page.getByRole('dialog').locator('.tree__row', { hasText: 'Health' }).click();
  await fail({ path: 'pushFiles', status: 500 });
  // Waits for the refused answer along with the click, so the second press can't come before the
  // first has failed. That the button can be pressed again shows that the dialog stayed open.
  await Promise.all([page.waitForResponse(/pushFiles/), mainButton(page).click()]);
  await mainButton(page).click();
  await button(page, 'Follow').click();
  await expect(page.getByRole('dialog', { name: 'Background jobs' })).toBeVisible();
});

test('the help covers a phone’s screen, and that of a help server shows in one dialog', async ({ page }) => {
  // Set before the page is opened, so that it is laid out for the narrow screen from the start.
  await page.setViewportSize({ width: 390, height: 800 });
  await open(page);
  await choose(page, 'Tools', 'Help');
  // A ratio of 1 asks for the whole button to be in view, and not just an edge of it.
  await expect(page.getByRole('button', { name: 'First steps' })).toBeInViewport({ ratio: 1 });
  await button(page, 'Back').click();
  await expect(page.locator('.bridged-cover')).toHaveCount(0);
  // Points the help to a page of a server and renders it twice in a row. The assertion on the
  // frame accepts one match, so a second dialog would make it fail.
  await run(
    page,
    `Qiv.updateConfig({ help_content: { modal: true, url: '/labels.php' } });
    await QivClassic.use('qivHelpview');
    new Helpview().render();
    new Helpview().render();`,
  );
  await expect(page.locator('.helpview_dialog iframe')).toHaveAttribute('src', /labels\.php$/);
});

test('classic code inside the portal opens dialogs and pages without a second start', async ({ page }) => {
  // Starts in the portal itself and not in a classic page, so the bridges meet a front-end that is
  // already running.
  await open(page, '/m/#dashboards/7');
  // The presence of `loggedUser` on the window is taken as the sign that the portal has started
  // and its globals can be used.
  await page.waitForFunction(() => 'loggedUser' in window);
  await page.evaluate('Qiv.showAdvancedRecommendationDialog({ docIds: [1471] })');
  await expect(page.getByRole('heading', { name: 'Recommend a document' })).toBeVisible();
  await button(page, 'Cancel').click();
  await page.evaluate(
    `Qiv.getY().use('qivViewBridge', () => ViewBridge.createStateView({ type: 'TYPE_MY_TOPICS', absolute: true }))`,
  );
  // Inside the portal the request becomes an ordinary change of route, visible in the hash, and
  // the page appears in the portal's own layout.
  await expect(page).toHaveURL(/#mytopics$/);
  await expect(page.locator('.home-layout').getByRole('heading', { name: 'My topics' })).toBeVisible();
});
