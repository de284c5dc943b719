/*
 * Takes one article through the whole product in a single browser test: a source and a rule are
 * set up, a page is captured, tagged, published, analysed, sent in a newsletter, read and
 * commented on in the portal, and read again on a phone. The steps share one page, the state of
 * the server and the constant title, and later steps need what earlier ones left behind, so they
 * can't be reordered or run alone. The rule, for one, has to be saved before the capture that it
 * tags.
 */
import { expect, mainButton, test, type Page } from './fixtures';
import { openPhoneApp, touchPhone } from './phone';

const TITLE = 'Kelvara opens its tidal lagoon';

/**
 * Takes the last match, because Playwright refuses to click a locator that matches several
 * elements. The exact name keeps "Save" from also matching "Save and send".
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();

test('one day of work: a page goes from the web to the readers, through every application', async ({
  page,
  browser,
  baseURL,
  platform,
}) => {
  test.slow();
  // An uncaught error in this context fails the test softly: the remaining steps still run. The
  // phone of the last step has its own context, which this listener doesn't hear.
  page.context().on('weberror', (failure) => expect.soft(String(failure.error())).toBeUndefined());
  // A redirect isn't followed here. The cookies of the answer are enough, as page.request shares
  // them with the page.
  await page.request.get('/sign-in/admin', { maxRedirects: 0 });
  // Nothing has been captured yet, but a locator is looked up anew at each use, so this one serves
  // in all later steps and after each page load.
  const line = page.locator('#list_article tr', { hasText: TITLE });

  await test.step('a source is added', async () => {
    await page.goto('/index.php?mod=sources');
    const catalogue = page.locator('.cairnel-menu:not(.hidden) iframe').contentFrame();
    await catalogue.getByRole('button', { name: /^Press and blogs/ }).click();
    await catalogue.getByRole('button', { name: /^Newspaper/ }).click();
    await catalogue.getByLabel('Name', { exact: true }).fill('The Lagoon Post');
    await catalogue.getByLabel('Address').fill('https://lagoon.example/');
    await catalogue.getByRole('button', { name: 'Save' }).click();
    await page.getByRole('searchbox', { name: 'Search' }).fill('lagoon');
    await page.keyboard.press('Enter');
    await expect(page.locator('.source-list tbody tr')).toContainText(['The Lagoon Post']);
  });

  await test.step('a rule is written', async () => {
    await page.goto('/index.php?mod=diff&section=filter');
    await page.locator('#tree_rub_menu [data-tree-id="1"]').click();
    await press(page, 'New rule');
    await page.getByLabel('Name').fill('Tidal power');
    // The word occurs in the title that the capture fills in, "Kelvara opens its tidal lagoon", so
    // the captured page can meet the condition.
    await page.locator('.field-conditions').getByLabel('Value').fill('tidal');
    await page.getByLabel('What is done').selectOption('Add the hashtag');
    await page.locator('.field-actions select').last().selectOption({ label: '#solar' });
    await press(page, 'Save');
    await expect(page.locator('.ruleItem_name', { hasText: 'Tidal power' })).toBeVisible();
  });

  await test.step('a page is captured', async () => {
    await page.goto('/bookmarks');
    const address = async (name: string) =>
      (await page.getByRole('link', { name, exact: true }).getAttribute('href'))!;
    // The link is a bookmarklet. Without its scheme and percent-encoding it is plain script:
    // "javascript:f(%22a%22)" becomes f("a"), which evaluate runs inside the article. It has to be
    // read before the page leaves the bookmarks.
    const bookmark = decodeURIComponent((await address('Capture')).replace('javascript:', ''));
    await page.goto(await address('An article'));
    await page.evaluate(bookmark);
    const form = page.frameLocator('#qiv_frame');
    await form.getByLabel('Title').fill(TITLE);
    await form.getByLabel('Section').selectOption('Energy');
    await form.getByRole('button', { name: 'Capture' }).click();
    await expect(form.getByRole('link', { name: TITLE })).toBeVisible();
  });

  await test.step('the rule has tagged it, and it is validated', async () => {
    await page.goto('/index.php?mod=diff');
    await expect(line).toContainText('#solar');
    // Waits until the captured document is the first one shown, since the button pressed next
    // isn't tied to a title.
    await expect(page.locator('#tab_content .classic-document').first()).toContainText(TITLE);
    await press(page, 'Change the status');
    await page.getByRole('radio', { name: 'Published' }).check();
    await mainButton(page).click();
    await expect(line).toContainText('Published');
  });

  await test.step('it is analysed, and the analysis shows on a topic', async () => {
    await page.goto('/index.php?mod=srch&req=Kelvara');
    await press(page, 'Analyse');
    await page.getByLabel('Name of the analysis').fill('Who writes of Kelvara');
    await mainButton(page).click();
    await page.getByRole('button', { name: 'Put on a topic' }).click();
    await mainButton(page).click();
    await page.goto((await page.locator('.labelDialogInform a').getAttribute('href'))!);
    const widget = page.locator('.widget', { hasText: 'Who writes of Kelvara' });
    await widget.scrollIntoViewIfNeeded();
    await expect(widget.locator('.chart-content :is(canvas, svg)').first()).toBeVisible();
    await expect(widget.getByRole('rowheader').first()).toBeAttached();
  });

  await test.step('it is sent in a newsletter', async () => {
    await page.goto('/index.php?mod=diff');
    const basket = page.locator('.basket-item', { hasText: 'Energy briefing' });
    await line.dragTo(basket);
    await expect(page.getByText('The document is in “Energy briefing”.')).toBeVisible();
    await basket.click();
    await press(page, 'Prepare its newsletter');
    await expect(
      page.locator('.newsletter-editor iframe').contentFrame().getByText(TITLE).first(),
    ).toBeAttached();
    // The wait is set up before the click, so that a quick answer isn't missed.
    await Promise.all([page.waitForResponse(/sendmail/), press(page, 'Save and send')]);
  });

  await test.step('a reader finds it in the portal, and comments on it', async () => {
    // The same page changes hands here: what it opens from now on is the reader's.
    await page.request.get('/sign-in/reader', { maxRedirects: 0 });
    await page.goto('/m/#newsletters/1');
    await page.locator('.newsletter-viewer .doclist-item').getByText(TITLE).click();
    await page.locator('.comments__write').getByRole('textbox').click();
    await page.keyboard.type('We should visit them.');
    await page.keyboard.press('Control+Enter');
    await expect(page.locator('.comment-container')).toContainText('We should visit them.');
  });

  await test.step('a colleague reads both on his phone', async () => {
    // A context of its own shares no cookies or storage with the reader's page, so the comment
    // checked below can only come from the server.
    const phone = await (await browser.newContext({ ...touchPhone, baseURL })).newPage();
    await openPhoneApp(phone, platform);
    await phone.getByRole('button', { name: 'Menu' }).tap();
    await phone.getByText('Followed newsletters').last().tap();
    await phone.getByText('Energy briefing').first().tap();
    await phone.locator('.doclist-item').getByText(TITLE).tap();
    await expect(phone.locator('.comment-container')).toContainText('We should visit them.');
    await phone.context().close();
  });
});
