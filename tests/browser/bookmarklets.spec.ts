/*
 * Checks the bookmarks that run the platform's tools as scripts inside other sites: capturing a
 * page or its links, describing a source and highlighting concepts. `visit` signs in, takes the
 * script out of a bookmark's link, opens a sample site and gives back a function that runs the
 * script, so calling it twice stands for pressing the bookmark twice. `markup` gives the document
 * as text to compare a site before a tool was started and after it was closed, and `answer`
 * reaches into the frame in which the platform replies. Outages are played by `fail` or by routes
 * that abort.
 */
import { expect, test, type Page } from './fixtures';

/** Takes a bookmark from the platform and opens a sample site. Answers what a press on the bookmark does there. */
async function visit(page: Page, site: string, bookmark: string) {
  // `page.request` shares its cookies with the page, so the cookies of this first answer are
  // enough to be signed in and the redirect needn't be followed.
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/bookmarks');
  const address = (name: string) => page.getByRole('link', { name, exact: true }).getAttribute('href');
  // `evaluate` wants plain JavaScript, so the scheme is cut off and the percent signs are decoded:
  // `javascript:a%20b` becomes `a b`.
  const script = decodeURIComponent((await address(bookmark))!.replace('javascript:', ''));
  // The address is read while the list of bookmarks is still open, just before the browser leaves
  // it.
  await page.goto((await address(site))!);
  // The script runs in whatever page is open at the time of the call, so a press still works after
  // a reload or after following a link.
  return () => page.evaluate(script);
}

/**
 * Serialises elements and attributes. What a user types into a field is a property and doesn't
 * show up here.
 */
const markup = (page: Page) => page.evaluate(() => document.documentElement.outerHTML);
const answer = (page: Page) => page.frameLocator('#qiv_frame');

test('a rude page is captured in one window, and is left as it was', async ({ page }) => {
  const press = await visit(page, 'A rude page', 'Capture');
  const before = await markup(page);
  await press();
  const title = answer(page).getByLabel('Title');
  await expect(title).toHaveValue(await page.title());
  // Without waiting for the second request, the single window below could be counted before the
  // second press had any effect.
  const again = page.waitForResponse('**/drifane.php');
  await press();
  await again;
  await expect(page.locator('#qivsave_main')).toHaveCount(1);
  // Compares the computed value, so it also holds against the style rules of the site itself.
  await expect(page.locator('#qivsave_main')).toHaveCSS('z-index', '5002');

  // A title of blanks has to be treated like a missing one.
  await title.fill(' ');
  await answer(page).getByRole('button', { name: 'Capture' }).click();
  await expect(answer(page).getByRole('alert')).toHaveText('Give the document a title.');
  await title.fill('Kept from a rude page');
  await answer(page).getByRole('button', { name: 'Capture' }).click();
  // Read now, because the frame that holds the link goes away when the window is closed.
  const kept = await answer(page).getByRole('link', { name: 'Kept from a rude page' }).getAttribute('href');

  await page.getByRole('button', { name: 'Close' }).click();
  // Polled, as the window may take a moment to be cleared away after the click.
  await expect.poll(() => markup(page)).toBe(before);
  // The site has a `$` of its own, which must still answer as before, and `window.broken` must not
  // have been set while the tool was at work.
  expect(await page.evaluate('[$(), window.broken]')).toEqual(['the site’s own', undefined]);
  await page.goto(kept!);
  await expect(page.getByRole('heading', { name: 'Kept from a rude page' }).first()).toBeVisible();
});

test('what was typed into a capture outlives a refusal, and closing asks first', async ({ page, fail }) => {
  const press = await visit(page, 'An article', 'Capture');
  await press();
  const title = answer(page).getByLabel('Title');
  await title.fill('My own title');
  // The form comes from the same path, so the failure is arranged after the form was loaded and
  // meets the saving instead.
  await fail({ path: '^/drifane', status: 500 });
  await answer(page).getByRole('button', { name: 'Capture' }).click();
  await expect(answer(page).getByRole('alert')).toHaveText('Nothing was saved. Please try again.');
  await expect(title).toHaveValue('My own title');

  // The order matters: dismissing the question leaves the window open for the second round, in
  // which accepting removes it.
  for (const [answered, left] of [
    ['dismiss', 1],
    ['accept', 0],
  ] as const) {
    // Registered before the click, since Playwright dismisses a dialog by itself when nobody
    // listens.
    page.once('dialog', (question) => question[answered]());
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(page.locator('#qivsave_main')).toHaveCount(left);
  }
});

