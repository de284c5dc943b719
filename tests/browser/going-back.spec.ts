/*
 * Checks what Back, Forward and a reload show, in the portal under `/m/` and on the analysts'
 * pages under `/index.php`. A test builds up history by clicking or by loading addresses, often
 * changes or deletes something on the way, then moves through the history and compares the screen,
 * and where it matters the address, with what was left. The waits between the steps are part of
 * the method: a move made before the previous screen is there would start from another place in
 * the history. The last block runs the same check over the entries of `screens`, once for a desk
 * and once for a phone.
 */
import { expect, test } from './fixtures';
import { openPortal } from './open-portal';
import { touchPhone } from './phone';
import { screens } from './screens';

test('Back passes over the pages of a group that the user has deleted', async ({ page }) => {
  await openPortal(page, 'admin');
  await page.getByRole('link', { name: 'Brands' }).click();
  await page.locator('.explorer-card__name a').first().click();
  await expect(page).toHaveURL(/groups\/\d+\/dashboards/);
  await page.getByRole('button', { name: 'Brands', exact: true }).click();
  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  const home = page.locator('.explorer-sections');
  await expect(home).toBeVisible();
  // Behind this point lie the group's own page and the dashboards page opened from it. Both went
  // with the deletion, so one Back has to end at home, with no error shown on the way.
  await page.goBack();
  await expect(page).toHaveURL(/\/m\/#?$/);
  await expect(home).toBeVisible();
  await expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toHaveCount(0);
});

test('Back goes no further than home when the first page was deleted', async ({ page }) => {
  await openPortal(page, 'admin', '#groups/5');
  await page.getByRole('button', { name: 'Brightfold', exact: true }).click();
  // Taking the direct children whole keeps the search for Delete within the section that mentions
  // Therapies.
  const section = page.locator('.explorer-sections > *', { hasText: 'Therapies' });
  await section.getByRole('button', { name: 'Delete', exact: true }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  // The deletion must have come through before Back is pressed, or the group could still be there
  // to return to.
  await expect(section).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL(/\/m\/#?$/);
  await expect(page.locator('.explorer-sections')).toBeVisible();
});

// The two cases differ in whether anything precedes the deleted page: with nothing before it Back
// falls to home, otherwise to the dashboard. `place` also keeps the two test titles distinct,
// which Playwright requires.
for (const { before, shows } of [
  { before: undefined, shows: '.explorer-card' },
  { before: '/m/#dashboards/5', shows: '.widget' },
]) {
  const place = before ? 'the page before it' : 'home';
  test(`whoever went on before a page was there gets to ${place}, when somebody has deleted it since`, async ({
    page,
    fail,
  }) => {
    if (before) {
      await page.goto(before);
      await expect(page.locator(shows).first()).toBeVisible();
    }
    // Holds back the newsletter for three seconds, so that the user moves on before its page is
    // there. The fault is spent on one request; later ones aren't delayed by it.
    await fail({ path: '^/rest/newsletters/1', delay: 3000 });
    // Waiting only for the commit returns before the page has loaded. The change of the hash then
    // adds a second history entry, so Back from the editor leads to a newsletter that never
    // showed.
    await page.goto('/m/#newsletters/1', { waitUntil: 'commit' });
    await page.evaluate(() => (location.hash = 'edit/newsletters/1'));
    await expect(page.locator('.newsletter-editor')).toBeVisible();
    // Deletes past the open page, as somebody else would: the editor learns nothing of it before
    // Back is pressed.
    expect((await page.request.delete('/rest/newsletters/1')).ok()).toBe(true);
    await page.goBack();
    await expect(page.locator(shows).first()).toBeVisible();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });
}

test('Forward doesn’t lead to what the user has deleted', async ({ page }) => {
  await openPortal(page, 'admin');
  const home = page.locator('.explorer-sections');
  await page.getByRole('link', { name: 'Brands' }).click();
  // Sections of home can have Delete buttons too, so home must be gone before the button of the
  // group is looked for.
  await expect(home).toBeHidden();
  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(home).toBeVisible();
  // Whether an entry still lies ahead or not, the outcome must be the same: the address and the
  // screen of home.
  await page.goForward();
  await expect(page).toHaveURL(/\/m\/#?$/);
  await expect(home).toBeVisible();
  await expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toHaveCount(0);
});

test('whoever jumps back to a place like the one that shows stays on the analysts’ page', async ({
  page,
}) => {
  await page.goto('/sign-in/admin');
  await page.goto('/index.php?mod=coll');
  const collection = page.locator('.coll-explorer');
  await expect(collection).toBeVisible();
  await page.locator('[name="sources"]').click();
  await expect(page.locator('.source-list tbody tr').first()).toBeVisible();
  await page.locator('[name="coll"]').click();
  await expect(collection).toBeVisible();
  // The steps are collection 0, sources 1, collection 2. Jumping by two at once goes from 2 to 0
  // without stopping at the sources, so the screen before and after is the same.
  await page.evaluate(() => window.history.go(-2));
  // As the screen looks alike at both steps, the number kept in the history state is what tells
  // that the jump has arrived. It is polled because `history.go` returns before the move is done.
  await expect
    .poll(() => page.evaluate(() => (window.history.state as { step: object }).step))
    .toMatchObject({
      index: 0,
    });
  await expect(collection).toBeVisible();
});

test('whoever can’t be asked without a connection stays, and Back asks him once it is there again', async ({
  page,
  context,
}) => {
  await page.goto('/sign-in/admin');
  await page.goto('/index.php?mod=bouquets');
  await page.locator('[name="sources"]').hover();
  await page.getByRole('menuitem', { name: 'Add many sources' }).click();
  // `keyboard.type` writes to whatever has the focus, so the field is clicked first, while there
  // is still a connection.
  await page.locator('[name="lines"]').click();
  await context.setOffline(true);
  await page.keyboard.type('https://example.org');
  // The typed text is unsaved, so leaving calls for a question. Offline, a notice stands in for it
  // and the page stays.
  await page.goBack();
  const notice = page.getByText('There is no connection.');
  await expect(notice).toBeVisible();
  await context.setOffline(false);
  await expect(notice).toBeHidden();
  // The earlier attempt isn't made up for by itself; a second Back is needed to bring the
  // question. The text in the field shows that nothing was lost through either attempt.
  await page.goBack();
  await expect(page.getByRole('dialog', { name: 'Leave without saving?' })).toBeVisible();
  await expect(page.locator('[name="lines"]')).toHaveValue('https://example.org');
});

test('on the analysts’ page, a group outlives a reload, and Back passes over it once it is deleted', async ({
  page,
}) => {
  await page.goto('/sign-in/admin');
  await page.goto('/index.php?mod=coll');
  await page.locator('[name="space"]').hover();
  await page.getByRole('menuitem', { name: 'Published topics' }).click();
  await page.locator('#sub-app').getByRole('link', { name: 'Renewables' }).click();
  const sections = page.locator('#sub-app .explorer-sections');
  await expect(sections).toBeHidden();
  await page.reload();
  const remove = page.locator('#sub-app').getByRole('button', { name: 'Delete', exact: true });
  // Waits until the reloaded page shows exactly one such button, which also means that the click
  // below can't be ambiguous.
  await expect(remove).toHaveCount(1);
  await remove.click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(sections).toBeVisible();
  // The history was collection, topics, group, and the deletion led back to the topics. One Back
  // must now reach the collection, without stopping at the deleted group or at the topics again.
  await page.goBack();
  await expect(page.locator('.coll-explorer')).toBeVisible();
});

test('classic pages come back as they were left: how far they were scrolled, their search and choices, the open document', async ({
  page,
}) => {
  await page.goto('/sign-in/admin');
  const center = page.locator('.classic-page__center');
  // This element scrolls, not the window, so its own offset is read.
  const scrollTop = () => center.evaluate((element) => element.scrollTop);
  // Runs `check` three times: as the page was left, after a detour through the collection and
  // Back, and after a reload. A check must therefore only read, never click or type.
  const returnAnd = async (check: () => Promise<void>) => {
    await check();
    await page.locator('[name="coll"]').click();
    await expect(page.locator('.coll-explorer')).toBeVisible();
    await page.goBack();
    await check();
    await page.reload();
    await check();
  };

  await page.goto('/index.php?mod=kdbm&section=kdbs&context=list');
  const entries = page.locator('#frmlist tbody tr');
  await page.locator('#letter').fill('en');
  await page.locator('#letter').press('Enter');
  await expect(entries).toHaveCount(29);
  await center.evaluate((element) => element.scrollTo(0, 300));
  await returnAnd(async () => {
    await expect(entries).toHaveCount(29);
    // Polled, since the offset can be restored only once the rows have given the page its height
    // again.
    await expect.poll(scrollTop).toBe(300);
  });
  await entries.last().getByRole('button').click();
  await page.locator('#kdbadd [type="submit"]').click();
  // Saving an entry has to return the focus to the button that opened it, and leave the search of
  // 29 hits in place.
  await expect(entries.last().getByRole('button')).toBeFocused();
  await expect(entries).toHaveCount(29);
  await entries.last().getByRole('button').click();
  // Makes an unsaved change, so that Back asks first. Leaving without saving must still lead to
  // the filtered list.
  await page.getByRole('button', { name: 'Remove this value' }).last().click();
  await page.goBack();
  await page.getByRole('button', { name: 'Leave' }).click();
  await expect(entries).toHaveCount(29);

  await page.goto('/index.php?mod=stats&section=charts');
  const type = page.getByLabel('Kind of chart');
  await type.selectOption('Pie');
  await returnAnd(() => expect(type).toHaveValue('Pie'));

  await page.goto('/index.php?mod=diff');
  const line = page.locator('.desk__lines [data-summary]').nth(3);
  const title = (await line.textContent())!.trim();
  await line.click();
  const reading = page.locator('#tab_list_body');
  await returnAnd(() => expect(reading).toContainText(title));
});

test('on the analysts’ desk, Back and Forward lead to each search again, and a basket outlives a reload', async ({
  page,
}) => {
  await page.goto('/sign-in/editor');
  await page.goto('/index.php?mod=diff');
  const lines = page.locator('.desk__lines [data-summary]');
  const first = (await lines.first().textContent())!;
  await page.locator('[name="req"]').fill('solar');
  await page.locator('[name="req"]').press('Enter');
  // The old list stays comparable until the new one replaces it; reading `found` any earlier could
  // record the same line as `first`.
  await expect(lines.first()).not.toHaveText(first);
  const found = (await lines.first().textContent())!;
  // The second turn shows that moving back and forth neither adds entries nor uses them up.
  for (let turn = 0; turn < 2; turn += 1) {
    await page.goBack();
    await expect(lines.first()).toHaveText(first);
    await page.goForward();
    await expect(lines.first()).toHaveText(found);
  }
  await page.getByText('Energy briefing').first().click();
  await expect(page.locator('[id^="basket_header_"]')).toBeAttached();
  // `allTextContents` doesn't wait, so the basket's header must be there first. After the reload
  // the same lines are expected in the same order.
  const held = await lines.allTextContents();
  await page.reload();
  await expect(lines).toHaveText(held);
});

test('Back leads to a search of the desk that was left before its list had come', async ({ page, fail }) => {
  await page.goto('/sign-in/editor');
  await page.goto('/index.php?mod=diff');
  const section = (name: string) => page.locator(`#diff_tree_selector_trees_section [data-label="${name}"]`);
  const range = page.locator('.desk__range');
  const chips = page.locator('.filter-refine-chip:visible');
  // The number in brackets may come later than the label, and the next line needs it: from "Energy
  // (37)" it takes "37".
  await expect(section('Energy')).toContainText('(');
  const total = (await section('Energy').innerText()).match(/\d+/)![0];
  await fail({ path: '^/mod', method: 'POST', delay: 1000 });
  await section('Energy').click();
  // No range is shown while the list is on its way. This confirms that Energy is left before its
  // answer has come.
  await expect(range).toHaveCount(0);
  await section('Health').click();
  await expect(chips).toHaveText(['Health']);
  await page.goBack();
  await expect(chips).toHaveText(['Energy']);
  // Back has to fetch the Energy list after all. The total tells it apart from that of Health, and
  // a late answer must not end up under the wrong chip.
  await expect(range).toHaveText(`1-20 of ${total}`);
});

test.describe('on a phone', () => {
  test.use(touchPhone);

  test('Back closes the card of a company, and leaves its document open', async ({ page }) => {
    await openPortal(page, 'reader', '#capitalized-documents/1382');
    await page.locator('.entity-chip').first().tap();
    const card = page.locator('.entity-popup-viewer');
    await expect(card.getByRole('link').first()).toBeVisible();
    await page.goBack();
    await expect(card).toHaveCount(0);
    // The card had a history entry of its own, so this Back uses up the card alone and leaves the
    // address of the document.
    await expect(page.locator('.article-content')).toBeVisible();
    await expect(page).toHaveURL(/capitalized-documents\/1382/);
  });

  test('whoever was reading a document of the desk comes back to it', async ({ page }) => {
    await page.goto('/sign-in/admin');
    await page.goto('/index.php?mod=diff');
    const lines = page.locator('.desk__lines [data-summary]');
    const reading = page.locator('#tab_list_body');
    const title = (await lines.nth(3).textContent())!.trim();
    await lines.nth(3).click();
    await expect(reading).toContainText(title);
    await page.locator('[name="coll"]').click();
    await expect(page.locator('.coll-explorer')).toBeVisible();
    await page.goBack();
    await expect(reading).toContainText(title);
    // The text can be in the page while its pane is hidden, as the end of this test shows, so
    // containing the title isn't enough.
    await expect(reading).toBeVisible();
    await page.reload();
    await expect(reading).toContainText(title);
    await expect(reading).toBeVisible();
    // On a phone the document takes the place of the list, so one more Back must close it and
    // uncover the lines.
    await page.goBack();
    await expect(lines.nth(3)).toBeVisible();
    await expect(reading).toBeHidden();
  });
});

test('lists of the analysts’ page come back as they were left', async ({ page }) => {
  await page.goto('/sign-in/admin');
  await page.goto('/index.php?mod=onto');
  const chosen = page.getByRole('treeitem', { selected: true });
  const entities = page.getByRole('tab', { name: 'Entities', selected: true });
  await page.getByRole('treeitem', { name: 'Event' }).click();
  await page.getByRole('tab', { name: 'Relations' }).click();
  await page.locator('[name="sources"]').click();
  const status = page.locator('.source-list select').first();
  await status.selectOption('disabled');
  const size = page.locator('.source-list .pagination__page-size');
  await size.fill('2');
  await size.press('Enter');
  await expect(page.locator('.source-list tbody tr')).toHaveCount(2);
  await page.locator('[name="coll"]').click();
  await expect(page.locator('.coll-explorer')).toBeVisible();

  // The steps behind are the sources, the Relations tab and the Entities tab. The status and the
  // page size add no steps of their own: one Back from the sources already reaches Relations. The
  // type Event is held through all of it.
  await page.goBack();
  await expect(status).toHaveValue('disabled');
  await expect(page.locator('.source-list tbody tr')).toHaveCount(2);
  await page.goBack();
  await expect(page.getByRole('tab', { name: 'Relations', selected: true })).toBeVisible();
  await page.goBack();
  await expect(entities).toBeVisible();
  await expect(chosen).toHaveAccessibleName('Event');
  await page.reload();
  await expect(chosen).toHaveAccessibleName('Event');

  await page.goto('/index.php?mod=coll&section=monitoring');
  const advanced = page.getByLabel('Advanced mode');
  const scenarios = page.locator('.collScenarioMonitoringContent .menu_source_name');
  await advanced.check();
  await page.locator('.menu_source_name').nth(1).click();
  // `allTextContents` returns an empty list when nothing is there yet, hence the wait for the
  // first name.
  const names = await scenarios
    .first()
    .waitFor()
    .then(() => scenarios.allTextContents());
  await scenarios.first().click();
  await expect(page.locator('.coll-explorer')).toBeVisible();
  await page.goBack();
  await expect(scenarios).toHaveText(names);
  await expect(advanced).toBeChecked();
});

// The same graph is reached by two buttons, found by their icons. In both cases two layers open
// over the page, so two Backs are needed: the first removes the entity, the second the graph.
for (const { from, address, opener } of [
  {
    from: 'graph',
    address: '/index.php?mod=onto&section=ont&classname=Company',
    opener: 'button:has(.icon-relations)',
  },
  {
    from: 'full screen',
    address: '/index.php?mod=stats&section=entities',
    opener: 'button:has(.icon-resize-full)',
  },
]) {
  test(`Back from an entity leads to the ${from} in which it was opened, and then to the panes below`, async ({
    page,
  }) => {
    await page.goto('/sign-in/admin');
    await page.goto(address);
    const button = page.locator(opener).first();
    const graph = page.locator('.bridged-cover .entity-graph__controls');
    await button.click();
    await graph.getByRole('combobox').selectOption({ index: 1 });
    await graph.getByRole('button', { name: 'Open' }).click();
    const entity = page.locator('.classic-page > .state-view .entity-viewer');
    await expect(entity).toBeVisible();
    await page.goBack();
    await expect(entity).toHaveCount(0);
    await expect(graph).toBeVisible();
    await page.goBack();
    await expect(graph).toHaveCount(0);
    await expect(button).toBeVisible();
  });
}

test('the domains of a source, and its form, lead back to the monitoring’s table as it was left', async ({
  page,
}) => {
  await page.goto('/sign-in/admin');
  await page.goto('/index.php?mod=sources&section=monitoring');
  const names = page.locator('.monitoringview .menu_source_name');
  const search = page.locator('.monitoringview [type="search"]');
  const domains = page.getByRole('heading', { name: 'Domains of' });
  const shownPage = page.locator('.pagination .current');
  await search.fill('e');
  await search.press('Enter');
  await page.getByRole('button', { name: 'Name', exact: true }).dblclick();
  // `data-page` counts from 0, so 1 is the page that the list calls 2.
  await page.locator('.pagination [data-page="1"]').first().click();
  await expect(shownPage).toHaveText('2');
  const left = await names.allTextContents();
  // Both ways back are held to the same result. The second pass starts where the first one ended,
  // so it would also notice a state that was only half restored.
  for (const goBack of [
    () => page.getByRole('button', { name: 'Back to all sources' }).filter({ visible: true }).click(),
    () => page.goBack(),
  ]) {
    await page.locator('.nbdom_link').first().click();
    await expect(domains).toBeVisible();
    await goBack();
    await expect(names).toHaveText(left);
    await expect(search).toHaveValue('e');
    await expect(shownPage).toHaveText('2');
  }

  await page.locator('#databases_select').selectOption({ label: 'Partner library' });
  // The page number disappears once the other database's list is in; without this wait, the click
  // below could hit a source of the former list.
  await expect(shownPage).toHaveCount(0);
  await names.first().click();
  const form = page.locator('#SourcesStores iframe');
  await expect(form.contentFrame().getByLabel('Name', { exact: true })).toBeVisible();
  await page.goBack();
  await expect(form).toBeHidden();
  await expect(names.first()).toBeVisible();
  await expect(page.locator('#databases_select')).toHaveValue('2');
});

/**
 * A desk needs no options beyond the configured ones; the names double as the values that `isOver`
 * and `on` are compared with.
 */
const DEVICES = { desk: {}, phone: touchPhone };

for (const [device, options] of Object.entries(DEVICES)) {
  test.describe(`on a ${device}`, () => {
    test.use(options);

    test('Back closes the one thing that lies over a page, and then leads to the place before', async ({
      page,
    }) => {
      // Ten minutes, as a single test goes through all chosen screens, signing in anew for each.
      test.setTimeout(600_000);
      // Takes the screens that lie over a page on this device. With `isOver: 'phone'` and no `on`,
      // a screen is taken for the phone alone; with `isOver: true` and `on: ['desk']`, for the
      // desk alone.
      const covered = screens.filter(
        ({ isOver, on = ['desk', 'phone'] }) =>
          (isOver === true || isOver === device) && on.some((one) => one === device),
      );
      for (const { name, address, as = 'editor', open, shows } of covered) {
        await test.step(name, async () => {
          await page.goto(`/sign-in/${as}`);
          // The help page is the known place before, which the second Back must reach.
          await page.goto('/m/#help');
          await expect(page.locator('.help-page')).toBeVisible();
          await page.goto(address);
          // A screen that passes the filter must have an `open`: the exclamation mark only quiets
          // the type check, and a missing function would throw here.
          await open!(page);
          const over = page.locator(shows).filter({ visible: true }).first();
          await expect(over).toBeVisible();
          // Read while the thing lies open. Closing it must not change the address, so its history
          // entry has to carry that of the page below.
          const below = page.url();

          await page.goBack();
          await expect(over).toBeHidden();
          // Compared once, without retrying, which is why the wait for the thing to be hidden
          // comes first.
          expect(page.url()).toBe(below);
          // Were the thing to leave two entries behind, this Back would still be on the page below
          // and not at the help.
          await page.goBack();
          await expect(page.locator('.help-page')).toBeVisible();
          await expect(page).toHaveURL(/#help$/);
        });
      }
    });
  });
}
