/*
 * Checks that turning a phone changes the layout without losing commands, open lists, comments or
 * the way back. A turn is a change of the viewport between two sizes, one being the other with its
 * sides swapped. The first group of tests loads each place afresh in both positions, keeps what
 * its head offers, and then compares this with what is there after turning without a reload. The
 * others turn the phone in the middle of an action and carry on with it.
 */
import { expect, test, type Page } from './fixtures';
import { openPortal } from './open-portal';
import { touchPhone } from './phone';

const upright = touchPhone.viewport!;
/**
 * Width and height change places: 400 by 800 would become 800 by 400.
 */
const across = { width: upright.height, height: upright.width };
const turn = (page: Page, size: typeof across) => page.setViewportSize(size);

/** What can be pressed or filled in above the content, and whether the page fits the screen. */
const readHead = (page: Page) =>
  page.evaluate(() => {
    // Whoever turns his phone stays on the page of an entity that he reads; one that is opened upright begins before it.
    const places =
      '.explorer-navbar, .onboard_metaSearchGroup, .entity-header, .dashboard-viewer__actions, .widget__header:not(.entity-viewer *)';
    // Each of the places is combined with both kinds of control, so a button elsewhere in the page
    // doesn't count.
    const controls = [...document.querySelectorAll<HTMLInputElement>(`:is(${places}) :is(button, input)`)];
    const shown = controls.filter((control) => control.checkVisibility() && !control.disabled);
    const names = shown.map(({ ariaLabel, title, textContent }) => ariaLabel || title || textContent.trim());
    // How many notifications there are doesn't matter here.
    const known = names.map((name) => name.replace(/:.*/, '')).sort();
    // The names are sorted, so a command may move to another spot in the head. Content wider than
    // the window would have to be scrolled sideways, and then "fits" is false.
    return { known, fits: document.documentElement.scrollWidth <= document.documentElement.clientWidth };
  });

// Holds for all tests below, which therefore start upright and with touch.
test.use(touchPhone);

for (const [name, address, shows] of [
  ['home', '', '.explorer-card'],
  ['a group', '#groups/1', '.dashboard-card'],
  ['a topic', '#dashboards/3', '.widget .freetext-widget'],
  ['an entity', '#entities/41', '.entity-home'],
  ['a document', '#capitalized-documents/1471', '.full-article'],
  ['a search', '#search?filters[query]=solar', '.doclist-item'],
  ['an editor', '#edit/newsletters', '.newsletter-editor, main input'],
] as const) {
  test(`${name} has the same commands on a phone that was turned as on one that is held so`, async ({
    page,
  }) => {
    const complaints = await openPortal(page, 'editor', address);
    // Turns first and then loads anew, so the result is what the page offers to someone who opens
    // it in this position.
    const open = async (size: typeof across) => {
      await turn(page, size);
      await page.reload();
      await expect(page.locator(shows).locator('visible=true').first()).toBeVisible();
      // Menus come a moment later.
      let head = await readHead(page);
      // Done when two readings half a second apart are the same. "head" lives outside the attempt,
      // so each new attempt compares with the latest reading and not with the first.
      await expect(async () => {
        const before = head;
        await page.waitForTimeout(500);
        head = await readHead(page);
        expect(head).toEqual(before);
      }).toPass();
      return head;
    };
    // The two run one after the other, and the page is left lying across.
    const [onUpright, onAcross] = [await open(upright), await open(across)];
    // If both heads were the same, turning would have nothing to change and the comparisons below
    // would prove nothing.
    expect(onUpright).not.toEqual(onAcross);
    // Begins upright because the phone now lies across, so each of the three steps is a real turn
    // and both directions occur.
    for (const [size, head] of [
      [upright, onUpright],
      [across, onAcross],
      [upright, onUpright],
    ] as const) {
      await turn(page, size);
      await expect.poll(() => readHead(page)).toEqual(head);
    }
    expect(complaints).toEqual([]);
  });
}

