/*
 * Reads and decides on documents in the feed, by swipes and taps on a phone, by mouse and keyboard
 * at a desk. Most tests take the titles from the list first and then follow them by name through
 * the states, the viewer and the address. Many hold back or fail one request to fix the order in
 * which a decision, a list and the reader's next step arrive. Requests are intercepted and
 * listeners set before the action that triggers them, and a list is awaited before anything is
 * said to be missing from it.
 */
import { expect, test, type Page } from './fixtures';
import { answerDevice, goBack, openPhoneApp, share, swipe, touch, touchPhone } from './phone';

const LIST = '/m/?qlt#group/4/list/35';
/**
 * A document that has been decided on stays in the page while it fades. Titles and counts leave it
 * out, whereas the lookup by title below still finds it, so waiting there for a count of 0 means
 * that it has really gone.
 */
const articles = (page: Page) => page.locator('.feed-article:not(.feed-article--leaving)');
const titles = (page: Page) => articles(page).locator('.js-article-title');
/**
 * The text matches as a part and regardless of case: a title that is contained in another one
 * would find both.
 */
const article = (page: Page, title: string) => page.locator('.feed-article', { hasText: title });
const filter = (page: Page, name: string) => page.locator('.filter-button', { hasText: name });
const footer = (page: Page, name: string) => page.locator('.feed-footer').getByRole('button', { name });
/** A browser that is short of time can lose a tap; a reader taps again. */
const openState = (page: Page, name: string, state: string) =>
  expect(async () => {
    await filter(page, name).tap();
    await expect(filter(page, name)).toHaveAttribute('aria-pressed', 'true', { timeout: 3000 });
    // The end of the pattern matters: “list/35/validated” passes, “list/35/validated/cdoc/1424”
    // doesn't. This fits the phone, where a list opens without a document; at a desk the first
    // document opens along with it and the address goes on.
    await expect(page).toHaveURL(new RegExp(`/${state}$`));
  }).toPass();
const heading = (page: Page) => page.locator('.feed-viewer h1');

async function readTitles(page: Page): Promise<string[]> {
  // Reading all texts doesn't wait, and would give an empty array while the list is loading. An
  // empty list runs into the timeout here.
  await titles(page).first().waitFor();
  return (await titles(page).allTextContents()).map((title) => title.trim());
}