test('the selection, links and feeds of a list are posted in the order that the platform reads', async ({
  page,
}) => {
  const press = await visit(page, 'A list with feeds', 'Capture the links');
  // The selection has to exist before the press, as the script posts it along with the links.
  await page.locator('.stories').selectText();
  const posted = page.waitForRequest('**/drifane.php');
  await press();
  // A `Set` keeps the place where a key first occurs and drops repeats, so `a=1&b=2&a=3` gives "a
  // b". Several links therefore count as one `post_links[]`, while a change in the order of the
  // fields still fails.
  expect([...new Set(new URLSearchParams((await posted).postData()!).keys())].join(' ')).toBe(
    'post_data _CF_post_url qiv_action post_links[] post_links_labels[] post_link_presel[] _CF_post_title ' +
      'post_rss_feeds[] post_rss_labels[] pre_select post_wsize bookmarklet post_document guess_dates[] ' +
      'send_full_document links lang key',
  );
  await answer(page).getByRole('checkbox').first().uncheck();
  await answer(page).getByRole('button', { name: 'Capture' }).click();
  await expect(answer(page).getByRole('listitem')).toHaveCount(7);

  // Clicks near the corner of the backdrop, because the capture window may cover its middle. That
  // closes the window, and the next press begins a new capture.
  await page.locator('#qivsave_background').click({ position: { x: 5, y: 5 } });
  await press();
  await answer(page).getByLabel('Its feeds, as sources (2)').check();
  await answer(page).getByLabel('All news').check();
  await answer(page).getByRole('button', { name: 'Capture' }).click();
  await expect(answer(page).getByRole('listitem')).toHaveText('All news');
  // Asks the platform itself whether the source was kept with the address of its feed, and not
  // just its name.
  expect(await (await page.request.get('/rest/sources?q=All news')).text()).toContain('/sites/feed.rss');
});

test('frames are offered by their titles as text, and a silent platform is told', async ({ page, fail }) => {
  const press = await visit(page, 'A page of frames', 'Capture');
  await press();
  // The patterns are matched in order, with numbers from 0. Reading `<img src=x` as text proves
  // that markup in a frame's title isn't turned into an element.
  await expect(page.getByRole('dialog').getByRole('link')).toHaveText([/^0\.News/, /^1\./, /^2\.<img src=x/]);
  await page.getByRole('link', { name: /^1\./ }).click();
  await page.waitForURL('**/sites/article');

  await fail({ path: '^/data\\.php', status: 500 });
  await press();
  await expect(page.getByRole('alert')).toHaveText("The platform doesn't answer.");
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(answer(page).getByLabel('The whole page')).toBeChecked();

  // Here the requests break off without any answer, whereas the failure above was an answer with
  // status 500. Both have to lead to the same message.
  await page.route(/(data|drifane)\.php/, (route) => route.abort());
  await press();
  await expect(page.getByRole('alert')).toHaveText("The platform doesn't answer.");
  // The routes have to go before the retry, which would otherwise be aborted too.
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(answer(page).getByLabel('The whole page')).toBeChecked();
});

test('a source is described, narrowed, tried on another page, saved and found again', async ({
  page,
  context,
}) => {
  const press = await visit(page, 'An article', 'Describe the source');
  const before = await markup(page);
  const editor = page.getByRole('dialog', { name: 'Describe this source' });
  // The link in the footer names the neighbouring article, so its text is the title expected when
  // the rules are tried there.
  const nextTitle = await page.locator('footer a').innerText();
  await press();
  await expect(editor).toBeVisible();
  for (const [selector, area] of [
    ['h1', 'Title of the document'],
    ['time', 'Date of the document'],
  ] as const) {
    // While the editor is open, a click on the page picks the element to which the area chosen
    // next is tied.
    await page.locator(selector).click();
    await editor.getByLabel('This is').selectOption({ label: area });
    await editor.getByRole('button', { name: 'Add' }).click();
    await expect(editor.getByRole('row', { name: area }).getByRole('status')).toHaveText(
      await page.locator(selector).innerText(),
    );
  }

  // The article's id is that of this page alone.
  await editor
    .locator('#_result_resultItemTitle_0')
    .getByRole('button', { name: /^story\d+$/ })
    .click();
  // Tries the rules on another article, which shows whether they also hold away from the page on
  // which they were made.
  await editor.getByLabel('Address to try').fill(`${page.url()}?number=1`);
  await editor.getByRole('button', { name: 'Try', exact: true }).click();
  // The definitions follow the order of the areas: the title is found, and the date is reported as
  // missing.
  await expect(answer(page).getByRole('definition')).toHaveText([nextTitle, 'Nothing was found.']);
  await page.keyboard.press('Escape');

  await editor.getByRole('button', { name: 'Show the descriptor' }).click();
  await answer(page).getByRole('button', { name: 'Save' }).click();
  await expect(answer(page).getByRole('status')).toHaveText('Saved for sites.localhost.');
  // The panel is closed before the editor, after which the site must be exactly as it was before
  // the first press.
  await page.locator('#_sel_try_').getByRole('button', { name: 'Close' }).click();
  await editor.getByRole('button', { name: 'Close' }).click();
  await expect.poll(() => markup(page)).toBe(before);

  await page.reload();
  await press();
  const marked = editor.locator('#_result_resultItemTitle_0 [aria-pressed=true]');
  // The id that was switched off before saving isn't among the pressed parts, so the narrowed rule
  // is what was stored.
  await expect(marked).toHaveText(['BODY', 'ARTICLE', 'story', 'wide', 'H1', 'headline']);

  // Clears the cookies of the sample site alone, and the sign-in on the platform stays. The source
  // is then picked by the name of its host, and the same six parts must be marked again.
  await context.clearCookies({ domain: 'sites.localhost' });
  await page.reload();
  await press();
  await editor.getByRole('button', { name: /sites\.localhost/ }).click();
  await expect(marked).toHaveCount(6);
});