test('what was opened before the phone was turned leads on and closes', async ({ page }) => {
  await openPortal(page, 'editor', '#dashboards/3');
  const topic = page.url();
  // Each line names what opens a list, an entry in it, and the positions before and after the
  // turn.
  for (const [opener, entry, from, to] of [
    ['.notifications-button button', '.notification-item', across, upright],
    ['.notifications-button button', '.notification-item', upright, across],
    ['.js-newsletters button', '.newsletter-item', across, upright],
    ['.js-newsletters button', '.newsletter-item', upright, across],
    ['.explorer-navbar .js-history', '.user-request__name button', across, upright],
  ] as const) {
    await turn(page, from);
    await page.locator(opener).tap();
    await expect(page.locator(entry).first()).toBeVisible();
    // The list is open while the phone is turned. Its entry must still answer to a tap, close the
    // list and lead to another address.
    await turn(page, to);
    await page.locator(entry).first().tap();
    await expect(page.locator(entry)).toHaveCount(0);
    await expect(page).not.toHaveURL(topic);
    // The entry has led away from the topic, and the next round needs its buttons again.
    await page.goto(topic);
  }
});

test('a comment on an entity waits for its writer, however he holds his phone', async ({ page }) => {
  await openPortal(page, 'editor', '#entities/41');
  const text = page.locator('.comment-write .js-text').first();
  const [open, close] = [page.locator('.js-comments'), page.getByRole('button', { name: 'Close' }).last()];
  await turn(page, across);
  await open.tap();
  await text.fill('Half a thought');
  // The phone lies across at first, so each round is a turn. It happens while the comments are
  // closed, and the text has to be there when they open again.
  for (const size of [upright, across, upright]) {
    await close.tap();
    await expect(text).toBeHidden();
    await turn(page, size);
    await open.tap();
    await expect(text).toHaveText('Half a thought');
  }
});

test('a document of the news feed that fills the screen once the phone is turned goes back to its list', async ({
  page,
}) => {
  // Turned before the page is opened, so the list and the document stand side by side from the
  // start.
  await turn(page, across);
  await page.goto('/m/?qlt#group/4/list/35');
  const [titles, heading] = [page.locator('.js-article-title'), page.locator('.feed-viewer h1')];
  const text = page.locator('.comment-write .js-text').first();
  // Read before the tap, to compare it with the heading of the document that opens.
  const second = (await titles.nth(1).textContent())!.trim();
  await titles.nth(1).tap();
  await expect(heading).toHaveText(second);
  await text.fill('Half a thought');
  await turn(page, upright);
  // Upright there is no room for both: the document covers the list, and so Back has to lead to
  // the list.
  await expect(titles.first()).toBeHidden();
  // The half-written comment is asked about first. "Keep editing" must undo the step back as well,
  // since the second Back below has to meet the same question.
  await page.goBack();
  await page.getByRole('button', { name: 'Keep editing' }).tap();
  await expect(text).toHaveText('Half a thought');
  await page.goBack();
  await page.getByRole('button', { name: 'Leave', exact: true }).tap();
  await expect(titles.first()).toBeVisible();
  await expect(page).toHaveURL(/list\/35\/unprocessed$/);
});

test('beside a document that was opened upright, Back leads on from the news feed', async ({ page }) => {
  await page.goto('/m/?qlt#inbox');
  await expect(page.locator('.js-article-title').first()).toBeVisible();
  // Changing the hash adds a step to the history without loading the page, so the inbox lies
  // behind the list.
  await page.evaluate(() => (location.hash = '#group/4/list/35'));
  await expect(page).toHaveURL(/list\/35\/unprocessed$/);
  await page.locator('.js-article-title').nth(1).tap();
  await expect(page.locator('.feed-viewer h1')).toBeVisible();
  await turn(page, across);
  // Lying across, the list is already visible beside the document. Back therefore passes it over
  // and goes to the inbox.
  await page.goBack();
  await expect(page).toHaveURL(/#inbox/);
});