test.describe('with a thumb', () => {
  test.use(touchPhone);

  test('a swipe validates or discards, a short one does nothing, and a failed one slides back', async ({
    page,
    fail,
  }) => {
    await page.goto(LIST);
    const [first = '', second = '', third = ''] = await readTitles(page);
    // In a topic's list a swipe to the right validates and one to the left discards. 90 pixels are
    // too few for either, so the third document must still be there for the steps below.
    await swipe(article(page, third), 90);
    await swipe(article(page, first), 160);
    await expect(article(page, first)).toHaveCount(0);
    await swipe(article(page, second), -160);
    await expect(article(page, second)).toHaveCount(0);
    await expect(page).toHaveURL(/list\/35\/unprocessed$/);

    // Only the next decision is refused. The row has to slide back entirely and let go of the
    // finger, otherwise the second swipe on the same document would start from a wrong position.
    await fail({ path: '^/rest/capitalized-documents/', method: 'PATCH', status: 422 });
    await swipe(article(page, third), 160);
    await expect(page.getByRole('dialog')).toContainText('This failure was ordered.');
    await page.keyboard.press('Escape');
    await expect(article(page, third).locator('.article-container')).toHaveCSS('transform', 'none');
    await expect(page.locator('.dragging')).toHaveCount(0);
    await swipe(article(page, third), 160);
    await expect(article(page, third)).toHaveCount(0);

    await openState(page, 'Validated', 'validated');
    // The list may still be filling, hence the polling. Other documents may be validated already,
    // so neither the order nor the rest is checked.
    await expect.poll(() => readTitles(page)).toEqual(expect.arrayContaining([first, third]));
    await openState(page, 'Discarded', 'discarded');
    // In the list of discarded documents the same swipe to the left undoes the decision: the
    // document is then back at the top of those to process.
    await swipe(article(page, second), -160);
    await expect(article(page, second)).toHaveCount(0);
    await openState(page, 'To process', 'unprocessed');
    await expect(titles(page).first()).toHaveText(second);
  });

  test('the badge follows what is kept and removed in the inbox', async ({ page }) => {
    await page.goto('/m/?qlt');
    const badge = page.locator('.inbox-notification');
    await badge.tap();
    await expect(filter(page, 'Kept')).toBeVisible();
    const waiting = await readTitles(page);
    await expect(badge).toHaveText(String(waiting.length));
    // In the inbox the directions are the other way round than in a topic's list: left keeps,
    // right removes. Either one takes the document off the badge, so 8 waiting become 6 after
    // both.
    await swipe(article(page, waiting[0]!), -160);
    await expect(article(page, waiting[0]!)).toHaveCount(0);
    await swipe(article(page, waiting[1]!), 160);
    await expect(article(page, waiting[1]!)).toHaveCount(0);
    await expect(badge).toHaveText(String(waiting.length - 2));

    await openState(page, 'Kept', 'basket_article_saved');
    const finger = await touch(article(page, waiting[0]!));
    // The document is kept already, so there is nothing to do on this side and the row mustn't
    // follow the finger. This is checked while the finger is still down, as lifting it would end a
    // drag anyway.
    await finger.moveTo(-160);
    await expect(page.locator('.dragging')).toHaveCount(0);
    await finger.lift();
    // Badge and list are now built from what the server has stored, not from what the page had
    // reckoned.
    await page.reload();
    await expect(badge).toHaveText(String(waiting.length - 2));
    await expect(article(page, waiting[0]!)).toBeVisible();
  });

  test('a message in passing leaves the buttons at the end in reach', async ({ page, fail }) => {
    await page.goto(`${LIST}/unprocessed/cdoc/1424`);
    const title = (await heading(page).textContent())!;
    await page.locator('.feed-viewer .rubrique-chip__name').tap();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('treeitem', { name: 'Health' }).locator('.q-checkbox').tap();
    // Saving takes six seconds, so “Cancel” is tapped while the request is still under way.
    await fail({ path: '/rubriques$', method: 'POST', delay: 6000 });
    await dialog.getByRole('button', { name: 'Save' }).tap();
    await dialog.getByRole('button', { name: 'Cancel' }).tap();
    await expect(page.locator('.snack-bar')).toBeVisible();
    // A tap waits until nothing covers the button. With two seconds allowed, a message lying over
    // the footer makes this fail instead of being waited out.
    await footer(page, 'Discard').tap({ timeout: 2000 });
    await expect(heading(page)).not.toHaveText(title);
  });

  test('what was deleted or taken out of the inbox elsewhere can’t be kept, and the reader learns why', async ({
    page,
  }) => {
    const answer = page.waitForResponse(/inbox\/get-doclist/);
    await page.goto('/m/?qlt#inbox');
    const [first = '', second = ''] = await readTitles(page);
    const { 'hydra:member': listed } = (await (await answer).json()) as {
      'hydra:member': { '@id': string }[];
    };
    const inbox = (await (await page.request.get('/rest/inbox')).json()) as { '@id': string };
    // The identifier is the last part of the address: “/rest/inbox/12” gives “12”. The inbox is
    // put in front, so the three names are its own number and those of the first two documents
    // listed, which are also the first two titles on the screen.
    const [basketId, taken, trashed] = [inbox, ...listed].map((item) => item['@id'].split('/').pop()!);
    // These requests use the page's session but bypass the page, which goes on showing both
    // documents as if nothing had happened.
    const changes = [
      await page.request.delete(`/rest/basket-articles/bulk?basketId=${basketId}&docId=${taken}`),
      await page.request.patch(`/rest/capitalized-documents/${trashed}/trash`),
    ];
    expect(changes.map((change) => change.ok())).toEqual([true, true]);

    await swipe(article(page, first), -160);
    await expect(page.getByText('This document is no longer in your inbox')).toBeVisible();
    await expect(article(page, first)).toHaveCount(0);
    await swipe(article(page, second), -160);
    await expect(page.getByRole('dialog')).toContainText('This document is in the trash.');
    // By then he may have decided about others, too.
    await expect(page.getByRole('dialog')).toContainText(second);

    await page.goto(`/m/?qlt#inbox/list/basket_article_unprocessed/cdoc/${trashed}`);
    // The button that has to be there is awaited first. In a footer that isn't drawn yet, the
    // missing one would prove nothing.
    await expect(footer(page, 'Remove')).toBeVisible();
    await expect(footer(page, 'Keep')).toHaveCount(0);
  });

  test('blocks are cut out and saved, and what was cut out survives a failure', async ({ page, fail }) => {
    await page.goto(LIST);
    const [first = '', second = ''] = await readTitles(page);
    await titles(page).first().tap();
    await page.getByRole('button', { name: 'Clean the text' }).tap();
    const blocks = page.locator('.content-block');
    await expect(footer(page, 'Save and validate')).toBeDisabled();
    const texts = await blocks.allTextContents();
    // A mark is taken back, for good.
    for (let tap = 0; tap < 2; tap++) await blocks.nth(4).tap();
    await blocks.nth(0).tap();
    // Holding a finger on a block extends the marking from the last one tapped: with block 0
    // marked, resting on block 2 marks 0, 1 and 2, hence the count of 3. The finger is lifted only
    // once that has happened.
    const finger = await touch(blocks.nth(2));
    await expect(page.locator('.content-block.remove')).toHaveCount(3);
    await finger.lift();
    // Marks alone, with nothing cut out yet, are enough for the way back to ask first.
    await page.goBack();
    await page.getByRole('button', { name: 'Keep editing' }).tap();
    await footer(page, 'Cut out').tap();
    await expect(blocks).toHaveCount(texts.length - 3);
    // The pattern ends after the number, or at a query, so only the document itself is meant and
    // no address below it.
    await fail({ path: '^/rest/capitalized-documents/\\d+($|\\?)', method: 'PATCH', status: 500 });
    // Two quick taps on one spot would count as a double tap.
    const save = () => page.waitForTimeout(500).then(() => footer(page, 'Save and validate').tap());
    await save();
    await page.getByRole('dialog').waitFor();
    await page.keyboard.press('Escape');
    // The same cuts are sent again without being marked anew; the failure mustn't have thrown them
    // away.
    await save();
    await expect(heading(page)).toHaveText(second);

    await page.getByRole('button', { name: 'Back to the list' }).tap();
    await filter(page, 'Validated').tap();
    await article(page, first).getByRole('button', { name: first }).tap();
    await expect(page).toHaveURL(/validated\/cdoc/);
    await page.reload();
    // Blocks 0 to 2 were cut out, so 3 is the first that has to be left and 2 the last that has to
    // be gone. After the reload the text comes from the server.
    await expect(page.locator('.article-content')).toContainText(texts[3]!.trim());
    await expect(page.locator('.article-content')).not.toContainText(texts[2]!.trim());
  });

  test('the second of two taps doesn’t decide on the next document, too', async ({ page }) => {
    await page.goto(LIST);
    const [, second = '', third = ''] = await readTitles(page);
    await titles(page).first().tap();
    // Measured before the first tap, since the second one has to land on the same spot whatever
    // lies there by then.
    const { x, y, width, height } = (await footer(page, 'Discard').boundingBox())!;
    // Comes as soon as the next document is there, however busy the machine is.
    await page.locator('.feed-viewer').evaluate(
      (viewer, point) => {
        // The element is looked up at the moment of the tap. One that was fetched beforehand could
        // be the button of the previous document.
        const tap = () => (document.elementFromPoint(...point) as HTMLElement).click();
        // Disconnecting first makes it a single extra tap; otherwise each further change of the
        // viewer would add another.
        const observer = new MutationObserver(() => {
          observer.disconnect();
          requestAnimationFrame(tap);
        });
        // The parent is watched because a new document replaces the viewer itself, which a watch
        // on the viewer wouldn't notice.
        observer.observe(viewer.parentElement!, { childList: true });
      },
      [x + width / 2, y + height / 2] as const,
    );
    await footer(page, 'Discard').tap();
    await expect(heading(page)).toHaveText(second);
    // A tap made later, on purpose, must count again: the protection may not leave the button
    // dead.
    await footer(page, 'Discard').tap();
    await expect(heading(page)).toHaveText(third);
  });

  test('a reader who goes back while his decision is on its way stays in the list', async ({ page }) => {
    await page.goto(LIST);
    const [first = ''] = await readTitles(page);
    await titles(page).first().tap();
    await page.route('**/rest/capitalized-documents/*', async (route) => {
      // The decision is let through only once the address is that of the list again. The reader
      // has thus certainly gone back before it arrives, and the viewer mustn't open the next
      // document over the list.
      if (route.request().method() === 'PATCH') await page.waitForURL(/unprocessed$/);
      await route.continue();
    });
    await footer(page, 'Discard').tap();
    await page.getByRole('button', { name: 'Back to the list' }).tap();
    await expect(article(page, first)).toHaveCount(0);
    await expect(titles(page).first()).toBeVisible();
    await expect(page).toHaveURL(/unprocessed$/);
  });

  test('a decision that is still on its way when the reader changes the list counts there, too', async ({
    page,
    fail,
  }) => {
    // The delay is far longer than a change of lists takes, so the next list is asked for before
    // the server knows of the decision. It is ordered afresh for each of the two decisions below.
    const late = { path: '^/rest/capitalized-documents/', method: 'PATCH', delay: 2500 };
    await page.goto(LIST);
    const [first = '', second = ''] = await readTitles(page);
    await fail(late);
    await swipe(article(page, first), 160);
    await openState(page, 'Validated', 'validated');
    // The server's answer may not contain the document yet, but it has to stand at the top all the
    // same.
    await expect(titles(page).first()).toHaveText(first);

    await openState(page, 'To process', 'unprocessed');
    await fail(late);
    await swipe(article(page, second), 160);
    await openState(page, 'Validated', 'validated');
    await openState(page, 'To process', 'unprocessed');
    // Something must be listed before the second document can be said to be missing; a list that
    // is still loading would pass as well.
    await expect(titles(page).first()).toBeVisible();
    await expect(article(page, second)).toHaveCount(0);
  });

  test('a decision that ends while an older answer for the next list is on its way counts there, too', async ({
    page,
    fail,
  }) => {
    await page.goto(LIST);
    const [first = ''] = await readTitles(page);
    await fail({ path: '^/rest/capitalized-documents/', method: 'PATCH', delay: 1000 });
    // Listens from before the swipe. Once it is fulfilled, later list requests wait no longer than
    // the short pause.
    const decided = page.waitForResponse((answer) => answer.request().method() === 'PATCH');
    await page.route(/\/rest\/widgets\/\d+\/documents/, async (route) => {
      // The order makes the answer stale: it is fetched while the decision is held for a second,
      // so it lacks the document, and is handed over 200 ms after the decision has ended. The page
      // has to add the document to an answer that is older than what it knows.
      const response = await route.fetch();
      await decided;
      await page.waitForTimeout(200);
      await route.fulfill({ response });
    });
    await swipe(article(page, first), 160);
    await openState(page, 'Validated', 'validated');
    await expect(titles(page).first()).toHaveText(first);
  });

  test('the phone app opens the feed, goes back in it, and starts there the next time', async ({
    page,
    platform,
  }) => {
    await openPhoneApp(page, platform);
    // The expression is given as text because the channel is a global of the page that the types
    // here don't know. With “void” its result is dropped and not waited for.
    await page.evaluate('void mainChannel.request("controller:goToLanternel")');
    await page.locator('.inbox-notification').tap();
    await expect(filter(page, 'Kept')).toBeVisible();
    await titles(page).first().tap();
    await expect(heading(page)).toBeVisible();
    for (const [name, entry] of [
      ['More actions', 'Open in the portal'],
      ['More actions', 'Export as a PDF file'],
    ] as const) {
      await page.getByRole('button', { name }).tap();
      await page.getByText(entry).waitFor();
      // The phone's back button may close just the menu; the document beneath stays open for the
      // next round.
      await goBack(page);
      await expect(page.getByText(entry)).toBeHidden();
    }
    await page.getByRole('button', { name: 'More actions' }).tap();
    await page.getByText('Activity', { exact: true }).tap();
    await expect(page.getByRole('dialog')).toBeVisible();
    // The menu has to be gone once the dialog is open, or one step back would close the menu and
    // leave the dialog.
    await expect(page.locator('.q-menu')).toHaveCount(0);
    await goBack(page);
    await expect(page.getByRole('dialog')).toBeHidden();
    await page.evaluate('void ventChannel.trigger("profile:edit")');
    await expect(page.locator('.preferences-page input').first()).toBeVisible();
    await goBack(page);
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(heading(page)).toBeVisible();
    await page.locator('.comment-write .js-text').first().fill('Begun');
    // With a comment begun, going back asks first, and “Leave” then leads to the list and not out
    // of the feed.
    await goBack(page);
    await page.getByRole('button', { name: 'Leave', exact: true }).tap();
    await expect(page).toHaveURL(/launcher\/index\.html#inbox\/list\/basket_article_unprocessed$/);
    const [first = ''] = await readTitles(page);
    await swipe(article(page, first), 160);
    await expect(article(page, first)).toHaveCount(0);

    await page.evaluate(() => window.simulatedPhone.restart());
    // This filter belongs to a topic's list, not to the inbox where the reader was before the
    // restart. One step back from there leads to the overview of the topics.
    await expect(filter(page, 'Validated')).toBeVisible();
    await goBack(page);
    await expect(page.locator('.group-card').first()).toBeVisible();

    await page.evaluate('void mainChannel.request("controller:goToLanternel")');
    await titles(page).first().tap();
    await page.locator('.comment-write .js-text').first().fill('Begun');
    // Something shared from another app arrives while a comment is being written. The reader is
    // asked, stays, and must find his text untouched after the device has been answered.
    await share(page, { text: 'https://example.org/news' });
    await page.getByRole('button', { name: 'Keep editing' }).tap();
    await answerDevice(page, 'shared');
    await expect(page.locator('.comment-write .js-text').first()).toHaveText('Begun');
  });
});

test.describe('at a desk', () => {
  test.use({ viewport: { width: 1500, height: 850 } });

  test('the keyboard works through a list of several pages without skipping a document', async ({ page }) => {
    await page.goto('/m/?qlt');
    await page.locator('.item-parent', { hasText: 'Protevane Foods' }).click();
    const row = page.locator('.feed-menu__row--list:visible').first();
    await row.click();
    await expect(page.locator('.feed__title')).toContainText('Protevane Foods');
    const count = row.locator('.feed-menu__count');
    // The count stands in brackets: “(42)” is cut to “42” and becomes a number.
    const total = Number((await count.innerText()).slice(1, -1));
    const listed = await readTitles(page);
    // With a single page the test would prove nothing about the borders between pages.
    expect(total).toBeGreaterThan(listed.length);

    // The focus is set once only. Each Enter below therefore relies on the page moving it to a
    // button for the next document: after the first one the second title is open and 42 has become
    // 41.
    await articles(page).first().getByRole('button', { name: 'Discard' }).focus();
    for (const done of [1, 2, 3]) {
      await page.keyboard.press('Enter');
      await expect(heading(page)).toHaveText(listed[done]!);
      await expect(count).toHaveText(`(${total - done})`);
    }
    // Each page that arrives makes the list longer, so one scroll to the bottom isn't enough; it
    // is repeated until the end mark shows.
    await expect(async () => {
      await page.locator('.article-list').evaluate((list) => list.scrollTo(0, list.scrollHeight));
      await expect(page.locator('.list-end')).toBeVisible({ timeout: 1000 });
    }).toPass();
    // Three documents left the list before the later pages were asked for, which shifts what those
    // pages begin with. The exact count shows that none fell through the gap.
    await expect(articles(page)).toHaveCount(total - 3);
  });

  test("the viewer's button keeps the focus from one document to the next, and none that is done stays", async ({
    page,
    fail,
  }) => {
    await page.goto(LIST);
    const [, second = '', third = ''] = await readTitles(page);
    await footer(page, 'Discard').press('Enter');
    await expect(heading(page)).toHaveText(second);
    await expect(footer(page, 'Discard')).toBeFocused();

    // The decision itself succeeds and only the loading of the next document fails. The viewer
    // must then be empty: the one already discarded may not stay open, with buttons that would act
    // on it again.
    await fail({ path: '^/rest/capitalized-documents/\\d+\\?with_tags', method: 'GET', status: 500 });
    await page.keyboard.press('Enter');
    await page.getByRole('dialog').waitFor();
    await page.keyboard.press('Escape');
    await expect(heading(page)).toHaveCount(0);
    await titles(page).first().click();
    await expect(heading(page)).toHaveText(third);
  });

  test('a document that goes to the trash is no longer counted', async ({ page }) => {
    await page.goto(LIST);
    const [, second = ''] = await readTitles(page);
    // Only the row of the open list is marked as current; the menu has a count for other lists,
    // too.
    const count = page.locator('.feed-menu__row--list[aria-current=true] .feed-menu__count');
    const total = Number((await count.innerText()).slice(1, -1));
    await page.locator('.feed-viewer').getByRole('button', { name: 'Delete', exact: true }).first().click();
    await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
    await expect(heading(page)).toHaveText(second);
    await expect(count).toHaveText(`(${total - 1})`);
  });

  test('a found document is taken into the platform, and addresses lead back and forth', async ({ page }) => {
    await page.goto(LIST);
    const [own = ''] = await readTitles(page);
    await expect(heading(page)).toHaveText(own);
    await page.getByRole('button', { name: 'Found on the web' }).click();
    await expect(page).toHaveURL(/unprocessed\/idoc\//);
    // The address alone must be enough to restore the list of found documents with its first one
    // open.
    await page.reload();
    const [first = '', second = ''] = await readTitles(page);
    await expect(heading(page)).toHaveText(first);
    await footer(page, 'Validate').click();
    await expect(heading(page)).toHaveText(second);
    await expect(article(page, first)).toHaveCount(0);
    await filter(page, 'Validated').click();
    // Validating has turned the found document into one of the platform's own, so it is listed
    // here with its text.
    await expect(heading(page)).toHaveText(first);
    await expect(page.locator('.article-content p').first()).toBeVisible();

    // The first step back leads to the found document that was open before the filter, the second
    // to the platform's list before that.
    await page.goBack();
    await expect(heading(page)).toHaveText(second);
    await page.goBack();
    await expect(heading(page)).toHaveText(own);

    const withoutLists = LIST.replace('group/4', 'group/5');
    await page.goto(withoutLists);
    // This topic has no list to show, so the reader is led to one that has.
    await expect(page).toHaveURL(/group\/3\/list/);
  });

  test('a list that fails can be tried again, and a late one gives way to the next', async ({
    page,
    fail,
  }) => {
    await fail({ path: '/documents\\?', status: 404 });
    await page.goto(LIST);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(heading(page)).toBeVisible();

    await fail({ path: 'state=validated', delay: 1000 });
    const late = page.waitForResponse(/state=validated/);
    await filter(page, 'Validated').click();
    await filter(page, 'Discarded').click();
    // The check comes only after the late answer is in, because that is when it could overwrite
    // the list chosen last.
    await late;
    await expect(page).toHaveURL(/discarded\/cdoc/);
    await expect(articles(page).first().getByRole('button', { name: 'Validate' })).toBeVisible();
  });
});

test('a list that answers nonsense has failed, and cuts outlast a decision on another document', async ({
  page,
}) => {
  // The status says success and only the shape is wrong, so a check of the status alone wouldn't
  // notice. It happens once; the next try reaches the server.
  await page.route('**/rest/widgets/35/documents*', (route) => route.fulfill({ json: { no: 'list' } }), {
    times: 1,
  });
  await page.goto(LIST);
  await page.getByRole('button', { name: 'Try again' }).click();

  const [, second = ''] = await readTitles(page);
  await page.getByRole('button', { name: 'Clean the text' }).click();
  const blocks = page.locator('.content-block');
  await blocks.first().click();
  const count = await blocks.count();
  await footer(page, 'Cut out').click();
  await article(page, second).hover();
  await article(page, second).getByRole('button', { name: 'Discard' }).click();
  await expect(article(page, second)).toHaveCount(0);
  // Leaving still asks although a decision has been made meanwhile, as that one concerned another
  // document. One block fewer than before shows that the cut is still there.
  await filter(page, 'Validated').click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(blocks).toHaveCount(count - 1);
});

test('who reads on stays where he is, and cuts that are saved hold nobody back', async ({ page, fail }) => {
  await page.goto(LIST);
  // The gaps skip two titles: the fourth is taken, so that the document chosen by the reader
  // differs from the one that would follow by itself.
  const [decided = '', , , other = ''] = await readTitles(page);
  await expect(heading(page)).toHaveText(decided);
  await fail({ path: '^/rest/capitalized-documents/', method: 'PATCH', delay: 1500 });
  await footer(page, 'Discard').click();
  await article(page, other).getByRole('button', { name: other }).click();
  await expect(heading(page)).toHaveText(other);
  await expect(article(page, decided)).toHaveCount(0);
  // Checked once more now that the decided document has gone, since its departure is what could
  // pull the viewer on to the next one.
  await expect(heading(page)).toHaveText(other);

  await page.goto('/m/?qlt#inbox');
  await expect(filter(page, 'Kept')).toBeVisible();
  const [, second = '', third = ''] = await readTitles(page);
  await page.getByRole('button', { name: 'Clean the text' }).click();
  await page.locator('.content-block').first().click();
  await footer(page, 'Cut out').click();
  await page.locator('.feed-footer').getByRole('button', { name: /Save/ }).click();
  // The blocks disappear when the cleaning is over. Before that, opening another document could
  // still bring up the question.
  await expect(page.locator('.content-block')).toHaveCount(0);
  await article(page, second).getByRole('button', { name: second }).click();
  await expect(heading(page)).toHaveText(second);
  await footer(page, 'Keep').click();
  await expect(heading(page)).toHaveText(third);
});

test('a list that is chosen once more is no step: “back” leads to the one before', async ({ page }) => {
  await page.goto(LIST);
  await expect(page).toHaveURL(/unprocessed\/cdoc/);
  for (let press = 0; press < 2; press++) {
    // The second click asks the server again as well, and its answer is awaited, so the step back
    // below comes after both rounds are complete. If the second click had added a step to the
    // history, going back once would end in the same list.
    const answer = page.waitForResponse(/\/documents\?.*validated/);
    await filter(page, 'Validated').click();
    await answer;
    await expect(page).toHaveURL(/validated\/cdoc/);
  }
  await page.goBack();
  await expect(page).toHaveURL(/unprocessed\/cdoc/);
});

test('a document that shows again before the decision on it has arrived makes way for the next one then', async ({
  page,
  fail,
}) => {
  await page.goto(LIST);
  const [first = '', second = ''] = await readTitles(page);
  await expect(heading(page)).toHaveText(first);
  // Three seconds leave time to visit the other list and return, so the document is shown as
  // undecided once more until its decision arrives.
  await fail({ path: '^/rest/capitalized-documents/', method: 'PATCH', delay: 3000 });
  await footer(page, 'Validate').click();
  await filter(page, 'Validated').click();
  await expect(page).toHaveURL(/validated\/cdoc/);
  await filter(page, 'To process').click();
  await expect(article(page, first)).toHaveCount(0);
  await expect(heading(page)).toHaveText(second);
});

test('a document whose decision is taken back returns to its list, and can be decided on anew', async ({
  page,
}) => {
  await page.goto(LIST);
  const [first = ''] = await readTitles(page);
  await page.locator('.comment-write .js-text').first().fill('Half a comment');
  await footer(page, 'Validate').click();
  // The unfinished comment holds the viewer on the document although the decision is made. This is
  // how “Put back” can be reached: the document has left the list but is still open.
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(article(page, first)).toHaveCount(0);
  await footer(page, 'Put back').click();
  await expect(article(page, first)).toHaveClass(/selected/);
  await expect(footer(page, 'Validate')).toBeEnabled();

  // Taken back before it has faded.
  await footer(page, 'Validate').click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await footer(page, 'Put back').click();
  // The fading has to be called off, or the row would vanish after the document has been put back.
  await expect(article(page, first)).not.toHaveClass(/leaving/);
  await expect(article(page, first)).toHaveClass(/selected/);
});

test('the list’s buttons decide on a text that is being cleaned with what was cut out, or ask first', async ({
  page,
}) => {
  await page.goto(LIST);
  const [first = '', second = ''] = await readTitles(page);
  await page.getByRole('button', { name: 'Clean the text' }).click();
  const block = page.locator('.content-block').first();
  const cut = (await block.textContent())!.trim();
  await block.click();
  await footer(page, 'Cut out').click();
  // Discarding would lose the cuts, so it asks. Validating from the same row needs no question,
  // because it can take them along.
  await article(page, first).getByRole('button', { name: 'Discard' }).click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  const saved = page.waitForRequest((request) => request.method() === 'PATCH');
  await article(page, first).getByRole('button', { name: 'Validate' }).click();
  // State and text go out in a single request, so the document can't end up validated with its old
  // text.
  expect((await saved).postDataJSON()).toMatchObject({
    state: 'validated',
    body: expect.not.stringContaining(cut),
  });
  await expect(heading(page)).toHaveText(second);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // A text that isn't changed isn't sent either: a colleague may have corrected it.
  const decided = page.waitForRequest((request) => request.method() === 'PATCH');
  await footer(page, 'Validate').click();
  // Compared as a whole, unlike above: an additional text in the request would make this fail.
  expect((await decided).postDataJSON()).toEqual({ state: 'validated' });
});

test('who writes in a document that he has decided on is asked before the next one comes, and sees no other one marked as open', async ({
  page,
  fail,
}) => {
  await page.goto(LIST);
  const [first = '', second = '', third = ''] = await readTitles(page);
  await fail({ path: '^/rest/capitalized-documents/', method: 'PATCH', delay: 500 });
  await footer(page, 'Validate').click();
  const comment = page.locator('.feed__viewer [contenteditable="true"]');
  await comment.fill('Worth a call');
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(comment).toHaveText('Worth a call');
  await expect(heading(page)).toHaveText(first);
  // The open document has left the list, and no neighbour may take over its mark, as the viewer
  // doesn't show it.
  await expect(page.locator('.feed-article.selected')).toHaveCount(0);
  // Nor is he asked to leave by what he decides in the list.
  await article(page, third).getByRole('button', { name: 'Validate' }).click();
  await expect(article(page, third)).toHaveCount(0);
  await article(page, second).getByRole('button', { name: second }).click();
  // Only opening another document ends the writing, and so only this asks.
  await page.getByRole('button', { name: 'Leave' }).click();
  await expect(article(page, second)).toHaveClass(/selected/);
});

test('who goes back to the document in which he writes isn’t asked to leave it for the one he had asked for', async ({
  page,
  fail,
}) => {
  await page.goto(LIST);
  const [first = '', second = ''] = await readTitles(page);
  // The first one has come whole: the delay is meant for the second.
  await page.waitForLoadState('networkidle');
  // Typing the 22 characters below at 100 ms each takes 2200 ms, so the second document arrives
  // after 1500 ms, in the middle of a word.
  await fail({ path: '^/rest/capitalized-documents/\\d+', method: 'GET', delay: 1500 });
  await article(page, second).getByRole('button', { name: second }).click();
  await page.locator('.feed__viewer [contenteditable="true"]').click();
  // The other one comes meanwhile.
  await page.keyboard.type('Worth a call next week', { delay: 100 });
  // Choosing the open document again withdraws the request for the second one. Typing on
  // afterwards must bring up no question about leaving.
  await article(page, first).getByRole('button', { name: first }).click();
  await page.locator('.feed__viewer [contenteditable="true"]').click();
  await page.keyboard.type('!');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(heading(page)).toHaveText(first);
});

test('who follows no topic with a list is led to his inbox', async ({ page }) => {
  // Replaces the session with that of a reader whose topics have no list.
  await page.request.get('/sign-in/reader', { maxRedirects: 0 });
  await page.goto('/m/?qlt');
  await expect(
    page.getByText('None of your topics has a list of documents yet. Your inbox holds'),
  ).toBeVisible();
  await page.getByRole('button', { name: 'Open the inbox' }).click();
  await expect(page.locator('.feed-article').first()).toBeVisible();
});