test("pointing never reaches the page's own handlers, which work again afterwards", async ({ page }) => {
  const press = await visit(page, 'A rude page', 'Describe the source');
  await press();
  const editor = page.getByRole('dialog', { name: 'Describe this source' });
  await expect(editor).toBeVisible();
  await page.locator('h1').click();
  await expect(editor.locator('#_main_result_')).toHaveText('BODY>DIV.box>H1');
  // The click picked the heading for the editor, but the counter that the site's own handler keeps
  // doesn't exist yet.
  expect(await page.evaluate('window.clicks')).toBeUndefined();
  // Sends single key events, unlike `fill`, and so shows that keys still reach the editor's fields
  // while the site is shut out.
  await editor.getByLabel('Address to try').pressSequentially('typed');
  await expect(editor.getByLabel('Address to try')).toHaveValue(/typed/);

  await editor.getByRole('button', { name: 'Close' }).click();
  await expect(page.locator('.box')).toHaveCSS('position', 'absolute');
  await page.locator('h1').click();
  // The same click now reaches the site again, which proves that its handlers were given back.
  expect(await page.evaluate('window.clicks')).toBeGreaterThanOrEqual(100);
});

test('concepts are highlighted once, switched, jumped to, and taken away', async ({ page }) => {
  const press = await visit(page, 'An article', 'Highlight concepts');
  const before = await markup(page);
  const panel = page.getByRole('complementary', { name: 'Concepts in this page' });
  const highlights = page.locator('body [class*=qivgmil_term_]');
  await press();
  await expect(panel).toBeVisible();
  const count = await highlights.count();
  await panel.getByRole('button', { name: 'Enlarge' }).click();
  // The button is called "Enlarge" again, so the panel has started anew, and the unchanged count
  // shows that no term was marked a second time.
  await press();
  await expect(panel.getByRole('button', { name: 'Enlarge' })).toBeVisible();
  await expect(highlights).toHaveCount(count);

  const category = panel.locator('section').first();
  const concept = category.locator('[aria-pressed]').first();
  await category.getByRole('checkbox').uncheck();
  // The id of a concept's button is also the class of its highlights in the text.
  const first = page.locator(`body .${await concept.getAttribute('id')}`).first();
  // Switching a category off makes its highlights transparent. Choosing a concept in it switches
  // the category on again.
  await expect(first).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  await concept.click();
  await expect(category.getByRole('checkbox')).toBeChecked();
  await expect(first).not.toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  await category.getByTitle('Go to the next').first().click();
  await expect(first).toBeInViewport();

  await panel.getByRole('button', { name: 'Close' }).click();
  expect(await markup(page)).toBe(before);
});

test('concepts are highlighted in the frames of a page too', async ({ page }) => {
  const press = await visit(page, 'A page of frames', 'Highlight concepts');
  // The highlights are looked for in the framed article, while the panel that closes them is in
  // the outer page.
  const highlights = page.frameLocator('frame[src$=article]').locator('[class*=qivgmil_term_]');
  await press();
  await expect(highlights.first()).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(highlights).toHaveCount(0);
});

test('a platform that goes away while a source is described is told, with another try', async ({ page }) => {
  const press = await visit(page, 'An article', 'Describe the source');
  await press();
  // Added after the editor is up, so that the request for the descriptor is what breaks off.
  await page.route('**/descriptor.php*', (route) => route.abort());
  await page.getByRole('button', { name: 'Show the descriptor' }).click();
  const panel = page.locator('#_sel_try_');
  await expect(panel.getByRole('alert')).toHaveText("The platform doesn't answer.");
  await page.unrouteAll();
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(answer(page).getByRole('button', { name: 'Save' })).toBeVisible();
});

test('the classic tools offer bookmarks that still are scripts', async ({ page }) => {
  await page.request.get('/sign-in/editor', { maxRedirects: 0 });
  await page.goto('/index.php');
  await page.getByText('Tools', { exact: true }).first().click();
  await page
    .getByText(/extensions/i)
    .first()
    .click();
  // A link whose address no longer begins with the scheme would drop out of the selection, and the
  // comparison with the four names would fail.
  await expect(page.getByRole('dialog').locator('a[href^="javascript:"]')).toHaveText([
    'Capture',
    'Capture the links',
    'Describe the source',
    'Highlight concepts',
  ]);
});
